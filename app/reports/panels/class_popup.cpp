#include "app/reports/panels/class_popup.h"

#include <algorithm>

#include "app/teacher/roster_lists.h"

namespace {

// Kept until the program ends.
SLoginNameObj lastClass;

}  // namespace

void SClassPopup::Fill() {
  const SLoginNameObj last = lastClass;
  FillRosterPopup(*this, classes_, nullptr);
  const auto same = std::ranges::find_if(
      classes_, [&](const SLoginNameObj& each) { return each.IsSameAs(last); });
  if (same != classes_.end()) SetValue(static_cast<int32_t>(same - classes_.begin()));
}

const SLoginNameObj* SClassPopup::GetClass() const {
  const int32_t index = GetValue();
  return index >= 0 && index < std::ssize(classes_) ? &classes_[index] : nullptr;
}

void SClassPopup::SetValue(int32_t index) {
  STPWTOPopup::SetValue(index);
  if (GetClass()) lastClass = *GetClass();
}
