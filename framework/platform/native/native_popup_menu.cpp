#include "framework/platform/native/native_popup_menu.h"

#include <algorithm>

#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/windows/window.h"
#include "framework/platform/windows/window_port.h"
#include "host/desktop/desktop.h"
#include "host/desktop/font.h"

namespace {

constexpr int32_t kLabelGap = 6;
constexpr int32_t kTextMargin = 6;
constexpr int32_t kCheckWidth = 16;  // before the items of a menu
constexpr int32_t kRowHeight = 20;
constexpr int32_t kHighestList = 400;

// The height of a list that shows as many of the rows as have room, with the line around them.
int32_t ListHeight(int32_t rows, int32_t room) {
  const int32_t most = (std::min(room, kHighestList) - 2) / kRowHeight;
  return std::max(std::min(rows, most), 1) * kRowHeight + 2;
}

// The text, cut with the ellipsis character where it is wider; nothing where even that is.
SString Shortened(SString text, int32_t width) {
  constexpr char kEllipsis[] = "\x85";
  const int32_t room = width - GetTextWidth(kSmallSystemFont, kEllipsis);
  if (room <= 0) return SString();
  if (GetTextWidth(kSmallSystemFont, text) <= width) return text;
  while (GetTextWidth(kSmallSystemFont, text) >= room) text.Delete(text.GetLength() - 1);
  return text + kEllipsis;
}

}  // namespace

struct SNativePopupMenu::List {
  explicit List(const SRect& onScreen)
      : place(onScreen), layer(host::Desktop::Current().GetScreen(), ToHost(place)) {
    port.SetLayer(&layer);
    layer.Show(true);
  }

  const SRect place;
  host::Layer layer;
  SWindowPort port;
};

SNativePopupMenu::SNativePopupMenu(Mode mode) : mode_(mode) {}
SNativePopupMenu::~SNativePopupMenu() = default;

// --- Items

void SNativePopupMenu::FillWithFontFamilies() {
  RemoveAllItems();
  for (const std::string& family : host::FontFamilies()) AddItem(family);
}

void SNativePopupMenu::EnableItem(int32_t index, bool enabled) {
  if (IsMenu()) SetItemEnabled(index, enabled);
}

bool SNativePopupMenu::IsSeparator(int32_t item) const {
  return IsMenu() && ICtrlPopupMenu::IsSeparator(item);
}

// --- Geometry

SRect SNativePopupMenu::GetBoxRect() const {
  SRect box = GetBounds();
  if (!GetLabel().IsEmpty()) {
    box.left += ::GetTextWidth(kSmallSystemFont, GetLabelText(true)) + kLabelGap;
  }
  return box;
}

// Below the box, or above it where more is seen that way.
SRect SNativePopupMenu::PlaceList() const {
  SRect box = GetBoxRect();
  GetWindow()->ClientToScreen(box);
  const int32_t below = ListHeight(GetItemCount(), host::kScreenHeight - box.bottom);
  const int32_t above = ListHeight(GetItemCount(), box.top);
  if (above > below) return {box.left, box.top - above, box.right, box.top};
  return {box.left, box.bottom, box.right, box.bottom + below};
}

SRect SNativePopupMenu::PlaceMenu(SPoint corner) const {
  int32_t widest = 0;
  for (int32_t i = 0; i < GetItemCount(); ++i) {
    widest = std::max(widest, ::GetTextWidth(kSmallSystemFont, GetItemText(i)));
  }
  const SSize size{std::min(widest + kCheckWidth + 3 * kTextMargin, host::kScreenWidth),
                   ListHeight(GetItemCount(), host::kScreenHeight)};
  GetWindow()->ClientToScreen(corner);
  corner.x = std::clamp(corner.x, 0, host::kScreenWidth - size.cx);
  corner.y = std::clamp(corner.y, 0, host::kScreenHeight - size.cy);
  return {corner, size};
}

int32_t SNativePopupMenu::GetRowCount() const { return list_->place.GetHeight() / kRowHeight; }

bool SNativePopupMenu::HitTest(const SPoint& point) const {
  if (!list_) return GetBoxRect().Contains(point);
  SPoint onScreen = point;
  GetWindow()->ClientToScreen(onScreen);
  return list_->place.Contains(onScreen);
}

// A list doesn't cover its box, so all of that is neutral ground.
SRect SNativePopupMenu::GetRestArea(const SPoint& pointer) const {
  const bool isOnBox = !IsMenu() && GetBoxRect().Contains(pointer);
  return isOnBox ? GetBoxRect() : ICtrlPopupMenu::GetRestArea(pointer);
}

// --- The open list

bool SNativePopupMenu::ShowList(const std::optional<SPoint>& press) {
  const SRect box = GetBoxRect();
  const SPoint middle{(box.left + box.right) / 2, (box.top + box.bottom) / 2};
  if (box.IsEmpty()) return false;
  list_ = std::make_unique<List>(IsMenu() ? PlaceMenu(press.value_or(middle)) : PlaceList());
  first_ = 0;
  Mark(marked_);
  return true;
}

