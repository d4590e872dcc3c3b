#include "framework/platform/menus/menu_view.h"

#include <algorithm>

#include "framework/platform/application.h"
#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_routing.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu_bar.h"
#include "framework/platform/native/native_ctrl.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/text.h"
#include "host/desktop/desktop.h"

namespace {

constexpr int kTitleMargin = 12;
constexpr int kTitleTop = 6;
constexpr int kTitleHeight = 26;
constexpr int kButtonSize = 24;
constexpr int kItemHeight = 26;
constexpr int kSeparatorHeight = 9;
constexpr int kMarkWidth = 28;  // left of the labels, for check marks
constexpr int kRightMargin = 22;
constexpr int kShortcutGap = 28;
constexpr int kEdge = 3;

int GetLabelWidth(uint16_t font, SString label) {
  label.RemoveMnemonics();
  return GetTextWidth(font, label.view());
}

char LetterOf(host::Key code) {
  if (code >= kKeyA && code <= kKeyZ) return static_cast<char>('A' + code - kKeyA);
  if (code >= kKey0 && code <= kKey9) return static_cast<char>('0' + code - kKey0);
  return 0;
}

int FindByLetter(const SMenu& menu, int count, char letter) {
  for (int i = 0; i < count; ++i) {
    const SMenuItem& item = *menu.GetItem(i);
    if (letter && item.IsEnabled() && host::ToUpper(item.GetText().GetMnemonic()) == letter) {
      return i;
    }
  }
  return -1;
}

// Whether the window has a frame, which then shows the program's name and buttons.
bool HasFrame() { return host::Desktop::Current().FramePlace().has_value(); }

// Documents are maximised all together, or not at all.
void RestoreDocuments() {
  for (SWindow* window = GetBackWindow(); window; window = GetPrevWindow(window, true)) {
    if (window->GetShowState() == SWindow::kMaximized) window->Restore();
  }
}

}  // namespace

// An open menu.
struct SMenuView::Popup {
  Popup(SMenu& m, host::Screen& screen, const SRect& place)
      : menu(m), layer(screen, ToHost(place)) {
    port.SetLayer(&layer);
  }

  int GetCount() const { return menu.SMenu::GetCount(); }
  SRect GetItemRect(int index) const;  // in the popup
  int ItemAt(const SPoint& screenPoint) const;
  void Draw();
  void DrawItem(const SMenuItem& item, const SRect& rect, bool marked);

  SMenu& menu;
  host::Layer layer;
  SWindowPort port;
  int selected = -1;
};

SRect SMenuView::Popup::GetItemRect(int index) const {
  int top = kEdge;
  for (int i = 0; i < index; ++i) {
    top += menu.GetItem(i)->IsSeparator() ? kSeparatorHeight : kItemHeight;
  }
  const int height = menu.GetItem(index)->IsSeparator() ? kSeparatorHeight : kItemHeight;
  return {kEdge, top, layer.Pixels().Width() - kEdge, top + height};
}

int SMenuView::Popup::ItemAt(const SPoint& screenPoint) const {
  const SPoint point{screenPoint.x - layer.Where().left, screenPoint.y - layer.Where().top};
  for (int i = 0; i < GetCount(); ++i) {
    if (GetItemRect(i).Contains(point)) return menu.GetItem(i)->IsSeparator() ? -1 : i;
  }
  return -1;
}

void SMenuView::Popup::Draw() {
  const SDrawState state(port);
  port.SetFillColor(plain_look::kPaper);
  port.SetPen(1, plain_look::kAccent);
  port.DrawRect(port.GetRect());
  port.SetFont(kSmallSystemFont);
  for (int i = 0; i < GetCount(); ++i) {
    DrawItem(*menu.GetItem(i), GetItemRect(i), i == selected);
  }
}

