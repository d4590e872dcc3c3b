#include "framework/media/screens/screen_dialog.h"

#include <algorithm>

#include "framework/media/screens/screen_window.h"
#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/windows/window_registry.h"

namespace {
constexpr int kLeastVisible = 15;  // pixels of a dragged dialog that stay on the desktop

// How far an edge pair has to move to lie within limits. What is too long sticks out at the start.
int Shift(int start, int end, int lowest, int highest) {
  if (start < lowest) return lowest - start;
  return std::min(highest - end, 0);
}

}  // namespace

SScreenDialog::SScreenDialog(const SString& screenName) {
  currentName_ = screenName;
  HoldBusyCursor(true);
}

SScreenDialog::~SScreenDialog() { HoldBusyCursor(false); }

void SScreenDialog::HoldBusyCursor(bool hold) {
  if (hold == holdsBusyCursor_ || !TheApp()) return;
  holdsBusyCursor_ = hold;
  hold ? TheApp()->BeginBusyCursor() : TheApp()->EndBusyCursor();
}

void SScreenDialog::SetTitle(const SString& title) {
  dialogTitle_ = title;
  SScreenContainer::SetTitle(title);
}

void SScreenDialog::ShowTitle(const SString& title) {
  dialogFrame_ = kFrameCaption;
  SetTitle(title);
}

// --- The modal run

uint16_t SScreenDialog::DoModal() {
  result_ = defaultResult_;
  dragging_ = false;
  running_ = true;
  HoldBusyCursor(true);
  SetButtonsTakeFocus(gTabBetweenAll);

  SWindow* owner = GetFrontWindow();
  if (!owner || owner->GetKind() != WindowKind::kDialog) owner = TheApp();
  Open(dialogTitle_, dialogFrame_, screenSize_.cx, screenSize_.cy, kThirdDown);
  if (IsOpen() && GetScreen()) {
    owner->Enable(false);
    GetScreen()->Activate(IsActive());
    Run(running_);
    owner->Enable(true);
  }
  running_ = false;
  HideKeepNative();
  Hide(false);
  return result_;
}

void SScreenDialog::EndModal(uint16_t result) {
  if (!running_) return;
  running_ = false;
  result_ = result;
}

void SScreenDialog::OnCreated() {
  if (!GetScreen()) {
    SwitchToScreen(currentName_, gScreenFade);
  } else {
    switching_ = false;
    screenSize_ = GetScreen()->GetSize();
  }
  if (GetScreen()) {
    SetClientSize(screenSize_);
    if (!HasPlacement()) CenterOnMainScreen();
    const SRect frame = GetFrameRect();
    const SRect area = GetWorkArea();
    const int dx = Shift(frame.left, frame.right, area.left, area.right);
    const int dy = Shift(frame.top, frame.bottom, area.top, area.bottom);
    if (dx || dy) MoveTo(frame.left + dx, frame.top + dy);
  }
  HoldBusyCursor(false);
}

bool SScreenDialog::LoadScreen() {
  if (GetScreen()) {
    pointerHiddenOnDeactivate_ = false;
    pointerShown_ = true;
  } else {
    StartScreen(CreateScreenByName());
  }
  if (IsOpen()) {
    const SRect frame = GetFrameRect();
    MoveTo(frame.left + frame.GetWidth() / 2 - screenSize_.cx / 2,
           frame.top + frame.GetHeight() / 2 - screenSize_.cy / 2);
    SetClientSize(screenSize_);
  }
  return GetScreen() != nullptr;
}

// --- Where it stands

void SScreenDialog::CenterOnMainScreen() {
  const SSize size = GetScreenSize();
  const SScreenWindow* main = TheApp()->GetMainScreen();
  if (!main || !main->GetScreen()) {
    MoveTo(PlaceRelative(kCentred, TheApp(), size));
    return;
  }
  SPoint corner = main->GetScreenOrigin();
  main->ClientToScreen(corner);
  const SSize screen = main->GetScreen()->GetSize();
  MoveTo(corner.x + (screen.cx - size.cx) / 2, corner.y + (screen.cy - size.cy) / 2);
}

bool SScreenDialog::IsDragPoint(const SPoint& point) {
  return GetScreen() && GetScreen()->IsDragPoint(point);
}

void SScreenDialog::MouseDown(const SPoint& point) {
  if (!IsDragPoint(point)) return SScreenContainer::MouseDown(point);
  SPoint pointer = point;
  ClientToScreen(pointer);
  const SPoint corner = GetFrameRect().GetTopLeft();
  grabOffset_ = {corner.x - pointer.x, corner.y - pointer.y};
  dragging_ = true;
}

void SScreenDialog::MouseMove(const SPoint& point, bool inside) {
  if (!dragging_) return SScreenContainer::MouseMove(point, inside);
  SPoint pointer = point;
  ClientToScreen(pointer);
  const SSize size = GetScreenSize();
  const SRect limits = GetWorkArea().Inset(kLeastVisible, kLeastVisible);
  MoveTo(std::clamp(pointer.x + grabOffset_.x, limits.left - size.cx, limits.right),
         std::clamp(pointer.y + grabOffset_.y, limits.top - size.cy, limits.bottom));
}

void SScreenDialog::MouseUp(const SPoint& point, bool inside) {
  if (!dragging_) return SScreenContainer::MouseUp(point, inside);
  dragging_ = false;
}

// --- Keys and commands

int SScreenDialog::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  const int handled = SScreenContainer::KeyDown(code, event, ch);
  if (handled != kKeyIgnored || code != kKeyEscape || (event.modifiers & ~kModCapsLock)) {
    return handled;
  }
  EndModal(defaultResult_);
  return kKeyHandled;
}

bool SScreenDialog::DoCommand(uint16_t command) {
  if (SScreenContainer::DoCommand(command)) return true;
  if (command != kCmdClose && command != kCmdCancel) return false;
  running_ = false;
  return true;
}
