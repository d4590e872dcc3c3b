#include "app/teacher/generic_to_panel.h"

#include <algorithm>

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

// A message may still be under way when the panel is left, or when its button is disabled.
bool SGenericTOPanel::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (!shown_) return false;
  const auto isItDisabled = [&](const SSob* object) {
    const auto* control = dynamic_cast<const IControl*>(object);
    return control && control->GetReceiver() == this && control->GetId() == id &&
           !control->IsEnabled();
  };
  if (code != kNotifyValueChanged && CatchUp()) return false;
  if (code == kNotifyActivated && std::ranges::any_of(objects_, isItDisabled)) return false;
  return HandleCommand(id, code);
}
