#pragma once

#include "app/reports/texts.h"
#include "app/teacher/just_buttons_to_panel.h"

// The way to all reports.
class SPRMainPanel : public SJustButtonsTOPanel {
 public:
  explicit SPRMainPanel(SOrbTeacherOptionDlgScreen& dialog);
  SString GetTitle() const override { return text::kProgressReports; }
};
