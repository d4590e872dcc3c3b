// Several processes at one table, and processes that die at it.
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <numeric>
#include <random>

#include "tests/engines/tables/table_fixture.h"

namespace tables {
namespace {

using testing::ElementsAre;

// Runs the work in another process, which ends without any cleaning up.
template <class Work>
pid_t Start(Work work) {
  const pid_t child = fork();
  if (child == 0) _exit(work() ? 0 : 1);
  return child;
}
bool HasSucceeded(pid_t child) {
  int status = 0;
  return waitpid(child, &status, 0) == child && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}
template <class Work>
bool Elsewhere(Work work) {
  return HasSucceeded(Start(work));
}

TEST_F(TableTest, IsHeldAloneOrSharedByAll) {
  auto table = Make();
  EXPECT_TRUE(Elsewhere([this] { return !Open(true) && !Open(false); }));
  table.reset();
  table = Open(false);
  EXPECT_TRUE(Elsewhere([this] { return !Open(true) && Open(false); }));
  EXPECT_FALSE(table->Pack());

  // Nobody makes tags beside those that others go on with.
  std::filesystem::remove(path_ + ".cdx");
  EXPECT_TRUE(Elsewhere([this] {
    const auto other = Table::Open(path_, Columns(), false);
    return other && !other->CreateTags(Tags());
  }));
  ASSERT_TRUE(Add(*table, 1, 1, "x"));
  table.reset();
  table = Table::Open(path_, Columns(), false);
  EXPECT_FALSE(table->OpenTags());
  ASSERT_TRUE(table->CreateTags(Tags()));
  EXPECT_THAT(Ids(*table, "IDTAG"), ElementsAre(1));
}

TEST_F(TableTest, LocksKeepOtherProcessesOut) {
  auto table = Make(false);
  for (int id : {1, 2}) ASSERT_TRUE(Add(*table, id, 1, "x"));
  const auto othersMay = [this](bool (*lock)(Table&)) {
    return Elsewhere([&] {
      const auto other = Open(false);
      return other && lock(*other);
    });
  };
  const auto row1 = [](Table& t) { return t.LockRow(1); };
  const auto row2 = [](Table& t) { return t.LockRow(2); };
  const auto append = [](Table& t) { return t.LockAppend(); };
  const auto all = [](Table& t) { return t.LockAll(); };

  ASSERT_TRUE(table->LockRow(1));
  EXPECT_FALSE(othersMay(row1));
  EXPECT_TRUE(othersMay(row2));
  EXPECT_TRUE(othersMay(append));
  EXPECT_FALSE(othersMay(all));
  table->UnlockRow(1);
  EXPECT_TRUE(othersMay(all));

  ASSERT_TRUE(table->LockAppend());
  EXPECT_FALSE(othersMay(append));
  EXPECT_TRUE(othersMay(row1));
  table->UnlockAppend();

  ASSERT_TRUE(table->LockAll());
  EXPECT_FALSE(othersMay(row2));
  EXPECT_FALSE(othersMay(append));
}

TEST_F(TableTest, ProcessesWriteTogether) {
  auto table = Make(false);
  constexpr int kProcesses = 4, kRows = 150;
  std::vector<pid_t> children;
  for (int process = 0; process < kProcesses; ++process) {
    children.push_back(Start([this, process] {
      auto own = Open(false);
      for (int i = 0; own && i < kRows; ++i) {
        const int id = i * kProcesses + process;
        if (!Add(*own, id, process, "child " + std::to_string(id), std::to_string(id)))
          return false;
        if (i % 3 == 0) own->SetDeleted(true);
      }
      return own && own->Flush();
    }));
  }
  for (const pid_t child : children) EXPECT_TRUE(HasSucceeded(child));

  std::vector<int> expected;
  for (int id = 0; id < kProcesses * kRows; ++id) {
    if (id / kProcesses % 3 != 0) expected.push_back(id);
  }
  EXPECT_EQ(Ids(*table, "IDTAG"), expected);
  for (table->GoToFirst(); !table->IsAtEnd(); table->Skip(1)) {
    ASSERT_EQ(table->FindField("NOTES")->GetText(), std::to_string(Id(*table)));
  }
  EXPECT_EQ(table->GetRowCount(), static_cast<uint32_t>(kProcesses * kRows));
}

// A process writes rows and says so after each; it is killed at some moment. Whatever it has
// reported must be there, in the rows and in every tag, for those who have the table open and for
// those who open it later.
class KillTest : public TableTest, public testing::WithParamInterface<bool> {
 protected:
  // Answers how many rows were reported. They have the IDs from `firstId` on.
  int WriteUntilKilled(int firstId, int microseconds) {
    int reports[2];
    EXPECT_EQ(pipe(reports), 0);
    const pid_t child = Start([&] {
      auto own = Open(GetParam());
      for (int id = firstId; own && Add(*own, id, id % 7, "child", std::string(id % 300, 'n'));
           ++id) {
        if (write(reports[1], "x", 1) != 1) return false;
      }
      return false;
    });
    close(reports[1]);
    char first;
    int count = static_cast<int>(read(reports[0], &first, 1));
    usleep(microseconds);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    char buffer[4096];
    while (true) {
      const ssize_t more = read(reports[0], buffer, sizeof buffer);
      if (more <= 0) break;
      count += static_cast<int>(more);
    }
    close(reports[0]);
    return count;
  }

