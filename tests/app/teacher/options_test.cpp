// The options that a teacher sets: for whom they hold, and the panels on which they stand.
#include <algorithm>

#include "app/teacher/selection_options.h"
#include "framework/foundation/dob_file.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/clock.h"
#include "maker/people/option_changes.h"
#include "maker/people/options_files.h"
#include "tests/app/printing/printed_pages.h"
#include "tests/app/story/played_program.h"
#include "tests/maker/people/people_fixture.h"

namespace {

using Change = std::function<void(STeacherOptionsDob&)>;

// Two classes: Ann and Ben in 3b, Cam in the other one.
class SelectionOptions : public People {
 protected:
  SelectionOptions() {
    host::SetClock(&clock_);
    EXPECT_TRUE(store_.AddClass("3b", &class3b_));
    EXPECT_TRUE(store_.AddStudent(class3b_, "Ann", "", &ann_));
    EXPECT_TRUE(store_.AddStudent(class3b_, "Ben", "", &ben_));
    cam_ = AddStudent("Cam");
  }
  ~SelectionOptions() override { host::SetClock(nullptr); }

  STeacherOptionsDob Load(const STOSelection& selection) {
    STeacherOptionsDob options;
    LoadSelectionOptions(store_, selection, options);
    return options;
  }
  bool Edit(const STOSelection& selection, const Change& change) {
    STeacherOptionsDob options = Load(selection);
    change(options);
    return SaveSelectionOptions(store_, selection, options);
  }

  // As the program keeps them while he works.
  void Work(const SLoginNameObj& classLogin, const SLoginNameObj& student, const Change& change) {
    STeacherOptionsDob options;
    ASSERT_TRUE(AccessTeacherOptionsFile(store_, &classLogin, &student, options));
    change(options);
    ASSERT_TRUE(SaveDobMerged(options, GetOptionsFilePath(store_, &classLogin, &student)));
  }
  STeacherOptionsDob InForce(const SLoginNameObj& classLogin, const SLoginNameObj& student) {
    STeacherOptionsDob options;
    EXPECT_TRUE(AccessTeacherOptionsFile(store_, &classLogin, &student, options));
    return options;
  }

