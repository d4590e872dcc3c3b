#include "engines/tables/relation.h"

#include <algorithm>

namespace tables {

bool Relation::Join(const Table& parent, std::string_view expression, Table& table, int tag,
                    bool meetsAll) {
  const auto place =
      std::find_if(members_.begin(), members_.end(),
                   [&parent](const Member& member) { return member.table == &parent; });
  if (place == members_.end() || (tag == Table::kNoTag && expression.empty())) return false;

  const Expression::Source source{parent.GetName(), parent.GetColumns()};
  Member member;
  member.table = &table;
  member.parent = static_cast<int>(place - members_.begin());
  member.expression =
      Expression::Parse(expression.empty() ? table.GetTagSpec(tag).key : expression, {&source, 1});
  member.tag = tag;
  member.meetsAll = meetsAll;
  const char type = tag == Table::kNoTag ? 'N' : table.GetTagKey(tag).GetType();
  if (!member.expression || member.expression->GetType() != type) return false;
  members_.push_back(std::move(member));
  return true;
}

bool Relation::ParseOver(std::string_view text, std::unique_ptr<Expression>* expression) const {
  std::unique_ptr<Expression> parsed;
  if (!text.empty()) {
    std::vector<Expression::Source> sources;
    for (const Member& member : members_) {
      sources.push_back({member.table->GetName(), member.table->GetColumns()});
    }
    parsed = Expression::Parse(text, sources);
    if (!parsed) return false;
  }
  *expression = std::move(parsed);
  return true;
}

bool Relation::SetFilter(std::string_view text) {
  std::unique_ptr<Expression> filter;
  if (!ParseOver(text, &filter) || (filter && filter->GetType() != 'L')) return false;
  filter_ = std::move(filter);
  return true;
}

bool Relation::SetSort(std::string_view text) { return ParseOver(text, &sort_); }

// The rows of the first table that the filter might let pass: by the number that it asks for, where
// a tag knows those rows, or else all rows in their order.
std::vector<uint32_t> Relation::FindCandidates(bool* isOrdered) const {
  Table& first = *members_[0].table;
  std::vector<std::pair<int, std::string>> keys;
  const auto prescribed =
      filter_ ? filter_->GetPrescribed() : std::vector<Expression::Prescribed>();
  for (const auto& [column, number] : prescribed) {
    for (int tag = 0; tag < first.GetTagCount(); ++tag) {
      const bool knowsAll = first.GetTagSpec(tag).filter.empty();
      if (!knowsAll || first.GetTagKey(tag).GetOnlyColumn() != column) continue;
      std::string key = first.MakeKey(tag, number);
      if (!key.empty()) keys.emplace_back(tag, std::move(key));
    }
  }
  *isOrdered = keys.empty();
  if (keys.empty()) return first.FindRows(first.GetSelectedTag(), "");
  // A class may have a hundred thousand results and its student a few: no number is followed much
  // further than the one with the fewest rows.
  for (size_t most = 10;; most *= 10) {
    for (const auto& [tag, key] : keys) {
      if (first.CountRows(tag, key, most) < most) return first.FindRows(tag, key);
    }
  }
}

// Readies the members for a new search. Rows of which no column matters needn't be read.
bool Relation::StartSearch() {
  for (size_t i = 0; i < members_.size(); ++i) {
    const int source = static_cast<int>(i);
    Member& member = members_[i];
    member.matches.clear();
    member.row = 0;
    member.isLookedAt = i == 0 || (filter_ && filter_->Uses(source)) ||
                        (sort_ && sort_->Uses(source)) ||
                        std::any_of(members_.begin() + 1, members_.end(),
                                    [source](const Member& m) { return m.parent == source; });
    if (!member.table->Flush()) return false;
  }
  found_.clear();
  return true;
}

bool Relation::FindRows() {
  if (!StartSearch()) return false;
  Member& first = members_[0];
  const int tag = first.table->GetSelectedTag();
  const bool canFilterFirst = filter_ && !filter_->UsesFrom(1);
  bool isOrdered;
  for (const uint32_t row : FindCandidates(&isOrdered)) {
    Read(first, row);
    std::string place;
    if (first.row == 0 || (canFilterFirst && !filter_->IsTrue(GetBytes().data())) ||
        (!isOrdered && tag != Table::kNoTag &&
         !first.table->GetEntry(tag, first.bytes, row, &place))) {
      continue;
    }
    MeetOthers(1, place);
  }
  if (!isOrdered || sort_) {
    std::stable_sort(found_.begin(), found_.end(),
                     [](const Found& a, const Found& b) { return a.place < b.place; });
  }
  rows_.clear();
  for (const Found& found : found_) rows_.insert(rows_.end(), found.rows.begin(), found.rows.end());
  found_.clear();
  return true;
}

// Joins the rows of this member and those behind it to what was found for the ones before.
void Relation::MeetOthers(size_t index, const std::string& place) {
  if (index < members_.size()) {
    Member& member = members_[index];
    const std::vector<uint32_t>& matches = FindMatches(member);
    if (matches.empty()) {
      Read(member, 0);
      MeetOthers(index + 1, place);
    }
    for (const uint32_t row : matches) {
      Read(member, row);
      MeetOthers(index + 1, place);
      if (!member.meetsAll) break;
    }
    return;
  }
  if (filter_ && !filter_->IsTrue(GetBytes().data())) return;
  Found found{place, {}};
  for (const Member& member : members_) found.rows.push_back(member.row);
  if (sort_) {
    found.place.clear();
    sort_->AppendKey(GetBytes().data(), &found.place);
  }
  found_.push_back(std::move(found));
}

std::vector<const char*> Relation::GetBytes() const {
  std::vector<const char*> bytes;
  for (const Member& member : members_) bytes.push_back(member.bytes.data());
  return bytes;
}

const std::vector<uint32_t>& Relation::FindMatches(Member& member) {
  const char* const parent[] = {members_[member.parent].bytes.data()};
  std::string key;
  member.expression->AppendKey(parent, &key);
  const auto [known, isNew] = member.matches.try_emplace(key);
  if (!isNew) return known->second;
  if (member.tag == Table::kNoTag) {
    const double row = member.expression->ToNumber(parent);
    if (row >= 1 && row <= member.table->GetRowCount()) {
      known->second = {static_cast<uint32_t>(row)};
    }
  } else {
    if (member.expression->GetType() == 'C') {
      key.resize(member.table->GetTagKey(member.tag).GetKeyWidth(), ' ');
    }
    known->second = member.table->FindRows(member.tag, key);
  }
  return known->second;
}

void Relation::Read(Member& member, uint32_t row) {
  if (row != 0 && row == member.row) return;
  member.row = row;
  if (!member.isLookedAt) return;
  if (row != 0 && !member.table->ReadRow(row, &member.bytes)) member.row = 0;
  if (member.row == 0) member.bytes.assign(member.table->GetRowBytes().size(), ' ');
}

bool Relation::GoTo(size_t place) {
  place_ = std::min(place, GetCount());
  bool isGood = true;
  for (size_t i = 0; i < members_.size(); ++i) {
    Table& table = *members_[i].table;
    const uint32_t row = IsAtEnd() ? 0 : rows_[place_ * members_.size() + i];
    isGood = (row == 0 ? table.GoToEnd() : table.GoTo(row)) && isGood;
  }
  return isGood;
}

bool Relation::GoToFirst() { return FindRows() && GoTo(0); }

bool Relation::GoToLast() { return FindRows() && GoTo(GetCount() > 0 ? GetCount() - 1 : 0); }

bool Relation::Skip(int32_t count) {
  const int64_t target = static_cast<int64_t>(place_) + count;
  return GoTo(static_cast<size_t>(std::max<int64_t>(target, 0)));
}

bool Relation::Refresh() {
  const uint32_t row = members_[0].table->GetPosition();
  if (!FindRows()) return false;
  for (size_t place = 0; place < GetCount(); ++place) {
    if (rows_[place * members_.size()] == row) return GoTo(place);
  }
  return GoTo(0);
}

}  // namespace tables
