// The texts of reports, charts and graphs.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kExportButton{19103, "E&xport..."};
inline constexpr STextId kCancelCertificates{19144, "Cancel"};

inline constexpr STextId kPrintAllStudents{19281, "P&rint All Students"};

inline constexpr STextId kMissionSummaryButton{20897, "Mission S&ummary Report"};
inline constexpr STextId kAll{20899, "All"};

inline constexpr STextId kOnOrBefore{20909, "On or Before"};
inline constexpr STextId kOnOrAfter{20910, "On or After"};
inline constexpr STextId kBetween{20911, "Between"};
inline constexpr STextId kMissionClassButton{20912, "Missi&on Class Report"};
inline constexpr STextId kPrintCertificates{20913, "Print Completed Certificates"};
inline constexpr STextId kSelectAllButton{20918, "Select &All"};
inline constexpr STextId kSortBy{20919, "Sort By:"};
inline constexpr STextId kByFirstName{20920, "Student's First Name"};
inline constexpr STextId kByLastName{20921, "Student's Last Name"};
inline constexpr STextId kByMissionNumber{20922, "Mission Number"};
inline constexpr STextId kStudent{20924, "Student"};
inline constexpr STextId kDate{20925, "Date"};
inline constexpr STextId kProgressReports{20926, "Progress Reports"};
inline constexpr STextId kLessonReportButton{20927, "&Lesson Report"};
inline constexpr STextId kActivityReportButton{20928, "Activit&y Report"};
inline constexpr STextId kMaintenanceButton{20929, "&Maintenance"};
inline constexpr STextId kMoreDetailsButton{20930, "&More Details..."};
inline constexpr STextId kSelectRecordFirst{20931, "Please select a valid record first."};
inline constexpr STextId kActivity{20932, "Activity"};
inline constexpr STextId kScore{20933, "Score"};
inline constexpr STextId kNotAvailable{20934, "N/A"};
inline constexpr STextId kAverage{20935, "Average"};
inline constexpr STextId kHigh{20936, "High"};
inline constexpr STextId kAverageAccuracyColumn{20937, "Avg Acc."};
inline constexpr STextId kBestAccuracyColumn{20938, "Best Acc."};
inline constexpr STextId kAverageSpeedColumn{20939, "Avg. WPM"};
inline constexpr STextId kBestSpeedColumn{20940, "Best WPM"};
inline constexpr STextId kChallengeAccuracyColumn{20941, "Final Ch. Acc."};
inline constexpr STextId kChallengeSpeedColumn{20942, "Final Ch. WPM"};
inline constexpr STextId kZidoviduziDadevaColumn{20944, "Zid. Dadeva"};
inline constexpr STextId kRodururuColumn{20945, "Rodu- ruru"};
inline constexpr STextId kRadeduvezOrididuColumn{20946, "Rad. Orididu"};
inline constexpr STextId kNotebookColumn{20947, "Note- book"};
inline constexpr STextId kAccuracyCell{20948, "%d%% Acc"};
inline constexpr STextId kAccuracyAndSpeedCell{20949, "%d%% Acc, %d wpm"};
inline constexpr STextId kAccuracyAboveSpeedCell{20950, "%d%%\n%d  wpm"};
inline constexpr STextId kLessonAccuracyTitle{20951, "Lesson Acc"};
inline constexpr STextId kNotebookDoneTitle{20952, "Notebook Done"};
inline constexpr STextId kRodururuScoreTitle{20953, "Rodururu Score"};
inline constexpr STextId kZidoviduziDadevaScoreTitle{20954, "Zidoviduzi Dadeva Score"};
inline constexpr STextId kDareZovezAccuracyTitle{20955, "Dare Zovez Acc"};
inline constexpr STextId kRadeduvezOrididuAccuracyTitle{20956, "Radeduvez Orididu Acc"};
inline constexpr STextId kZivAdaveviScoreTitle{20957, "Ziv Adavevi Score"};
inline constexpr STextId kDoneMark{20964, "X"};
inline constexpr STextId kGraphsButton{20975, "&Graphs"};
inline constexpr STextId kSelectStudentForGraphs{
    20976, "Please select a student in the popup menu in order to see their graphs."};
inline constexpr STextId kSelectStudentFirst{20983, "Please select a student."};

inline constexpr STextId kMissionSummaryReport{21012, "Mission Summary Report"};
inline constexpr STextId kMissionClassReport{21013, "Mission Class Report"};
inline constexpr STextId kFirstNameField{21019, "Student's First Name"};
inline constexpr STextId kLastNameField{21020, "Student's Last Name"};
inline constexpr STextId kMissionLettersField{21021, "Mission Letters"};
inline constexpr STextId kNoAccessForExport{21023,
                                            "Unable to access the file %1. No data was exported."};
