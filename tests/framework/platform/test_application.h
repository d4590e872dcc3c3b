#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/support/scripted_desktop.h"

// An application that writes down what it is told.
class TestApplication : public SApplication {
 public:
  SProgramTexts GetProgramTexts() const override { return {.version = {1, "3.0"}}; }
  void InitSettings() override { SetWindowMode(true, kMenuBar); }
  void BuildMenuBar() override {
    auto file = std::make_unique<SMenu>("&File", 32000);
    file->AddItem(std::make_unique<SMenuItem>("&New", 101, kModCtrl, kKeyA + 'N' - 'A'));
    file->AddItem(std::make_unique<SMenuItem>("-", kCmdSeparator));
    file->AddItem(std::make_unique<SMenuItem>("&Later", 102, kModCtrl, kKeyA + 'L' - 'A'));
    file->AddItem(std::make_unique<SMenuItem>("", kCmdExit));
    GetMenuBar()->AddItem(std::move(file));
    GetMenuBar()->AddItem(BuildEditMenu(false));
  }
  bool DoCommand(uint16_t command) override {
    commands.push_back(command);
    return command < 1000 || SApplication::DoCommand(command);
  }
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override {
    SApplication::UpdateMenuItem(command, item);
    if (command == 101) item.SetEnabled(true);
    return true;
  }
  void OnRun() override {
    if (onRun) onRun();
  }
  void OnSessionEnd() override { sessionEnded = true; }
  bool CanQuit(bool) override { return canQuit; }

  std::vector<uint16_t> commands;
  std::function<void()> onRun;
  bool sessionEnded = false;
  bool canQuit = true;
};

// Each test has the application on a desktop with a script, and folders of its own.
class ApplicationTest : public testing::Test {
 protected:
  ApplicationTest() {
    std::string pattern = testing::TempDir() + "tpw_XXXXXX";
    folder_ = mkdtemp(pattern.data());
    setenv("XDG_CONFIG_HOME", (folder_ + "/config").c_str(), 1);
    setenv("XDG_DATA_HOME", (folder_ + "/data").c_str(), 1);
    auto application = std::make_unique<TestApplication>();
    app_ = application.get();
    started_ = StartApplication(std::move(application), "");
  }
  ~ApplicationTest() override {
    DestroyApplication();
    ClearMsgQueue();
    std::filesystem::remove_all(folder_);
  }

  // Runs the script, and the application until the end of it.
  void Play(const std::string& script) {
    ASSERT_TRUE(started_);
    desktop_.Append(script);
    app_->Run();
  }

  std::string folder_;
  host::ScriptedDesktop desktop_;
  TestApplication* app_;
  bool started_ = false;
};
