// The real program with the content that it is delivered with, and somebody who plays it: he reads
// off the screen what is asked for, and does it. No key is asked for before it was taught.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cctype>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "app/activities/activity_screen.h"
#include "app/lessons/lesson_base_screen.h"
#include "app/product/screen_table.h"
#include "app/typing/test_edit_sobs.h"
#include "app/typing/type_sob2.h"
#include "data/objects/keyboard_keys.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/screen_window.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/clock.h"
#include "host/base/folders.h"
#include "tests/framework/foundation/scratch_folder.h"
#include "tests/support/scripted_desktop.h"

class PlayedProgram : public ScratchFolder {
 public:
  // --- What is seen
  static STPWApp& App() { return STPWApp::Get(); }
  static std::string GetPage() { return App().GetMainScreen()->GetCurrentName().c_str(); }
  template <class Object>
  static Object* Find() {
    const auto& page = dynamic_cast<SSobScreen&>(*App().GetMainScreen()->GetScreen());
    for (SSob* object : page.GetContainer()->Objects()) {
      if (auto* found = dynamic_cast<Object*>(object)) return found;
    }
    return nullptr;
  }

 protected:
  PlayedProgram() {
    for (const auto& [name, folder] :
         {std::pair{"XDG_DATA_HOME", "data"}, {"XDG_CONFIG_HOME", "config"}}) {
      std::filesystem::create_directory(folder_ + folder);
      setenv(name, (folder_ + folder).c_str(), 1);
    }
    setenv("TZ", "UTC", 1);
    // Where dialogs for files begin.
    Put("config/user-dirs.dirs", "XDG_DOCUMENTS_DIR=\"" + folder_ + "\"\n");
    host::SetProgramFolder(folder_);
    const std::filesystem::path content = CHECKOUT "/build/content";
    std::filesystem::create_directory_symlink(content, folder_ + "res");
    std::filesystem::create_directory_symlink(content / "resources", folder_ + "resources");
  }

  // Runs the program to the end of the script, some days after the first one.
  void Run(const std::vector<std::string>& script, int day = 0) {
    host::ScriptedDesktop desktop;
    desktop_ = &desktop;
    desktop.SetDay(day);
    for (size_t i = 0; i < functions_.size(); ++i) {
      desktop.OnCheck(std::to_string(i), functions_[i]);
    }
    for (const std::string& steps : script) desktop.Append(steps);
    RunProgram();
  }

  // Runs the program on the desktop that there is.
  void RunProgram() {
    ASSERT_TRUE(StartApplication(makeApp_(), ""));
    TheApp()->Run();
    DestroyApplication();
    SDatFileManager::FreeAll();
  }

  // --- Steps of a script
  static constexpr char kToLogin[] =
      "open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\n";
  static inline const std::string kLogOnAnn =
      std::string("type Ann\nkey Tab\ntype Lee\nkey Return\n") + host::kYesIfNew + "open MAIN\n";

  // Keys that are no mistakes anywhere, and must not get in the way of the next letter.
  static constexpr char kSlips[] = "key Alt\nkey F5\nkey Ctrl+A\nkey Tab\nkey F10\n";

  std::string Do(std::function<void()> function) {
    functions_.push_back(std::move(function));
    return "check " + std::to_string(functions_.size() - 1) + "\n";
  }

  // Holds Alt until the page shows its hints: that many, and none over another.
  std::string LookAtHints(const std::string& picture, size_t count) {
    return "hold Alt\nwait 600\npicture " + picture + "\n" + Do([count] {
             auto* window = dynamic_cast<SScreenContainer*>(GetFrontWindow());
             ASSERT_TRUE(window);
             const auto& page = dynamic_cast<SSobScreen&>(*window->GetScreen());
             std::vector<SRect> hints;
             for (SSob* object : page.GetContainer()->Objects()) {
               const auto* hint = dynamic_cast<SSobShortcutHint*>(object);
               if (!hint) continue;
               for (SRect other : hints) {
                 EXPECT_TRUE(other.Intersect(hint->GetBounds()).IsEmpty())
                     << hint->GetText().c_str() << " on " << host::Place::InFront();
               }
               hints.push_back(hint->GetBounds());
             }
             EXPECT_EQ(hints.size(), count) << host::Place::InFront();
           }) +
           "release Alt\nwait 100\n";
  }

  // Plays on, whatever comes, until that is true.
  std::string PlayUntil(std::function<bool()> goal) {
    const std::string again = "check " + std::to_string(functions_.size()) + "\n";
    return Do([this, again, goal = std::move(goal), deadline = int64_t{0}]() mutable {
      if (goal()) return;
      if (deadline == 0) deadline = host::Now() + kPatience;
      if (host::Now() < deadline) {
        desktop_->Append(DoWhatIsAsked() + again);
      } else {
        ADD_FAILURE() << "stuck in mission " << App().GetMission() << " on " << GetPage();
      }
    });
  }

