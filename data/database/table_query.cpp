#include "data/database/table_query.h"

STableQuery::STableQuery(STableConnection& connection, const Setup& setup)
    : IDBQuery(connection),
      info_(*connection.FindTable(setup.table)),
      tag_(setup.tag),
      idField_(setup.idField),
      usedIds_(setup.references) {
  usedIds_.push_back({setup.table, setup.idField, setup.idTag});
}

bool STableQuery::SetTag(const SString& tag) {
  if (IsOpen() && !(WriteBack() && info_.SelectTag(tag) && Read())) return false;
  tag_ = tag;
  return true;
}

bool STableQuery::Open() {
  if (IsOpen()) return true;
  if (!connection_.IsOpen() || (connection_.HasTags() && !info_.SelectTag(tag_))) return false;
  table_ = info_.GetTable();
  connection_.OnQueryOpened(*this);
  return true;
}

void STableQuery::Close() {
  if (!IsOpen()) return;
  // A row that can't be written is given up. Otherwise it would be written when the query is used
  // next, over the row on which it then stands.
  if (!WriteBack()) bound_->SetDirty(false);
  if (!table_->Flush()) table_->Revert();
  Unlock();
  UnlockRecord();
  UnlockAppend();
  table_ = nullptr;
  connection_.OnQueryClosed(*this);
}

// --- Locks

bool STableQuery::LockAll() {
  if (IsLocked()) return true;
  if (!IsOpen() || !connection_.LockTimed([this] { return table_->LockAll(); }, true)) return false;
  // The lock of the whole table contains those of single rows.
  lockedRecord_ = 0;
  isAppendLocked_ = false;
  isTableLocked_ = true;
  return true;
}

void STableQuery::Unlock() {
  if (!isTableLocked_) return;
  WriteBack();
  table_->UnlockAll();
  isTableLocked_ = false;
}

bool STableQuery::IsRecordLocked() const {
  return IsLocked() || (lockedRecord_ != 0 && lockedRecord_ == table_->GetPosition());
}

bool STableQuery::LockRecord() {
  if (IsRecordLocked()) return true;
  if (!IsOpen() || Eof()) return false;
  UnlockRecord();
  const uint32_t record = table_->GetPosition();
  if (!connection_.LockTimed([&] { return table_->LockRow(record); })) return false;
  lockedRecord_ = record;
  return true;
}

void STableQuery::UnlockRecord() {
  if (lockedRecord_ == 0) return;
  if (lockedRecord_ == table_->GetPosition()) WriteBack();
  table_->UnlockRow(lockedRecord_);
  lockedRecord_ = 0;
}

bool STableQuery::LockAppend() {
  if (IsAppendLocked()) return true;
  isAppendLocked_ = IsOpen() && connection_.LockTimed([this] { return table_->LockAppend(); });
  return isAppendLocked_;
}

void STableQuery::UnlockAppend() {
  if (isAppendLocked_) table_->UnlockAppend();
  isAppendLocked_ = false;
}

// --- Moving

bool STableQuery::WriteObject(SDob& object) {
  if (Eof()) {  // there is no row that could take it
    object.SetDirty(false);
    return true;
  }
  const bool wasLocked = IsRecordLocked();
  if (!LockRecord()) return false;
  const bool isWritten = StoreIntoRow(object, info_) && table_->Flush();
  if (isWritten) object.SetDirty(false);
  if (!wasLocked) {
    table_->UnlockRow(lockedRecord_);
    lockedRecord_ = 0;
  }
  return isWritten;
}

template <class Move>
bool STableQuery::MoveBy(Move move) {
  return IsOpen() && WriteBack() && move() && Read();
}

bool STableQuery::Top() {
  return MoveBy([this] { return table_->GoToFirst(); });
}
bool STableQuery::Bottom() {
  return MoveBy([this] { return table_->GoToLast(); });
}
bool STableQuery::GoEof() {
  return MoveBy([this] { return table_->GoToEnd(); });
}

bool STableQuery::Skip(int32_t count) {
  if (!IsOpen() || (count > 0 && Eof())) return false;
  const uint32_t before = table_->GetPosition();
  return MoveBy([&] { return table_->Skip(count); }) && table_->GetPosition() != before;
}

