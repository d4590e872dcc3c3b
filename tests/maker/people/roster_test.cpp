#include <gmock/gmock.h>
#include <sys/stat.h>

#include <set>

#include "maker/people/data_sources.h"
#include "maker/people/last_file.h"
#include "maker/people/password_store.h"
#include "maker/people/short_name.h"
#include "tests/maker/people/people_fixture.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using namespace std::string_literals;

constexpr char kStudents[] = "Classes.tpw/Default/Students/";

TEST_F(People, FirstUseMakesTheStore) {
  Put("Classes.tpw/.prefs.ini.new", "");  // the power has failed before
  const SFileSpec classes = store_.GetClassesFolder();
  EXPECT_EQ(classes.GetPath(), folder_ + "Classes.tpw/");
  EXPECT_EQ(Get("Classes.tpw/index.orb"), "\0\0\0\1Default\0Default\0\0\0\0\0\0"s);
  EXPECT_EQ(Get("Classes.tpw/Default/longname.orb"), "Default\0\0"s);
  EXPECT_TRUE(Spec(kStudents).IsFolder());
  EXPECT_EQ(Get("Classes.tpw/prefs.ini"), "[Strings]\r\nString1=qvqv\r\n");
  EXPECT_TRUE(dialogs_.texts.empty());
}

TEST_F(People, DataFolderMayBeNamedByItsClassesFolder) {
  store_.GetClassesFolder();
  store_.SetDataFolder(folder_ + "classes.TPW\\");
  EXPECT_EQ(store_.GetDataFolder(), folder_);
}

TEST_F(People, AskWhenTheDataFolderCannotBeHad) {
  store_.SetDataFolder(folder_ + "none/none");
  EXPECT_FALSE(store_.GetClassesFolder().Exists());
  EXPECT_TRUE(store_.HasGivenUp());
  EXPECT_FALSE(store_.GetStudentsFolder(class_).Exists());
  EXPECT_EQ(dialogs_.texts.size(), 1u);

  // The store is given up as well when only the last folder is missing, as where a disk isn't there
  // yet.
  SUserStore other({}, &dialogs_);
  other.SetDataFolder(folder_ + "disk");
  EXPECT_FALSE(other.GetClassesFolder().Exists());
  EXPECT_FALSE(Spec("disk").Exists());
}

// A server that isn't there today leaves an empty folder, in place of the store or around it.
TEST_F(People, AreMissedWhereTheyHaveBeen) {
  setenv("XDG_CONFIG_HOME", (folder_ + "config").c_str(), 1);
  const SString classes = store_.GetClassesFolder().GetPath();
  AddStudent("Ann");
  ASSERT_TRUE(RegisterDataSource({"tpw", "TPW", classes, "Tutor"}));
  std::filesystem::rename(folder_ + "Classes.tpw", folder_ + "server");
  EXPECT_FALSE(store_.GetStudentsFolder(class_).Exists());
  ASSERT_EQ(dialogs_.texts.size(), 1u);
  EXPECT_TRUE(dialogs_.texts[0].view().starts_with("The classes and students are missing."));
  EXPECT_FALSE(Spec("Classes.tpw").Exists());

  std::filesystem::create_directory(folder_ + "Classes.tpw");
  SUserStore mountPoint({}, &dialogs_);
  mountPoint.SetDataFolder(folder_);
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(mountPoint.GetStudentsFolder(class_).Exists());
  ASSERT_EQ(dialogs_.texts.size(), 2u);
  EXPECT_EQ(dialogs_.texts[1], dialogs_.texts[0]);
  EXPECT_TRUE(std::filesystem::remove(folder_ + "Classes.tpw")) << "something was put into it";

  SUserStore elsewhere({}, &dialogs_);
  std::filesystem::create_directories(folder_ + "new/Classes.tpw");
  elsewhere.SetDataFolder(folder_ + "new");
  EXPECT_TRUE(elsewhere.GetClassesFolder().Exists());
  EXPECT_TRUE(Spec("new/Classes.tpw/prefs.ini").Exists()) << "the teacher can't choose a password";
  std::filesystem::rename(folder_ + "server", folder_ + "Classes.tpw");
  SUserStore again({}, &dialogs_);
  again.SetDataFolder(folder_);
  EXPECT_EQ(again.GetClassesFolder().GetPath(), classes);
  EXPECT_EQ(dialogs_.texts.size(), 2u);
  unsetenv("XDG_CONFIG_HOME");
}

