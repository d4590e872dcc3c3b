#include "maker/people/name_list.h"

#include <algorithm>

#include "maker/people/texts.h"

SString ListNames(const std::vector<SString>& names, size_t most) {
  SString list;
  for (size_t i = 0; i < std::min(names.size(), most); ++i) {
    if (i > 0) list += ", ";
    list += names[i];
  }
  if (names.size() <= most) return list;
  return SString().FormatArgs(text::kNamesAndMore, list, std::to_string(names.size() - most));
}
