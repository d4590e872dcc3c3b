#include "framework/foundation/dob_pref_archive.h"

#include <limits>
#include <memory>
#include <type_traits>

#include "framework/foundation/dob_file.h"

namespace {

constexpr size_t kMaxName = 240;
constexpr const char* kDefaultSection = "_Default";

SOpenMode FileMode(SArchiveMode mode) {
  return mode == SArchiveMode::kLoad ? SOpenMode::kRead : SOpenMode::kWrite;
}

bool ToNumber(const SString& text, int32_t* number) { return text.ToLong(number); }
bool ToNumber(const SString& text, uint32_t* number) { return text.ToULong(number); }

}  // namespace

bool SDobPrefArchive::Path::Push(const char* part) {
  if (lengths.size() == maxDepth) return false;
  const std::string added = part ? (text.empty() ? "" : "_") + std::string(part) : std::string();
  const bool fits = text.size() + added.size() <= kMaxName;
  lengths.push_back(text.size());
  if (fits) text += added;
  return fits;
}

bool SDobPrefArchive::Path::Pop() {
  if (lengths.empty()) return false;
  text.resize(lengths.back());
  lengths.pop_back();
  return true;
}

SDobPrefArchive::SDobPrefArchive(SArchiveMode mode, const SFileSpec& spec)
    : SPrefFile(spec), mode_(mode), error_(!Open(FileMode(mode))) {}

void SDobPrefArchive::BeginGroup(uint16_t index) { BeginGroup(std::to_string(index).c_str()); }
void SDobPrefArchive::BeginGroup(const char* key) { error_ |= !groups_.Push(key); }
void SDobPrefArchive::EndGroup() { error_ |= !groups_.Pop(); }

const char* SDobPrefArchive::GetGroupName() const {
  return groups_.text.empty() ? kDefaultSection : groups_.text.c_str();
}

void SDobPrefArchive::BeginList(uint16_t index) { BeginList(std::to_string(index).c_str()); }
void SDobPrefArchive::BeginList(const char* key) { error_ |= !keys_.Push(key); }
void SDobPrefArchive::EndList() { error_ |= !keys_.Pop(); }

void SDobPrefArchive::Finish() { error_ |= !Close(); }

// Stores what `format` makes of the value, or gives the stored text to `parse`, which takes it into
// the value and answers whether it can.
template <typename Format, typename Parse>
bool SDobPrefArchive::TransferText(const char* key, Format format, Parse parse) {
  BeginList(key);
  bool done = true;
  if (IsStoring()) {
    done = SetValue(GetGroupName(), GetListPrefix(), format());
  } else if (IsRemoving()) {
    RemoveKey(GetGroupName(), GetListPrefix());
  } else {
    SString text;
    done = GetValue(GetGroupName(), GetListPrefix(), &text) && parse(text);
  }
  EndList();
  error_ |= !done;
  return done;
}

template <typename T>
bool SDobPrefArchive::TransferInteger(const char* key, T& value) {
  using Wide = std::conditional_t<std::is_signed_v<T>, int32_t, uint32_t>;
  return TransferText(
      key, [&] { return std::to_string(value); },
      [&](const SString& text) {
        if (text.IsEmpty()) return false;
        Wide number = 0;
        const bool isNumber = ToNumber(text, &number);
        const bool fits =
            number >= std::numeric_limits<T>::min() && number <= std::numeric_limits<T>::max();
        // A text such as "12a" makes a wide value 12, though it counts as a failure.
        if (fits && (isNumber || sizeof(T) == sizeof(Wide))) value = static_cast<T>(number);
        return isNumber && fits;
      });
}

bool SDobPrefArchive::Transfer(const char* key, uint32_t& value) {
  return TransferInteger(key, value);
}
bool SDobPrefArchive::Transfer(const char* key, int32_t& value) {
  return TransferInteger(key, value);
}
bool SDobPrefArchive::Transfer(const char* key, uint16_t& value) {
  return TransferInteger(key, value);
}
bool SDobPrefArchive::Transfer(const char* key, int16_t& value) {
  return TransferInteger(key, value);
}
bool SDobPrefArchive::Transfer(const char* key, uint8_t& value) {
  return TransferInteger(key, value);
}

bool SDobPrefArchive::Transfer(const char* key, double& value) {
  return TransferText(
      key,
      [&] {
        SString text;
        text.SetDouble(value, 6);
        return text;
      },
      [&](const SString& text) { return !text.IsEmpty() && text.ToDouble(&value); });
}