  host::TestClock clock_;
  SLoginNameObj class3b_, ann_, ben_, cam_;
};

TEST_F(SelectionOptions, TheLatestChangeHolds) {
  const STOSelection levels[] = {{}, {{class3b_}, {}}, {{class3b_}, {ann_}}};
  int order[] = {0, 1, 2};
  do {
    // What the last one was that reached Ann, Ben and Cam.
    int ann = 0, ben = 0, cam = 0;
    for (const int level : order) {
      ann = level;
      if (level <= 1) ben = level;
      if (level == 0) cam = level;
      EXPECT_TRUE(Edit(levels[level], [&](STeacherOptionsDob& options) {
        options.Set(options.textSize, static_cast<int16_t>((options.textSize + 1) % 3));
        options.Set(options.textSize, static_cast<int16_t>(level));
      }));
    }
    SCOPED_TRACE(testing::Message() << order[0] << order[1] << order[2]);
    EXPECT_EQ(InForce(class3b_, ann_).textSize, ann);
    EXPECT_EQ(InForce(class3b_, ben_).textSize, ben);
    EXPECT_EQ(InForce(class_, cam_).textSize, cam);
  } while (std::ranges::next_permutation(order).found);
}

// A file of an earlier version holds the time of each change, by a clock that may have been wrong;
// a damaged one may hold anything.
TEST_F(SelectionOptions, NoStampIsTooLateForTheNextChange) {
  const SFileSpec files[] = {GetOptionsFilePath(store_, nullptr, nullptr),
                             GetOptionsFilePath(store_, &class3b_, nullptr),
                             GetOptionsFilePath(store_, &class3b_, &ann_)};
  const auto setSpeed = [](int16_t speed) {
    return [=](STeacherOptionsDob& options) { options.gameOptions.SetSpeedGoal(speed); };
  };
  int16_t speed = 20;
  for (const SFileSpec& odd : files) {
    for (const uint32_t stamp : {0xFFFFFFFD, 0xFFFFFFFE, 0xFFFFFFFF}) {
      STeacherOptionsDob options;
      setSpeed(speed++)(options);
      options.gameOptions.speed.changed = false;
      options.gameOptions.speed.stamp = SDateTime(stamp);
      ASSERT_TRUE(SaveDobToFile(options, SFileSpec(odd)));
      SCOPED_TRACE(testing::Message() << odd.GetPath().c_str() << " " << stamp);
      for (int i = 0; i < 3; ++i) {
        Work(class3b_, ann_, setSpeed(++speed));
        EXPECT_EQ(InForce(class3b_, ann_).gameOptions.speed, speed);
        for (const STOSelection& selection : {STOSelection{}, {{class3b_}, {}}}) {
          EXPECT_TRUE(Edit(selection, setSpeed(++speed)));
          EXPECT_EQ(InForce(class3b_, ann_).gameOptions.speed, speed);
          EXPECT_EQ(InForce(class3b_, ben_).gameOptions.speed, speed);
        }
      }
    }
  }
}

TEST_F(SelectionOptions, OnlyWhatWasChangedIsStored) {
  Work(class3b_, ann_, [](STeacherOptionsDob& options) {
    STeacherOptionsGameDob& progress = options.gameOptions;
    progress.Set(progress.currentMissionNumber, 7);
    progress.SetActivityDone(kLesson, 6, true);
    progress.Set(progress.allMissionsCompleted, true);
    progress.SetAccuracyGoal(91);
  });
  const STOSelection both{{class3b_}, {ann_, ben_}};
  EXPECT_TRUE(Edit({{class3b_}, {ben_}},
                   [](STeacherOptionsDob& options) { options.Set(options.spacesAfterPeriod, 2); }));

  // A class shows what its students disagree about, too.
  for (const STOSelection& selection : {both, STOSelection{{class3b_}, {}}, STOSelection()}) {
    const STeacherOptionsDob options = Load(selection);
    EXPECT_TRUE(options.spacesAfterPeriod.differs);
    EXPECT_TRUE(options.gameOptions.currentMissionNumber.differs);
    EXPECT_FALSE(options.textSize.differs);
    EXPECT_FALSE(options.IsDirty());
  }

  EXPECT_TRUE(Edit(both, [](STeacherOptionsDob& options) { options.Set(options.textSize, 0); }));
  EXPECT_TRUE(Edit({}, [](STeacherOptionsDob& options) {
    options.SetMissionActivity(kRodururu, 9, kActivityRequired);
  }));
  const STeacherOptionsDob ann = InForce(class3b_, ann_), ben = InForce(class3b_, ben_);
  for (const STeacherOptionsDob* options : {&ann, &ben}) {
    EXPECT_EQ(options->textSize, 0);
    EXPECT_EQ(options->GetMissionActivity(kRodururu, 9), kActivityRequired);
  }
  EXPECT_EQ(ann.spacesAfterPeriod, 1);
  EXPECT_EQ(ben.spacesAfterPeriod, 2);
  EXPECT_EQ(ann.gameOptions.currentMissionNumber, 7);
  EXPECT_EQ(ann.gameOptions.accuracy, 91);
  EXPECT_TRUE(ann.gameOptions.GetActivityDone(kLesson, 6));
  EXPECT_TRUE(ann.gameOptions.allMissionsCompleted);
  EXPECT_EQ(ben.gameOptions.currentMissionNumber, 1);
  EXPECT_FALSE(ben.gameOptions.GetActivityDone(kLesson, 6));

  // To confirm the value that is there already makes it everybody's.
  EXPECT_TRUE(Edit(both, [](STeacherOptionsDob& options) {
    options.Set(options.spacesAfterPeriod, options.spacesAfterPeriod.value);
  }));
  EXPECT_EQ(InForce(class3b_, ben_).spacesAfterPeriod, 1);
}

// Defaults that take the place of a lost file are no change.
TEST_F(SelectionOptions, OutliveALostFile) {
  EXPECT_TRUE(Edit({{class3b_}, {}}, [](STeacherOptionsDob& options) {
    options.SetMissionActivity(kRodururu, 4, kActivityOff);
  }));
  EXPECT_TRUE(GetOptionsFilePath(store_, nullptr, nullptr).Delete());
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(InForce(class3b_, ann_).GetMissionActivity(kRodururu, 4), kActivityOff);
  }
}

