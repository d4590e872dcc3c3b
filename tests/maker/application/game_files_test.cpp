#include "host/base/files.h"
#include "maker/application/game_file_dialog.h"
#include "maker/people/user_files.h"
#include "tests/maker/application/school_fixture.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Games are saved by hand here.
class GameFilesTest : public School {
 protected:
  GameFilesTest() {
    ChangeOptions([](auto& options) { options.Set(options.autoGameSaving, false); });
    ann_ = AddStudent("Ann", "Lee");
    Check("work", [] {
      SLessonDob& lesson = App().GetGame().lessonDob;
      lesson.Set(lesson.numLinesPassed, lesson.numLinesPassed + 1);
    });
    Check("lines", [this] { lines_.push_back(App().GetGame().lessonDob.numLinesPassed); });
  }

  // Logs Ann on by the buttons for a new (N) or an old game (O).
  static std::string Start(const char* button) {
    return "open LOGIN\nwait 200\nclick 200 153\nkey Alt+" + std::string(button) + "\n";
  }
  // As "first game>firstgam.tpw".
  std::vector<std::string> ListFiles() {
    std::vector<std::string> files;
    for (const SOurFileObj& file :
         ReadFileRecords(store_, store_.GetUserFolder(&class_, &ann_), "tpw", false)) {
      files.push_back(file.longName.c_str());
    }
    return files;
  }

  SLoginNameObj ann_;
  std::vector<int> lines_;
};

const std::string kBox = "open SMSGBOX\nwait 200\n";

TEST_F(GameFilesTest, AGameIsSavedUnderANameAndOpenedByIt) {
  Run(Start("N") + "open MAIN\ncheck work\nkey Ctrl+S\n" + kBox +
      "type My first game\npicture save.png\nkey Return\nopen MAIN\ncheck work\nkey Ctrl+S\n" +
      "wait 100\ncheck leave\n" + Start("O") + kBox +
      "picture open.png\nkey Return\nopen MAIN\ncheck lines\n");
  EXPECT_THAT(ListFiles(), ElementsAre("My first game"));
  EXPECT_THAT(lines_, ElementsAre(2));
}

// A double click and Return mean the old game. Whoever has none begins one, and whoever cancels can
// try again.
TEST_F(GameFilesTest, AChildGoesOnWithItsGameEveryDay) {
  const std::string doubleClick = "open LOGIN\nwait 200\ndoubleclick 200 153\n" + kBox;
  const std::string turn = "open MAIN\ncheck work\ncheck lines\nkey Ctrl+S\n";
  Run(doubleClick + "picture first_game.png\nkey Return\n" + turn + kBox +
      "type one\nkey Return\nopen MAIN\ncheck leave\n" + doubleClick + "key Return\n" + turn +
      "wait 100\ncheck leave\n" + doubleClick + "key Escape\nopen LOGIN\nwait 200\nkey Return\n" +
      kBox + "key Return\n" + turn);
  EXPECT_THAT(ListFiles(), ElementsAre("one"));
  EXPECT_THAT(lines_, ElementsAre(1, 2, 3));
}

TEST_F(GameFilesTest, WhatWasSavedByHandGoesOnWhenGamesAreSavedAutomatically) {
  const std::string save = "open MAIN\ncheck work\ncheck lines\nkey Ctrl+S\n" + kBox;
  Run(Start("N") + save + "type one\nkey Return\nopen MAIN\ncheck leave\nopen LOGIN\n");
  ChangeOptions([](auto& options) { options.Set(options.autoGameSaving, true); });
  const std::string turn = Start("C") + "open MAIN\ncheck work\ncheck lines\ncheck leave\n";
  Run(turn + turn + "open LOGIN\n");
  EXPECT_THAT(lines_, ElementsAre(1, 2, 3));
  SGameDob game;
  ASSERT_EQ(game.ReadFromFile(StudentFile(ann_, "one.tpw")), SGameFileState::kGood);
  EXPECT_EQ(game.lessonDob.numLinesPassed, 1);
}

TEST_F(GameFilesTest, LeavingWithAChangedGameAsksWhatToDo) {
  Run(Start("N") + "open MAIN\ncheck work\ncheck leave\n" + kBox + "key Escape\nopen MAIN\n" +
      "check lines\ncheck leave\n" + kBox + "key Alt+Y\n" + kBox + "type one\nkey Return\n" +
      Start("N") + "open MAIN\ncheck work\ncheck leave\n" + kBox + "key Alt+N\nopen LOGIN\n");
  EXPECT_THAT(ListFiles(), ElementsAre("one"));
  EXPECT_THAT(lines_, ElementsAre(1));
}

