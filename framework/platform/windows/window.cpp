#include "framework/platform/windows/window.h"

#include <algorithm>
#include <cstdio>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/application.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/windows/window_registry.h"
#include "framework/platform/windows/window_surface.h"
#include "host/desktop/desktop.h"

namespace {
const SRect kWholeScreen(0, 0, host::kScreenWidth, host::kScreenHeight);
}

bool SPlacement::IsValid() const {
  return showState >= SWindow::kNormal && showState <= SWindow::kMinimized && !rect.IsEmpty();
}

bool SPlacement::Parse(const char* text) {
  *this = SPlacement();
  // Nine digits at most, so that no text overflows a number.
  SPlacement parsed;
  const int fields =
      std::sscanf(text, "(%9d, %9d, %9d, %9d, %9d)", &parsed.showState, &parsed.rect.left,
                  &parsed.rect.top, &parsed.rect.right, &parsed.rect.bottom);
  if (fields != 5 || !parsed.IsValid()) return false;
  *this = parsed;
  return true;
}

SString SPlacement::Format() const {
  return SString().Format("(%hd, %ld, %ld, %ld, %ld)", showState, rect.left, rect.top, rect.right,
                          rect.bottom);
}

SWindow::SWindow()
    : buttonsTakeFocus_(gTabBetweenAll),
      port_(std::make_unique<SWindowPort>()),
      controls_(std::make_unique<SCtrlManager>(*this)) {
  if (TheApp()) controls_->SetFactory(TheApp()->GetCtrlFactory());
  AddToRegistry(this);
}

SWindow::~SWindow() {
  RemoveFromRegistry(this);
  RemoveAllControls();
  if (!IsOpen()) return;
  RemoveFromWindowOrder(this);
  if (active_) UpdateActiveWindows();
}

bool SWindow::IsMainWindow() const { return this == TheApp(); }

// --- Opening

void SWindow::Open(const SString& title, FrameStyle frameStyle, int cx, int cy, Centring centring) {
  const SRect area = GetWorkArea();
  if (frameStyle == kFrameFill) return CreateNative(title, frameStyle, area, kNormal);
  const SSize size{cx > 0 && cx <= area.GetWidth() ? cx : area.GetWidth(),
                   cy > 0 && cy <= area.GetHeight() ? cy : area.GetHeight()};
  const SWindow* owner = IsMainWindow() ? nullptr : TheApp();
  CreateNative(title, frameStyle, SRect(PlaceRelative(centring, owner, size), size), kNormal);
}

void SWindow::OpenWithPlacement(const SString& title, FrameStyle frameStyle, const SPrefKey& keys,
                                SSize size, Centring centring) {
  if (keys.IsSet()) placementKeys_ = keys;
  SPlacement placement;
  SString text;
  if (placementKeys_.IsSet() && TheApp() &&
      TheApp()->GetPrefs().GetValue(placementKeys_.section, placementKeys_.key, &text)) {
    placement.Parse(text);
  }
  OpenWithRecord(title, frameStyle, placement, size, centring);
}

void SWindow::OpenWithRecord(const SString& title, FrameStyle frameStyle,
                             const SPlacement& placement, SSize size, Centring centring) {
  if (placement.IsValid()) {
    CreateNative(title, frameStyle, placement.rect, placement.showState);
  } else {
    Open(title, frameStyle, size.cx, size.cy, centring);
  }
}