TEST_F(People, GetShortFolderNames) {
  const SFileSpec students = store_.GetStudentsFolder(class_);
  const char* const cases[][3] = {{"Ann", "Lee", "AnnLee"},
                                  {"Maria", "Gonzalez", "MrGnzlez"},
                                  {"Christopher", "Robinson", "Chrstphr"},
                                  {"\xC9LISE", "", "LISE"},
                                  {"\xC0\xC1", "!", "Empty"}};
  for (const auto& [first, last, folder] : cases) {
    bool found;
    EXPECT_EQ(MakeShortFolderName(students, first, last, &found), folder);
    EXPECT_FALSE(found);
  }
  EXPECT_EQ(AddStudent("Ann", "Lee").folderName, "AnnLee");
  EXPECT_EQ(AddStudent("ann", "lee").folderName, "AnnLee");
  EXPECT_EQ(AddStudent("Ann", "Lee!").folderName, "AnnLee0");
  EXPECT_EQ(AddStudent("AnnLee").folderName, "AnnLee00");
  EXPECT_EQ(AddStudent("A", "nnLee").folderName, "AnnLee01");
  EXPECT_EQ(ReadStudents().size(), 4u);
}

TEST_F(People, HaveOneRuleForTheSameName) {
  const std::string forty(40, 'x');
  const SLoginNameObj ann = AddStudent(" Ann ", "Lee\t"), bob = AddStudent("Bob", forty.c_str());
  EXPECT_EQ(ann.GetDisplayName(), "Ann Lee");
  EXPECT_TRUE(AddStudent("ANN LEE").IsSameAs(ann));
  EXPECT_TRUE(AddStudent("Bob", (forty + "y").c_str()).IsSameAs(bob));
  EXPECT_FALSE(store_.RenameStudent(class_, bob, nullptr, "ann ", "lee"));
  EXPECT_THAT(dialogs_.texts, ElementsAre("There is already a student named ann lee."));

  // Her folder no longer says what she is called.
  ASSERT_TRUE(store_.RenameStudent(class_, ann, nullptr, "Cy", ""));
  EXPECT_EQ(AddStudent("cy").folderName, "AnnLee");
  SString folderName;
  SLoginList list;
  EXPECT_FALSE(store_.IsNewStudent(class_, "Cy ", "", &folderName, &list));
  EXPECT_EQ(list.size(), 2u);
}

// Names in other letters all reduce to the same text. There are folders enough all the same.
TEST_F(People, NeverShareAFolder) {
  const SFileSpec students = store_.GetStudentsFolder(class_);
  std::set<std::string> folders;
  for (int i = 0; i < 300; ++i) {
    bool found;
    const SString name = MakeShortFolderName(students, SString('\xC4', i + 1), "", &found);
    ASSERT_TRUE(folders.insert(name.c_str()).second) << name;
    std::filesystem::create_directory(folder_ + kStudents + name.c_str());
  }
  EXPECT_TRUE(folders.contains("Empty") && folders.contains("Empty00z"));
  EXPECT_EQ(AddStudent("\xC4").folderName.GetLength(), 8);
}

TEST_F(People, NeverShareAFolderWhenAddedByManyAtOnce) {
  store_.GetStudentsFolder(class_);
  constexpr int kPrograms = 6, kEach = 8;
  for (int program = 0; program < kPrograms; ++program) {
    if (fork() != 0) continue;
    SUserStore store;
    store.SetDataFolder(folder_);
    bool good = true;
    for (int i = 0; i < kEach; ++i) {
      // Different people whose names all reduce to "Kim".
      good &= store.AddStudent(class_, "Kim" + SString('.', program + 1), SString('-', i + 1));
    }
    _exit(good ? 0 : 1);
  }
  for (int program = 0; program < kPrograms; ++program) {
    int status;
    ASSERT_GT(wait(&status), 0);
    EXPECT_EQ(status, 0);
  }
  const SLoginList stored = [&] {
    SIndexObj index;
    EXPECT_TRUE(ReadIndexFile(store_.GetStudentsFolder(class_), &index));
    return index.names;
  }();
  std::set<std::string> folders;
  for (const auto& student : stored) folders.insert(student.folderName.c_str());
  EXPECT_EQ(stored.size(), size_t{kPrograms * kEach});
  EXPECT_EQ(folders.size(), stored.size());
}

