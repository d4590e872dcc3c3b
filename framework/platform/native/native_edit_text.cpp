#include "framework/platform/native/native_edit_text.h"

#include <algorithm>
#include <cstdlib>

#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/windows/window.h"

namespace {

constexpr int32_t kLabelGap = 6;

int32_t LineHeight() { return GetFontEntry(kSmallSystemFont)->metrics.lineHeight; }

}  // namespace

// --- Layout

void SNativeEditText::Update(CtrlUpdate code) {
  if (code != CtrlUpdate::kFocus && code != CtrlUpdate::kPressed) {
    PlaceParts();
    BreakLines(lines_.GetText());
  }
  SNativeCtrl::Update(code);
}

void SNativeEditText::PlaceParts() {
  fieldRect_ = GetBounds();
  labelRect_ = SRect();
  int32_t width = GetEntryWidth();
  if (width <= 0 && !GetLabel().IsEmpty()) {
    width =
        fieldRect_.GetWidth() - ::GetTextWidth(kSmallSystemFont, GetLabelText(true)) - kLabelGap;
  }
  if (width <= 0) return;
  labelRect_ = fieldRect_;
  if (GetEntrySide() == EntrySide::kRightOfLabel) {
    fieldRect_.left = fieldRect_.right - width;
    labelRect_.right = fieldRect_.left - 4;
  } else {
    fieldRect_.right = fieldRect_.left + width;
    labelRect_.left = fieldRect_.right + 4;
  }
}

// A single line stands in the middle, however high the field is.
SRect SNativeEditText::GetTextRect() const {
  SRect rect = SRect(fieldRect_).Inset(5, 4);
  if (IsSingleLine()) {
    rect.top = (fieldRect_.top + fieldRect_.bottom - LineHeight()) / 2;
    rect.bottom = rect.top + LineHeight();
  }
  return rect;
}

void SNativeEditText::BreakLines(const SString& text) {
  const STextLines::Setting setting{kSmallSystemFont, std::max(GetTextRect().GetWidth(), 1),
                                    HAlign::kLeft, IsSingleLine()};
  lines_.Set(text, setting, firstChar_);
}

// --- The text

void SNativeEditText::SetTextRaw(const SString& text) {
  anchor_ = caret_ = firstLine_ = firstChar_ = 0;
  BreakLines(text);
}

void SNativeEditText::Change(int32_t start, int32_t count, std::string_view replacement) {
  const SString& old = lines_.GetText();
  const int32_t end = start + static_cast<int32_t>(replacement.size());
  BreakLines(old.Left(start) + SString(replacement) + old.Mid(start + count));
  SetSelectionRange(end, end, true);
}

void SNativeEditText::ReplaceSelection(const SString& text) {
  const int32_t oldLength = GetTextLength();
  Change(std::min(anchor_, caret_), std::abs(caret_ - anchor_), text);
  FireTextEvents(oldLength);
  NotifyTextChanged();
}

void SNativeEditText::InsertChar(char ch) {
  Change(std::min(anchor_, caret_), std::abs(caret_ - anchor_), {&ch, 1});
}

void SNativeEditText::DeleteChar(int direction) {
  if (HasSelection()) return Change(std::min(anchor_, caret_), std::abs(caret_ - anchor_), "");
  const int32_t at = direction < 0 ? caret_ - 1 : caret_;
  if (at >= 0 && at < GetTextLength()) Change(at, 1, "");
}

SString SNativeEditText::GetSelectedText() const {
  return lines_.GetText().Mid(std::min(anchor_, caret_), std::abs(caret_ - anchor_));
}

void SNativeEditText::SetSelectionRange(int32_t anchor, int32_t caret, bool scrollIntoView) {
  anchor_ = anchor;
  caret_ = caret;
  if (scrollIntoView && IsSingleLine()) {
    // The caret stays inside, with some of the text before it in sight.
    const int32_t width = GetTextRect().GetWidth();
    firstChar_ = std::min(firstChar_, std::max(caret - 3, 0));
    const std::string_view text = lines_.GetText().view();
    while (firstChar_ < caret &&
           ::GetTextWidth(kSmallSystemFont, text.substr(firstChar_, caret - firstChar_)) >= width) {
      ++firstChar_;
    }
    BreakLines(lines_.GetText());
  } else if (scrollIntoView) {
    const int32_t line = lines_.LineOf(caret);
    SetScrollPos(kVertical, std::clamp(firstLine_, line - GetScrollPage(kVertical) + 1, line));
  }
  SNativeCtrl::Update(CtrlUpdate::kContent);
}