  // The line that is to be typed now; empty when there is none.
  static std::string GetLine() {
    const auto* line = Find<STypeSob2>();
    return line && line->GetExpected() ? line->GetText().c_str() : "";
  }

  // All results, as "date activity mission score accuracy averageAccuracy finalAccuracy".
  static std::vector<std::string> GetResults() {
    std::vector<std::string> results;
    STPWDBMasterResQuery& query = App().GetDatabase().GetResults();
    const SOpenQuery open(query, SOpenQuery::kRead);
    for (bool more = query.Top(); more && !query.Eof(); more = query.Skip(1)) {
      const SDBMasterResDob& row = query.row;
      results.push_back(SString()
                            .Format("%s %d %d %d %d %d %d", row.dateStamp.c_str(), row.actId,
                                    row.missionNo, row.scoreWpm, row.accuracy, row.avgAcc,
                                    row.postAcc)
                            .c_str());
    }
    return results;
  }
  host::ScriptedDesktop& Desktop() { return *desktop_; }

  // A test may bring a program with other settings.
  std::function<std::unique_ptr<STPWApp>()> makeApp_ = [] {
    return std::make_unique<STPWApp>(GetScreenTable());
  };

  // Before that character a wrong key is pressed each time.
  char weakness_ = 0;
  // Steps that are done before every key that is asked for.
  std::string fidgeting_;

  SActivity activity_ = kLesson;  // that is being done

 private:
  static constexpr int64_t kPatience = 1'800'000;  // ms: ten minutes are enough for a whole course

  std::string DoWhatIsAsked() {
    const std::string page = GetPage();
    if (host::Place::InFront() != page) return "key Return\nwait 20\n";  // a box
    if (page == "MAIN") return ChooseOnBoard();
    if (dynamic_cast<ActivityScreen*>(App().GetMainScreen()->GetScreen())) return PlayActivity();
    const auto* line = Find<STypeSob2>();
    if (line && line->GetExpected()) return Type(line->GetText().c_str() + line->GetPosition());
    const auto* lesson = dynamic_cast<SLessonBaseScreen*>(App().GetMainScreen()->GetScreen());
    if (lesson && lesson->GetCurrentKey()) return Type({lesson->GetCurrentKey()});
    if (line && !lesson) return "wait 50\n";  // the next one comes by itself
    return "wait 100\nkey Space\n";
  }

  // The first thing of the list that isn't done; then Next Mission.
  std::string ChooseOnBoard() {
    constexpr std::pair<SActivity, const char*> kToDo[] = {
        {kLesson, "Alt+L"},   {kZivAdavevi, "Alt+K"},      {kZidoviduziDadeva, "Alt+W"},
        {kRodururu, "Alt+Y"}, {kDareZovez, "Alt+Shift+E"}, {kRadeduvezOrididu, "Alt+D"},
    };
    const int mission = App().GetMission();
    for (const auto& [activity, key] : kToDo) {
      const bool isAsked = activity == kLesson || App().GetOptions().GetMissionActivity(
                                                      activity, mission) == kActivityRequired;
      if (!isAsked || App().GetProgress().GetActivityDone(activity, mission)) continue;
      activity_ = activity;
      return std::string("key ") + key + "\nwait 200\n";
    }
    return "key Alt+M\nwait 200\n";
  }

  std::string PlayActivity() {
    if (App().IsGameBreak()) {
      activity_ = kZivAdavevi;
    } else if (App().GetProgress().GetActivityDone(activity_, App().GetMission())) {
      return "key Alt+M\nwait 200\n";
    }
    if (const auto* line = Find<STypingSob>(); line && line->GetExpected()) {
      return Type({line->GetExpected()});
    }
    if (Find<STestTypingEditSob>()) {
      const SSessionDob& session = App().GetSession();
      return Type(session.stringsToType[session.typedStrings.GetCount()].c_str()) + "key Return\n";
    }
    return App().IsGameBreak() ? "wait 100\nkey Space\n" : "wait 100\n";
  }

  std::string Type(const std::string& text) const {
    std::string steps;
    for (const char ch : text) {
      const bool isHomeKey = ch == ';';  // a finger rests there from the beginning
      EXPECT_TRUE(isHomeKey ||
                  LessonOfKey(static_cast<char>(std::tolower(ch))) <= App().GetMission())
          << text << " on " << GetPage() << " in mission " << App().GetMission();
      steps += fidgeting_;
      if (ch == weakness_) steps += "type 8\n";
      steps += ch == ' '    ? "key Space\n"
               : ch == '\r' ? "key Return\n"
                            : std::string("type ") + ch + "\n";
    }
    return steps;
  }

  host::ScriptedDesktop* desktop_ = nullptr;
  std::vector<std::function<void()>> functions_;
};
