// A table in the dBASE format: NAME.dbf with the rows, NAME.fpt with the memos of those tables that
// have a memo column, NAME.cdx with the tags. The first two open in any program that knows the
// format; the third is our own, and is built anew whenever it doesn't fit the rows.
//
// A table stands on one row at a time. Columns are read and changed there; a changed row is written
// by Flush, which every move, and closing the table, do first. Whatever Append and Flush report as
// done is in the file and survives the death of the program; the system puts it on the disk within
// half a minute, FlushToDisk and closing the table do so at once.
//
// Whoever opens a table checks it first: a file that was cut off, that is longer than any such
// table can be, or in which two rows have one number or name is damaged, and so is one to which
// others refer when its rows aren't those with which it was closed. Rescue tells what is left of
// it. Reading all of a large table takes long, so rows that are lost in its middle are noticed
// when they are needed, or when the tags are built; the work goes on without them.
// The tags are checked as they are used: an entry that its row denies shows that they are wrong,
// and they are built anew before the search goes on.
//
// Whoever opens a table knows its columns, and they tell how long its rows are. So of the head of
// the file nothing is believed: it only has to show that the file is this table, and a few wrong
// bytes in it cost nothing.
//
// Several processes may have a table open together. They see each other's rows at once; who changes
// what others might change as well locks it before. A table that is open alone needs no locks:
// taking them succeeds and costs nothing. Where computers don't see each other's locks, a row that
// another one has added is never written over: Append refuses, and the table has to be opened anew.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engines/tables/column.h"
#include "engines/tables/expression.h"
#include "engines/tables/index_file.h"
#include "engines/tables/memo_file.h"
#include "host/base/files.h"

namespace tables {

class Table;

// Rows, and the file of their memos.
struct TableContent {
  uint32_t count = 0;
  std::string rows;
  std::string memos;  // empty for a file without any
  // What a copy lacks: the places of rows, or of their memos, in the table that was copied.
  std::set<uint32_t> lost = {};
};

// A column of the row that the table stands on.
class Field {
 public:
  Field(Table& table, const Column& column) : table_(table), column_(column) {}

  const Column& GetColumn() const { return column_; }

  // In the column's full width, nothing trimmed; of a memo, all its bytes.
  std::string GetText() const;
  double GetNumber() const { return ToNumber(GetText()); }

  // Sets the column's value. False, and nothing is changed, when it doesn't fit. Texts are filled
  // with blanks.
  bool SetText(std::string_view text);
  bool SetNumber(double number);

  // For memo columns: the bytes without a copy, and the same to be changed in place. Null where
  // there is no row to change.
  const std::string& GetMemo() const;
  std::string* ChangeMemo();

 private:
  Table& table_;
  const Column& column_;
};

class Table {
 public:
  // Paths go without extension. Creating refuses when the table is there already, and leaves no
  // table behind when it fails; a tag file and memos without a table are replaced.
  static bool Create(const std::string& path, const std::vector<Column>& columns,
                     const std::vector<TagSpec>& tags, const TableContent& content = {});
  // Null when the table can't be had; `state` then says whether another try may help. It is
  // kUnavailable also when others have the table open, and either they or we want it alone. The
  // tags stay closed.
  enum class State {
    kGood,
    kMissing,
    kDamaged,      // these files can never be read as this table; nothing in them was changed
    kUnavailable,  // for want of rights, of room, or of a disk that can be read
  };
  static std::unique_ptr<Table> Open(const std::string& path, const std::vector<Column>& columns,
                                     bool alone, State* state = nullptr);
  // What a table that is damaged still holds, for a new one to begin with. Rows that have one
  // number or name together are left out, for nobody can tell whose it is; so is what can't be read
  // for half a minute. Nothing when the files can't be opened, as while others use them.
  static std::optional<TableContent> Rescue(const std::string& path,
                                            const std::vector<Column>& columns);
  ~Table();

  // Hears how much is done of what takes long in a large table: packing it, and building its tags.
  using Progress = std::function<void(uint32_t done, uint32_t all)>;
  void SetProgress(const Progress& progress) { progress_ = progress; }

  const std::string& GetName() const { return name_; }
  // Whether whoever opens the table now gets this one. It may have been moved away, or have turned
  // out to be damaged.
  bool IsInPlace() const { return IsWhole() && file_.IsAt(path_ + ".dbf"); }
  // Reads through the whole table, and its memos.
  bool HasAllRows() const;

  const std::vector<Column>& GetColumns() const { return columns_; }
  // In the order of the file; null when there is none. Fields live as long as the table.
  Field* GetField(int index);
  Field* FindField(std::string_view name);

  // --- Tags
  // False when the file with the tags is missing or isn't one of ours.
  bool OpenTags();
  // Makes a new file with these tags, whatever was there. False while others use the table.
  bool CreateTags(const std::vector<TagSpec>& tags);
  void CloseTags();

