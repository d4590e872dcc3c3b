#include "framework/foundation/string.h"

#include <algorithm>

#include "host/base/files.h"
#include "host/base/text.h"

namespace {

bool SameStart(const char* a, const char* b, size_t count, bool caseSensitive) {
  const std::string_view left(a, count), right(b, count);
  return caseSensitive ? left == right : host::EqualNoCase(left, right);
}

// A copy whose last character is the next one, so that it sorts behind all texts that begin with
// the prefix.
SString BehindPrefix(const SString& prefix) {
  SString bound = prefix;
  const int last = bound.GetLength() - 1;
  if (bound[last] != '\xFF') bound.SetAt(last, static_cast<char>(bound[last] + 1));
  return bound;
}

}  // namespace

SString::SString(const char* characters, int count)
    : SString(std::string_view(characters, count > 0 ? count : 0)) {}

char* SString::GetBuffer(int length) {
  text_.resize(std::clamp(length, GetLength(), kMaxLength));
  return text_.data();
}

void SString::ReleaseBuffer(int length) {
  text_.resize(length >= 0 ? std::min(length, GetLength()) : std::strlen(text_.c_str()));
}

SString SString::Join(std::string_view left, std::string_view right) {
  SString result(left);
  return result.Append(right);
}

SString& SString::Append(std::string_view text) {
  if (text.empty()) return *this;
  text_.resize(std::min(GetLength(), kMaxJoined));
  text_.append(text.substr(0, kMaxJoined - text_.size()));
  return *this;
}

void SString::Prepend(char c, int count) { *this = SString(c, count) + *this; }
void SString::Enclose(char before, char after) { *this = before + *this + after; }
SString Quoted(const SString& text) { return '"' + text + '"'; }

SString SString::Mid(int start, int count) const {
  start = std::max(start, 0);
  return start < GetLength() && count > 0 ? SString(text_.substr(start, count)) : SString();
}

SString SString::Right(int count) const {
  return count > 0 ? Mid(std::max(GetLength() - count, 0)) : SString();
}

SString SString::SpanIncluding(const char* set) const {
  return SString(text_.substr(0, text_.find_first_not_of(set)));
}

SString SString::SpanExcluding(const char* set) const {
  return SString(text_.substr(0, text_.find_first_of(set)));
}

SString SString::GetExtension() const {
  const int dot = ReverseFind('.');
  return dot < 0 ? SString() : Mid(dot);
}

int SString::Find(char c) const { return static_cast<int>(text_.find(c)); }
int SString::FindOneOf(const char* set) const { return static_cast<int>(text_.find_first_of(set)); }
int SString::ReverseFind(char c) const { return static_cast<int>(text_.rfind(c)); }

int SString::Find(const char* text, bool caseSensitive) const {
  const int length = static_cast<int>(std::strlen(text));
  for (int i = 0; i <= GetLength() - length; ++i) {
    if (SameStart(c_str() + i, text, length, caseSensitive)) return i;
  }
  return -1;
}

int SString::ReverseFind(const char* text, bool caseSensitive) const {
  const int length = static_cast<int>(std::strlen(text));
  int i = GetLength() - length;
  while (i >= 0 && !SameStart(c_str() + i, text, length, caseSensitive)) --i;
  return std::max(i, -1);
}

bool SString::StartsWith(const SString& text, bool caseSensitive) const {
  return text.GetLength() <= GetLength() &&
         SameStart(c_str(), text, text.GetLength(), caseSensitive);
}

bool SString::EndsWith(const SString& text, bool caseSensitive) const {
  const int start = GetLength() - text.GetLength();
  return start >= 0 && SameStart(c_str() + start, text, text.GetLength(), caseSensitive);
}

bool SString::IsInRange(const SString& low, const SString& high, bool highIsPrefix) const {
  if (!low.IsEmpty() && Compare(low) < 0) return false;
  return high.IsEmpty() || Compare(highIsPrefix ? BehindPrefix(high) : high) <= 0;
}

