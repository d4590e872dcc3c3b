// The texts that people read. Each stands once, with its name, its number and its words, in the
// texts.h of the lowest floor that uses it, and is used by its name:
//
//   inline constexpr STextId kWasAdded{20624, "%1 was added."};
//   SString().FormatArgs(text::kWasAdded, name)
//
// \n ends a line, %1 to %5 and %s stand for what the program fills in, & stands before the letter
// that is the shortcut. The number stays when name or words change. tools/check_texts.py sees to it
// that no name or number is given twice, and that no text is left without a use.
#pragma once

#include <span>

struct STextId {
  constexpr STextId() = default;  // none: it reads as empty
  constexpr STextId(int ownNumber, const char* ownWords) : number(ownNumber), words(ownWords) {}

  constexpr explicit operator bool() const { return number != 0; }

  int number = 0;
  const char* words = "";
};

// None outside the list: for an index that comes from a file.
constexpr STextId TextAt(std::span<const STextId> list, int index) {
  return index >= 0 && static_cast<size_t>(index) < list.size() ? list[index] : STextId();
}