TEST_F(People, StayOutOfAFullClass) {
  SStoreSettings settings = SStoreSettings::ForEdition(2);
  SUserStore small(settings, &dialogs_);
  small.SetDataFolder(folder_);
  for (char name = 'A'; name <= 'E'; ++name) {
    EXPECT_TRUE(small.AddStudent(class_, SString(name, 1), ""));
  }
  EXPECT_FALSE(small.AddStudent(class_, "F", ""));
  ASSERT_EQ(dialogs_.texts.size(), 1u);
  EXPECT_GT(dialogs_.texts[0].Find("already 5 students"), 0);
  EXPECT_FALSE(Spec(kStudents + "F"s).Exists());
}

TEST_F(People, AreFoundAgainFromTheirFolders) {
  AddStudent("Ann", "Lee");
  AddStudent("Bob");
  AddStudent("Cy");
  std::filesystem::rename(folder_ + kStudents + "Bob", folder_ + kStudents + "Moved");
  std::filesystem::remove_all(folder_ + kStudents + "Cy");
  std::filesystem::create_directory(folder_ + kStudents + "Stranger");
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Ann Lee>AnnLee", "Bob>Moved"));

  const std::string index = Get(kStudents + "index.orb"s);
  for (size_t length = 0; length < index.size(); ++length) {
    Put(kStudents + "index.orb"s, index.substr(0, length));
    EXPECT_EQ(ReadStudents().size(), 2u) << length;
  }
  Put(kStudents + "index.orb"s, "\xFF\xFF\xFF\xFFx"s);
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Ann Lee>AnnLee", "Bob>Moved"));

  // Classes, too: no new "Default" takes the place of one that was deleted.
  ASSERT_TRUE(store_.AddClass("Second"));
  ASSERT_TRUE(store_.DeleteClass(class_, nullptr));
  Put("Classes.tpw/index.orb", "");
  SLoginList classes;
  EXPECT_TRUE(store_.ReadClassList(&classes));
  EXPECT_THAT(Describe(classes), ElementsAre("Second>Second"));

  // The program was cut off while it made the first class.
  std::filesystem::remove(folder_ + "Classes.tpw/Second/longname.orb");
  std::filesystem::rename(folder_ + "Classes.tpw/Second", folder_ + "Classes.tpw/Default");
  Put("Classes.tpw/index.orb", "");
  EXPECT_TRUE(store_.ReadClassList(&classes));
  EXPECT_THAT(Describe(classes), ElementsAre("Default>Default"));
}

// Results are removed for everybody who is no longer in a list that was read.
TEST_F(People, AreNotReadFromAFolderThatCannotBeListed) {
  AddStudent("Ann");
  SFileSpec students = store_.GetStudentsFolder(class_);
  SIndexObj index;
  EXPECT_TRUE(ReadVerifiedIndex(students, &index));
  students.SetToParent();
  students.SetChild("Gone");
  EXPECT_FALSE(ReadVerifiedIndex(students, &index));
  EXPECT_EQ(Describe(index.names), std::vector<std::string>{"Ann>Ann"});
}

TEST_F(People, GetDifferentNamesWhenFoldersAreCopied) {
  AddStudent("Ann", "Lee");
  std::filesystem::copy(folder_ + kStudents + "AnnLee", folder_ + kStudents + "Copy",
                        std::filesystem::copy_options::recursive);
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Ann Lee>AnnLee", "Ann Le0>Copy"));
  EXPECT_EQ(Get(kStudents + "Copy/longname.orb"s), "Ann\0Le0\0"s);

  Put("Classes.tpw/Other/longname.orb", "Default\0\0"s);
  SLoginList classes;
  ASSERT_TRUE(store_.ReadClassList(&classes));
  EXPECT_THAT(Describe(classes), ElementsAre("Default>Default", "Other>Other"));
}

// While Ann's folder is away she types her name in small letters, and is taken for a new one.
TEST_F(People, AreAllListedWhenFoldersDifferInTheirCaseAlone) {
  AddStudent("Ann", "Lee");
  std::filesystem::rename(folder_ + kStudents + "AnnLee", folder_ + "away");
  EXPECT_EQ(AddStudent("ann", "lee").folderName, "annlee");
  std::filesystem::rename(folder_ + "away", folder_ + kStudents + "AnnLee");
  std::filesystem::create_directory(folder_ + kStudents + "ANNLEE");  // of nobody
  EXPECT_THAT(Describe(ReadStudents()),
              UnorderedElementsAre("ann lee>annlee", testing::StartsWith("Ann Le0>AnnLee0")));
}