TEST_F(GameFilesTest, NothingIsReplacedWithoutAQuestionAndThereIsALimit) {
  ChangeOptions([](auto& options) { options.Set(options.maxGameFiles, 2); });
  const std::string saveAs = "check saveas\n" + kBox;
  Check("saveas", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdSaveGameAs)); });
  Run(Start("N") + "open MAIN\ncheck work\n" + saveAs + "type one\nkey Return\nopen MAIN\n" +
      saveAs + "type two\nkey Return\nopen MAIN\n" +
      // A third one is refused; the first one is only replaced after a Yes.
      saveAs + "type three\nkey Return\nwait 700\nkey Return\nwait 200\n" +
      "key Home\nkey Shift+End\ntype ONE\nkey Return\nwait 200\npicture replace.png\nkey "
      "Alt+N\nwait 200\n" +
      "key Return\nwait 200\nkey Alt+Y\nopen MAIN\n");
  EXPECT_THAT(ListFiles(), UnorderedElementsAre("one", "two"));
}

TEST_F(GameFilesTest, ATypedNameStaysWhileTheSelectedOneIsAnother) {
  const std::string saveAs = "check saveas\n" + kBox;
  Check("saveas", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdSaveGameAs)); });
  Check("two", [] { EXPECT_EQ(App().GetGame().longFileName, "two"); });
  Run(Start("N") + "open MAIN\ncheck work\n" + saveAs + "type one\nkey Return\nopen MAIN\n" +
      saveAs + "type two\nkey Return\nopen MAIN\n" + saveAs +
      "click 200 172\nwait 100\npicture selected.png\nclick 400 143\nkey Home\nkey Shift+End\ntype "
      "two\n"
      "key Return\nwait 200\nkey Alt+N\nwait 200\npicture typed.png\n"
      "key Return\nwait 200\nkey Alt+Y\nopen MAIN\ncheck two\n");
}

TEST_F(GameFilesTest, WhoChoosesTheFolderCannotReplaceTheFilesOfOthers) {
  ChangeOptions([](auto& options) { options.Set(options.useSystemIODialogs, true); });
  const SLoginNameObj ben = AddStudent("Ben", "Moor");
  const SFileSpec password(store_.GetClassesFolder().GetPath() + "prefs.ini");
  const auto before = host::LoadFile(password.GetPath());
  // The dialog begins there. Every question is answered with Yes, and the next dialog is cancelled.
  const auto saveAs = [&](const SFileSpec& folder, const std::string& name) {
    const std::string check = "save" + std::to_string(checks_.size());
    Check(check, [=] {
      App().GetGame().file = folder;
      PostMsg(std::make_unique<SCommandMsg>(kCmdSaveGameAs));
    });
    return "check work\ncheck " + check + "\nwait 700\ntype " + name +
           "\nkey Return\nwait 700\nkey Alt+Y\nwait 700\nkey Escape\nwait 700\nkey Escape\nopen "
           "MAIN\n";
  };
  Run(Start("N") + "open MAIN\n" + saveAs(store_.GetClassesFolder(), "prefs.ini") +
      saveAs(store_.GetUserFolder(&class_, &ben), "autogame") +
      saveAs(store_.GetUserFolder(&class_, &ann_), "mine") + saveAs(Spec(""), "elsewhere"));
  EXPECT_EQ(host::LoadFile(password.GetPath()), before);
  EXPECT_FALSE(StudentFile(ben, "autogame.tpw").Exists());
  EXPECT_TRUE(StudentFile(ann_, "mine.tpw").Exists());
  EXPECT_TRUE(Spec("elsewhere.tpw").Exists());

  SGameDob game;
  game.firstName = "Ben";
  game.lastName = "Moor";
  ASSERT_TRUE(game.WriteToFile(Spec("bens.tpw")));
  Run(Start("N") + "open MAIN\n" + saveAs(Spec(""), "bens"));
  ASSERT_EQ(game.ReadFromFile(Spec("bens.tpw")), SGameFileState::kGood);
  EXPECT_EQ(game.firstName, "Ben");
}

