#pragma once

#include "app/reports/panels/report_panel.h"
#include "app/reports/results_table.h"
#include "app/shell/box_controls.h"

// Shows which results are about to be deleted, and deletes them when the teacher confirms it. Then
// it goes back to the panel that led here.
class SPRDeletionPanel : public SReportPanel {
 public:
  using SReportPanel::SReportPanel;

  // What is to be deleted in that class; to be called before the panel is shown.
  void SetSelection(const SLoginNameObj& classLogin, const SResultSelection& selection);

  SString GetTitle() const override;
  void Layout() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;

 private:
  void Load() override;
  bool Confirm();
  void DeleteAll();

  SLoginNameObj class_;
  SResultSelection selection_;
  SReportClass reportClass_;
  SReportRows listed_;  // as many as are shown
  SProgressResultsTable table_{ReportKind::kRecordSelection};
  SBoxScrollBar scrollBar_;
  SBoxButton delete_;
};