void SNativeEditText::MoveCaretLines(int32_t delta, bool extend) {
  const int32_t line = lines_.LineOf(caret_);
  const int32_t next = std::clamp(line + delta, 0, lines_.Count() - 1);
  int32_t caret = lines_.PositionAt(next, lines_.XOf(line, caret_));
  if (next == line) caret = delta < 0 ? 0 : GetTextLength();
  SetSelectionRange(extend ? anchor_ : caret, caret, true);
}

int32_t SNativeEditText::LineStartOfCaret() const {
  return IsSingleLine() ? 0 : lines_.At(lines_.LineOf(std::min(anchor_, caret_))).first;
}

int32_t SNativeEditText::LineEndOfCaret() const {
  const int32_t line = lines_.LineOf(std::max(anchor_, caret_));
  if (IsSingleLine() || line + 1 >= lines_.Count()) return GetTextLength();
  return lines_.At(line + 1).first - 1;
}

// --- Pointer and scrolling

int32_t SNativeEditText::PositionAt(const SPoint& point) const {
  const SRect text = GetTextRect();
  const int32_t row = std::max(point.y - text.top, 0) / LineHeight();
  return lines_.PositionAt(std::min(firstLine_ + row, lines_.Count() - 1), point.x - text.left);
}

void SNativeEditText::MouseDown(const SPoint& point, bool doubleClick) {
  SNativeCtrl::MouseDown(point, doubleClick);
  if (!HitsText(point)) return;
  const int32_t position = PositionAt(point);
  if (doubleClick) return SelectAll();
  SetSelectionRange(position, position, false);
}

void SNativeEditText::TrackMouse(const SPoint& point) {
  SNativeCtrl::TrackMouse(point);
  if (IsPressed()) SetSelectionRange(anchor_, PositionAt(point), true);
}

int32_t SNativeEditText::GetScrollPos(int orientation) const {
  return orientation == kVertical ? firstLine_ : 0;
}

int32_t SNativeEditText::GetScrollMax(int orientation) const {
  return orientation == kVertical ? std::max(lines_.Count() - GetScrollPage(kVertical), 0) : 0;
}

int32_t SNativeEditText::GetScrollPage(int orientation) const {
  return orientation == kVertical ? std::max(GetTextRect().GetHeight() / LineHeight(), 1) : 0;
}

void SNativeEditText::SetScrollPos(int orientation, int32_t position) {
  const int32_t line = std::clamp(position, 0, GetScrollMax(kVertical));
  if (orientation != kVertical || line == firstLine_) return;
  firstLine_ = line;
  FireLinks(LinkEvent::kScrollPosV);
  SNativeCtrl::Update(CtrlUpdate::kContent);
}

// --- Drawing

void SNativeEditText::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  port.SetFont(kSmallSystemFont);
  if (!labelRect_.IsEmpty()) {
    DrawCtrlText(port, GetLabelText(false), labelRect_, GetLabelAlignH(), GetLabelAlignV(),
                 IsEnabled(), kTextWordBreak);
  }
  DrawCtrlBox(port, fieldRect_, IsEnabled() ? plain_look::kField : plain_look::kFace,
              IsFocused() && !IsWindowInactive());

  const SRect text = GetTextRect();
  port.PushClip();
  port.ClipTo(SRect(text).Inset(-1, 0), true);
  for (int32_t line = firstLine_; line < lines_.Count(); ++line) {
    const int32_t y = text.top + (line - firstLine_) * LineHeight();
    if (y >= text.bottom) break;
    DrawLine(port, line, {text.left, y});
  }
  port.PopClip();
}

void SNativeEditText::DrawLine(SDrawObj& port, int32_t index, const SPoint& place) const {
  const STextLines::Line& line = lines_.At(index);
  const std::string_view text = lines_.TextOf(index);
  const bool active = IsFocused() && !IsWindowInactive();
  port.SetTextColor(IsEnabled() ? plain_look::kText : plain_look::kPaleText);
  port.DrawTextAt(text, place.x + line.x, place.y);
  if (!active) return;

  const int32_t start = std::max(std::min(anchor_, caret_), line.first);
  const int32_t end = std::min(std::max(anchor_, caret_), line.first + line.length);
  const int32_t left = place.x + lines_.XOf(index, start);
  if (start < end) {
    port.FillRect({left, place.y, place.x + lines_.XOf(index, end), place.y + LineHeight()},
                  plain_look::kAccent);
    port.SetTextColor(plain_look::kField);
    port.DrawTextAt(text.substr(start - line.first, end - start), left, place.y);
  } else if (!HasSelection() && lines_.LineOf(caret_) == index) {
    const int32_t x = place.x + lines_.XOf(index, caret_);
    port.FillRect({x, place.y, x + 1, place.y + LineHeight()}, plain_look::kText);
  }
}
