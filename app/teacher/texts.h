// The texts of the teacher's dialog.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kPrintButton{19106, "&Print"};
inline constexpr STextId kCleanUpFilesButton{19125, "&Clean up student files..."};
inline constexpr STextId kBackButton{19140, "&Back"};
inline constexpr STextId kClassFull{19167, "Cannot move the %s to that class because it is full."};
inline constexpr STextId kRoomForOneStudent{
    19188, "Unable to move the students because that class has room for only 1 student."};

inline constexpr STextId kStudentsAddOwnNames{19219,
                                              "Students &can add their names at the login screen"};
inline constexpr STextId kDisplayStudentNames{19220, "Display Student Names"};
inline constexpr STextId kOneNameOnly{19221, "Use &one name only"};
inline constexpr STextId kNameFirstLast{19222, "Display name as '&first last'"};
inline constexpr STextId kNameLastFirst{19223, "Display name as '&last, first'"};
inline constexpr STextId kBothNames{19224, "Use both first and last &names"};
inline constexpr STextId kPasswordOfStudent{19230, "Student:"};
inline constexpr STextId kPasswordIs{19231, "Password:"};
inline constexpr STextId kHasNoPassword{19232, "does not have a password."};
inline constexpr STextId kAllowPasswords{19234, "Allow students to have pass&words"};

inline constexpr STextId kDoneButton{20600, "Done"};
inline constexpr STextId kAllClasses{20601, "All classes"};
inline constexpr STextId kSeveralClasses{20602, "%1 classes"};
inline constexpr STextId kSeveralStudents{20603, "%1 students"};
inline constexpr STextId kTeacherOptions{20610, "Teacher Options"};
inline constexpr STextId kClassesAndStudentsButton{20611, "&Classes and Students"};
inline constexpr STextId kGoalsAndOptionsButton{20612, "G&oals and Options"};
inline constexpr STextId kLoggingOnButton{20613, "&Logging On and Saving"};
inline constexpr STextId kProgressReportsButton{20614, "&Progress Reports"};
inline constexpr STextId kImportExportButton{20615, "&Import/Export Student Data"};
inline constexpr STextId kDataFolderButton{20616, "&Data Folder"};
inline constexpr STextId kFirstNameLabel{20620, "First Name:"};
inline constexpr STextId kLastNameLabel{20621, "Last Name:"};
inline constexpr STextId kNameLabel{20622, "Name:"};
inline constexpr STextId kAddButton{20623, "&Add"};
inline constexpr STextId kWasAdded{20624, "%1 was added."};
inline constexpr STextId kPleaseTypeName{20625, "Please type a name."};
inline constexpr STextId kAskAddName{20626, "Do you want to add %1?"};
inline constexpr STextId kClassesAndStudents{20630, "Classes and Students"};
inline constexpr STextId kCaptionWithCount{20631, "%1 (%2)"};
inline constexpr STextId kNewClassButton{20632, "&New Class..."};
inline constexpr STextId kRenameClassButton{20633, "&Rename..."};
inline constexpr STextId kDeleteClassButton{20634, "&Delete..."};
inline constexpr STextId kAddStudentsButton{20635, "&Add Students..."};
inline constexpr STextId kRenameStudentButton{20636, "Rena&me..."};
inline constexpr STextId kMoveToClassButton{20637, "Mo&ve to Class..."};
inline constexpr STextId kDeleteStudentsButton{20638, "D&elete..."};
inline constexpr STextId kShowPasswordButton{20639, "&Show Password..."};
inline constexpr STextId kNewClassTitle{20640, "New Class"};
inline constexpr STextId kRenameClassTitle{20641, "Rename Class"};
inline constexpr STextId kClassExists{20642, "There is already a class named %1."};
inline constexpr STextId kAddStudentsTitle{20643, "Add Students"};
inline constexpr STextId kRenameStudentTitle{20644, "Rename Student"};
inline constexpr STextId kStudentExists{20645,
                                        "There is already a student named %1 in this class."};
inline constexpr STextId kAskDeleteClass{20646,
                                         "Do you want to delete the class %1?\nIts students (%2), "
                                         "their work and their results will be lost."};
inline constexpr STextId kAskDeleteStudent{
    20647, "Do you want to delete the student %1?\nThe student's work and results will be lost."};
inline constexpr STextId kAskDeleteStudents{
    20648, "Do you want to delete these %1 students?\nTheir work and their results will be lost."};
inline constexpr STextId kMoveToWhichClass{20649, "Move to which class?"};
inline constexpr STextId kNamesakesNotMoved{20650,
                                            "These students stay where they are, because there are "
                                            "students with the same names in that class:"};
inline constexpr STextId kRoomForSomeStudents{
    20651, "Unable to move the students because that class has room for only %1 students."};
inline constexpr STextId kClearPasswordButton{20652, "C&lear Password..."};
inline constexpr STextId kAskDeleteDocumentsOfOne{
    20653, "Do you want to delete all Notebook documents of %1?"};
