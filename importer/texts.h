// The texts of the import utility. Their numbers are its own.
#pragma once

#include "data/database/database_host.h"
#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kAskLeaveImporter{
    20000, "Are you sure you want to leave the Tapwise Import Utility?"};
inline constexpr STextId kImporterMotto{20050, "Learn to type, one mission at a time."};
inline constexpr STextId kMainProgramPreferenceFile{20051, "TPW3.ini"};

inline constexpr STextId kImportExplained{
    20501,
    "This utility will import class and student names, as well as student progress data, from "
    "previous versions of Tapwise into Tapwise 3.  That data will then be converted into Tapwise 3 "
    "data.  No existing data will be deleted or overwritten.  If your existing Tapwise files are "
    "not located in the directory listed below, click on the Browse button to find them or type "
    "the correct path into the box.  Then click on the Import button to begin this conversion "
    "process."};
inline constexpr STextId kImportWithTeachersExplained{
    20502,
    "This utility will import teacher, class, and student names, as well as student progress data, "
    "from previous versions of Tapwise into Tapwise 3.  That data will then be converted into "
    "Tapwise 3 data.  No existing data will be deleted or overwritten.  If your existing Tapwise "
    "files are not located in the directory listed below, click on the Browse button to find them "
    "or type the correct path into the box.  Then click on the Import button to begin this "
    "conversion process."};
inline constexpr STextId kLocateDataFiles{20503, "Please locate the Tapwise data files."};
inline constexpr STextId kPathLabel{20504, "Path:"};
inline constexpr STextId kBrowseButton{20505, "&Browse"};
inline constexpr STextId kStartImportButton{20506, "&Import"};
inline constexpr STextId kLeaveImporterButton{20507, "E&xit"};
inline constexpr STextId kChooseDataPath{20508, "Choose %1 Data Files Path"};
inline constexpr STextId kChooseFolderFirst{20509, "Please choose a folder first."};
inline constexpr STextId kNoSuchFolder{20510, "That folder does not exist."};
inline constexpr STextId kNoDataInFolder{20511, "Path does not contain Tapwise data."};
inline constexpr STextId kBeginningImport{20512, "Beginning Import"};
inline constexpr STextId kImportedClassesAndStudents{
    20513, "Imported %1 out of %2 classes and %3 out of %4 students."};
inline constexpr STextId kImportingClass{20514, "Importing Class: %1"};
inline constexpr STextId kImportingClassAndStudent{20515, "Importing Class: %1, Student: %2"};
inline constexpr STextId kImportingTeacher{20516, "Importing Teacher: %1"};
inline constexpr STextId kImportingTeacherAndClass{20517, "Importing Teacher: %1, Class: %2"};
inline constexpr STextId kImportingTeacherClassAndStudent{
    20518, "Importing Teacher: %1, Class: %2, Student: %3"};
inline constexpr STextId kImportedTeachersAndClasses{
    20519, "Imported %1 out of %2 teachers, %3 out of %4 classes."};
inline constexpr STextId kAndImportedStudents{20520, " and %1 out of %2 students"};

inline constexpr STextId kClassOfNumber{20521, "class %1"};

inline constexpr STextId kImporterName{32760, "Tapwise Import Utility"};
inline constexpr STextId kImporterPreferenceFile{32761, "TPW3Util.ini"};

// The database in the words of this program.
inline constexpr SDatabaseTexts kOfImporterDatabase = {
    .activityNames = {{20405, "Radeduvez Orididu"},
                      {20406, "Ziv Adavevi"},
                      {20400, "Lesson"},
                      {20407, "Mission Completed"},
                      {20401, "Notebook"},
                      {20402, "Rodururu"},
                      {20404, "Dare Zovez"},
                      {20403, "Zidoviduzi Dadeva"}},
    .cannotOpen = {20408, "Unable to open the database.\n\nPress 'Retry' to try again."},
    .cannotReopen = {20414,
                     "Not all of the database files could be opened.\nPress 'Retry' to retry "
                     "opening the files, or\npress 'Quit' to exit the application."},
    .isLocked = {20424, "Unable to lock this file because someone else is already using it."},
    .askOptimize = {20426, "\n\nDo you wish to optimize now?\n(This may take a few minutes.)"},
    .leaveOtherCopies = {20410,
                         "Please make sure all other copies of Tapwise Network are exited, as the "
                         "database cannot be optimized while it's still in use."},
    .cannotOptimize = {20411, "The database could not be optimized.\n\n"},
    .cannotReindex = {20412,
                      "An error has occurred while reindexing the database. Some of the records "
                      "may not display properly in the progress reports."},
    .onlyFirstRows = {20420,
                      "Only the first %1 records will be displayed.\nUse the Find dialog to narrow "
                      "your selection."},
    .onlyFirstOfSelection = {20421,
                             "Only the first %1 records of your selection will be "
                             "displayed.\n\nOnce you confirm the deletion, all records matching "
                             "your selection will be deleted, not just the %1 that are displayed."},
    .dateOrder = {20415, "M/D/Y"},
    .dateSeparator = {20416, "/"},
    .noDate = {20428, "--/--/--"}};

}  // namespace text
