#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <optional>

#include "framework/media/objects/sprites.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/screen_dialog.h"
#include "framework/media/screens/screen_window.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/platform/application.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/framework/media/media_folder.h"
#include "tests/support/call_later.h"
#include "tests/support/scripted_desktop.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kGround = 50;  // palette indexes of the test pictures
constexpr int kThing = 120;

using Log = std::vector<std::string>;
Log gLog;

// Notes what it lives through.
class TestScreen : public SSobScreen {
 public:
  TestScreen(SScreenContainer* host, const SString& name) : SSobScreen(host, name, nullptr, true) {
    Note("made after " + std::string(host->GetPreviousName().c_str()));
  }
  ~TestScreen() override { Note("deleted"); }

  void Started() override { Note("started"); }
  void Shown() override { Note("shown"); }
  bool Activate(bool active) override {
    const bool changed = SSobScreen::Activate(active);
    if (changed) Note(active ? "active" : "inactive");
    return changed;
  }
  void Opened() override { Note("opened"); }
  bool CanLeave(bool) override { return canLeave; }
  void Hiding() override { Note("hiding"); }
  void StudentLeaving() override { Note("student leaving"); }
  void Closing() override { Note("closing"); }
  void MouseDown(const SPoint& point) override {
    SSobScreen::MouseDown(point);
    Note("press " + std::to_string(point.x) + " " + std::to_string(point.y));
  }
  void MouseUp(const SPoint& point, bool inside) override {
    SSobScreen::MouseUp(point, inside);
    Note("release");
  }

  bool canLeave = true;

 private:
  void Note(const std::string& what) {
    gLog.push_back(std::string(GetName().c_str()) + " " + what);
  }
};

class TestApplication : public SApplication {
 public:
  explicit TestApplication(const MediaFolder& folder) : folder_(folder) {}

  bool InitFolders() override {
    for (const char* key : {"DAT", "BMP", "XWV", "DLL", "FDLL"}) {
      SetFolder(key, folder_.Path() + key);
    }
    return SApplication::InitFolders();
  }
  void OnRun() override {
    SPalette greys;
    std::vector<SColor> colors;
    for (int i = SPalette::kFirstOwn; i <= SPalette::kLastOwn; ++i) colors.push_back(0x010101 * i);
    greys.SetOwnColors(colors);
    SetPalette(greys);
    for (const char* name : {"FIRST", "SECOND", "BOX"}) SDatFileManager::RegisterPool(name, name);
    SDatFileManager::ReadPoolIndex();
    window_ = std::make_unique<SScreenWindow>();
    SetMainScreen(window_.get());
    window_->Open();
    window_->GoToScreen("FIRST");
  }
  std::unique_ptr<SScreen> CreateScreen(SScreenContainer& host, const SString& name) override {
    if (!SDatFileManager::IsPoolRegistered(name)) return nullptr;
    auto screen = std::make_unique<TestScreen>(&host, name);
    if (prepare) prepare(*screen);
    return screen;
  }
  SString GetLoginScreenName() override { return "FIRST"; }
  bool HasStudentName() override { return true; }
  void SetPaletteName(const SString&) override {}

  std::function<void(TestScreen&)> prepare;

 private:
  const MediaFolder& folder_;
  std::unique_ptr<SScreenWindow> window_;
};

class ScreenTest : public testing::Test {
 protected:
  ScreenTest() {
    gLog.clear();
    folder_.AddPicture("GROUND", 640, 442, kGround);
    folder_.AddPicture("SMALL", 200, 100, kGround);
    folder_.AddPicture("THING", 20, 10, kThing);
    for (const char* name : {"FIRST", "SECOND"}) AddPool(name, "GROUND");
    AddPool("BOX", "SMALL");
  }
  ~ScreenTest() override { SDatFileManager::FreeAll(); }

  void AddPool(const std::string& name, const std::string& background) {
    folder_.AddFile("DAT/" + name + ".DAT", "HEADER\nBACKGROUNDDIB " + background +
                                                "\nENDHEADER\nDIB thing THING 0 0\n"
                                                "ANIMATION move 0\nFRAME thing 100 10 10 - - 0\n"
                                                "FRAME thing 100 60 10 - - 0\n");
  }

  // Runs the program to the end of the script.
  void Run(const std::string& script) {
    desktop_.Append(script);
    auto application = std::make_unique<TestApplication>(folder_);
    application->prepare = prepare_;
    ASSERT_TRUE(StartApplication(std::move(application), ""));
    TheApp()->Run();
    DestroyApplication();
  }

  void Check(const std::string& name, std::function<void()> function) {
    desktop_.OnCheck(name, std::move(function));
  }

  static SScreenWindow& Window() { return *TheApp()->GetMainScreen(); }
  static SSobScreen& Screen() { return static_cast<SSobScreen&>(*Window().GetScreen()); }

  // The palette index that stands at a point of the screen, as far as the display tells it.
  testing::AssertionResult Shows(int x, int y, int index) {
    SPoint point{x, y};
    Window().ClientToScreen(point);
    const uint32_t seen = desktop_.PixelAt({point.x, point.y});
    if (seen == AppPalette().GetColor(index)) return testing::AssertionSuccess();
    return testing::AssertionFailure() << std::hex << seen << " at " << x << "," << y;
  }