TEST_F(SelectionOptions, WhoGoesBackDoesItAgain) {
  const auto workUpTo = [](int16_t mission) {
    return [=](STeacherOptionsDob& options) {
      STeacherOptionsGameDob& progress = options.gameOptions;
      progress.Set(progress.currentMissionNumber, mission);
      for (int done = 1; done < mission; ++done) progress.SetActivityDone(kLesson, done, true);
    };
  };
  const auto countDone = [&](const SLoginNameObj& classLogin, const SLoginNameObj& student) {
    const STeacherOptionsDob options = InForce(classLogin, student);
    int count = 0;
    while (options.gameOptions.GetActivityDone(kLesson, count + 1)) ++count;
    return count;
  };
  const auto send = [](int16_t mission) {
    return [=](STeacherOptionsDob& options) {
      options.gameOptions.Set(options.gameOptions.currentMissionNumber, mission);
    };
  };
  Work(class3b_, ann_, workUpTo(9));
  Work(class3b_, ben_, workUpTo(3));
  Work(class_, cam_, workUpTo(9));

  EXPECT_TRUE(Edit({{class3b_}, {}}, send(5)));
  EXPECT_EQ(InForce(class3b_, ann_).gameOptions.currentMissionNumber, 5);
  EXPECT_EQ(InForce(class3b_, ben_).gameOptions.currentMissionNumber, 5);
  EXPECT_EQ(InForce(class_, cam_).gameOptions.currentMissionNumber, 9);
  EXPECT_EQ(countDone(class3b_, ann_), 4);
  EXPECT_EQ(countDone(class3b_, ben_), 2);
  EXPECT_EQ(countDone(class_, cam_), 8);

  EXPECT_TRUE(Edit({{class_}, {cam_}}, send(2)));
  EXPECT_EQ(countDone(class_, cam_), 1);

  // The primary course ends with mission 21.
  Work(class_, cam_, workUpTo(24));
  STeacherOptionsDob options = Load({});
  options.Set(options.vocabLevel, 0);
  EXPECT_EQ(CountMoved(store_, {}, options)->back.count, 1);
  EXPECT_EQ(CountMoved(store_, {}, options)->back.mission, 21);

  // So it does for who comes to a class of that level.
  EXPECT_TRUE(Edit({{class3b_}, {}},
                   [](STeacherOptionsDob& options) { options.Set(options.vocabLevel, 0); }));
  EXPECT_EQ(FindMissionMove(store_, class_, class3b_, cam_).to, 21);
  bool hasOptions = true;
  EXPECT_TRUE(MoveStudentWithOptions(store_, class_, class3b_, cam_, &hasOptions));
  EXPECT_EQ(countDone(class3b_, cam_), 20);
}

// The file can be read again as soon as the teacher has given up on it.
TEST_F(SelectionOptions, WhoseOwnCannotBeReadStaysWhereHeIs) {
  struct Dialogs : RecordingDialogs {
    bool Ask(SStoreQuestion question, const SString& text) override {
      held.Close();
      return RecordingDialogs::Ask(question, text);
    }
    host::File held;
  } dialogs;
  SUserStore store({}, &dialogs);
  store.SetDataFolder(folder_);
  Work(class3b_, ann_, [](STeacherOptionsDob& options) {
    options.gameOptions.Set(options.gameOptions.currentMissionNumber, 9);
  });
  ASSERT_EQ(dialogs.held.Open(GetOptionsFilePath(store, &class3b_, &ann_).GetPath(),
                              host::File::Mode::kWrite),
            host::FileError::kNone);
  bool hasOptions = true;
  EXPECT_FALSE(MoveStudentWithOptions(store, class3b_, class_, ann_, &hasOptions));
  ASSERT_EQ(dialogs.texts.size(), 2u);
  EXPECT_EQ(dialogs.texts[1].Find("Unable to move the student Ann."), 0);
  EXPECT_EQ(InForce(class3b_, ann_).gameOptions.currentMissionNumber, 9);
}

