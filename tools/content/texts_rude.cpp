#include "tools/content/texts_rude.h"

#include <algorithm>

#include "host/base/text.h"
#include "tools/content/builder.h"
#include "tools/content/texts_source.h"

namespace {

bool IsLetter(char c) { return c >= 'a' && c <= 'z'; }

std::string ToSmallLetters(std::string_view text) {
  std::string small(text);
  for (char& c : small) c = host::ToLower(c);
  return small;
}

}  // namespace

RudeWords::RudeWords(Builder& builder) {
  TextSource source(builder, "texts/rude.txt");
  for (const TableRow& row : source.GetPart("words", 1)) {
    for (const std::string& pattern : SplitWords(row.cells[0])) Add(pattern);
  }
  for (const TableRow& row : source.GetPart("letters", 1)) {
    for (const std::string& letters : SplitWords(row.cells[0])) letters_.push_back(letters);
  }
}

void RudeWords::Add(const std::string& pattern) {
  if (pattern.starts_with('*')) return parts_.push_back(pattern.substr(1, pattern.size() - 2));
  if (pattern.ends_with('*')) return beginnings_.push_back(pattern.substr(0, pattern.size() - 1));
  words_.insert({pattern, pattern + 's'});
  if (pattern.ends_with('y')) words_.insert(pattern.substr(0, pattern.size() - 1) + "ies");
  if (pattern.find_last_of("hosxz") == pattern.size() - 1) words_.insert(pattern + "es");
}

bool RudeWords::Contains(std::string_view word) const {
  const std::string small = ToSmallLetters(word);
  const auto begins = [&](const std::string& beginning) { return small.starts_with(beginning); };
  const auto has = [&](const std::string& part) { return small.find(part) != std::string::npos; };
  return words_.contains(small) || std::ranges::any_of(beginnings_, begins) ||
         std::ranges::any_of(parts_, has);
}

std::string RudeWords::FindIn(std::string_view text) const {
  std::string small = ToSmallLetters(text);
  for (auto start = small.begin(); start != small.end();) {
    start = std::find_if(start, small.end(), IsLetter);
    const auto end = std::find_if_not(start, small.end(), IsLetter);
    if (const std::string word(start, end); Contains(word)) return word;
    start = end;
  }
  std::erase(small, ' ');
  for (const std::string& letters : letters_) {
    if (small.find(letters) != std::string::npos) return letters;
  }
  return {};
}

void CheckForRudeWords(Builder& builder) {
  const RudeWords rude(builder);
  for (const char* name : {"lessons_primary", "lessons_intermediate", "lessons_advanced", "drills",
                           "words", "dictation", "facts", "places", "stars"}) {
    const std::string file = std::string("texts/") + name + ".txt";
    for (const TableRow& row : ReadTable(builder.ReadSource(file), '|')) {
      for (const std::string& cell : row.cells) {
        const std::string found = rude.FindIn(cell);
        if (found.empty()) continue;
        builder.Complain(file + " line " + std::to_string(row.line),
                         "\"" + cell + "\" has something rude: " + found);
      }
    }
  }
}
