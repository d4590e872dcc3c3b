#pragma once

#include "data/objects/record.h"

// The texts of a test, as they stand in a section of its settings file.
class SContentDob : public SRecord<SContentDob> {
 public:
  SContentDob() { Start(); }

  SArray<SString> contentStrings;
};
extern template class SRecord<SContentDob>;
