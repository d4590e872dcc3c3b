#pragma once

#include "framework/controls/behaviour/ctrl_edit_text.h"
#include "framework/controls/on_screen/sob_text_field.h"
#include "framework/controls/on_screen/text_lines.h"
#include "framework/foundation/color.h"

// The text field of screens. It has no frame and no background of its own: looks add them.
//
// A single line scrolls sideways, several lines up and down. The control's label stands beside the
// field, within the bounds.
class SSobCtrlEditText : public SSobTextField<ICtrlEditText> {
 public:
  SSobCtrlEditText();

  void Create(const SString& text, HAlign alignment, const SRect& bounds, uint16_t fontId);
  void SetTextAndAlignment(const SString& text, HAlign alignment);

  // Fonts stay with whoever acquired them.
  void SetTextFont(uint16_t fontId);
  void SetLabelFont(uint16_t fontId);
  void SetTextColor(SColor color);
  void SetLabelColor(SColor color);  // else that of the text
  void SetMaxLines(int32_t count);   // what would make more of them isn't inserted
  // A single line then takes no more than is visible at once.
  void SetLimitToFieldWidth(bool limit) { limitToField_ = limit; }
  // Sets a picture that is shown exactly while the field has the focus; null for none.
  void SetFocusPicture(SSob* picture);

  const STextLines& GetLines() const { return lines_; }
  char GetCharAt(int32_t index) const;  // 0 outside the text
  SRect GetCharRect(int32_t index);     // on the screen; empty outside the text
  int32_t GetFieldWidth();              // what a text may be wide at most

  // --- As an edit text
  SString GetSelectedText() const override;
  int32_t GetSelectionAnchor() const override { return anchor_; }
  int32_t GetSelectionCaret() const override { return caret_; }
  bool HitsText(const SPoint& point) const override;
  void SetTextRaw(const SString& text) override;
  void ReplaceSelection(const SString& text) override;
  void InsertChar(char ch) override;
  void DeleteChar(int direction) override;
  SString GetTextCopy() const override { return lines_.GetText(); }
  int32_t GetTextLength() const override { return lines_.GetLength(); }
  bool HasSelection() const override { return anchor_ != caret_; }
  void SetSelectionRange(int32_t anchor, int32_t caret, bool scrollIntoView) override;
  void MoveCaretLines(int32_t delta, bool extend) override;
  int32_t LineStartOfCaret() const override;
  int32_t LineEndOfCaret() const override;
  bool FilterChar(char& ch) override;
  bool FilterText(SString& text) override;

  // --- As a control
  void SetBounds(const SRect& rect) override;
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void TrackMouse(const SPoint& point) override;
  void Update(CtrlUpdate code) override;
  int32_t GetScrollPos(int orientation) const override;
  int32_t GetScrollMax(int orientation) const override;
  int32_t GetScrollPage(int orientation) const override;
  void SetScrollPos(int orientation, int32_t position) override;

  // --- As a screen object
  void Draw(const SRect& area, SScreenPort& port) override;
  void Tick(uint32_t ms) override;
  void ContainerChanged() override;

 protected:
  // A look draws its frame inside the rectangle and makes it smaller by that; without a port it
  // only does the latter.
  virtual void DrawFrame(SRect& /*rect*/, SScreenPort* /*port*/) const {}
  virtual void DrawBackground(const SRect& /*rect*/, SScreenPort&) const {}
  // One line of the text with its corner at `place`. `active`: the caret and the marked selection
  // are to be seen.
  virtual void DrawLine(int32_t line, const SPoint& place, bool active, SScreenPort& port);

  // Whether that text would fit into the field without scrolling.
  virtual bool FitsInField(const SString& text);

  const SRect& GetTextRect() const { return textRect_; }
  void BlinkIfNeeded();  // takes part in the clock while the caret blinks or a drag scrolls
  void RedrawSelection();
  SColor GetCurrentTextColor() const;

 private:
  struct Span {  // of the selection in one line, from the line's first character
    int32_t first, last;
  };

  void Layout();  // geometry and lines
  void Wrap();    // the lines of the same text
  void PlaceFields();
  SString WithSelectionReplaced(std::string_view text) const;
  bool ChangeText(const SString& text, int32_t anchor, int32_t caret);
  void RedrawChange(const STextLines& before);
  void RedrawLines(int32_t first, int32_t last);
  void AddSelection();
  void ScrollToCaret(int32_t position);
  int32_t LineTop(int32_t line) const { return textRect_.top + (line - firstLine_) * lineHeight_; }
  int32_t CaretLine(int32_t position) const { return lines_.LineOf(position, caretAtLineEnd_); }
  Span SpanOf(int32_t line) const;
  void DrawLabel(const SRect& area, SScreenPort& port);

  void Select(int32_t anchor, int32_t caret, bool scrollIntoView, bool atLineEnd);
  // Selects by a point of the screen. Answers where the point lies: -1 above the visible lines, 1
  // below them, else 0.
  int SelectAtPoint(const SPoint& point, bool extend, bool byMouse);
  void SelectWords(int32_t position, bool extend);
  void SetDragScroll(int direction, const SPoint& point);

  STextLines lines_;
  int32_t anchor_ = 0;
  int32_t caret_ = 0;
  bool caretAtLineEnd_ = false;  // on the border of two lines it shows at the end of the first

  uint16_t textFont_ = 0;
  uint16_t labelFont_ = 0;
  SColor textColor_ = 0;
  SColor labelColor_ = 0;
  bool hasLabelColor_ = false;
  int32_t maxLines_ = 2000;
  bool limitToField_ = false;
  SWeakRef<SSob> focusPicture_;

  SRect labelRect_;
  SRect frameRect_;
  SRect textRect_;
  int32_t lineHeight_ = 1;
  int32_t visibleLines_ = 1;
  int32_t firstLine_ = 0;  // the topmost visible one

  int dragScroll_ = 0;  // as SelectAtPoint answers
  int32_t dragMs_ = 0;
  SPoint dragPoint_;
  bool byWords_ = false;  // the drag began with a double click
  int32_t wordStart_ = 0;
  int32_t wordEnd_ = 0;
};
