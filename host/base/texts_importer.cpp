// The texts of the import utility.
//
// One line a text, sorted by number. \n ends a line, %1 to %5 and %s stand for what the program
// fills in, & stands before the letter that is the shortcut.
#include "host/base/resources.h"

namespace host {
namespace {

// clang-format off
const TableText kTexts[] = {
    {20000, "Are you sure you want to leave the Tapwise Import Utility?"},
    {20001, "Game File|Game Files|tpw|Game|1"},
    {20050, "Learn to type, one mission at a time."},
    {20051, "TPW3.ini"},
    {20400, "Lesson"},
    {20401, "Notebook"},
    {20402, "Rodururu"},
    {20403, "Zidoviduzi Dadeva"},
    {20404, "Dare Zovez"},
    {20405, "Radeduvez Orididu"},
    {20406, "Ziv Adavevi"},
    {20407, "Mission Completed"},
    {20408, "Unable to open the database.\n\nPress 'Retry' to try again."},
    {20409, "The database has not been optimized for %1 months."},
    {20410, "Please make sure all other copies of Tapwise Network are exited, as the database cannot be optimized while it's still in use."},
    {20411, "The database could not be optimized.\n\n"},
    {20412, "An error has occurred while reindexing the database. Some of the records may not display properly in the progress reports."},
    {20413, "Retry"},
    {20414, "Not all of the database files could be opened.\nPress 'Retry' to retry opening the files, or\npress 'Quit' to exit the application."},
    {20415, "M/D/Y"},
    {20416, "/"},
    {20417, "On or Before"},
    {20418, "On or After"},
    {20419, "Between"},
    {20420, "Only the first %1 records will be displayed.\nUse the Find dialog to narrow your selection."},
    {20421, "Only the first %1 records of your selection will be displayed.\n\nOnce you confirm the deletion, all records matching your selection will be deleted, not just the %1 that are displayed."},
    {20422, "Unable to save results."},
    {20423, "Retry"},
    {20424, "Unable to lock this file because someone else is already using it."},
    {20425, "The results have not been saved."},
    {20426, "\n\nDo you wish to optimize now?\n(This may take a few minutes.)"},
    {20427, "All"},
    {20428, "--/--/--"},
    {20429, "Someone else is using the database.\n\nDo you want to try again?"},
    {20501, "This utility will import class and student names, as well as student progress data, from previous versions of Tapwise into Tapwise 3.  That data will then be converted into Tapwise 3 data.  No existing data will be deleted or overwritten.  If your existing Tapwise files are not located in the directory listed below, click on the Browse button to find them or type the correct path into the box.  Then click on the Import button to begin this conversion process."},
    {20502, "This utility will import teacher, class, and student names, as well as student progress data, from previous versions of Tapwise into Tapwise 3.  That data will then be converted into Tapwise 3 data.  No existing data will be deleted or overwritten.  If your existing Tapwise files are not located in the directory listed below, click on the Browse button to find them or type the correct path into the box.  Then click on the Import button to begin this conversion process."},
    {20503, "Please locate the Tapwise data files."},
    {20504, "Path:"},
    {20505, "&Browse"},
    {20506, "&Import"},
    {20507, "E&xit"},
    {20508, "Choose %1 Data Files Path"},
    {20509, "Please choose a folder first."},
    {20510, "That folder does not exist."},
    {20511, "Path does not contain Tapwise data."},
    {20512, "Beginning Import"},
    {20513, "Imported %1 out of %2 classes and %3 out of %4 students."},
    {20514, "Importing Class: %1"},
    {20515, "Importing Class: %1, Student: %2"},
    {20516, "Importing Teacher: %1"},
    {20517, "Importing Teacher: %1, Class: %2"},
    {20518, "Importing Teacher: %1, Class: %2, Student: %3"},
    {20519, "Imported %1 out of %2 teachers, %3 out of %4 classes."},
    {20520, " and %1 out of %2 students"},
    {32759, "3.0"},
    {32760, "Tapwise Import Utility"},
    {32761, "TPW3Util.ini"},
    {32762, "tpw"},
    {32763, "TPW"},
    {32764, "OrbX2001"},
    {32765, "Keyboarding tutor for schools"},
};
// clang-format on

}  // namespace

const std::span<const TableText> kImporterTexts = kTexts;

}  // namespace host
