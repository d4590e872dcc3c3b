#include "framework/controls/on_screen/sob_edit_text.h"

#include <algorithm>
#include <utility>

#include "framework/platform/drawing/fonts.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/window_proc.h"
#include "host/base/text.h"

namespace {

constexpr int32_t kLabelGap = 6;

}  // namespace

// --- Setting up

SSobCtrlEditText::SSobCtrlEditText() { SetCharFilter(kAllButTabAndReturn); }

void SSobCtrlEditText::Create(const SString& text, HAlign alignment, const SRect& bounds,
                              uint16_t fontId) {
  BeginChange();
  textFont_ = fontId;
  SetBounds(bounds);
  SetTextAndAlignment(text, alignment);
  EndChange();
}

void SSobCtrlEditText::SetTextAndAlignment(const SString& text, HAlign alignment) {
  BeginChange();
  SetText(text);
  SetAlignment(alignment, GetAlignV());
  EndChange();
}

void SSobCtrlEditText::SetTextFont(uint16_t fontId) {
  textFont_ = fontId;
  Layout();
}

void SSobCtrlEditText::SetLabelFont(uint16_t fontId) {
  labelFont_ = fontId;
  Layout();
}

void SSobCtrlEditText::SetTextColor(SColor color) {
  textColor_ = color;
  Invalidate();
}

void SSobCtrlEditText::SetLabelColor(SColor color) {
  labelColor_ = color;
  hasLabelColor_ = true;
  Invalidate();
}

void SSobCtrlEditText::SetMaxLines(int32_t count) { maxLines_ = count; }

void SSobCtrlEditText::SetFocusPicture(SSob* picture) {
  focusPicture_ = picture;
  if (picture) picture->Show(IsFocused());
}

void SSobCtrlEditText::SetBounds(const SRect& rect) {
  BeginChange();
  SSobTextField::SetBounds(rect);
  Layout();
  EndChange();
}

// --- Geometry

void SSobCtrlEditText::Layout() {
  BeginChange();
  PlaceFields();
  Wrap();
  EndChange();
}

void SSobCtrlEditText::PlaceFields() {
  frameRect_ = GetBounds();
  labelRect_ = SRect();
  int32_t width = GetEntryWidth();
  if (width <= 0 && !GetLabel().IsEmpty()) {
    width = frameRect_.GetWidth() - ::GetTextWidth(labelFont_, GetLabelText(true)) - kLabelGap;
  }
  if (width > 0) {
    labelRect_ = frameRect_;
    if (GetEntrySide() == EntrySide::kRightOfLabel) {
      frameRect_.left = frameRect_.right - width;
      labelRect_.right = frameRect_.left - 5;
    } else {
      frameRect_.right = frameRect_.left + width;
      labelRect_.left = frameRect_.right + 4;
      --labelRect_.right;
    }
  }
  textRect_ = frameRect_;
  DrawFrame(textRect_, nullptr);
  textRect_.Inset(1, 1);

  const SFontEntry* font = GetFontEntry(textFont_);
  lineHeight_ = std::max((font ? font : GetFontEntry(kSystemFont))->metrics.lineHeight, 1);
  const int32_t visible = std::max(textRect_.GetHeight() / lineHeight_, 1);
  if (std::exchange(visibleLines_, visible) != visible) FireLinks(LinkEvent::kScrollPageV);
  if (!IsSingleLine()) return;
  if (GetAlignV() == VAlign::kBottom) textRect_.top = textRect_.bottom - lineHeight_ - 1;
  if (GetAlignV() == VAlign::kMiddle) textRect_.top += (textRect_.GetHeight() - lineHeight_) / 2;
  textRect_.bottom = textRect_.top + lineHeight_;
}

void SSobCtrlEditText::Wrap() {
  const int32_t before = lines_.Count();
  lines_.Set(lines_.GetText(),
             {textFont_, std::max(textRect_.GetWidth() - 1, 1), GetAlignH(), IsSingleLine()},
             lines_.At(0).first);
  if (lines_.Count() != before) FireLinks(LinkEvent::kScrollRangeV);
  firstLine_ = std::clamp(firstLine_, 0, std::max(GetScrollMax(kVertical), 0));
}

char SSobCtrlEditText::GetCharAt(int32_t index) const {
  return index >= 0 && index < GetTextLength() ? lines_.GetText()[index] : '\0';
}