  static constexpr int kNoTag = -1;  // rows in the order in which they were appended
  int GetTagCount() const { return static_cast<int>(tags_.size()); }
  const TagSpec& GetTagSpec(int tag) const { return index_->GetSpec(tag); }
  const Expression& GetTagKey(int tag) const { return *tags_[tag].key; }
  int FindTag(std::string_view name) const;  // kNoTag when there is none
  // Decides about the order of all moves. The table stays on its row.
  void SelectTag(int tag) { selectedTag_ = tag; }
  int GetSelectedTag() const { return selectedTag_; }

  // --- Moving. A move that fails for want of the file ends behind the last row; one that can't
  // write the changed row doesn't take place.
  uint32_t GetRowCount() const;  // deleted rows included
  // From 1 on; 0 before the first move, and one more than there are rows behind the last one. There
  // every column is blank.
  uint32_t GetPosition() const;
  bool IsAtEnd() const { return position_ == kEnd; }
  // Whether there is something to change: a row of the table, or one that is to be appended.
  bool IsOnRow() const { return isAppending_ || (position_ != 0 && !IsAtEnd()); }

  bool GoTo(uint32_t row);
  bool GoToFirst();
  bool GoToLast();
  bool GoToEnd();
  // Stops behind the last row, or on the first one. From a row that has left the selected tag, it
  // goes on from where the row would stand.
  bool Skip(int32_t count);

  // The key of the present row in the selected tag, and the move to the first row of which the key
  // isn't less. True when it is equal.
  std::string GetKey() const;
  bool Seek(std::string_view key);

  // How often rows or tags could not be read. A search during which this grows has not shown that
  // what it missed isn't there.
  uint32_t GetReadFailures() const { return readFailures_; }

  // --- Changing
  bool IsDeleted() const { return row_[0] == '*'; }
  // Marks the row, which stays until the table is packed.
  void SetDeleted(bool deleted);
  // Marks many rows. Those that follow one another are written together, and so is each page of the
  // index. The table stands behind its last row afterwards.
  bool DeleteRows(const std::vector<uint32_t>& rows);
  bool Flush();
  // Gives up the changes that Flush could not write.
  void Revert();
  // Waits until all that was written would survive a power cut. Costs little when that is so.
  bool FlushToDisk();
  // Goes to a new blank row, which any move abandons without a trace.
  bool StartAppend();
  // Adds the row that StartAppend began to the table.
  bool Append();

  // Removes the rows that are marked deleted and numbers the others anew. Only alone.
  bool Pack();

  // --- Locks against other processes. Each call tries once and answers at once.
  bool LockRow(uint32_t row) { return Lock(kRowLocks + row, 1); }
  void UnlockRow(uint32_t row) { Unlock(kRowLocks + row, 1); }
  bool LockAppend() { return Lock(kAppendLock, 1); }
  void UnlockAppend() { Unlock(kAppendLock, 1); }
  bool LockAll() { return Lock(kAppendLock, kAllLocks); }
  void UnlockAll() { Unlock(kAppendLock, kAllLocks); }

  // --- For looking at rows without moving. Those in the tag's order whose key begins with these
  // bytes, and the last one of the tag; empty when there is none.
  std::vector<uint32_t> FindRows(int tag, std::string_view key);
  // How many rows that would be, counted no further than `most`. Reads none of them.
  size_t CountRows(int tag, std::string_view key, size_t most);
  // The key in that tag of all rows that have this number in the only column of which it is made.
  // Empty when there is no such column, or when it can't have the number.
  std::string MakeKey(int tag, double number) const;
  bool ReadLastRow(int tag, std::string* bytes);
  bool ReadRow(uint32_t row, std::string* bytes);
  // Where the row stands in a tag: sorts as the tag does. False when the tag leaves it out.
  bool GetEntry(int tag, const std::string& bytes, uint32_t row, std::string* entry) const;
  const std::string& GetRowBytes() const { return row_; }

 private:
  friend class Field;
  struct Tag {
    std::unique_ptr<Expression> key;
    std::unique_ptr<Expression> filter;  // may be null
  };
  struct Memo {
    std::string bytes;
    bool isLoaded = false;
    bool isChanged = false;
  };
  // While it lives, this process has its turn at the files: other processes neither see a change
  // half done nor make one themselves. An index that turns out to be damaged is rebuilt first.
  class Turn {
   public:
    Turn(Table& table, bool change);
    ~Turn();
    explicit operator bool() const { return good_; }

   private:
    bool Take();

    Table& table_;
    bool change_;
    bool good_ = false;
  };