void SWindow::CreateNative(const SString& title, FrameStyle frameStyle, SRect clientRect,
                           int showState) {
  if (IsOpen()) return;
  frameStyle_ = frameStyle;
  title_ = title;
  showState_ = kNormal;
  if (IsMainWindow()) {
    clientRect = GetMainArea();
  } else {
    const SRect insets = SWindowSurface::GetInsets(frameStyle);
    SRect frame = clientRect;
    ClientToFrame(frame);
    frame = FitIntoWorkArea(frame);
    clientRect = {frame.left - insets.left, frame.top - insets.top, frame.right - insets.right,
                  frame.bottom - insets.bottom};
  }
  normalRect_ = clientRect;
  SRect onScreen = clientRect;
  onScreen.Offset(GetOrigin().x, GetOrigin().y);
  surface_ = std::make_unique<SWindowSurface>(frameStyle, onScreen);
  port_->SetLayer(&surface_->GetLayer());

  if (!IsMainWindow()) AddToWindowOrder(this);
  const SWeakRef<SWindow> self = this;
  OnCreated();
  if (!self || !IsOpen()) return;  // it has closed itself
  if (GetKind() == WindowKind::kDocument && CanMaximize()) {
    showState = IsMaximizedMode() ? kMaximized : kNormal;
  }
  const SWindow* front = GetFrontWindow();
  const bool isBehind =
      GetKind() == WindowKind::kDocument && front && front->GetKind() == WindowKind::kDialog;
  if (!isBehind && !IsMainWindow() && GetKind() != WindowKind::kFloating && front) CancelPress();
  if (GetKind() == WindowKind::kDialog && TheApp()) TheApp()->GetMenuBar()->CloseMenus();
  surface_->DrawFrame(title_, active_);
  Restack();
  ShowLayers();
  InvalidateAll();
  if (showState == kMaximized) Maximize();
  if (showState == kMinimized) Minimize();
  UpdateActiveWindows();
}

// The caption of a maximised window would cover the menu bar, which has its buttons.
void SWindow::ShowLayers() { surface_->Show(true, showState_ != kMaximized); }

void SWindow::Restack() {
  if (!surface_ || IsMainWindow()) return;
  for (SWindow* above = GetPrevWindow(this); above; above = GetPrevWindow(above)) {
    if (above->surface_) return surface_->PutBelow(*above->surface_);
  }
  surface_->Raise();
}

// --- In front, behind, away

void SWindow::Select() {
  if (!IsOpen()) return;
  SWindow* front = GetFrontWindow();
  if (front && front != this && front->GetKind() == WindowKind::kDialog) return;
  BringToFront(this);
  if (IsMaximizedMode() && CanMaximize()) Maximize();
  if (showState_ == kMinimized) Restore();
  ShowSurface();
  UpdateActiveWindows();
  if (GetCursorManager()) GetCursorManager()->ShowCursor();
}

// Out of sight; what stands in front now becomes active.
void SWindow::HideKeepNative() {
  if (surface_) surface_->Show(false);
  if (GetKind() == WindowKind::kFloating && keyActive_) SetKeyWindow(GetFrontWindow());
  UpdateActiveWindows();
}

bool SWindow::Hide(bool ask) {
  if (ask && !CanClose(false)) return false;
  idleRequested_ = false;
  StopIdler(this);
  BeforeHide();
  HideKeepNative();
  AfterHide();
  if (!surface_) return true;
  RemoveAllControls();
  CancelPressOf(this);
  port_->SetLayer(nullptr);
  surface_.reset();
  showState_ = -1;
  RemoveFromWindowOrder(this);
  return true;
}

void SWindow::ShowSurface() {
  if (!surface_ || surface_->IsShown()) return;
  ShowLayers();
  InvalidateAll();
}

void SWindow::ShowNoActivate() {
  SWindow* front = GetFrontWindow();
  ShowSurface();
  BringToFront(front);
  UpdateActiveWindows();
}

void SWindow::Maximize() {
  if (!surface_ || showState_ == kMaximized || IsMainWindow()) return;
  const SRect area = GetWorkArea();
  showState_ = kMaximized;
  if (CanMaximize()) SetMaximizedMode();
  ShowLayers();
  PlaceClient(area);
  Resized();
  UpdateActiveWindows();
}

void SWindow::Minimize() {
  if (IsMainWindow()) return host::Desktop::Current().Minimise();
  if (!surface_ || showState_ == kMinimized) return;
  showState_ = kMinimized;
  HideKeepNative();
}