void SMenuView::Popup::DrawItem(const SMenuItem& item, const SRect& rect, bool marked) {
  if (item.IsSeparator()) {
    const int middle = (rect.top + rect.bottom) / 2;
    port.FillRect({rect.left + 8, middle, rect.right - 8, middle + 1}, plain_look::kLine);
    return;
  }
  uint32_t color = item.IsEnabled() ? plain_look::kText : plain_look::kPaleText;
  if (marked) {
    port.FillRect(rect, item.IsEnabled() ? plain_look::kAccent : plain_look::kLine);
    if (item.IsEnabled()) color = kWhite;
  }
  port.SetTextColor(color);
  port.DrawLabelInRect(item.GetText(),
                       SRect(rect.left + kMarkWidth, rect.top, rect.right, rect.bottom),
                       kTextVCenter | kTextSingleLine);
  port.SetPen(2, color);
  const int middle = (rect.top + rect.bottom) / 2;
  if (item.IsChecked()) DrawCtrlCheck(port, {rect.left + 9, middle}, color);
  if (item.GetKind() == SMenuItem::Kind::kMenu) {
    port.DrawLine(rect.right - 13, middle - 4, rect.right - 9, middle);
    port.DrawLine(rect.right - 9, middle, rect.right - 13, middle + 4);
  }
  const SString shortcut = ShortcutText({item.GetModifiers()}, item.GetKey());
  if (shortcut.IsEmpty()) return;
  const SRect right(rect.left, rect.top, rect.right - kRightMargin, rect.bottom);
  port.SetTextColor(marked ? color : plain_look::kPaleText);
  port.DrawTextInRect(shortcut.view(), right, kTextRight | kTextVCenter | kTextSingleLine);
}

SMenuView::SMenuView(SMenuBar& bar)
    : bar_(bar), layer_(host::Desktop::Current().GetScreen(), {0, 0, host::kScreenWidth, kHeight}) {
  port_.SetLayer(&layer_);
  layer_.Show(true);
}

SMenuView::~SMenuView() = default;

// --- Drawing

SRect SMenuView::GetTitleRect(int index) const {
  int left = 6;
  for (int i = 0;; ++i) {
    const int width = GetLabelWidth(kSystemFont, bar_.GetItem(i)->GetText()) + 2 * kTitleMargin;
    if (i == index) return {left, kTitleTop, left + width, kTitleTop + kTitleHeight};
    left += width;
  }
}

int SMenuView::CountButtons() {
  if (HasFrame()) return 0;
  const SWindow* front = GetFrontWindow();
  const bool isMaximised =
      front && front == GetFrontDocumentWindow() && front->GetShowState() == SWindow::kMaximized;
  return (isMaximised ? kMinimiseDocument : kMinimiseProgram) + 1;
}

SRect SMenuView::GetButtonRect(int button) {
  const int gap = button >= kCloseDocument ? kButtonSize / 2 : 0;
  const int right = host::kScreenWidth - 8 - button * (kButtonSize + 4) - gap;
  const int top = (kHeight - kButtonSize) / 2;
  return {right - kButtonSize, top, right, top + kButtonSize};
}

void SMenuView::DrawButton(int button) {
  SRect box = GetButtonRect(button);
  const bool isPressed = pressed_.kind == Place::kButton && pressed_.index == button;
  port_.FillRoundRect(box, 8, 8, isPressed ? plain_look::kAccent : plain_look::kCaption);
  port_.SetPen(2, plain_look::kBarText);
  box.Inset(8, 8);
  if (button == kMinimiseProgram || button == kMinimiseDocument) {
    port_.DrawLine(box.left, box.bottom - 1, box.right, box.bottom - 1);
  } else if (button == kRestoreDocument) {
    port_.FrameRect(box.Inset(-1, -1));
  } else {
    port_.DrawLine(box.left, box.top, box.right, box.bottom);
    port_.DrawLine(box.right, box.top, box.left, box.bottom);
  }
}

void SMenuView::DrawName(int left) {
  port_.SetFont(kSmallSystemFont);
  port_.SetTextColor(plain_look::kBarName);
  const SRect rect(left, 0, GetButtonRect(buttonCount_ - 1).left - 12, kHeight);
  SString name = TheApp()->GetName();
  port_.FitTextWithEllipsis(name, rect.GetWidth(), kEllipsisEnd);
  port_.DrawTextInRect(name.view(), rect, kTextRight | kTextVCenter | kTextSingleLine);
}

