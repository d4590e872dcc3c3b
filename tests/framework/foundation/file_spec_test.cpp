#include "framework/foundation/file_spec.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/stat.h>

#include <atomic>
#include <thread>

#include "framework/foundation/dir_iterator.h"
#include "framework/foundation/file.h"
#include "framework/foundation/file_type.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;

class FileSpec : public ScratchFolder {
 protected:
  std::vector<std::string> Names(int filter, const char* ending = "") {
    std::vector<std::string> names;
    for (const SFileSpec& entry : SDirIterator(Spec(), filter, ending).ListAll()) {
      names.push_back(entry.GetName().c_str());
    }
    return names;
  }
};

TEST_F(FileSpec, NamesFoldersFilesAndMissingEntries) {
  Put("a/c/x.txt", "x");
  fs::create_directories(folder_ + "a/b");

  for (const char* spelling : {"a", "a/", "a\\", "A"}) {
    const SFileSpec folder = Spec(spelling);
    EXPECT_TRUE(folder.IsFolder()) << spelling;
    EXPECT_EQ(folder, Spec("a"));
    EXPECT_EQ(folder.GetPath().view().back(), '/');
  }
  EXPECT_EQ(Spec("a").GetName(), "a");

  SFileSpec file = Spec("a/b/..\\c/x.txt");
  EXPECT_EQ(file.GetPath(), (folder_ + "a/c/x.txt").c_str());
  EXPECT_EQ(file.GetName(), "x.txt");
  EXPECT_TRUE(file.Exists() && !file.IsFolder());

  SFileSpec missing = Spec("a/new.txt");
  EXPECT_EQ(SFileSpec::GetLastError(), host::FileError::kNotFound);
  EXPECT_TRUE(missing.IsValid() && !missing.Exists());
  EXPECT_EQ(missing.GetName(), "new.txt");
  EXPECT_TRUE(missing.SetToParent());
  EXPECT_EQ(missing.GetPath(), Spec("a").GetPath());
  EXPECT_TRUE(missing.IsFolder());

  const SFileSpec lost = Spec("nowhere/x.txt");
  EXPECT_FALSE(lost.IsValid());
  EXPECT_TRUE(lost.GetPath().IsEmpty() && lost.GetName().IsEmpty());
}

TEST_F(FileSpec, WalksToChildrenAndParents) {
  Put("a/x.txt", "x");
  SFileSpec spec = Spec("a");
  EXPECT_TRUE(spec.SetChild(nullptr));
  EXPECT_TRUE(spec.SetChild("new"));
  EXPECT_FALSE(spec.Exists());
  EXPECT_FALSE(spec.SetChild("below")) << "nothing is below a missing entry";
  EXPECT_EQ(spec.GetName(), "new");
  spec = Spec("a/x.txt");
  EXPECT_FALSE(spec.SetChild("below"));
  EXPECT_FALSE(spec.IsValid());

  SFileSpec root("/");
  EXPECT_TRUE(root.IsFolder());
  EXPECT_EQ(root.GetPath(), "/");
  SFileSpec top("/no such entry");
  EXPECT_TRUE(top.IsValid() && top.SetToParent());
  EXPECT_EQ(top, root);
  EXPECT_FALSE(root.SetToParent());
  EXPECT_FALSE(root.IsValid());
}

TEST_F(FileSpec, CreatesWithoutEmptyingWhatHasAppeared) {
  const SFileType& ini = GetFileType(FourCode("PREF"));
  SFileSpec first = Spec("a.ini");
  SFileSpec second = first;
  EXPECT_TRUE(first.Create(ini));
  EXPECT_TRUE(first.Exists());
  Put("a.ini", "content");
  EXPECT_TRUE(second.Create(ini)) << "still thinks that the file is missing";
  EXPECT_EQ(Get("a.ini"), "content");

  EXPECT_TRUE(first.Create(ini));
  EXPECT_FALSE(Put("a.txt", "").Create(ini)) << "another type";
  EXPECT_FALSE(Spec().Create(ini)) << "a folder";

  SFileSpec folder = Spec("new");
  SFileSpec sameFolder = folder;
  EXPECT_TRUE(folder.CreateFolder());
  EXPECT_TRUE(sameFolder.CreateFolder()) << "somebody else was faster";
  EXPECT_EQ(folder, Spec("new"));
  EXPECT_TRUE(folder.CreateFolder());
  EXPECT_FALSE(first.CreateFolder());
}

TEST_F(FileSpec, TellsAndClearsReadOnly) {
  SFileSpec file = Put("a.txt", "");
  EXPECT_FALSE(file.IsReadOnly());
  EXPECT_TRUE(file.ClearReadOnly());
  fs::permissions(folder_ + "a.txt", fs::perms::owner_read);
  EXPECT_TRUE(file.IsReadOnly());
  EXPECT_TRUE(file.ClearReadOnly());
  EXPECT_FALSE(file.IsReadOnly());
  EXPECT_FALSE(Spec().IsReadOnly());
}

