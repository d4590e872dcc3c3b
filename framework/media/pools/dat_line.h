#pragma once

#include "framework/foundation/string.h"

class SDataStream;

// One line of a pool file: a keyword and its parameters, separated by blanks.
//
// Parameters are taken in their order. The first one that is missing or wrong is remembered as the
// line's error, and whatever is taken afterwards is without meaning:
//
//   SString name = line.Text(80);
//   int channel = line.OptionalNumber(-128, 127, 1);
//   if (!line.Finish()) return line.GetError();
class SDatLine {
 public:
  // `fileName` is the one for messages.
  SDatLine(const SString& text, const SString& fileName);
  // The next line that is neither blank nor a comment. False at the end of the data.
  static bool Read(SDataStream& stream, const SString& fileName, SDatLine& line);

  const SString& GetKeyword() const { return keyword_; }
  bool Is(const char* keyword) const { return keyword_.CompareNoCase(keyword) == 0; }
  const SString& GetText() const { return text_; }

  SString Text(int maxLength);  // longer ones are cut
  int Number(int low, int high);
  SString OptionalText(int maxLength);
  int OptionalNumber(int low, int high, int otherwise);
  // Whether there is a further word. It must be `word`, of which only the first `length` characters
  // are looked at.
  bool OptionalWord(const char* word, int length);

  // Nothing but a comment may follow. True when the line is without error.
  bool Finish();

  void Fail(const SString& error);  // keeps an earlier error
  const SString& GetError() const { return error_; }

 private:
  bool NextWord(SString& word);
  int ToNumber(const SString& word, int low, int high, const char* outOfRange);

  SString text_;
  SString fileName_;
  SString keyword_;
  SString error_;
  int position_ = 0;
};