// Where one has saved says nothing about the next one. It may be on a disk that is gone.
TEST_F(GameFilesTest, WhoChoosesTheFolderBeginsWhereHisOwnGamesAre) {
  ChangeOptions([](auto& options) {
    options.Set(options.useSystemIODialogs, true);
    options.Set(options.centralFileLocation, false);
  });
  const SLoginNameObj ben = AddStudent("Ben", "Moor");
  ASSERT_TRUE(Spec("chosen").CreateFolder());
  ASSERT_TRUE(Spec("disk").CreateFolder());
  Check("choose", [this] { App().GetGame().file = Spec("chosen"); });
  Check("plug", [this] { setenv("TPW_REMOVABLE_DRIVES", (folder_ + "disk").c_str(), 1); });
  Check("lose", [this] { EXPECT_TRUE(Spec("chosen").Delete()); });
  const auto save = [](const std::string& who, const std::string& where, const std::string& name) {
    return "open LOGIN\nwait 200\ntype " + who + "\nkey Alt+N\nopen MAIN\ncheck work\n" + where +
           "key Ctrl+S\nwait 700\ntype " + name + "\nkey Return\nopen MAIN\ncheck leave\n";
  };
  Run(save("Ann Lee", "check choose\n", "one") + save("Ann Lee", "", "two") +
      save("Ben Moor", "", "bens") + save("Ann Lee", "check lose\n", "three") +
      save("Ben Moor", "check plug\n", "more"));
  unsetenv("TPW_REMOVABLE_DRIVES");
  EXPECT_TRUE(StudentFile(ben, "bens.tpw").Exists());
  EXPECT_TRUE(StudentFile(ann_, "three.tpw").Exists());
  EXPECT_TRUE(Spec("disk/Classes.tpw/Default/Students/BenMoor/more.tpw").Exists());
}

TEST_F(GameFilesTest, AGameFollowsItsChildToTheDiskThatWasForgotten) {
  ChangeOptions([](auto& options) { options.Set(options.centralFileLocation, false); });
  ASSERT_TRUE(Spec("disk").CreateFolder());
  Check("plug", [this] { setenv("TPW_REMOVABLE_DRIVES", (folder_ + "disk").c_str(), 1); });
  const std::string save = "open MAIN\ncheck work\ncheck lines\nkey Ctrl+S\n" + kBox +
                           "key Return\nopen MAIN\ncheck leave\nopen LOGIN\n";
  Run(Start("N") + save + "check plug\n" + Start("O") + kBox + "key Return\n" + save + Start("O") +
      kBox + "key Return\nopen MAIN\ncheck work\ncheck lines\nkey Ctrl+S\nopen MAIN\n");
  unsetenv("TPW_REMOVABLE_DRIVES");
  EXPECT_THAT(lines_, ElementsAre(1, 2, 3));
  SGameDob game;
  ASSERT_EQ(game.ReadFromFile(Spec("disk/Classes.tpw/Default/Students/AnnLee/AnnLee2.tpw")),
            SGameFileState::kGood);
  EXPECT_EQ(game.lessonDob.numLinesPassed, 3);
}

TEST_F(GameFilesTest, GamesAreRenamedAndDeleted) {
  Check("manage", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdDeleteRename)); });
  Check("state", [this] {
    EXPECT_EQ(App().GetGame().longFileName, "");
    EXPECT_TRUE(App().GetGame().IsDirty());
    EXPECT_FALSE(App().GetGame().file.IsValid());
  });
  Run(Start("N") + "open MAIN\ncheck work\nkey Ctrl+S\n" + kBox +
      "type one\nkey Return\nopen MAIN\n" + "check manage\n" + kBox +
      "click 200 158\nkey Alt+R\nwait 200\npicture rename.png\n" +
      "type uno\nkey Return\nwait 200\nclick 200 158\nkey Alt+D\nwait 200\nkey Alt+Y\n" +
      "wait 200\nkey Escape\nopen MAIN\ncheck state\n");
  EXPECT_THAT(ListFiles(), testing::IsEmpty());
}

// What was saved by somebody else becomes a copy. What lies in her own folder is hers: there a
// teacher has only corrected her name.
TEST_F(GameFilesTest, GamesOfOthersAreCopied) {
  SGameDob game;
  game.firstName = "Bo";
  game.lessonDob.numLinesPassed = 7;
  SFileSpec file = Spec("bo.tpw"), own = StudentFile(ann_, "bo.tpw");
  ASSERT_TRUE(game.WriteToFile(file));
  ASSERT_TRUE(game.WriteToFile(own));
  Check("open", [&] { CallLater([&] { App().GetGameFiles().OpenFromFile(file); }); });
  const auto expectGameIn = [](const SFileSpec& place) {
    EXPECT_EQ(App().GetGame().GetOwnerName(), "Ann Lee");
    EXPECT_EQ(App().GetGame().file, place);
    EXPECT_EQ(App().GetGame().lessonDob.numLinesPassed, 7);
    App().GetGame().SetDirty(false);
  };
  Check("own", [&] { expectGameIn(own); });
  Check("copy", [&] { expectGameIn({}); });
  Run(Start("O") + kBox + "click 200 158\nkey Return\nopen MAIN\nwait 200\ncheck own\n" +
      "check open\n" + kBox + "key Alt+Y\nwait 700\ncheck copy\n");
  ASSERT_EQ(game.ReadFromFile(file), SGameFileState::kGood);
  EXPECT_EQ(game.firstName, "Bo");
}

