#include "maker/people/user_files.h"

#include <gmock/gmock.h>
#include <grp.h>
#include <sys/stat.h>

#include "data/objects/record_fields.h"
#include "data/objects/teacher_options_dob.h"
#include "framework/foundation/dob_file.h"
#include "host/base/clock.h"
#include "maker/people/data_sources.h"
#include "maker/people/last_file.h"
#include "maker/people/options_files.h"
#include "maker/people/password_store.h"
#include "maker/people/short_name.h"
#include "tests/maker/people/people_fixture.h"

// Stands for the teacher's options.
class TestOptions : public SRecord<TestOptions> {
 public:
  TestOptions() { Start(); }
  uint32_t GetVersion() const override { return version; }

  uint32_t version = 0x00010000;
  SOption<int32_t> goal;
  SOption<int32_t> sound;
};
static auto FieldsOf(const TestOptions*) {
  return std::tuple(SField("Goal", &TestOptions::goal, 20),
                    SField("Sound", &TestOptions::sound, 1));
}
template class SRecord<TestOptions>;

namespace {

using testing::ElementsAre;
using namespace std::string_literals;

constexpr char kAnn[] = "Classes.tpw/Default/Students/Ann/";

TEST(Password, KeepsItsForm) {
  for (const char* text : {"", "a", "Secret 1!", "0123456789abcdef"}) {
    const SString stored = ScramblePassword(text);
    EXPECT_EQ(stored.GetLength(), 2 * (static_cast<int>(std::strlen(text)) + 3));
    SString back;
    EXPECT_TRUE(UnscramblePassword(stored, &back));
    EXPECT_EQ(back, text);
    SString capitals = stored;
    capitals.MakeUpper();
    EXPECT_TRUE(UnscramblePassword(capitals, &back));
    for (int i = 0; i < stored.GetLength(); ++i) {
      SString damaged = stored;
      damaged.SetAt(i, stored[i] == '0' ? '1' : '0');
      EXPECT_FALSE(UnscramblePassword(damaged, &back)) << damaged;
    }
  }
  SString back;
  for (const char* damaged : {"", "12", "qvqv", "QVqv"}) {
    EXPECT_FALSE(UnscramblePassword(damaged, &back));
  }
  EXPECT_FALSE(UnscramblePassword(ScramblePassword("M\xFCller"), &back));
  EXPECT_FALSE(UnscramblePassword(ScramblePassword("0123456789abcdefg"), &back));
}

TEST_F(People, HavePasswords) {
  const SLoginNameObj ann = AddStudent("Ann");
  SPasswordStore teacher = SPasswordStore::ForTeacher(store_);
  SPasswordStore student = SPasswordStore::ForStudent(store_, class_, ann);
  EXPECT_EQ(teacher.GetOwner(), "Teacher");
  EXPECT_EQ(student.GetOwner(), ann.GetDisplayName());
  EXPECT_EQ(teacher.GetState(), SPasswordState::kNotSet);
  EXPECT_EQ(student.GetState(), SPasswordState::kNotSet);
  EXPECT_TRUE(teacher.Save("apple"));
  EXPECT_EQ(student.GetState(), SPasswordState::kNotSet);
  // Her first one can't be saved: she has none yet.
  std::filesystem::create_directories(folder_ + kAnn + ".prefs.ini.new/x");
  EXPECT_FALSE(student.Save("plum"));
  EXPECT_EQ(student.GetState(), SPasswordState::kNotSet);
  std::filesystem::remove_all(folder_ + kAnn + ".prefs.ini.new");
  dialogs_.texts.clear();
  EXPECT_TRUE(student.Save("pear"));
  SString password;
  EXPECT_TRUE(teacher.Load(&password));
  EXPECT_EQ(password, "apple");
  EXPECT_TRUE(student.Load(&password));
  EXPECT_EQ(password, "pear");

  // An empty one is none, also where an older version has stored it.
  EXPECT_TRUE(student.Save(""));
  EXPECT_EQ(student.ReadText(), "qvqv");
  Put(std::string(kAnn) + "prefs.ini",
      "[Strings]\r\nString1=" + std::string(ScramblePassword("").view()));
  EXPECT_EQ(student.GetState(), SPasswordState::kNotSet);

  // Nobody gets in by a damaged password, not even by an empty one.
  Put("Classes.tpw/prefs.ini", "[Strings]\r\nString1=00");
  EXPECT_EQ(teacher.GetState(), SPasswordState::kSet);
  EXPECT_FALSE(teacher.Load(&password));
  EXPECT_EQ(teacher.ReadText(), "00");
  EXPECT_EQ(dialogs_.texts.size(), 1u);
  dialogs_.texts.clear();

  // A store that can't be written keeps its password.
  ASSERT_TRUE(student.Save("pear"));
  ASSERT_TRUE(host::SetReadOnly(folder_ + kAnn + "prefs.ini", true));
  EXPECT_FALSE(student.Save("plum"));
  EXPECT_EQ(dialogs_.texts.size(), 1u);
  EXPECT_TRUE(student.Load(&password));
  EXPECT_EQ(password, "pear");

  std::filesystem::remove(folder_ + "Classes.tpw/prefs.ini");
  EXPECT_EQ(teacher.GetState(), SPasswordState::kNoStore);

  // As long as a student's store can't be read, nobody may set a new password.
  host::TestClock clock;
  host::SetClock(&clock);
  host::File held;
  ASSERT_TRUE(host::SetReadOnly(folder_ + kAnn + "prefs.ini", false));
  ASSERT_EQ(held.Open(folder_ + kAnn + "prefs.ini", host::File::Mode::kWrite),
            host::FileError::kNone);
  EXPECT_EQ(student.GetState(), SPasswordState::kSet);
  EXPECT_FALSE(student.Load(&password));
  host::SetClock(nullptr);
}

TEST_F(People, HaveOptionsOfThreeLevels) {
  const SLoginNameObj ann = AddStudent("Ann");
  const auto store = [&](const SLoginNameObj* classLogin, const SLoginNameObj* student, int goal,
                         uint32_t stamp) {
    TestOptions options;
    options.goal = {goal, SDateTime(stamp), false};
    EXPECT_TRUE(SaveDobToFile(options, GetOptionsFilePath(store_, classLogin, student)));
  };
  const auto goalOf = [&](const SLoginNameObj* classLogin, const SLoginNameObj* student) {
    TestOptions options;
    options.goal.value = 99;
    EXPECT_TRUE(AccessTeacherOptionsFile(store_, classLogin, student, options));
    return options.goal.value;
  };
  EXPECT_EQ(goalOf(&class_, &ann), 20);
  EXPECT_TRUE(Spec("Classes.tpw/options.orb").Exists());
  store(nullptr, nullptr, 30, 100);
  store(&class_, nullptr, 40, 300);
  store(&class_, &ann, 50, 200);
  EXPECT_EQ(goalOf(nullptr, nullptr), 30);
  EXPECT_EQ(goalOf(&class_, nullptr), 40);
  EXPECT_EQ(goalOf(&class_, &ann), 40);  // the class's were changed later
  store(&class_, &ann, 50, 400);
  EXPECT_EQ(goalOf(&class_, &ann), 50);

  // What can't be read now is not passed over.
  {
    host::File held;
    ASSERT_EQ(held.Open(folder_ + kAnn + "options.orb", host::File::Mode::kWrite),
              host::FileError::kNone);
    TestOptions options;
    EXPECT_FALSE(AccessTeacherOptionsFile(store_, &class_, &ann, options));
  }

  // Damaged, or of a newer version: kept, and the user hears of it once.
  const std::pair<std::string, std::string> cases[] = {
      {Get(kAnn + "options.orb"s).substr(0, 12), "options.orb.damaged"},
      {"BIN\1\0\2\0\0xx"s, "options.orb.damaged2"}};
  for (const auto& [content, aside] : cases) {
    dialogs_.texts.clear();
    Put(kAnn + "options.orb"s, content);
    SFileSpec::SetLookOnly(true);
    EXPECT_EQ(goalOf(&class_, &ann), 40);
    SFileSpec::SetLookOnly(false);
    EXPECT_EQ(Get(kAnn + "options.orb"s), content);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(goalOf(&class_, &ann), 40);
    EXPECT_EQ(Get(kAnn + aside), content);
    ASSERT_EQ(dialogs_.texts.size(), 1u);
    EXPECT_GE(dialogs_.texts[0].Find("of Ann is missing"), 0);
  }
  std::filesystem::remove(folder_ + kAnn + "options.orb");
  std::filesystem::create_symlink("nowhere", folder_ + kAnn + "options.orb");
  for (int i = 0; i < 2; ++i) EXPECT_EQ(goalOf(&class_, &ann), 40);
  EXPECT_EQ(dialogs_.texts.size(), 2u);
  std::filesystem::remove(folder_ + kAnn + "options.orb");
  std::filesystem::create_directories(folder_ + kAnn + "options.orb/in the way");
  for (int i = 0; i < 2; ++i) EXPECT_EQ(goalOf(&class_, &ann), 40);
  EXPECT_EQ(dialogs_.texts.size(), 3u);
  EXPECT_TRUE(Spec(kAnn + "options.orb.damaged4/in the way"s).IsFolder());

  // Whoever has played has had one.
  std::filesystem::remove(folder_ + kAnn + "options.orb");
  EXPECT_EQ(goalOf(&class_, &ann), 40);
  EXPECT_EQ(dialogs_.texts.size(), 3u);
  Put(kAnn + "autogame.tpw"s, "");
  for (int i = 0; i < 2; ++i) EXPECT_EQ(goalOf(&class_, &ann), 40);
  EXPECT_EQ(dialogs_.texts.size(), 4u);
}

// Whoever goes through a class is told once what is damaged, and asked once about what is in use.
TEST_F(People, HaveTheirOptionsReadInOneGo) {
  const SLoginNameObj students[] = {AddStudent("Ann"), AddStudent("Ben"), AddStudent("Cam")};
  const auto fileOf = [&](const SLoginNameObj* classLogin, const SLoginNameObj* student) {
    return GetOptionsFilePath(store_, classLogin, student).GetPath();
  };
  const auto readSpeeds = [&] {
    std::vector<int> speeds;
    SOptionsReader reader(store_);
    for (const SLoginNameObj& student : students) {
      STeacherOptionsDob options;
      const bool isRead = reader.Read(&class_, &student, &options);
      speeds.push_back(options.gameOptions.speed * (isRead ? 1 : -1));
    }
    return speeds;
  };
  for (const SString& path : {fileOf(nullptr, nullptr), fileOf(&class_, nullptr),
                              fileOf(&class_, &students[0]), fileOf(&class_, &students[1])}) {
    ASSERT_EQ(host::SaveFile(path, "damaged"), host::FileError::kNone);
  }
  readSpeeds();
  ASSERT_EQ(dialogs_.texts.size(), 1u);
  EXPECT_GT(dialogs_.texts[0].Find(": those of all classes, the class Default, Ann, Ben."), 0);

  STeacherOptionsDob ofClass;
  ofClass.gameOptions.SetSpeedGoal(33);
  ASSERT_TRUE(SaveDobToFile(ofClass, SFileSpec(fileOf(&class_, nullptr))));
  host::File held[2];
  for (int i = 0; i < 2; ++i) {
    ASSERT_EQ(held[i].Open(fileOf(&class_, &students[i]), host::File::Mode::kWrite),
              host::FileError::kNone);
  }
  EXPECT_THAT(readSpeeds(), ElementsAre(-33, -33, 33));
  EXPECT_EQ(dialogs_.texts.size(), 2u);
}

// A box has room for fifteen names. The others keep their files until they are named.
TEST_F(People, AreNamedBeforeTheyGetNewOptions) {
  SLoginList students;
  for (int i = 0; i < 20; ++i) {
    students.push_back(AddStudent(("Kid" + std::to_string(10 + i)).c_str()));
    ASSERT_EQ(host::SaveFile(GetOptionsFilePath(store_, &class_, &students[i]).GetPath(), "x"),
              host::FileError::kNone);
  }
  for (int times = 0; times < 3; ++times) {
    SOptionsReader reader(store_);
    STeacherOptionsDob options;
    for (const SLoginNameObj& student : students) {
      EXPECT_TRUE(reader.Read(&class_, &student, &options));
    }
  }
  ASSERT_EQ(dialogs_.texts.size(), 2u);
  EXPECT_GT(dialogs_.texts[0].Find("Kid23, Kid24 and 5 more."), 0);
  EXPECT_GT(dialogs_.texts[1].Find(": those of Kid25, Kid26, Kid27, Kid28, Kid29."), 0);
}

// Two accounts with groups of their own, and one group in common.
TEST_F(People, CanBeSharedByAccounts) {
  if (geteuid() != 0) GTEST_SKIP() << "only the administrator can act as several accounts";
  constexpr gid_t kSchool = 64000;
  const auto addAs = [&](uid_t account, const std::string& folder, const char* name) {
    const pid_t child = fork();
    if (child == 0) {
      if (setgroups(1, &kSchool) != 0 || setgid(account) != 0 || setuid(account) != 0) _exit(2);
      umask(077);
      SUserStore store;
      store.SetDataFolder(folder);
      SLoginList students;
      const bool isDone = store.AddStudent(class_, name, "") &&
                          store.ReadStudentList(&students, class_) &&
                          WriteLongNameFile(store.GetUserFolder(&class_, &students[0]), "Ann", "");
      _exit(isDone ? 0 : 1);
    }
    int status = -1;
    waitpid(child, &status, 0);
    return status;
  };
  ASSERT_EQ(chmod(folder_.c_str(), 0755), 0);
  for (const mode_t mode : {0775, 02770, 03775, 01777}) {
    SCOPED_TRACE(testing::Message() << std::oct << mode);
    const std::string folder = folder_ + std::to_string(mode);
    ASSERT_TRUE(host::CreateFolder(folder));
    ASSERT_EQ(chown(folder.c_str(), 0, mode == 01777 ? 0 : kSchool), 0);
    ASSERT_EQ(chmod(folder.c_str(), mode), 0);
    EXPECT_EQ(addAs(64001, folder, "Ann"), 0);
    EXPECT_EQ(addAs(64002, folder, "Ben"), 0);
    EXPECT_EQ(addAs(64001, folder, "Cam"), 0);
  }
}

TEST_F(People, RememberTheirLastFiles) {
  const SLoginNameObj ann = AddStudent("Ann");
  const auto use = [&](const std::string& name, const char* kind) {
    const SFileSpec file(name.empty() ? "" : folder_ + kAnn + name);
    SLastFile(store_, class_, ann, kind).Note(file);
    return Get(kAnn + "last.orb"s);
  };
  using testing::StartsWith;
  EXPECT_THAT(use("a.tpw", "tpw"), StartsWith("\0\0\0\1a.tpw\0"s));
  EXPECT_THAT(use("b.tpw", "tpw"), StartsWith("\0\0\0\1b.tpw\0"s));
  EXPECT_THAT(use("", "tpw"), StartsWith("\0\0\0\1b.tpw\0"s));
  EXPECT_THAT(use("c.jnl", "jnl"), StartsWith("\0\0\0\2b.tpw\0c.jnl\0"s));
  const auto find = [&](const char* kind) {
    return SLastFile(store_, class_, ann, kind).Find().GetName();
  };
  EXPECT_EQ(find("JNL"), "") << "it isn't there";
  Put(kAnn + "c.jnl"s, "");
  EXPECT_EQ(find("JNL"), "c.jnl");
  EXPECT_EQ(find("txt"), "");
  Put(kAnn + "last.orb"s, "\0\0\0\x9../../x.tpw\0"s);
  EXPECT_EQ(find("tpw"), "");
}

// A lack of rights wouldn't stop an administrator, so he looks as somebody else.
TEST_F(People, AreToldThatRightsAreMissing) {
  const SLoginNameObj ann = AddStudent("Ann");
  STeacherOptionsDob options;
  ASSERT_TRUE(AccessTeacherOptionsFile(store_, &class_, &ann, options));
  Put(kAnn + "options.orb"s, "");
  ASSERT_EQ(chmod((folder_ + kAnn + "options.orb").c_str(), 0), 0);
  ASSERT_EQ(chmod(folder_.c_str(), 0755), 0);
  const uid_t own = geteuid();
  ASSERT_EQ(seteuid(own == 0 ? 64001 : own), 0);
  EXPECT_FALSE(AccessTeacherOptionsFile(store_, &class_, &ann, options));
  ASSERT_EQ(seteuid(own), 0);
  ASSERT_EQ(dialogs_.texts.size(), 1u);
  EXPECT_GT(dialogs_.texts[0].Find("has no right"), 0);
}

TEST_F(People, FilesHaveLongNames) {
  const SFileSpec folder = store_.GetUserFolder(&class_, nullptr);
  const auto path = [](const char* name) { return "Classes.tpw/Default/"s + name; };
  Put(path("one.tpw"), "");
  Put(path("two.tpw"), "");
  Put(path("doc.jnl"), "");
  EXPECT_EQ(ReadFileRecords(store_, folder, "tpw", true).size(), 2u);
  EXPECT_TRUE(AddFileRecord(folder, {"one.tpw", "My first game", "tpw"}));
  EXPECT_TRUE(AddFileRecord(folder, {"doc.jnl", "A letter", "jnl"}));
  EXPECT_EQ(GetFileLongName(Spec(path("one.tpw")), "tpw"), "My first game");
  EXPECT_EQ(FindFileByLongName(folder, "A letter", ""), "doc.jnl");
  EXPECT_FALSE(IsFileLongNameUsed(folder, "A letter", "tpw"));
  // The disk was full, or pulled out, before the name was noted.
  Put(path("trip.jnl"), "");
  EXPECT_EQ(GetFileLongName(Spec(path("trip.jnl")), "jnl"), "trip");
  EXPECT_TRUE(AddFileRecord(folder, {"trip.jnl", "", "jnl"}));
  EXPECT_EQ(ReadFileRecords(store_, folder, "jnl", true).back().longName, "trip");

  EXPECT_EQ(FindFileByLongName(folder, "MY FIRST game", "tpw"), "one.tpw");
  EXPECT_FALSE(RenameFileLongName(store_, folder, "two", "my FIRST game", "tpw", true));
  EXPECT_TRUE(RenameFileLongName(store_, folder, "two", "a LETTER", "tpw", true));
  EXPECT_TRUE(RenameFileLongName(store_, folder, "a letter", "Second", "tpw", true));
  EXPECT_EQ(FindFileByLongName(folder, "A letter", ""), "doc.jnl") << "only the game was renamed";
  EXPECT_FALSE(RenameFileLongName(store_, folder, "two", "Third", "tpw", true));
  EXPECT_TRUE(DeleteRecordedFile(store_, Spec(path("one.tpw")), true));
  const auto records = ReadFileRecords(store_, folder, "tpw", true);
  ASSERT_EQ(records.size(), 1u);
  EXPECT_EQ(records[0].longName, "Second");
  EXPECT_EQ(dialogs_.texts.size(), 2u);

  bool found;
  EXPECT_EQ(MakeShortFileName(folder, "Two", "tpw", &found), "Two0");
  EXPECT_TRUE(found);
  EXPECT_EQ(MakeShortFileName(folder, "My book 1", "tpw", &found), "Mybook1");
  EXPECT_EQ(MakeShortFileName(folder, "What? A/B", "tpw", &found), "WhatAB");

  SStringArray kinds;
  kinds.SetAtGrow(0, "tpw");
  DeleteUserFiles(store_, &class_, nullptr, kinds);
  EXPECT_FALSE(Spec(path("two.tpw")).Exists());
  EXPECT_TRUE(Spec(path("doc.jnl")).Exists());
  EXPECT_EQ(FindFileByLongName(folder, "A letter", ""), "doc.jnl");
}

TEST_F(People, DataSourcesAreShared) {
  setenv("XDG_CONFIG_HOME", folder_.c_str(), 1);
  const std::string foreign =
      "[0]\r\nID=other\r\nType=TPW\r\nPath=/o\r\n[Sources]\r\nNumber=damaged\r\n";
  Put("tapwise/OrbData.ini", foreign);
  EXPECT_TRUE(RegisterDataSource({"tpw", "TPW", "/a", "Tutor"}));
  EXPECT_TRUE(RegisterDataSource({"tpw", "OrbX2001", "/a", "Tutor"}));
  EXPECT_TRUE(RegisterDataSource({"tpw", "TPW", "/b", "Tutor"}));
  EXPECT_EQ(ReadDataSource(0).path, "/o");
  EXPECT_EQ(ReadDataSource(1).path, "/b");
  EXPECT_EQ(ReadDataSource(2).type, "OrbX2001");
  EXPECT_EQ(ReadDataSource(3).id, "");
  unsetenv("XDG_CONFIG_HOME");
}

TEST_F(People, LocksKeepOthersOut) {
  host::TestClock clock;
  host::SetClock(&clock);
  SUserStore shared(SStoreSettings::ForEdition(4), &dialogs_);
  const SFileSpec file = Put("index.orb", "");
  {
    SSharedFileLock first(shared, Spec(), "index.orb"), second(shared, file, "");
    EXPECT_TRUE(first.Acquire());
    EXPECT_TRUE(second.IsHeld());
    const int64_t before = clock.Now();
    EXPECT_FALSE(second.Acquire());
    EXPECT_GE(clock.Now() - before, 6200);
    EXPECT_TRUE(first.Release());
    EXPECT_TRUE(second.Acquire());

    second.Release();
    first.Acquire();
    second.SetWaitSeconds(0);
    second.StartWaiting();
    EXPECT_EQ(second.Poll(), SSharedFileLock::PollResult::kTimedOut);
    second.SetWaitSeconds(5);
    second.StartWaiting();
    EXPECT_EQ(second.Poll(), SSharedFileLock::PollResult::kWaiting);
    first.Release();
    clock.Wait(3000);
    EXPECT_EQ(second.Poll(), SSharedFileLock::PollResult::kLocked);
  }
  EXPECT_TRUE(Spec("index.lok").Exists());

  SSharedFileLock unneeded(store_, Spec(), "other.orb");
  EXPECT_TRUE(unneeded.Acquire());
  EXPECT_FALSE(Spec("other.lok").Exists());
  host::SetClock(nullptr);
}

}  // namespace
