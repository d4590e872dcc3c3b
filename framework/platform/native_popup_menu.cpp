#include "framework/platform/native_popup_menu.h"

#include <algorithm>

#include "framework/platform/commands.h"
#include "framework/platform/dialog.h"
#include "framework/platform/key_codes.h"
#include "framework/platform/plain_look.h"
#include "framework/platform/window_surface.h"
#include "host/desktop/font.h"

namespace {

constexpr int32_t kLabelGap = 6;
constexpr int32_t kRowHeight = 20;
constexpr int32_t kHighestList = 400;

// The open list. Its result is the row that was chosen.
class SDropList : public SDialog {
 public:
  SDropList(SWindow& owner, const std::vector<SString>& items, int32_t marked, const SRect& box)
      : owner_(owner), items_(items), marked_(marked), box_(box) {
    modal_ = true;
    dialogFrame_ = kFrameNone;
    width_ = box.GetWidth();
    height_ = std::clamp(static_cast<int32_t>(items.size()) * kRowHeight + 2, kRowHeight + 2,
                         kHighestList);
  }
  ~SDropList() override { SWindow::Hide(false); }

  void OnCreated() override {
    SDialog::OnCreated();
    const SRect place(SPoint{box_.left, box_.bottom}, GetScreenSize());
    MoveTo(FitIntoWorkArea(place).GetTopLeft());
    Mark(marked_);
  }

  // The window that it belongs to keeps the look of the active one.
  void Activate(bool active) override {
    SDialog::Activate(active);
    if (active) owner_.GetSurface()->DrawFrame(owner_.GetTitle(), true);
  }

  void Draw(SDrawObj& port, const SRect&) override {
    port.SetFont(kSmallSystemFont);
    const int32_t last = std::min(first_ + RowsInSight(), static_cast<int32_t>(items_.size()));
    for (int32_t row = first_; row < last; ++row) {
      const int32_t top = 1 + (row - first_) * kRowHeight;
      const bool isMarked = row == marked_;
      if (isMarked) port.FillRect({1, top, width_ - 1, top + kRowHeight}, plain_look::kAccent);
      port.SetTextColor(isMarked ? plain_look::kField : plain_look::kText);
      port.DrawTextAt(items_[row], 7, top + 2);
    }
    port.SetPen(1, plain_look::kAccent);
    port.FrameRect(GetClientRect());
  }

  void MouseMove(const SPoint& point, bool inside) override {
    if (inside) Mark(RowAt(point));
  }
  void MouseUp(const SPoint& point, bool inside) override {
    if (inside) Choose(RowAt(point));
  }

  int KeyDown(uint8_t code, const KeyEvent&, char) override {
    const int32_t count = static_cast<int32_t>(items_.size());
    switch (code) {
      case kKeyUp:
        Mark(std::max(marked_ - 1, 0));
        break;
      case kKeyDown:
        Mark(std::min(marked_ + 1, count - 1));
        break;
      case kKeyHome:
        Mark(0);
        break;
      case kKeyEnd:
        Mark(count - 1);
        break;
      case kKeyReturn:
      case kKeyEnter:
      case kKeySpace:
        Choose(marked_);
        break;
      case kKeyTab:
      case kKeyEscape:
        DoCommand(kCmdCancel);
        break;
      default:
        break;
    }
    return kKeyHandled;
  }
  bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int) override {
    return KeyDown(code, event, ch) == kKeyHandled;
  }

 private:
  int32_t RowsInSight() const { return (height_ - 2) / kRowHeight; }
  int32_t RowAt(const SPoint& point) const { return first_ + (point.y - 1) / kRowHeight; }

  void Mark(int32_t row) {
    if (row < 0 || row >= static_cast<int32_t>(items_.size())) return;
    marked_ = row;
    first_ = std::clamp(first_, row - RowsInSight() + 1, row);
    InvalidateAll();
  }
  void Choose(int32_t row) {
    if (row >= 0 && row < static_cast<int32_t>(items_.size())) {
      EndModal(static_cast<uint16_t>(row));
    }
  }

  SWindow& owner_;
  const std::vector<SString>& items_;
  int32_t marked_;
  int32_t first_ = 0;
  const SRect box_;
};

}  // namespace

void SNativePopupMenu::AddItem(const SString& text) {
  items_.push_back(text);
  Update(CtrlUpdate::kContent);
}

SString SNativePopupMenu::GetItemText(int32_t index) const {
  return index >= 0 && index < GetItemCount() ? items_[index] : SString();
}

void SNativePopupMenu::RemoveItem(int32_t index) {
  if (index < 0 || index >= GetItemCount()) return;
  const int32_t selected = GetValue();
  items_.erase(items_.begin() + index);
  FireLinks(LinkEvent::kRangeChanged);
  if (selected == index) SetValue(-1);
  if (selected > index) SetValue(selected - 1);
}

void SNativePopupMenu::RemoveAllItems() {
  if (items_.empty()) return;
  items_.clear();
  FireLinks(LinkEvent::kRangeChanged);
  SetValue(-1);
  Update(CtrlUpdate::kContent);
}

void SNativePopupMenu::FillWithFontFamilies() {
  RemoveAllItems();
  for (const std::string& family : host::FontFamilies()) AddItem(family);
}

SRect SNativePopupMenu::GetBoxRect() const {
  SRect box = GetBounds();
  if (!GetLabel().IsEmpty()) {
    box.left += ::GetTextWidth(kSmallSystemFont, GetLabelText(true)) + kLabelGap;
  }
  return box;
}

void SNativePopupMenu::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  const SRect box = GetBoxRect();
  port.SetFont(kSmallSystemFont);
  const SRect label(GetBounds().left, box.top, box.left - kLabelGap + 2, box.bottom);
  DrawCtrlText(port, GetLabelText(false), label, 0, 2, IsEnabled(), kTextSingleLine);

  DrawCtrlBox(port, box, IsEnabled() ? plain_look::kField : plain_look::kFace,
              IsFocused() && !IsWindowInactive());
  const SRect arrow(box.right - box.GetHeight(), box.top, box.right, box.bottom);
  const SColor color = IsEnabled() ? plain_look::kText : plain_look::kPaleText;
  DrawCtrlArrow(port, arrow, SArrow::kDown, color);
  port.SetTextColor(color);
  port.DrawTextInRect(GetText().view(), SRect(box.left + 6, box.top, arrow.left, box.bottom),
                      kTextSingleLine | kTextVCenter);
}

void SNativePopupMenu::MouseDown(const SPoint& point, bool doubleClick) {
  SWindow* window = GetWindow();
  if (!window || items_.empty()) return;
  SNativeCtrl::MouseDown(point, doubleClick);
  SRect box = GetBoxRect();
  window->ClientToScreen(box);
  const int choice = SDropList(*window, items_, GetValue(), box).DoModal();
  if (IsPressed()) MouseUp();
  if (choice == SDialog::kNoResult || choice == GetValue()) return;
  SetValue(choice);
  PostNotify(kNotifyValueChanged);
}
