#pragma once

#include "app/shell/box_controls.h"
#include "maker/people/login_name.h"

// The classes of the present teacher, of which one is chosen. Whichever report comes next begins
// with the same class.
class SClassPopup : public STPWTOPopup {
 public:
  void Fill();
  const SLoginNameObj* GetClass() const;  // null while there is none

  void SetValue(int32_t index) override;

 private:
  SLoginList classes_;
};
