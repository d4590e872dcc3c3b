#include "framework/platform/dialogs/file_dialogs.h"

#include <gmock/gmock.h>

#include <fstream>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/framework/platform/test_application.h"

namespace {

using testing::ElementsAre;

// The first row leads to the folder above. None is selected at first, and Down passes that one.
const std::string kSecondRow = "key Down\n";

class FileDialogsTest : public ApplicationTest {
 protected:
  FileDialogsTest() : files_(folder_ + "/files") {
    std::filesystem::create_directories(files_ + "/Class B");
    for (const char* name : {"a.tpw", "b.TPW", "notes.jnl", "read me.txt", ".hidden.tpw"}) {
      std::ofstream(files_ + "/" + name) << "x";
    }
    std::ofstream(files_ + "/Class B/c.tpw") << "x";
    types_.AddUnique(SFileType("Game File|Game Files|tpw|TPW3|1"));
    types_.AddUnique(SFileType("Journal File|Journal Files|jnl|JNL |1"));
    start_.SetPath(files_.c_str());
    setenv("TPW_REMOVABLE_DRIVES", "", 1);
  }
  ~FileDialogsTest() override { unsetenv("TPW_REMOVABLE_DRIVES"); }

  // Runs `ask` as a command of the running application would.
  void Ask(std::function<void()> ask, const std::string& script) {
    app_->onRun = std::move(ask);
    Play(script);
  }
  std::string Below(const SFileSpec& file) const {
    const std::string path = file.GetPath().c_str();
    return path.starts_with(files_) ? path.substr(files_.size() + 1) : path;
  }