bool SString::IsInRangeNoCase(const SString& low, const SString& high, bool highIsPrefix) const {
  if (!low.IsEmpty() && CompareNoCase(low) < 0) return false;
  SString bound = high;
  bound.MakeLower();  // as it is compared: what follows "Z" sorts before all letters
  return high.IsEmpty() || CompareNoCase(highIsPrefix ? BehindPrefix(bound) : bound) <= 0;
}

void SString::SetAt(int index, char c) { text_[index] = c; }

void SString::FillRange(int index, char c, int count) {
  if (index < 0 || count <= 0 || count > GetLength() - index) return;
  text_.replace(index, count, count, c);
}

void SString::OverwriteRange(int index, const char* characters, int count) {
  if (index < 0 || !characters || count <= 0 || count > GetLength() - index) return;
  text_.replace(index, count, characters, count);
}

void SString::Insert(int index, std::string_view text) {
  if (index < 0 || index > GetLength() || text.empty()) return;
  const SString rest = Mid(index);
  *this = Left(index) + SString(text) + rest;
}

void SString::Delete(int index, int count) {
  if (index >= 0 && index < GetLength() && count > 0) text_.erase(index, count);
}

void SString::DeleteLeft(int count) { Delete(0, count); }
void SString::DeleteRight(int count) {
  text_.resize(GetLength() - std::clamp(count, 0, GetLength()));
}

int SString::Replace(const char* old, const char* replacement) {
  const size_t oldLength = std::strlen(old);
  if (oldLength == 0) return 0;
  std::string result;
  int count = 0;
  size_t from = 0;
  for (size_t hit = text_.find(old); hit != std::string::npos; hit = text_.find(old, from)) {
    ++count;
    if (result.size() <= kMaxJoined) {  // the rest is only counted: it would be dropped anyway
      result.append(text_, from, hit - from).append(replacement ? replacement : "");
    }
    from = hit + oldLength;
  }
  if (count > 0) text_ = result.append(text_, from).substr(0, kMaxJoined);
  return count;
}

void SString::ReplaceRange(int index, int count, std::string_view replacement) {
  if (index < 0 || index >= GetLength() || count < 0) return;
  const SString rest = Mid(index + count);
  *this = Left(index) + SString(replacement) + rest;
}

SString SString::SplitAtChar(char separator) {
  const int at = Find(separator);
  const SString before = at < 0 ? *this : Left(at);
  DeleteLeft(at < 0 ? GetLength() : at + 1);
  return before;
}

void SString::CapitalizeFirst() {
  if (!IsEmpty()) text_[0] = host::ToUpper(text_[0]);
}

void SString::MakeUpper() {
  for (char& c : text_) c = host::ToUpper(c);
}

void SString::MakeLower() {
  for (char& c : text_) c = host::ToLower(c);
}

void SString::MakeReverse() { std::reverse(text_.begin(), text_.end()); }

void SString::TrimLeft() {
  text_.erase(text_.begin(), std::find_if_not(text_.begin(), text_.end(), host::IsSpace));
}

void SString::TrimRight() {
  while (!text_.empty() && host::IsSpace(text_.back())) text_.pop_back();
}

char SString::GetMnemonic(int* position) const {
  for (int i = 0; i + 1 < GetLength(); ++i) {
    const char next = text_[i + 1];
    if (text_[i] != '&' || next == ' ' || next == 0) continue;
    if (next != '&') {
      if (position) *position = i + 1;
      return next;
    }
    ++i;  // "&&" is a '&'
  }
  return 0;
}

void SString::RemoveMnemonics() {
  for (size_t i = 0; i + 1 < text_.size(); ++i) {
    if (text_[i] == '&' && text_[i + 1] != ' ' && text_[i + 1] != 0) text_.erase(i, 1);
  }
}

void SString::RemoveExtension() {
  const int dot = ReverseFind('.');
  if (dot >= 0) text_.resize(dot);
}

void SString::CutAfterLastSeparator() { text_.resize(ReverseFind(host::kSeparator) + 1); }

int SString::CompareNoCase(const char* text) const {
  return host::CompareNoCase(c_str(), text ? text : "");
}
