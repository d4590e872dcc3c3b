#include "app/journal/spelling/user_lexicon.h"

#include <algorithm>
#include <sstream>

#include "app/journal/texts.h"
#include "data/objects/game_dob.h"
#include "framework/foundation/file_type.h"
#include "host/base/text.h"

using host::IsWordChar;

namespace {

constexpr std::string_view kFirstLine = "#LID \t0\r\n";
constexpr std::string_view kLineEnd = "\r\n";

bool IsPartOfWord(char c) { return IsWordChar(c) || c == '\'' || c == '-'; }

bool IsWord(std::string_view text) {
  return text.size() <= SUserLexicon::kLongestWord && std::ranges::any_of(text, IsWordChar) &&
         std::ranges::all_of(text, IsPartOfWord);
}

std::string_view GetWord(std::string_view line) {
  return line.substr(0, line.find_first_of("\t\r\n"));
}

// Calls `use` with each line, its end included.
template <class Use>
void ForEachLine(std::string_view text, Use use) {
  while (!text.empty()) {
    const size_t end = text.find('\n');
    const size_t size = end == std::string_view::npos ? text.size() : end + 1;
    use(text.substr(0, size));
    text.remove_prefix(size);
  }
}

}  // namespace

STextId SUserLexicon::Open() {
  file_.SetSpecialFolder(SFileSpec::kSettingsFolder);
  file_.SetChild("USER_LEX." + GetFileType(SOrbGameDob::GetFileTypeCode()).GetExtension());
  if (!file_.Exists()) file_.SaveContent(kFirstLine);
  host::File file;
  if (file.Open(file_.GetPath().view(), host::File::Mode::kRead) != host::FileError::kNone) {
    return text::kLexiconNotOpened;
  }
  const std::optional<std::string> text = file.ReadAll();
  if (!text) return text::kLexiconNotRead;
  Read(*text);
  return STextId();
}

void SUserLexicon::Read(std::string_view text) {
  words_.clear();
  parts_.clear();
  ForEachLine(text, [this](std::string_view line) {
    const std::string_view word = GetWord(line);
    if (!IsWord(word)) return;
    words_.emplace_back(word);
    std::istringstream parts(words_.back());
    for (std::string part; std::getline(parts, part, '-');) parts_.insert(part);
  });
}

template <class Change>
STextId SUserLexicon::ChangeFile(Change change) {
  host::File file;
  if (file.Open(file_.GetPath().view(), host::File::Mode::kWrite) != host::FileError::kNone) {
    return text::kLexiconNotOpened;
  }
  std::optional<std::string> text = file.ReadAll();
  if (!text) return text::kLexiconNotRead;
  Read(*text);
  if (const STextId error = change(*text)) return error;
  if (!file.Replace(*text)) return text::kLexiconNotWritten;
  Read(*text);
  return STextId();
}

STextId SUserLexicon::Add(std::string_view word) {
  if (!IsWord(word)) return text::kBadWord;
  return ChangeFile([&](std::string& text) {
    if (std::ranges::find(words_, word) != words_.end()) return text::kWordAlreadyThere;
    if (!text.empty() && !text.ends_with('\n')) text += kLineEnd;
    text.append(word).append("\ti").append(kLineEnd);
    return STextId();
  });
}

STextId SUserLexicon::Remove(std::string_view word) {
  return ChangeFile([&](std::string& text) {
    std::string rest;
    ForEachLine(text, [&](std::string_view line) {
      if (GetWord(line) != word) rest += line;
    });
    text = std::move(rest);
    return STextId();
  });
}
