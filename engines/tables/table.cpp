#include "engines/tables/table.h"

#include <algorithm>
#include <numeric>

#include "host/base/text.h"

namespace tables {

// --- Columns

std::string Field::GetText() const {
  if (column_.type == 'M') return GetMemo();
  return table_.row_.substr(column_.offset, column_.width);
}

bool Field::SetText(std::string_view text) {
  if (!table_.IsOnRow()) return false;
  if (column_.type == 'M') {
    *ChangeMemo() = text;
    return true;
  }
  const size_t width = static_cast<size_t>(column_.width);
  if (text.size() > width) return false;
  std::string padded(text);
  padded.resize(width, ' ');
  table_.row_.replace(column_.offset, width, padded);
  table_.isChanged_ = true;
  return true;
}

bool Field::SetNumber(double number) {
  const std::string text = FormatNumber(number, column_.width, column_.decimals);
  return !text.empty() && SetText(text);
}

const std::string& Field::GetMemo() const { return table_.GetMemo(column_).bytes; }

std::string* Field::ChangeMemo() {
  if (!table_.IsOnRow()) return nullptr;
  Table::Memo& memo = table_.GetMemo(column_);
  memo.isChanged = table_.isChanged_ = true;
  return &memo.bytes;
}

Field* Table::GetField(int index) {
  return index >= 0 && index < static_cast<int>(fields_.size()) ? &fields_[index] : nullptr;
}

Field* Table::FindField(std::string_view name) {
  for (Field& field : fields_) {
    if (host::EqualNoCase(field.GetColumn().name, name)) return &field;
  }
  return nullptr;
}

// The memo of the present row, read when it is first asked for.
Table::Memo& Table::GetMemo(const Column& column) {
  Memo& memo = memos_[&column - columns_.data()];
  if (!memo.isLoaded) {
    memo = {};
    memo.isLoaded = true;
    if (!ReadMemo(column, row_, &memo.bytes)) ++readFailures_;
  }
  return memo;
}

// False when it can't be read. Empty when the row has none there.
bool Table::ReadMemo(const Column& column, std::string_view row, std::string* memo) const {
  const double number = ToNumber(row.substr(column.offset, column.width));
  memo->clear();
  return !(number >= 1 && number <= UINT32_MAX) ||
         memoFile_.Read(static_cast<uint32_t>(number), memo);
}

// --- Rows in the file

uint32_t Table::GetRowCount() const {
  if (alone_) return rowCount_;
  return static_cast<uint32_t>(std::max<int64_t>(0, file_.GetSize() - headerLength_) / rowLength_);
}

bool Table::ReadRow(uint32_t row, std::string* bytes) {
  const Turn turn(*this, false);
  bytes->resize(static_cast<size_t>(rowLength_));
  const bool isThere = turn && row >= 1 && row <= GetRowCount();
  const bool isRead = isThere &&
                      file_.ReadAt(GetOffset(row), bytes->data(), rowLength_) == rowLength_ &&
                      !IsLost(*bytes);
  if (!isRead) ++readFailures_;
  if (isThere && !isRead) hasLostRows_ = true;
  return isRead;
}

// Whether a new row can lie there: right behind the last one, and before none.
bool Table::IsFree(uint32_t row) {
  const int64_t size = file_.GetSize();
  const bool isFree = size >= GetOffset(row) && size < GetOffset(row + 1);
  hasLostRows_ = hasLostRows_ || !isFree;
  return isFree;
}

bool Table::WriteRow(uint32_t row, bool isNew) {
  isOnDisk_ = false;
  std::string bytes = row_;
  if (isNew) bytes += '\x1A';  // ends the rows
  const int64_t size = static_cast<int64_t>(bytes.size());
  if (file_.WriteAt(GetOffset(row), bytes.data(), size) == size) return true;
  if (isNew) file_.SetSize(GetOffset(row));
  return false;
}

bool Table::WriteMemos() {
  for (const Column& column : columns_) {
    Memo& memo = memos_[&column - columns_.data()];
    if (!memo.isChanged) continue;
    std::string number(column.width, ' ');  // an empty memo needs none
    if (!memo.bytes.empty()) {
      const uint32_t written = memoFile_.Append(memo.bytes);
      if (written == 0) return false;
      number = FormatNumber(written, column.width, 0);
      if (number.empty()) return false;
    }
    row_.replace(column.offset, column.width, number);
    memo.isChanged = false;
  }
  return true;
}

bool Table::FlushToDisk() {
  const bool hasMemos = memoFile_.IsOpen();
  if (!isOnDisk_ || !alone_) isOnDisk_ = (!hasMemos || memoFile_.Flush()) && file_.Flush();
  return isOnDisk_;
}

// --- Moving

uint32_t Table::GetPosition() const { return IsAtEnd() ? GetRowCount() + 1 : position_; }

void Table::StandOn(uint32_t position, std::string row) {
  isAppending_ = isChanged_ = false;
  for (Memo& memo : memos_) memo.isLoaded = memo.isChanged = false;
  position_ = position;
  row_ = std::move(row);
}

bool Table::Load(uint32_t row) {
  std::string bytes;
  if (!ReadRow(row, &bytes)) return LoadEnd() && false;
  StandOn(row, std::move(bytes));
  return true;
}

bool Table::LoadEnd() {
  StandOn(kEnd, std::string(static_cast<size_t>(rowLength_), ' '));
  return true;
}

bool Table::GoTo(uint32_t row) {
  // Nobody else can have changed it.
  const bool isThere = alone_ && row == position_ && !isChanged_ && !isAppending_;
  return isThere || (Flush() && Load(row));
}

bool Table::GoToEnd() { return Flush() && LoadEnd(); }

bool Table::GoToFirst() {
  if (!Flush()) return false;
  if (selectedTag_ == kNoTag) return GetRowCount() > 0 ? Load(1) : LoadEnd();
  return MoveToEntry([this] { return index_->FindNext(selectedTag_, ""); });
}

bool Table::GoToLast() { return GoToEnd() && (GetRowCount() == 0 || Skip(-1)); }

bool Table::Skip(int32_t count) {
  if (!Flush()) return false;
  if (selectedTag_ == kNoTag) {
    const int64_t target = std::max<int64_t>(1, int64_t{GetPosition()} + count);
    return target <= GetRowCount() ? Load(static_cast<uint32_t>(target)) : LoadEnd();
  }
  std::string place;  // before the first row
  if (position_ != 0) place = MakeEntry(selectedTag_, row_, position_);
  if (IsAtEnd()) place.assign(place.size() + 1, '\xFF');
  return MoveToEntry([this, place, count] { return FindFrom(place, count); });
}

// The entry that lies so many further in the selected tag. Forwards, none is left in the end;
// backwards, the first one is.
std::string Table::FindFrom(std::string entry, int32_t count) {
  for (; count < 0; ++count) {
    std::string previous = index_->FindPrevious(selectedTag_, entry);
    if (previous.empty()) return index_->FindNext(selectedTag_, entry);
    entry = std::move(previous);
  }
  for (; count > 0; --count) {
    entry = index_->FindNext(selectedTag_, entry + '\0');
    if (entry.empty()) break;
  }
  return entry;
}

// Makes a search in the tags. Where they turn out to be wrong the next turn begins by building them
// anew, and the search is made once more.
bool Table::Search(const std::function<bool()>& find) {
  for (int attempt = 0; attempt < 2; ++attempt) {
    const Turn turn(*this, false);
    if (!turn) break;
    const bool isDone = find();
    if (index_->IsDamaged()) continue;
    if (index_->LacksRows()) ++readFailures_;
    return isDone;
  }
  ++readFailures_;
  return false;
}

// Reads the row of an entry. Tags that have it in another place than it belongs in are wrong.
bool Table::ReadEntry(int tag, std::string_view entry, std::string* bytes) {
  const uint32_t row = GetRowOf(entry);
  const bool isThere = row >= 1 && row <= GetRowCount();
  std::string own;
  const bool isTrue =
      isThere && ReadRow(row, bytes) && GetEntry(tag, *bytes, row, &own) && own == entry;
  if (!isTrue) index_->SetDamaged();
  return !index_->IsDamaged();
}

bool Table::MoveToEntry(const std::function<std::string()>& find) {
  std::string entry, bytes;
  const bool isKnown = Search([&] {
    entry = find();
    return entry.empty() || ReadEntry(selectedTag_, entry, &bytes);
  });
  if (!isKnown || entry.empty()) return LoadEnd() && isKnown;
  StandOn(GetRowOf(entry), std::move(bytes));
  return true;
}

bool Table::ReadLastRow(int tag, std::string* bytes) {
  return Search([&] {
    bytes->clear();
    const std::string last = index_->FindPrevious(tag, std::string(kWidestKey, '\xFF'));
    // The last one may be among those that could not be read.
    return !index_->LacksRows() && (last.empty() || ReadEntry(tag, last, bytes));
  });
}

// --- Tags

int Table::FindTag(std::string_view name) const {
  for (int tag = 0; tag < GetTagCount(); ++tag) {
    if (host::EqualNoCase(GetTagSpec(tag).name, name)) return tag;
  }
  return kNoTag;
}

std::string Table::MakeEntry(int tag, const std::string& bytes, uint32_t row) const {
  const char* const rows[] = {bytes.data()};
  std::string entry;
  tags_[tag].key->AppendKey(rows, &entry);
  for (int shift = 24; shift >= 0; shift -= 8) entry += static_cast<char>(row >> shift);
  return entry;
}

uint32_t Table::GetRowOf(std::string_view entry) {
  uint32_t row = 0;
  for (char c : entry.substr(entry.size() - sizeof row)) row = row << 8 | static_cast<uint8_t>(c);
  return row;
}

bool Table::GetEntry(int tag, const std::string& bytes, uint32_t row, std::string* entry) const {
  const char* const rows[] = {bytes.data()};
  if (tags_[tag].filter && !tags_[tag].filter->IsTrue(rows)) return false;
  *entry = MakeEntry(tag, bytes, row);
  return true;
}

std::string Table::GetKey() const {
  if (selectedTag_ == kNoTag) return {};
  std::string entry = MakeEntry(selectedTag_, row_, 0);
  entry.resize(entry.size() - sizeof(uint32_t));
  return entry;
}

bool Table::Seek(std::string_view key) {
  if (selectedTag_ == kNoTag || !Flush()) return false;
  bool isEqual = false;
  return MoveToEntry([&] {
           const std::string entry = index_->FindNext(selectedTag_, key);
           isEqual = !entry.empty() && entry.starts_with(key);
           return entry;
         }) &&
         isEqual;
}

std::string Table::MakeKey(int tag, double number) const {
  const Column* const column = GetTagKey(tag).GetOnlyColumn();
  const std::string text =
      column ? FormatNumber(number, column->width, column->decimals) : std::string();
  if (text.empty() || ToNumber(text) != number) return {};
  std::string example(static_cast<size_t>(rowLength_), ' '), key;
  example.replace(column->offset, text.size(), text);
  const char* const row[] = {example.data()};
  GetTagKey(tag).AppendKey(row, &key);
  return key;
}

size_t Table::CountRows(int tag, std::string_view key, size_t most) {
  size_t count = 0;
  Search([&] {
    count = 0;
    index_->ForEach(
        tag, key, [&](std::string_view entry) { return entry.starts_with(key) && ++count < most; });
    return true;
  });
  return count;
}

std::vector<uint32_t> Table::FindRows(int tag, std::string_view key) {
  std::vector<uint32_t> rows;
  if (tag == kNoTag) {
    rows.resize(GetRowCount());
    std::iota(rows.begin(), rows.end(), 1);
    return rows;
  }
  std::string bytes;
  Search([&] {
    rows.clear();
    index_->ForEach(tag, key, [&](std::string_view entry) {
      if (!entry.starts_with(key)) return false;
      // Without a key it's all rows anyway, and whoever reads them sees what they are.
      if (key.empty() || ReadEntry(tag, entry, &bytes)) rows.push_back(GetRowOf(entry));
      return true;
    });
    return true;
  });
  return rows;
}

// Takes the row out of the places that it had before, and puts it where it belongs now. What goes
// wrong here marks the index as damaged; the row itself is safe.
void Table::UpdateTags(uint32_t row, const std::string* before) {
  std::string oldEntry, newEntry;
  for (int tag = 0; tag < GetTagCount(); ++tag) {
    const bool wasIn = before && GetEntry(tag, *before, row, &oldEntry);
    const bool isIn = GetEntry(tag, row_, row, &newEntry);
    if (wasIn && isIn && oldEntry == newEntry) continue;
    if (wasIn) index_->Remove(tag, oldEntry);
    if (isIn) index_->Insert(tag, newEntry);
  }
}

// --- Changing

// Marks rows that lie side by side, by one write. `lost` gets the entries that leave the tags.
bool Table::MarkDeleted(uint32_t first, const std::string& rows, std::vector<std::string>* lost) {
  const size_t length = static_cast<size_t>(rowLength_);
  std::string marked = rows, entry;
  for (size_t at = 0; at < marked.size(); at += length) marked[at] = '*';
  const int64_t size = std::ssize(marked);
  if (file_.WriteAt(GetOffset(first), marked.data(), size) != size) {
    if (index_) index_->SetDamaged();  // some of them may be marked
    return false;
  }
  for (size_t at = 0; at < marked.size(); at += length) {
    const std::string before = rows.substr(at, length), after = marked.substr(at, length);
    const uint32_t row = first + static_cast<uint32_t>(at / length);
    for (int tag = 0; tag < GetTagCount(); ++tag) {
      const bool wasIn = GetEntry(tag, before, row, &entry),
                 isIn = GetEntry(tag, after, row, &entry);
      if (wasIn && !isIn) (*lost)[tag] += entry;
      if (isIn && !wasIn) index_->Insert(tag, entry);
    }
  }
  return true;
}

bool Table::DeleteRows(const std::vector<uint32_t>& rows) {
  if (!GoToEnd()) return false;
  const Turn turn(*this, true);
  constexpr uint32_t kMostAtOnce = 512;
  std::vector<std::string> lost(tags_.size());  // entries, by tag
  std::string bytes, together;
  isOnDisk_ = false;
  bool isGood = turn || rows.empty();
  for (size_t next = 0; isGood && next < rows.size();) {
    // A row that stays is never written.
    const uint32_t first = rows[next];
    uint32_t count = 0;
    together.clear();
    while (isGood && next < rows.size() && count < kMostAtOnce && rows[next] == first + count) {
      isGood = ReadRow(rows[next++], &bytes);
      if (isGood) together += bytes;
      ++count;
    }
    isGood = MarkDeleted(first, together, &lost) && isGood;
  }
  for (int tag = 0; tag < GetTagCount(); ++tag) index_->Remove(tag, std::move(lost[tag]));
  return isGood;
}

void Table::SetDeleted(bool deleted) {
  if (!IsOnRow()) return;
  row_[0] = deleted ? '*' : ' ';
  isChanged_ = true;
}

bool Table::Flush() {
  if (!isChanged_ || isAppending_ || !IsOnRow()) return true;
  const Turn turn(*this, true);
  std::string before;
  if (!turn || !ReadRow(position_, &before) || !WriteMemos() || !WriteRow(position_, false)) {
    return false;
  }
  UpdateTags(position_, &before);
  isChanged_ = false;
  return true;
}

void Table::Revert() {
  if (isChanged_ && !isAppending_) Load(position_);
}

bool Table::StartAppend() {
  if (!GoToEnd()) return false;
  isAppending_ = true;
  return true;
}

bool Table::Append() {
  if (!isAppending_) return false;
  const Turn turn(*this, true);
  const uint32_t row = GetRowCount() + 1;
  if (!turn || row > kMostRows || !IsFree(row) || !WriteMemos() || !WriteRow(row, true)) {
    return false;
  }
  WriteCount(row);  // for other programs; we go by the length of the file
  rowCount_ = position_ = row;
  UpdateTags(row, nullptr);
  isAppending_ = isChanged_ = false;
  return true;
}

}  // namespace tables
