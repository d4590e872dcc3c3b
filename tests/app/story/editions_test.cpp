// The editions that aren't delivered from here: one line of the settings makes the program any of
// them.
#include <sys/socket.h>

#include "app/reports/results_table.h"
#include "app/shell/box_controls.h"
#include "framework/foundation/dob_file.h"
#include "maker/people/options_files.h"
#include "maker/people/password_store.h"
#include "maker/people/shared_file_lock.h"
#include "maker/people/store_names.h"
#include "tests/app/reports/report_fixture.h"

namespace {

class EditionApp : public STPWApp {
 public:
  explicit EditionApp(int edition) : STPWApp(GetScreenTable()), edition_(edition) {}
  void InitSettings() override {
    STPWApp::InitSettings();
    settings_.store = SStoreSettings::ForEdition(edition_);
  }

 private:
  const int edition_;
};

// A second process, which goes through the same test as the first one. They take turns, for their
// clocks jump: who really had to wait for the other would give up at once.
class TwoComputers {
 public:
  // Both return from here, the second one at its first turn.
  TwoComputers() {
    int ends[2];
    EXPECT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    std::fflush(nullptr);
    second_ = fork();
    EXPECT_GE(second_, 0);
    line_ = ends[IsSecond() ? 1 : 0];
    close(ends[IsSecond() ? 0 : 1]);
    if (IsSecond()) AwaitTurn();
  }

  // Only the first one returns from here.
  ~TwoComputers() {
    close(line_);
    if (IsSecond()) {
      std::fflush(nullptr);
      _exit(testing::Test::HasFailure() ? 1 : 0);
    }
    int status = -1;
    waitpid(second_, &status, 0);
    EXPECT_EQ(status, 0) << "on the second computer";
  }

  bool IsSecond() const { return second_ == 0; }

  // Lets the other one go on until he does the same, or ends.
  void TakeTurns() {
    if (send(line_, "x", 1, MSG_NOSIGNAL) == 1) AwaitTurn();
  }

 private:
  void AwaitTurn() {
    char turn;
    while (read(line_, &turn, 1) < 0 && errno == EINTR) continue;
  }

  pid_t second_;
  int line_;
};

// The classes are Owls and Wrens, where there are classes. In the network editions they are those
// of Ms Reed, who is listed between Mr Abel and the default teacher.
class EditionsTest : public ReportProgram, public testing::WithParamInterface<int> {
 protected:
  static constexpr char kOpenDialog[] =
      "key Ctrl+T\nopen SMSGBOX\ntype apple\nkey Return\nopen TEACHER_DLG\nwait 200\n";

  EditionsTest() {
    makeApp_ = [] { return std::make_unique<EditionApp>(GetParam()); };
    Run({kToLogin, Do([this] { FoundSchool(App().GetStore()); })});
  }

  void FoundSchool(SUserStore& store) {
    ASSERT_TRUE(SPasswordStore::ForTeacher(store).Save("apple"));
    if (edition_.HasTeachers()) {
      SLoginNameObj teacher;
      for (const char* name : {"Mr Abel", "Ms Reed"}) ASSERT_TRUE(store.AddTeacher(name, &teacher));
      store.SetCurrentTeacher(&teacher);
    }
    if (!edition_.HasClasses()) return;
    for (const char* name : {"Owls", "Wrens"}) ASSERT_TRUE(store.AddClass(name));
    ASSERT_TRUE(store.DeleteClass(MakeDefaultClassLogin(), nullptr));
  }

  // By the keyboard alone, as a new student of the first class.
  std::string LogOn(const std::string& name) {
    std::string steps;
    if (edition_.HasTeachers()) steps += "key Up\nwait 100\nkey Tab\n";
    if (edition_.HasClasses()) steps += "key Down\nwait 100\nkey Tab\n";
    return steps + "type " + name + "\nkey Tab\ntype Lee\nwait 100\n" + Picture("login") +
           "key Return\n" + host::kYesIfNew + "open MAIN\n";
  }

  // The dialog is open, and the student is in the first class.
  std::string RenameAndMove(const std::string& name, const std::string& newName) {
    const std::string find = "click 330 350\nwait 1000\ntype " + name + "\nwait 1000\n";
    const std::string back = "key Return\nopen TEACHER_DLG\nwait 200\n";
    std::string steps = "key Alt+C\nwait 200\n" + find + "key F2\nopen SMSGBOX\nwait 200\ntype " +
                        newName + "\n" + back;
    if (edition_.HasClasses()) steps += "key Alt+V\nopen SMSGBOX\nwait 200\nkey Down\n" + back;
    return steps + Picture("roster") + "key Escape\nwait 200\n";
  }

  static std::string Picture(const std::string& name) {
    return "picture edition" + std::to_string(GetParam()) + "_" + name + ".png\n";
  }

  // As "Ann Lee 1: FJ".
  static std::vector<std::string> ReadLessonReport() {
    std::vector<std::string> lines;
    auto* table = FindShown<SProgressResultsTable>();
    for (int row = 1; table && !table->GetCellText({0, row}).IsEmpty(); ++row) {
      lines.push_back((table->GetCellText({0, row}) + " " + table->GetCellText({1, row})).c_str());
    }
    return lines;
  }

