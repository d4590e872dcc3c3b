#include "tools/content/name_table.h"

#include <cstdlib>
#include <map>
#include <sstream>

#include "tools/content/builder.h"

namespace {

using Words = std::vector<std::string>;

class Expander {
 public:
  void Define(const std::string& name, const Words& words) {
    Words& set = sets_[name];
    set.insert(set.end(), words.begin(), words.end());
  }

  // A word with "{A}" becomes one word for each element of A. Where it stands twice in a word, it
  // is the same element both times.
  void Expand(const std::string& word, Words& result) const {
    const size_t open = word.find('{'), close = word.find('}', open);
    if (close == std::string::npos) return result.push_back(word);
    const std::string set = word.substr(open, close + 1 - open);
    for (const std::string& element : GetElements(set.substr(1, set.size() - 2))) {
      std::string one = word;
      for (size_t at = one.find(set); at != std::string::npos; at = one.find(set)) {
        one.replace(at, set.size(), element);
      }
      Expand(one, result);
    }
  }

 private:
  Words GetElements(const std::string& set) const {
    if (const auto named = sets_.find(set); named != sets_.end()) return named->second;
    Words elements;
    const size_t dash = set.find('-');
    if (dash != std::string::npos) {
      const int last = std::atoi(set.c_str() + dash + 1);
      for (int i = std::atoi(set.c_str()); i <= last; ++i) elements.push_back(std::to_string(i));
      return elements;
    }
    std::istringstream list(set + ',');
    for (std::string element; std::getline(list, element, ',');) elements.push_back(element);
    return elements;
  }

  std::map<std::string, Words> sets_;
};

}  // namespace

std::vector<NeededNames> ReadNameTable(Builder& builder) {
  std::vector<NeededNames> table;
  Expander expander;
  Words pools;
  for (const TableRow& row : ReadTable(builder.ReadSource(kNameTable), '\n')) {
    std::istringstream line(row.cells[0]);
    std::string kind, first;
    line >> kind >> first;
    Words rest;
    for (std::string word; line >> word;) expander.Expand(word, rest);
    if (kind == "set") {
      expander.Define(first, rest);
      continue;
    }
    NeededNames needed{row.line, {}, kind, {}, rest};
    expander.Expand(first, needed.first);
    if (kind == "pool") pools = needed.first;
    needed.pools = pools;
    table.push_back(std::move(needed));
  }
  return table;
}
