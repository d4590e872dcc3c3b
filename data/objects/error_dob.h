#pragma once

#include "data/objects/record.h"

// How often each key was expected, and how often it was typed wrong.
class SDErrorDob : public SRecord<SDErrorDob> {
 public:
  // The keys by which errors are counted: the letters from 0 on, then these. Both characters of a
  // key share a number.
  enum SKeyIndex : int16_t {
    kKeyA = 0,
    kKey0 = 26,
    kKeySemicolon = 36,
    kKeyQuote = 37,
    kKeyComma = 38,
    kKeyPeriod = 39,
    kKeySlash = 40,
    kKeyLeftBracket = 41,
    kKeyRightBracket = 42,
    kKeyHyphen = 43,
    kKeyLeftShift = 44,
    kKeyRightShift = 45,
    kKeyEnter = 46,
    kKeySpace = 47,
    kKeyCount = 48,  // also stands for a character without a key
  };

  SDErrorDob() { Start(); }

  SArray<int32_t> keyTypedWrong;  // by SKeyIndex
  SArray<int32_t> keyTypedTotal;

  // For statistics that come from the disk: there is a counter for each key, and none is beyond
  // what anybody could type.
  void Repair();

  // Sums for a finger, from the left small finger (0) to the right one (9), or for the left (10) or
  // right hand (11).
  int32_t SumWrongByFinger(int group) const { return SumByFinger(keyTypedWrong, group); }
  int32_t SumTotalByFinger(int group) const { return SumByFinger(keyTypedTotal, group); }

 private:
  static int32_t SumByFinger(const SArray<int32_t>& counters, int group);
};
extern template class SRecord<SDErrorDob>;