  const SStoreSettings edition_ = SStoreSettings::ForEdition(GetParam());
};

// In the network editions Bob does on a second computer what Ann does on the first.
TEST_P(EditionsTest, AResultFollowsItsStudentIntoTheReport) {
  std::optional<TwoComputers> computers;
  if (edition_.IsShared()) computers.emplace();
  const bool isFirst = !computers || !computers->IsSecond();
  const std::string name = isFirst ? "Ann" : "Bob", newName = isFirst ? "Anna" : "Bobby";
  std::vector<std::string> expected = {"Anna Lee 1: FJ"};
  if (computers) expected.push_back("Bobby Lee 1: FJ");
  const std::string turn = Do([&] {
    if (computers) computers->TakeTurns();
  });
  // Bob is logged on meanwhile, and records his result under the old name of the class.
  const std::string renameClass =
      "key Alt+C\nwait 200\nkey F2\nopen SMSGBOX\nwait 200\n"
      "type Barn Owls\nkey Return\nopen TEACHER_DLG\nwait 200\nkey Escape\nwait 200\n";
  const std::string lesson =
      PlayUntil([] { return App().GetProgress().GetActivityDone(kLesson, 1); }) +
      PlayUntil([] { return GetPage() == "MAIN"; }) +
      "wait 200\nkey Escape\nopen LOGIN\nwait 200\n";
  const std::string fromOwlsToWrens =
      Do([] { EXPECT_THAT(ReadLessonReport(), testing::IsEmpty()); }) +
      "click 150 128\nwait 200\nkey Down\nkey Return\nwait 700\n";
  Run({
      "pace 150\n",
      kToLogin,
      turn,
      LogOn(name),
      Do([&] {
        if (edition_.HasTeachers()) {
          EXPECT_EQ(App().GetStore().GetCurrentTeacher()->GetDisplayName(), "Ms Reed");
        }
      }),
      turn,
      lesson,
      kOpenDialog,
      isFirst && edition_.HasClasses() ? renameClass : "",
      turn,
      RenameAndMove(name, newName),
      turn,
      "key Alt+P\nwait 200\nkey Alt+L\nwait 700\n",
      edition_.HasClasses() ? fromOwlsToWrens : "",
      Picture("report"),
      Do([&] { EXPECT_THAT(ReadLessonReport(), testing::UnorderedElementsAreArray(expected)); }),
      turn,
  });
}

INSTANTIATE_TEST_SUITE_P(All, EditionsTest, testing::Values(1, 2, 3, 4),
                         testing::PrintToStringParamName());

class NetworkEditionTest : public EditionsTest {};

// Whoever was chosen with one teacher isn't logged on with another.
TEST_P(NetworkEditionTest, AChosenNameGoesWithItsTeacher) {
  Run({
      kToLogin,
      Picture("first"),
      LogOn("Ann"),
      "wait 200\nkey Escape\nopen LOGIN\nwait 200\n",
      "click 200 75\nwait 100\nclick 400 75\nwait 100\n",
      "click 40 75\nwait 100\nkey Up\nwait 100\nkey Down\nwait 100\n",
      Do([] { EXPECT_TRUE(App().GetStore().GetCurrentTeacher()); }),
      "key Return\nopen SMSGBOX\nwait 700\nkey Return\nopen LOGIN\n",
      Do([] { EXPECT_FALSE(App().HasStudentName()); }),
  });
}

// Or she couldn't log on at any other computer.
TEST_P(NetworkEditionTest, WhoeverHasNoPasswordLeavesTheStudentFree) {
  Run({
      kToLogin,
      "key Up\nwait 100\nkey Tab\nkey Down\nwait 100\n",
      Do([] {
        STeacherOptionsDob options;
        options.Set(options.studentsHavePassword, true);
        EXPECT_TRUE(SaveDobMerged(options, GetOptionsFilePath(App().GetStore(), nullptr, nullptr)));
      }),
      "key Tab\ntype Ann\nkey Tab\ntype Lee\nkey Return\n",
      host::kYesIfNew,
      "open SMSGBOX\n" + Picture("password") + "key Escape\nopen LOGIN\nwait 200\n",
      Do([] {
        SUserStore& store = App().GetStore();
        const SLoginBlock& login = App().GetLogin();
        EXPECT_EQ(login.studentLogin.firstName, "Ann");
        const SFileSpec folder = store.GetUserFolder(&login.classLogin, &login.studentLogin);
        EXPECT_FALSE(SSharedFileLock(store, folder, store::kIndexFile).IsHeld());
      }),
  });
}

// A panel doesn't open without its options, and stores nothing without the lock.
TEST_P(NetworkEditionTest, OptionsWaitForAnotherTeacher) {
  host::File held;
  const auto hold = [&] {
    const SString path = App().GetStore().GetClassesFolder().GetPath() + "options.lok";
    std::ofstream{path.c_str()};
    ASSERT_EQ(held.Open(path, host::File::Mode::kWrite), host::FileError::kNone);
  };
  const std::string release = Do([&] { held.Close(); });
  const std::string giveUp = "wait 40000\n" + Picture("time_out") + "key Escape\nwait 200\n";
  const auto expectGoal = [&](bool isSaved) {
    return Do([isSaved] {
      STeacherOptionsDob options;
      ASSERT_TRUE(AccessTeacherOptionsFile(App().GetStore(), nullptr, nullptr, options));
      EXPECT_EQ(options.gameOptions.accuracy == 66, isSaved);
    });
  };
  Run({
      kToLogin,
      kOpenDialog,
      "key Alt+O\nwait 200\n",
      Do(hold),
      "key Alt+G\nwait 8000\n" + Picture("wait"),
      giveUp,
      "open TEACHER_DLG\n",
      Do([] { EXPECT_FALSE(FindShown<SBoxEditText>()); }),
      release,
      "key Alt+G\nwait 200\ntype 66\n",
      Do(hold),
      "key Return\n",
      giveUp,
      "open SMSGBOX\n" + Picture("not_saved"),
      expectGoal(false),
      release,
      "key Alt+Y\nopen TEACHER_DLG\nwait 200\n",
      expectGoal(true),
  });
}

INSTANTIATE_TEST_SUITE_P(All, NetworkEditionTest, testing::Values(4),
                         testing::PrintToStringParamName());

}  // namespace
