#include "framework/platform/native/native_controls.h"

#include <gmock/gmock.h>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/native/native_ctrl_factory.h"
#include "framework/platform/native/native_edit_text.h"
#include "framework/platform/native/native_list.h"
#include "framework/platform/native/native_popup_menu.h"
#include "framework/platform/windows/dialog.h"
#include "tests/framework/platform/test_application.h"

namespace {

using testing::ElementsAre;

// A dialog with its client area's corner at a known place, and what it hears from its controls.
class Dialog : public SGrayscaleDialog {
 public:
  Dialog() {
    modal_ = true;
    dialogFrame_ = kFrameNone;
    dialogTitle_ = "Test";
    width_ = 300;
    height_ = 200;
  }
  ~Dialog() override { Close(); }
  void OnCreated() override {
    SGrayscaleDialog::OnCreated();
    MoveTo(100, 100);
    for (IControl* control : controls) {
      control->SetReceiver(this);
      AddControl(control);
    }
  }
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (code == kNotifyActivated || code == kNotifyValueChanged || code == kNotifyTextChanged) {
      heard.push_back(id * 10 + code);
    }
    return true;
  }

  std::vector<IControl*> controls;
  std::vector<int> heard;
};

class NativeControlsTest : public ApplicationTest {
 protected:
  // Shows the dialog until the script ends.
  void Show(const std::string& script) {
    app_->onRun = [&] { dialog_.DoModal(); };
    Play(script);
  }
  template <class Control>
  Control& Add(Control& control, uint16_t id, const SRect& place) {
    control.SetId(id);
    control.SetBounds(place);
    dialog_.controls.push_back(&control);
    return control;
  }

  Dialog dialog_;
};

TEST_F(NativeControlsTest, AFieldIsEditedByKeysAndPointer) {
  SNativeEditText field;
  Add(field, 1, {10, 10, 200, 30});
  desktop_.OnCheck("copied", [&] { EXPECT_EQ(field.GetSelectedText(), "Lee"); });
  Show(
      "open Test\ntype Ann Lee\nkey Home\nkey Delete\ntype a\nkey End\nkey Shift+Left\n"
      "key Shift+Left\nkey Shift+Left\ncheck copied\nkey Ctrl+C\nkey End\nkey Ctrl+V\n"
      "click 113 118\ntype >\nkey End\nkey Backspace\npicture edit.png");
  EXPECT_EQ(field.GetText(), ">ann LeeLe");
}

TEST_F(NativeControlsTest, ALongLineAndManyLinesScroll) {
  SNativeEditText line, text;
  Add(line, 1, {10, 10, 80, 30});
  Add(text, 2, {10, 40, 200, 100});
  text.SetSingleLine(false);
  text.SetText("one\rtwo\rthree\rfour\rfive\rsix\rseven");
  Show(
      "open Test\ntype A long line that has no room here\npicture scrolled.png\nkey Tab\n"
      "key Ctrl+End\nkey Up\nkey Home\ntype >");
  EXPECT_EQ(text.GetText(), "one\rtwo\rthree\rfour\rfive\r>six\rseven");
  EXPECT_GT(text.GetScrollPos(kVertical), 0);
  EXPECT_EQ(text.GetScrollMax(kVertical), text.GetScrollPos(kVertical));
}

TEST_F(NativeControlsTest, AScrollBarStepsPagesAndDrags) {
  SNativeScrollBar bar;
  Add(bar, 1, {10, 10, 26, 150});
  bar.SetValueRange(0, 100);
  bar.SetScrollPage(kVertical, 10);
  std::vector<int> values;
  desktop_.OnCheck("value", [&] { values.push_back(bar.GetValue()); });
  Show(
      "open Test\nclick 118 244\nclick 118 244\ncheck value\nclick 118 200\ncheck value\n"
      "press 118 244\nwait 420\ndrop 118 244\ncheck value\npress 118 146\nmove 118 245\n"
      "drop 118 245\ncheck value\npicture bar.png");
  // Two steps; one page; then a step, another after 240 ms and two more, each after 80 ms.
  ASSERT_EQ(values.size(), 4u);
  EXPECT_EQ(values[0], 3);
  EXPECT_EQ(values[1], 13);
  EXPECT_EQ(values[2], 17);
  EXPECT_EQ(values[3], 100);
  EXPECT_THAT(dialog_.heard, ElementsAre(12, 12, 12, 12, 12));

  // 108 pixels lie between the arrows, from 26 on.
  for (const auto& [y, value] : {std::pair{12, 0}, {27, 0}, {53, 25}, {133, 99}, {140, 100}}) {
    EXPECT_EQ(bar.ValueAtPoint({18, y}), value) << y;
  }

  SNativeScrollBar square;  // no track at all
  square.SetBounds({0, 0, 16, 16});
  EXPECT_EQ(square.ValueAtPoint({8, 8}), 1);
}

