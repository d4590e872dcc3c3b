// The texts of the application, and those that several rooms share.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kImportStopped{
    16059,
    "The import was stopped, because the data could not be saved.  Importing again will add the "
    "students who are missing."};
inline constexpr STextId kWereThere{16130, "Already in their class: %1"};
inline constexpr STextId kHadNoRoom{16131, "No room for them: %1"};
inline constexpr STextId kHadNoUsableName{16132, "First name or class missing or unreadable: %1"};

inline constexpr STextId kAskLeaveProgram{20000, "Are you sure you want to leave Tapwise 3?"};
inline constexpr STextId kGameFileType{20001, "Game File|Game Files|tpw|Game|1"};
inline constexpr STextId kMenuRedo{20052, "&Redo"};

inline constexpr STextId kCopyright{20300, "Copyright \251 2026"};
inline constexpr STextId kMaker{20301, "Orbwell"};

inline constexpr STextId kMissionNumberPrefix{20400, "Mission #"};
// From mission 1 on; each follows its number.
inline constexpr STextId kMissionKeys[] = {
    {20401, ": FJ"},    {20402, ": RU"},  {20403, ": GH"}, {20404, ": DK"},   {20405, ": EI"},
    {20406, ": BN"},    {20407, ": TY"},  {20408, ": SL"}, {20409, ": WO"},   {20410, ": A."},
    {20411, ": C'"},    {20412, ": PQ"},  {20413, ": VM"}, {20414, ": ZX"},   {20415, ": !?,;"},
    {20416, ": \"\"-"}, {20417, ": 47"},  {20418, ": 56"}, {20419, ": 38"},   {20420, ": 29"},
    {20421, ": 10"},    {20422, ": :()"}, {20423, ": %$"}, {20424, ": [ ]/"}, {20425, ": _@"},
};

inline constexpr STextId kCapsLockIsOn{
    21100, "You can't use the caps lock key right now.\nPlease press it again."};
inline constexpr STextId kPlayAndPractice{21102, "Play and Practice"};
inline constexpr STextId kNoOptionsInPlayAndPractice{
    21103, "You cannot access the teacher options while you are in Play and Practice Mode."};
inline constexpr STextId kMenuBackToPlayAndPractice{21104, "Return to Play and P&ractice"};
inline constexpr STextId kMenuBackToLogin{21105, "Return to &Login Screen"};
inline constexpr STextId kAskRepeatLesson{
    21106,
    "You have already completed this lesson.  Do you want to repeat it?  To move on to the next "
    "lesson you have to complete all the items on your To Do List and then press Next Mission."};

inline constexpr STextId kResultNotStored{
    21226, "Your result could not be saved.  Please tell your teacher."};

inline constexpr STextId kHelpOnLogin{22500, "On Login"};
inline constexpr STextId kHelpOnLesson{22501, "On Lesson"};
inline constexpr STextId kHelpOnNotebook{22502, "On Notebook"};
inline constexpr STextId kHelpOnCharts{22503, "On Charts"};
inline constexpr STextId kHelpOnRodururu{22504, "On Rodururu"};
inline constexpr STextId kHelpOnZidoviduzi{22505, "On Zidoviduzi Dadeva"};
inline constexpr STextId kHelpOnDareZovez{22506, "On Dare Zovez"};
inline constexpr STextId kHelpOnRadeduvezOrididu{22507, "On Radeduvez Orididu"};
inline constexpr STextId kHelpOnZivAdavevi{22508, "On Ziv Adavevi"};
inline constexpr STextId kHelpOnPlayPractice{22509, "On Play and Practice"};
inline constexpr STextId kHelpOnMain{22510, "On Main"};
inline constexpr STextId kHelpOnGraphs{22511, "On Graphs"};
inline constexpr STextId kHelpOnGameBreak{22512, "On Game Break"};
inline constexpr STextId kHelpOnChallenge{22513, "On Final Challenge"};

inline constexpr STextId kLevelNames[] = {
    {22701, "Primary"},
    {22702, "Intermediate"},
    {22703, "Advanced"},
};

inline constexpr STextId kVersion{32759, "3.0"};
inline constexpr STextId kProgramName{32760, "Tapwise 3"};
inline constexpr STextId kPreferenceFile{32761, "TPW3.ini"};
inline constexpr STextId kDataSourceId{32762, "tpw"};
inline constexpr STextId kDataSourceType{32763, "TPW"};
inline constexpr STextId kProgramDescription{32765, "Keyboarding tutor for schools"};

}  // namespace text