TEST_F(FileSpec, DeletesWholeTreesButNothingBehindLinks) {
  Put("kept/precious.txt", "x");
  Put("tree/.hidden", "x");
  Put("tree/sub/a.txt", "x");
  fs::create_directory_symlink(folder_ + "kept", folder_ + "tree/link");
  fs::create_symlink("nowhere", folder_ + "tree/broken");
  fs::create_directory_symlink(folder_ + "kept", folder_ + "shortcut");

  const fs::path before = fs::current_path();
  fs::current_path(folder_ + "tree/sub");
  SFileSpec tree = Spec("tree");
  SFileSpec sameTree = tree;
  EXPECT_TRUE(tree.Delete());
  EXPECT_TRUE(sameTree.Delete()) << "somebody else was faster";
  EXPECT_EQ(fs::current_path(), "/") << "the program must not stay in a folder that is gone";
  fs::current_path(before);

  EXPECT_TRUE(tree.IsValid() && !tree.Exists());
  EXPECT_FALSE(fs::exists(folder_ + "tree"));
  EXPECT_TRUE(tree.Delete()) << "gone is gone";
  EXPECT_TRUE(Spec("shortcut").Delete());
  EXPECT_EQ(Get("kept/precious.txt"), "x");
}

TEST_F(FileSpec, CopiesTreesWithTimesAndHiddenFiles) {
  Put("from/.hidden", "h");
  Put("from/sub/a.txt", "a");
  Put("from/empty.txt", "");
  fs::create_directory(folder_ + "to");
  const auto old = fs::file_time_type::clock::now() - std::chrono::hours(1000);
  fs::last_write_time(folder_ + "from/sub/a.txt", old);
  fs::permissions(folder_ + "from/.hidden", fs::perms::owner_read);

  // Whoever copies somebody's program does not let others run it as himself.
  ASSERT_EQ(chmod((folder_ + "from/empty.txt").c_str(), 06755), 0);

  EXPECT_TRUE(Spec("from").CopyTo(Spec("to")));
  EXPECT_EQ(fs::status(folder_ + "to/from/empty.txt").permissions(), fs::perms(0755));
  EXPECT_EQ(Get("to/from/.hidden"), "h");
  EXPECT_TRUE(Spec("to/from/.hidden").IsReadOnly());
  EXPECT_TRUE(fs::exists(folder_ + "to/from/empty.txt"));
  EXPECT_EQ(fs::last_write_time(folder_ + "to/from/sub/a.txt"), old);

  Put("from/sub/a.txt", "changed");
  EXPECT_FALSE(Spec("from").CopyTo(Spec("to"))) << "never overwrites";
  EXPECT_EQ(Get("to/from/sub/a.txt"), "a");
  EXPECT_TRUE(Spec("from/sub/a.txt").CopyTo(Spec("to"), "b.txt"));
  EXPECT_EQ(Get("to/b.txt"), "changed");

  EXPECT_FALSE(Spec("from").CopyTo(Spec("from/sub"))) << "into itself";
  EXPECT_FALSE(fs::exists(folder_ + "from/sub/from"));
}

// Another account exchanges a folder for a link all the time while the tree above is copied and
// deleted.
TEST_F(FileSpec, KeepsOutOfFoldersThatBecomeLinks) {
  Put("home/letter", "private");
  const std::string folder = folder_ + "tree/folder", link = folder_ + "tree/link";
  std::atomic<bool> isOver = false;
  std::thread other([&] {
    while (!isOver) renameat2(AT_FDCWD, folder.c_str(), AT_FDCWD, link.c_str(), RENAME_EXCHANGE);
  });
  bool isCopied = false;
  for (int round = 0; round < 200; ++round) {
    std::error_code isThere;  // what could not be deleted in the round before
    fs::create_directories(folder, isThere);
    fs::create_directory_symlink(folder_ + "home", link, isThere);
    Spec("tree").CopyTo(Spec(), "copy");
    isCopied |= fs::exists(folder_ + "copy/folder/letter", isThere);
    Spec("copy").Delete(true);
    Spec("tree").Delete(true);
  }
  isOver = true;
  other.join();
  EXPECT_FALSE(isCopied);
  EXPECT_EQ(Get("home/letter"), "private");
}

TEST_F(FileSpec, MovesAndNamesTheNewPlace) {
  Put("a.txt", "a");
  Put("from/.hidden", "h");
  fs::create_directory(folder_ + "to");
  SFileSpec file = Spec("a.txt");
  EXPECT_TRUE(file.MoveTo(Spec("to")));
  EXPECT_EQ(file, Spec("to/a.txt"));
  Put("a.txt", "other");
  EXPECT_FALSE(Spec("a.txt").MoveTo(Spec("to")));
  EXPECT_EQ(Get("to/a.txt"), "a");

  // As between file systems, where nothing can be renamed.
  SFileSpec tree = Spec("from");
  EXPECT_TRUE(tree.MoveByCopy(Spec("to/from")));
  EXPECT_EQ(tree, Spec("to/from"));
  EXPECT_EQ(Get("to/from/.hidden"), "h");
  EXPECT_FALSE(fs::exists(folder_ + "from"));
  const SFileSpec free = Spec("to/new");
  Put("to/new/game", "somebody else's");
  EXPECT_FALSE(tree.MoveByCopy(free)) << "it has appeared in the meantime";
  EXPECT_EQ(Get("to/new/game"), "somebody else's");
  EXPECT_FALSE(Spec("to").MoveByCopy(Spec("to/from/below")));
  EXPECT_EQ(Get("to/from/.hidden"), "h") << "a failed move loses nothing";
}

