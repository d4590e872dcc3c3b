#include "app/teacher/generic_to_panel.h"

#include "app/teacher/teacher_option_dlg_screen.h"

SGenericTOPanel::SGenericTOPanel(SOrbTeacherOptionDlgScreen& dialog)
    : SMsgReceiver(&dialog), dialog_(dialog) {}

void SGenericTOPanel::Show() {
  shown_ = true;
  SSobContainer* container = dialog_.GetContainer();
  container->BeginChange();
  for (SSob* object : objects_) object->SetContainer(container);
  container->EndChange();
}

void SGenericTOPanel::Hide() {
  shown_ = false;
  SSobContainer* container = dialog_.GetContainer();
  container->BeginChange();
  for (SSob* object : objects_) object->SetContainer(nullptr);
  container->EndChange();
}

// A message may still be under way when the panel is left.
bool SGenericTOPanel::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  return shown_ && (code == kNotifyValueChanged || !CatchUp()) && HandleCommand(id, code);
}
