#include "framework/foundation/maps.h"

#include <algorithm>
#include <iterator>

#include "host/base/text.h"

uint32_t HashString(const char* text, bool ignoreCase) {
  uint32_t hash = 0;
  for (; *text; ++text) {
    const char c = ignoreCase ? host::ToUpper(*text) : *text;
    hash = hash * 33 + static_cast<uint32_t>(static_cast<signed char>(c));
  }
  return hash;
}

uint32_t SuggestHashTableSize(int32_t expectedCount) {
  static constexpr uint32_t kPrimes[] = {17,  23,  43,  67,  89,  109, 131, 151, 173, 193, 223,
                                         251, 271, 293, 313, 337, 359, 379, 401, 421, 443, 463,
                                         487, 509, 541, 563, 587, 607, 631, 653, 673, 701, 727,
                                         751, 773, 797, 821, 853, 877, 907, 929, 953, 977, 997};
  const int64_t wanted = std::max<int64_t>(int64_t{expectedCount} + expectedCount / 5, 0);
  const uint32_t* const found = std::upper_bound(std::begin(kPrimes), std::end(kPrimes), wanted);
  return found == std::end(kPrimes) ? 997 : *found;
}