  MediaFolder folder_;
  host::ScriptedDesktop desktop_;
  std::function<void(TestScreen&)> prepare_;
};

TEST_F(ScreenTest, GoesFromScreenToScreen) {
  Check("next", [] { Window().GoToScreen("SECOND"); });
  Run("open FIRST\nwait 200\ncheck next\nopen SECOND");
  EXPECT_THAT(gLog,
              ElementsAre("FIRST made after ", "FIRST started", "FIRST shown", "FIRST active",
                          "FIRST opened", "FIRST inactive", "FIRST hiding", "FIRST student leaving",
                          "FIRST closing", "FIRST deleted", "SECOND made after FIRST",
                          "SECOND started", "SECOND shown", "SECOND active", "SECOND opened",
                          "SECOND student leaving", "SECOND closing", "SECOND deleted"));
}

TEST_F(ScreenTest, ShowsWhatMoves) {
  std::optional<SASprite> moving(std::in_place);  // gone before the pool with its pictures
  std::optional<SSprite> standing(std::in_place);
  SASprite& sprite = *moving;
  SSprite& still = *standing;
  Check("begin", [&] {
    sprite.SetAnimation(SDatFileManager::GetPoolAnimation("move", false));
    sprite.SetContainer(Screen().GetContainer());
    still.ShowFrame(SDatFileManager::GetPoolAnimation("move", false), 0);
    still.MoveTo({70, 15});
    still.SetLayer(-1);
    still.SetContainer(Screen().GetContainer());
  });
  Check("first frame", [&] {
    EXPECT_TRUE(Shows(0, 0, kGround));
    EXPECT_TRUE(Shows(15, 12, kThing));
    EXPECT_TRUE(Shows(61, 12, kGround));
    EXPECT_TRUE(Shows(10, 19, kGround)) << "the sprite's transparent corner";
    EXPECT_TRUE(Shows(85, 22, kThing));
  });
  Check("second frame", [&] {
    EXPECT_TRUE(Shows(15, 12, kGround));
    EXPECT_TRUE(Shows(61, 12, kThing));
    EXPECT_TRUE(Shows(85, 22, kThing));
  });
  Check("hidden", [&] {
    still.Show(false);
    sprite.SetContainer(nullptr);
  });
  Check("gone", [&] {
    EXPECT_TRUE(Shows(61, 12, kGround));
    EXPECT_TRUE(Shows(85, 22, kGround));
    moving.reset();
    standing.reset();
  });
  Run("open FIRST\ncheck begin\nwait 50\ncheck first frame\nwait 80\ncheck second frame\n"
      "check hidden\nwait 20\ncheck gone");
}

TEST_F(ScreenTest, BlocksPressesAfterASwitch) {
  Check("place", [] {
    SPoint corner{0, 0};
    Window().ClientToScreen(corner);
    EXPECT_EQ(corner, (SPoint{0, 38}));
    gLog.clear();
  });
  Run("wait 100\ncheck place\nclick 50 100\nwait 700\nclick 60 100\nwait 20");
  EXPECT_THAT(Log(gLog.begin(), gLog.begin() + 2),
              ElementsAre("FIRST press 60 62", "FIRST release"));
}

TEST_F(ScreenTest, StaysWhereItCannotGo) {
  Check("refuse", [] {
    static_cast<TestScreen&>(Screen()).canLeave = false;
    gLog.clear();
    Window().GoToScreen("SECOND");
  });
  Check("missing", [] {
    EXPECT_THAT(gLog, IsEmpty());
    static_cast<TestScreen&>(Screen()).canLeave = true;
    Window().GoToScreen("NOWHERE");
  });
  Check("back", [] {
    EXPECT_EQ(Window().GetCurrentName(), "FIRST");
    EXPECT_EQ(Window().GetPreviousName(), "");
  });
  Run("open FIRST\ncheck refuse\nwait 50\ncheck missing\nwait 50\nopen FIRST\ncheck back");
}

TEST_F(ScreenTest, TellsOnceOfADamagedPictureAndGoesOn) {
  folder_.AddFile("BMP/THING.BMP", "damaged");
  SSprite sprite;
  Check("draw", [&] {
    sprite.SetDib(SDatFileManager::GetPoolDib("thing", true));
    sprite.SetContainer(Screen().GetContainer());
    Screen().GetContainer()->InvalidateAll();
    EXPECT_EQ(host::Place::InFront(), "FIRST");
  });
  Check("anew", [&] {
    sprite.SetContainer(nullptr);
    sprite.SetDib(nullptr);
    Window().GoToScreen("SECOND");
  });
  Check("back", [] { Window().GoToScreen("FIRST"); });
  Check("quiet", [&] {
    EXPECT_EQ(host::Place::InFront(), "FIRST");
    EXPECT_TRUE(Shows(5, 5, kGround));
  });
  Run("open FIRST\ncheck draw\nopen message box\nkey Return\nwait 200\ncheck quiet\ncheck anew\n"
      "open SECOND\ncheck back\nopen FIRST\ncheck draw\nwait 200\ncheck quiet\ncheck anew");
}

