#include "framework/controls/behaviour/control.h"

#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/controls/behaviour/ctrl_default_ring.h"
#include "framework/controls/behaviour/ctrl_factory.h"
#include "framework/controls/behaviour/ctrl_group.h"
#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/controls/behaviour/ctrl_simple.h"
#include "framework/controls/behaviour/ctrl_static_text.h"
#include "framework/controls/behaviour/ctrl_tabs.h"
#include "framework/controls/behaviour/ctrl_toggle.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/native/native_controls.h"
#include "tests/framework/controls/test_window.h"
#include "tests/support/same_place.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(ControlTest, AButtonActsWhenItIsReleasedInside) {
  ICtrlButton button, other;
  Add(button);
  Add(other);
  Click(button);
  EXPECT_THAT(notes_.Take(), ElementsAre("1:6", "1:1"));  // the first control gets the focus
  Manager().MouseDown(Middle(button));
  Manager().MouseMove(Middle(other));
  Manager().MouseUp(Middle(other));
  EXPECT_THAT(notes_.Take(), IsEmpty());
}

// Whatever cancels a press must not do what the button does.
TEST_F(ControlTest, ACancelledPressHasNoEffect) {
  const std::pair<const char*, std::function<void(ICtrlButton&)>> ways[] = {
      {"Escape", [this](ICtrlButton&) { Press(kKeyEscape); }},
      {"disabled", [](ICtrlButton& button) { button.SetEnabled(false); }},
      {"hidden", [](ICtrlButton& button) { button.SetVisible(false); }},
      {"removed", [this](ICtrlButton& button) { window_.RemoveControl(&button); }},
      {"inactive", [this](ICtrlButton&) { window_.Activate(false); }},
      {"capture lost", [this](ICtrlButton&) { Manager().CancelTracking(); }},
  };
  for (const auto& [name, cancel] : ways) {
    ICtrlButton button;
    Add(button);
    Manager().MouseDown(Middle(button));
    cancel(button);
    EXPECT_FALSE(button.IsPressed()) << name;
    Manager().MouseUp(Middle(button));
    EXPECT_THAT(notes_.Take(), Not(testing::Contains(testing::EndsWith(":1")))) << name;
    window_.RemoveControl(&button);
    window_.Activate(true);
  }
}

TEST_F(ControlTest, TabWalksTheControlsThatTakeTheFocus) {
  ICtrlButton a, b, c, disabled;
  ICtrlStaticText text;
  Add(a);
  Add(text);
  Add(disabled);
  Add(b);
  Add(c);
  disabled.SetEnabled(false);
  std::vector<IControl*> order;
  for (int i = 0; i < 4; ++i) {
    order.push_back(window_.GetFocusedControl());
    Press(kKeyTab);
  }
  EXPECT_THAT(order, ElementsAre(&a, &b, &c, &a));
  Press(kKeyTab, 0, kModShift);
  Press(kKeyTab, 0, kModShift);
  EXPECT_EQ(window_.GetFocusedControl(), &c);
  Manager().MoveToTabStart(&c);
  Press(kKeyTab);
  EXPECT_EQ(window_.GetFocusedControl(), &a);
  window_.RemoveAllControls();
  EXPECT_EQ(Manager().KeyDown(kKeyTab, KeyEvent(), 0), kKeyIgnored);
}

