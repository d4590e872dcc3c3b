#include "data/database/row_archive.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <type_traits>

namespace {

constexpr size_t kLongestMemo = 65535;

int64_t ToWhole(double number) {
  constexpr double kLimit = 9e18;
  return static_cast<int64_t>(std::clamp(number, -kLimit, kLimit));
}

bool IsNumeric(char type) { return type == 'N' || type == 'F'; }

bool SetFormatted(tables::Field& field, double number, int width, int decimals) {
  const std::string text = tables::FormatNumber(number, width, decimals);
  return !text.empty() && field.SetText(text);
}

}  // namespace

bool STableRowArchive::Begin(std::string_view key, uint16_t position) {
  Level level{name_.size(), false, false};
  if (!key.empty() && CanFind()) {
    if (names_++ > 0) name_ += "->";
    name_ += key;
    level.isNamed = true;
    field_ = row_.FieldByName(name_);
    if (field_) {
      level.hasField = true;
      type_ = row_.FieldType(name_);
      position_ = position;
    }
  }
  levels_.push_back(level);
  return level.hasField;
}

void STableRowArchive::EndList() {
  if (levels_.empty()) {
    hasError_ = true;
    return;
  }
  const Level level = levels_.back();
  levels_.pop_back();
  if (level.isNamed) {
    name_.resize(level.nameLength);
    --names_;
  }
  if (level.hasField) {
    field_ = nullptr;
    position_ = 0;
  }
}

// Calls `move` while the column of the value is current. A value without a column of its own may go
// into one that is called BINARY, behind the others that did.
template <class Move>
bool STableRowArchive::InField(const char* key, Move move) {
  if (!field_ && !CanFind()) return false;
  Begin(key ? key : "", 0);
  const bool isPacked = Begin("BINARY", packedPosition_);
  const bool hasMoved = field_ && move();
  if (isPacked) packedPosition_ = position_;
  EndList();
  EndList();
  return hasMoved;
}

// A binary column grows as needed and is never shortened.
bool STableRowArchive::MoveBytes(void* bytes, size_t count) {
  const size_t end = position_ + count;
  if (end > kLongestMemo) return false;
  if (IsLoading()) {
    const std::string& memo = field_->GetMemo();
    if (end > memo.size()) return false;
    std::copy_n(memo.data() + position_, count, static_cast<char*>(bytes));
  } else {
    std::string* const memo = field_->ChangeMemo();
    if (!memo) return false;
    if (end > memo->size()) memo->resize(end);
    std::copy_n(static_cast<const char*>(bytes), count, memo->data() + position_);
  }
  position_ = static_cast<uint16_t>(end);
  return true;
}

template <class Number>
bool STableRowArchive::MoveBinary(Number* number) {
  char bytes[sizeof(Number)];
  std::copy_n(reinterpret_cast<const char*>(number), sizeof bytes, bytes);
  if constexpr (std::endian::native == std::endian::little) std::reverse(bytes, std::end(bytes));
  if (!MoveBytes(bytes, sizeof bytes)) return false;
  if constexpr (std::endian::native == std::endian::little) std::reverse(bytes, std::end(bytes));
  std::copy_n(bytes, sizeof bytes, reinterpret_cast<char*>(number));
  return true;
}

// Values of several parts exist in binary columns only, and are loaded whole or not at all.
template <class Value, class... Parts>
bool STableRowArchive::MoveParts(const char* key, Value& value, Parts Value::*... parts) {
  return InField(key, [&] {
    Value moved = value;
    if (type_ != 'B' || !(MoveBinary(&(moved.*parts)) && ...)) return false;
    value = moved;
    return true;
  });
}

bool STableRowArchive::Transfer(const char* key, SRect& value) {
  return MoveParts(key, value, &SRect::left, &SRect::top, &SRect::right, &SRect::bottom);
}
bool STableRowArchive::Transfer(const char* key, SSize& value) {
  return MoveParts(key, value, &SSize::cx, &SSize::cy);
}
bool STableRowArchive::Transfer(const char* key, SPoint& value) {
  return MoveParts(key, value, &SPoint::x, &SPoint::y);
}

bool STableRowArchive::TransferDateTime(const char* key, SDateTime& value) {
  struct Stored {
    uint32_t high, low;
  } stored{value == SDateTime::Max ? 0xFFFFFFFF : 0, value.GetValue()};
  if (!MoveParts(key, stored, &Stored::high, &Stored::low)) return false;
  value = SDateTime(stored.low);
  return true;
}

