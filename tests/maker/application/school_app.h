// A whole program with a log-on page and one page on which a game is played.
#pragma once

#include <cstdlib>
#include <fstream>
#include <functional>
#include <memory>
#include <string>

#include "framework/media/pools/dat_file_manager.h"
#include "host/base/files.h"
#include "host/base/folders.h"
#include "maker/application/login_screen.h"
#include "maker/application/orb_app.h"

class SchoolApp : public SOrbApp {
 public:
  explicit SchoolApp(const std::function<void(SMakerSettings&)>& change = {}) : change_(change) {}

  // Settings, students and media of the next run lie in this folder.
  static void UseFolder(const std::string& folder) {
    for (const auto& [name, place] :
         {std::pair{"XDG_DATA_HOME", "data"}, {"XDG_CONFIG_HOME", "config"}}) {
      host::CreateFolder(folder + place);
      setenv(name, (folder + place).c_str(), 1);
    }
    host::SetProgramFolder(folder);
    host::CreateFolders(folder + "resources/_PAL");
    std::ofstream(folder + "resources/_PAL/Default") << "";  // the framework's own colours
    host::CreateFolders(folder + "res/DAT");
    for (const char* pool : {"LOGIN", "MAIN", "TEACHER_", "SMSGBOX"}) {
      std::ofstream(folder + "res/DAT/" + pool + ".DAT") << "HEADER\nSIZE 640 442\nENDHEADER\n";
    }
  }

  SProgramTexts GetProgramTexts() const override {
    return {{1, "Tapwise 3"}, {2, "3.0"}, {3, "TPW3.ini"}};
  }
  void InitSettings() override {
    settings_.texts = {
        {4, "Game File|Game Files|tpw|Game|1"}, {5, "tpw"}, {6, "TPW"}, {7, "A tutor"}};
    SetWindowMode(true, kMenuBar);
    settings_.studentPasswords = true;
    settings_.firstNameWidth = settings_.lastNameWidth = settings_.classNameWidth = 120;
    if (change_) change_(settings_);
  }
  void RegisterScreens() override {
    SDatFileManager::RegisterPool("LOGIN", "LOGIN");
    SDatFileManager::RegisterPool("MAIN", "MAIN");
    SDatFileManager::RegisterPool("TEACHER_DLG", "TEACHER_");
  }
  std::unique_ptr<SScreen> CreateScreen(SScreenContainer& host, const SString& name) override {
    if (name == "LOGIN") return std::make_unique<SOrbLoginScreen>(&host);
    return std::make_unique<SSobScreen>(&host, name, nullptr, false);
  }
  SString GetFirstScreenName() override { return "LOGIN"; }
  SString GetGameScreenName() override { return "MAIN"; }

 private:
  const std::function<void(SMakerSettings&)> change_;
};
