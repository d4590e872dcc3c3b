#include "host/base/files.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>

namespace host {
namespace {

using testing::ElementsAre;

class Files : public testing::Test {
 protected:
  void SetUp() override {
    std::string pattern = testing::TempDir() + "tpw_XXXXXX";
    folder_ = std::string(mkdtemp(pattern.data())) + "/";
  }
  void TearDown() override { std::filesystem::remove_all(folder_); }

  std::vector<std::string> Names(const std::string& path = "") {
    std::vector<std::string> names;
    for (const FolderEntry& entry : ListFolder(folder_ + path)) names.push_back(entry.name);
    return names;
  }
  mode_t Rights(const std::string& name) {
    struct stat info {};
    stat((folder_ + name).c_str(), &info);
    return info.st_mode & 0777;
  }

  std::string folder_;
};

TEST_F(Files, AreFoundWhateverTheCase) {
  ASSERT_TRUE(CreateFolder(folder_ + "Classes"));
  ASSERT_EQ(SaveFile(folder_ + "classes\\Ann.TPW", "1"), FileError::kNone);
  EXPECT_EQ(LoadFile(folder_ + "CLASSES/ann.tpw"), "1");
  EXPECT_FALSE(CreateFolder(folder_ + "CLASSES"));
  EXPECT_FALSE(CreateFile(folder_ + "classes/ANN.tpw", true));
  EXPECT_EQ(SaveFile(folder_ + "classes/ANN.tpw", "2"), FileError::kNone);
  EXPECT_THAT(Names("classes"), ElementsAre("Ann.TPW"));

  EXPECT_TRUE(CreateFolders(folder_ + "CLASSES/new/student\\"));
  EXPECT_THAT(Names("Classes"), ElementsAre("Ann.TPW", "new"));

  // An exact match comes first.
  ASSERT_GE(creat((folder_ + "Classes/ann.tpw").c_str(), 0666), 0);
  EXPECT_EQ(LoadFile(folder_ + "Classes/ann.tpw"), "");
  EXPECT_EQ(LoadFile(folder_ + "Classes/Ann.TPW"), "2");
}

TEST_F(Files, ExcludeEachOther) {
  const std::string path = folder_ + "a";
  ASSERT_TRUE(CreateFile(path));
  const auto open = [&](File::Mode mode) {
    File file;
    return file.Open(path, mode);
  };
  using Mode = File::Mode;
  {
    File reader, other;
    ASSERT_EQ(reader.Open(path, Mode::kRead), FileError::kNone);
    ASSERT_EQ(other.Open(path, Mode::kTogether), FileError::kNone);
    EXPECT_EQ(open(Mode::kWrite), FileError::kInUse);
  }
  File writer;
  ASSERT_EQ(writer.Open(path, Mode::kWrite), FileError::kNone);
  EXPECT_EQ(open(Mode::kRead), FileError::kInUse);
  EXPECT_EQ(open(Mode::kTogether), FileError::kInUse);
  // The new file that takes the old one's place is locked, too.
  ASSERT_TRUE(writer.Replace("new"));
  EXPECT_EQ(open(Mode::kRead), FileError::kInUse);
  writer.Close();
  EXPECT_EQ(LoadFile(path), "new");
}

TEST_F(Files, RefuseWhatCannotBeOpened) {
  File file;
  EXPECT_EQ(file.Open(folder_ + "none", File::Mode::kRead), FileError::kNotFound);
  EXPECT_EQ(file.Open(folder_ + "none/none", File::Mode::kWrite), FileError::kNotFound);
  EXPECT_EQ(file.Open(folder_, File::Mode::kRead), FileError::kOther);
  ASSERT_TRUE(CreateFile(folder_ + "fixed") && SetReadOnly(folder_ + "fixed", true));
  EXPECT_EQ(file.Open(folder_ + "fixed", File::Mode::kWrite), FileError::kOther);
  EXPECT_EQ(SaveFile(folder_ + "fixed", "x"), FileError::kOther);
  EXPECT_THAT(Names(), ElementsAre("fixed"));
}

TEST_F(Files, LockRangesForOneOrForMany) {
  const std::string path = folder_ + "table";
  ASSERT_TRUE(CreateFile(path));
  File a, b;
  ASSERT_EQ(a.Open(path, File::Mode::kTogether), FileError::kNone);
  ASSERT_EQ(b.Open(path, File::Mode::kTogether), FileError::kNone);
  EXPECT_TRUE(a.LockRange(100, 10, true));
  EXPECT_FALSE(b.LockRange(105, 1, false));
  EXPECT_TRUE(b.LockRange(110, 1, true));
  EXPECT_TRUE(a.LockRange(100, 10, false));
  EXPECT_TRUE(b.LockRange(105, 1, false));
  b.Close();
  EXPECT_TRUE(a.LockRange(100, 20, true));
}

TEST_F(Files, AreNeverOverwrittenByMoving) {
  ASSERT_EQ(SaveFile(folder_ + "a", "a"), FileError::kNone);
  ASSERT_EQ(SaveFile(folder_ + "b", "b"), FileError::kNone);
  EXPECT_FALSE(Move(folder_ + "a", folder_ + "B"));
  EXPECT_TRUE(Move(folder_ + "a", folder_ + "A"));
  EXPECT_TRUE(Move(folder_ + "b", folder_ + "c"));
  EXPECT_THAT(Names(), ElementsAre("A", "c"));
}

TEST_F(Files, KeepTheirRightsAndTakeThoseOfASharedFolder) {
  ASSERT_EQ(SaveFile(folder_ + "private", "1"), FileError::kNone);
  ASSERT_EQ(chmod((folder_ + "private").c_str(), 0640), 0);
  ASSERT_EQ(SaveFile(folder_ + "private", "2"), FileError::kNone);
  EXPECT_EQ(Rights("private"), 0640u);

  ASSERT_TRUE(CreateFolder(folder_ + "own") && Move(folder_ + "private", folder_ + "own/private"));
  ASSERT_EQ(chmod((folder_ + "own").c_str(), 0700), 0);
  ASSERT_TRUE(CopyTree(folder_ + "own", folder_ + "copy"));
  EXPECT_EQ(Rights("copy"), 0700u);
  EXPECT_EQ(Rights("copy/private"), 0640u);

  for (const mode_t mode : {0777, 0775, 0770}) {
    SCOPED_TRACE(testing::Message() << std::oct << mode);
    const std::string shared = std::to_string(mode);
    ASSERT_TRUE(CreateFolder(folder_ + shared));
    ASSERT_EQ(chmod((folder_ + shared).c_str(), mode), 0);
    ASSERT_TRUE(CreateFolder(folder_ + shared + "/class"));
    ASSERT_EQ(SaveFile(folder_ + shared + "/class/game", "1"), FileError::kNone);
    EXPECT_EQ(Rights(shared + "/class"), mode);
    EXPECT_EQ(Rights(shared + "/class/game"), mode & 0666);
  }
}

// Whoever may write in a shared folder could turn what others do there against their own files. To
// whom a link belongs says nothing: this account's own may be copies of somebody else's.
TEST_F(Files, LieBehindNoLinkInASharedFolder) {
  ASSERT_TRUE(CreateFolder(folder_ + "home") && CreateFolder(folder_ + "shared"));
  ASSERT_EQ(SaveFile(folder_ + "home/letter", "private"), FileError::kNone);
  ASSERT_EQ(SaveFile(folder_ + "game", "1"), FileError::kNone);
  const std::string file = folder_ + "shared/file", link = folder_ + "shared/folder",
                    inside = link + "/letter", beside = link + "/new";
  std::filesystem::create_symlink("../home/letter", file);
  std::filesystem::create_symlink("../home", link);
  EXPECT_EQ(LoadFile(file), "private") << "nobody else could put a link there";
  EXPECT_EQ(LoadFile(inside), "private");

  for (const mode_t mode : {0770, 0707}) {
    SCOPED_TRACE(testing::Message() << std::oct << mode);
    ASSERT_EQ(chmod((folder_ + "shared").c_str(), mode), 0);
    for (const std::string& path : {file, inside}) {
      SCOPED_TRACE(path);
      EXPECT_EQ(LoadFile(path), std::nullopt);
      EXPECT_EQ(File().Open(path, File::Mode::kWrite), FileError::kOther);
      EXPECT_FALSE(SetReadOnly(path, true));
      EXPECT_FALSE(CopyTree(path, folder_ + "copy"));
    }
    EXPECT_EQ(SaveFile(beside, "2"), FileError::kOther);
    EXPECT_FALSE(CreateFile(beside) || CreateFolder(beside) || Move(folder_ + "game", beside));
    EXPECT_FALSE(RemoveFile(inside) || RemoveTree(inside, true) || Move(inside, folder_ + "moved"));
    EXPECT_FALSE(CanListFolder(link) || SetCurrentFolder(link));
  }
  EXPECT_THAT(Names("home"), ElementsAre("letter"));
  EXPECT_EQ(LoadFile(folder_ + "home/letter"), "private");

  EXPECT_TRUE(RemoveTree(link, false) && RemoveFile(file));
  EXPECT_THAT(Names(), ElementsAre("game", "home", "shared"));
  EXPECT_THAT(Names("shared"), ElementsAre());
}

TEST_F(Files, LieBehindLinksOfAnybodyWhereOnlyTheAdministratorWrites) {
  if (geteuid() != 0) GTEST_SKIP() << "only the administrator can give a link to another account";
  ASSERT_EQ(SaveFile(folder_ + "game", "1"), FileError::kNone);
  std::filesystem::create_symlink("game", folder_ + "link");
  ASSERT_EQ(lchown((folder_ + "link").c_str(), 64001, 64001), 0);
  EXPECT_EQ(LoadFile(folder_ + "link"), "1");
  ASSERT_EQ(chown(folder_.c_str(), 64001, 64001), 0);
  EXPECT_EQ(LoadFile(folder_ + "link"), std::nullopt);
}

// On a disk that somebody else has formatted, links and folders belong to whom he likes.
TEST_F(Files, TakeThePlaceOfALink) {
  ASSERT_EQ(SaveFile(folder_ + "letter", "private"), FileError::kNone);
  const std::string path = folder_ + "report";
  for (const mode_t mode : {0700, 0777}) {
    SCOPED_TRACE(testing::Message() << std::oct << mode);
    ASSERT_EQ(chmod(folder_.c_str(), mode), 0);
    std::filesystem::create_symlink("letter", path);
    EXPECT_EQ(SaveFile(path, "names"), FileError::kNone);
    EXPECT_EQ(LoadFile(path), "names");
    ASSERT_TRUE(RemoveFile(path));
  }
  std::filesystem::create_symlink("letter", path);
  ASSERT_EQ(chmod(folder_.c_str(), 0700), 0);
  File file;
  ASSERT_EQ(file.Open(path, File::Mode::kWrite), FileError::kNone);
  EXPECT_EQ(file.ReadAll(), "private");
  EXPECT_TRUE(file.Replace("names") && file.IsAt(path));
  EXPECT_EQ(LoadFile(folder_ + "letter"), "private");
}

// Such a file takes no room on the disk, and all memory when it is read.
TEST_F(Files, AreNotReadWhenTheyAreHollow) {
  const std::string path = folder_ + "hollow";
  ASSERT_TRUE(CreateFile(path));
  ASSERT_EQ(truncate(path.c_str(), int64_t{1} << 40), 0);
  EXPECT_EQ(LoadFile(path), std::nullopt);
  EXPECT_FALSE(CopyTree(path, folder_ + "copy"));
  EXPECT_THAT(Names(), ElementsAre("hollow"));
}

TEST_F(Files, ListsTellLinksAndHiddenFiles) {
  ASSERT_TRUE(CreateFolder(folder_ + "b"));
  ASSERT_TRUE(CreateFile(folder_ + "A"));
  ASSERT_TRUE(CreateFile(folder_ + ".c"));
  ASSERT_GE(creat((folder_ + "..\\x").c_str(), 0666), 0);
  std::filesystem::create_symlink("b", folder_ + "link");
  std::filesystem::create_symlink("nowhere", folder_ + "lost");
  const std::vector<FolderEntry> entries = ListFolder(folder_);
  ASSERT_THAT(Names(), ElementsAre(".c", "A", "b", "link", "lost"));
  EXPECT_TRUE(entries[0].info.isHidden);
  EXPECT_TRUE(entries[2].info.isFolder && !entries[2].info.isLink);
  EXPECT_TRUE(entries[3].info.isFolder && entries[3].info.isLink);
  EXPECT_TRUE(RemoveFile(folder_ + "link"));
  EXPECT_TRUE(RemoveFile(folder_ + "lost"));
  EXPECT_THAT(Names(), ElementsAre(".c", "A", "b"));
}

// Whenever the program is killed in the middle of a save, one whole version is there, and the next
// save works.
TEST_F(Files, SurviveAKilledSave) {
  const std::string path = folder_ + "game";
  const std::string contents[] = {std::string(300'000, 'a'), std::string(200'000, 'b')};
  std::mt19937 random(1);
  for (int round = 0; round < 100; ++round) {
    const pid_t child = fork();
    if (child == 0) {
      for (int i = 0;; ++i) SaveFile(path, contents[i % 2]);
    }
    usleep(random() % 5000);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    const auto content = LoadFile(path);
    ASSERT_TRUE(!content || *content == contents[0] || *content == contents[1]) << round;
    ASSERT_LE(Names().size(), 2u);
  }
  EXPECT_EQ(SaveFile(path, "c"), FileError::kNone);
  EXPECT_EQ(LoadFile(path), "c");
  EXPECT_THAT(Names(), ElementsAre("game"));
}

// Both files are closed for a moment, and nobody may get hold of the old one then.
TEST_F(Files, AreReplacedByOneProgramAfterTheOther) {
  constexpr int kPrograms = 4, kRounds = 200;
  const std::string path = folder_ + "count";
  ASSERT_EQ(SaveFile(path, "0"), FileError::kNone);
  pid_t children[kPrograms];
  for (pid_t& child : children) {
    child = fork();
    if (child != 0) continue;
    bool isGood = true;
    for (int round = 0; round < kRounds; ++round) {
      File file;
      while (file.Open(path, File::Mode::kWrite) != FileError::kNone) usleep(10);
      const int count = std::stoi(file.ReadAll().value_or("-1"));
      isGood = isGood && count >= 0 && file.Replace(std::to_string(count + 1)) && file.IsAt(path);
    }
    _exit(isGood ? 0 : 1);
  }
  for (const pid_t child : children) {
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
  }
  EXPECT_EQ(LoadFile(path), std::to_string(kPrograms * kRounds));
  EXPECT_THAT(Names(), ElementsAre("count"));
}

}  // namespace
}  // namespace host