TEST_F(ControlTest, ShortcutsPressAndTheirReleaseActs) {
  Manager().SetFactory(nullptr);  // no default button, which Return would press
  ICtrlButton yes, enter;
  yes.SetLabel("&Yes");
  yes.ShortcutFromLabel(false);
  enter.SetShortcutKey(kModCtrl | kKeyEnter);
  Add(yes);
  Add(enter);
  notes_.Take();
  Manager().KeyDown(kKeyA + 'Y' - 'A', KeyEvent{kModAlt | kModCapsLock}, 0);
  EXPECT_TRUE(yes.IsPressed());
  EXPECT_THAT(notes_.Take(), IsEmpty());
  Manager().KeyUp(kKeyA + 'Y' - 'A');
  EXPECT_THAT(notes_.Take(), ElementsAre("1:1"));
  Press(kKeyReturn, '\r', kModCtrl);
  EXPECT_THAT(notes_.Take(), ElementsAre("2:1"));
  enter.SetShortcutKey(0);
  Press(kKeyReturn, '\r', kModCtrl);
  EXPECT_THAT(notes_.Take(), IsEmpty());

  EXPECT_STREQ(yes.GetLabelText(false), "&Yes");
  EXPECT_STREQ(yes.GetLabelText(true), "Yes");
  yes.SetShortcutKey(kModAlt | kKeyA);
  EXPECT_STREQ(yes.GetLabelText(false), "Yes");
  yes.SetShortcutKey(0);
  gShowKeyboardShortcuts = false;
  EXPECT_STREQ(yes.GetLabelText(false), "Yes");
  yes.SetLabel(QuoteLabel("R&D"));
  EXPECT_STREQ(yes.GetLabelText(false), "R&&D");
  EXPECT_STREQ(yes.GetLabelText(true), "R&D");
  gShowKeyboardShortcuts = true;
}

class Ring : public ICtrlDefaultRing {};
class RingFactory : public ICtrlFactory {
 public:
  bool IsKnownKind(CtrlKind) const override { return true; }
  std::unique_ptr<IControl> CreateControl(CtrlKind kind) override {
    switch (kind) {
      case CtrlKind::kDefaultRing:
        return std::make_unique<Ring>();
      case CtrlKind::kRadioButton:
        return std::make_unique<ICtrlRadioBtn>();
      case CtrlKind::kRadioGroup:
        return std::make_unique<ICtrlRadioGroup>();
      case CtrlKind::kScrollBar:
        return std::make_unique<ICtrlScrollBar>();
      default:
        return nullptr;
    }
  }
};

TEST_F(ControlTest, ReturnPressesTheDefaultButton) {
  RingFactory factory;
  Manager().SetFactory(&factory);
  ICtrlButton ok, other;
  ICtrlCheckBox box;
  Add(ok);
  Add(other);
  Add(box);
  ok.MakeDefault();
  box.TakeFocus();
  EXPECT_TRUE(ok.IsDefaultButton());
  other.TakeFocus();
  EXPECT_TRUE(other.IsDefaultButton());
  box.TakeFocus();
  notes_.Take();
  Press(kKeyReturn, '\r');
  EXPECT_THAT(notes_.Take(), ElementsAre("1:1"));
  // The ring lies right below its button, and follows it.
  const auto& controls = Manager().GetControls();
  const auto place = std::find(controls.begin(), controls.end(), &ok);
  ASSERT_EQ((*(place - 1))->GetKind(), CtrlKind::kDefaultRing);
  ok.SetBounds({1, 2, 3, 4});
  EXPECT_EQ((*(place - 1))->GetBounds(), SRect(1, 2, 3, 4));
  ok.SetEnabled(false);
  Press(kKeyReturn, '\r');
  EXPECT_THAT(notes_.Take(), IsEmpty());
  window_.RemoveControl(&ok);
  EXPECT_FALSE(ok.IsDefaultButton());
  window_.RemoveAllControls();
}

class HintedButton : public ICtrlButton {
 public:
  void ShowShortcutHint(bool show) override { hinted = show; }
  bool hinted = false;
};

TEST_F(ControlTest, HintsAppearWhileAltIsHeld) {
  HintedButton button;
  Add(button);
  bool early = false, late = false;
  desktop_.OnCheck("early", [&] { early = button.hinted; });
  desktop_.OnCheck("late", [&] { late = button.hinted; });
  Play("hold Alt\nwait 400\ncheck early\nwait 200\ncheck late\nrelease Alt");
  EXPECT_FALSE(early);
  EXPECT_TRUE(late);
  EXPECT_FALSE(button.hinted);
}