inline constexpr STextId kAskDeleteDocumentsOfSeveral{
    20654, "Do you want to delete all Notebook documents of these %1 students?"};
inline constexpr STextId kAskClearPassword{
    20655, "Do you want to clear the password of %1?\nA new one is chosen at the next login."};
inline constexpr STextId kAskClearPasswords{20656,
                                            "Do you want to clear the passwords of these %1 "
                                            "students?\nNew ones are chosen at the next login."};
inline constexpr STextId kOptionsOfMovedNotSaved{
    20657,
    "Some options could not be saved.  Please look at the options of the students who moved."};
inline constexpr STextId kAskDeleteEmptyClass{20658, "Do you want to delete the class %1?"};
inline constexpr STextId kDataFolderIs{
    20660, "Classes, students and their results are kept in this folder:"};
inline constexpr STextId kChangeFolderButton{20661, "C&hange Folder..."};
inline constexpr STextId kNothingIsCopied{
    20662, "Another folder has its own classes and students; nothing is copied."};
inline constexpr STextId kChooseDataFolder{20663, "Choose a folder for classes and students"};
inline constexpr STextId kFolderUnusable{
    20664, "The folder %1 cannot be used, because no files can be created there."};
inline constexpr STextId kFolderNotRemembered{
    20665, "The program will not remember this folder, because its settings could not be saved."};
inline constexpr STextId kStandardFolderButton{20666, "Use &Standard Folder"};

inline constexpr STextId kProgramOptions{20703, "&Program Options"};
inline constexpr STextId kLessonOptions{20704, "&Lesson Options"};
inline constexpr STextId kActivityOptions{20705, "&Activity Options"};
inline constexpr STextId kMissionOptions{20706, "&Missions"};
inline constexpr STextId kGoalOptions{20707, "&Goals"};
inline constexpr STextId kOptionsFor{20708, "Options for: %1"};
inline constexpr STextId kChooseWhom{20709, "Choose for whom you want to set options."};
inline constexpr STextId kLoginScreen{20710, "Login Screen"};
inline constexpr STextId kOfferPlayAndPractice{20711, "Offer Play and &Practice to everyone"};
inline constexpr STextId kSounds{20715, "Sounds"};
inline constexpr STextId kPlaySounds{20716, "Play sounds"};
inline constexpr STextId kBackgroundMusic{20717, "Background music"};
inline constexpr STextId kSoundEffects{20718, "Sound effects"};
inline constexpr STextId kGuideSpeaks{20719, "The guide speaks"};
inline constexpr STextId kSpokenInstructions{20720, "Spoken instructions"};
inline constexpr STextId kNamesOfTypedKeys{20721, "Names of typed keys"};
inline constexpr STextId kSoundsWhenPointing{20722, "Sounds when pointing at buttons"};
inline constexpr STextId kWhatStudentsMayDo{20723, "Students"};
inline constexpr STextId kStudentsCanPrint{20724, "Students can print"};
inline constexpr STextId kSizeOfTypingTexts{20725, "Size of Typing Texts"};
inline constexpr STextId kSmallTexts{20726, "Small"};
inline constexpr STextId kLargeTexts{20727, "Large"};
inline constexpr STextId kLargeThenSmallTexts{20728, "Large up to mission 8, then small"};
inline constexpr STextId kAfterEachSentence{20729, "After Each Sentence"};
inline constexpr STextId kOneSpace{20730, "One space"};
inline constexpr STextId kTwoSpaces{20731, "Two spaces"};
inline constexpr STextId kSavingProgress{20732, "Saving Progress"};
inline constexpr STextId kSaveAutomatically{20733, "Save automatically"};
inline constexpr STextId kAskTheStudent{20734, "Ask the student"};
inline constexpr STextId kFilesAtMost{20735, "Files for each student, at most"};
inline constexpr STextId kOpenLatestFile{20736, "Open the latest file automatically"};
inline constexpr STextId kStudentsChooseFolder{20737, "Students choose the folder"};
inline constexpr STextId kFilesOnUsbSticks{20738, "Keep files on students' USB sticks"};
inline constexpr STextId kKeyboard{20739, "Keyboard"};
inline constexpr STextId kDisplayShortcuts{
    20740, "&Display keyboard shortcuts when holding down the Alt key."};
