// The small language of index keys and filters:
//
//   STR(STUDENTID,10,0)+STR(MISSIONNO,2,0)
//   CLASSID=12 .AND. MISSIONNO<=25 .AND. DATESTAMP>=STOD("20010307") .AND. .NOT.DELETED()
//
// Columns by name, NAME or TABLE->NAME; a bare name means the first table that has such a column.
// Numbers, "texts", STR(number,width,decimals), UPPER(text), STOD(text) and DELETED(), which asks
// the first table. "+" joins texts in their full width; ALLTRIM(text) is one without the blanks
// around it. Texts that are compared count as filled with blanks to the same length, so "" equals
// only a blank column. Case matters in texts alone.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engines/tables/column.h"

namespace tables {

class Expression {
 public:
  struct Source {
    std::string name;
    std::span<const Column> columns;
  };
  // One row for each source: a byte that is '*' in a deleted row, and the columns behind it.
  using Rows = const char* const*;

  // Null when the text is no expression or names a column that isn't there.
  static std::unique_ptr<Expression> Parse(std::string_view text, std::span<const Source> sources);

  char GetType() const { return nodes_.back().type; }  // C, N, D or L

  bool IsTrue(Rows rows) const { return IsTrue(nodes_.back(), rows); }
  double ToNumber(Rows rows) const { return ToNumber(nodes_.back(), rows); }
  std::string ToText(Rows rows) const;

  // The value as bytes that sort as the values do, always of the same length.
  int GetKeyWidth() const;
  void AppendKey(Rows rows, std::string* key) const;

  // Whether the row of that source, or of that and any later one, matters to the value.
  bool Uses(int source) const;
  bool UsesFrom(int source) const;

  // For finding rows by an index instead of looking at each: the numbers that a filter prescribes
  // for columns of the first source, and the only column that a key is made of, if there is one.
  struct Prescribed {
    const Column* column;
    double number;
  };
  std::vector<Prescribed> GetPrescribed() const;
  const Column* GetOnlyColumn() const;

 private:
  enum class Kind {
    kColumn,
    kNumber,
    kText,
    kStr,
    kUpper,
    kTrim,
    kDate,
    kDeleted,
    kJoin,
    kCompare,
    kAnd,
    kNot
  };
  struct Node {
    Kind kind;
    char type;
    int width = 0;  // of the value as text
    int left = -1;  // nodes that this one is made of
    int right = -1;
    int source = 0;  // kColumn
    const Column* column = nullptr;
    int decimals = 0;   // kStr
    double number = 0;  // kNumber
    std::string text;   // kText; kCompare: the operator
  };
  class Parser;

  bool IsTrue(const Node& node, Rows rows) const;
  double ToNumber(const Node& node, Rows rows) const;
  void AppendText(const Node& node, Rows rows, std::string* text) const;
  bool Compare(const Node& node, Rows rows) const;
  void AddPrescribed(const Node& node, std::vector<Prescribed>* found) const;

  std::vector<Node> nodes_;  // the parts before what they make up, so the last is the whole
};

}  // namespace tables
