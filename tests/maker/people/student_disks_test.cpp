#include "maker/people/student_disks.h"

#include <gmock/gmock.h>

#include "maker/people/last_file.h"
#include "tests/maker/people/people_fixture.h"

namespace {

using testing::ElementsAre;

class StudentDisks : public People {
 protected:
  StudentDisks() {
    EXPECT_TRUE(store_.AddClass("Next", &next_));
    std::filesystem::create_directories(folder_ + "home");
    home_.SetDataFolder(folder_ + "home");
    Plug({"KEY"});
  }
  ~StudentDisks() override { unsetenv("TPW_REMOVABLE_DRIVES"); }

  void Plug(const std::vector<std::string>& disks) const {
    std::string list;
    for (const std::string& disk : disks) {
      std::filesystem::create_directories(folder_ + disk);
      list += folder_ + disk + ":";
    }
    setenv("TPW_REMOVABLE_DRIVES", list.c_str(), 1);
  }

  // As "KEY/Next/Ann", or "here/Next/Ann" on this computer; in brackets when it isn't for saving.
  std::string Describe(const SStudentFolder& folder) const {
    constexpr std::string_view kClasses = "/Classes.tpw/", kStudents = "/Students/";
    std::string path(folder.path.view());
    path.pop_back();
    path.replace(path.find(kStudents), kStudents.size(), "/");
    const size_t classes = path.find(kClasses), disk = path.rfind('/', classes - 1) + 1;
    const std::string rest = path.substr(classes + kClasses.size());
    const bool isOnDisk = path.find("KEY", disk) == disk;
    const std::string text = (isOnDisk ? path.substr(disk, classes - disk) : "here") + "/" + rest;
    return folder.isNamesakes ? "(" + text + ")" : text;
  }
  std::vector<std::string> Find(SUserStore& store, const SLoginNameObj& classLogin,
                                const SLoginNameObj& student, bool keepsOnDisks = true) {
    std::vector<std::string> found;
    for (const auto& folder : FindStudentFolders(store, classLogin, student, keepsOnDisks)) {
      found.push_back(Describe(folder));
    }
    return found;
  }
  std::vector<std::string> Find(const SLoginNameObj& classLogin, const SLoginNameObj& student) {
    return Find(store_, classLogin, student);
  }
  // Saves a story in the first folder that is offered for it.
  std::string Save(SUserStore& store, const SLoginNameObj& classLogin,
                   const SLoginNameObj& student) {
    const auto folders = FindStudentFolders(store, classLogin, student, true);
    const auto first = std::ranges::find(folders, false, &SStudentFolder::isNamesakes);
    ProvideStudentFolder(first->path, student);
    const SString file = first->path + "trip.jnl";
    EXPECT_EQ(host::SaveFile(file, "Once"), host::FileError::kNone);
    SLastFile(store, classLogin, student, "jnl").Note(SFileSpec(file));
    return Describe(*first);
  }
  std::string Save(const SLoginNameObj& classLogin, const SLoginNameObj& student) {
    return Save(store_, classLogin, student);
  }
  // The folder of the file that he used last.
  std::string FindLast(SUserStore& store, const SLoginNameObj& student, bool confirms = false) {
    SFileSpec file = SLastFile(store, class_, student, "jnl").Find(confirms);
    if (!file.IsValid()) return "";
    file.SetToParent();
    return Describe({file.GetPath()});
  }
  SLoginNameObj Rename(const SLoginNameObj& student, const char* first, const char* last) {
    EXPECT_TRUE(store_.RenameStudent(class_, student, nullptr, first, last));
    return *FindByName(ReadStudents(), first, last);
  }
  SLoginNameObj MoveToNext(const SLoginNameObj& student) {
    EXPECT_TRUE(store_.MoveStudentToClass(class_, next_, student, nullptr));
    return *FindByName(ReadStudents(next_), student.firstName, student.lastName);
  }

