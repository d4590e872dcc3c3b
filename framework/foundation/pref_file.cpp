#include "framework/foundation/pref_file.h"

#include <utility>

#include "framework/foundation/scramble_filter.h"
#include "host/base/text.h"

namespace {

constexpr size_t kNone = std::string::npos;
constexpr const char* kLineEnd = "\r\n";
constexpr const char* kBlanks = " \t";

// The first character that is no blank, or the end.
size_t SkipBlanks(std::string_view text, size_t position) {
  return std::min(text.find_first_not_of(kBlanks, position), text.size());
}

// Where the next line begins that isn't blank, or the end.
size_t NextLine(std::string_view text, size_t position) {
  const size_t end = text.find_first_of(kLineEnd, position);
  if (end == kNone) return text.size();
  return SkipBlanks(text, std::min(text.find_first_not_of(kLineEnd, end), text.size()));
}

// Whether `name` stands at the position, in any case, with `last` behind it.
bool IsAt(std::string_view text, size_t position, std::string_view name, char last) {
  const size_t end = position + name.size();
  return end < text.size() && text[end] == last &&
         host::EqualNoCase(text.substr(position, name.size()), name);
}

// A closed file opens for one call; what the call changed has to reach the disk.
template <class Operation>
bool WithOpenFile(SPrefFile& file, SOpenMode mode, Operation operation) {
  if (file.IsOpen()) return operation();
  if (!file.Open(mode)) return false;
  const bool done = operation();
  return file.Close() && done;
}

std::string_view View(const char* text) { return text ? text : ""; }

}  // namespace

SPrefFile::~SPrefFile() { SPrefFile::Close(); }

void SPrefFile::SetFileSpec(const SFileSpec& spec) {
  if (!open_) spec_ = spec;
}

bool SPrefFile::Open(SOpenMode mode) {
  if (open_ || !spec_.IsValid() || SFileSpec::IsLookOnly()) return false;
  // The file may have come or gone since the spec was made.
  if (const SFileSpec now(spec_.GetPath()); now.IsValid()) spec_ = now;
  mode_ = mode;
  std::string text;
  host::FileError error = host::FileError::kOther;
  const bool isThere = file_.Open(mode, spec_, &error);
  const bool isNew = mode == SOpenMode::kWrite && error == host::FileError::kNotFound;
  open_ = (isThere ? file_.ReadAll(&text) : isNew) && Load(std::move(text));
  if (!open_) file_.Close();
  return open_;
}

bool SPrefFile::Load(std::string text) {
  SScrambleFilterFeedback feedback;
  SScrambleFilterPlain plain;
  scrambled_ = false;
  for (SScrambleFilter* filter :
       {static_cast<SScrambleFilter*>(&feedback), static_cast<SScrambleFilter*>(&plain)}) {
    if (!filter->IsScrambled(text)) continue;
    if (!filter->Decode(&text)) return false;
    scrambled_ = true;
    break;
  }
  Change(0, text_.size(), text);
  modified_ = false;
  return true;
}

bool SPrefFile::Close() {
  if (!open_) return true;
  open_ = false;
  bool saved = true;
  if (modified_) {
    if (!text_.empty() && !host::IsLineBreak(text_.back())) text_ += kLineEnd;
    if (scrambled_) SScrambleFilterFeedback().Encode(&text_);
    saved = file_.IsOpen() ? file_.Replace(text_)
                           : host::SaveNewFile(spec_.GetPath(), text_) == host::FileError::kNone;
  }
  file_.Close();
  text_ = std::string();
  return saved;
}

void SPrefFile::SetScrambled(bool scrambled) {
  if (!CanChange() || scrambled == scrambled_) return;
  scrambled_ = scrambled;
  modified_ = true;
}

void SPrefFile::Change(size_t position, size_t length, std::string_view text) {
  text_.replace(position, length, text);
  modified_ = true;
  lastName_.clear();
}

SPrefFile::Section SPrefFile::FindSection(std::string_view name) {
  if (name.empty()) return {};
  if (name == lastName_) return lastSection_;
  for (size_t line = SkipBlanks(text_, 0); line < text_.size(); line = NextLine(text_, line)) {
    if (text_[line] == '[' && IsAt(text_, line + 1, name, ']')) {
      lastName_ = name;
      return lastSection_ = {line, NextLine(text_, line)};
    }
  }
  return {};
}

SPrefFile::Section SPrefFile::AddSection(std::string_view name) {
  if (name.empty()) return {};
  const bool isWithinLine = !text_.empty() && static_cast<uint8_t>(text_.back()) >= ' ';
  if (isWithinLine) Change(text_.size(), 0, kLineEnd);
  const size_t header = text_.size();
  Change(header, 0, "[" + std::string(name) + "]" + kLineEnd);
  return {header, text_.size(), true};
}

size_t SPrefFile::FindNextHeader(size_t line) const {
  while (line < text_.size() && text_[line] != '[') line = NextLine(text_, line);
  return line;
}

size_t SPrefFile::FindKey(size_t line, std::string_view key) const {
  if (key.empty() || line == kNone) return kNone;
  for (; line < text_.size() && text_[line] != '['; line = NextLine(text_, line)) {
    if (IsAt(text_, line, key, '=')) return line;
  }
  return kNone;
}