TEST_F(ControlTest, LinksDriveOtherControls) {
  ICtrlScrollBar source, target, other;
  source.AddLink(LinkEvent::kValueChanged, &target, LinkAction::kCopyValue);
  target.AddLink(LinkEvent::kValueChanged, &source, LinkAction::kCopyValue);  // comes to rest
  source.AddLink(LinkEvent::kValueChanged, &other, LinkAction::kScrollEndV);
  source.SetValue(4);
  EXPECT_EQ(target.GetValue(), 4);
  EXPECT_EQ(other.GetValue(), 10);
  source.RemoveLinksTo(&target);
  source.SetValue(5);
  EXPECT_EQ(target.GetValue(), 4);
  source.RemoveLinksTo(&other);
  source.AddLink(LinkEvent::kDisabled, &target, LinkAction::kDisable);
  EXPECT_EQ(source.GetLinks().size(), 1u);  // cleared places are used again
  source.SetEnabled(false);
  EXPECT_FALSE(target.IsEnabled());
}

TEST_F(ControlTest, LinksAndReceiversAreNotInherited) {
  ICtrlScrollBar source;
  std::optional<ICtrlScrollBar> target(std::in_place);
  std::optional<Notes> notes(std::in_place);
  source.AddLink(LinkEvent::kValueChanged, &*target, LinkAction::kCopyValue);
  source.SetReceiver(&*notes);
  ReplaceInPlace(target);
  ReplaceInPlace(notes);
  source.SetValue(4);
  source.PostNotify(kNotifyValueChanged);
  EXPECT_EQ(target->GetValue(), ICtrlScrollBar().GetValue());
  EXPECT_TRUE(notes->Take().empty());
}

TEST_F(ControlTest, GroupsPassOnTheirState) {
  ICtrlGroup group;
  ICtrlButton child;
  group.AddChild(&child);
  group.AddChild(&child);
  Add(group);
  EXPECT_EQ(child.GetWindow(), &window_);
  EXPECT_EQ(group.GetChildren().size(), 1u);
  group.SetVisible(false);
  EXPECT_FALSE(child.IsVisible());
  group.SetVisible(true);
  group.SetEnabled(false);
  EXPECT_FALSE(child.IsEnabled());
  window_.RemoveControl(&group);
  EXPECT_EQ(child.GetWindow(), nullptr);
}

// Its left half is sized sideways.
class Splitter : public ICtrlTrack {
 public:
  int PartAt(const SPoint& point) const override { return point.x < GetBounds().left + 25 ? 2 : 0; }
  void TargetChanged() override { ++targets; }
  int targets = 0;
};

TEST_F(ControlTest, AGroupLetsGoOfItsChildren) {
  ICtrlGroup group;
  Splitter child;
  Add(group).AddChild(&child);
  ASSERT_TRUE(child.IsFocused());
  group.SetVisible(false);
  EXPECT_EQ(window_.GetFocusedControl(), nullptr) << "keys would go to what nobody sees";
  group.RemoveChild(&child);
  EXPECT_EQ(child.GetWindow(), nullptr);
  EXPECT_TRUE(child.IsVisible());
}

TEST_F(ControlTest, AGroupForgetsAChildThatIsGone) {
  ICtrlGroup group;
  std::optional<ICtrlButton> child(std::in_place);
  group.AddChild(&*child);
  ReplaceInPlace(child);
  Add(group);
  EXPECT_EQ(child->GetWindow(), nullptr);
  EXPECT_THAT(group.GetChildren(), IsEmpty());
}

TEST_F(ControlTest, ADoubleClickPressesNothingThatItsFirstHalfBroughtUp) {
  std::optional<ICtrlButton> button(std::in_place);
  Click(Add(*button));
  const SRect place = button->GetBounds();
  ReplaceInPlace(button);
  Add(*button).SetBounds(place);
  Manager().DoubleClick(Middle(*button));
  EXPECT_FALSE(button->IsPressed());
  Manager().MouseUp(Middle(*button));
  Manager().DoubleClick(Middle(*button));  // of a quick row
  EXPECT_TRUE(button->IsPressed());
  Manager().MouseUp(Middle(*button));

  Click(*button);
  Manager().DoubleClick(Middle(*button));
  EXPECT_TRUE(button->IsPressed());
}

