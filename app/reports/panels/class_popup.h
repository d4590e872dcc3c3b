#pragma once

#include "app/shell/box_controls.h"
#include "maker/people/login_name.h"

// The classes of the present teacher, of which one is chosen: at first the first one.
class SClassPopup : public STPWTOPopup {
 public:
  void Fill();
  const SLoginNameObj* GetClass() const;  // null while there is none

 private:
  SLoginList classes_;
};