  // Every row is whole, and in every tag once.
  void ExpectWhole(Table& table, int reported) {
    std::vector<uint32_t> all(table.GetRowCount());
    std::iota(all.begin(), all.end(), 1);
    ASSERT_GE(static_cast<int>(all.size()), reported);
    ASSERT_EQ(table.FindRows(table.FindTag("IDTAG"), ""), all);
    for (const char* tag : {"#CLIDTAG", "NAMETAG", "CLNAMETAG"}) {
      std::vector<uint32_t> rows = table.FindRows(table.FindTag(tag), "");
      std::sort(rows.begin(), rows.end());
      ASSERT_EQ(rows, all);
    }
    for (const uint32_t row : all) {
      ASSERT_TRUE(table.GoTo(row));
      ASSERT_EQ(Id(table), static_cast<int>(row) - 1);
      ASSERT_EQ(static_cast<int>(table.FindField("NOTES")->GetText().size()), Id(table) % 300);
    }
  }
};

TEST_P(KillTest, NothingReportedIsLost) {
  ASSERT_TRUE(Make());
  std::mt19937 random(5);
  int next = 0;
  for (int round = 0; round < 100; ++round) {
    SCOPED_TRACE(round);
    if (round % 10 == 9) {  // starting afresh keeps the looking through short
      path_ += 'X';
      next = 0;
      ASSERT_TRUE(Make());
    }
    auto observer = GetParam() ? nullptr : Open(false);
    const int reported = WriteUntilKilled(next, static_cast<int>(random() % 3000));
    ASSERT_GT(reported, 0);
    if (observer) {
      ASSERT_NO_FATAL_FAILURE(ExpectWhole(*observer, next + reported));
    }
    observer.reset();
    auto table = Open();
    ASSERT_TRUE(table);
    ASSERT_NO_FATAL_FAILURE(ExpectWhole(*table, next + reported));
    next = static_cast<int>(table->GetRowCount());
  }
}
INSTANTIATE_TEST_SUITE_P(Alone, KillTest, testing::Bool());

// Files that can't grow stand for a full disk. First the tags hit the limit, then the memos, then
// the rows.
TEST_F(TableTest, AFullDiskIsReported) {
  for (const rlim_t limit : {30'000, 60'000, 100'000}) {
    SCOPED_TRACE(limit);
    ASSERT_TRUE(Make());
    int reports[2];
    ASSERT_EQ(pipe(reports), 0);
    EXPECT_TRUE(Elsewhere([&] {
      signal(SIGXFSZ, SIG_IGN);
      const rlimit size{limit, limit};
      setrlimit(RLIMIT_FSIZE, &size);
      auto own = Open();
      int count = 0;
      while (own && Add(*own, count, 1, "child", std::string(limit / 1000, 'n'))) ++count;
      return write(reports[1], &count, sizeof count) == sizeof count && count < 5000;
    }));
    int count = 0;
    ASSERT_EQ(read(reports[0], &count, sizeof count), static_cast<ssize_t>(sizeof count));
    EXPECT_GT(count, 50);
    auto table = Open();
    ASSERT_TRUE(table);
    EXPECT_EQ(static_cast<int>(Ids(*table, "IDTAG").size()), count);
    EXPECT_TRUE(Add(*table, count, 1, "child", "more"));
    path_ += 'X';
  }
}

TEST_F(TableTest, PackingThatIsKilledLosesNothing) {
  std::mt19937 random(7);
  for (int round = 0; round < 40; ++round) {
    SCOPED_TRACE(round);
    auto table = Make();
    for (int id = 0; id < 60; ++id) {
      ASSERT_TRUE(Add(*table, id, 1, "x", "notes of " + std::to_string(id)));
      if (id % 2) table->SetDeleted(true);
    }
    table.reset();
    const pid_t child = Start([this] {
      auto own = Open();
      return own && own->Pack();
    });
    usleep(random() % 20000);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);

    table = Open();
    ASSERT_TRUE(table);
    int expected = 0;
    table->SelectTag(table->FindTag("IDTAG"));
    for (table->GoToFirst(); !table->IsAtEnd(); table->Skip(1), expected += 2) {
      ASSERT_EQ(Id(*table), expected);
      ASSERT_EQ(table->FindField("NOTES")->GetText(), "notes of " + std::to_string(expected));
    }
    ASSERT_EQ(expected, 60);
    table.reset();
    path_ += 'X';
  }
}

}  // namespace
}  // namespace tables