void SWindow::Restore() {
  if (!surface_ || showState_ == kNormal) return;
  if (showState_ == kMaximized && CanMaximize()) ClearMaximizedMode();
  showState_ = kNormal;
  ShowLayers();
  PlaceClient(normalRect_);
  Resized();
  UpdateActiveWindows();
}

bool SWindow::IsVisible() const { return surface_ && surface_->IsShown(); }

bool SWindow::IsEnabled() const {
  const bool insideMain = GetKind() != WindowKind::kDialog && !IsMainWindow();
  return inputEnabled_ && (!insideMain || !TheApp() || TheApp()->inputEnabled_);
}

// --- Geometry

SPoint SWindow::GetOrigin() const {
  if (GetKind() == WindowKind::kDialog || IsMainWindow() || !TheApp() || !TheApp()->surface_) {
    return {};
  }
  return TheApp()->surface_->GetClient().GetTopLeft();
}

SRect SWindow::GetClientRect() const { return SRect({0, 0}, GetClientSize()); }

SSize SWindow::GetClientSize() const {
  return surface_ ? surface_->GetClient().GetSize() : SSize();
}

// The main window's frame is all that it leaves free of the screen: the menu bar.
SRect SWindow::GetFrameOnScreen() const {
  if (!surface_) return {};
  return IsMainWindow() ? kWholeScreen : surface_->GetFrame();
}

SSize SWindow::GetScreenSize() const { return GetFrameOnScreen().GetSize(); }

SRect SWindow::GetFrameRect() const {
  return GetFrameOnScreen().Offset(-GetOrigin().x, -GetOrigin().y);
}

SRect SWindow::GetWorkArea() const {
  if (GetKind() != WindowKind::kDialog && !IsMainWindow() && TheApp()) {
    return TheApp()->GetClientRect();
  }
  return kWholeScreen;
}

void SWindow::PlaceClient(const SRect& rect) {
  SRect onScreen = rect;
  surface_->Place(onScreen.Offset(GetOrigin().x, GetOrigin().y));
  port_->SetLayer(&surface_->GetLayer());
  surface_->DrawFrame(title_, active_);
  if (showState_ == kNormal) normalRect_ = rect;
}

void SWindow::LeaveSpecialState() {
  if (showState_ == kMinimized) Restore();
  showState_ = kNormal;
}

void SWindow::SetClientSize(int cx, int cy) {
  if (!surface_ || IsMainWindow() || GetClientSize() == SSize{cx, cy}) return;
  LeaveSpecialState();
  SRect client = surface_->GetClient();
  client.Offset(-GetOrigin().x, -GetOrigin().y);
  PlaceClient(SRect(client.GetTopLeft(), SSize{cx, cy}));
  Resized();
}

void SWindow::MoveTo(int x, int y) {
  if (!surface_ || IsMainWindow()) return;
  LeaveSpecialState();
  const SRect insets = SWindowSurface::GetInsets(frameStyle_);
  PlaceClient(SRect(SPoint{x - insets.left, y - insets.top}, GetClientSize()));
  Moved();
}

void SWindow::SetFrameRect(const SRect& rect) {
  const SRect insets = SWindowSurface::GetInsets(frameStyle_);
  MoveTo(rect.left, rect.top);
  SetClientSize(rect.GetWidth() - insets.GetWidth(), rect.GetHeight() - insets.GetHeight());
}

void SWindow::ClientToFrame(SRect& rect) const {
  const SRect insets = SWindowSurface::GetInsets(frameStyle_);
  rect = {rect.left + insets.left, rect.top + insets.top, rect.right + insets.right,
          rect.bottom + insets.bottom};
}

void SWindow::ClientToScreen(SPoint& point) const {
  if (!surface_) return;
  const SPoint corner = surface_->GetClient().GetTopLeft();
  point = {point.x + corner.x, point.y + corner.y};
}

