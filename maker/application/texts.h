// The texts of the menus, the log-on, game files and passwords.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kExitChoice{1009, "Exit"};

inline constexpr STextId kSelectNameInStudentList{16000,
                                                  "First select your name in the student list."};
inline constexpr STextId kFirstSelectName{16001, "First select your name."};
inline constexpr STextId kFirstSelectClass{16002, "First select your class."};
inline constexpr STextId kHintNewStudent{
    16005,
    "If you do not see your name in the student list, click on New Student, and then type your "
    "name.  Then click Done."};
inline constexpr STextId kClickDoneToStart{16006, "Click done to start using the program."};
inline constexpr STextId kHintTypeFirstName{
    16008,
    "If you do not see your name in the student list, click on First Name, and then type your "
    "name.  Then click Done."};
inline constexpr STextId kNeedFirstName{
    16009,
    "If you are adding a new student, you must have a first name.  Click on First Name and type in "
    "your first name."};
inline constexpr STextId kNewHereButton{16010, "I am &new here"};
inline constexpr STextId kTypeAgainButton{16011, "&Type it again"};
inline constexpr STextId kAskWhetherNameIsRight{16012, "Is this how you write your name?\n\n%1"};
inline constexpr STextId kAskLastName{16013, "Please type your last name, too."};
inline constexpr STextId kWhoAreYou{16014, "You typed \"%1\". Who are you?"};
inline constexpr STextId kAskWhetherInClass{16015, "Are you in the class %1?"};
inline constexpr STextId kStudentInUse{16052, "The student %s is already in use."};
inline constexpr STextId kNoMoreStudents{
    16061, "No more students can be added.  Please select a name from the list."};
inline constexpr STextId kStudentListReloaded{16063, "The student list has been reloaded."};

inline constexpr STextId kAskSaveGame{16100, "Do you want to save your current game?"};
inline constexpr STextId kPlaceWillBeLost{
    16101,
    "You have begun Lesson %hd. If you save it in the same game, your place in Lesson %hd is gone. "
    "Save As keeps both."};
inline constexpr STextId kAskSaveGameBeforeQuitting{
    16102, "Do you want to save your current game before quitting the application?"};
inline constexpr STextId kAskFirstGame{
    16103, "You have no saved game here. Do you want to start a new one?"};

inline constexpr STextId kSaveAsPrompt{16200, "Save as:"};
inline constexpr STextId kOpenPrompt{16201, "Open:"};
inline constexpr STextId kDeleteRenamePrompt{16202, "Delete/Rename:"};
inline constexpr STextId kInPlace{16203, "In:"};
inline constexpr STextId kShowGameType{16204, "Show:"};
inline constexpr STextId kMyGames{16205, "My Games"};
inline constexpr STextId kSharedGames{16206, "Shared Games"};
inline constexpr STextId kSaveGame{16207, "&Save"};
inline constexpr STextId kOpenGame{16208, "&Open"};
inline constexpr STextId kDeleteGame{16209, "&Delete"};
inline constexpr STextId kRenameGame{16210, "&Rename"};
inline constexpr STextId kFileGone{16212, "The file you selected is no longer available."};
inline constexpr STextId kThisComputer{16213, "This computer"};
inline constexpr STextId kSelectFileToOpen{16220, "Select a file to open."};
inline constexpr STextId kAskOpenOthersGame{
    16226, "This game was not saved under your name. Do you want to open it anyway?"};
inline constexpr STextId kSelectFileToDelete{16230, "You must first select a file to delete."};
inline constexpr STextId kAskDeleteFile{16231, "Are you sure you want to delete the file '%s'?"};
inline constexpr STextId kSelectFileToRename{16240, "You must first select a file to rename."};
inline constexpr STextId kNewNamePrompt{16241, "New name:"};
inline constexpr STextId kTypeNameToSave{
    16250, "Please type a name in the 'Save as' box, or select a name from the list."};
inline constexpr STextId kOneGameAtMost{16251,
                                        "You have already saved a game. You cannot save any more. "
                                        "(You may want to save over your existing game.)"};
inline constexpr STextId kSharedFileNotReplaced{
    16253, "You cannot save over that file because it is a shared file."};
inline constexpr STextId kGamesAtMost{16255,
                                      "You have already saved %hd games. You cannot save any more. "
                                      "(You may want to save over an existing game.)"};
inline constexpr STextId kNameOfSharedGame{
    16256,
    "'%s' is the name of an existing shared game file. \n\nIt cannot be replaced. Please choose a "
    "different name."};
inline constexpr STextId kAskOverwrite{16257,
                                       "'%s' already exists. \n\nDo you want to overwrite it?"};
inline constexpr STextId kOneDocumentAtMost{
    16258,
    "You have already saved a document. You cannot save any more. (You may want to save over your "
    "existing document, or ask your teacher to allow more.)"};
