// The panels of the teacher's dialog, by number.
#pragma once

enum TOPanelId {
  // The dialog's own.
  kMainPanel = 0,
  kRosterPanel,          // classes and students
  kProgramOptionsPanel,  // what holds for everybody
  kWhomPanel,            // chooses whose options the next ones edit, and leads to them
  kLessonOptionsPanel,
  kActivityOptionsPanel,
  kMissionOptionsPanel,  // which activities belong to which mission, and where students stand
  kGoalOptionsPanel,
  kNamesPanel,       // how students log on, and how their names are shown
  kDataFolderPanel,  // where all of this is kept

  // Progress reports.
  kReportsPanel = 10,
  kMissionSummaryPanel,
  kMissionClassPanel,
  kLessonReportPanel,
  kActivityReportPanel,
  kMaintenancePanel,
  kErrorReportPanel,
  kDeletionPanel,
  kImportExportPanel,

  kTOPanelCount,
};
static_assert(kReportsPanel > kDataFolderPanel, "each panel has a number of its own");
