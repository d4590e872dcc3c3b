// The texts of the store of people.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kClassNotAdded{16050, "Unable to add the class %s."};
inline constexpr STextId kStudentNotAdded{16051, "Unable to add the student %s."};
inline constexpr STextId kNotRenamed{16053, "Unable to rename the %1 %2."};
inline constexpr STextId kNotMoved{16054, "Unable to move the %1 %2."};
inline constexpr STextId kNotDeleted{16055, "Unable to delete the %1 %2."};
inline constexpr STextId kNameTaken{16056, "There is already a %1 named %2."};
inline constexpr STextId kCheckSpaceAndRights{
    16057,
    "Make sure there is enough disk space, and that you have the necessary privileges to change "
    "the files in %1."};
inline constexpr STextId kChangeUnfinished{
    16058,
    "The change has been made, but not all of it could be saved yet.  It will be completed as soon "
    "as that is possible."};
inline constexpr STextId kOptionsInUseAskRetry{
    16062,
    "Unable to access the teacher options files at this time.  Another user is probably working on "
    "the file.  Do you want to try again?"};
inline constexpr STextId kNoRightToReadAskRetry{
    16115,
    "The program has no right to open a file that it needs.\n\nPlease ask whoever looks after this "
    "computer to let this account read and change everything in %1.\n\nDo you want to try again?"};
inline constexpr STextId kFileLockedAskRetry{
    16064,
    "File %s is currently locked by someone else. Press OK to try locking the file again. Press "
    "CANCEL to quit trying to lock the file."};
inline constexpr STextId kWaitForSharedInformation{
    16065, "Trying to access shared information.\nPlease wait."};
inline constexpr STextId kOperationFailed{16066, "Unable to complete the operation."};
inline constexpr STextId kNoAccessToClasses{16067, "Unable to access the class lists."};
inline constexpr STextId kNoAccessToStudents{16068, "Unable to access the student list."};
inline constexpr STextId kNoAccessToSharedFiles{16069, "Unable to access the shared files."};
inline constexpr STextId kRetryReadingClasses{
    16070,
    "  Press OK to try reading the class list again.  Press CANCEL to stop trying to read the "
    "class information."};
inline constexpr STextId kRetryReadingStudents{
    16071,
    "  Press OK to try reading the student list again.  Press CANCEL to stop trying to read the "
    "student information."};
inline constexpr STextId kRetryReadingFiles{
    16072,
    "  Press OK to try reading the files again.  Press CANCEL to stop trying to read the files."};
inline constexpr STextId kWaitForClasses{16073, "Trying to access the class list.\nPlease wait."};
inline constexpr STextId kWaitForStudents{16074,
                                          "Trying to access the student list.\nPlease wait."};
inline constexpr STextId kWaitForFiles{16075, "Trying to access file information.\nPlease wait."};
inline constexpr STextId kWaitForClassOptions{
    16076, "Trying to access the teacher options for the class %s.  Please wait."};
inline constexpr STextId kWaitForStudentOptions{
    16077, "Trying to access the teacher options for the student %s.  Please wait."};
inline constexpr STextId kWaitForOptionsOfAll{
    16078, "Trying to access the teacher options for all classes.\nPlease wait."};
inline constexpr STextId kTooManyClasses{16080,
                                         "Unable to add the class %s because there are already %ld "
                                         "classes.  Someone else may have added at least one."};
inline constexpr STextId kTooManyStudents{
    16081,
    "Unable to add the student %s because there are already %ld students.  Someone else may have "
    "added at least one."};
inline constexpr STextId kWaitForOptionsFile{16082,
                                             "Trying to access the options file.\nPlease wait."};
inline constexpr STextId kFolderNotMade{
    16083,
    "Unable to add the %1 %2 because the %1 folder located in %3 could not be created.  Make sure "
    "you have enough disk space and the necessary privileges to create, read, write, modify, and "
    "delete files and folders."};
inline constexpr STextId kNoAccessToDataFolder{
    16084,
    "Unable to access the student data files at %s.  Make sure you are connected to the network or "
    "device on which the data files are stored.  Also, make sure you have enough disk space and "
    "the necessary privileges to create, read, write, modify, and delete files and folders."};
inline constexpr STextId kLinkNotFollowed{
    16118,
    "The student data files at %s can't be reached, because this is a link.  Either the disk that "
    "it leads to isn't connected, or others could exchange the link, and it isn't followed.  The "
    "README file of Tapwise tells what helps."};
inline constexpr STextId kFolderNotDeleted{
    16085,
    "Unable to delete the %1 %2 because the %1 folder %3 could not be deleted.  Make sure you have "
    "the necessary privileges to create, read, write, modify, and delete files and folders.  Also, "
    "make sure nobody is accessing the folder."};
