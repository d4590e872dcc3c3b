#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "framework/controls/behaviour/control.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/screen_window.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/platform/application.h"
#include "framework/platform/drawing/fade_palette.h"
#include "tests/framework/media/media_folder.h"
#include "tests/support/scripted_desktop.h"

// A program with one screen, 640 x 442 pixels of one colour, for controls to stand on.
class ControlScreenTest : public testing::Test {
 protected:
  static constexpr int kGround = 241;    // light grey
  static constexpr int kBarHeight = 38;  // of the menu, above the screen

  ControlScreenTest() {
    folder_.AddPicture("GROUND", 640, 442, kGround);
    AddPool("");
  }
  ~ControlScreenTest() override { SDatFileManager::FreeAll(); }

  // More records for the screen's media pool.
  void AddPool(const std::string& records) {
    folder_.AddFile("DAT/SCREEN.DAT", "HEADER\nBACKGROUNDDIB GROUND\nENDHEADER\n" + records);
  }

  // Runs the program through the script. `build` puts the controls on the screen. (Presses count
  // only a moment after a screen has appeared.)
  void Run(const std::string& script, std::function<void(SSobContainer&)> build) {
    desktop_.OnCheck("build", [&] { build(*Screen().GetContainer()); });
    desktop_.Append("open SCREEN\ncheck build\nwait 150\n" + script);
    ASSERT_TRUE(StartApplication(std::make_unique<Application>(folder_), ""));
    TheApp()->Run();
    DestroyApplication();
  }

  void Check(const std::string& name, std::function<void()> function) {
    desktop_.OnCheck(name, std::move(function));
  }

  static SSobScreen& Screen() {
    return static_cast<SSobScreen&>(*TheApp()->GetMainScreen()->GetScreen());
  }
  static int PixelAt(int x, int y) { return Screen().GetPort()->GetPixel(x, y); }

  // A script step at a point of the screen.
  static std::string At(const std::string& step, int x, int y) {
    return step + " " + std::to_string(x) + " " + std::to_string(y + kBarHeight) + "\n";
  }

  MediaFolder folder_;
  host::ScriptedDesktop desktop_;

 private:
  class Application : public SApplication {
   public:
    explicit Application(const MediaFolder& folder) : folder_(folder) {}
    bool InitFolders() override {
      for (const char* key : {"DAT", "BMP", "XWV", "DLL", "FDLL"})
        SetFolder(key, folder_.Path() + key);
      return SApplication::InitFolders();
    }
    void OnRun() override {
      SDatFileManager::RegisterPool("SCREEN", "SCREEN");
      SDatFileManager::ReadPoolIndex();
      window_ = std::make_unique<SScreenWindow>();
      SetMainScreen(window_.get());
      window_->Open();
      window_->GoToScreen("SCREEN");
    }
    std::unique_ptr<SScreen> CreateScreen(SScreenContainer& host, const SString& name) override {
      return std::make_unique<SSobScreen>(&host, name, nullptr, true);
    }
    void SetPaletteName(const SString&) override { GetPalette().EnsureLookup(); }

   private:
    const MediaFolder& folder_;
    std::unique_ptr<SScreenWindow> window_;
  };
};
