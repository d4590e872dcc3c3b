#pragma once

#include <initializer_list>

#include "app/shell/box_controls.h"
#include "app/teacher/generic_to_panel.h"
#include "data/database/progress_reports.h"

// What all panels of the progress reports have in common: while they load they say so, and their
// buttons stand in a row beside those of the dialog.
class SReportPanel : public SGenericTOPanel {
 public:
  explicit SReportPanel(SOrbTeacherOptionDlgScreen& dialog);

  // Loads, with a notice in the place of the panel, and then shows it.
  void Show() override;

 protected:
  // Reads whatever is shown: lists of people, results.
  virtual void Load() = 0;

  struct RowButton {
    SBoxButton& button;
    uint16_t id;
    STextId label;
    int32_t width = 0;  // at least; those of the dialog and the label may need more
  };
  // Adds buttons from the dialog's right button on to the left; a further call goes on there. The
  // Tab key goes through those of one call from left to right.
  void AddButtons(std::initializer_list<RowButton> fromRight);

  static ProgressReports& Reports();

 private:
  int32_t rowLeft_;
};