SRect SSobCtrlEditText::GetCharRect(int32_t index) {
  if (index < 0 || index >= GetTextLength()) return {};
  const int32_t line = lines_.LineOf(index);
  return {textRect_.left + lines_.XOf(line, index), LineTop(line),
          textRect_.left + lines_.XOf(line, index + 1), LineTop(line) + lineHeight_};
}

int32_t SSobCtrlEditText::GetFieldWidth() {
  SRect field = GetBounds();
  DrawFrame(field, nullptr);
  return field.GetWidth() - 3;
}

bool SSobCtrlEditText::FitsInField(const SString& text) {
  return ::GetTextWidth(textFont_, text) < GetFieldWidth();
}

// --- Scrolling

int32_t SSobCtrlEditText::GetScrollPos(int orientation) const {
  return orientation == kVertical ? firstLine_ : 0;
}

int32_t SSobCtrlEditText::GetScrollMax(int orientation) const {
  return orientation == kVertical ? lines_.Count() - visibleLines_ : -1;
}

int32_t SSobCtrlEditText::GetScrollPage(int orientation) const {
  return orientation == kVertical ? visibleLines_ - 1 : 1;
}

void SSobCtrlEditText::SetScrollPos(int orientation, int32_t position) {
  if (orientation != kVertical) return;
  const int32_t first = std::clamp(position, 0, std::max(GetScrollMax(kVertical), 0));
  if (std::exchange(firstLine_, first) == first) return;
  ShowCaret();
  AddPending(textRect_);
  RedrawPending();
  FireLinks(LinkEvent::kScrollPosV);
}

void SSobCtrlEditText::ScrollToCaret(int32_t position) {
  if (!IsSingleLine()) {
    const int32_t line = CaretLine(position);
    if (line < firstLine_) SetScrollPos(kVertical, line);
    if (line >= firstLine_ + visibleLines_) SetScrollPos(kVertical, line - visibleLines_ + 1);
    return;
  }
  int32_t first = lines_.At(0).first;
  const int32_t room = textRect_.GetWidth() - 1;
  const auto widthTo = [&](int32_t from) {
    return ::GetTextWidth(textFont_, lines_.GetText().view().substr(from, position - from));
  };
  if (position < first) first = position;
  while (first < position && widthTo(first) >= room) ++first;
  if (first == lines_.At(0).first) return;
  lines_.Set(lines_.GetText(), {textFont_, std::max(room, 1), GetAlignH(), true}, first);
  AddPending(textRect_);
}

// --- Redrawing

void SSobCtrlEditText::RedrawLines(int32_t first, int32_t last) {
  first = std::max(first, firstLine_);
  last = std::min(last, firstLine_ + visibleLines_);  // the one below may be visible in part
  if (first <= last)
    AddPending({textRect_.left, LineTop(first), textRect_.right, LineTop(last) + lineHeight_});
}

void SSobCtrlEditText::AddSelection() {
  RedrawLines(CaretLine(std::min(anchor_, caret_)), CaretLine(std::max(anchor_, caret_)));
}

void SSobCtrlEditText::RedrawSelection() {
  AddSelection();
  RedrawPending();
}

// Only the lines that look different.
void SSobCtrlEditText::RedrawChange(const STextLines& before) {
  const auto isSame = [&](int32_t line, int32_t oldLine) {
    return lines_.At(line).x == before.At(oldLine).x &&
           lines_.TextOf(line) == before.TextOf(oldLine);
  };
  int32_t first = 0, last = std::max(lines_.Count(), before.Count()) - 1;
  while (first < std::min(lines_.Count(), before.Count()) && isSame(first, first)) ++first;
  if (lines_.Count() == before.Count())
    while (last > first && isSame(last, last)) --last;
  RedrawLines(first, last);
}

// --- Text

SString SSobCtrlEditText::GetSelectedText() const {
  return lines_.GetText().Mid(std::min(anchor_, caret_), std::abs(caret_ - anchor_));
}

SString SSobCtrlEditText::WithSelectionReplaced(std::string_view text) const {
  const SString& whole = lines_.GetText();
  return whole.Left(std::min(anchor_, caret_)) + SString(text) +
         whole.Mid(std::max(anchor_, caret_));
}

void SSobCtrlEditText::SetTextRaw(const SString& text) {
  BeginChange();
  lines_.Set(text, {}, 0);
  anchor_ = caret_ = firstLine_ = 0;
  Layout();
  EndChange();
}