bool STableQuery::Eof() const { return !IsOpen() || !table_->IsOnRow(); }

int32_t STableQuery::RecordCount() const {
  return IsOpen() ? static_cast<int32_t>(table_->GetRowCount()) : -1;
}

void STableQuery::Return(uint32_t position) {
  if (position >= 1 && position <= table_->GetRowCount()) {
    table_->GoTo(position);
  } else {
    table_->GoToEnd();
  }
}

// --- Finding and changing

bool STableQuery::SetNewRecordDob(SDob* object) {
  newRecord_ = object;
  return true;
}

bool STableQuery::SetExampleDob(SDob* object) {
  example_ = object;
  return true;
}

// The example is written into a new row, which is never appended, and that row's key is looked for.
bool STableQuery::FindByExample() {
  if (!IsOpen() || !example_ || !WriteBack() || table_->GetSelectedTag() == tables::Table::kNoTag) {
    return false;
  }
  const uint32_t before = table_->GetPosition();
  if (!table_->StartAppend() || !StoreIntoRow(*example_, info_)) {
    Return(before);
    return false;
  }
  const bool isFound = table_->Seek(table_->GetKey());
  return Read() && isFound;
}

bool STableQuery::Append() {
  if (!IsOpen() || !newRecord_ || !CanAppend() || !WriteBack()) return false;
  const uint32_t before = table_->GetPosition();
  const bool wasLocked = IsAppendLocked();
  if (!LockAppend()) return false;
  const bool isAppended = AppendRow();
  if (isAppended && !IsLocked()) {
    UnlockRecord();
    if (table_->LockRow(table_->GetPosition())) lockedRecord_ = table_->GetPosition();
  }
  if (!wasLocked) UnlockAppend();
  if (!isAppended) Return(before);
  return Read() && isAppended;
}

bool STableQuery::AppendRow() {
  tables::Field* const id = info_.FieldByName(idField_);
  double nextId = 0;
  return (!id || FindNextId(&nextId)) && table_->StartAppend() &&
         StoreIntoRow(*newRecord_, info_) && (!id || id->SetNumber(nextId)) && table_->Append();
}

bool STableQuery::FindNextId(double* nextId) const {
  for (const Numbers& numbers : usedIds_) {
    const SCBTableInfo& table = *connection_.FindTable(numbers.table);
    const std::optional<double> highest = table.FindHighest(numbers.field, numbers.tag);
    if (!highest) return false;
    *nextId = std::max(*nextId, *highest + 1);
  }
  return true;
}

bool STableQuery::SetDeleted(bool deleted) {
  if (!IsOpen() || Eof()) return false;
  if (IsDeleted() == deleted) return true;
  const bool wasLocked = IsRecordLocked();
  if (!LockRecord()) return false;
  bool isDone = WriteBack();
  if (isDone) {
    table_->SetDeleted(deleted);
    isDone = table_->Flush();
  }
  if (!wasLocked) UnlockRecord();
  return isDone;
}

bool STableQuery::IsDeleted() const { return IsOpen() && table_->IsDeleted(); }

std::vector<uint32_t> STableQuery::FindRows(const char* tag, double number) {
  const int order = IsOpen() && WriteBack() ? table_->FindTag(tag) : tables::Table::kNoTag;
  if (order == tables::Table::kNoTag) return {};
  const std::string key = table_->MakeKey(order, number);
  return key.empty() ? std::vector<uint32_t>() : table_->FindRows(order, key);
}

double STableQuery::ReadNumber(uint32_t row, const char* field) {
  std::string bytes;
  if (!IsOpen() || !table_->ReadRow(row, &bytes)) return 0;
  const tables::Column& column = table_->FindField(field)->GetColumn();
  return tables::ToNumber(std::string_view(bytes).substr(column.offset, column.width));
}

bool STableQuery::DeleteRows(const std::vector<uint32_t>& rows) {
  return IsOpen() && IsLocked() && WriteBack() && table_->DeleteRows(rows) && Read();
}

bool STableQuery::Pack() { return IsOpen() && table_->Pack(); }

bool STableQuery::Reindex() { return IsOpen() && info_.Reindex(); }
