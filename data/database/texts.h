// The texts of the database.
#pragma once

#include "data/objects/activities.h"
#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kDatabaseFolder{16120, "Folder: %1"};
inline constexpr STextId kNoRightToChange{
    16121,
    "This account may not change %1. If several accounts share the folder, all of them need the "
    "right to write to it and to everything in it."};
inline constexpr STextId kDiskReadOnly{16122, "The disk can only be read."};
inline constexpr STextId kDiskFull{16123, "The disk is full."};
inline constexpr STextId kFolderInUse{
    16124,
    "Another program is using it, maybe under another account or on another computer. Only one can "
    "use this folder at a time."};
inline constexpr STextId kThisFolder{16127, "this folder"};
inline constexpr STextId kTheFile{16128, "the file %1"};
inline constexpr STextId kTablesDamaged{
    16129,
    "A part of the database was damaged or missing, and has been made anew from what was left: %1. "
    "The damaged files have been set aside.\n\nPlease tell the teacher: results may be missing "
    "from the reports."};

inline constexpr STextId kDeletingRecords{16134, "Deleting Records"};
inline constexpr STextId kSortingRecords{16135, "Sorting the Records"};

inline constexpr STextId kLesson{20877, "Lesson"};
inline constexpr STextId kNotebook{20878, "Notebook"};
inline constexpr STextId kRodururu{20879, "Rodururu"};
inline constexpr STextId kZidoviduziDadeva{20880, "Zidoviduzi Dadeva"};
inline constexpr STextId kDareZovez{20881, "Dare Zovez"};
inline constexpr STextId kRadeduvezOrididu{20882, "Radeduvez Orididu"};
inline constexpr STextId kZivAdavevi{20883, "Ziv Adavevi"};
inline constexpr STextId kOnlyFirstOfSelection{
    20898,
    "Only the first %1 records of your selection will be displayed.\n\nOnce you confirm the "
    "deletion, all records matching your selection will be deleted, not just the %1 that are "
    "displayed."};

inline constexpr STextId kLeaveOtherCopies{
    20901,
    "Please make sure all other copies of Tapwise 3 Network are exited, as the database cannot be "
    "optimized while it's still in use.\n\n"};
inline constexpr STextId kAskOptimize{
    20902, "Do you wish to optimize now?\n(This may take a few minutes.)"};
inline constexpr STextId kNotOptimized{20903, "The database could not be optimized.\n\n"};
inline constexpr STextId kNotReindexed{
    20904,
    "An error has occurred while reindexing the database. Some of the records may not display "
    "properly in the progress reports."};
inline constexpr STextId kDatabaseNotReopened{
    20906,
    "Not all of the database files could be opened.\nPress 'Retry' to retry opening the files, "
    "or\npress 'Quit' to exit the application."};
inline constexpr STextId kDateOrder{20907, "M/D/Y"};
inline constexpr STextId kDateSeparator{20908, "/"};
inline constexpr STextId kOnlyFirstRecords{
    20916,
    "Only the first %1 records will be displayed.\nUse the popups to narrow your selection."};
inline constexpr STextId kNoDate{20943, "--/--/--"};
inline constexpr STextId kDatabaseLocked{
    20968, "Unable to lock this file because someone else is already using it."};
inline constexpr STextId kDatabaseNotOpened{
    20970, "Unable to open the database.\n\nPress 'Retry' to try again."};

// Indexed by SActivity. Files with students' data name the activities in these words.
inline constexpr STextId kActivityNames[] = {
    kRadeduvezOrididu, kZivAdavevi, kLesson,    {20965, "Mission Completed"},
    kNotebook,         kRodururu,   kDareZovez, kZidoviduziDadeva};
static_assert(IsFilledForAllActivities(kActivityNames));

}  // namespace text
