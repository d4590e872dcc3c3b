// A set of database rows, seen one at a time through a data object that is bound to it.
//
// The bound object shows the present row. Changes of it are written back before the query moves,
// closes or binds another object, and by Flush. What can't be written stays in the object, and the
// move doesn't take place; closing gives it up. All operations answer whether they worked, and fail
// on a closed query.
//
// Queries over the same table share its position and its locks: whoever uses one must not count on
// where another one stands. A query whose connection is open for this process alone always counts
// as locked.
#pragma once

#include <cstdint>
#include <string_view>

#include "data/database/connection.h"
#include "framework/foundation/dob.h"

class IDBQuery {
 public:
  // The connection outlives the query.
  explicit IDBQuery(STableConnection& connection) : connection_(connection) {}
  virtual ~IDBQuery() = default;
  IDBQuery(const IDBQuery&) = delete;
  IDBQuery& operator=(const IDBQuery&) = delete;

  // Needs an open connection. Opening an open query changes nothing.
  virtual bool Open() = 0;
  virtual void Close() = 0;
  virtual bool IsOpen() const = 0;

  bool IsExclusive() const { return connection_.IsExclusive(); }
  bool CanWrite() const { return connection_.IsOpen(); }
  virtual bool CanAppend() const { return false; }
  virtual bool CanSeek() const { return false; }

  // --- Locks. They ask the user when others keep theirs for long; see STableConnection.
  virtual bool LockAll() = 0;
  virtual void Unlock() = 0;
  virtual bool IsLocked() const = 0;
  virtual bool LockRecord() { return IsLocked(); }
  virtual void UnlockRecord() {}
  virtual bool IsRecordLocked() const { return IsLocked(); }
  virtual bool LockAppend() { return IsLocked(); }
  virtual void UnlockAppend() {}
  virtual bool IsAppendLocked() const { return IsLocked(); }

  int FieldCount() const { return GetFields().FieldCount(); }
  // False when there is no such field.
  bool FieldName(int index, SString* name) const;
  // Deleted rows included; -1 when that isn't known.
  virtual int32_t RecordCount() const { return -1; }

  // --- Objects; the caller keeps them, and they have to outlive their use.
  bool BindDob(SDob* object);
  // What Append writes, and what FindByExample looks for.
  virtual bool SetNewRecordDob(SDob*) { return false; }
  virtual bool SetExampleDob(SDob*) { return false; }

  // --- Moving
  virtual bool Top() = 0;
  virtual bool Bottom() = 0;
  virtual bool GoEof() = 0;
  virtual bool Skip(int32_t count) = 0;
  virtual bool Eof() const = 0;
  bool Flush() { return IsOpen() && WriteBack(); }

  // --- What only a query over one table can do
  virtual bool FindByExample() { return false; }
  virtual bool Append() { return false; }
  virtual bool SetDeleted(bool) { return false; }
  virtual bool IsDeleted() const { return false; }

 protected:
  virtual const ITableQuery& GetFields() const = 0;
  // Stores the changed object in its row.
  virtual bool WriteObject(SDob& object) = 0;

  bool WriteBack();
  // Makes the bound object show the present row.
  bool Read();

  STableConnection& connection_;
  SDob* bound_ = nullptr;
};
