#pragma once

#include "app/reports/panels/class_popup.h"
#include "app/shell/box_controls.h"
#include "app/teacher/generic_to_panel.h"
#include "data/database/progress_reports.h"

// Care for the database: results can be selected to be deleted, by student, mission and date, and
// the tables made small and fast.
class SPRMaintenancePanel : public SGenericTOPanel {
 public:
  using SGenericTOPanel::SGenericTOPanel;

  SString GetTitle() const override;
  void Layout() override;
  bool Prepare() override;  // begins with everything
  void Show() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;
  bool CatchUp() override;

 private:
  // A choice of missions or dates: all, or from one value to another.
  struct Range {
    STPWTOPopup popup;
    SBoxEditText first, last;
    SSobStdStaticText between;
  };

  void AddPopup(STPWTOPopup& popup, uint16_t id, STextId title, int32_t top, int32_t right);
  void AddRange(Range& range, uint16_t id, STextId title, int32_t top, int32_t fieldWidth);
  void ShowFields();
  void FillStudents();
  SResultSelection GetSelection() const;
  bool CheckDates();  // false, after the user was told, when one is no date
  void ShowSelection();

  SLoginList students_;
  int32_t shownClass_ = -1;  // the item whose students are listed
  STOGroupBox box_;
  SClassPopup classPopup_;
  STPWTOPopup studentPopup_;
  Range missions_, dates_;
  SSobStdStaticText dateOrder_;
  SBoxButton showSelection_, optimize_;
};