void SNativePopupMenu::HideList() { list_.reset(); }

// Brings it into sight, too.
void SNativePopupMenu::Mark(int32_t item) {
  marked_ = item;
  SetScrollPos(kVertical, std::clamp(first_, item - GetRowCount() + 1, item));
}

void SNativePopupMenu::MarkAt(const SPoint& point) {
  if (!IsPointerInside()) return;
  SPoint onScreen = point;
  GetWindow()->ClientToScreen(onScreen);
  const int32_t row = (onScreen.y - list_->place.top - 1) / kRowHeight;
  Mark(first_ + std::min(row, GetRowCount() - 1));
}

// To the nearest item that can be chosen, if there is one.
void SNativePopupMenu::MoveMark(int step) {
  for (int32_t item = marked_ + step; item >= 0 && item < GetItemCount(); item += step) {
    if (CanChoose(item)) return Mark(item);
  }
}

int32_t SNativePopupMenu::GetScrollMax(int) const {
  return list_ ? GetItemCount() - GetRowCount() : 0;
}

void SNativePopupMenu::SetScrollPos(int, int32_t first) {
  if (!list_) return;
  first_ = std::clamp(first, 0, GetScrollMax(kVertical));
  DrawList();
}

int SNativePopupMenu::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  if (!list_ && StepOf(code) == 0) return kKeyIgnored;  // Return is for the dialog's main button
  if (code == kKeyHome || code == kKeyEnd) {
    Mark(code == kKeyHome ? 0 : GetItemCount() - 1);
    return kKeyHandled;
  }
  if (code == kKeyTab) ChooseMarked();  // and the focus moves on
  return SNativeCtrl::HandleKey(code, event, ch);
}

void SNativePopupMenu::Update(CtrlUpdate code) {
  if (code == CtrlUpdate::kFocus && !IsFocused()) ChooseMarked();
  if (code == CtrlUpdate::kDetaching) CancelTracking();
  SNativeCtrl::Update(code);
}

// --- Drawing

void SNativePopupMenu::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  const SRect box = GetBoxRect();
  port.SetFont(kSmallSystemFont);
  const SRect label(GetBounds().left, box.top, box.left - kLabelGap + 2, box.bottom);
  DrawCtrlText(port, GetLabelText(false), label, HAlign::kLeft, VAlign::kMiddle, IsEnabled(),
               kTextSingleLine);

  SColor face = IsEnabled() && !IsMenu() ? plain_look::kField : plain_look::kFace;
  if (IsMenu() && IsPressed()) face = plain_look::kLine;
  DrawCtrlBox(port, box, face, IsFocused() && !IsWindowInactive());
  const SRect arrow(std::max(box.right - box.GetHeight(), box.left), box.top, box.right,
                    box.bottom);
  const SColor color = IsEnabled() ? plain_look::kText : plain_look::kPaleText;
  DrawCtrlArrow(port, arrow, SArrow::kDown, color);
  const SRect text(box.left + kTextMargin, box.top, arrow.left, box.bottom);
  port.SetTextColor(color);
  port.DrawTextInRect(Shortened(GetText(), text.GetWidth()).view(), text,
                      kTextSingleLine | kTextVCenter | (IsMenu() ? kTextCenter : kTextLeft));
}

void SNativePopupMenu::DrawList() {
  SDrawObj& port = list_->port;
  const SDrawState state(port);
  const SRect all({0, 0}, list_->place.GetSize());
  port.SetFillColor(plain_look::kField);
  port.SetPen(1, plain_look::kAccent);
  port.DrawRect(all);
  port.SetFont(kSmallSystemFont);
  SRect row(1, 1, all.right - 1, 1 + kRowHeight);
  for (int32_t i = 0; i < GetRowCount(); ++i) {
    DrawItem(port, row, first_ + i);
    row.Offset(0, kRowHeight);
  }
}

void SNativePopupMenu::DrawItem(SDrawObj& port, const SRect& row, int32_t item) const {
  const int32_t left = row.left + kTextMargin;
  const int32_t middle = (row.top + row.bottom) / 2;
  if (IsSeparator(item)) {
    return port.FillRect({left, middle, row.right - kTextMargin, middle + 1}, plain_look::kLine);
  }
  SColor color = CanChoose(item) ? plain_look::kText : plain_look::kPaleText;
  if (item == marked_ && CanChoose(item)) {
    port.FillRect(row, plain_look::kAccent);
    color = plain_look::kField;
  }
  if (IsMenu() && item == GetValue()) DrawCtrlCheck(port, {left, middle}, color);
  const SRect text(left + (IsMenu() ? kCheckWidth : 0), row.top, row.right, row.bottom);
  port.SetTextColor(color);
  port.DrawTextInRect(GetItemText(item).view(), text, kTextSingleLine | kTextVCenter);
}
