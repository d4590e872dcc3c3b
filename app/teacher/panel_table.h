// All panels of the teacher's dialog, in one table (panel_table.cpp).
//
// A further panel gets its id here and its line there.
#pragma once

#include <memory>

class SGenericTOPanel;
class SOrbTeacherOptionDlgScreen;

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

// Null when there is none.
std::unique_ptr<SGenericTOPanel> MakeTOPanel(int id, SOrbTeacherOptionDlgScreen& dialog);
