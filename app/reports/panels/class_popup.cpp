#include "app/reports/panels/class_popup.h"

#include "app/teacher/roster_lists.h"

void SClassPopup::Fill() { FillRosterPopup(*this, classes_, nullptr); }

const SLoginNameObj* SClassPopup::GetClass() const {
  const int32_t index = GetValue();
  return index >= 0 && index < std::ssize(classes_) ? &classes_[index] : nullptr;
}