  static constexpr uint32_t kEnd = UINT32_MAX;
  static constexpr uint32_t kMostRows = 1 << 22;  // a big school has a million results
  static constexpr int kWidestKey = 500;          // so that several entries fit a page
  // Locks lie far behind the last byte that a table can have.
  static constexpr int64_t kLocks = int64_t{1} << 40;
  static constexpr int64_t kDoorLock = kLocks;          // somebody is coming or going
  static constexpr int64_t kPresenceLock = kLocks + 1;  // shared by all who have the table open
  static constexpr int64_t kTurnLock = kLocks + 2;
  static constexpr int64_t kAppendLock = kLocks + 3;
  static constexpr int64_t kRowLocks = kLocks + 3;  // and up, by the row's number
  static constexpr int64_t kAllLocks = int64_t{1} << 33;

  Table() = default;
  State OpenFiles(const std::vector<Column>& columns);
  State ReadHead();
  State OpenMemos();
  bool FinishPack();
  State RepairEnd();
  // As far as anybody has looked.
  bool IsWhole() const { return !hasLostRows_ && !(index_ && index_->LacksRows()); }
  uint32_t CountRows(int64_t size) const;
  static bool IsLost(std::string_view row);
  // What a walk over all rows has come to. Only a whole one shows that what it missed isn't there.
  enum class Walk {
    kWhole,
    kRowsLost,  // some can't be read, or never reached the disk
    kFailed,    // the file itself is away; some of the rows may have been shown
  };
  using UseRow = std::function<void(uint32_t row, const std::string& bytes)>;
  [[nodiscard]] Walk ForEachRow(const UseRow& use, std::set<uint32_t>* lost = nullptr) const;
  bool HasOwn() const {
    return std::ranges::any_of(columns_, [](auto& c) { return c.own != Column::Own::kNothing; });
  }
  bool HasRowsOfTags();
  [[nodiscard]] Walk FindDoubles(std::set<uint32_t>* doubles) const;
  static std::optional<TableContent> CollectOnce(const std::string& path,
                                                 const std::vector<Column>& columns);
  std::optional<TableContent> Collect(uint32_t generation,
                                      const std::set<uint32_t>& without = {}) const;
  bool WhileAlone(const std::function<bool()>& work);
  bool WaitForLock(int64_t position, bool alone);
  bool Lock(int64_t position, int64_t count) {
    return alone_ || file_.LockRange(position, count, true);
  }
  void Unlock(int64_t position, int64_t count) {
    if (!alone_) file_.UnlockRange(position, count);
  }
  host::File::Mode GetMode() const {
    return alone_ ? host::File::Mode::kWrite : host::File::Mode::kTogether;
  }
  std::optional<IndexFile::TableState> GetState() const;

  bool ParseTags();
  void DropTags();
  bool BuildTags();
  std::string MakeEntry(int tag, const std::string& bytes, uint32_t row) const;
  static uint32_t GetRowOf(std::string_view entry);
  void UpdateTags(uint32_t row, const std::string* before);
  bool Search(const std::function<bool()>& find);
  bool ReadEntry(int tag, std::string_view entry, std::string* bytes);
  bool MoveToEntry(const std::function<std::string()>& find);
  std::string FindFrom(std::string entry, int32_t count);

  int64_t GetOffset(uint32_t row) const { return headerLength_ + int64_t{row - 1} * rowLength_; }
  void StandOn(uint32_t position, std::string row);
  bool Load(uint32_t row);
  bool LoadEnd();
  bool IsFree(uint32_t row);
  bool MarkDeleted(uint32_t first, const std::string& rows, std::vector<std::string>* lost);
  bool WriteRow(uint32_t row, bool isNew);
  bool ReadMemo(const Column& column, std::string_view row, std::string* memo) const;
  bool WriteMemos();
  bool WriteCount(uint32_t count);
  Memo& GetMemo(const Column& column);

  void ShowProgress(uint32_t done, uint32_t all) const {
    if (progress_ && done % 1024 == 0) progress_(done, all);  // it costs more than most rows
  }

  std::string path_;  // without extension
  std::string name_;
  Progress progress_;
  bool alone_ = false;
  host::File file_;
  MemoFile memoFile_;
  std::unique_ptr<IndexFile> index_;
  std::vector<Tag> tags_;
  int selectedTag_ = kNoTag;

  std::vector<Column> columns_;
  std::vector<Field> fields_;
  int64_t headerLength_ = 0;
  int64_t rowLength_ = 0;
  uint32_t generation_ = 0;  // counts how often the table was packed together with its memos
  uint32_t rowCount_ = 0;    // only while alone; otherwise the file's length tells

  uint32_t position_ = 0;
  std::string row_;
  std::vector<Memo> memos_;  // one for each column, used by memo columns only
  bool isChanged_ = false;
  bool isAppending_ = false;
  // Everything written has left the system's memory. Of what others wrote that isn't known.
  bool isOnDisk_ = false;
  int turns_ = 0;
  uint32_t readFailures_ = 0;
  bool hasLostRows_ = false;  // one could not be read, or came from behind all locks
};

}  // namespace tables