inline constexpr STextId kDocumentsAtMost{
    16259,
    "You have already saved %hd documents. You cannot save any more. (You may want to save over an "
    "existing document, or ask your teacher to allow more.)"};
inline constexpr STextId kFolderOfSomebodyElse{
    16260,
    "A game cannot be saved there, because that folder belongs to somebody else. Please choose "
    "another folder."};
inline constexpr STextId kGameNeedsExtension{16261, "The name of a game has to end in '.%1'."};
inline constexpr STextId kGameOfSomebodyElse{
    16262, "That file holds a game of %1 and cannot be replaced. Please choose another name."};
inline constexpr STextId kNotAGameFile{
    16270, "Unable to open the file you selected because the file is not a valid %1 game file."};

inline constexpr STextId kMenuFile{16300, "&File"};
inline constexpr STextId kMenuNew{16301, "&New..."};
inline constexpr STextId kMenuOpen{16302, "&Open..."};
inline constexpr STextId kMenuSave{16303, "&Save"};
inline constexpr STextId kMenuSaveAs{16304, "Save &As..."};
inline constexpr STextId kMenuPageSetup{16305, "Page Se&tup..."};
inline constexpr STextId kMenuPrint{16306, "&Print..."};
inline constexpr STextId kMenuSoundLevel{16307, "&Sound Level..."};
inline constexpr STextId kMenuOtherStudent{16308, "Let someone &else have a turn..."};
inline constexpr STextId kMenuOptions{16309, "&Options"};
inline constexpr STextId kMenuChangeLevel{16310, "&Change Level of Play..."};
inline constexpr STextId kMenuTopTen{16311, "View &Top Ten List"};
inline constexpr STextId kMenuTopTenStudent{16312, "This &Student"};
inline constexpr STextId kMenuTopTenClass{16313, "This &Class"};
inline constexpr STextId kMenuTopTenAllClasses{16314, "&All Classes"};
inline constexpr STextId kMenuTopTenAllStudents{16315, "A&ll Students"};
inline constexpr STextId kMenuDeleteRename{16316, "&Delete/Rename..."};

inline constexpr STextId kNewStudent{16700, "New Student"};
inline constexpr STextId kNewGame{16701, "New &Game"};
inline constexpr STextId kOldGame{16702, "&Old Game"};
inline constexpr STextId kExitButton{16704, "E&xit"};
inline constexpr STextId kRetryButton{16706, "&Retry"};

inline constexpr STextId kPasswordTitle{16800, "Password"};
inline constexpr STextId kChangePasswordTitle{16801, "Change Password"};
inline constexpr STextId kNewPasswordTitle{16802, "New Password"};
inline constexpr STextId kEnterNewPassword{16808, "Enter New Password:"};
inline constexpr STextId kVerifyNewPassword{16809, "Verify New Password:"};
inline constexpr STextId kOkButton{16810, "&OK"};
inline constexpr STextId kCancelButton{16811, "Cancel"};
inline constexpr STextId kNewPasswordsDiffer{
    16812, "Your new password could not be verified.  Please try again."};
inline constexpr STextId kEnterOldPassword{16813, "Enter Old Password:"};
inline constexpr STextId kOldPasswordWrong{16814, "Your old password is incorrect."};
inline constexpr STextId kEnterPassword{16815, "Enter Password:"};
inline constexpr STextId kChangePasswordButton{16816, "Chan&ge Password..."};
inline constexpr STextId kEnterDatabasePassword{
    16821, "Enter the password associated with this database:"};
inline constexpr STextId kPasswordMissing{16822, "Please type the password."};
inline constexpr STextId kOldPasswordMissing{16823, "Please type the old password first."};
inline constexpr STextId kNewPasswordMissing{16824, "Please type a new password."};
inline constexpr STextId kNewPasswordNotRepeated{16825, "Please type the new password once more."};

inline constexpr STextId kNetworkIdSuffix{17057, "_net"};
inline constexpr STextId kNetworkDescriptionSuffix{17058, " - Network"};

inline constexpr STextId kOptionsRestartActivity{
    19070,
    "If any options are modified, the activity will be re-started and the student's work may be "
    "lost."};

inline constexpr STextId kStudents{19108, "Students"};
inline constexpr STextId kClasses{19114, "Classes"};
inline constexpr STextId kContinueButton{19136, "&Continue"};
inline constexpr STextId kHelpButton{19165, "He&lp"};
inline constexpr STextId kNoOptionsWhileLoggedOn{
    19179, "You cannot access the teacher options once a student has logged on."};

inline constexpr STextId kPasswordWrong{
    20362, "That password is incorrect.  Please note that passwords are case sensitive."};

inline constexpr STextId kMakerDataSourceType{32764, "OrbX2001"};

}  // namespace text