size_t SPrefFile::AddKey(const Section& section, std::string_view key) {
  const std::string line = std::string(key) + "=";
  if (section.isNew) {
    Change(text_.size(), 0, line);
    return text_.size();
  }
  // Behind the section's last line. Its line end then ends the new one.
  size_t at = FindNextHeader(section.body);
  if (at < text_.size()) at = text_.find_last_not_of(kBlanks, at - 1) + 1;
  at = text_.find_last_not_of(kLineEnd, at - 1) + 1;
  Change(at, 0, kLineEnd + line);
  return at + 2 + line.size();
}

bool SPrefFile::GetValue(const char* section, const char* key, SString* value) {
  return WithOpenFile(*this, SOpenMode::kRead, [&] {
    const size_t found = FindKey(FindSection(View(section)).body, View(key));
    if (found == kNone) return false;
    const size_t begin = found + View(key).size() + 1;
    const size_t end = std::min(text_.find_first_of(kLineEnd, begin), text_.size());
    *value = std::string_view(text_).substr(begin, end - begin);
    return true;
  });
}

SString SPrefFile::GetValueOr(const char* section, const char* key, const char* fallback) {
  SString value = fallback;
  GetValue(section, key, &value);
  return value;
}

bool SPrefFile::SetValue(const char* sectionName, const char* key, const SString& value) {
  return WithOpenFile(*this, SOpenMode::kWrite, [&] {
    if (!CanChange() || View(sectionName).empty() || View(key).empty()) return false;
    Section section = FindSection(View(sectionName));
    if (section.body == kNone) section = AddSection(View(sectionName));
    const size_t found = FindKey(section.body, View(key));
    const size_t begin = found == kNone ? AddKey(section, View(key)) : found + View(key).size() + 1;
    const size_t end = std::min(text_.find_first_of(kLineEnd, begin), text_.size());
    if (found != kNone && text_.compare(begin, end - begin, value.view()) == 0) return true;
    Change(begin, end - begin, value.view());
    return true;
  });
}

bool SPrefFile::RemoveSection(const char* name) {
  return WithOpenFile(*this, SOpenMode::kWrite, [&] {
    const Section section = FindSection(View(name));
    if (!CanChange() || section.header == kNone) return false;
    Change(section.header, FindNextHeader(section.body) - section.header, "");
    return true;
  });
}

bool SPrefFile::RemoveKey(const char* section, const char* key) {
  return WithOpenFile(*this, SOpenMode::kWrite, [&] {
    const size_t found = FindKey(FindSection(View(section)).body, View(key));
    if (!CanChange() || found == kNone) return false;
    size_t end = std::min(text_.find_first_of(kLineEnd, found), text_.size());
    if (text_.compare(end, 2, kLineEnd) == 0) {
      end += 2;
    } else if (end < text_.size()) {
      ++end;
    }
    Change(found, end - found, "");
    return true;
  });
}

SPrefFileChain::~SPrefFileChain() { SPrefFileChain::Close(); }

void SPrefFileChain::SetFileSpec(const SFileSpec& spec) {
  if (!GetFileSpec().IsValid()) {
    SPrefFile::SetFileSpec(spec);
  } else if (spec.IsValid()) {
    overrides_.insert(overrides_.begin(), std::make_unique<SPrefFile>(spec));
  }
}

bool SPrefFileChain::Open(SOpenMode mode) {
  if (IsOpen()) return true;
  SOpenMode next = mode;  // only the file in front is written to
  bool opened = true;
  for (const std::unique_ptr<SPrefFile>& file : overrides_) {
    opened = opened && file->Open(next);
    next = SOpenMode::kRead;
  }
  if (opened && SPrefFile::Open(next)) return true;
  for (const std::unique_ptr<SPrefFile>& file : overrides_) file->Close();
  return false;
}

bool SPrefFileChain::Close() {
  if (!IsOpen()) return true;
  bool saved = true;
  for (const std::unique_ptr<SPrefFile>& file : overrides_) saved = file->Close() && saved;
  return SPrefFile::Close() && saved;
}

bool SPrefFileChain::GetValue(const char* section, const char* key, SString* value) {
  return WithOpenFile(*this, SOpenMode::kRead, [&] {
    for (const std::unique_ptr<SPrefFile>& file : overrides_) {
      if (file->GetValue(section, key, value)) return true;
    }
    return SPrefFile::GetValue(section, key, value);
  });
}

bool SPrefFileChain::SetValue(const char* section, const char* key, const SString& value) {
  return WithOpenFile(*this, SOpenMode::kWrite, [&] {
    for (const std::unique_ptr<SPrefFile>& file : overrides_) {
      if (file->SetValue(section, key, value)) return true;
    }
    return SPrefFile::SetValue(section, key, value);
  });
}

bool SPrefFileChain::RemoveSection(const char* section) {
  return WithOpenFile(*this, SOpenMode::kWrite, [&] {
    for (const std::unique_ptr<SPrefFile>& file : overrides_) {
      if (file->RemoveSection(section)) return true;
    }
    return SPrefFile::RemoveSection(section);
  });
}

bool SPrefFileChain::RemoveKey(const char* section, const char* key) {
  return WithOpenFile(*this, SOpenMode::kWrite, [&] {
    for (const std::unique_ptr<SPrefFile>& file : overrides_) {
      if (file->RemoveKey(section, key)) return true;
    }
    return SPrefFile::RemoveKey(section, key);
  });
}