TEST_F(People, NameALinkThatIsNotFollowed) {
  AddStudent("Ann");
  std::filesystem::rename(folder_ + "Classes.tpw/Default", folder_ + "Elsewhere");
  std::filesystem::create_symlink("../Elsewhere", folder_ + "Classes.tpw/Default");
  EXPECT_EQ(ReadStudents().size(), 1u);
  ASSERT_EQ(chmod((folder_ + "Classes.tpw").c_str(), 0770), 0);  // others could exchange it
  EXPECT_FALSE(store_.GetStudentsFolder(class_).Exists());
  ASSERT_EQ(dialogs_.texts.size(), 1u);
  EXPECT_GE(dialogs_.texts[0].Find("Classes.tpw/Default can't be reached"), 0);
}

// Whoever may write in the data folder can put anything in place of these files.
TEST_F(People, CanBeAddedAndChangedWhateverIsInTheWay) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  const std::function<void(const std::string&)> obstacles[] = {
      [](const std::string& path) { std::filesystem::create_directories(path + "/a"); },
      [](const std::string& path) { mkfifo(path.c_str(), 0666); },
      [](const std::string& path) { std::filesystem::create_symlink("nowhere", path); },
      [](const std::string& path) {
        std::ofstream(path) << 'x';
        std::filesystem::resize_file(path, 100 << 20);
      }};
  size_t count = ReadStudents().size();
  for (const std::string& name :
       {"Classes.tpw/change.orb"s, "Classes.tpw/room.orb"s, kStudents + "index.orb"s}) {
    for (const auto& obstruct : obstacles) {
      SCOPED_TRACE(testing::Message() << name << ' ' << count);
      std::filesystem::remove(folder_ + name);
      obstruct(folder_ + name);
      AddStudent("Bob", std::to_string(count).c_str());
      EXPECT_EQ(ReadStudents().size(), ++count);
    }
  }
  EXPECT_EQ(dialogs_.texts.size(), 2 * std::size(obstacles)) << "a change may be lost";

  for (const auto& obstruct : obstacles) {
    for (const char* name : {"longname.orb", "prefs.ini", "last.orb"}) {
      const std::string path = folder_ + kStudents + "AnnLee/" + name;
      std::filesystem::remove(path);
      obstruct(path);
    }
    EXPECT_TRUE(store_.RenameStudent(class_, ann, nullptr, "Ann", "Ray"));
    EXPECT_TRUE(store_.RenameStudent(class_, ann, nullptr, "Ann", "Lee"));
    EXPECT_TRUE(SPasswordStore::ForStudent(store_, class_, ann).Save("pear"));
    SLastFile(store_, class_, ann, "tpw").Note(Spec(kStudents + "AnnLee/a.tpw"s));
    EXPECT_THAT(Get(kStudents + "AnnLee/last.orb"s), testing::StartsWith("\0\0\0\1a.tpw\0"s));
  }
  EXPECT_EQ(dialogs_.texts.size(), 2 * std::size(obstacles));
}

// An index that was damaged or edited must not lead to other folders.
TEST_F(People, DamagedFolderNamesDeleteNothing) {
  AddStudent("Ann", "Lee");
  for (const char* name : {"", ".", "..", "../../Default", "..\\..", "AnnLee/", "C:"}) {
    const SLoginNameObj damaged{"Eve", "", name};
    SLoginList list = {damaged};
    EXPECT_FALSE(store_.DeleteStudent(class_, damaged, &list)) << name;
    EXPECT_FALSE(store_.DeleteClass(damaged, &list)) << name;
    EXPECT_FALSE(store_.GetUserFolder(&class_, &damaged).IsValid()) << name;
  }
  EXPECT_TRUE(Spec(kStudents + "AnnLee/longname.orb"s).Exists());

  Put(kStudents + "index.orb"s, "\0\0\0\2..\0Eve\0\0AnnLee\0Ann\0Lee\0\0\0\0\0"s);
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Ann Lee>AnnLee"));
}

