#include "framework/controls/standard/std_popup_menu.h"

#include <algorithm>

#include "framework/media/objects/sob_container.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/fit_among.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_view.h"

namespace {

constexpr int32_t kScrollMs = 125;
constexpr int32_t kEdge = 2;          // above and below the items
constexpr int32_t kArrowPart = 23;    // of the box, at its right
constexpr int32_t kCheckMargin = 16;  // before the items of the list
constexpr int32_t kFitMargin = 20;
constexpr SColor kLineShadow = 0x9C9C9C;

// Seven pixels wide and four high, pointing up or down.
void DrawArrow(SScreenPort& port, int32_t x, int32_t y, bool up, SColor color) {
  for (int32_t i = 0; i < 4; ++i) {
    const int32_t row = up ? y + i : y + 3 - i;
    port.FillRect({x + 3 - i, row, x + 4 + i, row + 1}, color);
  }
}

void FillMarked(SScreenPort& port, const SRect& row, const SPopupColors& colors) {
  port.FillRect(row, colors.flat ? colors.line : 0x505050);
  if (colors.flat) return;
  port.FillRect({row.left, row.top, row.right, row.top + 1}, 0x737373);
  port.FillRect({row.left, row.bottom - 1, row.right, row.bottom}, 0x323232);
}

void DrawItemText(SScreenPort& port, const ICtrlPopupMenu& popup, int32_t item, const SRect& rect) {
  SString text = popup.GetItemText(item);
  FitTextAmong(port, text, rect.GetWidth(), popup.GetItemCount(),
               [&](int32_t i) { return popup.GetItemText(i); });
  port.DrawTextInRect(text.view(), rect, kTextSingleLine | kTextVCenter);
}

}  // namespace

void SSobStdPopupMenu::Create(const SString& title, const SRect& rect, uint16_t fontId,
                              bool titleOnRight) {
  BeginChange();
  SetBounds(rect);
  SetLabel(title);
  SetFontId(fontId);
  titleOnRight_ = titleOnRight;
  EndChange();
}

void SSobStdPopupMenu::AddItem(const SString& text) {
  ICtrlPopupMenu::AddItem(text);
  if (GetValue() < 0) SetValue(0);
}

// --- Geometry

int32_t SSobStdPopupMenu::GetItemHeight() const {
  const SFontEntry* font = GetFontEntry(GetFontId());
  return font ? font->metrics.height : 16;
}

int32_t SSobStdPopupMenu::MeasureText(const SString& text) const {
  SScreenPort& port = GetContainer()->GetPort();
  SDrawState state(port);
  port.SetFont(GetFontId());
  return port.GetTextWidth(text.view());
}

int32_t SSobStdPopupMenu::GetTitleWidth() const {
  return GetLabel().IsEmpty() || !GetContainer() ? 0 : MeasureText(GetLabel()) + 4;
}

SRect SSobStdPopupMenu::GetBoxRect() const {
  SRect box = GetBounds();
  if (titleOnRight_) {
    box.right -= GetTitleWidth();
  } else {
    box.left += GetTitleWidth();
  }
  const int32_t height = GetItemHeight() + 2 * kEdge;
  box.top += (box.GetHeight() - height) / 2;
  box.bottom = box.top + height;
  return box;
}

SRect SSobStdPopupMenu::GetTitleRect() const {
  SRect title = GetBoxRect();
  title.left = titleOnRight_ ? title.right : GetBounds().left;
  title.right = title.left + GetTitleWidth();
  return title;
}

// Where the open list lies. Decides which of the items it shows, too.
SRect SSobStdPopupMenu::GetOpenRect() {
  const SRect screen = GetContainer()->GetPort().GetRect();
  const int32_t height = GetItemHeight();
  const int32_t chosen = std::max(GetValue(), 0);
  first_ = 0;
  rows_ = GetItemCount();
  SRect list = GetBoxRect();
  if (fitWidth_) {
    int32_t widest = 0;
    for (int32_t i = 0; i < rows_; ++i) widest = std::max(widest, MeasureText(GetItemText(i)));
    list.right = std::min(list.left + widest + kFitMargin, screen.right);
    list.left = list.right - widest - kFitMargin;
  }
  list.top -= height * chosen;
  // What would lie above the screen is hidden, but an arrow never takes the chosen item's place.
  if (list.top < 0) {
    const int32_t above = (-list.top + height - 1) / height;
    list.top += above * height;
    first_ = std::min(above, std::max(chosen - 1, 0));
    rows_ -= first_;
  }
  list.bottom = list.top + rows_ * height + 2 * kEdge;
  while (list.bottom > screen.bottom && list.top >= height) list.Offset(0, -height);
  while (list.bottom > screen.bottom && rows_ > 1) {
    list.bottom -= height;
    --rows_;
  }
  return list;
}