inline constexpr STextId kNoAccessToFileIn{
    16086,
    "A file located in %1 could not be accessed.  Make sure you have enough disk space and the "
    "necessary privileges to create, read, write, modify, and delete files and folders."};
inline constexpr STextId kCheckNetwork{
    16087,
    "Make sure you are connected to the network or device on which the data files are stored.  "
    "Also, make sure nobody has the file open, there is enough disk space, and the necessary "
    "privileges to create, read, write, modify, and delete files and folders are set."};
inline constexpr STextId kNeedWritableDisk{16089,
                                           "Please make sure there is a writable disk in drive %1. "
                                           " Also, make sure the disk is not full."};
inline constexpr STextId kDiskNotPluggedIn{
    16091, "The USB stick '%1' is not plugged in.  If you have it with you, plug it in now."};
inline constexpr STextId kNamedFileNotDeleted{
    16090,
    "The file '%1' could not be deleted.  Make sure you have the necessary privileges to create, "
    "read, write, modify, and delete files and folders.  Also, make sure nobody has the file "
    "open."};

inline constexpr STextId kStudentOptionsDamaged{
    16110,
    "The file with the progress and the options of %1 is missing or damaged. The results in the "
    "reports are safe.\n\nThe teacher can set the mission and the goals again in the Teacher "
    "Options."};
inline constexpr STextId kClassOptionsDamaged{
    16111,
    "The file with the options for the class %1 is damaged, and has been set aside.\n\nThe teacher "
    "can set them again in the Teacher Options."};
inline constexpr STextId kOptionsOfAllDamaged{
    16112,
    "The file with the options for all classes is damaged, and has been set aside.\n\nThe teacher "
    "can set them again in the Teacher Options."};
inline constexpr STextId kSeveralOptionsDamaged{
    16116,
    "Some files with progress and options are missing or damaged: those of %1. The results in the "
    "reports are safe.\n\nThe teacher can set the missions, the goals and the options again in the "
    "Teacher Options."};
inline constexpr STextId kAllClassesInText{16117, "all classes"};
inline constexpr STextId kClassInText{16119, "the class %1"};
inline constexpr STextId kNamesAndMore{16133, "%1 and %2 more"};
inline constexpr STextId kChangeNoteDamaged{
    16113,
    "The last change to the classes or students was interrupted, and could not be completed. No "
    "results have been deleted.\n\nPlease tell the teacher: if a class or student still has the "
    "old name or place, making the same change again brings the results back."};

inline constexpr STextId kPeopleAreGone{
    16114,
    "The classes and students are missing. They were at %s, and are not there now.\n\nPlease tell "
    "the teacher: is the disk or server on which they are stored connected? Then choose Retry. The "
    "README file of Tapwise says how to begin anew without them."};

inline constexpr STextId kFileNotOpened{16222, "Unable to open the file you selected."};
inline constexpr STextId kFileNotRead{16225, "Unable to read the file you selected."};
inline constexpr STextId kFileNotDeleted{16232, "Unable to delete the file you selected."};
inline constexpr STextId kFileNotRenamed{16242, "Unable to rename the file you selected."};
inline constexpr STextId kFileNameTaken{
    16244, "Another file already has that name.\nPlease try a different name."};
inline constexpr STextId kFileNotWritten{16252, "Unable to write to the file you selected."};
inline constexpr STextId kFileNotSaved{16254, "Unable to save to the file you selected."};

inline constexpr STextId kPasswordNotFound{
    16804,
    "The password could not be found.  Whoever looks after this computer can set a new one: the "
    "README file of Tapwise tells how."};
inline constexpr STextId kStudentPasswordNotFound{
    16807,
    "The password could not be found.  A teacher can set a new one: in the teacher options, under "
    "'Classes and Students'."};
inline constexpr STextId kPasswordNotSaved{16805, "Could not save the password."};
inline constexpr STextId kTeacherHeading{16806, "Teacher"};

inline constexpr STextId kTooManyTeachers{
    16960,
    "Unable to add the teacher %s because there are already %ld teachers.  Someone else may have "
    "added at least one."};
inline constexpr STextId kWordTeacher{16961, "teacher"};
inline constexpr STextId kTeacherNotAdded{16962, "Unable to add the teacher %s."};
inline constexpr STextId kNoAccessToTeachers{16963, "Unable to access the teacher lists."};
inline constexpr STextId kWaitForTeachers{16964,
                                          "Trying to access the teacher list.\nPlease wait."};
inline constexpr STextId kRetryReadingTeachers{
    16965,
    "  Press OK to try reading the teacher list again.  Press CANCEL to stop trying to read the "
    "teacher information."};

inline constexpr STextId kWordStudent{19110, "student"};
inline constexpr STextId kWordClass{19116, "class"};

}  // namespace text
