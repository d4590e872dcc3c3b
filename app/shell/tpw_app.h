#pragma once

#include <memory>
#include <optional>

#include "app/shell/product_look.h"
#include "app/shell/screen_catalog.h"
#include "app/shell/screen_names.h"
#include "data/database/progress_reports.h"
#include "data/database/result_recorder.h"
#include "data/objects/session_dob.h"
#include "framework/media/sound/sound.h"
#include "maker/application/orb_app.h"

class SSobScreen;

// Commands of the menus, besides those of the layers below.
enum TPWCommand : uint16_t {
  kCmdScreenHelp = 810,
  kCmdPlayAndPractice = 900,
  kCmdRedo = 60102,
};

// The scores of a lesson, each in percent or words per minute; -1 is none.
struct SLessonScores {
  int16_t lastAccuracy = 0;  // of the last try of each line
  int16_t allAccuracy = 0;
  int16_t lastWpm = -1;  // there is no speed before mission 7
  int16_t allWpm = -1;
};

// The program itself: what it consists of, and what its screens share.
class STPWApp : public SOrbApp {
 public:
  explicit STPWApp(SScreenCatalog screens);
  ~STPWApp() override;
  static STPWApp& Get();

  // --- Where the student stands in the course
  // His progress and goals. Change them by `Set`, and call `SaveProgress` after a step forward.
  STeacherOptionsGameDob& GetProgress() { return GetOptions().gameOptions; }
  int16_t GetMission() { return GetProgress().currentMissionNumber; }
  int16_t GetLastMission();  // of his level
  // Whether he may go on to the next one: the lesson and all that is required are done.
  bool IsMissionComplete();
  // The course stays completed only while the last mission of his level is. Whoever was raised to
  // another level, or sent back, can complete it again.
  void CheckCourseReopened();
  bool IsSpeedGoalActive() { return GetMission() > 6; }
  SLessonScores ComputeLessonScores();  // of the lesson that the present game holds

  // Stores what came out of an activity, and his progress with it. Mark the activity as done first:
  // with the last one the course is completed. After a lesson, whose errors are taken from the
  // game, the game is ready for another one. False when the result couldn't be stored. Play and
  // Practice records nothing, successfully.
  bool RecordActivityResult(const SActivityResult& result);
  // Records the present mission as completed when he leaves it. One that ended the course is
  // recorded already.
  bool RecordMissionCompleted();
  // Records the course as completed when its last mission has become complete without another
  // result: the teacher asks for less now.
  bool RecordCourseCompleted();

  // --- Modes
  // Anybody may play without a name, and nothing is recorded.
  bool IsPlayAndPractice() const { return playAndPractice_; }
  void EnterPlayAndPractice();  // with goals and progress of its own
  void LeavePlayAndPractice() { playAndPractice_ = false; }
  // Which activity the screen "DICTWARP" runs: Radeduvez Orididu, or else Dare Zovez.
  bool IsDictation() const { return dictation_; }
  void SetDictation(bool on) { dictation_ = on; }
  // Ziv Adavevi is played within a lesson, which goes on afterwards.
  bool IsGameBreak() const { return gameBreak_; }
  void SetGameBreak(bool on) { gameBreak_ = on; }
  // The mission whose keys the screen "POWER_BOOSTER" drills.
  int GetPowerBoosterLesson() const { return powerBoosterLesson_; }
  void SetPowerBoosterLesson(int mission) { powerBoosterLesson_ = mission; }

  // The typing test of the student; made when it is first asked for, gone with the log-on page.
  SSessionDob& GetSession();
  void DropSession() { session_.reset(); }

  // --- Sounds
  SSound& GetThemeSound();
  bool IsThemeSoundPlaying() const { return theme_ && theme_->IsPlaying(); }
  // Makes the theme the sound of the page, unless it plays already or music is off.
  void PlayTheme(SSobScreen& screen);
  // The click of all buttons follows the option for sound effects.
  void UpdateClickSound();

  // Keeps the student from typing on while Caps Lock is on. Returns when it is off.
  void ShowCapsLockDialog();

  SProgressDatabase& GetDatabase() { return *database_; }
  ProgressReports& GetReports() { return *reports_; }

  // Brings the space after each sentence to what the teacher wants (one, or two), and takes away
  // the backslash that marks a point within a sentence. For every text that is to be typed.
  void ApplySpacesAfterPeriod(SString& text);

  void ShowScreenHelp();

  // --- As an application
  SProgramTexts GetProgramTexts() const override;
  void InitSettings() override;
  void BuildMenuBar() override;
  bool InitFolders() override;
  std::span<const SFontRecord> GetFontRecords() override;
  void RegisterScreens() override;
  bool Init() override;
  void OnRun() override;
  std::unique_ptr<SScreen> CreateScreen(SScreenContainer& host, const SString& name) override;
  SString GetFirstScreenName() override { return screen::kSplash; }
  SString GetGameScreenName() override { return screen::kMain; }
  void ShowAbout() override;
  bool ConfirmQuit() override;
  bool DoCommand(uint16_t command) override;
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  bool OnDataFolderChanged() override;

 protected:
  void ReleaseAll() override;

 private:
  void CopySupportLibrary();
  bool Record(const SActivityResult& result);
  bool MarkCourseCompleted();
  bool IsAtEndOfPrimary();
  SScreenId GetScreenId() const;  // of the present page
  bool IsAnySoundWanted();
  SScreenHelp GetHelp() const;

  const SScreenCatalog screens_;
  std::unique_ptr<SDatabaseHost> databaseBoxes_;
  std::unique_ptr<SProgressDatabase> database_;
  std::unique_ptr<ProgressReports> reports_;
  std::optional<SProductLook> look_;
  std::unique_ptr<SSessionDob> session_;
  std::unique_ptr<SSound> theme_;
  std::unique_ptr<SSound> click_;
  bool playAndPractice_ = false;
  bool dictation_ = false;
  bool gameBreak_ = false;
  int powerBoosterLesson_ = 1;
  bool capsLockDialogOpen_ = false;
};

// "FJ": the keys that a mission teaches.
SString GetMissionKeys(int mission);
// "1: FJ"
SString GetMissionLabel(int mission);
// "Mission #1: FJ"
SString GetMissionTitle(int mission);
