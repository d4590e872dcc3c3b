// The texts of the lessons.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kWarmupFile{22000, "Warmup.ini"};
inline constexpr STextId kWarmupSection{22001, "Warmup_Strings"};
inline constexpr STextId kLessonKeyOfLevel{22002, "StringsForLesson_%1"};
inline constexpr STextId kEnterDrill{22006, "\r;\r;\r;"};
inline constexpr STextId kPressShadedKey{22007, "Press the shaded key."};
inline constexpr STextId kPracticeReach{22008, "Practice the %1 reach."};
inline constexpr STextId kWarmup{22009, "Warmup"};
inline constexpr STextId kFindRightShift{22010, "Find the Right Shift."};
inline constexpr STextId kFindLeftShift{22011, "Find the Left Shift."};
inline constexpr STextId kHoldShiftAndPress{22012, "\nHold it.  Press %1."};
inline constexpr STextId kPracticeRightShift{22013, "Practice the Right Shift."};
inline constexpr STextId kPracticeLeftShift{22014, "Practice the Left Shift."};
inline constexpr STextId kPowerBooster{22015, "Power Booster"};
inline constexpr STextId kPowerBoosterSection{22016, "PowerBooster_%1"};
inline constexpr STextId kPowerBoosterComing{
    22017, "Standby to receive the Power Booster...\nInstant review of the %1-reach..."};

inline constexpr STextId kPracticeTyping{22100, "Practice typing %1."};
inline constexpr STextId kComeBackTo{22101, "Always come back to %1."};
inline constexpr STextId kNewKeysFile{22102, "LearnNew.ini"};
inline constexpr STextId kNewKeysSection{22103, "LearnNewKeys_Strings"};
inline constexpr STextId kLearnNewKeys{22104, "Learn New Keys"};

inline constexpr STextId kCheckpointFile{22200, "CheckPt.ini"};
inline constexpr STextId kCheckpointSection{22201, "CHECKPOINT_%1"};
inline constexpr STextId kCheckpoint{22202, "Checkpoint"};
inline constexpr STextId kMistakeTurnsBack{22203, "A mistake takes you back to the first word!"};
inline constexpr STextId kMistakeStopsClock{
    22204, "A mistake stops the clock until you find the right key."};

// Indexed by level.
inline constexpr STextId kExerciseFiles[] = {
    {22300, "LesnEx_P.bin"},
    {22301, "LesnEx_I.bin"},
    {22302, "LesnEx_A.bin"},
};
inline constexpr STextId kPercent{22307, "%1%"};
inline constexpr STextId kExercisesFinished{
    22308, "Congratulations!  You have finished the exercises with %1% accuracy"};
inline constexpr STextId kAndSpeed{22309, " and a speed of %1 words per minute."};
inline constexpr STextId kWithoutSpeed{22310, "."};
inline constexpr STextId kGoalsRemain{
    22311,
    "  You have successfully met your goals, which remain %1% accuracy and speed of %2 words per "
    "minute."};
inline constexpr STextId kGoalsRaised{
    22312,
    "  Your scores exceed your previous goals.  Your next challenge will be %1% accuracy and a "
    "speed of %2 words per minute."};
inline constexpr STextId kGoalsLowered{
    22313, "  Your new challenge:  Accuracy, %1%.  Speed, %2 words per minute."};
// Each is also spoken: the sounds from "GameBreak2" on. The last one praises.
inline constexpr STextId kAskGameBreak[] = {
    {22314, "Would you like to take a game break?"},
    {22315, "You've been working too hard!  Would you like a game break?"},
    {22316, "How about a game break?"},
    {22317, "Great job!  How about a game break?"},
};
inline constexpr STextId kLessonExercise{22318, "Lesson Exercise"};
inline constexpr STextId kAccuracyGoalNow{22319, "Take your time!  Your goal is now %1%."};
inline constexpr STextId kGoalsNow{22320, "Take your time!  Your goals are now %1% and %2 WPM."};
inline constexpr STextId kOnToNextLine{22321, "Well tried!  Let's go on."};
inline constexpr STextId kFinalChallengeFile{22350, "FinalCh.bin"};
inline constexpr STextId kPressKeyToGoOn{22352, "Press any key to go on."};

}  // namespace text
