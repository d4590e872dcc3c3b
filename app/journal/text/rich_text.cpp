#include "app/journal/text/rich_text.h"

#include <algorithm>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/fonts.h"
#include "host/base/text.h"

namespace {

constexpr uint8_t kFormVersion = 1;
constexpr uint32_t kMostChars = 1 << 20;  // twenty times what can be typed; more is damage
constexpr uint8_t kStyleBits = kBold | kItalic | kUnderline;

bool IsTextChar(char c) {
  const auto byte = static_cast<uint8_t>(c);
  return c == '\n' || c == '\t' || (byte >= ' ' && byte != 0x7F);
}

bool IsValid(const SRichStyle& style) {
  return style.face < SRichStyle::kFaceCount && style.size >= SRichStyle::kSmallest &&
         style.size <= SRichStyle::kLargest && (style.bits & ~kStyleBits) == 0 &&
         style.justification <= SJustification::kFull;
}

}  // namespace

SRichText::SRichText(std::string_view chars, const SRichStyle& style)
    : chars_(chars), styles_(chars.size() + 1, style) {
  std::erase_if(chars_, [](char c) { return !IsTextChar(c); });
  styles_.resize(chars_.size() + 1);
}

// --- Looking

const SRichStyle& SRichText::GetTypingStyle(int32_t position) const {
  const bool startsParagraph = position == 0 || chars_[position - 1] == '\n';
  return styles_[startsParagraph ? position : position - 1];
}

int32_t SRichText::GetStyleEnd(int32_t position, int32_t limit) const {
  int32_t end = position + 1;
  while (end < limit && styles_[end].LooksLike(styles_[position])) ++end;
  return end;
}

STextRange SRichText::GetParagraph(int32_t position) const {
  const size_t before = position > 0 ? chars_.rfind('\n', position - 1) : std::string::npos;
  const size_t end = chars_.find('\n', position);
  return {before == std::string::npos ? 0 : static_cast<int32_t>(before) + 1,
          end == std::string::npos ? GetLength() : static_cast<int32_t>(end)};
}

SJustification SRichText::GetJustification(int32_t position) const {
  return styles_[GetParagraph(position).end].justification;
}

STextRange SRichText::GetWord(int32_t position) const {
  const auto isIn = [&](int32_t at) {
    return at >= 0 && at < GetLength() && host::IsWordChar(chars_[at]);
  };
  STextRange word{position, position};
  while (isIn(word.start - 1)) --word.start;
  while (isIn(word.end)) ++word.end;
  return word;
}

STextRange SRichText::FindDifference(const SRichText& other, const STextRange& known) const {
  const auto isSame = [&](int32_t at, int32_t otherAt) {
    return chars_[at] == other.chars_[otherAt] && styles_[at] == other.styles_[otherAt];
  };
  STextRange range{0, GetLength()};
  int32_t otherEnd = other.GetLength();
  const int32_t latest = std::min({known.start, range.end, otherEnd});
  while (range.start < latest && isSame(range.start, range.start)) ++range.start;
  if (styles_.back() != other.styles_.back()) return range;
  const int32_t earliest = std::max(range.start, known.end);
  while (range.end > range.start && otherEnd > earliest && isSame(range.end - 1, otherEnd - 1)) {
    --range.end;
    --otherEnd;
  }
  return range;
}

bool SRichText::IsBlank() const { return std::ranges::all_of(chars_, host::IsSpace); }

// --- Changing

SRichText SRichText::Copy(const STextRange& range) const {
  SRichText part;
  part.chars_ = chars_.substr(range.start, range.GetLength());
  part.styles_.assign(styles_.begin() + range.start, styles_.begin() + range.end + 1);
  return part;
}

int32_t SRichText::Replace(const STextRange& range, const SRichText& part) {
  const STextRange paragraph = GetParagraph(range.start);
  const SJustification justification = styles_[paragraph.end].justification;

  chars_.replace(range.start, range.GetLength(), part.chars_);
  styles_.erase(styles_.begin() + range.start, styles_.begin() + range.end);
  styles_.insert(styles_.begin() + range.start, part.styles_.begin(), part.styles_.end() - 1);

  if (range.start > paragraph.start)
    styles_[GetParagraph(range.start).end].justification = justification;
  return range.start + part.GetLength();
}