TEST_F(ControlTest, ATrackingAreaShowsSizingPointersAndReportsDoubleClicks) {
  Splitter area;
  Add(area).SetTarget(&window_);
  area.SetTarget(&window_);
  EXPECT_EQ(area.targets, 1);
  Manager().MouseMove({65, 10});
  EXPECT_EQ(desktop_.Cursor(), host::CursorShape::kSizeLeftRight);
  Manager().MouseMove({100, 10});
  EXPECT_EQ(desktop_.Cursor(), host::CursorShape::kArrow);
  notes_.Take();
  Click(area);
  EXPECT_THAT(notes_.Take(), IsEmpty());
  Manager().DoubleClick(Middle(area));
  Manager().MouseUp(Middle(area));
  EXPECT_THAT(notes_.Take(), ElementsAre("1:3"));
}

TEST_F(ControlTest, APictureIsAlignedAndCut) {
  auto dib = std::make_unique<SDib>();
  dib->Create(4, 2);  // of index 0
  ICtrlPicture picture;
  picture.SetPicture(std::move(dib));
  const SRect all(0, 0, 20, 20), place(2, 2, 12, 10);
  using enum HAlign;
  using enum VAlign;
  const struct {
    HAlign h;
    VAlign v;
    SRect rect, clip, seen;
  } cases[] = {
      {kLeft, kTop, place, all, {2, 2, 6, 4}},
      {kRight, kBottom, place, all, {8, 8, 12, 10}},
      {kCenter, kMiddle, place, all, {5, 5, 9, 7}},
      {kCenter, kMiddle, place, {6, 0, 20, 6}, {6, 5, 9, 6}},
      {kRight, kTop, {5, 5, 7, 6}, all, {5, 5, 7, 6}},
  };
  SOffscreenPort port(20, 20);
  const SDrawState state(port);
  for (const auto& c : cases) {
    port.Clear(255);
    picture.SetAlignment(c.h, c.v);
    picture.DrawPicture(port, c.rect, c.clip);
    SRect seen;
    for (int i = 0; i < 400; ++i) {
      if (port.GetPixel(i % 20, i / 20) == 0) seen.Union({SPoint{i % 20, i / 20}, SSize{1, 1}});
    }
    EXPECT_EQ(seen, c.seen) << &c - cases;
  }
}

TEST_F(ControlTest, APanelDrawsItsBevelAroundItsBorder) {
  SNativePanel panel;
  Add(panel).SetBorder({-3, 3, 0, 0});
  panel.SetBevel({1, 0, 2, 0});
  SOffscreenPort port(120, 20);
  panel.Draw(port, panel.GetBounds());
  const struct {
    SPoint point;
    SColor color;
  } pixels[] = {
      {{60, 10}, panel.GetLightColor()},
      {{61, 10}, panel.GetFaceColor()},
      {{109, 10}, panel.GetShadowColor()},
      {{80, 0}, kBlack},
      {{80, 2}, kBlack},
      {{80, 3}, panel.GetFaceColor()},
      {{80, 19}, panel.GetFaceColor()},
  };
  for (const auto& [point, color] : pixels) {
    EXPECT_EQ(port.GetPixel(point.x, point.y), AppPalette().GetIndex(color))
        << point.x << ", " << point.y;
  }
}