// What holds for him there, apart from his own, is what holds for the others there.
TEST_F(SelectionOptions, WhoMovesKeepsOnlyHisOwn) {
  EXPECT_TRUE(Edit({{class_}, {}}, [](STeacherOptionsDob& options) {
    options.gameOptions.SetAccuracyGoal(90);
    options.gameOptions.Set(options.gameOptions.currentMissionNumber, 2);
    options.SetMissionActivity(kDareZovez, 3, kActivityRequired);
  }));
  EXPECT_TRUE(Edit({{class3b_}, {}}, [](STeacherOptionsDob& options) {
    options.Set(options.studentsHavePassword, true);
    options.Set(options.spacesAfterPeriod, 2);
    options.SetMissionActivity(kDareZovez, 4, kActivityOff);
  }));
  EXPECT_TRUE(Edit({{class3b_}, {ann_}}, [](STeacherOptionsDob& options) {
    options.gameOptions.SetSpeedGoal(5);
    options.SetMissionActivity(kRodururu, 5, kActivityOff);
  }));
  for (const int16_t mission : {6, 7}) {
    Work(class3b_, ann_, [=](STeacherOptionsDob& options) {
      options.gameOptions.Set(options.gameOptions.currentMissionNumber, mission);
      options.gameOptions.SetActivityDone(kLesson, mission - 1, true);
    });
  }

  const auto move = [&](const SLoginNameObj& student) {
    bool hasOptions = true;
    EXPECT_TRUE(MoveStudentWithOptions(store_, class3b_, class_, student, &hasOptions));
    EXPECT_TRUE(hasOptions);
    return InForce(class_, student);
  };
  const STeacherOptionsDob ann = move(ann_), ben = move(ben_);
  for (const STeacherOptionsDob* options : {&ann, &ben}) {
    EXPECT_FALSE(options->studentsHavePassword);
    EXPECT_EQ(options->spacesAfterPeriod, 1);
    EXPECT_EQ(options->gameOptions.accuracy, 90);
    EXPECT_EQ(options->GetMissionActivity(kDareZovez, 3), kActivityRequired);
    EXPECT_EQ(options->GetMissionActivity(kDareZovez, 4), kActivityOptional);
  }
  EXPECT_EQ(ann.gameOptions.speed, 5);
  EXPECT_EQ(ann.GetMissionActivity(kRodururu, 5), kActivityOff);
  EXPECT_EQ(ann.gameOptions.currentMissionNumber, 7);
  EXPECT_TRUE(ann.gameOptions.GetActivityDone(kLesson, 5));
  EXPECT_TRUE(ann.gameOptions.GetActivityDone(kLesson, 6));
  EXPECT_EQ(ben.gameOptions.currentMissionNumber, 2);  // he hasn't begun

  EXPECT_TRUE(Edit({{class_}, {}},
                   [](STeacherOptionsDob& options) { options.Set(options.spacesAfterPeriod, 2); }));
  EXPECT_EQ(InForce(class_, ann_).spacesAfterPeriod, 2);
}

TEST_F(SelectionOptions, AFailureIsToldAndStopsNobodyElse) {
  const STOSelection both{{class3b_}, {ann_, ben_}};
  const auto shrink = [](STeacherOptionsDob& options) { options.Set(options.textSize, 0); };
  EXPECT_TRUE(Edit(both, [](STeacherOptionsDob& options) { options.Set(options.textSize, 1); }));
  {
    host::File held;
    const SFileSpec file = GetOptionsFilePath(store_, &class3b_, &ann_);
    ASSERT_EQ(held.Open(file.GetPath().c_str(), host::File::Mode::kWrite), host::FileError::kNone);
    EXPECT_FALSE(Edit(both, shrink));
  }
  EXPECT_EQ(InForce(class3b_, ann_).textSize, 1);
  EXPECT_EQ(InForce(class3b_, ben_).textSize, 0);
  EXPECT_TRUE(Edit(both, shrink));
  EXPECT_EQ(InForce(class3b_, ann_).textSize, 0);
}

TEST_F(SelectionOptions, OfTheOnlyClassHoldInTheEditionWithoutClasses) {
  SUserStore store(SStoreSettings::ForEdition(2));
  store.SetDataFolder(folder_);
  STeacherOptionsDob options;
  ASSERT_TRUE(LoadSelectionOptions(store, {{class_}, {}}, options));
  options.Set(options.textSize, 0);
  ASSERT_TRUE(SaveSelectionOptions(store, {{class_}, {}}, options));
  ASSERT_TRUE(AccessTeacherOptionsFile(store, &class_, &cam_, options));
  EXPECT_EQ(options.textSize, 0);
}

