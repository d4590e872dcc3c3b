#pragma once

#include "app/shell/box_controls.h"
#include "app/teacher/generic_to_panel.h"
#include "framework/foundation/file_spec.h"
#include "framework/media/objects/text_sob.h"

// Shows where classes, students and results are kept, and lets the teacher go on with another
// folder, or with the standard one again.
class SDataFolderPanel : public SGenericTOPanel {
 public:
  using SGenericTOPanel::SGenericTOPanel;

  SString GetTitle() const override;
  void Layout() override;
  void Show() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;

 private:
  void ShowPath();
  void ChangeTo(SFileSpec folder);

  STextSob intro_, path_, note_;
  SBoxButton change_, standard_;
};