void SWindow::ScreenToClient(SPoint& point) const {
  if (!surface_) return;
  const SPoint corner = surface_->GetClient().GetTopLeft();
  point = {point.x - corner.x, point.y - corner.y};
}

void SWindow::ClientToScreen(SRect& rect) const {
  SPoint corner;
  ClientToScreen(corner);
  rect.Offset(corner.x, corner.y);
}

void SWindow::ScreenToClient(SRect& rect) const {
  SPoint corner;
  ScreenToClient(corner);
  rect.Offset(corner.x, corner.y);
}

SPoint SWindow::PlaceRelative(Centring centring, const SWindow* owner, SSize size) const {
  const bool hasOwner = owner && owner->IsOpen();
  SRect reference = hasOwner ? owner->GetFrameOnScreen() : kWholeScreen;
  const int freeWidth = reference.GetWidth() - size.cx;
  const int freeHeight = reference.GetHeight() - size.cy;
  SPoint place{freeWidth / 2, freeHeight / 2};
  switch (centring) {
    case kTopLeft:
      place = {5, 5};
      break;
    case kTopRight:
      place = {freeWidth - 5, 5};
      break;
    case kCascade:
      place = NextCascadePoint();
      if (place.x >= freeWidth || place.y >= freeHeight) {
        ResetCascade();
        place = NextCascadePoint();
      }
      if (hasOwner) reference = owner->surface_->GetClient();
      break;
    case kCentred:
      break;
    case kThirdDown:
      if (freeHeight >= 0) place.y = freeHeight / 3;
      break;
  }
  const SPoint origin = GetOrigin();
  return {reference.left + place.x - origin.x, reference.top + place.y - origin.y};
}

SRect SWindow::FitIntoWorkArea(SRect rect) const {
  const SRect area = GetWorkArea();
  rect.right = std::min(rect.right, rect.left + area.GetWidth());
  rect.bottom = std::min(rect.bottom, rect.top + area.GetHeight());
  const int dx = std::max(area.left - rect.left, std::min(0, area.right - rect.right));
  const int dy = std::max(area.top - rect.top, std::min(0, area.bottom - rect.bottom));
  return rect.Offset(dx, dy);
}

// --- Drawing

SDrawObj& SWindow::GetDrawObj() { return *port_; }

void SWindow::InvalidateRect(const SRect& rect) {
  if (!IsVisible()) return;
  SRect seen = rect;
  invalid_.Union(seen.Intersect(GetClientRect()));
}

void SWindow::InvalidateAll() { InvalidateRect(GetClientRect()); }

void SWindow::PaintInvalid() {
  const SRect rect = std::exchange(invalid_, SRect());
  if (!rect.IsEmpty()) Paint(rect);
}

void SWindow::Paint(const SRect& rect) {
  if (!IsOpen()) return;
  const SDrawState state(*port_);
  port_->ClipTo(rect);
  DrawBackground(*port_, rect);
  Draw(*port_, rect);
  controls_->DrawControls(*port_, rect);
}

void SWindow::DrawAll() {
  if (!IsOpen()) return;
  const SDrawState state(*port_);
  Draw(*port_, GetClientRect());
  controls_->DrawControls(*port_, GetClientRect());
}

void SWindow::DrawBackground(SDrawObj&, const SRect& rect) { EraseBackground(rect); }
uint32_t SWindow::GetBackgroundColor() const { return system_color::kWindow; }
void SWindow::EraseBackground(const SRect& rect) { port_->FillRect(rect, GetBackgroundColor()); }

// --- State

void SWindow::SetTitle(const SString& title) {
  if (!IsOpen() || title.IsEmpty()) return;
  title_ = title;
  if (IsMainWindow()) host::Desktop::Current().SetTitle(title.c_str());
  surface_->DrawFrame(title_, active_);
  NotifyWindowTitle(this);
}