int32_t SRichText::Replace(const STextRange& range, std::string_view chars,
                           const SRichStyle& style) {
  SRichStyle used = style;
  used.justification = GetJustification(range.start);
  const bool isAtEnd = range.end == GetLength();
  const int32_t end = Replace(range, SRichText(chars, used));
  // What follows at the end goes on in the same way, also behind a line break.
  if (isAtEnd && !chars.empty()) styles_.back() = used;
  return end;
}

void SRichText::Exchange(STextRange& range, SRichText& part) {
  SRichText old = Copy(range);
  chars_.replace(range.start, range.GetLength(), part.chars_);
  styles_.erase(styles_.begin() + range.start, styles_.begin() + range.end + 1);
  styles_.insert(styles_.begin() + range.start, part.styles_.begin(), part.styles_.end());
  range.end = range.start + part.GetLength();
  part = std::move(old);
}

void SRichText::SetJustification(const STextRange& range, SJustification justification) {
  for (int32_t at = range.start;;) {
    const int32_t mark = GetParagraph(at).end;
    styles_[mark].justification = justification;
    at = mark + 1;
    if (at >= range.end || at > GetLength()) return;
  }
}

// --- Storing

// The version, the length and the characters, then the styles: how many characters have it, and the
// style's four bytes. The end of the text counts as a character there.
bool SRichText::Write(SDataStream& stream) const {
  stream.WriteValue(kFormVersion);
  stream.WriteLong(GetLength());
  stream.WriteBytes(chars_.data(), GetLength());
  for (size_t start = 0; start < styles_.size();) {
    const SRichStyle& style = styles_[start];
    size_t end = start + 1;
    while (end < styles_.size() && styles_[end] == style) ++end;
    stream.WriteLong(static_cast<uint32_t>(end - start));
    for (uint8_t value : {style.face, style.size, style.bits}) stream.WriteValue(value);
    stream.WriteValue(static_cast<uint8_t>(style.justification));
    start = end;
  }
  return !stream.HasError();
}

bool SRichText::Read(SDataStream& stream) {
  uint8_t version = 0;
  uint32_t length = 0;
  if (!stream.ReadValue(&version) || version != kFormVersion || !stream.ReadValue(&length)) {
    return false;
  }
  const SStreamSource& source = stream.GetSource();
  const uint32_t rest = static_cast<uint32_t>(source.GetSize() - source.GetPosition());
  if (length > std::min(rest, kMostChars)) return false;

  SRichText read;
  read.chars_.resize(length);
  if (!stream.ReadBytes(read.chars_.data(), static_cast<int32_t>(length)) ||
      !std::ranges::all_of(read.chars_, IsTextChar)) {
    return false;
  }
  if (!read.ReadStyles(stream)) return false;
  *this = std::move(read);
  return true;
}

// False when some are missing or wrong; those before them have been read.
bool SRichText::ReadStyles(SDataStream& stream) {
  styles_.clear();
  while (styles_.size() <= chars_.size()) {
    uint32_t count = 0;
    SRichStyle style;
    uint8_t justification = 0;
    stream.ReadValue(&count);
    for (uint8_t* value : {&style.face, &style.size, &style.bits, &justification})
      stream.ReadValue(value);
    style.justification = static_cast<SJustification>(justification);
    const size_t missing = chars_.size() + 1 - styles_.size();
    if (stream.HasError() || count == 0 || count > missing || !IsValid(style)) return false;
    styles_.insert(styles_.end(), count, style);
  }
  return true;
}

void SRichText::Rescue(std::string_view form) {
  SStreamSrcMemory memory(form);
  SDataStream stream(SOpenMode::kRead, memory);
  uint8_t version = 0;
  uint32_t length = 0;
  if (!stream.ReadValue(&version) || !stream.ReadValue(&length)) return;
  form = form.substr(memory.GetPosition(), kMostChars);

  // The styles begin with a number below 65536, and no text has such bytes.
  constexpr std::string_view kStylesBegin("\0\0", 2);
  if (length > form.size() || !form.substr(length).starts_with(kStylesBegin)) {
    length = static_cast<uint32_t>(std::min(form.find(kStylesBegin), form.size()));
  }
  chars_ = form.substr(0, length);
  for (char& c : chars_) {
    if (!IsTextChar(c)) c = ' ';
  }
  memory.Skip(static_cast<int32_t>(length));
  ReadStyles(stream);
  styles_.resize(chars_.size() + 1, styles_.empty() ? SRichStyle() : styles_.back());
}