TEST_F(SelectionOptions, TakeTheLockOfEachWhoIsChosen) {
  SUserStore store(SStoreSettings::ForEdition(4));
  std::filesystem::create_directory(folder_ + "shared");
  store.SetDataFolder(folder_ + "shared");
  SLoginList classes(2), students(2);
  for (int i = 0; i < 2; ++i) ASSERT_TRUE(store.AddClass(i ? "3a" : "3b", &classes[i]));
  for (int i = 0; i < 2; ++i) {
    ASSERT_TRUE(store.AddStudent(classes[1], i ? "Ann" : "Ben", "", &students[i]));
  }
  const std::pair<STOSelection, const SLoginNameObj*> lastOfSeveral[] = {
      {{classes, {}}, nullptr}, {{{classes[1]}, students}, &students[1]}};
  for (const auto& [selection, student] : lastOfSeveral) {
    SSharedFileLock other(store, GetOptionsFilePath(store, &classes[1], student), "");
    STeacherOptionsDob options;
    ASSERT_TRUE(other.Acquire());
    EXPECT_FALSE(LoadSelectionOptions(store, selection, options));
    options.Set(options.spacesAfterPeriod, 2);
    options.MarkChanged(options.spacesAfterPeriod);
    EXPECT_FALSE(SaveSelectionOptions(store, selection, options));
    EXPECT_FALSE(GetOptionsFilePath(store, &classes[1], student).Exists());
    other.Release();
    EXPECT_TRUE(SaveSelectionOptions(store, selection, options));
    EXPECT_TRUE(LoadSelectionOptions(store, selection, options));
  }
}

// --- The panels

class OptionsPanels : public PlayedProgram {
 protected:
  // The first who comes chooses the password.
  static constexpr char kOpenDialog[] =
      "key Ctrl+T\nwait 200\ntype apple\nkey Tab\ntype apple\nkey Return\nwait 700\nkey Alt+O\n"
      "wait 200\n";
  static constexpr char kBack[] = "key Alt+B\nwait 200\n";
  static constexpr char kClose[] = "key Escape\nwait 200\n";  // from the first panel

  // Ann, who is in mission 7 and wants large texts, and Ben.
  void AddPeople() {
    SUserStore& store = App().GetStore();
    ASSERT_TRUE(store.AddClass("R&D 12", &class_));
    ASSERT_TRUE(store.AddStudent(class_, "Ann", "Lee", &ann_));
    ASSERT_TRUE(store.AddStudent(class_, "Ben", "Moor", &ben_));
    const STOSelection selection{{class_}, {ann_}};
    STeacherOptionsDob options;
    LoadSelectionOptions(store, selection, options);
    options.Set(options.textSize, 1);
    options.Set(options.gameOptions.currentMissionNumber, 7);
    options.Set(options.gameOptions.accuracy, 90);
    options.Set(options.soundEffects, false);
    options.SetMissionActivity(kJournal, 2, kActivityRequired);
    ASSERT_TRUE(SaveSelectionOptions(store, selection, options));
  }
  STeacherOptionsDob InForce(const SLoginNameObj& student) const {
    STeacherOptionsDob options;
    EXPECT_TRUE(AccessTeacherOptionsFile(App().GetStore(), &class_, &student, options));
    return options;
  }

  // Every label of the panel in front has room, and the panel ends above the dialog's lower edge.
  static void ExpectTextsFit() {
    constexpr int32_t kMark = 18;  // of a toggle, before its label
    const auto check = [](const auto* control, int32_t mark) {
      if (!control) return;
      const SString& text = control->GetLabel();
      const SRect& bounds = control->GetBounds();
      EXPECT_LE(mark + GetTextWidth(control->GetFontId(), text), bounds.GetWidth()) << text.c_str();
      EXPECT_LE(bounds.bottom, 426) << text.c_str();
    };
    const auto& window = dynamic_cast<SScreenContainer&>(*GetFrontWindow());
    const auto& dialog = dynamic_cast<SOrbTeacherOptionDlgScreen&>(*window.GetScreen());
    for (SSob* object : dialog.GetContainer()->Objects()) {
      check(dynamic_cast<SSobStdStaticText*>(object), 0);
      check(dynamic_cast<SSobStdCheckBox*>(object), kMark);
      check(dynamic_cast<SSobStdRadioBtn*>(object), kMark);
      check(dynamic_cast<SSobStdGroupBox*>(object), kMark);
    }
  }

