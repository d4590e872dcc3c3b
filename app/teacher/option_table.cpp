#include "app/teacher/option_table.h"

#include <algorithm>
#include <iterator>

#include "app/shell/texts.h"
#include "app/teacher/panel_ids.h"
#include "app/teacher/texts.h"
#include "data/database/texts.h"

namespace {

using Dob = STeacherOptionsDob;
using Maker = SOrbTeacherOptionsDob;
using Progress = STeacherOptionsGameDob;
using enum SOptionGroup::Column;

SOptionLine Switch(STextId text, const SOptionAccess& option, int on = 1) {
  return {SOptionLine::kSwitch, text, option, on};
}
SOptionLine Choice(STextId text, const SOptionAccess& option, int value) {
  return {SOptionLine::kChoice, text, option, value};
}
SOptionLine Number(STextId text, const SOptionAccess& option, int lowest, int highest) {
  return {SOptionLine::kNumber, text, option, lowest, highest};
}
SOptionLine Mission(STextId text, const SOptionAccess& option) {
  return {SOptionLine::kMission, text, option};
}
SOptionLine Note(STextId text) { return {SOptionLine::kNote, text}; }
SOptionLine Sub(SOptionLine line) {
  line.isSub = true;
  return line;
}

// One option a line.
// clang-format off
const SOptionPage kPages[] = {
    {kNamesPanel, text::kLoggingOnButton, true, {
        {kLeft, text::kDisplayStudentNames, {
            Choice(text::kOneNameOnly, kOption<&Maker::separateLastName>, 0),
            Choice(text::kBothNames, kOption<&Maker::separateLastName>, 1),
            Sub(Choice(text::kNameFirstLast, kOption<&Maker::displayFirstLastName>, 1)),
            Sub(Choice(text::kNameLastFirst, kOption<&Maker::displayFirstLastName>, 0)),
        }},
        {kRight, text::kSavingProgress, {
            Choice(text::kSaveAutomatically, kOption<&Maker::autoGameSaving>, 1),
            Choice(text::kAskTheStudent, kOption<&Maker::autoGameSaving>, 0),
            Sub(Switch(text::kStudentsChooseFolder, kOption<&Maker::useSystemIODialogs>)),
        }},
        {kRight, text::kNotebookFilesAndGames, {
            Number(text::kFilesAtMost, kOption<&Maker::maxGameFiles>, 1, 99),
            Switch(text::kOpenLatestFile, kOption<&Maker::autoOpenStudFile>),
            Switch(text::kFilesOnUsbSticks, kOption<&Maker::centralFileLocation>, 0),
        }},
        {kBoth, text::kLoginScreen, {
            Switch(text::kStudentsAddOwnNames, kOption<&Maker::studAddOwnName>),
            Switch(text::kOfferPlayAndPractice, kOption<&Dob::allowPlayandPracticeMode>),
        }},
        {kBoth, text::kKeyboard, {
            Switch(text::kDisplayShortcuts, kOption<&Maker::keyboardShortcut>),
        }},
    }},

    {kProgramOptionsPanel, text::kProgramOptions, false, {
        {kLeft, text::kSounds, {
            Switch(text::kPlaySounds, kOption<&Maker::soundOn>, 2),
            Sub(Switch(text::kBackgroundMusic, kOption<&Dob::backgroundMusic>)),
            Sub(Switch(text::kSoundEffects, kOption<&Dob::soundEffects>)),
            Sub(Switch(text::kGuideSpeaks, kOption<&Dob::fatherTimeNarration>)),
            Sub(Switch(text::kSpokenInstructions, kOption<&Dob::instructionalDirections>)),
            Sub(Switch(text::kNamesOfTypedKeys, kOption<&Dob::keyVoiceOver>)),
            Sub(Switch(text::kSoundsWhenPointing, kOption<&Dob::rolloverButtons>)),
        }},
        {kLeft, text::kWhatStudentsMayDo, {
            Switch(text::kAllowPasswords, kOption<&Maker::studentsHavePassword>),
            Switch(text::kStudentsCanPrint, kOption<&Dob::allowPrinting>),
        }},
        {kRight, text::kSizeOfTypingTexts, {
            Choice(text::kSmallTexts, kOption<&Dob::textSize>, 0),
            Choice(text::kLargeTexts, kOption<&Dob::textSize>, 1),
            Choice(text::kLargeThenSmallTexts, kOption<&Dob::textSize>, 2),
        }},
        {kRight, text::kAfterEachSentence, {
            Choice(text::kOneSpace, kOption<&Dob::spacesAfterPeriod>, 1),
            Choice(text::kTwoSpaces, kOption<&Dob::spacesAfterPeriod>, 2),
        }},
    }},

    {kLessonOptionsPanel, text::kLessonOptions, false, {
        {kLeft, text::kVocabularyLevel, {
            Choice(text::kLevelNames[0], kOption<&Dob::vocabLevel>, 0),
            Choice(text::kLevelNames[1], kOption<&Dob::vocabLevel>, 1),
            Choice(text::kLevelNames[2], kOption<&Dob::vocabLevel>, 2),
        }},
        {kLeft, text::kTypeSixWith, {
            Choice(text::kWithLeftHand, kOption<&Dob::teach6Key>, 0),
            Choice(text::kWithRightHand, kOption<&Dob::teach6Key>, 1),
        }},
        {kLeft, text::kExercises, {
            Number(text::kMinutesBetweenBreaks, kOption<&Dob::gamebreakInterval>, 2, 30),
            Switch(text::kEndWithFinalChallenge, kOption<&Dob::allowPostTest>),
        }},
        {kRight, text::kPowerBoosterOptions, {
            Switch(text::kPracticeMissedKeys, kOption<&Dob::allowPowerBooster>),
            Sub(Number(text::kErrorsBeforeBooster, kOption<&Dob::numberErrorsPowerBooster>, 1, 99)),
        }},
        {kRight, text::kAutomaticGoals, {
            Switch(text::kAdjustGoals, kOption<&Dob::allowAutoGoalAdj>),
            Sub(Number(text::kLowestAccuracy, kOption<&Dob::minAccuracyGoal>, 50, 99)),
            Sub(Number(text::kLowestSpeed, kOption<&Dob::minWPMGoal>, 1, 99)),
        }},
        {kBoth, text::kMistakesAtCheckpoint, {
            Choice(text::kMistakesReturnToBeginning, kOption<&Dob::checkpoint>, 0),
            Choice(text::kWaitForRightKey, kOption<&Dob::checkpoint>, 1),
        }},
    }},

    {kActivityOptionsPanel, text::kActivityOptions, false, {
        {kLeft, text::kRadeduvezOrididu, {
            Switch(text::kStudentsCanPause, kOption<&Dob::allowPauseDS>),
            Switch(text::kStudentsCanRepeat, kOption<&Dob::allowRepeatLine>),
            Switch(text::kStudentsCanCorrect, kOption<&Dob::allowCorrectionDuringTestDS>),
        }},
        {kLeft, text::kZivAdavevi, {
            Switch(text::kMoveBackground, kOption<&Dob::backgroundAnimationOn>),
        }},
        {kLeft, text::kRodururu, {
            Switch(text::kShowMissingLetters, kOption<&Dob::currentKeyProvided>),
        }},
        {kRight, text::kDareZovez, {
            Switch(text::kStudentsCanPause, kOption<&Dob::allowPauseWarp>),
            Switch(text::kStudentsCanCorrect, kOption<&Dob::allowCorrectionDuringTestWarp>),
            Switch(text::kShowTimer, kOption<&Dob::showTimer>),
            Switch(text::kStopAfterTimeLimit, kOption<&Dob::allowTimeLimit>),
            Sub(Number(text::kMinutes, kOption<&Dob::timeLimitWarp>, 1, 60)),
            Choice(text::kShowOneLine, kOption<&Dob::dareZovezView>, 0),
            Choice(text::kShowLineAndTyping, kOption<&Dob::dareZovezView>, 1),
            Choice(text::kShowWholeText, kOption<&Dob::dareZovezView>, 2),
        }},
        {kBoth, text::kZidoviduziDadeva, {
            Choice(text::kMistakesReturnToBeginning, kOption<&Dob::leftRightGame>, 0),
            Choice(text::kWaitForRightKey, kOption<&Dob::leftRightGame>, 1),
        }},
    }},

    {kGoalOptionsPanel, text::kGoalOptions, false, {
        {kBoth, text::kGoals, {
            Number(text::kAccuracyInPercent, kOption<&Dob::gameOptions, &Progress::accuracy>, 50, 99),
            Number(text::kSpeedInWordsPerMinute, kOption<&Dob::gameOptions, &Progress::speed>, 4, 99),
            Note(text::kSpeedGoalFromMission7),
        }},
        {kBoth, text::kMission, {
            Mission(text::kCurrentMission, kOption<&Dob::gameOptions, &Progress::currentMissionNumber>),
            Note(text::kGoingBackRepeatsAll),
        }},
    }},
};
// clang-format on

}  // namespace

const SOptionPage& GetOptionPage(int panelId) {
  return *std::ranges::find(kPages, panelId, &SOptionPage::panelId);
}