// False, and nothing changes, when the text would have too many lines.
bool SSobCtrlEditText::ChangeText(const SString& text, int32_t anchor, int32_t caret) {
  AddSelection();  // the caret may leave a line that stays as it is
  const STextLines before = lines_;
  const STextLines::Setting setting{textFont_, std::max(textRect_.GetWidth() - 1, 1), GetAlignH(),
                                    IsSingleLine()};
  lines_.Set(text, setting, before.At(0).first);
  if (lines_.Count() > maxLines_ && lines_.Count() > before.Count()) {
    lines_ = before;
    return false;
  }
  BeginChange();
  RedrawChange(before);
  if (lines_.Count() != before.Count()) FireLinks(LinkEvent::kScrollRangeV);
  if (firstLine_ > std::max(GetScrollMax(kVertical), 0)) SetScrollPos(kVertical, firstLine_);
  SetSelectionRange(anchor, caret, true);
  EndChangeAndDraw();
  return true;
}

void SSobCtrlEditText::ReplaceSelection(const SString& text) {
  const int32_t oldLength = GetTextLength();
  const int32_t end = std::min(anchor_, caret_) + text.GetLength();
  ChangeText(WithSelectionReplaced(text), end, end);
  FireTextEvents(oldLength);
  NotifyTextChanged();
}

void SSobCtrlEditText::InsertChar(char ch) {
  const int32_t end = std::min(anchor_, caret_) + 1;
  ChangeText(WithSelectionReplaced({&ch, 1}), end, end);
}

void SSobCtrlEditText::DeleteChar(int direction) {
  int32_t start = std::min(anchor_, caret_), count = std::abs(caret_ - anchor_);
  if (count == 0) {
    if (direction < 0) --start;
    count = 1;
  }
  if (start < 0 || start >= GetTextLength()) return;
  SString changed = lines_.GetText();
  changed.Delete(start, count);
  ChangeText(changed, start, start);
}

bool SSobCtrlEditText::FilterChar(char& ch) {
  if (!ICtrlEditText::FilterChar(ch)) return false;
  return !limitToField_ || !IsSingleLine() || FitsInField(WithSelectionReplaced({&ch, 1}));
}

bool SSobCtrlEditText::FilterText(SString& text) {
  if (!ICtrlEditText::FilterText(text)) return false;
  return !limitToField_ || !IsSingleLine() || FitsInField(WithSelectionReplaced(text));
}

// --- Selection

void SSobCtrlEditText::SetSelectionRange(int32_t anchor, int32_t caret, bool scrollIntoView) {
  Select(anchor, caret, scrollIntoView, false);
}

void SSobCtrlEditText::Select(int32_t anchor, int32_t caret, bool scrollIntoView, bool atLineEnd) {
  BeginChange();
  AddSelection();
  anchor_ = std::clamp(anchor, 0, GetTextLength());
  caret_ = std::clamp(caret, 0, GetTextLength());
  caretAtLineEnd_ = atLineEnd;
  ShowCaret();
  if (scrollIntoView) ScrollToCaret(caret_);
  RedrawSelection();
  BlinkIfNeeded();
  EndChangeAndDraw();
}

int32_t SSobCtrlEditText::LineStartOfCaret() const {
  return IsSingleLine() ? 0 : lines_.At(CaretLine(std::min(anchor_, caret_))).first;
}

// Where a full line ends, the next one begins: then it is the position before its last blank.
int32_t SSobCtrlEditText::LineEndOfCaret() const {
  const int32_t index = CaretLine(std::max(anchor_, caret_));
  if (IsSingleLine() || index + 1 >= lines_.Count()) return GetTextLength();
  return lines_.At(index + 1).first - 1;
}

void SSobCtrlEditText::MoveCaretLines(int32_t delta, bool extend) {
  const int32_t low = std::min(anchor_, caret_), high = std::max(anchor_, caret_);
  // Extending moves the caret; else a selection is left at the end towards which it goes.
  const int32_t from = extend ? caret_ : delta < 0 ? low : high;
  const int32_t line = CaretLine(from);
  if (delta < 0 ? line == 0 : line == lines_.Count() - 1) {
    if (!extend) SetSelectionRange(from, from, true);
    return;
  }
  const SPoint target{textRect_.left + lines_.XOf(line, from),
                      LineTop(line + delta) + lineHeight_ / 2};
  SelectAtPoint(target, extend, false);
}

