#include "data/database/relation_query.h"

STableRelationQuery::STableRelationQuery(STableConnection& connection, const char* relation)
    : IDBQuery(connection), info_(*connection.FindRelation(relation)) {}

bool STableRelationQuery::SetTag(const SString& tag) {
  if (IsOpen() &&
      !(WriteBack() && info_.GetMaster().SelectTag(tag) && relation_->Refresh() && Read())) {
    return false;
  }
  tag_ = tag;
  return true;
}

bool STableRelationQuery::SetQuery(const SString& expression) {
  if (IsOpen() && !(WriteBack() && relation_->SetFilter(expression) && Top())) return false;
  query_ = expression;
  return true;
}

bool STableRelationQuery::SetSort(const SString& expression) {
  if (IsOpen() && !(WriteBack() && relation_->SetSort(expression) && Top())) return false;
  sort_ = expression;
  return true;
}

bool STableRelationQuery::Open() {
  if (IsOpen()) return true;
  tables::Relation* const relation = connection_.IsOpen() ? info_.GetRelation() : nullptr;
  if (!relation || !relation->SetFilter(query_) || !relation->SetSort(sort_) ||
      !info_.GetMaster().SelectTag(tag_) || !relation->GoToFirst()) {
    return false;
  }
  relation_ = relation;
  connection_.OnQueryOpened(*this);
  return Read();
}

void STableRelationQuery::Close() {
  if (!IsOpen()) return;
  WriteBack();
  Unlock();
  relation_ = nullptr;
  connection_.OnQueryClosed(*this);
}

bool STableRelationQuery::LockAll() {
  if (IsLocked()) return true;
  isLocked_ = IsOpen() && connection_.LockUntimed([this] { return info_.LockTables(); });
  return isLocked_;
}

void STableRelationQuery::Unlock() {
  if (isLocked_) info_.UnlockTables();
  isLocked_ = false;
}

bool STableRelationQuery::WriteObject(SDob& object) {
  if (!IsLocked() || !StoreIntoRow(object, info_) || !info_.FlushTables()) return false;
  object.SetDirty(false);
  return true;
}

bool STableRelationQuery::Top() {
  return IsOpen() && WriteBack() && relation_->GoToFirst() && Read();
}

bool STableRelationQuery::Bottom() {
  return IsOpen() && WriteBack() && relation_->GoToLast() && Read();
}

bool STableRelationQuery::GoEof() {
  return IsOpen() && WriteBack() && relation_->GoToLast() && relation_->Skip(1) && Read();
}

bool STableRelationQuery::Skip(int32_t count) {
  if (!IsOpen() || (count > 0 && Eof())) return false;
  return WriteBack() && relation_->Skip(count) && Read();
}