TEST_F(ScreenTest, LeavesNoTrailsOnADamagedBackground) {
  folder_.AddFile("DAT/FIRST.DAT", "HEADER\nSIZE 640 442\nBACKGROUNDDIB LOST\nENDHEADER\n");
  Check("wipe", [] {
    SScreenPort& port = *Screen().GetPort();
    port.Clear(kThing);
    port.DrawBackground(port.GetRect());
    EXPECT_EQ(port.GetPixel(5, 5), AppPalette().GetIndex(kBlack));
  });
  Run("open message box\nkey Return\nopen FIRST\ncheck wipe");
}

TEST_F(ScreenTest, RunsScreensAsDialogs) {
  uint16_t result = 0;
  const auto runDialog = [&] {
    auto dialog = std::make_unique<SScreenDialog>("BOX");
    dialog->SetDefaultResult(7);
    result = dialog->DoModal();
  };
  Check("open box", [&] { CallLater(runDialog); });
  SRect place;
  Check("look", [&] {
    place = GetFrontWindow()->GetFrameRect();
    EXPECT_FALSE(Window().IsActive());
  });
  Check("end", [] { GetFrontWindow()->EndModal(5); });
  Check("ended", [&] {
    EXPECT_EQ(result, 5);
    EXPECT_TRUE(Window().IsActive());
  });
  Run("open FIRST\ncheck open box\nopen BOX\ncheck look\ncheck end\nopen FIRST\ncheck ended\n"
      "check open box\nopen BOX\nkey Shift+Escape\nwait 20\nopen BOX\nkey Escape\nopen FIRST");
  EXPECT_EQ(result, 7);
  EXPECT_EQ(place, SRect({220, 38 + (442 - 100) / 2}, SSize{200, 100}));
}

TEST_F(ScreenTest, FindsObjectsInTheNewestPool) {
  Check("search", [] {
    const auto find = [] { return SDatFileManager::GetPoolDib("thing", false); };
    const SOrbDib* first = find();
    ASSERT_TRUE(first);
    ASSERT_TRUE(SDatFileManager::LoadPoolFile("SECOND"));
    EXPECT_EQ(find(), SDatFileManager::FindPool("SECOND")->GetDib("thing", false));
    SDatFileManager::SearchFirst("FIRST");
    EXPECT_EQ(find(), first);
    SDatFileManager::SearchLast("FIRST");
    EXPECT_NE(find(), first);
    SDatFileManager::UnloadPoolFile("SECOND");
    EXPECT_EQ(find(), first);
    EXPECT_EQ(SDatFileManager::GetPoolSound("nothing", false), nullptr);
  });
  // Without something that it needs the program asks whether to go on.
  int misses = 0;
  Check("miss", [&] {
    CallLater([&] {
      EXPECT_EQ(SDatFileManager::GetPoolAnimation("nothing", true), nullptr);
      EXPECT_EQ(TheApp()->IsRunning(), misses++ == 0);
    });
  });
  Run("open FIRST\ncheck search\ncheck miss\nanswer Yes\nwait 10\ncheck miss\nanswer No");
  EXPECT_EQ(misses, 2);
}

// A button object that notes what happens to it.
class TestButton : public SSobButton {
 public:
  TestButton(int x, uint8_t key) {
    bounds_ = {x, 0, x + 50, 50};
    SetFlags(kFocusable);
    SetShortcut(key, 0);
  }
  void Draw(const SRect&, SScreenPort&) override {}
  void Click(const SPoint&) override { ++clicks; }
  void FocusChanged(bool gained) override { focused = gained; }
  int clicks = 0;
  bool focused = false;
};

TEST_F(ScreenTest, TracksItsOwnButtons) {
  TestButton left(0, kKeyA);
  TestButton right(100, kKeyEnter);
  Check("add", [&] {
    left.SetContainer(Screen().GetContainer());
    right.SetContainer(Screen().GetContainer());
    EXPECT_TRUE(left.focused);
  });
  Check("pressed", [&] { EXPECT_TRUE(left.IsPressed() && left.IsRolledOver()); });
  Check("left it", [&] { EXPECT_TRUE(left.IsPressed() && !left.IsRolledOver()); });
  Check("by key", [&] { EXPECT_TRUE(right.IsPressed() && right.IsRolledOver()); });
  Check("tabbed", [&] { EXPECT_TRUE(right.focused && !left.focused); });
  Check("remove", [&] {
    right.SetContainer(nullptr);
    EXPECT_TRUE(left.focused);
    left.SetContainer(nullptr);
    EXPECT_EQ(Screen().GetFocusObject(), nullptr);
  });
  Run("open FIRST\ncheck add\nwait 200\npress 10 48\ncheck pressed\nmove 300 300\ncheck left it\n"
      "drop 300 300\nclick 10 48\nhold Return\ncheck by key\nrelease Return\nkey A\n"
      "key Tab\ncheck tabbed\ncheck remove");
  EXPECT_EQ(left.clicks, 2);
  EXPECT_EQ(right.clicks, 1);
}

}  // namespace
