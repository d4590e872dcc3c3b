#include "framework/foundation/dob.h"

#include "framework/foundation/dob_archive.h"

void SDob::Transfer(IDobArchive& archive) {
  if (archive.IsLoading()) {
    Reset();
    SetDirty(false);
  }
  TransferValues(archive);
}

SDateTime SDob::GetChangeStamp() const { return dirty_ ? SDateTime::Max : SDateTime::Zero; }

bool SDob::IsEqual(const SDob& other) const {
  return ClassId() == other.ClassId() && HasEqualValues(other);
}