bool STableRowArchive::TransferStamp(const char* key, SDateTime& stamp) {
  if (key) BeginList(key);
  const bool hasMoved = TransferDateTime("ts", stamp);
  if (key) EndList();
  return hasMoved;
}

bool STableRowArchive::Transfer(const char* key, SString& value) {
  return InField(key, [&] {
    if (type_ == 'L') return false;
    if (type_ == 'B') {
      if (!IsLoading()) {
        std::string bytes(value.view());
        return MoveBytes(bytes.data(), bytes.size() + 1);
      }
      const std::string& memo = field_->GetMemo();
      const size_t end = memo.find('\0', position_);
      if (end >= kLongestMemo) return false;  // or there is none
      value = std::string_view(memo).substr(position_, end - position_);
      position_ = static_cast<uint16_t>(end + 1);
      return true;
    }
    if (IsLoading()) {
      value = field_->GetText();
      return true;
    }
    if (IsNumeric(type_)) return field_->SetNumber(tables::ToNumber(value.view()));
    return field_->SetText(type_ == 'D' ? value.view().substr(0, 8) : value.view());
  });
}

bool STableRowArchive::Transfer(const char* key, double& value) {
  return InField(key, [&] {
    if (type_ == 'B') return MoveBinary(&value);
    if (type_ == 'D' || type_ == 'L') return false;
    if (IsLoading()) {
      value = field_->GetNumber();
      return true;
    }
    const int width = field_->GetColumn().width;
    if (type_ == 'C') return SetFormatted(*field_, value, width, width / 3);
    if (type_ == 'M') return SetFormatted(*field_, value, 19, 6);
    return field_->SetNumber(value);
  });
}

template <class Integer>
bool STableRowArchive::MoveInteger(Integer* value) {
  if (type_ == 'B') return MoveBinary(value);
  if (type_ == 'D' && sizeof(Integer) < sizeof(int32_t)) return false;
  if (IsLoading()) {
    const std::string text = field_->GetText();
    if (type_ == 'D') {
      *value = static_cast<Integer>(tables::ToDay(text));
    } else if (type_ == 'L') {
      *value = std::string_view("YyTt").find(text[0]) != std::string_view::npos;
    } else {
      *value = static_cast<Integer>(ToWhole(tables::ToNumber(text)));
    }
    return true;
  }
  if (type_ == 'D') return field_->SetText(tables::ToDate(static_cast<int32_t>(*value)));
  if (type_ == 'L') return field_->SetText(*value ? "T" : "F");
  return SetFormatted(*field_, *value, type_ == 'M' ? 12 : field_->GetColumn().width, 0);
}

bool STableRowArchive::Transfer(const char* key, uint32_t& value) {
  return InField(key, [&] { return MoveInteger(&value); });
}
bool STableRowArchive::Transfer(const char* key, int32_t& value) {
  return InField(key, [&] { return MoveInteger(&value); });
}
bool STableRowArchive::Transfer(const char* key, uint16_t& value) {
  return InField(key, [&] { return MoveInteger(&value); });
}
bool STableRowArchive::Transfer(const char* key, int16_t& value) {
  return InField(key, [&] { return MoveInteger(&value); });
}

bool STableRowArchive::Transfer(const char* key, bool& value) {
  uint32_t number = value;
  if (!Transfer(key, number)) return false;
  value = number != 0;
  return true;
}

// A single character stands for itself, except in a column of numbers.
template <class Character>
bool STableRowArchive::MoveCharacter(Character* value) {
  if (type_ == 'B') return MoveBytes(value, 1);
  if (type_ == 'D') return false;
  if (IsNumeric(type_)) {
    if (!IsLoading()) return field_->SetNumber(*value);
    *value = static_cast<Character>(ToWhole(field_->GetNumber()));
    return true;
  }
  if (!IsLoading()) return field_->SetText(std::string(1, static_cast<char>(*value)));
  const std::string text = field_->GetText();
  if (text.empty()) return false;
  *value = static_cast<Character>(text[0]);
  return true;
}

bool STableRowArchive::Transfer(const char* key, uint8_t& value) {
  return InField(key, [&] { return MoveCharacter(&value); });
}
bool STableRowArchive::Transfer(const char* key, char& value) {
  return InField(key, [&] { return MoveCharacter(&value); });
}

bool StoreIntoRow(SDob& object, const ITableQuery& row) {
  STableRowArchive archive(SArchiveMode::kStore, row);
  object.Transfer(archive);
  return !archive.HasError();
}

bool LoadFromRow(SDob& object, const ITableQuery& row) {
  STableRowArchive archive(SArchiveMode::kLoad, row);
  object.Transfer(archive);
  object.SetDirty(false);
  return !archive.HasError();
}
