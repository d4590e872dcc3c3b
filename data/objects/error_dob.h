#pragma once

#include "data/objects/keyboard_keys.h"
#include "data/objects/record.h"

// How often each key was expected, and how often it was typed wrong.
class SDErrorDob : public SRecord<SDErrorDob> {
 public:
  SDErrorDob() { Start(); }

  SArray<int32_t> keyTypedWrong;  // by the rows of kKeys
  SArray<int32_t> keyTypedTotal;

  // For statistics that come from the disk: there is a counter for each key, and none is beyond
  // what anybody could type.
  void Repair();

  // Sums for a finger (FingerCode), or for the left (10) or right hand (11).
  int32_t SumWrongByFinger(int group) const { return SumByFinger(keyTypedWrong, group); }
  int32_t SumTotalByFinger(int group) const { return SumByFinger(keyTypedTotal, group); }

 private:
  static int32_t SumByFinger(const SArray<int32_t>& counters, int group);
};
extern template class SRecord<SDErrorDob>;
