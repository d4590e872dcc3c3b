#pragma once

#include "app/teacher/just_buttons_to_panel.h"

// Where the dialog begins: all that a teacher can do.
class STOMainPanel : public SJustButtonsTOPanel {
 public:
  explicit STOMainPanel(SOrbTeacherOptionDlgScreen& dialog);
  SString GetTitle() const override;
  bool HandleCommand(uint16_t id, uint16_t code) override;
};
