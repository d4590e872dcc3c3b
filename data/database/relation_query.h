#pragma once

#include "data/database/query.h"

// A query over joined tables, for reading: each position is a row of the relation's first table
// with the rows that belong to it. Its filter and order stay set while it is closed.
//
// The object is written back only while the whole relation is locked.
class STableRelationQuery : public IDBQuery {
 public:
  STableRelationQuery(STableConnection& connection, const char* relation);
  ~STableRelationQuery() override { Close(); }

  // A tag of the first table, for the order; an expression that rows have to meet; an expression to
  // sort by. Empty for none. On an open query they take effect at once, and one that can't be used
  // is refused.
  bool SetTag(const SString& tag);
  bool SetQuery(const SString& expression);
  bool SetSort(const SString& expression);

  // Goes to the first row.
  bool Open() override;
  void Close() override;
  bool IsOpen() const override { return relation_ != nullptr; }

  bool LockAll() override;
  void Unlock() override;
  bool IsLocked() const override { return isLocked_ || IsExclusive(); }

  bool Top() override;
  bool Bottom() override;
  bool GoEof() override;
  // False only when the query stands behind the last row already.
  bool Skip(int32_t count) override;
  bool Eof() const override { return !IsOpen() || relation_->IsAtEnd(); }

 protected:
  const ITableQuery& GetFields() const override { return info_; }
  bool WriteObject(SDob& object) override;

 private:
  SCBRelationInfo& info_;
  SString tag_;
  SString query_;
  SString sort_;
  tables::Relation* relation_ = nullptr;  // while open
  bool isLocked_ = false;
};
