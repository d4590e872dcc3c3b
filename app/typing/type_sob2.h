#pragma once

#include <vector>

#include "app/typing/typing_sob.h"
#include "framework/foundation/color.h"
#include "framework/foundation/string.h"

// A line of text to be typed, and below it what is typed already, with a caret.
//
//   STypeSob2 line;
//   line.SetTargetArea(...), SetTypedArea(...), SetFont(...), SetNotify(...)
//   line.SetContainer(GetContainer());
//   line.SetText("jfj fjf");
//   ... the screen hands what is typed to line.KeyDown ...
//
// A complete line takes no more characters until the next `SetText`.
class STypeSob2 : public STypingSob {
 public:
  // --- How it looks
  // Where the text to type stands. With an empty area, as at first, it isn't shown.
  void SetTargetArea(const SRect& area);
  void SetTypedArea(const SRect& area);
  void SetFont(uint16_t fontId);
  void SetLetterSpacing(int16_t pixels);  // behind every character; 1 at first
  void SetCentred(bool centred);          // it begins at the left otherwise
  void SetCaretWidth(int16_t pixels);     // 1 at first
  // Sets the colours of the characters before, at and behind the one that is expected: black and
  // grey at first. The caret has that of the typed ones.
  void SetColors(SColor typed, SColor current, SColor untyped);
  // Shows a wrong character in red where the right one belongs, until that is typed. Every wrong
  // key then counts as an error.
  void SetShowWrongCharacters(bool on) { showsWrong_ = on; }

  // --- The line
  void SetText(const SString& text);
  const SString& GetText() const { return text_; }
  int GetPosition() const { return position_; }  // characters typed
  void GetCounts(int16_t& correct, int16_t& typed) const;
  int GetTextWidth() const { return x_.back(); }  // in pixels

  bool KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void Draw(const SRect& area, SScreenPort& port) override;
  bool GetPartRect(int index, SRect& area) override;

 private:
  template <class Edit>
  void ChangeLayout(Edit edit);
  void Layout();
  void PlaceCaret();
  bool IsRight(char ch) const;
  void DrawCharacters(SScreenPort& port, const SRect& area, const SPoint& corner, int count) const;
  SColor GetColor(int index) const;

  SString text_;
  int position_ = 0;
  bool capitalILooksRight_ = false;
  char wrong_ = 0;  // the wrong character that is shown
  bool showsWrong_ = false;

  SRect targetArea_;
  SRect typedArea_;
  uint16_t fontId_ = 0;
  int16_t letterSpacing_ = 1;
  int16_t caretWidth_ = 1;
  bool centred_ = false;
  SColor typedColor_ = 0;
  SColor currentColor_ = 0x808080;
  SColor untypedColor_ = 0x808080;

  std::vector<int32_t> x_{0};  // the left edge of every character, and the end of the last one
  SPoint offset_;              // of the text within its areas
};
