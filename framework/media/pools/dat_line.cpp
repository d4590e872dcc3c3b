#include "framework/media/pools/dat_line.h"

#include "framework/foundation/data_stream.h"

namespace {
constexpr const char* kBlanks = " \t";
}

SDatLine::SDatLine(const SString& text, const SString& fileName)
    : text_(text), fileName_(fileName) {
  text_.NextToken(&keyword_, &position_, kBlanks);
}

bool SDatLine::Read(SDataStream& stream, const SString& fileName, SDatLine& line) {
  SString text;
  int before = -1;  // a NUL in a damaged file ends the reading
  while (stream.GetSource().GetPosition() != before) {
    before = stream.GetSource().GetPosition();
    if (!stream.ReadLine(&text, "\r\n", true, true)) break;
    line = SDatLine(text, fileName);
    if (!line.keyword_.IsEmpty() && line.keyword_[0] != ';') return true;
  }
  return false;
}

void SDatLine::Fail(const SString& error) {
  if (error_.IsEmpty()) error_ = error;
}

bool SDatLine::NextWord(SString& word) {
  int position = position_;
  if (!text_.NextToken(&word, &position, kBlanks) || word[0] == ';') return false;
  position_ = position;
  return true;
}

SString SDatLine::Text(int maxLength) {
  SString word;
  if (!NextWord(word)) {
    Fail(SString().Format("Error: [%s] \"%s\" missing parameter(s):\r       \"%s\"", fileName_,
                          keyword_, text_));
    return {};
  }
  return word.Left(maxLength);
}

SString SDatLine::OptionalText(int maxLength) {
  SString word;
  return NextWord(word) ? word.Left(maxLength) : SString();
}

int SDatLine::ToNumber(const SString& word, int low, int high, const char* outOfRange) {
  int32_t value = 0;
  if (!word.ToLong(&value)) {
    Fail(SString().Format("Error: [%s] \"%s\" invalid parameter \"%s\":\r       \"%s\"", fileName_,
                          keyword_, word, text_));
    return low;
  }
  if (value < low || value > high) {
    Fail(SString().Format(outOfRange, fileName_, keyword_, word, low, high, text_));
    return low;
  }
  return value;
}

int SDatLine::Number(int low, int high) {
  const SString word = Text(SString::kMaxLength);
  if (word.IsEmpty()) return low;
  return ToNumber(word, low, high,
                  "Error: [%s] \"%s\" parameter \"%s\" out of range (%hd through %hd):\r"
                  "       \"%s\"");
}

int SDatLine::OptionalNumber(int low, int high, int otherwise) {
  SString word;
  if (!NextWord(word)) return otherwise;
  return ToNumber(word, low, high,
                  "Error: [%s] \"%s\" optional parameter \"%s\" out of range (%hd through %hd):\r"
                  "       \"%s\"");
}

bool SDatLine::OptionalWord(const char* word, int length) {
  const SString found = OptionalText(length);
  if (found.IsEmpty()) return false;
  if (found.CompareNoCase(word) != 0) {
    Fail(SString().Format("Error: [%s] \"%s\" invalid parameter \"%s\"", fileName_, keyword_,
                          found));
  }
  return true;
}

bool SDatLine::Finish() {
  SString word;
  if (NextWord(word)) {
    Fail(SString().Format("Error: [%s] Garbage appears after valid \"%s\":\r       \"%s\"",
                          fileName_, keyword_, text_));
  }
  return error_.IsEmpty();
}