TEST_F(NativeControlsTest, AProgressBarShowsItsShareOrMoves) {
  SNativeProgressBar bar, endless;
  Add(bar, 1, {10, 10, 112, 24});
  Add(endless, 2, {10, 30, 112, 44});
  bar.SetValueRange(0, 10);
  bar.SetValue(5);
  endless.SetValueRange(0, 0);
  std::vector<SColor> before, after;
  const auto row = [&] {
    std::vector<SColor> pixels;
    for (int x = 112; x < 210; ++x) pixels.push_back(desktop_.PixelAt({x, 137}));
    return pixels;
  };
  desktop_.OnCheck("still", [&] {
    EXPECT_EQ(desktop_.PixelAt({160, 117}), desktop_.PixelAt({111, 117}));
    EXPECT_NE(desktop_.PixelAt({161, 117}), desktop_.PixelAt({160, 117}));
    EXPECT_EQ(desktop_.PixelAt({161, 117}), desktop_.PixelAt({210, 117}));
    before = row();
  });
  desktop_.OnCheck("moved", [&] { after = row(); });
  Show("open Test\nwait 100\ncheck still\nwait 100\ncheck moved\npicture progress.png");
  EXPECT_NE(before, after);
}

TEST_F(NativeControlsTest, APopupMenuIsChosenFromByPointer) {
  SNativePopupMenu menu;
  Add(menu, 1, {10, 10, 150, 30});
  for (const char* item : {"one", "two", "three"}) menu.AddItem(item);
  Show("open Test\nclick 180 120\nwait 50\nclick 140 180\nwait 50\nclick 180 120\nkey Escape");
  EXPECT_EQ(menu.GetText(), "three");
  EXPECT_THAT(dialog_.heard, ElementsAre(12));
  menu.RemoveItem(0);
  EXPECT_EQ(menu.GetText(), "three");
}

TEST_F(NativeControlsTest, TheListOfAPopupMenuClosesInEveryWay) {
  SNativePopupMenu menu;
  SNativeEditText field;
  Add(menu, 1, {10, 170, 250, 190});  // its list reaches beyond the dialog
  Add(field, 2, {10, 10, 150, 30});
  menu.SetLabel("Type:");
  for (const char* item : {"one", "two", "three"}) menu.AddItem(item);
  const struct {
    std::string steps;
    int value;
    bool open = false;
  } cases[] = {
      {"click 112 280", 0},  // the label
      {"doubleclick 200 280\npicture list.png", 0, true},
      {"click 200 280\nclick 200 340", 2},
      {"press 200 280\ndrop 200 320", 1},
      {"press 200 280\ndrop 250 285", 0, true},
      {"click 200 280\nmove 200 320\nclick 600 450", 0},
      {"click 200 280\nmove 200 320\nclick 20 20", 0},  // the menu bar
      {"click 200 280\nkey Down\nkey Escape", 0},
      {"click 200 280\nkey Down\nleave\nreturn", 0},
      {"click 200 280\nkey End\nkey Return", 2},
      {"key Down\nkey Down\ncheck unfocus", 1},
      {"key Down\nkey Down\nkey Tab\ntype x", 1},
  };
  desktop_.OnCheck("unfocus", [&] { field.TakeFocus(); });
  desktop_.OnCheck("reset", [&] {
    menu.CancelTracking();
    menu.SetValue(0);
    menu.TakeFocus();
  });
  std::string script = "open Test\n";
  for (const auto& c : cases) {
    const std::string name = std::to_string(&c - cases);
    desktop_.OnCheck(name, [&] {
      EXPECT_EQ(menu.GetValue(), c.value) << c.steps;
      EXPECT_EQ(menu.HasOpenList(), c.open) << c.steps;
    });
    script += "check reset\n" + c.steps + "\nwait 20\ncheck " + name + "\n";
  }
  dialog_.SetButtonsTakeFocus(true);
  Show(script);
  EXPECT_EQ(field.GetText(), "x");
  EXPECT_EQ(desktop_.Beeps(), 0);
}

TEST_F(NativeControlsTest, AMenuButtonPassesOverLinesAndDisabledItems) {
  SNativePopupMenu menu(SNativePopupMenu::Mode::kMenuButton);
  Add(menu, 1, {10, 10, 110, 30});
  for (const char* item : {"The first of them all", "-", "off", "last"}) menu.AddItem(item);
  menu.EnableItem(2, false);
  menu.SetValue(0);
  std::vector<int> values;
  desktop_.OnCheck("value", [&] { values.push_back(menu.GetValue()); });
  // The menu's corner is at the pointer; its rows are 20 pixels high.
  Show(
      "open Test\nclick 190 125\nclick 220 155\nclick 220 175\npicture menu_button.png\n"
      "check value\nclick 220 135\nwait 20\nclick 190 125\nkey Down\nkey Return\ncheck value\n"
      "wait 20");
  EXPECT_THAT(values, ElementsAre(0, 3));
  EXPECT_THAT(dialog_.heard, ElementsAre(12));
}

TEST_F(NativeControlsTest, TheFactoryMakesWhatDialogsNeed) {
  SNativeCtrlFactory factory;
  for (const CtrlKind kind :
       {CtrlKind::kButton, CtrlKind::kDivider, CtrlKind::kEditText, CtrlKind::kPanel,
        CtrlKind::kPopupMenu, CtrlKind::kRadioGroup, CtrlKind::kDefaultRing, CtrlKind::kScrollBar,
        CtrlKind::kStaticText, CtrlKind::kTable}) {
    EXPECT_TRUE(factory.IsKnownKind(kind));
    ASSERT_TRUE(factory.CreateControl(kind));
    EXPECT_EQ(factory.CreateControl(kind)->GetKind(), kind);
  }
  EXPECT_FALSE(factory.IsKnownKind(CtrlKind::kList));
  EXPECT_TRUE(factory.CreateControl(CtrlKind::kList));
  EXPECT_FALSE(factory.CreateControl(CtrlKind::kCheckBox));
}

}  // namespace
