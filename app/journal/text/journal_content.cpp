#include "app/journal/text/journal_content.h"

#include <algorithm>
#include <array>
#include <set>
#include <sstream>
#include <string>

#include "host/base/text.h"

namespace {

// In small letters, between two empty ones. Each sign is a word of its own.
std::vector<std::string> GetWords(const std::string& text) {
  std::string spaced;
  for (const char c : text) {
    spaced += host::IsWordChar(c) ? std::string{host::ToLower(c)} : std::string{' ', c, ' '};
  }
  std::istringstream stream(spaced);
  std::vector<std::string> words{""};
  for (std::string word; stream >> word;) words.push_back(word);
  words.push_back("");
  return words;
}

}  // namespace

bool SJournalContent::HoldsMostOf(const SJournalContent& before) const {
  using Row = std::array<std::string, 3>;
  const std::vector<std::string> now = GetWords(text.GetChars()),
                                 old = GetWords(before.text.GetChars());
  std::set<Row> rows;
  for (size_t i = 2; i < now.size(); ++i) rows.insert({now[i - 2], now[i - 1], now[i]});
  std::vector<bool> stands(old.size());
  for (size_t i = 2; i < old.size(); ++i) {
    if (rows.contains(Row{old[i - 2], old[i - 1], old[i]}))
      stands[i - 2] = stands[i - 1] = stands[i] = true;
  }
  const auto gone = std::count(stands.begin() + 1, stands.end() - 1, false);
  return gone <= std::max<std::ptrdiff_t>(std::ssize(old) / 2 - 1, 1) &&
         pictures.size() >= before.pictures.size();
}
