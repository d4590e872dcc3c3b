#pragma once

#include "app/shell/box_controls.h"
#include "app/teacher/generic_to_panel.h"
#include "framework/media/text_sob.h"

// Shows where classes, students and results are kept, and lets the teacher go on with another
// folder.
class SDataFolderPanel : public SGenericTOPanel {
 public:
  using SGenericTOPanel::SGenericTOPanel;

  SString GetTitle() const override;
  void Layout() override;
  void Show() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;

 private:
  void ShowPath();

  STextSob intro_, path_, note_;
  SBoxButton change_;
};