  SLoginNameObj class_, ann_, ben_;
};

TEST_F(OptionsPanels, LeaveWhatWasNotTouched) {
  Run({kToLogin, Do([&] { AddPeople(); }), "wait 2000\n", kOpenDialog,
       "key Alt+C\nkey Down\nkey Down\nkey Space\nwait 200\npicture o_class.png\n",  //
       "key Alt+P\nwait 200\npicture o_mixed.png\n", kBack,                          //
       "key Alt+G\nwait 200\npicture o_mixed_goals.png\ntype 100\n", kBack,
       "picture o_range.png\nkey Return\nwait 200\ntype 98\n", kBack,  //
       "key Alt+M\nwait 200\nkey Right\nkey Space\nwait 100\npicture o_mixed_missions.png\n", kBack,
       "key Alt+S\nkey Down\nkey Space\nwait 200\npicture o_student.png\n",
       "key Alt+L\nwait 200\nkey Down\nwait 200\npicture o_advanced.png\n", kBack, Do([&] {
         const STeacherOptionsDob ann = InForce(ann_), ben = InForce(ben_);
         EXPECT_EQ(ann.textSize, 1);
         EXPECT_EQ(ben.textSize, 2);
         EXPECT_EQ(ann.gameOptions.currentMissionNumber, 7);
         EXPECT_EQ(ben.gameOptions.currentMissionNumber, 1);
         EXPECT_EQ(ann.gameOptions.accuracy, 98);
         EXPECT_EQ(ben.gameOptions.accuracy, 98);
         EXPECT_EQ(ben.GetMissionActivity(kRodururu, 1), kActivityOptional);
         EXPECT_EQ(ann.GetMissionActivity(kJournal, 2), kActivityRequired);
         EXPECT_EQ(ann.vocabLevel, 2);
         EXPECT_EQ(ben.vocabLevel, 1);
       })});
}

// Ben gets another name, then another class, and is deleted. Nobody else ever gets his goals.
TEST_F(OptionsPanels, HoldForWhoeverWasChosenWhateverBecomesOfHim) {
  const auto changeBen = [](const std::string& steps) {
    return kBack + ("key Alt+C\nwait 700\n" + steps) + "wait 700\nkey Escape\nwait 200\n";
  };
  const auto setGoal = [](int accuracy) {
    return "key Alt+O\nwait 200\nkey Alt+G\nwait 200\ntype " + std::to_string(accuracy) +
           "\nkey Return\nwait 200\n";
  };
  const auto expectGoals = [&](const SLoginNameObj& classOfBen, int ben) {
    return Do([&, classOfBen, ben] {
      STeacherOptionsDob options;
      EXPECT_TRUE(AccessTeacherOptionsFile(App().GetStore(), &classOfBen, &ben_, options));
      EXPECT_EQ(options.gameOptions.accuracy, ben);
      EXPECT_EQ(InForce(ann_).gameOptions.accuracy, 90);
    });
  };
  std::vector<std::string> script = {
      kToLogin,
      Do([&] { AddPeople(); }),
      "wait 2000\n",
      kOpenDialog,
      "key Alt+C\nkey Down\nkey Down\nkey Space\nwait 200\nkey Alt+S\nkey Down\nkey Down\n"
      "key Space\nwait 200\n",
      changeBen("type r\nwait 1000\nclick 330 148\nwait 200\nkey F2\nwait 700\ntype Benny\n"
                "key Return\n"),
      setGoal(55),
      Do([&] { EXPECT_EQ(InForce(ben_).gameOptions.accuracy, 55); }),
      Do([&] { EXPECT_EQ(InForce(ann_).gameOptions.accuracy, 90); }),
      changeBen("type r\nwait 1000\nclick 330 148\nwait 200\nkey Alt+V\nwait 700\nkey Down\n"
                "key Return\n"),
      setGoal(56),
      expectGoals(MakeDefaultClassLogin(), 56),
      changeBen("click 330 128\nwait 200\nkey Delete\nwait 700\nkey Alt+Y\n"),
      setGoal(57),
      "picture o_nobody.png\n",
      Do([&] {
        EXPECT_EQ(InForce(ann_).gameOptions.accuracy, 90);
        EXPECT_EQ(App().GetOptions().gameOptions.accuracy, 80);
      })};
  Run(script);
}