int SSobCtrlEditText::SelectAtPoint(const SPoint& point, bool extend, bool byMouse) {
  const int32_t down = point.y - textRect_.top;
  int32_t line = firstLine_ + (down < 0 ? (down + 1) / lineHeight_ - 1 : down / lineHeight_);
  int outside = 0;
  if (byMouse && !IsSingleLine()) {
    if (line < firstLine_) outside = -1;
    if (line >= firstLine_ + visibleLines_) outside = 1;
    if (outside) line = outside < 0 ? firstLine_ - 1 : firstLine_ + visibleLines_;
  }
  if (IsSingleLine()) line = 0;

  const int32_t x = point.x - textRect_.left;
  int32_t position = 0;
  if (line >= lines_.Count()) {
    position = GetTextLength();
  } else if (line >= 0) {
    position = lines_.PositionAt(line, x);
    // Dragging out of a scrolled line brings back what is hidden there.
    if (IsSingleLine() && x < 0 && lines_.At(0).first > 0) position = lines_.At(0).first - 1;
  }
  if (byMouse && byWords_) {
    SelectWords(position, extend);
  } else {
    const bool atLineEnd = line >= 0 && line < lines_.Count() && position > lines_.At(line).first;
    Select(extend ? anchor_ : position, position, true, atLineEnd);
  }
  return outside;
}

void SSobCtrlEditText::SelectWords(int32_t position, bool extend) {
  int32_t start = position, end = std::min(position + 1, GetTextLength());
  if (host::IsWordChar(GetCharAt(position))) {
    while (start > 0 && host::IsWordChar(GetCharAt(start - 1))) --start;
    while (host::IsWordChar(GetCharAt(end))) ++end;
  }
  if (!extend) {
    wordStart_ = start;
    wordEnd_ = end;
  }
  // The word that the drag began with stays selected, whichever way it goes.
  if (start < wordStart_) {
    SetSelectionRange(wordEnd_, start, true);
  } else {
    SetSelectionRange(wordStart_, std::max(end, wordEnd_), true);
  }
}

// --- Pointer

bool SSobCtrlEditText::HitsText(const SPoint& point) const {
  if (labelRect_.IsEmpty()) return true;
  const int32_t x = sob_ctrl::ToScreen(*this, point).x;
  return GetEntrySide() == EntrySide::kRightOfLabel ? x > frameRect_.left : x < frameRect_.right;
}

void SSobCtrlEditText::MouseDown(const SPoint& point, bool doubleClick) {
  SSobTextField::MouseDown(point, doubleClick);
  byWords_ = doubleClick;
  if (GetModifiers() & kModShift) return TrackMouse(point);
  const SPoint local = sob_ctrl::ToScreen(*this, point);
  SetDragScroll(SelectAtPoint(local, false, true), local);
}

void SSobCtrlEditText::TrackMouse(const SPoint& point) {
  SSobTextField::TrackMouse(point);
  if (!IsPressed() || !IsPointerInside()) return;
  const SPoint local = sob_ctrl::ToScreen(*this, point);
  const int32_t bottom = textRect_.top + visibleLines_ * lineHeight_;
  if (dragScroll_ == 0 || (local.y >= textRect_.top && local.y < bottom)) {
    SetDragScroll(SelectAtPoint(local, true, true), local);
  } else {
    dragPoint_ = local;
  }
}

void SSobCtrlEditText::MouseUp() {
  SSobTextField::MouseUp();
  dragScroll_ = 0;
  BlinkIfNeeded();
}

void SSobCtrlEditText::SetDragScroll(int direction, const SPoint& point) {
  if (direction && dragScroll_ != direction) dragMs_ = kDragScrollMs;
  dragScroll_ = direction;
  dragPoint_ = point;
  BlinkIfNeeded();
}

// --- Caret

void SSobCtrlEditText::BlinkIfNeeded() {
  const bool blinks = IsFocused() && !HasSelection() && !IsReadOnly();
  SetTimed(blinks || dragScroll_ != 0);
}

void SSobCtrlEditText::Tick(uint32_t ms) {
  if (dragScroll_) {
    dragMs_ -= static_cast<int32_t>(ms);
    if (dragMs_ > 0) return;
    dragMs_ = kDragScrollMs;
    SetDragScroll(SelectAtPoint(dragPoint_, true, true), dragPoint_);
  } else if (!IsReadOnly() && Blink(ms)) {
    RedrawSelection();
  }
}

// --- Changes of state

