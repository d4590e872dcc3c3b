// The real program, in folders of its own, with small pools: every animation is a dot that changes
// its place, and every sound is silent.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/product/screen_table.h"
#include "app/shell/tpw_app.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/screen_window.h"
#include "host/base/folders.h"
#include "tests/framework/foundation/scratch_folder.h"
#include "tests/framework/media/media_folder.h"
#include "tests/support/scripted_desktop.h"

class ProductTest : public ScratchFolder {
 protected:
  ProductTest() {
    for (const auto& [name, folder] :
         {std::pair{"XDG_DATA_HOME", "data"}, {"XDG_CONFIG_HOME", "config"}}) {
      std::filesystem::create_directory(folder_ + folder);
      setenv(name, (folder_ + folder).c_str(), 1);
    }
    host::SetProgramFolder(folder_);
    std::filesystem::create_directory_symlink(media_.Path(), folder_ + "res");
    Put("resources/_PAL/Default", "");  // the framework's own colours
    media_.AddPicture("DOT", 20, 20, 200);
    AddPools();
  }
  ~ProductTest() override { SDatFileManager::FreeAll(); }

  // A pool with these objects. "A_{1-3}" stands for A_1, A_2 and A_3, "{L,R}" for L and R.
  void AddPool(const std::string& file, const std::vector<std::string>& animations,
               const std::vector<std::string>& sounds = {},
               const std::vector<std::string>& pictures = {}) {
    std::string text = "HEADER\nSIZE 640 442\nENDHEADER\nDIB DOT DOT 0 0\n";
    for (const std::string& name : Expand(pictures)) text += "DIB " + name + " DOT 0 0\n";
    for (const std::string& name : Expand(sounds)) text += "SOUND " + name + " NONE F 0\n";
    for (const std::string& name : Expand(animations)) {
      text += "ANIMATION " + name + " 0\n";
      for (int i = 0; i < 26; ++i) {
        if (i < 2) text += i ? "BEGIN DOWN\n" : "BEGIN UP\n";
        text += "FRAME DOT 40 " + std::to_string(20 * i) + " 10 - - 0 100\n";
      }
    }
    media_.AddFile("DAT/" + file + ".DAT", text);
  }

  virtual std::unique_ptr<STPWApp> MakeApp() { return std::make_unique<STPWApp>(GetScreenTable()); }

  // Runs the program to the end of the script. Each `check` of it calls the function of that name.
  void Run(const std::string& script) {
    host::ScriptedDesktop desktop(script);
    for (const auto& [name, function] : checks_) desktop.OnCheck(name, function);
    ASSERT_TRUE(StartApplication(MakeApp(), ""));
    TheApp()->Run();
    DestroyApplication();
    SDatFileManager::FreeAll();
  }
  void Check(const std::string& name, std::function<void()> function) {
    checks_[name] = std::move(function);
  }

  // Steps from the start to the mission board, for the first student on this computer.
  static std::string LogOn(const std::string& firstName, const std::string& lastName) {
    return "open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\ntype " +
           firstName + "\nkey Tab\ntype " + lastName + "\nkey Return\n" + host::kYesIfNew +
           "open MAIN\nwait 200\n";
  }

  static STPWApp& App() { return STPWApp::Get(); }
  template <class Screen>
  static Screen& Page() {
    return dynamic_cast<Screen&>(*App().GetMainScreen()->GetScreen());
  }

  MediaFolder media_;