TEST_F(GameFilesTest, AGameOfANamesakeIsCopied) {
  ChangeOptions([](auto& options) { options.Set(options.centralFileLocation, false); });
  const std::string folder = folder_ + "disk/Classes.tpw/Next/Students/AnnLee/";
  std::filesystem::create_directories(folder);
  setenv("TPW_REMOVABLE_DRIVES", (folder_ + "disk").c_str(), 1);
  SGameDob game;
  game.firstName = "Ann";
  game.lastName = "Lee";
  ASSERT_TRUE(game.WriteToFile(SFileSpec(SString(folder + "trip.tpw"))));
  Check("copy", [] {
    EXPECT_FALSE(App().GetGame().file.IsValid());
    App().GetGame().SetDirty(false);
  });
  Run(Start("O") + kBox + "key Return\nopen MAIN\ncheck copy\n");
  EXPECT_FALSE(std::filesystem::exists(folder + "mark.orb"));
  unsetenv("TPW_REMOVABLE_DRIVES");
}

TEST_F(GameFilesTest, AGameForEverybodyIsOpenedAsACopyAndNeverReplaced) {
  change_ = [](SMakerSettings& settings) { settings.sharedGameFiles = true; };
  Check("share", [] { CallLater([] { EXPECT_TRUE(App().GetGameFiles().SaveSharedCopy()); }); });
  Check("copy", [] {
    EXPECT_FALSE(App().GetGame().file.IsValid());
    EXPECT_FALSE(App().GetGame().publicFile);
  });
  Check("among others", [] {
    CallLater([] {
      SFileTypeList types;
      types.AddUnique(SFileType("Note|Notes|txt|Note|1"));
      types.AddUnique(GetFileType(SOrbGameDob::GetFileTypeCode()));
      SFileSpec file;
      SString name;
      bool shared = true;
      EXPECT_TRUE(ShowFileDialog(SFileDialogMode::kOpen, types, &file, &name, &shared));
      EXPECT_TRUE(shared);
      EXPECT_EQ(name, "for all");
    });
  });
  const std::string chooseShared = "press 260 357\nwait 50\nmove 260 373\ndrop 260 373\nwait 100\n";
  Run(Start("N") + "open MAIN\ncheck share\n" + kBox + "type for all\npicture share.png\n" +
      "key Return\nopen MAIN\ncheck leave\n" + Start("O") + kBox + chooseShared +
      "picture shared.png\nclick 200 134\nkey Return\nopen MAIN\ncheck copy\n" +
      "check among others\n" + kBox + "click 200 134\nkey Return\nopen MAIN\n");
  SFileSpec file = store_.GetSharedFolder(class_);
  EXPECT_THAT(ReadFileRecords(store_, file, "tpw", false), testing::SizeIs(1));
}

TEST_F(GameFilesTest, StudentsMayKeepTheirGamesOnADiskOfTheirOwn) {
  ChangeOptions([](auto& options) { options.Set(options.centralFileLocation, false); });
  const std::string game = "open MAIN\ncheck work\nkey Ctrl+S\n" + kBox;
  // Whoever has left his disk at home keeps the game on the computer.
  setenv("TPW_REMOVABLE_DRIVES", "", 1);
  Run(Start("N") + game + "picture no_disk.png\ntype here\nkey Return\nopen MAIN\n");
  EXPECT_THAT(ListFiles(), ElementsAre("here"));
  // From then on a disk comes first, also an empty one. When the file there can't be written to,
  // the computer is offered again.
  ASSERT_TRUE(Spec("disk").CreateFolder());
  setenv("TPW_REMOVABLE_DRIVES", (folder_ + "disk").c_str(), 1);
  const std::string onDisk = folder_ + "disk/Classes.tpw/Default/Students/AnnLee/mine.tpw";
  host::File file;
  Check("hold",
        [&] { EXPECT_EQ(file.Open(onDisk, host::File::Mode::kWrite), host::FileError::kNone); });
  Run(Start("N") + game + "type mine\nkey Return\nopen MAIN\ncheck hold\ncheck work\n" +
      "key Ctrl+S\n" + kBox + "key Return\nwait 200\nkey Return\nopen MAIN\n");
  EXPECT_THAT(ListFiles(), UnorderedElementsAre("here", "mine 2"));
  unsetenv("TPW_REMOVABLE_DRIVES");
}

}  // namespace