void SSobCtrlEditText::Update(CtrlUpdate code) {
  SSobTextField::Update(code);
  switch (code) {
    case CtrlUpdate::kLabel:
    case CtrlUpdate::kContent:
      Layout();
      break;
    case CtrlUpdate::kFocus:
      if (focusPicture_) focusPicture_->Show(IsFocused());
      if (IsPressed()) break;
      if (IsFocused()) SelectAll();
      BlinkIfNeeded();
      RedrawSelection();
      break;
    case CtrlUpdate::kActivation:
      if (IsFocused()) RedrawSelection();
      break;
    default:
      break;
  }
}

void SSobCtrlEditText::ContainerChanged() {
  SSobTextField::ContainerChanged();
  if (GetContainer()) Layout();
}

// --- Drawing

SColor SSobCtrlEditText::GetCurrentTextColor() const {
  return IsEnabled() ? textColor_ : system_color::kGrayText;
}

void SSobCtrlEditText::DrawLabel(const SRect& area, SScreenPort& port) {
  if (GetLabel().IsEmpty() || SRect(labelRect_).Intersect(area).IsEmpty()) return;
  const uint16_t format = kTextWordBreak | HorizontalFormat(GetLabelAlignH());
  port.SetFont(labelFont_);
  SRect rect = labelRect_;
  if (GetLabelAlignV() != VAlign::kTop) {
    SRect extent = rect;
    port.DrawLabelInRect(GetLabel(), extent, format | kTextMeasure);
    rect.top += RoomBefore(GetLabelAlignV(), rect.GetHeight() - extent.GetHeight());
  }
  if (IsEnabled()) {
    port.SetTextColor(hasLabelColor_ ? labelColor_ : textColor_);
    port.DrawLabelInRect(GetLabel(), rect, format);
  } else {
    port.DrawEngravedLabel(GetLabel(), rect, format);
  }
}

void SSobCtrlEditText::Draw(const SRect& area, SScreenPort& port) {
  SDrawState state(port);
  DrawLabel(area, port);
  port.SetFont(textFont_);
  port.SetTextColor(GetCurrentTextColor());
  SRect inside = frameRect_;
  DrawFrame(inside, &port);
  DrawBackground(inside, port);

  port.PushClip();
  port.ClipTo(SRect(textRect_).Intersect(area), true);
  const bool active = IsFocused() && !IsWindowInactive();
  for (int32_t line = IsSingleLine() ? 0 : firstLine_;
       line < lines_.Count() && LineTop(line) < area.bottom; ++line) {
    if (LineTop(line) + lineHeight_ > area.top)
      DrawLine(line, {textRect_.left + lines_.At(line).x, LineTop(line)}, active, port);
  }
  port.PopClip();
}

SSobCtrlEditText::Span SSobCtrlEditText::SpanOf(int32_t line) const {
  const STextLines::Line& l = lines_.At(line);
  const int32_t low = std::min(anchor_, caret_), high = std::max(anchor_, caret_);
  return {std::clamp(low - l.first, 0, l.length), std::clamp(high - l.first, 0, l.length)};
}

void SSobCtrlEditText::DrawLine(int32_t line, const SPoint& place, bool active, SScreenPort& port) {
  const std::string_view text = lines_.TextOf(line);
  port.DrawTextAt(text, place.x, place.y);
  if (!active || !IsEnabled()) return;

  const int32_t bottom = place.y + lineHeight_;
  const auto xOf = [&](int32_t column) {
    return place.x + port.GetTextWidth(text.substr(0, column));
  };
  if (!HasSelection()) {
    if (IsCaretShown() && !IsReadOnly() && CaretLine(caret_) == line) {
      const int32_t x = std::min(xOf(SpanOf(line).first), textRect_.right - 1);
      port.FillRect({x, place.y, x + 1, bottom}, kBlack);
    }
    return;
  }
  const Span span = SpanOf(line);
  const int32_t end = lines_.At(line).first + lines_.At(line).length;
  const bool isPastEnd = lines_.At(line).hardBreak && std::min(anchor_, caret_) <= end &&
                         std::max(anchor_, caret_) > end;
  if (span.first == span.last && !isPastEnd) return;
  // A selected line break shows as a little more than the text.
  const int32_t left = xOf(span.first);
  const int32_t right = xOf(span.last) + (isPastEnd ? lineHeight_ / 3 : 0);
  port.FillRect({left, place.y, right, bottom}, kBlack);
  port.SetTextColor(kWhite);
  port.DrawTextAt(text.substr(span.first, span.last - span.first), left, place.y);
  port.SetTextColor(GetCurrentTextColor());
}
