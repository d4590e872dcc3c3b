#pragma once

#include "app/reports/exchange/student_data.h"
#include "app/reports/panels/report_panel.h"
#include "app/shell/box_controls.h"

// Carries students to another computer: those that are selected, or whole classes. And takes in
// those that come from one.
class SImportExportStudentDataPanel : public SReportPanel {
 public:
  using SReportPanel::SReportPanel;

  SString GetTitle() const override;
  void Layout() override;
  void Show() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;
  bool CatchUp() override;

 private:
  struct Column {
    STOGroupBox box;
    SBoxList list;
    SBoxScrollBar bar;
    SLoginList names;  // as they are listed

    SLoginList GetSelected() const;
  };

  void LayoutColumn(Column& column, uint16_t id, STextId caption, const SRect& box);
  void Load() override;
  void FillStudents();

  void Export();
  void ExportClasses(const SLoginList& classes);
  void Import();

  Column classes_, students_;
  std::vector<int> shownClasses_;  // the rows that were selected when the students were listed
  SBoxButton export_, import_, help_;
};
