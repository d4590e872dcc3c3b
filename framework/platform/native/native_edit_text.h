#pragma once

#include "framework/controls/behaviour/ctrl_edit_text.h"
#include "framework/controls/on_screen/text_lines.h"
#include "framework/platform/native/native_ctrl.h"

// The text field of dialogs. Its label stands beside the field, within the bounds.
class SNativeEditText : public SNativeCtrl<ICtrlEditText> {
 public:
  void Draw(SDrawObj& port, const SRect& rect) override;
  void Update(CtrlUpdate code) override;
  SRect GetFocusFrameRect() const override { return fieldRect_; }

  // --- The text
  SString GetSelectedText() const override;
  int32_t GetSelectionAnchor() const override { return anchor_; }
  int32_t GetSelectionCaret() const override { return caret_; }
  bool HitsText(const SPoint& point) const override { return fieldRect_.Contains(point); }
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

  // --- Pointer and scrolling
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void TrackMouse(const SPoint& point) override;
  int32_t GetScrollPos(int orientation) const override;
  int32_t GetScrollMax(int orientation) const override;
  int32_t GetScrollPage(int orientation) const override;
  void SetScrollPos(int orientation, int32_t position) override;

 private:
  void PlaceParts();
  SRect GetTextRect() const;
  void BreakLines(const SString& text);
  void Change(int32_t start, int32_t count, std::string_view replacement);
  int32_t PositionAt(const SPoint& point) const;
  void DrawLine(SDrawObj& port, int32_t line, const SPoint& place) const;

  STextLines lines_;
  int32_t anchor_ = 0;
  int32_t caret_ = 0;
  int32_t firstLine_ = 0;  // the topmost one that shows
  int32_t firstChar_ = 0;  // of a single line that is longer than the field
  SRect fieldRect_;
  SRect labelRect_;
};