// A line break would begin a new row in whatever their names are written into.
TEST_F(People, HaveNamesOfOneLine) {
  AddStudent("Ann", "Lee");
  Put(kStudents + "Bob/longname.orb"s, "Bob\n=1+1\0O\x1Btt\0"s);
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Ann Lee>AnnLee", "Bob=1+1 Ott>Bob"));
  Put(kStudents + "index.orb"s, "\0\0\0\2AnnLee\0Ann\r\0Lee\n\0Bob\0\nBob\0\0\0\0\0\0"s);
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Ann Lee>AnnLee", "Bob>Bob"));
}

TEST_F(People, AreDeletedWithAllTheirFiles) {
  SLoginNameObj second;
  ASSERT_TRUE(store_.AddClass("Second", &second));
  ASSERT_TRUE(store_.AddStudent(second, "Bob", ""));
  const SLoginNameObj ann = AddStudent("Ann");
  Put(kStudents + "Ann/autogame.tpw"s, "x");
  AddStudent("Cy");

  SLoginList list = ReadStudents();
  EXPECT_TRUE(store_.DeleteStudent(class_, list[0], &list));
  EXPECT_THAT(Describe(list), ElementsAre("Cy>Cy"));
  EXPECT_FALSE(Spec(kStudents + "Ann"s).Exists());
  EXPECT_TRUE(store_.DeleteStudent(class_, ann, &list));  // is gone already

  EXPECT_TRUE(store_.DeleteClass(second, nullptr));
  EXPECT_FALSE(Spec("Classes.tpw/Second").Exists());
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Cy>Cy"));
}

TEST_F(People, KeepTheirFolderWhenRenamed) {
  AddStudent("Ann", "Lee");
  SLoginList list = ReadStudents();
  EXPECT_TRUE(store_.RenameStudent(class_, list[0], &list, "Anna", "Li"));
  EXPECT_THAT(Describe(list), ElementsAre("Anna Li>AnnLee"));
  EXPECT_THAT(Describe(ReadStudents()), ElementsAre("Anna Li>AnnLee"));
  EXPECT_TRUE(store_.RenameClass(class_, nullptr, "Monday"));
  SLoginList classes;
  EXPECT_TRUE(store_.ReadClassList(&classes));
  EXPECT_THAT(Describe(classes), ElementsAre("Monday>Default"));
}

TEST_F(People, NeverOverwriteEachOtherWhenMoved) {
  SLoginNameObj second;
  ASSERT_TRUE(store_.AddClass("Second", &second));
  SLoginNameObj there;
  ASSERT_TRUE(store_.AddStudent(second, "Ann", "Lee", &there));
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  Put(kStudents + "AnnLee/game"s, "first");
  Put("Classes.tpw/Second/Students/AnnLee/game", "second");

  SLoginList list = ReadStudents();
  EXPECT_FALSE(store_.MoveStudentToClass(class_, second, list[0], &list)) << "her name is taken";
  ASSERT_TRUE(store_.RenameStudent(second, there, nullptr, "Ann", "Ray"));
  EXPECT_TRUE(store_.MoveStudentToClass(class_, second, list[0], &list));
  EXPECT_TRUE(list.empty());
  EXPECT_EQ(Get("Classes.tpw/Second/Students/AnnLee/game"), "second");
  EXPECT_EQ(Get("Classes.tpw/Second/Students/AnnLee0/game"), "first");
  EXPECT_EQ(ReadStudents(second).size(), 2u);
  EXPECT_FALSE(Spec(kStudents + "AnnLee"s).Exists());
  EXPECT_FALSE(store_.MoveStudentToClass(second, second, there, nullptr));
}

TEST_F(People, ComeBackWhenTheirClassWasDeletedByHand) {
  SLoginNameObj second;
  ASSERT_TRUE(store_.AddClass("Second", &second));
  std::filesystem::remove_all(folder_ + "Classes.tpw/Second");
  EXPECT_EQ(store_.GetStudentsFolder(second).GetPath(), folder_ + "Classes.tpw/Second/Students/");
}

struct Listener : SRosterEvents {
  bool OnClassAdded(Place at) override { return Log("class+", at); }
  bool OnClassDeleted(Place at, const SLoginList& students) override {
    for (const SLoginNameObj& one : students) Log("with", PlaceIn(at, SRosterLevel::kStudent, one));
    return Log("class-", at);
  }
  bool OnStudentAdded(Place at) override { return Log("student+", at); }
  bool OnStudentDeleted(Place at) override { return Log("student-", at); }
  bool OnStudentMoved(Place from, Place to) override { return Log("from", from) && Log("to", to); }
  bool Log(const char* what, Place at) {
    SString line;
    line.Format("%s %s/%s/%s", what, at.teacher, at.className, at.firstName);
    if (std::ranges::find(log, line.c_str()) == log.end()) log.push_back(line.c_str());
    return true;
  }
  std::vector<std::string> log;  // without what is told again
};