void SMenuView::Paint() {
  if (std::exchange(buttonCount_, CountButtons()) != CountButtons()) Invalidate();
  if (!std::exchange(invalid_, false)) return;
  const SDrawState state(port_);
  const SRect whole = port_.GetRect();
  port_.FillRect(whole, plain_look::kBar);
  port_.FillRect({0, whole.bottom - 2, whole.right, whole.bottom}, plain_look::kCaption);
  for (int button = 0; button < buttonCount_; ++button) DrawButton(button);

  int right = 0;
  for (int i = 0; i < bar_.GetCount(); ++i) {
    const SRect rect = GetTitleRect(i);
    port_.SetFont(kSystemFont);
    if (i == title_ || i == hovered_) {
      port_.FillRoundRect(rect, 10, 10, i == title_ ? plain_look::kAccent : plain_look::kCaption);
    }
    const SMenuItem& menu = *bar_.GetItem(i);
    port_.SetTextColor(menu.IsEnabled() ? plain_look::kBarText : plain_look::kPaleText);
    port_.DrawLabelInRect(menu.GetText(), rect, kTextCenter | kTextVCenter | kTextSingleLine);
    right = rect.right;
  }
  if (!HasFrame()) DrawName(right);
  for (auto& popup : popups_) popup->Draw();
}

// --- Opening and closing

bool SMenuView::IsBlocked() {
  const SWindow* front = GetFrontWindow();
  return !TheApp()->IsEnabled() || (front && front->GetKind() == WindowKind::kDialog);
}

bool SMenuView::MayEnter() {
  if (IsBlocked()) {
    host::Desktop::Current().Beep();
    return false;
  }
  SWindow* front = GetFrontWindow();
  return (front ? *front : *TheApp()).PrepareForMenu();
}

void SMenuView::Begin(int title) {
  if (!IsInUse()) {
    GetCursorManager()->ShowCursor();
    CancelPress();
    UpdateMenuState(&bar_);
  }
  title_ = title;
  Invalidate();
}

void SMenuView::Enter() {
  if (IsInUse() || bar_.GetCount() == 0 || !MayEnter()) return;
  Begin(0);
}

bool SMenuView::OpenByLetter(char letter) {
  const int title = FindByLetter(bar_, bar_.GetCount(), letter);
  if (title < 0 || !MayEnter()) return false;
  Begin(title);
  OpenTitle(title);
  // Where Return may be meant for the text, an arrow has to mark the item first.
  if (!IsTextTyped()) StepItem(1);
  return true;
}

void SMenuView::OpenTitle(int title) {
  CloseFrom(0);
  Begin(title);
  SMenuItem& item = *bar_.GetItem(title);
  if (item.IsEnabled()) OpenPopup(static_cast<SMenu&>(item), GetTitleRect(title), true);
}

void SMenuView::OpenPopup(SMenu& menu, const SRect& beside, bool below) {
  const int count = menu.SMenu::GetCount();
  if (count == 0) return;
  int width = 0;
  int height = 2 * kEdge;
  for (int i = 0; i < count; ++i) {
    const SMenuItem& item = *menu.GetItem(i);
    const SString shortcut = ShortcutText({item.GetModifiers()}, item.GetKey());
    const int gap = shortcut.IsEmpty() ? 0 : kShortcutGap;
    width = std::max(width, GetLabelWidth(kSmallSystemFont, item.GetText()) + gap +
                                GetTextWidth(kSmallSystemFont, shortcut.view()));
    height += item.IsSeparator() ? kSeparatorHeight : kItemHeight;
  }
  width += kMarkWidth + kRightMargin + 2 * kEdge;
  SPoint corner = below ? SPoint{beside.left, kHeight - 2} : SPoint{beside.right - 2, beside.top};
  if (!below && corner.x + width > host::kScreenWidth) corner.x = beside.left + 2 - width;
  corner.x = std::clamp(corner.x, 0, std::max(0, host::kScreenWidth - width));
  corner.y = std::clamp(corner.y, 0, std::max(0, host::kScreenHeight - height));
  popups_.push_back(std::make_unique<Popup>(menu, host::Desktop::Current().GetScreen(),
                                            SRect(corner, SSize{width, height})));
  popups_.back()->layer.Show(true);
  Invalidate();
}

void SMenuView::CloseFrom(size_t level) {
  if (popups_.size() > level) popups_.resize(level);
}

void SMenuView::Close() {
  if (!IsInUse()) return;
  CloseFrom(0);
  title_ = -1;
  isClicked_ = false;
  hovered_ = -1;
  pressed_ = Place();
  Invalidate();
  ReleaseUnheldKeys();
  if (SWindow* front = GetFrontWindow()) front->MenuLoopEnded();
  RefreshMouse();
}

void SMenuView::SelectItem(size_t level, int index) {
  if (level >= popups_.size() || popups_[level]->selected == index) return;
  CloseFrom(level + 1);
  popups_[level]->selected = index;
  Invalidate();
}

