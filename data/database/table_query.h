#pragma once

#include "data/database/query.h"

// A query over one table.
//
// While the tables are shared with other processes it locks each row for as long as it writes it,
// and keeps a lock that was taken before. With an ID column, appended rows get the next number:
// above all that the table has, and above all by which other tables refer to it. So a row that was
// lost leaves nothing to whoever comes next.
class STableQuery : public IDBQuery {
 public:
  // A column of numbers, and the tag that goes by it.
  struct Numbers {
    const char* table;
    const char* field;
    const char* tag;
  };
  struct Setup {
    const char* table;
    const char* tag = "";  // the order; empty for that in which rows were appended
    const char* idField = "";
    const char* idTag = "";
    std::vector<Numbers> references = {};  // what other tables have of this one's IDs
  };
  STableQuery(STableConnection& connection, const Setup& setup);
  ~STableQuery() override { Close(); }

  // Chooses another order. The query stays on its row.
  bool SetTag(const SString& tag);

  bool Open() override;
  void Close() override;
  bool IsOpen() const override { return table_ != nullptr; }
  bool CanAppend() const override { return CanWrite(); }
  bool CanSeek() const override { return true; }

  bool LockAll() override;
  void Unlock() override;
  bool IsLocked() const override { return isTableLocked_ || IsExclusive(); }
  bool LockRecord() override;
  void UnlockRecord() override;
  bool IsRecordLocked() const override;
  bool LockAppend() override;
  void UnlockAppend() override;
  bool IsAppendLocked() const override { return isAppendLocked_ || IsLocked(); }

  int32_t RecordCount() const override;
  bool SetNewRecordDob(SDob* object) override;
  bool SetExampleDob(SDob* object) override;

  bool Top() override;
  bool Bottom() override;
  bool GoEof() override;
  // False when there is nowhere to go.
  bool Skip(int32_t count) override;
  bool Eof() const override;

  // Goes to the first row whose key isn't less than that of the example; true when it is the same.
  bool FindByExample() override;
  // Goes to the new row and leaves it locked.
  bool Append() override;
  bool SetDeleted(bool deleted) override;
  bool IsDeleted() const override;

  // --- Many rows at once, by their places in the table, which last until it is packed.
  // That of the row on which the query stands.
  uint32_t GetPlace() const { return IsOpen() ? table_->GetPosition() : 0; }
  // Those that have this number in the only column by which the tag goes.
  std::vector<uint32_t> FindRows(const char* tag, double number);
  // The number that the row has in a column; 0 when it can't be read.
  double ReadNumber(uint32_t row, const char* field);
  // Marks them as deleted. Only while the query is locked, which then stands behind the last row.
  bool DeleteRows(const std::vector<uint32_t>& rows);

  // Removes the rows that are marked deleted.
  bool Pack();
  // Builds the tags anew, also on a connection that was opened without them.
  bool Reindex();

 protected:
  const ITableQuery& GetFields() const override { return info_; }
  bool WriteObject(SDob& object) override;

 private:
  template <class Move>
  bool MoveBy(Move move);
  void Return(uint32_t position);
  bool AppendRow();
  bool FindNextId(double* nextId) const;

  SCBTableInfo& info_;
  SString tag_;
  SString idField_;
  std::vector<Numbers> usedIds_;
  tables::Table* table_ = nullptr;  // while open

  bool isTableLocked_ = false;
  bool isAppendLocked_ = false;
  uint32_t lockedRecord_ = 0;  // 0 for none

  SDob* newRecord_ = nullptr;
  SDob* example_ = nullptr;
};
