#include "framework/platform/application.h"

#include <gmock/gmock.h>

#include <fstream>

#include "framework/platform/dialogs/about_dialog.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/requirements.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/files.h"
#include "tests/framework/platform/test_application.h"

namespace {

using testing::ElementsAre;

TEST_F(ApplicationTest, KnowsItsFileAndVersion) {
  EXPECT_TRUE(
      std::filesystem::equivalent(app_->GetProgramPath().GetPath().c_str(), "/proc/self/exe"));
  EXPECT_THAT(app_->GetVersion().c_str(), testing::MatchesRegex("[0-9]+\\.[0-9]+"));
}

TEST_F(ApplicationTest, FoldersMayReferToOthers) {
  app_->SetFolder("exe", "/prog/");
  app_->SetFolder("data", "{EXE}Data");
  EXPECT_STREQ(*app_->GetFolder("Data"), "/prog/Data/");
  app_->SetFolder("data", "{Exe}\\Data\\");
  EXPECT_STREQ(*app_->GetFolder("Data"), "/prog/Data/");
  app_->SetFolder("x", "{NONE}rest");
  EXPECT_STREQ(*app_->GetFolder("x"), "{NONE}rest/");
  app_->SetFolder("y", "");
  EXPECT_FALSE(app_->HasFolder("y"));
}

TEST_F(ApplicationTest, OpensTheDocumentOfACommandLine) {
  const std::string path = folder_ + "/a b.txt";
  std::ofstream(path) << "x";
  SFileSpec file;
  app_->OpenCommandLine(("\"" + path + "\" -switch").c_str());
  EXPECT_TRUE(app_->TakeFileToOpen(file));
  EXPECT_EQ(file.GetPath().view(), path);
  app_->OpenCommandLine(path.c_str());
  EXPECT_EQ(app_->GetFileToOpenCount(), 1);
  const std::string before = host::GetCurrentFolder();
  host::SetCurrentFolder(folder_);
  app_->OpenCommandLine("a b.txt");
  host::SetCurrentFolder(before);
  EXPECT_EQ(app_->GetFileToOpenCount(), 2);
  app_->TakeFileToOpen(file);
  app_->TakeFileToOpen(file);
  EXPECT_EQ(file.GetPath().view(), path);
  app_->AddFileToOpen(file);
  app_->OpenCommandLine("");
  EXPECT_EQ(app_->GetFileToOpenCount(), 1);
}

TEST_F(ApplicationTest, ExitAsksAndASessionEndDoesNot) {
  app_->canQuit = false;
  desktop_.OnCheck("still there", [&] { EXPECT_TRUE(app_->IsRunning()); });
  Play("close\nwait 10\ncheck still there");
  EXPECT_THAT(app_->commands, ElementsAre(kCmdExit));
  EXPECT_TRUE(app_->sessionEnded);
  EXPECT_FALSE(app_->IsRunning());
}

TEST_F(ApplicationTest, AProgramWithoutCreditsHasAPlainAboutDialog) {
  const auto isOpen = [] { return dynamic_cast<SAboutDialog*>(GetFrontWindow()) != nullptr; };
  desktop_.OnCheck("ask", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdAbout)); });
  desktop_.OnCheck("open", [&] { EXPECT_TRUE(isOpen()); });
  desktop_.OnCheck("closed", [&] { EXPECT_FALSE(isOpen()); });
  Play("check ask\nwait 700\ncheck open\npicture about.png\nkey Return\nwait 200\ncheck closed");
}

TEST_F(ApplicationTest, SleepsWhileNothingIsDue) {
  int passes = 0;
  struct Counter : SIdler {
    explicit Counter(int& n) : count(n) {}
    void Idle() override { ++count; }
    int& count;
  } counter(passes);
  StartIdler(&counter, 1000);
  int presented = 0;
  desktop_.OnCheck("begin", [&] { presented = desktop_.Presented(); });
  Play("wait 100\ncheck begin\nwait 10000");
  EXPECT_EQ(passes, 10);
  EXPECT_EQ(desktop_.Presented(), presented);
}

struct Missing : SRequirement {
  Missing(Level level, const char* what) : SRequirement(level), text(what) {}
  bool IsMet() const override { return text.IsEmpty(); }
  SString GetRequirementText() const override { return text; }
  SString text;
};

TEST_F(ApplicationTest, MissingRequirementsAreTold) {
  using Level = SRequirement::Level;
  SRequirementList list;
  list.Add(std::make_unique<Missing>(Level::kRequired, ""));
  EXPECT_TRUE(list.Check());
  list.Add(std::make_unique<Missing>(Level::kRecommended, "a sound card"));
  desktop_.Append("answer Ok");
  EXPECT_TRUE(list.Check());
  list.Add(std::make_unique<Missing>(Level::kRecommended, "a sound card"));
  desktop_.Append("answer Cancel");
  EXPECT_FALSE(list.Check());
  list.Add(std::make_unique<Missing>(Level::kRequired, "a screen"));
  desktop_.Append("answer Ok");
  EXPECT_FALSE(list.Check());
}

TEST_F(ApplicationTest, AWindowWithAFrameComesBackWhereItStood) {
  struct Framed : TestApplication {
    void InitSettings() override { SetWindowMode(false, kMenuBar); }
  };
  struct FramedDesktop : host::ScriptedDesktop {
    void UseFrame(const host::WindowPlace& last) override { asked.push_back(last.rect); }
    std::optional<host::WindowPlace> FramePlace() const override { return {{moved}}; }
    const host::Rect moved{30, 40, 830, 640};
    std::vector<host::Rect> asked;
  };
  DestroyApplication();
  FramedDesktop desktop;
  for (int i = 0; i < 2; ++i) {
    auto application = std::make_unique<Framed>();
    const Framed& framed = *application;
    ASSERT_TRUE(StartApplication(std::move(application), ""));
    // The frame has a close button, so the menu bar has none.
    desktop.Append("click 620 19");
    TheApp()->Run();
    EXPECT_THAT(framed.commands, ElementsAre());
    DestroyApplication();
  }
  EXPECT_THAT(desktop.asked, ElementsAre(host::Rect(), desktop.moved));
}

TEST_F(ApplicationTest, OnlyAFailureEndsWithStatusOne) {
  struct Failing : TestApplication {
    bool Init() override { return false; }
  };
  struct Incomplete : TestApplication {
    void AddSystemRequirements(SRequirementList& list) override {
      list.Add(std::make_unique<SResourcesRequirement>(SRequirement::Level::kRequired));
    }
  };
  struct GivingUp : TestApplication {
    void OnRun() override { StopAsFailed(); }
  };
  DestroyApplication();
  EXPECT_EQ(RunApplication(std::make_unique<Failing>(), ""), 1);
  EXPECT_EQ(RunApplication(std::make_unique<GivingUp>(), ""), 1);
  desktop_.Append("answer Ok");
  EXPECT_EQ(RunApplication(std::make_unique<Incomplete>(), ""), 1);
  EXPECT_TRUE(desktop_.IsDone());
  desktop_.SetHasOtherInstance(true);
  EXPECT_EQ(RunApplication(std::make_unique<TestApplication>(), ""), 0);
  desktop_.SetHasOtherInstance(false);
  EXPECT_EQ(RunApplication(std::make_unique<TestApplication>(), ""), 0);
}

}  // namespace