TEST_F(FileSpec, ListsByKindVisibilityAndEnding) {
  Put("b.txt", "");
  Put("A.TXT", "");
  Put("c.bmp", "");
  Put(".hidden.txt", "");
  Put("sub/x", "");
  Put(".sub/x", "");
  EXPECT_THAT(Names(SDirIterator::kFiles | SDirIterator::kVisible),
              ElementsAre("A.TXT", "b.txt", "c.bmp"));
  EXPECT_THAT(Names(SDirIterator::kAll, ".txt"), ElementsAre(".hidden.txt", "A.TXT", "b.txt"));
  EXPECT_THAT(Names(SDirIterator::kFolders | SDirIterator::kVisible | SDirIterator::kHidden),
              ElementsAre(".sub", "sub"));
  EXPECT_TRUE(SDirIterator(Spec("b.txt")).ListAll().empty());
}

TEST_F(FileSpec, MakesNothingWhenOnlyLooking) {
  SFileSpec::SetLookOnly(true);
  EXPECT_FALSE(Spec("a.ini").Create(GetFileType(FourCode("PREF"))));
  EXPECT_FALSE(Spec("sub").CreateFolder());
  EXPECT_FALSE(Spec("a.txt").SaveContent("x"));
  EXPECT_FALSE(SFileSpec().SetSpecialFolder(SFileSpec::kTemporaryFolder));
  SFileSpec::SetLookOnly(false);
  EXPECT_TRUE(fs::is_empty(folder_));
}

TEST_F(FileSpec, FindsTheSpecialFolders) {
  setenv("XDG_DATA_HOME", folder_.c_str(), 1);
  setenv("XDG_CONFIG_HOME", folder_.c_str(), 1);
  SFileSpec spec;
  for (const auto folder : {SFileSpec::kSettingsFolder, SFileSpec::kTemporaryFolder,
                            SFileSpec::kMakerFolder, SFileSpec::kInternetFolder}) {
    EXPECT_TRUE(spec.SetSpecialFolder(folder)) << folder;
    EXPECT_TRUE(spec.IsFolder()) << folder;
  }
  EXPECT_EQ(spec.GetName(), "Internet");
  unsetenv("XDG_DATA_HOME");
  unsetenv("XDG_CONFIG_HOME");
}

TEST_F(FileSpec, FilesExcludeWritersAndKeepAPosition) {
  const SFileSpec spec = Put("a.bin", "0123456789");
  SFile reader, other, writer;
  host::FileError error = host::FileError::kNone;
  EXPECT_TRUE(reader.Open(SOpenMode::kRead, spec));
  EXPECT_TRUE(other.Open(SOpenMode::kRead, spec));
  EXPECT_FALSE(writer.Open(SOpenMode::kWrite, spec, &error));
  EXPECT_EQ(error, host::FileError::kInUse);
  char byte = 0;
  EXPECT_EQ(reader.Write(1, &byte), 0);
  EXPECT_TRUE(reader.Close() && other.Close());
  EXPECT_FALSE(reader.Close());

  EXPECT_TRUE(writer.Open(SOpenMode::kWrite, spec, &error));
  EXPECT_EQ(error, host::FileError::kNone);
  EXPECT_FALSE(reader.Open(SOpenMode::kRead, spec, &error));
  EXPECT_EQ(error, host::FileError::kInUse);

  EXPECT_TRUE(writer.Seek(SFile::Origin::kEnd, -3));
  EXPECT_EQ(writer.Read(1, &byte), 1);
  EXPECT_EQ(byte, '7');
  EXPECT_TRUE(writer.Seek(SFile::Origin::kCurrent, 1));
  EXPECT_EQ(writer.Read(1, &byte), 1);
  EXPECT_EQ(byte, '9');
  EXPECT_FALSE(writer.Seek(SFile::Origin::kStart, -1));
  EXPECT_TRUE(writer.SetSize(4));
  EXPECT_EQ(writer.Read(1, &byte), 0) << "the position stays behind the end";
  EXPECT_TRUE(writer.Seek(SFile::Origin::kStart, 2));
  EXPECT_TRUE(writer.SetEndOfFile());
  EXPECT_EQ(writer.GetSize(), 2u);

  EXPECT_FALSE(reader.Open(SOpenMode::kRead, Spec("missing"), &error));
  EXPECT_EQ(error, host::FileError::kNotFound);
}

}  // namespace
