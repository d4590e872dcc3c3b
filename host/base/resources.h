// What a program carries with it: its texts by number, and palettes and bitmaps by name.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace host {

// Texts below number 20000 belong to the floors that all programs share. Each program adds a table of
// its own, in which the same number may mean another text.
struct TableText {
  int id;
  const char* text;
};
extern const std::span<const TableText> kSharedTexts;
extern const std::span<const TableText> kMainTexts;  // the main program, and the default
extern const std::span<const TableText> kImporterTexts;

// To be called before anything else. The table is sorted by id and outlives its use.
void UseTexts(std::span<const TableText> texts);

// The text of that number; null when there is none or when it is empty.
const char* FindText(int id);

// The bytes of a resource, such as ("_PAL", "Default"). Case doesn't matter. It is the file
// resources/KIND/NAME in the program's folder.
std::optional<std::string> LoadResource(std::string_view kind, std::string_view name);

}  // namespace host