 private:
  void AddPools() {
    const std::string activities =
        "{ZIVADAVEVI,ZIDOVIDUZIDADEVA,RODURURU,DAREZOVEZ,RADEDUVEZORIDIDU}";
    const std::string scenery = "SPR_{FLOATTHING_{0-12},CAR,BEARDEDGUY}";
    AddPool("SPLASH", {"PICTURE"});
    AddPool("TITLE", {"SPR_ANIM_{0-7}"});
    AddPool("LOGIN",
            {scenery, "STANDALONE_BKGND", "{DONE,QUIT}_BTN_{UP,DOWN,FOCUS}",
             "{STUDLIST,EDIT,EDIT_LASTNAME}_HIGHLIGHT", "STUD_SCROLL", "BTN_PLAY_AND_PRACTICE"},
            {"Login{1-4}", "OK", "Quit", "PlayPrac"});
    AddPool("CREDITS", {"SPR_BACKGROUND"});
    AddPool("HELP", {"BTN_{PREV,NEXT,DONE}"});
    AddPool("SMSGBOX", {});
    AddPool("TPWSCRN",
            {"BTN_{MAINMENU,LESSON,PRINT,NOTEBOOK,CHARTS,MISSIONINFO,MISSIONINFO_BACK}",
             "BTN_" + activities, "SPR_MISSIONINFO_SLIDE{OUT,BACK}"},
            {"Mission{L,R,S}", "StepSlip", "Type{A,B,Shif,BkSl}"},
            {"SPR_LESSON_{1-25}", "SPR_{LESSON,NOTEBOOK}_DONE", "SPR_NOTEBOOK", "SPR_" + activities,
             "SPR_" + activities + "_DONE"});
    AddPool("MAIN",
            {"FRAME", "{MISSION,PLAY_PRACTICE}_INFO_BACKGROUND", "BLINKING_LIGHTS", "DRIVER",
             "FATHER_TIME_{MOVIE,COLLAPSE_{LEFT,RIGHT,LINES}}", "FP_FATHER_TIME{,_MOUTH}",
             "FP_BACKGROUND_{INFO_LEFT,INFO_RIGHT,LINES,MASK}",
             "{LESSON,NEXT_MISSION,BACK_TO_LOGIN,PRINT_CERT}_DOWN", "BACK_TO_LOGIN_UP",
             "NUMBERS_{REGULAR,DOWN,CURSOROVER,FOCUS}", "MISSION_{LESSON,NOTEBOOK_{UPPER,LOWER}}",
             "MISSION_" + activities},
            {"INTRO-{A1,A3,A5,B2,B3}", "ENCOURAGE-1", "PP_INTRO_{1-5}", "PP_RETURN_{1-2}",
             "FINAL_PAYOFF_{1-3}", "TV_MONITOR", "BLINKING_LIGHTS", "MECHANICAL_SOUND",
             "CAR_MOVEMENT", "FP_AMB"});
    AddPool("PLAYPRAC", {scenery, "SPR_POPUPBKGND", "BTN_{OKAY,LOGIN_SCREEN}"});
  }

  // Replaces the first pair of braces, and what is left by itself.
  static std::vector<std::string> Expand(const std::vector<std::string>& patterns) {
    std::vector<std::string> names;
    for (const std::string& pattern : patterns) {
      const size_t open = pattern.find('{');
      if (open == std::string::npos) {
        names.push_back(pattern);
        continue;
      }
      std::vector<std::string> choices(1);
      size_t close = open + 1;
      for (int depth = 1;; ++close) {
        const char c = pattern[close];
        depth += c == '{' ? 1 : c == '}' ? -1 : 0;
        if (depth == 0) break;
        if (c == ',' && depth == 1) {
          choices.emplace_back();
        } else {
          choices.back() += c;
        }
      }
      int first = 0, last = 0;
      if (std::sscanf(choices[0].c_str(), "%d-%d", &first, &last) == 2) {
        choices.clear();
        for (int i = first; i <= last; ++i) choices.push_back(std::to_string(i));
      }
      std::vector<std::string> expanded;
      for (const std::string& choice : choices) {
        expanded.push_back(pattern.substr(0, open) + choice + pattern.substr(close + 1));
      }
      for (const std::string& name : Expand(expanded)) names.push_back(name);
    }
    return names;
  }

  std::map<std::string, std::function<void()>> checks_;
};