  SLoginNameObj next_;
  SUserStore home_;  // of another computer
};

TEST_F(StudentDisks, StayWithWhoeverIsRenamedAndMoved) {
  SLoginNameObj ann = AddStudent("Ann", "Lee");
  EXPECT_EQ(Save(class_, ann), "KEY/Default/AnnLee");
  ann = Rename(ann, "Ann", "Miler");
  EXPECT_EQ(Save(class_, ann), "KEY/Default/AnnLee");
  ann = MoveToNext(Rename(ann, "Ann", "Miller"));
  EXPECT_THAT(Find(next_, ann), ElementsAre("KEY/Default/AnnLee", "here/Next/AnnLee"));

  // Who is new under her old name may be another one, or she herself in the eyes of the teacher.
  const SLoginNameObj other = AddStudent("Ann", "Miler");
  EXPECT_THAT(Find(class_, other),
              ElementsAre("KEY/Default/AnnMiler", "(KEY/Default/AnnLee)", "here/Default/AnnMiler"));
  EXPECT_EQ(Save(class_, other), "KEY/Default/AnnMiler");
  EXPECT_EQ(Save(next_, ann), "KEY/Default/AnnLee");
  EXPECT_THAT(Find(class_, other), ElementsAre("KEY/Default/AnnMiler", "here/Default/AnnMiler"));

  // Nobody works there any more when she is deleted and added again.
  ASSERT_TRUE(store_.DeleteStudent(next_, ann, nullptr));
  ASSERT_TRUE(store_.AddStudent(next_, "Ann", "Miller", &ann));
  EXPECT_EQ(Save(next_, ann), "KEY/Default/AnnLee");
}

// He is called differently there, or will be, and a backup may know less than the disk.
TEST_F(StudentDisks, AreKnownOnTwoComputers) {
  SLoginNameObj there, here = AddStudent("Jose");
  ASSERT_TRUE(home_.AddStudent(class_, "Jos\xe9", "", &there));
  EXPECT_EQ(Save(class_, here), "KEY/Default/Jose");
  EXPECT_EQ(Save(home_, class_, there), "KEY/Default/Jose");
  here = Rename(here, "Jose", "Garcia");
  EXPECT_EQ(Save(class_, here), "KEY/Default/Jose");
  EXPECT_EQ(Save(home_, class_, there), "KEY/Default/Jose");
  ASSERT_TRUE(std::filesystem::remove(folder_ + "home/Classes.tpw/Default/Students/Jos/disks.orb"));
  EXPECT_EQ(Save(home_, class_, there), "KEY/Default/Jose");
}

// Brother and sister share a disk, and their folders would have the same name.
TEST_F(StudentDisks, MayBeShared) {
  const SLoginNameObj maria = AddStudent("Maria", "Gonzalez");
  SLoginNameObj mario;
  ASSERT_TRUE(store_.AddStudent(next_, "Mario", "Gonzalez", &mario));
  EXPECT_EQ(Save(class_, maria), "KEY/Default/MrGnzlez");
  // He has to choose her disk, since she may only have forgotten it.
  EXPECT_THAT(Find(next_, mario), ElementsAre("here/Next/MrGnzlez", "KEY/Next/MrGnzlez"));
  ProvideStudentFolder(FindStudentFolders(store_, next_, mario, true).back().path, mario);
  EXPECT_EQ(Save(next_, mario), "KEY/Next/MrGnzlez");
  EXPECT_THAT(Find(class_, maria), ElementsAre("KEY/Default/MrGnzlez", "here/Default/MrGnzlez"));
  SLoginNameObj mara;
  ASSERT_TRUE(home_.AddStudent(class_, "Mara", "Gonzalez", &mara));
  EXPECT_THAT(Find(home_, class_, mara),
              ElementsAre("here/Default/MrGnzlez", "KEY/Default/MrGnzle0"));
}

TEST_F(StudentDisks, OfOthersComeLast) {
  const SLoginNameObj ann = AddStudent("Ann"), bob = AddStudent("Bob");
  Plug({"KEY", "KEY2"});
  EXPECT_THAT(Find(class_, ann),
              ElementsAre("here/Default/Ann", "KEY/Default/Ann", "KEY2/Default/Ann"))
      << "one is somebody else's";
  Plug({"KEY"});
  EXPECT_EQ(Save(class_, bob), "KEY/Default/Bob");
  EXPECT_EQ(Save(class_, ann), "here/Default/Ann");
  Plug({"KEY", "KEY2"});
  EXPECT_EQ(Save(class_, ann), "KEY2/Default/Ann");
  EXPECT_THAT(Find(class_, ann),
              ElementsAre("KEY2/Default/Ann", "here/Default/Ann", "KEY/Default/Ann"));
  // She may have forgotten hers, and this one may be somebody's first.
  Plug({"KEY3"});
  EXPECT_THAT(Find(class_, ann), ElementsAre("here/Default/Ann", "KEY3/Default/Ann"));
  // Somebody has copied the data folder: what is saved there would be lost to her.
  Put("KEY0/Classes.tpw/Default/Students/Ann/options.orb", "");
  Put("KEY0/Classes.tpw/Default/Students/Ann/longname.orb", std::string("Ann\0\0", 5));
  Plug({"KEY0"});
  EXPECT_THAT(Find(class_, ann), ElementsAre("here/Default/Ann", "KEY0/Default/Ann0"));
}

TEST_F(StudentDisks, AreFoundWithoutTheirNameToo) {
  SLoginNameObj ann = AddStudent("Ann");
  Put("KEY/Classes.tpw/Default/Students/Ann/trip.jnl", "");
  EXPECT_THAT(Find(class_, ann), ElementsAre("KEY/Default/Ann", "here/Default/Ann"));
  EXPECT_THAT(Find(store_, class_, ann, false), ElementsAre("here/Default/Ann", "KEY/Default/Ann"));
  ann = MoveToNext(ann);
  EXPECT_THAT(Find(next_, ann), ElementsAre("KEY/Next/Ann", "(KEY/Default/Ann)", "here/Next/Ann"));
}

// Many are called Ann. Whose disk was forgotten here, and whose is at home?
TEST_F(StudentDisks, OfAnotherOneWithTheSameFirstNameAreNotTaken) {
  const SLoginNameObj ann = AddStudent("Ann");
  SLoginNameObj other;
  ASSERT_TRUE(home_.AddStudent(class_, "Ann", "", &other));
  EXPECT_EQ(Save(class_, ann), "KEY/Default/Ann");
  std::filesystem::rename(folder_ + "KEY", folder_ + "pocket");
  Plug({"KEY"});  // another one of the same make
  EXPECT_EQ(Save(home_, class_, other), "KEY/Default/Ann");
  EXPECT_EQ(FindLast(store_, ann), "");
  EXPECT_EQ(SLastFile(store_, class_, ann, "jnl").GetMissingDisk(), "KEY");
  EXPECT_EQ(Save(class_, ann), "here/Default/Ann");
  EXPECT_EQ(FindLast(store_, ann), "here/Default/Ann");
}

// He forgets his disk on some days. A later file wins wherever it lies, whatever the clocks say.
TEST_F(StudentDisks, AndComputersKnowWhichFileIsTheLast) {
  const SLoginNameObj here = AddStudent("Hal", "Ray");
  SLoginNameObj there;
  ASSERT_TRUE(home_.AddStudent(class_, "Hal", "Ray", &there));
  EXPECT_EQ(Save(class_, here), "KEY/Default/HalRay");
  EXPECT_EQ(FindLast(home_, there), "") << "it may be another one's";
  EXPECT_EQ(FindLast(home_, there, true), "KEY/Default/HalRay");
  EXPECT_EQ(Save(home_, class_, there), "KEY/Default/HalRay");

  Plug({});
  EXPECT_EQ(Save(class_, here), "here/Default/HalRay");
  EXPECT_EQ(FindLast(store_, here), "here/Default/HalRay");
  Plug({"KEY"});
  EXPECT_EQ(FindLast(home_, there), "KEY/Default/HalRay");
  EXPECT_EQ(FindLast(store_, here, true), "") << "both were written on by themselves";
  EXPECT_EQ(Save(class_, here), "KEY/Default/HalRay");
  EXPECT_EQ(FindLast(store_, here), "KEY/Default/HalRay");
}

// Which of several files with one name was the last doesn't depend on where is looked first.
TEST_F(StudentDisks, HoldTheLastFile) {
  const SLoginNameObj ann = AddStudent("Ann");
  EXPECT_EQ(Save(class_, ann), "KEY/Default/Ann");
  Put("KEY/Classes.tpw/Next/Students/Ann/longname.orb", std::string("Ann\0\0", 5));
  for (const std::string place :
       {"Classes.tpw/Default", "KEY/Classes.tpw/Next", "KEY/Classes.tpw/Default"}) {
    const SFileSpec file = Put(place + "/Students/Ann/trip.jnl", "");
    const SLastFile last(store_, class_, ann, "jnl");
    EXPECT_TRUE(last.Note(file));
    EXPECT_EQ(last.Find().GetPath(), file.GetPath());
  }
  EXPECT_EQ(SLastFile(store_, class_, ann, "jnl").GetMissingDisk(), "");
  Plug({"KEY2"});
  EXPECT_EQ(SLastFile(store_, class_, ann, "jnl").GetMissingDisk(), "KEY");
  // Another one of the same make was plugged in first today.
  std::filesystem::rename(folder_ + "KEY", folder_ + "KEY1");
  Plug({"KEY2", "KEY1"});
  EXPECT_EQ(SLastFile(store_, class_, ann, "jnl").GetMissingDisk(), "");
  EXPECT_EQ(SLastFile(store_, class_, ann, "jnl").Find().GetPath(),
            folder_ + "KEY1/Classes.tpw/Default/Students/Ann/trip.jnl");
}

}  // namespace
