#include "framework/foundation/file_type.h"

#include <algorithm>
#include <map>

#include "framework/foundation/texts.h"

namespace {

using Types = std::map<uint32_t, SFileType>;

void Register(Types* types, uint32_t code, const SString& descriptor) {
  const SFileType type(descriptor);
  if (type.IsValid()) types->emplace(code, type);
}

Types& GetTypes() {
  static Types types = [] {
    Types builtIn;
    Register(&builtIn, FourCode("TEXT"), text::kTextFileType);
    Register(&builtIn, FourCode("PREF"), text::kPreferenceFileType);
    Register(&builtIn, FourCode("XXRS"), text::kResourceFileType);
    Register(&builtIn, FourCode("PICT"), text::kPictFileType);
    Register(&builtIn, FourCode("BMP "), text::kBmpFileType);
    Register(&builtIn, FourCode("EXEC"), text::kExecutableFileType);
    Register(&builtIn, FourCode("XXRC"), "XRes Script File|XRes Script Files|xrc|Xxrc|1");
    Register(&builtIn, FourCode("XXRM"), "XRes Make File|XRes Make Files|xrm|Xxrm|1");
    Register(&builtIn, FourCode("ORBA"), "Orb File|Orb Files|orb|OrbF|1");
    Register(&builtIn, FourCode("DAT "), "DAT File|DAT Files|dat|TEXT|1");
    Register(&builtIn, FourCode("JRNL"), "Journal File|Journal Files|jnl|JDOC|0");
    Register(&builtIn, FourCode("LOCK"), "Lock File|Lock Files|lok|Lock|1");
    return builtIn;
  }();
  return types;
}

}  // namespace

void SFileType::Parse(const char* descriptor) {
  Clear();
  SString rest = descriptor;
  SString fields[4];
  for (SString& field : fields) {
    if (rest.Find('|') < 1) return;
    field = rest.SplitAtChar('|');
  }
  singular_ = fields[0];
  plural_ = fields[1];
  extension_ = fields[2];
  for (int i = 0; i < 4; ++i) {
    const char c = i < fields[3].GetLength() ? fields[3][i] : '\0';
    code_ = code_ << 8 | static_cast<uint8_t>(c);
  }
  flag_ = rest == "1";
  valid_ = true;
}

bool SFileType::operator==(const SFileType& other) const {
  return code_ == other.code_ && flag_ == other.flag_ && valid_ == other.valid_ &&
         singular_ == other.singular_ && plural_ == other.plural_ &&
         extension_.CompareNoCase(other.extension_) == 0;
}

const SFileType& GetFileType(uint32_t code) {
  static const SFileType invalid;
  const auto found = GetTypes().find(code);
  return found == GetTypes().end() ? invalid : found->second;
}

void RegisterFileType(uint32_t code, const char* descriptor) {
  Register(&GetTypes(), code, descriptor);
}

void RegisterFileType(uint32_t code, STextId textId) { Register(&GetTypes(), code, textId); }

bool SFileTypeList::Contains(const SFileType& type) const {
  return std::find(types_.begin(), types_.end(), type) != types_.end();
}

void SFileTypeList::AddUnique(const SFileType& type) {
  if (!Contains(type)) types_.push_back(type);
}

SFileTypeList& SFileTypeList::operator+=(const SFileTypeList& other) {
  const std::vector<SFileType> added = other.types_;
  for (const SFileType& type : added) AddUnique(type);
  return *this;
}

const SFileType& SFileTypeList::GetAt(int index) const {
  return index >= 0 && index < GetCount() ? types_[index] : GetFileType(FourCode("\?\?\?\?"));
}
