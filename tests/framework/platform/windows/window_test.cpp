#include "framework/platform/windows/window.h"

#include <gmock/gmock.h>

#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/menus/window_list_menu.h"
#include "framework/platform/windows/dialog.h"
#include "tests/framework/platform/test_application.h"
#include "tests/support/call_later.h"
#include "tests/support/same_place.h"

namespace {

using testing::ElementsAre;

class Document : public SWindow {
 public:
  explicit Document(WindowKind kind = WindowKind::kDocument) : kind_(kind) {}
  WindowKind GetKind() const override { return kind_; }
  void Draw(SDrawObj& port, const SRect& rect) override {
    drawn.push_back(rect);
    port.FillRect(GetClientRect(), 0xFFFFFF);
  }
  void MouseDown(const SPoint& point) override { presses.push_back(point.x); }
  void MouseUp(const SPoint&, bool inside) override { releases.push_back(inside); }
  void DoubleClick(const SPoint&) override { presses.push_back(-2); }
  void MouseMove(const SPoint&, bool inside) override { moves.push_back(inside); }

  bool DoCommand(uint16_t command) override { return command == kCmdClose && Hide(true); }

  std::vector<SRect> drawn;
  std::vector<int> presses;
  std::vector<bool> releases, moves;

 private:
  const WindowKind kind_;
};

class TestDialog : public SDialog {
 public:
  explicit TestDialog(const char* title, bool modal = true) {
    modal_ = modal;
    dialogTitle_ = title;
    width_ = 200;
    height_ = 100;
  }
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override {
    if (code == kKeyReturn) EndModal(2);
    if (code == kKeyEscape) DoCommand(kCmdCancel);
    if (code == kKeySpace && onSpace) onSpace();
    return SDialog::KeyDown(code, event, ch);
  }
  std::function<void()> onSpace;
};

using WindowTest = ApplicationTest;

TEST_F(WindowTest, TheRegistryKeepsTheOrder) {
  Document a, b, floating(WindowKind::kFloating);
  TestDialog dialog("d", false);
  EXPECT_EQ(GetFrontWindow(), nullptr);
  floating.Open("f", kFrameNone, 50, 50, kCentred);
  EXPECT_EQ(GetFrontWindow(), nullptr);
  EXPECT_EQ(GetFrontWindowAny(), &floating);
  a.Open("a", kFrameNone, 100, 100, kCentred);
  b.Open("b", kFrameNone, 100, 100, kCentred);
  EXPECT_EQ(GetFrontWindow(), &b);
  EXPECT_EQ(GetKeyWindow(), &b);
  EXPECT_TRUE(b.IsActive() && !a.IsActive());
  dialog.Open("d", kFrameDialog, 100, 100, kCentred);
  EXPECT_EQ(GetFrontWindow(), &dialog);
  EXPECT_EQ(GetNextWindow(&dialog), &floating);
  EXPECT_EQ(GetNextWindow(&floating), &b);
  EXPECT_EQ(GetNextWindow(&b), &a);
  EXPECT_EQ(GetNextWindow(&a), nullptr);
  EXPECT_EQ(GetNextWindow(&floating, true), nullptr);
  EXPECT_EQ(GetPrevWindow(&b), &floating);
  EXPECT_EQ(GetPrevWindow(&dialog), nullptr);
  EXPECT_FALSE(app_->IsActive() || b.IsActive());
  EXPECT_EQ(GetFrontDocumentWindow(), &b);
  EXPECT_EQ(GetFrontFloatingWindow(), &floating);
  EXPECT_EQ(GetVisibleWindowInFront(&a), &floating);
  EXPECT_EQ(GetVisibleWindowInFront(&floating), &dialog);
  EXPECT_EQ(GetVisibleWindowInFront(&dialog), nullptr);

  // What opens under a dialog stays inactive.
  Document late;
  late.Open("late", kFrameNone, 10, 10, kCentred);
  EXPECT_TRUE(late.IsVisible() && !late.IsActive());

  dialog.Hide(false);
  EXPECT_TRUE(app_->IsActive());
  EXPECT_TRUE(late.IsActive());
  late.Hide(false);
  EXPECT_TRUE(b.IsActive());
  EXPECT_EQ(GetKeyWindow(), &b);
  a.Select();
  EXPECT_EQ(GetFrontWindow(), &a);
  EXPECT_TRUE(a.IsActive() && !b.IsActive());
  for (SWindow* window : {static_cast<SWindow*>(&a), static_cast<SWindow*>(&b)}) {
    window->Hide(false);
  }
  EXPECT_EQ(GetKeyWindow(), nullptr);
  floating.Hide(false);
}

TEST_F(WindowTest, AMenuListsTheDocuments) {
  Document a, b, c;
  a.Open("a", kFrameNone, 100, 100, kCentred);
  app_->GetMenuBar()->AddItem(std::make_unique<SWindowListMenu>("&Window", 32002, 2000));
  const auto getItems = [menu = app_->GetMenuBar()->FindSubmenu(32002)] {
    std::vector<std::string> items;
    for (int i = 0; const SMenuItem* item = menu->GetItem(i); ++i) {
      items.push_back(std::string(item->GetText().c_str()) + (item->IsChecked() ? " *" : ""));
    }
    return items;
  };
  b.Open("b", kFrameNone, 100, 100, kCentred);
  c.Open("c", kFrameNone, 100, 100, kCentred);
  EXPECT_THAT(getItems(), ElementsAre("&1 a", "&2 b", "&3 c *"));
  a.Hide(false);
  b.SetTitle("Tom & Ann");
  Play("key Alt+W\nkey 1");
  EXPECT_EQ(GetFrontWindow(), &b);
  EXPECT_THAT(getItems(), ElementsAre("&1 Tom && Ann *", "&2 c"));
}

TEST_F(WindowTest, AMaximisedDocumentHasItsButtonsInTheMenuBar) {
  Document a, b, c;
  for (Document* window : {&a, &b, &c}) window->Open("w", kFrameSizable, 200, 100, kCascade);
  std::vector<std::vector<int>> states;
  desktop_.OnCheck("maximise", [&] {
    for (Document* window : {&a, &b, &c}) window->Maximize();
  });
  desktop_.OnCheck("look", [&] {
    EXPECT_EQ(desktop_.PixelAt({300, 20}), desktop_.PixelAt({300, 2}));  // no caption on the bar
    states.push_back({a.GetShowState(), b.GetShowState(), c.GetShowState()});
  });
  Play(R"(
    click 552 19        # no button yet
    check maximise
    wait 20
    picture maximised_document.png
    click 552 19        # closes
    check look
    click 524 19        # restores
    check look
    check maximise
    click 496 19        # minimises
    check look
  )");
  ResetCascade();
  constexpr int kClosed = -1;
  using enum SWindow::ShowState;
  EXPECT_THAT(states, ElementsAre(ElementsAre(kMaximized, kMaximized, kClosed),
                                  ElementsAre(kNormal, kNormal, kClosed),
                                  ElementsAre(kNormal, kMinimized, kClosed)));
  EXPECT_TRUE(a.IsActive());
}

TEST_F(WindowTest, PlacesItsClientArea) {
  const auto open = [](FrameStyle frame, int cx, int cy, Centring centring) {
    Document window;
    window.Open("w", frame, cx, cy, centring);
    const SRect rect = window.GetFrameRect();
    window.Hide(false);
    return rect;
  };
  // Documents stand in the main window's 640 x 442; they are centred on the whole screen.
  EXPECT_EQ(open(kFrameFill, 10, 10, kTopLeft), SRect(0, 0, 640, 442));
  EXPECT_EQ(open(kFrameNone, 9999, 100, kTopRight), SRect(0, 0, 640, 100));
  EXPECT_EQ(open(kFrameNone, 100, 80, kCentred), SRect(270, 162, 370, 242));
  EXPECT_EQ(open(kFrameNone, 100, 80, kCascade), SRect(15, 30, 115, 110));
  EXPECT_EQ(open(kFrameNone, 100, 80, kCascade), SRect(35, 50, 135, 130));
  EXPECT_EQ(open(kFrameNone, 600, 80, kCascade), SRect(15, 30, 615, 110));
  ResetCascade();

  TestDialog dialog("d", false);
  dialog.Open("d", kFrameNone, 200, 100, kThirdDown);
  EXPECT_EQ(dialog.GetFrameRect(), SRect(220, 126, 420, 226));
  dialog.MoveTo(10, 20);
  SPoint point{5, 5};
  dialog.ClientToScreen(point);
  EXPECT_EQ(point, (SPoint{15, 25}));
  dialog.Hide(false);
  EXPECT_EQ(dialog.GetFrameRect(), SRect());
}

TEST_F(WindowTest, RemembersWhereItStood) {
  const SPrefKey keys{"window", "doc"};
  Document window;
  window.OpenWithPlacement("w", kFrameNone, keys, {100, 100}, kCentred);
  window.SetFrameRect({10, 20, 400, 300});
  window.Hide(false);
  SString text;
  EXPECT_TRUE(app_->GetPrefs().GetValue("window", "doc", &text));
  EXPECT_STREQ(text, "(0, 10, 20, 400, 300)");
  Document again;
  again.OpenWithPlacement("w", kFrameNone, keys, {100, 100}, kCentred);
  EXPECT_EQ(again.GetFrameRect(), SRect(10, 20, 400, 300));
  again.Hide(false);

  SPlacement placement;
  for (const char* bad : {"", "(0, 1, 2, 3)", "(3, 0, 0, 9, 9)", "(0, 9, 0, 9, 9)", "junk"}) {
    EXPECT_FALSE(placement.Parse(bad)) << bad;
  }
}

TEST_F(WindowTest, PaintsWhatBecameInvalidAndNothingTwice) {
  Document window;
  window.Open("w", kFrameFill, 0, 0, kCentred);
  PaintWindows();
  EXPECT_THAT(window.drawn, ElementsAre(SRect(0, 0, 640, 442)));
  window.InvalidateRect({10, 10, 20, 20});
  window.InvalidateRect({15, 15, 900, 30});
  PaintWindows();
  PaintWindows();
  EXPECT_EQ(window.drawn.size(), 2u);
  EXPECT_EQ(window.drawn.back(), SRect(10, 10, 640, 30));
  window.Hide(false);
}

TEST_F(WindowTest, ThePointerIsFollowedWhileAButtonIsHeld) {
  Document window;
  window.Open("w", kFrameNone, 100, 100, kTopLeft);  // at 5, 5 below the frame's top: (5, 38)
  Play(R"(
    move 50 80
    press 50 80
    move 300 300
    drop 300 300
    doubleclick 60 80
  )");
  EXPECT_THAT(window.presses, ElementsAre(45, 55, -2));
  EXPECT_THAT(window.releases, ElementsAre(false, true, true));
  EXPECT_THAT(window.moves, testing::Contains(false));
  window.Hide(false);
}

TEST_F(WindowTest, ADialogHasTheInputForItself) {
  Document window;
  window.Open("w", kFrameFill, 0, 0, kCentred);
  int first = 0, second = 0;
  bool firstEnabledWhileSecondRuns = true;
  app_->onRun = [&] {
    TestDialog dialog("First");
    dialog.onSpace = [&] {
      TestDialog other("Second");
      other.onSpace = [&] {
        firstEnabledWhileSecondRuns = dialog.IsEnabled();
        PostMsg(std::make_unique<SCommandMsg>(uint16_t{101}));  // waits for the end of both
      };
      second = other.DoModal();
      EXPECT_TRUE(dialog.IsEnabled() && dialog.IsActive());
    };
    first = dialog.DoModal();
  };
  Play(R"(
    open First
    click 10 400        # behind it
    key Ctrl+N          # the dialog doesn't know the command
    key Space
    open Second
    key Space
    key Escape
    open First
    key Return
    wait 50
  )");
  EXPECT_EQ(desktop_.Beeps(), 1);
  EXPECT_TRUE(window.presses.empty());
  EXPECT_FALSE(firstEnabledWhileSecondRuns);
  EXPECT_EQ(first, 2);
  EXPECT_EQ(second, SDialog::kNoResult);
  EXPECT_THAT(app_->commands, ElementsAre(101));
  EXPECT_TRUE(app_->IsEnabled());
  window.Hide(false);
}

TEST_F(WindowTest, WhoIsInFrontIsActiveWhenTheKeyboardComesBack) {
  Document window;
  window.Open("w", kFrameFill, 0, 0, kCentred);
  std::optional<TestDialog> dialog;
  const auto show = [&] { dialog.emplace("Printing").Show(); };
  const auto close = [&] {
    dialog->Close();
    dialog.reset();
  };
  std::vector<std::string> active;
  desktop_.OnCheck("show", show);
  desktop_.OnCheck("close", close);
  desktop_.OnCheck("ask", [] { CallLater([] { ShowMessageBox("Printed", nullptr, kBoxOk); }); });
  desktop_.OnCheck("look", [&] {
    active.push_back(std::string(app_->IsActive() ? "main " : "") +
                     (window.IsActive() ? "page" : "") +
                     (dialog && dialog->IsActive() ? "dialog" : ""));
  });
  Play(
      "check show\nleave\ncheck close\ncheck look\nreturn\ncheck look\n"
      "leave\ncheck show\ncheck look\nreturn\ncheck look\ncheck close\n"
      "leave\ncheck ask\nopen message box\nreturn\nkey Return\ncheck look\n");
  EXPECT_THAT(active, ElementsAre("", "main page", "", "dialog", "main page"));
}

TEST_F(WindowTest, NoWindowOrViewInheritsFromTheOneInItsPlace) {
  std::optional<Document> window(std::in_place), view(std::in_place);
  window->Open("w", kFrameFill, 0, 0, kCentred);
  window->SetKeyFocusDirect(&*view);
  ReplaceInPlace(view);
  EXPECT_EQ(window->GetKeyFocus(), &*window);

  desktop_.OnCheck("replace", [&] {
    ReplaceInPlace(window);
    window->Open("w", kFrameFill, 0, 0, kCentred);
  });
  Play("press 50 80\ncheck replace\ndrop 50 80");
  EXPECT_TRUE(window->releases.empty());
}

TEST_F(WindowTest, AMovedDialogComesBackWhereItWas) {
  const SPrefKey keys{"places", "dialog"};
  SPoint reopened;
  app_->onRun = [&] {
    TestDialog dialog("Moved");
    dialog.SetPositionKeys(SDialog::kCentredMain, keys);
    dialog.DoModal();
    SString text;
    EXPECT_FALSE(app_->GetPrefs().GetValue("places", "dialog", &text));  // nobody moved it
    dialog.onSpace = [&] { dialog.MoveTo(30, 40); };
    dialog.DoModal();
    TestDialog again("Again");
    again.SetPositionKeys(SDialog::kCentredMain, keys);
    again.onSpace = [&] { reopened = again.GetFrameRect().GetTopLeft(); };
    again.DoModal();
  };
  Play(
      "open Moved\nkey Return\nopen Moved\nkey Space\nkey Return\nopen Again\nkey Space\nkey "
      "Return");
  EXPECT_EQ(reopened, (SPoint{30, 40}));
}

TEST_F(WindowTest, ADialogThatIsNotModalDoesNotRun) {
  TestDialog dialog("d", false);
  EXPECT_EQ(dialog.DoModal(), SDialog::kNoResult);
  EXPECT_FALSE(dialog.IsOpen());
}

}  // namespace