TEST_F(People, ChangesAreTold) {
  Listener listener;
  SUserStore store;
  store.SetEvents(listener);
  store.SetDataFolder(folder_);
  SLoginNameObj second, ann;
  store.AddClass("Second", &second);
  store.AddStudent(class_, "Ann", "", &ann);
  store.AddStudent(class_, "Ann", "");
  store.MoveStudentToClass(class_, second, ann, nullptr);
  store.DeleteClass(second, nullptr);
  EXPECT_THAT(listener.log, ElementsAre("class+ TDefault/Default/", "class+ TDefault/Second/",
                                        "student+ TDefault/Default/Ann",
                                        "from TDefault/Default/Ann", "to TDefault/Second/Ann",
                                        "with TDefault/Second/Ann", "class- TDefault/Second/"));
}

TEST_F(People, OfTeachersHaveClassesOfTheirOwn) {
  SUserStore store(SStoreSettings::ForEdition(4), &dialogs_);
  store.SetDataFolder(folder_);
  EXPECT_EQ(store.GetClassesFolder().GetPath(), folder_ + "Classes.tpw/TDefault/Classes.tpw/");
  EXPECT_EQ(store.GetCurrentTeacher()->firstName, "TDefault");
  SLoginNameObj teacher, moved;
  ASSERT_TRUE(store.AddTeacher("Mr. Oak", &teacher));
  ASSERT_TRUE(store.AddStudent(class_, "Ann", ""));
  const SLoginNameObj first = *store.GetCurrentTeacher();
  ASSERT_TRUE(store.RenameClass(class_, nullptr, "Monday"));
  EXPECT_TRUE(store.MoveClassToTeacher(first, teacher, {"Monday", "", "Default"}, nullptr));
  store.SetCurrentTeacher(&teacher);
  SLoginList classes;
  ASSERT_TRUE(store.ReadClassList(&classes));
  EXPECT_THAT(Describe(classes), UnorderedElementsAre("Default>Default", "Monday>Monday"));
  EXPECT_TRUE(store.DeleteTeacher(teacher, nullptr));
  EXPECT_FALSE(Spec("Classes.tpw/MrOak").Exists());
  EXPECT_TRUE(dialogs_.texts.empty());
}

// Kills programs that add, rename, move and delete. Whoever was reported as added is there, with
// one folder of his own and his files in it, and the store can be used.
TEST_F(People, SurviveBeingCutOff) {
  SLoginNameObj second;
  ASSERT_TRUE(store_.AddClass("Second", &second));
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  Put(kStudents + "AnnLee/game"s, "precious");
  int next = 0;
  for (int round = 0; round < 25; ++round) {
    const bool cutOff = KillInMidSave(round, [&] {
      const SLoginNameObj& from = next % 2 ? second : class_;
      const SLoginNameObj& to = next % 2 ? class_ : second;
      SLoginList list = ReadStudents(from);
      for (const SLoginNameObj& student : SLoginList(list)) {
        if (student.firstName == "Ann") store_.MoveStudentToClass(from, to, student, &list);
      }
      SLoginNameObj guest;
      const SString name = SString().Format("Guest %d %d", round, next++);
      return store_.AddStudent(to, name, "", &guest) &&
             store_.RenameStudent(to, guest, nullptr, name, "Renamed") &&
             store_.DeleteStudent(to, {name, "Renamed", guest.folderName}, nullptr);
    });
    ASSERT_TRUE(cutOff);
    int found = 0;
    for (const SLoginNameObj& classLogin : {class_, second}) {
      for (const SLoginNameObj& student : ReadStudents(classLogin)) {
        const SFileSpec folder = store_.GetUserFolder(&classLogin, &student);
        ASSERT_TRUE(folder.Exists());
        if (student.firstName != "Ann") continue;
        ++found;
        SFileSpec game = folder;
        game.SetChild("game");
        EXPECT_EQ(host::LoadFile(game.GetPath()), "precious");
      }
    }
    ASSERT_EQ(found, 1) << round;
  }
}

}  // namespace
