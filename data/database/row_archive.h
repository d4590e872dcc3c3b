// Moves a data object into the current row of a query, or out of it.
//
// The key of a value is the name of its column; inside a group it is "GROUP->KEY", which names a
// column of a joined table. A group whose own key names a binary column packs everything inside it
// into that column, one value behind the other, numbers with the highest byte first: so a whole
// object goes into one column. A value that finds no column, or that its column can't take, is
// skipped, and keeps what it had.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engines/tables/table.h"
#include "framework/foundation/dob.h"
#include "framework/foundation/dob_archive.h"

// The columns that an archive can reach.
class ITableQuery {
 public:
  virtual ~ITableQuery() = default;

  virtual int FieldCount() const = 0;
  // Null when there is no such column.
  virtual tables::Field* FieldByIndex(int index) const = 0;
  virtual tables::Field* FieldByName(std::string_view name) const = 0;
  // The letter of the catalogue: C, N, F, D, L, M, or B for binary.
  virtual char FieldType(std::string_view name) const = 0;
};

class STableRowArchive : public IDobArchive {
 public:
  STableRowArchive(SArchiveMode mode, const ITableQuery& row) : mode_(mode), row_(row) {}

  bool IsLoading() const override { return mode_ == SArchiveMode::kLoad; }
  bool IsStoring() const override { return mode_ == SArchiveMode::kStore; }
  bool IsRemoving() const override { return false; }
  // Only when more groups were ended than begun.
  bool HasError() const override { return hasError_; }

  bool WriteBytes(const void*, uint16_t) override { return true; }
  bool WriteTag(uint32_t) override { return true; }
  bool ReadBytesAndCompare(const void*, uint16_t) override { return true; }
  bool ReadTagAndCompare(uint32_t) override { return true; }

  void BeginGroup(uint16_t index) override { BeginList(index); }
  void BeginGroup(const char* key) override { BeginList(key); }
  void EndGroup() override { EndList(); }
  const char* GetGroupName() const override { return name_.c_str(); }
  void BeginList(uint16_t index) override {
    Begin(CanFind() ? std::to_string(index) : std::string(), 0);
  }
  void BeginList(const char* key) override { Begin(key, 0); }
  void EndList() override;
  const char* GetListPrefix() const override { return name_.c_str(); }
  void Finish() override {}

  bool TransferBlock(const char*, std::string&) override { return false; }
  bool TransferDateTime(const char* key, SDateTime& value) override;
  bool Transfer(const char* key, SRect& value) override;
  bool Transfer(const char* key, SSize& value) override;
  bool Transfer(const char* key, SPoint& value) override;
  bool Transfer(const char* key, SString& value) override;
  bool Transfer(const char* key, double& value) override;
  bool Transfer(const char* key, uint32_t& value) override;
  bool Transfer(const char* key, int32_t& value) override;
  bool Transfer(const char* key, uint16_t& value) override;
  bool Transfer(const char* key, int16_t& value) override;
  bool Transfer(const char* key, uint8_t& value) override;
  bool Transfer(const char* key, char& value) override;
  bool Transfer(const char* key, bool& value) override;
  bool TransferStamp(const char* key, SDateTime& stamp) override;

 private:
  // What a group or value has added to the name, to be taken back at its end.
  struct Level {
    size_t nameLength;  // before it
    bool isNamed;
    bool hasField;  // it found the column
  };

  // Whether a name could lead to a column now.
  bool CanFind() const { return !field_ && names_ < kMostNames; }
  bool Begin(std::string_view key, uint16_t position);
  template <class Move>
  bool InField(const char* key, Move move);

  bool MoveBytes(void* bytes, size_t count);
  template <class Number>
  bool MoveBinary(Number* number);
  template <class Value, class... Parts>
  bool MoveParts(const char* key, Value& value, Parts Value::*... parts);
  template <class Integer>
  bool MoveInteger(Integer* value);
  template <class Character>
  bool MoveCharacter(Character* value);

  SArchiveMode mode_;
  const ITableQuery& row_;
  bool hasError_ = false;

  static constexpr int kMostNames = 2;
  std::string name_;
  int names_ = 0;  // that make up name_
  std::vector<Level> levels_;
  tables::Field* field_ = nullptr;  // what values go to now
  char type_ = 0;
  uint16_t position_ = 0;        // of the next byte in a binary column
  uint16_t packedPosition_ = 0;  // the same for values that have no column of their own
};

// The object's values go into the row, or come out of it; a loaded object is clean.
bool StoreIntoRow(SDob& object, const ITableQuery& row);
bool LoadFromRow(SDob& object, const ITableQuery& row);