TEST_F(OptionsPanels, TheMissionsGoOnOneSheetAsTheyAreShown) {
  Run({kToLogin, Do([&] { Desktop().SetPaper(host::kA4Paper); }), kOpenDialog,
       "key Alt+M\nwait 200\nkey Space\nwait 100\nkey Alt+P\nopen Print\nkey Return\n"
       "answer Ok\nwait 200\n",
       Do([&] {
         ASSERT_THAT(CountPages(), testing::ElementsAre(1));
         EXPECT_THAT(ReadPdfText(Desktop().Printed()[0]),
                     testing::ContainsRegex("All classes.*1: FJ +Required.*25: "));
       })});
}

// Escape asks, and whoever doesn't want the changes has the old options; Return saves.
TEST_F(OptionsPanels, CanBeLeftAsTheyWere) {
  const auto expectGoals = [&](int accuracy, int mission) {
    return Do([=] {
      const STeacherOptionsGameDob& progress = App().GetOptions().gameOptions;
      EXPECT_EQ(progress.accuracy, accuracy);
      EXPECT_EQ(progress.currentMissionNumber, mission);
    });
  };
  const std::string change =
      "key Alt+G\nwait 200\ntype 66\nkey Tab\nkey Tab\nkey Space\nwait 200\n"
      "key Down\nkey Return\nwait 200\n";
  const std::string escape = "key Escape\nwait 200\n";
  Run({kToLogin,
       kOpenDialog,
       change,
       escape,
       "picture o_give_up.png\n",
       escape,  // stays
       escape,
       "key Alt+N\nwait 200\n",
       expectGoals(80, 1),  //
       change,
       escape,
       "key Return\nwait 200\n",
       expectGoals(66, 2),  //
       "key Alt+G\nwait 200\ntype 67\nkey Return\nwait 200\n",
       expectGoals(67, 2),
       "key Alt+G\nwait 200\n",
       escape,
       escape,
       escape,
       "open LOGIN\n"});
}

// A click opens the list while the first field keeps the focus, in which Return leaves the panel.
TEST_F(OptionsPanels, ReturnInTheOpenListChoosesTheMission) {
  Run({kToLogin, kOpenDialog, "key Alt+G\nwait 200\nclick 220 238\nwait 200\n",
       "key Down\nkey Down\nkey Return\nwait 200\n", kBack,
       Do([] { EXPECT_EQ(App().GetOptions().gameOptions.currentMissionNumber, 3); })});
}

TEST_F(OptionsPanels, AskBeforeAnybodyIsSentBackOrSeveralAhead) {
  const auto expectAnn = [&](int mission, int accuracy) {
    return Do([=, this] {
      const STeacherOptionsDob ann = InForce(ann_);
      EXPECT_EQ(ann.gameOptions.currentMissionNumber, mission);
      EXPECT_EQ(ann.gameOptions.accuracy, accuracy);
    });
  };
  const auto choose = [](const std::string& key) {
    return "key Space\nwait 200\nkey " + key + "\nkey Return\nwait 200\n";
  };
  const auto goals = [](const std::string& accuracy) {
    return "key Alt+G\nwait 200\nkey Home\nkey Shift+End\ntype " + accuracy +
           "\nkey Tab\nkey Tab\n";
  };
  Run({kToLogin,
       Do([&] { AddPeople(); }),
       "wait 2000\n",
       kOpenDialog,  //
       goals("70"),
       choose("Down"),
       choose("Up"),
       "picture o_as_they_are.png\n",
       kBack,
       expectAnn(7, 70),
       goals("71"),
       choose("Down"),
       kBack,
       "picture o_send_back.png\nkey Return\nwait 200\n",
       expectAnn(7, 71),  //
       goals("72"),
       choose("Down"),
       kBack,
       "key Alt+Y\nwait 200\n",
       expectAnn(1, 72),  // and ahead, with Ben
       goals("73"),
       choose("Down"),
       kBack,
       "picture o_move_ahead.png\nkey Return\nwait 200\n",
       expectAnn(1, 73),
       goals("74"),
       choose("Down"),
       kBack,
       "key Alt+Y\nwait 200\n",
       expectAnn(2, 74)});
}

