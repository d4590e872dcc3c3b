// Whatever a child or a teacher does, the program neither crashes nor hangs, and can be left.
//
// A round is some days at a new school, with one seed. By hand, through the environment:
//   MONKEY_SEED=N     is added to the seeds of all rounds
//   MONKEY_INPUTS=N   how many inputs each of the tests makes
//   MONKEY_SCRIPT=F   plays the script that a failure has printed, instead
#include "tests/app/story/monkey.h"

#include <sys/time.h>

#include "data/database/result_recorder.h"
#include "framework/foundation/dob_file.h"
#include "maker/people/options_files.h"
#include "maker/people/password_store.h"
#include "tests/app/story/played_program.h"
#include "tests/support/confinement.h"

namespace {

constexpr int kInputsOfTest = 4000;
constexpr int kInputsOfRound = 2000;
constexpr int kTriesToLeave = 300;
constexpr int kHangSeconds = 20;  // of processor time, for one move
constexpr char kNextDay[] = "# the next day\n";

int GetSetting(const char* name, int otherwise) {
  const char* const value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

// Ends the process unless it is called again in time. A busy machine doesn't count against it.
void ArmWatchdog() {
  const itimerval limit{.it_value = {.tv_sec = kHangSeconds}};
  setitimer(ITIMER_PROF, &limit, nullptr);
  alarm(10 * kHangSeconds);
}

// --- The school

constexpr const char* kSchoolClasses[] = {"Room 5", "Room 6", "R&D"};
constexpr const char* kSchoolChildren[][2] = {
    {"Ann", "Lee"}, {"Bob", "Ray"}, {"Cleo", "Day"}, {"Dan", "Fox"}};
constexpr int kResultsOfChild = 3;

// Everybody is somewhere else in the course, and has other options.
void SetUpChild(const SLoginNameObj& room, const SLoginNameObj& child, int16_t number) {
  STeacherOptionsDob options;
  const int16_t mission = 1 + number * 7 % 21;
  options.gameOptions.Set(options.gameOptions.currentMissionNumber, mission);
  options.gameOptions.SetActivityDone(kLesson, mission, number % 3 != 0);
  options.Set(options.vocabLevel, number % 3);
  options.Set(options.dareZovezView, number / 2 % 3);
  options.Set(options.allowCorrectionDuringTestWarp, number % 2 == 0);
  options.Set(options.gamebreakInterval, 1 + number % 4);
  options.Set(options.numberErrorsPowerBooster, 2 + number);
  for (const SActivity activity :
       {kRodururu, kZidoviduziDadeva, kDareZovez, kRadeduvezOrididu, kZivAdavevi}) {
    options.SetMissionActivity(activity, mission, kActivityOptional);
  }
  STPWApp& app = STPWApp::Get();
  ASSERT_TRUE(SaveDobToFile(options, GetOptionsFilePath(app.GetStore(), &room, &child)));

  const SDErrorDob errors;
  for (int16_t i = 1; i <= kResultsOfChild; ++i) {
    ASSERT_TRUE(ResultRecorder(app.GetDatabase())
                    .RecordActivityResult(room, child, {kLesson, i, 20, 90}, &errors));
  }
}

void SetUpSchool() {
  SUserStore& store = STPWApp::Get().GetStore();
  ASSERT_TRUE(SPasswordStore::ForTeacher(store).Save(Monkey::kPassword));
  int16_t number = 0;
  for (const char* const name : kSchoolClasses) {
    SLoginNameObj room, child;
    ASSERT_TRUE(store.AddClass(name, &room));
    for (const auto& [first, last] : kSchoolChildren) {
      ASSERT_TRUE(store.AddStudent(room, first, last, &child));
      SetUpChild(room, child, number++);
    }
  }
}

// As in a big school. It takes a while to set up, so only long runs have it.
void BringCrowd() {
  SUserStore& store = STPWApp::Get().GetStore();
  SLoginNameObj room;
  ASSERT_TRUE(store.AddClass("All", &room));
  for (int i = 0; i < 300; ++i) {
    ASSERT_TRUE(store.AddStudent(room, "Kid" + std::to_string(i), "Lee"));
  }
}

void LetStudentsSaveTheirGames() {
  STPWApp& app = STPWApp::Get();
  app.GetOptions().Set(app.GetOptions().autoGameSaving, false);
  ASSERT_TRUE(
      SaveDobMerged(app.GetOptions(), GetOptionsFilePath(app.GetStore(), nullptr, nullptr)));
}

class MonkeyTest : public PlayedProgram, public testing::WithParamInterface<int> {
 protected:
  MonkeyTest() {
    for (const char* const name : {"HOME", "TMPDIR"}) setenv(name, folder_.c_str(), 1);
  }

  void PlayRounds(Monkey::Role role) {
    if (const char* const file = std::getenv("MONKEY_SCRIPT")) {
      const auto script = host::LoadFile(file);
      ASSERT_TRUE(script);
      ClearSchool();
      EXPECT_TRUE(ReplayDays(*script));
      return;
    }
    uint32_t seed = GetParam() + GetSetting("MONKEY_SEED", 0);
    for (int left = GetSetting("MONKEY_INPUTS", kInputsOfTest); left > 0; left -= kInputsOfRound) {
      if (!PlayRound(role, seed++)) return;
    }
  }

 private:
  void ClearSchool() {
    for (const auto& entry : std::filesystem::directory_iterator(folder_)) {
      if (!entry.is_symlink()) std::filesystem::remove_all(entry);
    }
    // The folder lies so deep that the dialogs for files seldom show what differs from computer to
    // computer.
    const std::string documents = "home/of/the/children/";
    Put(documents + "letter.txt", "");
    Put("config/user-dirs.dirs", "XDG_DOCUMENTS_DIR=\"" + folder_ + documents + "\"\n");
  }

  // False when the program failed; the script that led there is printed.
  bool PlayRound(Monkey::Role role, uint32_t seed) {
    ClearSchool();
    Put("script", std::string("check school\n") + (seed % 3 == 0 ? "check asking\n" : "") +
                      (role == Monkey::Role::kTeacher && seed % 5 == 2 ? "check crowd\n" : ""));
    bool isSound = Replay(Get("script"), 0);
    int day = 1;
    for (int left = kInputsOfRound; isSound && left > 0; ++day) {
      Put("script", Get("script") + kNextDay);
      isSound = InProcess(day, [&] { PlayDay(role, seed * 1000 + day, left); });
      left -= std::max(1, std::atoi(Get("inputs").c_str()));
    }
    if (isSound && role == Monkey::Role::kChild) {
      Put("script", Get("script") + kNextDay + "check results\n");
      isSound = Replay("check results", day);
    }
    if (!isSound) {
      ADD_FAILURE() << "Seed " << seed << " failed. To see it again, name a file with this script "
                    << "in MONKEY_SCRIPT:\n# begin\n"
                    << Get("script") << "# end";
    }
    return isSound;
  }

  bool ReplayDays(std::string script) {
    for (int day = 0;; ++day) {
      const size_t end = script.find(kNextDay);
      if (!Replay(script.substr(0, end), day)) return false;
      if (end == std::string::npos) return true;
      script.erase(0, end + std::size(kNextDay) - 1);
    }
  }

  // The program runs in a process of its own, which can change nothing outside the test's folder.
  bool InProcess(int day, const std::function<void()>& prepare) {
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
      if (!ConfineWritingTo(folder_)) _exit(1);
      ArmWatchdog();
      host::ScriptedDesktop desktop;
      desktop.SetDay(day);
      desktop.OnCheck("school", SetUpSchool);
      desktop.OnCheck("crowd", BringCrowd);
      desktop.OnCheck("asking", LetStudentsSaveTheirGames);
      desktop.OnCheck("results", ExpectAllResults);
      prepare();
      RunProgram();
      std::exit(HasFailure());
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_FALSE(WIFSIGNALED(status)) << strsignal(WTERMSIG(status));
    return status == 0;
  }

  static host::ScriptedDesktop& Script() {
    return static_cast<host::ScriptedDesktop&>(host::Desktop::Current());
  }

  bool Replay(const std::string& script, int day) {
    return InProcess(day, [&] { Script().Append(script); });
  }

  // Until he has quit by accident or made his inputs. Then he leaves, or the computer is shut down.
  void PlayDay(Monkey::Role role, uint32_t seed, int inputs) {
    Script().OnCheck("move", [=, this, monkey = Monkey(role, seed), tries = 0]() mutable {
      ArmWatchdog();
      const bool isDone = monkey.GetInputs() >= inputs;
      if (isDone && seed % 2 == 0) return;
      ASSERT_LT(tries, kTriesToLeave) << "trapped in " << host::Place::InFront();
      tries += isDone;
      const std::string steps = isDone ? monkey.TryToLeave() : monkey.Play();
      // Thinking is a step too, and takes its time.
      std::ofstream(folder_ + "script", std::ios::app) << "wait 0\n" << steps;
      Put("inputs", std::to_string(monkey.GetInputs()));
      Script().Append(steps + "check move");
    });
    Script().Append("check move");
  }

  static void ExpectAllResults() {
    EXPECT_GE(GetResults().size(),
              std::size(kSchoolClasses) * std::size(kSchoolChildren) * kResultsOfChild);
  }
};

TEST_P(MonkeyTest, BreaksNothingAsAChild) { PlayRounds(Monkey::Role::kChild); }
TEST_P(MonkeyTest, BreaksNothingAsATeacher) { PlayRounds(Monkey::Role::kTeacher); }
INSTANTIATE_TEST_SUITE_P(FromSeed, MonkeyTest, testing::Values(0, 100'000));

}  // namespace