void SWindow::Activate(bool active) {
  if (active_ == active) return;
  active_ = active;
  SetActive(active);
  if (surface_) surface_->DrawFrame(title_, active);
  if (idleRequested_ && !idleWhenInactive_) {
    if (active) {
      StartIdler(this, static_cast<int32_t>(idleInterval_));
    } else {
      StopIdler(this);
    }
  }
  controls_->SetInactive(!active);
  if (active) {
    WindowActivated(this);
    PostMsg(std::make_unique<SAppMsg>(kAppUpdateMenu));
    PostMsg(std::make_unique<SRefreshMouseMsg>());
    if (GetKind() != WindowKind::kFloating) SetKeyWindow(this);
  } else {
    if (placementKeys_.IsSet() && TheApp() && IsOpen()) {
      const SPlacement placement{showState_, normalRect_};
      TheApp()->GetPrefs().SetValue(placementKeys_.section, placementKeys_.key, placement.Format());
    }
    WindowDeactivated(this);
    if (GetCursorManager()) GetCursorManager()->ShowCursor();
  }
}

void SWindow::SetKeyActive(bool keyActive) {
  if (keyActive_ == keyActive) return;
  keyActive_ = keyActive;
  GetKeyFocus()->FocusChanged(keyActive);
  if (!keyActive && GetKind() == WindowKind::kFloating) controls_->SetFocusTo(nullptr, false);
}

SKeyView* SWindow::GetKeyFocus() { return keyFocus_ ? keyFocus_.Get() : this; }

void SWindow::SetKeyFocus(SKeyView* view) {
  SetKeyFocusDirect(view && view->GetWindow() == this ? view : this);
}

void SWindow::SetKeyFocusDirect(SKeyView* view) {
  if (GetKeyFocus() == view) return;
  if (keyActive_) GetKeyFocus()->FocusChanged(false);
  keyFocus_ = view;
  if (view) view->FocusChanged(keyActive_);
}

void SWindow::StartIdling(uint32_t intervalMs, bool whenInactive) {
  idleRequested_ = true;
  idleInterval_ = intervalMs;
  idleWhenInactive_ = whenInactive;
  if (active_ || whenInactive) StartIdler(this, static_cast<int32_t>(intervalMs));
}

void SWindow::StopIdling() {
  idleRequested_ = false;
  StopIdler(this);
}

// --- Controls

void SWindow::AddControl(IControl* control, bool noAutoFocus) {
  controls_->AddControl(control, noAutoFocus);
}
void SWindow::RemoveControl(IControl* control) { controls_->RemoveControl(control); }
void SWindow::RemoveControlById(uint16_t id) { controls_->RemoveControlById(id); }
void SWindow::RemoveAllControls() { controls_->RemoveAllControls(); }
IControl* SWindow::GetControl(uint16_t id) const { return controls_->GetControlById(id); }
IControl* SWindow::GetFocusedControl() const { return controls_->GetFocusedControl(); }

int SWindow::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  return controls_->KeyDown(code, event, ch);
}
bool SWindow::KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  return controls_->KeyRepeat(code, event, ch, count);
}
bool SWindow::KeyUp(uint8_t code) { return controls_->KeyUp(code); }
bool SWindow::IsTypedInto() {
  const IControl* focused = GetFocusedControl();
  return focused && focused->IsTypedInto();
}
bool SWindow::DoCommand(uint16_t command) { return controls_->DoCommand(command); }
bool SWindow::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  return controls_->UpdateMenuItem(command, item);
}
bool SWindow::CanClose(bool quitting) { return controls_->CanClose(quitting); }
void SWindow::MouseDown(const SPoint& point) { controls_->MouseDown(point); }
void SWindow::MouseUp(const SPoint& point, bool) { controls_->MouseUp(point); }
void SWindow::DoubleClick(const SPoint& point) { controls_->DoubleClick(point); }
void SWindow::MouseMove(const SPoint& point, bool) { controls_->MouseMove(point); }
bool SWindow::PrepareForMenu() { return controls_->CanEnterMenu(); }