// Runs a command, or opens the menu below an item.
void SMenuView::Choose(size_t level, int index) {
  SMenuItem* item = popups_[level]->menu.GetItem(index);
  if (!item || !item->IsEnabled()) return;
  if (item->GetKind() == SMenuItem::Kind::kMenu) {
    if (popups_.size() > level + 1) return;
    const host::Rect where = popups_[level]->layer.Where();
    SRect beside = popups_[level]->GetItemRect(index);
    OpenPopup(static_cast<SMenu&>(*item), beside.Offset(where.left, where.top), false);
    return;
  }
  const uint16_t command = item->GetCommand();
  Close();
  TheApp()->RouteCommand(command);
}

// --- Pointer

SMenuView::Place SMenuView::FindPlace(const SPoint& point) const {
  for (size_t level = popups_.size(); level-- > 0;) {
    if (!popups_[level]->layer.Where().Contains(ToHost(point))) continue;
    const int index = popups_[level]->ItemAt(point);
    return {index < 0 ? Place::kPopup : Place::kItem, index, level};
  }
  if (point.y < 0 || point.y >= kHeight) return {};
  for (int i = 0; i < bar_.GetCount(); ++i) {
    if (GetTitleRect(i).Contains(point)) return {Place::kTitle, i};
  }
  for (int button = 0; button < CountButtons(); ++button) {
    if (GetButtonRect(button).Contains(point)) return {Place::kButton, button};
  }
  return {Place::kBar};
}

bool SMenuView::PointerDown(const host::Event& event, const SPoint& point) {
  const Place place = FindPlace(point);
  const bool wasInUse = IsInUse();
  const bool wasOpen = !popups_.empty();
  const bool sameTitle = place.kind == Place::kTitle && place.index == title_ && wasOpen;
  switch (place.kind) {
    case Place::kTitle:
      if (sameTitle) {
        Close();
      } else if (!event.right && (wasInUse || MayEnter())) {
        OpenTitle(place.index);
        isClicked_ = true;
      }
      break;
    case Place::kItem:
      SelectItem(place.level, place.index);
      break;
    case Place::kPopup:
      break;
    default:
      Close();
      break;
  }
  if (place.kind == Place::kButton) Invalidate();
  pressed_ = place;
  // Only an open menu keeps the click from what lies below.
  return wasOpen || place.kind != Place::kNowhere;
}

bool SMenuView::PointerMoved(const SPoint& point) {
  const Place place = FindPlace(point);
  const int hovered = place.kind == Place::kTitle && !IsBlocked() ? place.index : -1;
  if (std::exchange(hovered_, hovered) != hovered) Invalidate();
  if (!IsInUse()) return false;
  if (place.kind == Place::kTitle && place.index != title_) {
    if (popups_.empty()) {
      Begin(place.index);
    } else {
      OpenTitle(place.index);
    }
  } else if (place.kind == Place::kItem) {
    SelectItem(place.level, place.index);
    const SMenuItem* item = popups_[place.level]->menu.GetItem(place.index);
    if (item->GetKind() == SMenuItem::Kind::kMenu) Choose(place.level, place.index);
  } else if (!popups_.empty() && place.kind != Place::kPopup) {
    SelectItem(popups_.size() - 1, -1);
  }
  return true;
}

void SMenuView::PressButton(int button) {
  if (button == kMinimiseProgram) return TheApp()->Minimize();
  // The same as any other way to close the window: it also works while a dialog is in front.
  if (button == kCloseProgram) {
    host::Desktop& desktop = host::Desktop::Current();
    return desktop.Post(
        {.kind = host::Event::Kind::kCloseRequest, .position = desktop.PointerPosition()});
  }
  if (!MayEnter()) return;
  SWindow* document = GetFrontDocumentWindow();
  if (button == kCloseDocument) {
    document->DoCommand(kCmdClose);
  } else {
    RestoreDocuments();
    if (button == kMinimiseDocument) document->Minimize();
  }
}

bool SMenuView::PointerUp(const SPoint& point) {
  const Place place = FindPlace(point);
  const Place pressed = std::exchange(pressed_, Place());
  const bool ours = IsInUse() || pressed.kind != Place::kNowhere;
  if (place.kind == Place::kItem && IsInUse()) {
    Choose(place.level, place.index);
  } else if (pressed.kind == Place::kButton) {
    Invalidate();
    if (place.kind == Place::kButton && place.index == pressed.index) PressButton(place.index);
  } else if (pressed.kind == Place::kTitle && place.kind == Place::kNowhere) {
    Close();  // dragged off the menu
  }
  return ours;
}