bool SSobStdPopupMenu::HitTest(const SPoint& point) const {
  const SRect rect = HasOpenList() ? list_ : GetBoxRect();
  return rect.Contains(sob_ctrl::ToScreen(*this, point));
}

// --- Opening and closing

bool SSobStdPopupMenu::ShowList(const std::optional<SPoint>&) {
  if (!GetContainer()) return false;
  BeginChange();
  SetFlags(kTimed);
  SetLayer(GetLayer());  // in front of its neighbours
  list_ = GetOpenRect();
  scroll_ = 0;
  SetObjectBounds(GetTitleRect().Union(list_));
  EndChange();
  return true;
}

void SSobStdPopupMenu::HideList() {
  SetFlags(0);
  SetObjectBounds(GetBounds());
}

void SSobStdPopupMenu::Update(CtrlUpdate code) {
  if (code != CtrlUpdate::kFocus) return SSobPressCtrl::Update(code);
  if (!IsFocused()) CancelTracking();
  Invalidate();
}

// --- Moving in the list

void SSobStdPopupMenu::Mark(int32_t item, int scroll) {
  if (item == marked_ && scroll == scroll_) return;
  marked_ = item;
  scroll_ = scroll;
  untilScroll_ = 0;
  Invalidate();
}

void SSobStdPopupMenu::MarkAt(const SPoint& point) {
  if (!IsPointerInside()) return Mark(-1, 0);
  const int32_t y = sob_ctrl::ToScreen(*this, point).y - list_.top - kEdge;
  const int32_t row = std::clamp(y / GetItemHeight(), 0, rows_ - 1);
  if (row == 0 && HidesAbove()) return Mark(-1, -1);
  if (row == rows_ - 1 && HidesBelow()) return Mark(-1, 1);
  Mark(first_ + row, 0);
}

void SSobStdPopupMenu::Tick(uint32_t ms) {
  if (!HasOpenList() || scroll_ == 0) return;
  untilScroll_ -= static_cast<int32_t>(ms);
  if (untilScroll_ >= 0) return;
  untilScroll_ += kScrollMs;
  ScrollTo(first_ + scroll_);
  // With the last hidden item the arrow goes, and the pointer is on an item.
  if (scroll_ > 0 && !HidesBelow()) Mark(GetItemCount() - 1, 0);
  if (scroll_ < 0 && !HidesAbove()) Mark(0, 0);
}

void SSobStdPopupMenu::ScrollTo(int32_t first) {
  first_ = std::clamp(first, 0, GetItemCount() - rows_);
  Invalidate();
}

void SSobStdPopupMenu::MoveMark(int step) {
  const int32_t item = std::clamp(marked_ + step, 0, GetItemCount() - 1);
  if (HidesAbove() && item <= first_) ScrollTo(first_ - 1);
  if (HidesBelow() && item >= first_ + rows_ - 1) ScrollTo(first_ + 1);
  Mark(item, 0);
}

int SSobStdPopupMenu::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  if (HasOpenList() || StepOf(code) == 0) return SSobPressCtrl::HandleKey(code, event, ch);
  const int32_t next = GetValue() + StepOf(code);
  if (next >= 0 && next < GetItemCount()) Choose(next);
  return kKeyHandled;
}

bool SSobStdPopupMenu::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int) {
  return StepOf(code) != 0 && HandleKey(code, event, ch) != kKeyIgnored;
}

// --- Drawing

void SSobStdPopupMenu::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  port.SetFont(GetFontId());
  SPopupColors colors = GetColors();
  if (!IsEnabled()) colors.text = colors.line = colors.disabled;
  DrawTitle(port, colors);
  if (HasOpenList()) {
    DrawList(port, colors);
  } else {
    DrawBox(port, colors);
  }
}

void SSobStdPopupMenu::DrawTitle(SScreenPort& port, const SPopupColors& colors) const {
  SRect title = GetTitleRect();
  if (title.IsEmpty()) return;
  const bool inUse = !colors.ground && (IsFocused() || HasOpenList());
  if (inUse) port.FillRect(title, kBlack);
  port.SetTextColor(inUse ? kWhite : colors.ground ? colors.ground->title : colors.text);
  if (titleOnRight_) title.left += 4;
  port.DrawTextInRect(GetLabel().view(), title, kTextSingleLine | kTextVCenter);
}