TEST_F(ControlTest, TogglesAndRadioGroups) {
  ICtrlCheckBox box;
  box.SetValue(-7);
  EXPECT_EQ(box.GetState(), -1);
  Add(box);
  Click(box);
  EXPECT_EQ(box.GetState(), 1);
  Click(box);
  EXPECT_EQ(box.GetState(), 0);
  Press(kKeySpace, ' ');
  EXPECT_EQ(box.GetState(), 1);

  ICtrlRadioBtn a, b, c;
  ICtrlRadioGroup group;
  for (ICtrlRadioBtn* button : {&a, &b, &c}) {
    Add(*button);
    group.AddButton(button);
  }
  group.SetValue(7);
  EXPECT_EQ(group.GetValue(), 7);
  Add(group);
  group.SetFocus(true, true);
  notes_.Take();
  Click(a);
  Click(a);
  EXPECT_THAT(notes_.Take(), ElementsAre("5:2"));
  b.SetEnabled(false);
  EXPECT_EQ(group.HandleKey(kKeyDown, KeyEvent(), kCharDown), kKeyIgnored);
  EXPECT_EQ(group.GetValue(), 2);
  EXPECT_TRUE(c.GetState() == 1 && a.GetState() == 0);
  group.HandleKey(kKeyDown, KeyEvent(), kCharDown);  // no wrapping
  EXPECT_EQ(group.GetValue(), 2);
  group.SetEnabled(false);
  EXPECT_FALSE(a.IsEnabled());
  window_.RemoveAllControls();
}

TEST_F(ControlTest, ScrollBarsKeepTheirRange) {
  ICtrlScrollBar bar;
  bar.SetValueRange(5, 3);
  EXPECT_EQ(bar.GetValue(), 3);
  EXPECT_FALSE(bar.IsEnabled());
  bar.SetValueRange(0, 100);
  EXPECT_TRUE(bar.IsEnabled());
  bar.SetValue(101);
  EXPECT_EQ(bar.GetValue(), 100);

  ICtrlProgress progress;
  progress.SetValue(5);
  EXPECT_EQ(progress.GetValue(), 1);
  progress.SetMinValue(3);
  EXPECT_EQ(progress.GetValue(), 3);
}

TEST_F(ControlTest, TabsShowThePageOfTheChosenOne) {
  struct Never : ITabsValidator {
    bool CanChoose(ICtrlTabs&, int32_t) override { return false; }
  } never;
  ICtrlTabs tabs;
  ICtrlButton first, second;
  Add(tabs);
  tabs.AddTab("one", &first);
  tabs.AddTab("two", &second);
  EXPECT_EQ(tabs.GetValue(), 0);
  EXPECT_TRUE(first.GetWindow() && !second.GetWindow());
  tabs.ChooseTab(1);
  EXPECT_TRUE(!first.GetWindow() && second.GetWindow());
  tabs.SetValidator(&never);
  tabs.ChooseTab(0);
  EXPECT_STREQ(tabs.GetText(), "two");
  tabs.RemoveTab(0);
  EXPECT_STREQ(tabs.GetText(), "two");  // the same one stays chosen
  tabs.RemoveTab(0);
  EXPECT_EQ(second.GetWindow(), nullptr);
  EXPECT_EQ(tabs.GetValue(), -1);
  window_.RemoveAllControls();
}

TEST_F(ControlTest, AWindowsControlsCanBeCopied) {
  RingFactory factory;
  Manager().SetFactory(&factory);
  ICtrlRadioGroup group;
  ICtrlRadioBtn on, off;
  ICtrlScrollBar bar;
  on.SetState(1);
  on.SetLabel("On");
  Add(group);
  Add(on);
  Add(off);
  Add(bar);
  group.AddButton(&off);
  group.AddButton(&on);
  bar.AddLink(LinkEvent::kValueChanged, &group, LinkAction::kDisable);

  SWindow copy;
  copy.Open("copy", kFrameNone, 100, 100, kCentred);
  copy.GetCtrlManager().SetFactory(nullptr);  // takes the other's
  ASSERT_TRUE(copy.GetCtrlManager().CopyFrom(Manager()));
  EXPECT_EQ(copy.GetControl(1)->GetValue(), 1);
  EXPECT_STREQ(copy.GetControl(2)->GetLabel(), "On");
  EXPECT_EQ(copy.GetControl(4)->GetBounds(), bar.GetBounds());
  copy.GetControl(4)->SetValue(5);
  EXPECT_FALSE(copy.GetControl(1)->IsEnabled());
  EXPECT_TRUE(group.IsEnabled());
  copy.Hide(false);
  window_.RemoveAllControls();
}

}  // namespace