inline constexpr STextId kMissionClassFile{21024, "tpwmsncl.csv"};
inline constexpr STextId kLastMissionCompleted{21025, "Last Mission Completed"};
inline constexpr STextId kMissionClassExported{21026,
                                               "Mission Class Report data has been exported."};
inline constexpr STextId kMissionSummaryFile{21027, "tpwmsnsm.csv"};
inline constexpr STextId kLessonAccuracyField{21028, "Lesson Accuracy"};
inline constexpr STextId kLessonSpeedField{21029, "Lesson WPM"};
inline constexpr STextId kDareZovezAccuracyField{21030, "Dare Zovez Accuracy"};
inline constexpr STextId kDareZovezSpeedField{21031, "Dare Zovez WPM"};
inline constexpr STextId kMissionSummaryExported{21032,
                                                 "Mission Summary Report data has been exported."};
inline constexpr STextId kCsvFileType{
    21033, "Comma Separated Value (CSV) File|Comma Separated Value (CSV) Files|csv|TEXT|1"};
inline constexpr STextId kLessonReport{21034, "Lesson Report"};
inline constexpr STextId kLessonReportFile{21035, "tpwlessn.csv"};
inline constexpr STextId kLessonReportExported{21036, "Lesson Report data has been exported."};
inline constexpr STextId kActivityReport{21037, "Activity Report"};
inline constexpr STextId kActivityReportFile{21038, "tpwactiv.csv"};
inline constexpr STextId kActivityReportExported{21039, "Activity Report data has been exported."};

inline constexpr STextId kSpeedGoal{21401, "WPM Goal: %1 wpm"};
inline constexpr STextId kAccuracyGoal{21402, "Accuracy Goal: %1%"};
inline constexpr STextId kMissionsAxis{21403, "Missions"};
inline constexpr STextId kAccuracyAxis{21404, "Accuracy (%)"};
inline constexpr STextId kSpeedAxis{21405, "WPM"};
// Indexed by the measures of a graph.
inline constexpr STextId kGraphTitlesWithName[] = {
    {21406, "Lesson Accuracy Graph - %1\nAccuracy Goal: %2%"},
    {21407, "Lesson WPM Graph - %1\nWPM Goal: %2 wpm"},
    {21408, "Rodururu Graph - %1"},
    {21409, "Zidoviduzi Dadeva Graph - %1"},
    {21410, "Dare Zovez Accuracy Graph - %1"},
    {21411, "Dare Zovez WPM Graph - %1"},
    {21412, "Radeduvez Orididu Graph - %1"},
    {21413, "Ziv Adavevi Graph - %1"},
};
inline constexpr STextId kGraphMeasures[] = {
    {21414, "Lesson Accuracy"},   {21415, "Lesson WPM"},          {21416, "Rodururu"},
    {21417, "Zidoviduzi Dadeva"}, {21418, "Dare Zovez Accuracy"}, {21419, "Dare Zovez WPM"},
    {21420, "Radeduvez Orididu"}, {21421, "Ziv Adavevi"},
};
inline constexpr STextId kGraphTypes[] = {
    {21422, "Bar"},
    {21423, "Line"},
};
inline constexpr STextId kGraphType{21424, "Graph Type:"};
inline constexpr STextId kGraphPlot{21425, "Graph Plot:"};
inline constexpr STextId kScoreAxis{21426, "Score"};
inline constexpr STextId kLoadingData{21427, "Loading Data..."};
inline constexpr STextId kPercentAxis{21428, "Score (%)"};
inline constexpr STextId kStudentChart{21445, "Student Chart - High Scores"};
// Indexed by the measures of a graph.
inline constexpr STextId kGraphTitles[] = {
    {21446, "Lesson Accuracy Graph\nAccuracy Goal: %1%"},
    {21447, "Lesson WPM Graph\nWPM Goal: %1 wpm"},
    {21448, "Rodururu Graph"},
    {21449, "Zidoviduzi Dadeva Graph"},
    {21450, "Dare Zovez Accuracy Graph"},
    {21451, "Dare Zovez WPM Graph"},
    {21452, "Radeduvez Orididu Graph"},
    {21453, "Ziv Adavevi Graph"},
};
inline constexpr STextId kStudentGraph{21454, "Student Graph"};
inline constexpr STextId kTooManyBars{21455, "There is no room for this many bars."};