void SSobStdPopupMenu::DrawBox(SScreenPort& port, const SPopupColors& colors) const {
  const SRect box = GetBoxRect();
  port.SetPen(1, colors.line);
  port.SetFillColor(colors.face);
  port.DrawRoundRect(box, 8, 8);
  const int32_t arrowPart = box.right - kArrowPart;
  if (IsEnabled() && !colors.flat) {
    const int32_t right = box.right - 2;
    const int32_t bottom = box.bottom - 2;
    port.DrawPath(kWhite, {{box.left + 1, bottom - 2}, {box.left + 1, box.top + 3}});
    port.DrawPath(kWhite, {{box.left + 3, box.top + 1}, {right - 2, box.top + 1}});
    port.DrawPath(0xADADAD, {{right, box.top + 3}, {right, bottom - 2}});
    port.DrawPath(0x737373, {{box.left + 3, bottom}, {right - 1, bottom}});
    port.DrawPath(0xBDBDBD, {{arrowPart, box.top + 2}, {arrowPart, bottom}});
    port.DrawPath(kWhite, {{arrowPart + 1, box.top + 2}, {arrowPart + 1, bottom}});
  }
  if (IsFocused() && colors.ground) {
    port.SetPen(2, colors.ground->focus);
    port.FrameRoundRect(box, 8, 8);
  } else if (IsFocused() && GetLabel().IsEmpty()) {
    port.SetPen(1, 0x7A7A7A);
    port.FrameRoundRect({box.left + 2, box.top + 2, arrowPart, box.bottom - 2}, 6, 6);
  }
  const int32_t arrowX = box.right - 1 - 14;
  const int32_t arrowY = (box.top + box.bottom) / 2 - 5;
  DrawArrow(port, arrowX, arrowY, true, colors.line);
  DrawArrow(port, arrowX, arrowY + 6, false, colors.line);
  port.SetTextColor(colors.text);
  DrawItemText(port, *this, GetValue(),
               {box.left + 4, box.top, box.right - kArrowPart - 1, box.bottom});
}

void SSobStdPopupMenu::DrawList(SScreenPort& port, const SPopupColors& colors) const {
  const int32_t height = GetItemHeight();
  const int32_t right = list_.right - 1;
  const int32_t bottom = list_.bottom - 1;
  port.FillRect(list_, colors.face);
  port.DrawPath(colors.flat ? colors.line : kWhite,
                {{list_.left, bottom}, {list_.left, list_.top}, {right, list_.top}});
  port.DrawPath(colors.flat ? colors.line : kLineShadow,
                {{list_.left, bottom}, {right, bottom}, {right, list_.top - 1}});

  SRect row(list_.left + 1, list_.top + kEdge, right, list_.top + kEdge + height);
  for (int32_t i = 0; i < rows_; ++i, row.Offset(0, height)) {
    const bool up = i == 0 && HidesAbove();
    if (up || (i == rows_ - 1 && HidesBelow())) {
      DrawArrow(port, (row.left + row.right - 7) / 2, (row.top + row.bottom - 4) / 2, up,
                colors.line);
    } else {
      DrawItem(port, row, first_ + i, colors);
    }
  }
}

void SSobStdPopupMenu::DrawItem(SScreenPort& port, const SRect& row, int32_t item,
                                const SPopupColors& colors) const {
  const int32_t middle = (row.top + row.bottom) / 2;
  if (IsSeparator(item)) {
    port.FillRect({row.left, middle - 1, row.right, middle},
                  colors.flat ? colors.line : kLineShadow);
    if (!colors.flat) port.FillRect({row.left, middle, row.right, middle + 1}, kWhite);
    return;
  }
  if (item == marked_) FillMarked(port, row, colors);
  const SColor color = item == marked_ ? kWhite : colors.text;
  if (item == GetValue()) {
    const int32_t x = row.left + 4;
    for (int32_t y = middle - 3; y < middle; ++y) {
      port.DrawPath(color, {{x, y + 2}, {x + 2, y + 4}, {x + 7, y - 1}});
    }
  }
  port.SetTextColor(color);
  DrawItemText(port, *this, item, {row.left + kCheckMargin, row.top, row.right, row.bottom});
}
