// The texts of the import utility. Their numbers are its own.
#pragma once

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

}  // namespace text
