// The texts of the activities.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kScoreInPercent{21201, "Score: %1%"};
inline constexpr STextId kCannotPrintYet{
    21203, "You cannot print this activity until it has been completed."};
inline constexpr STextId kTypeToLightStar{21210,
                                          "Type the word.  Without a mistake its star turns gold."};
inline constexpr STextId kStarCount{21211, "Gold stars: %1 of %2"};
inline constexpr STextId kPressKeyToGoBack{21212, "Press any key to go back to your lesson."};
inline constexpr STextId kFlyMistakeBlowsBack{
    21213, "Type the word to fly across.  A mistake blows you back!"};
inline constexpr STextId kFlyMistakeStops{
    21214, "Type the word to fly across.  After a mistake, find the right key."};
inline constexpr STextId kTypeMissingLetters{21215, "Type the missing letters."};
inline constexpr STextId kTypeTheLine{21216, "Type the line, then press Enter."};
inline constexpr STextId kListenAndType{21217, "Listen, type what you hear, then press Enter."};
inline constexpr STextId kTypeWholeText{21218, "Type the whole text, then press Enter."};
inline constexpr STextId kPauseButton{21219, "Pa&use"};
inline constexpr STextId kGoOnButton{21220, "&Go On"};
inline constexpr STextId kRepeatButton{21221, "&Repeat"};
inline constexpr STextId kWhichText{
    21222,
    "Mission %1.  Your goals: %2% accuracy, %3 words per minute.\nWhich text do you want to type?"};
inline constexpr STextId kFirstText{21223, "Text &1"};
inline constexpr STextId kSecondText{21224, "Text &2"};
inline constexpr STextId kDictationRules{
    21225,
    "You will hear %1 lines.  Type each line just as you hear it, without capital letters.  Press "
    "Enter at the end of the line."};
inline constexpr STextId kTypeNumbersAsDigits{21227, "Type numbers as digits, like 47."};
inline constexpr STextId kFinished{21228, "Finished!  The Main Menu shows what comes next."};
inline constexpr STextId kNotAllTypedYet{21229,
                                         "That is not all yet.  Type the rest, then press Enter."};
inline constexpr STextId kEnterAgainToFinish{
    21233, "That is not all yet.  Type the rest, or press Enter again to finish."};
inline constexpr STextId kTimeIsUpFinishLine{
    21234, "The time is up.  Finish your first line, and you are done!"};
inline constexpr STextId kTypeLettersWithoutSpaces{
    21230, "Type the letters one after the other, without spaces."};

inline constexpr STextId kTypeUnderlinedLetters{21231, "Type the underlined letters."};
inline constexpr STextId kFinishedPractice{21232, "Finished!  What do you want to do next?"};

}  // namespace text
