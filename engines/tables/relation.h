// Tables joined to one another: each row of the first table together with the rows that belong to
// it in the others.
//
// Moving the relation moves its tables. The rows are found anew by GoToFirst, GoToLast and Refresh,
// and keep their number and order in between. The first table's selected tag decides which rows
// take part and in what order, unless a sort expression says otherwise. A filter that asks for a
// certain number in a column that has an unfiltered tag looks only at the rows with that number.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engines/tables/expression.h"
#include "engines/tables/table.h"

namespace tables {

class Relation {
 public:
  // The tables, and the tags that are named below, outlive the relation.
  explicit Relation(Table& first) : members_(1) { members_[0].table = &first; }

  // Every row of `parent`, which is in the relation already, meets the first row of `table` whose
  // key in the tag equals the expression over the parent's row; or, with `meetsAll`, each such row
  // in turn. Where there is none, the columns of `table` read as blank. An empty expression means
  // the tag's own; without a tag, the expression is the number of the row.
  bool Join(const Table& parent, std::string_view expression, Table& table, int tag, bool meetsAll);

  // Filter and order may name columns of all tables. Empty for none; an expression that can't be
  // used changes nothing.
  bool SetFilter(std::string_view expression);
  bool SetSort(std::string_view expression);

  bool GoToFirst();
  bool GoToLast();
  // Stops behind the last row, or on the first one.
  bool Skip(int32_t count);
  bool IsAtEnd() const { return place_ >= GetCount(); }
  // Finds the rows anew and stays with the first table's row if it is still among them.
  bool Refresh();

 private:
  struct Member {
    Table* table = nullptr;
    int parent = 0;
    std::unique_ptr<Expression> expression;
    int tag = Table::kNoTag;
    bool meetsAll = false;
    bool isLookedAt = false;  // finding rows takes its columns and not only its row's number
    // While rows are being found:
    std::map<std::string, std::vector<uint32_t>> matches;  // by the value of the expression
    uint32_t row = 0;                                      // 0 when there is none
    std::string bytes;
  };

  size_t GetCount() const { return rows_.size() / members_.size(); }
  bool ParseOver(std::string_view text, std::unique_ptr<Expression>* expression) const;
  std::vector<uint32_t> FindCandidates(bool* isOrdered) const;
  bool StartSearch();
  bool FindRows();
  std::vector<const char*> GetBytes() const;
  void MeetOthers(size_t member, const std::string& place);
  const std::vector<uint32_t>& FindMatches(Member& member);
  void Read(Member& member, uint32_t row);
  bool GoTo(size_t place);

  std::vector<Member> members_;
  std::unique_ptr<Expression> filter_;
  std::unique_ptr<Expression> sort_;

  struct Found {
    std::string place;           // sorts
    std::vector<uint32_t> rows;  // one of each member
  };
  std::vector<Found> found_;    // only while rows are being found; sorted, they become `rows_`
  std::vector<uint32_t> rows_;  // one of each member, 0 for none; then those of the next place
  size_t place_ = 0;
};

}  // namespace tables