inline constexpr STextId kNotebookFilesAndGames{20741, "Notebook Files and Saved Games"};
inline constexpr STextId kVocabularyLevel{20745, "Vocabulary Level"};
inline constexpr STextId kTypeSixWith{20746, "Type the 6 Key With"};
inline constexpr STextId kWithLeftHand{20747, "The left hand"};
inline constexpr STextId kWithRightHand{20748, "The right hand"};
inline constexpr STextId kExercises{20749, "Exercises"};
inline constexpr STextId kMinutesBetweenBreaks{20750, "Minutes between game breaks"};
inline constexpr STextId kEndWithFinalChallenge{20751, "End with the Final Challenge"};
inline constexpr STextId kPowerBoosterOptions{20752, "Power Booster"};
inline constexpr STextId kPracticeMissedKeys{20753, "Practice keys that are often missed"};
inline constexpr STextId kErrorsBeforeBooster{20754, "Errors on a key before it starts"};
inline constexpr STextId kAutomaticGoals{20755, "Automatic Goals"};
inline constexpr STextId kAdjustGoals{20756, "Adjust goals to each student"};
inline constexpr STextId kLowestAccuracy{20757, "Lowest accuracy, percent"};
inline constexpr STextId kLowestSpeed{20758, "Lowest speed, WPM"};
inline constexpr STextId kMistakesAtCheckpoint{20759, "Mistakes at the Checkpoint"};
inline constexpr STextId kStudentsCanPause{20765, "Students can pause"};
inline constexpr STextId kStudentsCanRepeat{20766, "Students can repeat a line"};
inline constexpr STextId kStudentsCanCorrect{20767, "Students can correct mistakes"};
inline constexpr STextId kMoveBackground{20768, "Move the background"};
inline constexpr STextId kShowMissingLetters{20769, "Show the missing letters"};
inline constexpr STextId kShowTimer{20770, "Show the timer"};
inline constexpr STextId kStopAfterTimeLimit{20771, "Stop after a time limit"};
inline constexpr STextId kMinutes{20772, "Minutes"};
inline constexpr STextId kShowOneLine{20773, "Show one line to type"};
inline constexpr STextId kShowLineAndTyping{20774, "Show the line and what is typed"};
inline constexpr STextId kShowWholeText{20775, "Show the whole text"};
inline constexpr STextId kGoals{20780, "Goals"};
inline constexpr STextId kAccuracyInPercent{20781, "Accuracy, percent"};
inline constexpr STextId kSpeedInWordsPerMinute{20782, "Speed, words per minute"};
inline constexpr STextId kSpeedGoalFromMission7{20783, "The speed goal counts from mission 7 on."};
inline constexpr STextId kMission{20784, "Mission"};
inline constexpr STextId kCurrentMission{20785, "Current mission"};
inline constexpr STextId kGoingBackRepeatsAll{
    20786, "Students who go back to an earlier mission do everything again from there on."};
inline constexpr STextId kAsTheyAre{20787, "As they are"};
inline constexpr STextId kChooseClasses{20790, "Choose &classes"};
inline constexpr STextId kChooseStudents{20791, "Choose &students"};
inline constexpr STextId kChooseOneClass{20792, "Choose 1 class"};
inline constexpr STextId kAllStudents{20793, "All students"};
inline constexpr STextId kNumberOutOfRange{20794, "Please type a number from %1 to %2."};
inline constexpr STextId kOptionsNotSavedAskRetry{
    20795, "Some of the options could not be saved.\n\nDo you want to try again?"};
inline constexpr STextId kDefaultsButton{20796, "De&faults"};
// Indexed by what a mission says of an activity.
inline constexpr STextId kActivitySwitches[] = {
    {20797, "Off"},
    {20798, "Required"},
    {20799, "Optional"},
};

inline constexpr STextId kMixed{20800, "Mixed"};
inline constexpr STextId kClickToChangeMissions{
    20801, "Click on a field to change it, or on the name of an activity to change all missions."};
inline constexpr STextId kMixedOptionsStay{20803, "Mixed options stay until you set them."};
inline constexpr STextId kAskSaveChanges{20804, "Do you want to save your changes?"};
inline constexpr STextId kAskSendBack{
    20805,
    "This sends %1 back to mission %2.\n\nEverything from there on will have to be done again. "
    "This cannot be undone; the results in the reports stay.\n\nDo you want to send %1 back?"};
inline constexpr STextId kAskMoveAhead{
    20806,
    "This moves %1 ahead to mission %2.\n\nTheir present places in the course will be lost. This "
    "cannot be undone.\n\nDo you want to move %1 ahead?"};
inline constexpr STextId kAskSendBackAndAhead{
    20807,
    "This sends %1 back to mission %2, and moves %3 ahead to it.\n\nWhoever goes back has to do "
    "everything from there on again, and the others lose their present places in the course. This "
    "cannot be undone; the results in the reports stay.\n\nDo you want them all to go to mission "
    "%2?"};
inline constexpr STextId kMistakesReturnToBeginning{20839, "Mistakes return &user to beginning"};
inline constexpr STextId kWaitForRightKey{20840,
                                          "Users won't progress without typing correct &keystroke"};

inline constexpr STextId kClass{20914, "Class"};

// What is shown while it is done for many students.
inline constexpr STextId kLookingUp{16140, "Looking up %1"};
inline constexpr STextId kSavingOptions{16147, "Saving the Options of %1"};
inline constexpr STextId kMoving{16141, "Moving %1"};
inline constexpr STextId kDeleting{16142, "Deleting %1"};
inline constexpr STextId kClearingPassword{16143, "Clearing the Password of %1"};
inline constexpr STextId kCleaningUp{16144, "Deleting Documents of %1"};

}  // namespace text