// One answer is for all of them.
TEST_F(OptionsPanels, AskOnceAboutThoseWhoGoBackAndAhead) {
  Run({kToLogin, Do([&] {
         AddPeople();
         ASSERT_TRUE(App().GetStore().AddStudent(class_, "Cam", ""));
       }),
       "wait 2000\n", kOpenDialog,
       "key Alt+G\nwait 200\nkey Tab\nkey Tab\nkey Space\nwait 200\nkey Down\nkey Down\nkey "
       "Down\nkey Return\nwait 200\n",
       kBack, "picture o_back_and_ahead.png\nkey Alt+Y\nwait 200\n", Do([&] {
         EXPECT_EQ(InForce(ann_).gameOptions.currentMissionNumber, 3);
         EXPECT_EQ(InForce(ben_).gameOptions.currentMissionNumber, 3);
       })});
}

TEST_F(OptionsPanels, TellWhenTheyCannotBeSaved) {
  host::File held;
  Run({kToLogin, kOpenDialog, "key Alt+P\nwait 200\nclick 360 164\nwait 100\n", Do([&] {
         const SFileSpec file = GetOptionsFilePath(App().GetStore(), nullptr, nullptr);
         ASSERT_EQ(held.Open(file.GetPath().c_str(), host::File::Mode::kWrite),
                   host::FileError::kNone);
       }),
       kBack, "picture o_not_saved.png\n", Do([&] { held.Close(); }),
       "open SMSGBOX\nkey Return\nwait 200\n", kBack, kBack,
       Do([&] { EXPECT_EQ(App().GetOptions().textSize, 1); })});
}

// By the pointer: the name of an activity changes it in all missions, a cell in one.
TEST_F(OptionsPanels, HoldForWhoeverLogsOnNext) {
  const auto getRequired = [](int activity) {
    int count = 0;
    for (int mission = 1; mission <= kMissionCount; ++mission) {
      count += App().GetOptions().GetMissionActivity(activity, mission) == kActivityRequired;
    }
    return count;
  };
  Run({kToLogin, kOpenDialog,  //
       "key Alt+M\nwait 200\nclick 413 133\nwait 100\nclick 185 163\nwait 100\n", kBack,
       "key Alt+P\nwait 200\nclick 360 164\nwait 100\n", kBack,
       "key Alt+G\nwait 200\npress 300 238\nwait 700\nmove 220 94\nwait 100\n",
       "picture o_popup.png\ndrop 220 94\nwait 100\n", kBack, kBack, kClose, kLogOnAnn, Do([&] {
         EXPECT_EQ(getRequired(kDareZovez), kMissionCount);
         EXPECT_EQ(getRequired(kJournal), 1);
         EXPECT_EQ(App().GetMission(), 2);
         EXPECT_EQ(App().GetOptions().textSize, 1);
       })});
  Run({kToLogin, "key Ctrl+T\nwait 200\ntype apple\nkey Return\nwait 700\nkey Alt+O\nwait 200\n",
       "key Alt+M\nwait 200\nkey Alt+F\nwait 100\n", kBack, kBack, kClose, Do([&] {
         EXPECT_TRUE(App().GetOptions().missions == STeacherOptionsDob().missions);
         EXPECT_EQ(App().GetOptions().textSize, 1);
       })});
}

TEST_F(OptionsPanels, TurnSticksOnAndOff) {
  const auto toggle = [&](bool isCentral) {
    return "key Alt+L\nwait 200\nclick 400 278\nwait 100\n" + std::string(kBack) +
           Do([=] { EXPECT_EQ(App().GetOptions().centralFileLocation, isCentral); });
  };
  Run({kToLogin, kOpenDialog, kBack, toggle(false), toggle(true)});
}

TEST_F(OptionsPanels, ShowAllTheirTexts) {
  const auto show = [&](const char* key, const char* picture) {
    return SString().Format("key %s\nwait 200\npicture %s.png\n", key, picture).c_str() +
           Do(ExpectTextsFit);
  };
  Run({kToLogin, kOpenDialog, show("Alt+C", "o_whom"),  //
       show("Alt+G", "o_goals"), kBack, show("Alt+M", "o_missions"), kBack,
       show("Alt+L", "o_lessons"), kBack, show("Alt+A", "o_activities"), kBack,
       show("Alt+P", "o_program"), kBack, kBack, show("Alt+L", "o_names"), kBack});
}

}  // namespace