inline constexpr STextId kImportButton{21500, "&Import..."};
inline constexpr STextId kStudentDataFile{21501, "tpwdata.csv"};
inline constexpr STextId kSelectWhomToExport{21502, "Please select classes or students to export."};
inline constexpr STextId kAskExportStudent{21503, "Are you sure you want to export 1 student?"};
inline constexpr STextId kAskExportStudents{21504, "Are you sure you want to export %1 students?"};
inline constexpr STextId kStudentExported{21505, "1 student was exported."};
inline constexpr STextId kStudentsExported{21506, "%1 students were exported."};
inline constexpr STextId kAskExportClass{21507, "Are you sure you want to export 1 class?"};
inline constexpr STextId kAskExportClasses{21508, "Are you sure you want to export %1 classes?"};
inline constexpr STextId kClassExported{21509, "1 class was exported."};
inline constexpr STextId kClassesExported{21510, "%1 classes were exported."};
inline constexpr STextId kStudentLimitReached{
    21511, "The maximum limit of %hd students has been reached."};
inline constexpr STextId kNotACsvFile{21512,
                                      "The file %1 is not a csv file. No students were imported."};
inline constexpr STextId kNoAccessForImport{
    21513, "Unable to access the file %1. No students were imported."};
inline constexpr STextId kNotStudentData{
    21514,
    "This file contains incorrect data.  Use this import/export function to export student data so "
    "that it can be imported on another computer.  Data that has been exported from the Progress "
    "Reports or from Tapwise 2 cannot be imported here."};
inline constexpr STextId kStudentsImported{21515, "%1 out of %2 students were imported."};
inline constexpr STextId kResultsNotRead{21516,
                                         "The results could not be read. No data was exported."};
inline constexpr STextId kResultLeftOut{21517,
                                        "1 result could not be understood and was left out."};
inline constexpr STextId kResultsLeftOut{21518,
                                         "%1 results could not be understood and were left out."};
inline constexpr STextId kNeedsCommas{
    21519,
    "This file has semicolons or tabs between its columns, where commas are needed.  No students "
    "were imported.  Please save it again with commas."};
inline constexpr STextId kTitlesMissing{
    21565,
    "No students were imported, because this file doesn't say which names are the first.  Please "
    "write First Name and Last Name above their columns."};
inline constexpr STextId kErrorReport{21520, "Error Report"};
inline constexpr STextId kErrorsBy{21521, "Errors by:"};
inline constexpr STextId kAccuracy{21522, "Accuracy"};
inline constexpr STextId kNumberOfErrors{21523, "Number of Errors"};
inline constexpr STextId kTimesTyped{21524, "Total Times Typed"};
inline constexpr STextId kErrorReportFile{21525, "tpwerror.csv"};
inline constexpr STextId kErrorReportExported{21526, "Error Report data has been exported."};
inline constexpr STextId kKey{21527, "Key"};
inline constexpr STextId kFinger{21528, "Finger"};
inline constexpr STextId kHand{21529, "Hand"};
inline constexpr STextId kKeys{21530, "Keys"};
inline constexpr STextId kFingers{21531, "Fingers"};
inline constexpr STextId kHands{21532, "Hands"};
inline constexpr STextId kFingerNames[] = {
    {21533, "Left Pinky"}, {21534, "Left Ring"},   {21535, "Left Middle"}, {21536, "Left Index"},
    {21537, "Left Thumb"}, {21538, "Right Thumb"}, {21539, "Right Index"}, {21540, "Right Middle"},
    {21541, "Right Ring"}, {21542, "Right Pinky"},
};
inline constexpr STextId kHandNames[] = {
    {21543, "Left Hand"},
    {21544, "Right Hand"},
};
inline constexpr STextId kDeleteProgressRecords{21550, "Delete Progress Records"};
inline constexpr STextId kShowSelectionButton{21551, "Sho&w Selection"};
inline constexpr STextId kOptimizeButton{21552, "&Optimize Database"};
inline constexpr STextId kAnd{21553, "and"};
inline constexpr STextId kMonthDayYear{21554, "Month/Day/Year"};
inline constexpr STextId kTypeWholeDate{
    21555, "Please type the date with its month, day and year, such as 12/31/01."};
inline constexpr STextId kRecordsToBeDeleted{21560, "Progress Records to be Deleted for %1"};
inline constexpr STextId kDeleteRecordsButton{21561, "&Delete"};
inline constexpr STextId kAskDeleteRecords{
    21562,
    "%1 of %2 in the class %3 will be deleted. Once you delete these records, you will not be able "
    "to view or print them later.\n\nAre you sure you want to delete these records?\n(This may "
    "take a few minutes.)"};
inline constexpr STextId kOneRecord{21566, "1 record"};
inline constexpr STextId kSeveralRecords{21567, "%1 records"};
inline constexpr STextId kRecordsNotDeletedAskRetry{
    21563,
    "Some or all of the records could not be deleted. Another user may currently be using the "
    "file.\n\nDo you want to try again?"};
inline constexpr STextId kNotAllDeleted{21564,
                                        "NOTE: Not all of the selected records have been deleted."};

inline constexpr STextId kExporting{16145, "Exporting %1"};
inline constexpr STextId kImporting{16146, "Importing %1"};

}  // namespace text
