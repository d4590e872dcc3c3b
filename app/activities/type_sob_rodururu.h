#pragma once

#include <vector>

#include "app/typing/typing_sob.h"
#include "framework/foundation/string.h"

// A sentence with gaps: some words lack their first letter, and only these letters are typed, one
// after the other. Where no word begins with an allowed letter, the whole sentence is typed. After
// a wrong key the right letter shows on red, as it is also heard, until it is typed.
//
//   line.SetAllowedLetters("fjdk");
//   line.SetText("1783 the *i*first*i* balloon carries people into the sky", false, false);
//
// Between two *i* the text is italic, between two *u* underlined.
class STypeSobRodururu : public STypingSob {
 public:
  void SetArea(const SRect& area);
  void SetFont(uint16_t fontId);  // fonts stay with whoever acquired them
  void SetItalicFont(uint16_t fontId);
  void SetColors(SColor typed, SColor untyped, SColor blank);

  // The letters that a gap may ask for.
  void SetAllowedLetters(const SString& letters) { allowed_ = letters; }
  // How many gaps there are follows from the level and the mission: `singleBlank` makes it one,
  // `oneFewer` takes one away. Unless it has a single gap, the sentence begins with a capital.
  void SetText(const SString& source, bool singleBlank, bool oneFewer);

  const SString& GetText() const { return text_; }  // without the marks for its style
  int GetStopCount() const { return static_cast<int>(stops_.size()); }  // characters to type
  bool IsBlank(int index) const { return cells_[index].blank; }         // a gap still

  bool KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void Draw(const SRect& area, SScreenPort& port) override;
  bool GetPartRect(int index, SRect& area) override;

 private:
  enum Style : uint8_t { kPlain, kUnderlined, kItalicText };
  struct Cell {
    Style style = kPlain;
    bool blank = false;
    int32_t width = 0;
    SPoint place;  // from the corner of the text block
  };

  void TakeStyles(const SString& source);
  void ChooseBlanks(int count);
  void Layout();
  void PlaceCaret();
  int GetPosition() const { return next_ < GetStopCount() ? stops_[next_] : text_.GetLength(); }
  char GetCharacterAt(int stop) const { return stop < GetStopCount() ? text_[stops_[stop]] : 0; }
  bool IsRight(char ch) const;
  int32_t GetLineHeight() const;
  SRect GetCellRect(int index) const;

  SString allowed_;
  SString text_;
  std::vector<Cell> cells_;  // one for each character
  std::vector<int> stops_;   // the characters to type
  int next_ = 0;             // among them
  bool isMissed_ = false;    // by a wrong key
  bool capitalised_ = false;

  uint16_t fontId_ = 0;
  uint16_t italicFontId_ = 0;
  SColor typedColor_ = 0;
  SColor untypedColor_ = 0x808080;
  SColor blankColor_ = 0x808080;
  SPoint block_;  // where the text block lies on the screen
  SPoint end_;    // of the text, within the block
};
