#pragma once

#include "maker/application/box_fields.h"

// A field for a password. It shows a '*' for each character, and that is all that can be copied out
// of it.
class SSobSpecialEditText : public SBoxEditText {
 public:
  SSobSpecialEditText();

  const SString& GetRealText() const { return realText_; }
  // Keys that gave no character count as well: whoever pressed them thinks that there is a
  // password.
  bool IsLeftEmpty() const { return realText_.IsEmpty() && !isTried_; }

  // Caps Lock doesn't count. Nobody sees here that it is on, and the next day it may not be. Nor
  // does a blank at the beginning, by which many only want to get on.
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;

  void SetTextRaw(const SString& text) override;
  void ReplaceSelection(const SString& text) override;
  void InsertChar(char ch) override;
  void DeleteChar(int direction) override;

 private:
  void ReplaceReal(std::string_view text);

  SString realText_;  // as long as the text that is seen
  bool isTried_ = false;
};