  std::string files_;
  SFileTypeList types_;
  SFileSpec start_;
};

TEST_F(FileDialogsTest, OpensAFileFromAnotherFolder) {
  SFileSpec file = start_;
  bool answer = false;
  // The rows: .. / Class B / a.tpw / b.TPW / notes.jnl
  Ask([&] { answer = AskOpenFile(file, types_, nullptr); },
      "open Open\npicture open.png\n" + kSecondRow + "key Return\n" + kSecondRow + "key Return");
  EXPECT_TRUE(answer);
  EXPECT_EQ(Below(file), "Class B/c.tpw");
}

TEST_F(FileDialogsTest, OpensSeveralAndShowsTheTypesAskedFor) {
  std::vector<SFileSpec> files;
  Ask([&] { ShowOpenFileDialog(files, types_, "Which ones?", true, start_); },
      "open Which ones?\n" + kSecondRow + "key Down\nkey Shift+Down\nkey Shift+Down\nkey Return");
  std::vector<std::string> names;
  for (const SFileSpec& file : files) names.push_back(Below(file));
  EXPECT_THAT(names, ElementsAre("a.tpw", "b.TPW", "notes.jnl"));
}

TEST_F(FileDialogsTest, CancellingLeavesTheOpenFileAndClearsTheSavedOne) {
  SFileSpec opened = start_;
  SFileSpec saved = start_;
  bool answers = false;
  Ask(
      [&] {
        answers = AskOpenFile(opened, types_, nullptr) || AskSaveFile(saved, types_.GetAt(0), "");
      },
      "open Open\nkey Escape\nopen Save As\nkey Escape");
  EXPECT_FALSE(answers);
  EXPECT_EQ(opened, start_);
  EXPECT_FALSE(saved.IsValid());
}

TEST_F(FileDialogsTest, BeginsWhereSomethingWasChosenLast) {
  SFileSpec opened = start_;
  SFileSpec saved;
  Ask([&] { AskOpenFile(opened, types_, nullptr) && AskSaveFile(saved, types_.GetAt(0), "new"); },
      "open Open\n" + kSecondRow + "key Return\n" + kSecondRow +
          "key Return\nopen Save As\nkey Return");
  EXPECT_EQ(Below(saved), "Class B/new.tpw");
}

TEST_F(FileDialogsTest, SavesWithTheExtensionOfTheChosenType) {
  SFileSpec file = start_;
  SFileType type;
  Ask([&] { ShowSaveFileDialog(file, types_, type, "my game.tpw"); },
      "open Save As\npicture save.png\nkey Tab\nkey Down\nkey Down\npicture drop.png\nkey Return\n"
      "key Alt+S");
  EXPECT_EQ(Below(file), "my game.jnl");
  EXPECT_EQ(type.GetExtension(), "jnl");
  EXPECT_FALSE(file.Exists());
}

TEST_F(FileDialogsTest, TheUnderlinedLetterLeadsBackToTheName) {
  SFileSpec file = start_;
  Ask([&] { AskSaveFile(file, types_.GetAt(0), "old"); },
      "open Save As\nkey Tab\nkey Alt+N\ntype new\nkey Alt+S");
  EXPECT_EQ(Below(file), "new.tpw");
}

TEST_F(FileDialogsTest, APeriodInANameIsNoExtension) {
  const std::pair<std::string, std::string> cases[] = {{"Mrs. Lee", "Mrs. Lee.tpw"},
                                                       {"Room 4.2", "Room 4.2.tpw"},
                                                       {"Smith Jr.", "Smith Jr.tpw"},
                                                       {"x.TPW", "x.TPW"}};
  std::string script;
  for (const auto& [typed, saved] : cases) {
    script += "open Save As\ntype " + typed + "\nkey Return\nwait 100\n";
  }
  Ask(
      [&] {
        for (const auto& [typed, saved] : cases) {
          SFileSpec file = start_;
          AskSaveFile(file, types_.GetAt(0), "");
          EXPECT_EQ(Below(file), saved);
        }
      },
      script);
}

TEST_F(FileDialogsTest, ShowsTheFolderByItsNameAndGoesToTheNameByItsLetter) {
  std::filesystem::create_directory(files_ + "/R&D");
  SFileSpec file = start_;
  desktop_.OnCheck("path", [this] {
    const IControl& path = *GetFrontWindow()->GetCtrlManager().GetControls().front();
    EXPECT_EQ(path.GetLabelText(true).view(), files_ + "/R&D/");
  });
  Ask([&] { AskSaveFile(file, types_.GetAt(0), "new"); },
      "open Save As\nkey Shift+Tab\ntype R\nkey Return\nwait 100\ncheck path\n"
      "key Alt+N\ntype mine\nkey Alt+S");
  EXPECT_EQ(Below(file), "R&D/mine.tpw");
}

TEST_F(FileDialogsTest, OffersAUsbStickAndTheWayBack) {
  std::filesystem::create_directories(folder_ + "/media/KEY");
  setenv("TPW_REMOVABLE_DRIVES", (folder_ + "/media/KEY").c_str(), 1);
  std::ofstream(folder_ + "/config/user-dirs.dirs") << "XDG_DOCUMENTS_DIR=\"" << files_ << "\"\n";
  SFileSpec saved = start_;
  SFileSpec folder;
  // In both places the second row leads to the other one. Return doesn't lead back.
  Ask([&] { AskSaveFile(saved, types_.GetAt(0), "new") && AskFolder(folder, nullptr); },
      "open Save As\npicture stick.png\nkey Shift+Tab\n" + kSecondRow +
          "key Return\nwait 100\nkey Return\n"
          "open Choose a Folder\npicture on_stick.png\n" +
          kSecondRow + "key Alt+S");
  EXPECT_EQ(Below(saved), folder_ + "/media/KEY/new.tpw");
  EXPECT_EQ(folder, start_);
}

TEST_F(FileDialogsTest, ReturnEntersAFolderAndDoesNotChooseIt) {
  std::filesystem::create_directory(files_ + "/Class B/Spring");
  SFileSpec folder = start_;
  Ask([&] { EXPECT_TRUE(AskFolder(folder, nullptr)); }, "open Choose a Folder\n" + kSecondRow +
                                                            "key Return\nwait 100\n" + kSecondRow +
                                                            "key Return\nwait 100\n"
                                                            "key Alt+S");
  EXPECT_EQ(Below(folder), "Class B/Spring/");
}

TEST_F(FileDialogsTest, ChoosesTheTopOfTheDisk) {
  SFileSpec folder("/");
  Ask([&] { EXPECT_TRUE(AskFolder(folder, nullptr)); }, "open Choose a Folder\nkey Alt+S");
  EXPECT_EQ(folder.GetPath(), "/");
}

TEST_F(FileDialogsTest, AsksBeforeItReplacesAFile) {
  SFileSpec file = start_;
  Ask([&] { AskSaveFile(file, types_.GetAt(0), ""); },
      "open Save As\ntype a\nkey Return\nanswer No\ntype z/b\nkey Return\nanswer Ok\n"
      "key Backspace\nkey Backspace\nkey Return");
  EXPECT_EQ(Below(file), "az.tpw");
  EXPECT_FALSE(file.Exists());
}

TEST_F(FileDialogsTest, MakesAFolderAndChoosesIt) {
  SFileSpec folder = start_;
  bool answer = false;
  Ask([&] { answer = AskFolder(folder, nullptr); },
      "open Choose a Folder\nkey Alt+N\nopen Create New Folder\ntype a:b?\nkey Return\nanswer Ok\n"
      "open Choose a Folder\nkey Alt+N\nopen Create New Folder\ntype a:b\nkey Return\n"
      "open Choose a Folder\npicture folder.png\nkey Alt+S");
  EXPECT_TRUE(answer);
  EXPECT_EQ(Below(folder), "ab/");
  EXPECT_TRUE(std::filesystem::is_directory(files_ + "/ab"));
}

}  // namespace
