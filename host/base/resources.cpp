#include "host/base/resources.h"

#include <algorithm>

#include "host/base/files.h"
#include "host/base/folders.h"

namespace host {
namespace {

constexpr int kFirstOwnText = 20000;

std::span<const TableText> chosenTexts;

}  // namespace

void UseTexts(std::span<const TableText> texts) { chosenTexts = texts; }

const char* FindText(int id) {
  const auto own = chosenTexts.empty() ? kMainTexts : chosenTexts;
  const auto texts = id < kFirstOwnText ? kSharedTexts : own;
  const auto found = std::lower_bound(texts.begin(), texts.end(), id,
                                      [](const TableText& entry, int i) { return entry.id < i; });
  return found != texts.end() && found->id == id && found->text[0] ? found->text : nullptr;
}

std::optional<std::string> LoadResource(std::string_view kind, std::string_view name) {
  std::string path = ProgramFolder() + "resources/";
  path += kind;
  path += kSeparator;
  path += name;
  return LoadFile(path);
}

}  // namespace host
