#include "app/teacher/option_table.h"

#include <algorithm>
#include <iterator>

#include "app/teacher/panel_ids.h"

namespace {

using Dob = STeacherOptionsDob;
using Maker = SOrbTeacherOptionsDob;
using Progress = STeacherOptionsGameDob;
using enum SOptionGroup::Column;

constexpr int kAccuracyTooHigh = 22700;

SOptionLine Switch(int text, const SOptionAccess& option, int on = 1) {
  return {SOptionLine::kSwitch, text, option, on};
}
SOptionLine Choice(int text, const SOptionAccess& option, int value) {
  return {SOptionLine::kChoice, text, option, value};
}
SOptionLine Number(int text, const SOptionAccess& option, int lowest, int highest,
                   int tooHighText = 0) {
  return {SOptionLine::kNumber, text, option, lowest, highest, tooHighText};
}
SOptionLine Mission(int text, const SOptionAccess& option) {
  return {SOptionLine::kMission, text, option};
}
SOptionLine Note(int text) { return {SOptionLine::kNote, text}; }
SOptionLine Sub(SOptionLine line) {
  line.isSub = true;
  return line;
}

// One option a line.
// clang-format off
const SOptionPage kPages[] = {
    {kNamesPanel, 20613, true, {
        {kLeft, 19220, {  // names
            Choice(19221, kOption<&Maker::separateLastName>, 0),
            Choice(19224, kOption<&Maker::separateLastName>, 1),
            Sub(Choice(19222, kOption<&Maker::displayFirstLastName>, 1)),
            Sub(Choice(19223, kOption<&Maker::displayFirstLastName>, 0)),
        }},
        {kRight, 20732, {  // saving what is reached
            Choice(20733, kOption<&Maker::autoGameSaving>, 1),
            Choice(20734, kOption<&Maker::autoGameSaving>, 0),
            Sub(Switch(20737, kOption<&Maker::useSystemIODialogs>)),
        }},
        {kRight, 20741, {  // files that students name themselves
            Number(20735, kOption<&Maker::maxGameFiles>, 1, 99),
            Switch(20736, kOption<&Maker::autoOpenStudFile>),
            Switch(20738, kOption<&Maker::centralFileLocation>, 0),
        }},
        {kBoth, 20710, {  // the log-on page
            Switch(19219, kOption<&Maker::studAddOwnName>),
            Switch(20711, kOption<&Dob::allowPlayandPracticeMode>),
        }},
        {kBoth, 20739, {  // the keyboard
            Switch(20740, kOption<&Maker::keyboardShortcut>),
        }},
    }},

    {kProgramOptionsPanel, 20703, false, {
        {kLeft, 20715, {  // sounds
            Switch(20716, kOption<&Maker::soundOn>, 2),
            Sub(Switch(20717, kOption<&Dob::backgroundMusic>)),
            Sub(Switch(20718, kOption<&Dob::soundEffects>)),
            Sub(Switch(20719, kOption<&Dob::fatherTimeNarration>)),
            Sub(Switch(20720, kOption<&Dob::instructionalDirections>)),
            Sub(Switch(20721, kOption<&Dob::keyVoiceOver>)),
            Sub(Switch(20722, kOption<&Dob::rolloverButtons>)),
        }},
        {kLeft, 20723, {  // what students may do
            Switch(19234, kOption<&Maker::studentsHavePassword>),
            Switch(20724, kOption<&Dob::allowPrinting>),
        }},
        {kRight, 20725, {  // texts that are to be typed
            Choice(20726, kOption<&Dob::textSize>, 0),
            Choice(20727, kOption<&Dob::textSize>, 1),
            Choice(20728, kOption<&Dob::textSize>, 2),
        }},
        {kRight, 20729, {
            Choice(20730, kOption<&Dob::spacesAfterPeriod>, 1),
            Choice(20731, kOption<&Dob::spacesAfterPeriod>, 2),
        }},
    }},

    {kLessonOptionsPanel, 20704, false, {
        {kLeft, 20745, {
            Choice(22701, kOption<&Dob::vocabLevel>, 0),
            Choice(22702, kOption<&Dob::vocabLevel>, 1),
            Choice(22703, kOption<&Dob::vocabLevel>, 2),
        }},
        {kLeft, 20746, {
            Choice(20747, kOption<&Dob::teach6Key>, 0),
            Choice(20748, kOption<&Dob::teach6Key>, 1),
        }},
        {kLeft, 20749, {  // exercises
            Number(20750, kOption<&Dob::gamebreakInterval>, 2, 30),
            Switch(20751, kOption<&Dob::allowPostTest>),
        }},
        {kRight, 20752, {
            Switch(20753, kOption<&Dob::allowPowerBooster>),
            Sub(Number(20754, kOption<&Dob::numberErrorsPowerBooster>, 1, 99)),
        }},
        {kRight, 20755, {  // goals that adjust themselves
            Switch(20756, kOption<&Dob::allowAutoGoalAdj>),
            Sub(Number(20757, kOption<&Dob::minAccuracyGoal>, 50, 99, kAccuracyTooHigh)),
            Sub(Number(20758, kOption<&Dob::minWPMGoal>, 1, 99)),
        }},
        {kBoth, 20759, {
            Choice(20839, kOption<&Dob::checkpoint>, 0),
            Choice(20840, kOption<&Dob::checkpoint>, 1),
        }},
    }},

    {kActivityOptionsPanel, 20705, false, {
        {kLeft, 20882, {  // Radeduvez Orididu
            Switch(20765, kOption<&Dob::allowPauseDS>),
            Switch(20766, kOption<&Dob::allowRepeatLine>),
            Switch(20767, kOption<&Dob::allowCorrectionDuringTestDS>),
        }},
        {kLeft, 20883, {  // Ziv Adavevi
            Switch(20768, kOption<&Dob::backgroundAnimationOn>),
        }},
        {kLeft, 20879, {  // Rodururu
            Switch(20769, kOption<&Dob::currentKeyProvided>),
        }},
        {kRight, 20881, {  // Dare Zovez
            Switch(20765, kOption<&Dob::allowPauseWarp>),
            Switch(20767, kOption<&Dob::allowCorrectionDuringTestWarp>),
            Switch(20770, kOption<&Dob::showTimer>),
            Switch(20771, kOption<&Dob::allowTimeLimit>),
            Sub(Number(20772, kOption<&Dob::timeLimitWarp>, 1, 60)),
            Choice(20773, kOption<&Dob::dareZovezView>, 0),
            Choice(20774, kOption<&Dob::dareZovezView>, 1),
            Choice(20775, kOption<&Dob::dareZovezView>, 2),
        }},
        {kBoth, 20880, {  // Zidoviduzi Dadeva
            Choice(20839, kOption<&Dob::leftRightGame>, 0),
            Choice(20840, kOption<&Dob::leftRightGame>, 1),
        }},
    }},

    {kGoalOptionsPanel, 20707, false, {
        {kBoth, 20780, {
            Number(20781, kOption<&Dob::gameOptions, &Progress::accuracy>, 50, 99,
                   kAccuracyTooHigh),
            Number(20782, kOption<&Dob::gameOptions, &Progress::speed>, 4, 99),
            Note(20783),
        }},
        {kBoth, 20784, {
            Mission(20785, kOption<&Dob::gameOptions, &Progress::currentMissionNumber>),
            Note(20786),
        }},
    }},
};
// clang-format on

}  // namespace

const SOptionPage& GetOptionPage(int panelId) {
  return *std::ranges::find(kPages, panelId, &SOptionPage::panelId);
}