bool SDobPrefArchive::Transfer(const char* key, char& value) {
  return TransferText(
      key, [&] { return SString(value, 1); },
      [&](const SString& text) {
        if (text.IsEmpty()) return false;
        value = text[0];
        return true;
      });
}

bool SDobPrefArchive::Transfer(const char* key, bool& value) {
  return TransferText(
      key, [&] { return SString(value ? "1" : "0"); },
      [&](const SString& text) {
        if (text.IsEmpty()) return false;
        value = text == "1";
        return true;
      });
}

bool SDobPrefArchive::Transfer(const char* key, SString& value) {
  return TransferText(
      key, [&] { return value; },
      [&](const SString& text) {
        value = text;
        return true;
      });
}

bool SDobPrefArchive::Transfer(const char* key, SPoint& value) {
  BeginList(key);
  Transfer("x", value.x);
  Transfer("y", value.y);
  EndList();
  return !error_;
}

bool SDobPrefArchive::Transfer(const char* key, SSize& value) {
  BeginList(key);
  Transfer("cx", value.cx);
  Transfer("cy", value.cy);
  EndList();
  return !error_;
}

bool SDobPrefArchive::Transfer(const char* key, SRect& value) {
  BeginList(key);
  Transfer("left", value.left);
  Transfer("top", value.top);
  Transfer("right", value.right);
  Transfer("bottom", value.bottom);
  EndList();
  return !error_;
}

bool SDobPrefArchive::TransferDateTime(const char* key, SDateTime& value) {
  uint32_t high = value == SDateTime::Max ? 0xFFFFFFFF : 0;
  uint32_t low = value.GetValue();
  BeginList(key);
  Transfer("high", high);
  if (Transfer("low", low) && IsLoading()) value = SDateTime(low);
  EndList();
  return !error_;
}

bool SDobPrefArchive::TransferStamp(const char* key, SDateTime& stamp) {
  BeginList(key);
  const bool done = TransferDateTime("ts", stamp);
  EndList();
  return done;
}

namespace {

bool TransferSection(SDob& object, SArchiveMode mode, const SFileSpec& spec, const char* section) {
  SDobPrefArchive archive(mode, spec);
  if (archive.HasError()) return false;
  archive.BeginGroup(section);
  object.Transfer(archive);
  archive.EndGroup();
  archive.Finish();
  return !archive.HasError();
}

// When keys are missing the object takes those that are there.
bool MergeBy(bool (*load)(SDob&, const SFileSpec&, const char*), SDob& object,
             const SFileSpec& spec, const char* section) {
  const std::unique_ptr<SDob> stored = object.Clone();
  if (load(*stored, spec, section)) {
    object.Merge(*stored);
    return true;
  }
  load(object, spec, section);
  return false;
}

}  // namespace

bool SaveDobToPrefFile(SDob& object, const SFileSpec& spec, const char* section) {
  return TransferSection(object, SArchiveMode::kStore, spec, section);
}

bool LoadDobFromPrefFile(SDob& object, const SFileSpec& spec, const char* section) {
  return TransferSection(object, SArchiveMode::kLoad, spec, section);
}

bool RemoveDobFromPrefFile(SDob& object, const SFileSpec& spec, const char* section) {
  return TransferSection(object, SArchiveMode::kRemove, spec, section);
}

bool LoadDobFromAnyFile(SDob& object, const SFileSpec& spec, const char* section) {
  return LoadDobFromFile(object, spec) || LoadDobFromPrefFile(object, spec, section);
}

bool SaveDobMergedToPrefFile(SDob& object, const SFileSpec& spec, const char* section) {
  const std::unique_ptr<SDob> stored = object.Clone();
  if (!LoadDobFromPrefFile(*stored, spec, section)) return SaveDobToPrefFile(object, spec, section);
  const std::unique_ptr<SDob> mine = object.Clone();
  mine->CopyFrom(object);
  mine->ClearStamps();
  stored->Merge(*mine);
  return SaveDobToPrefFile(*stored, spec, section);
}

bool MergeDobFromPrefFile(SDob& object, const SFileSpec& spec, const char* section) {
  return MergeBy(LoadDobFromPrefFile, object, spec, section);
}

bool MergeDobFromAnyFile(SDob& object, const SFileSpec& spec, const char* section) {
  return MergeBy(LoadDobFromAnyFile, object, spec, section);
}