// --- Keys

void SMenuView::StepTitle(int direction) {
  const int count = bar_.GetCount();
  const int next = (title_ + direction + count) % count;
  if (popups_.empty()) return Begin(next);
  OpenTitle(next);
  StepItem(1);
}

void SMenuView::StepItem(int direction) {
  if (popups_.empty()) OpenTitle(title_);
  if (popups_.empty()) return;  // the menu is disabled, or has no items
  Popup& popup = *popups_.back();
  const int count = popup.GetCount();
  int next = popup.selected < 0 && direction < 0 ? count : popup.selected;
  for (int i = 0; i < count; ++i) {
    next = (next + direction + count) % count;
    if (!popup.menu.GetItem(next)->IsSeparator()) break;
  }
  SelectItem(popups_.size() - 1, next);
}

// While somebody types, the menus take no more keys than they need, unless he surely meant them.
// What is selected was selected for a command, and a letter would replace it.
bool SMenuView::IsForText(const host::Event& key) const {
  if (isClicked_ || TheApp()->UpdateCommandItem(kCmdCopy)) return false;
  switch (key.key) {
    case kKeyAlt:
    case kKeyF10:
    case kKeyEscape:
    case kKeyUp:
    case kKeyDown:
    case kKeyLeft:
    case kKeyRight:
      return false;
    case kKeyReturn:
    case kKeyEnter:
      if (!popups_.empty() && popups_.back()->selected >= 0) return false;
      break;
    default:
      break;
  }
  return !key.repeated && IsTextTyped();
}

// With Sticky Keys Alt is let go before the letter that it is meant for, which leads into the bar.
bool SMenuView::IsShortcut(const host::Event& key) const {
  return popups_.empty() && key.key != kKeyAlt && (key.modifiers & (kModAlt | kModCtrl));
}

void SMenuView::KeyDown(const host::Event& event) {
  const size_t level = popups_.empty() ? 0 : popups_.size() - 1;
  const int selected = popups_.empty() ? -1 : popups_.back()->selected;
  switch (event.key) {
    case kKeyAlt:
    case kKeyF10:
      return Close();
    case kKeyEscape:
      if (popups_.empty()) return Close();
      CloseFrom(level);
      return Invalidate();
    case kKeyLeft:
      if (level == 0) return StepTitle(-1);
      CloseFrom(level);
      return Invalidate();
    case kKeyRight:
      if (selected >= 0 &&
          popups_.back()->menu.GetItem(selected)->GetKind() == SMenuItem::Kind::kMenu) {
        Choose(level, selected);
        return StepItem(1);
      }
      return StepTitle(1);
    case kKeyUp:
      return StepItem(-1);
    case kKeyDown:
      return StepItem(1);
    case kKeyReturn:
    case kKeyEnter:
    case kKeySpace:
      return selected < 0 ? StepItem(1) : Choose(level, selected);
    default:
      break;
  }
  const char letter = event.repeated ? '\0' : LetterOf(event.key);
  if (popups_.empty()) {
    const int title = FindByLetter(bar_, bar_.GetCount(), letter);
    if (title >= 0) {
      OpenTitle(title);
      StepItem(1);
    }
  } else {
    const int index = FindByLetter(popups_.back()->menu, popups_.back()->GetCount(), letter);
    if (index >= 0) {
      SelectItem(level, index);
      Choose(level, index);
    }
  }
}

bool SMenuView::HandleEvent(const host::Event& event) {
  using Kind = host::Event::Kind;
  const SPoint point = FromHost(event.position);
  switch (event.kind) {
    case Kind::kButtonDown:
      return PointerDown(event, point);
    case Kind::kButtonUp:
      return PointerUp(point);
    case Kind::kPointerMove:
      return PointerMoved(point);
    case Kind::kKeyDown:
      if (!IsInUse()) return false;
      if (IsForText(event) || IsShortcut(event)) {
        Close();
        return false;
      }
      KeyDown(event);
      return true;
    case Kind::kKeyUp:
    case Kind::kWheel:
      return IsInUse();
    case Kind::kDeactivate:
    case Kind::kCloseRequest:
    case Kind::kSessionEnd:
      Close();
      return false;
    default:
      return false;
  }
}
