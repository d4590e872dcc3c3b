#include "framework/platform/events/window_proc.h"

#include <optional>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/application.h"
#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/events/drag_session.h"
#include "framework/platform/events/key_routing.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/windows/window_registry.h"
#include "framework/platform/windows/window_surface.h"
#include "host/desktop/desktop.h"

namespace {

using Part = SWindowSurface::Part;

constexpr int kLinesPerNotch = 3;
constexpr int kNotch = 120;

// What the pointer is doing.
struct Pointer {
  std::optional<SPoint> last;      // of the move that was handled last
  SWeakRef<SWindow> over;          // the last window that it moved in
  SWeakRef<SWindow> captured;      // was pressed in, and follows it everywhere
  Part frameDrag = Part::kClient;  // kCaption moves the captured window, kSizeCorner sizes it
  SPoint dragOffset;
  int wheelRemainder = 0;
};
Pointer thePointer;

struct Hit {
  SWindow* window = nullptr;
  Part part = Part::kOutside;
};

// An open list has the pointer for its window, also beyond the window's edges.
SWindow* FindListOwner() {
  SWindow* window = GetKeyWindow();
  return window && window->GetCtrlManager().HasOpenList() ? window : nullptr;
}

Hit HitWindow(const SPoint& point) {
  if (SWindow* owner = FindListOwner()) return {owner, Part::kClient};
  const auto partAt = [&point](SWindow* window) {
    return window && window->IsVisible() ? window->GetSurface()->PartAt(point) : Part::kOutside;
  };
  for (SWindow* window = GetFrontWindowAny(); window; window = GetNextWindow(window)) {
    if (partAt(window) != Part::kOutside) return {window, partAt(window)};
  }
  return {TheApp(), partAt(TheApp())};
}

SPoint ToClient(const SWindow* window, SPoint point) {
  window->ScreenToClient(point);
  return point;
}

bool IsInside(const SWindow* window, const SPoint& clientPoint) {
  return window->GetClientRect().Contains(clientPoint);
}

void ClearScreenCursors() {
  for (int level : {1, 2}) {
    GetCursorManager()->ClearVisibility(level);
    GetCursorManager()->ClearLevelCursor(level);
  }
}

// The pointer is no longer over the window that had it; true when there was one.
bool LeaveWindow(const SPoint& point) {
  SWindow* left = std::exchange(thePointer.over, nullptr);
  if (left) left->MouseMove(ToClient(left, point), false);
  return left;
}

void DragFrame(const SPoint& point) {
  SWindow& window = *thePointer.captured;
  const SPoint corner{point.x + thePointer.dragOffset.x, point.y + thePointer.dragOffset.y};
  SRect frame = window.GetFrameRect();
  if (thePointer.frameDrag == Part::kCaption) {
    // Some of the caption stays within reach.
    const SRect area = window.GetWorkArea();
    window.MoveTo(std::clamp(corner.x, area.left + 40 - frame.GetWidth(), area.right - 40),
                  std::clamp(corner.y, area.top, area.bottom - 20));
  } else {
    const SSize least = window.GetMinSize();
    const SSize most = window.GetMaxSize();
    const SSize size = window.GetClientSize();
    window.SetClientSize(
        std::clamp(size.cx + corner.x - frame.right, std::max(least.cx, 60), most.cx),
        std::clamp(size.cy + corner.y - frame.bottom, std::max(least.cy, 20), most.cy));
  }
}

void PointerMoved(const SPoint& point) {
  if (thePointer.last == point || !TheApp()->IsAppActive()) return;
  thePointer.last = point;
  SWeakRef<SWindow> window = thePointer.captured;
  if (!window) {
    const Hit hit = HitWindow(point);
    if (hit.part == Part::kClient && hit.window->IsEnabled()) window = hit.window;
  } else if (thePointer.frameDrag != Part::kClient) {
    return DragFrame(point);
  }

  SCursorManager& cursors = *GetCursorManager();
  cursors.BeginDeferUpdates();
  cursors.ShowCursor();
  bool cleared = thePointer.over && thePointer.over != window && LeaveWindow(point);
  if (cleared) ClearScreenCursors();
  cursors.Update();
  if (window) {
    if (window->IsActive()) {
      thePointer.over = window;
      const SPoint clientPoint = ToClient(window, point);
      window->MouseMove(clientPoint, IsInside(window, clientPoint));
    } else if (!cleared) {
      ClearScreenCursors();
    }
  }
  cursors.EndDeferUpdates();
}

void PressFrame(SWindow& window, Part part, const SPoint& point) {
  if (part == Part::kCloseBox) {
    window.DoCommand(kCmdClose);
  } else if (part != Part::kFrame) {
    const SRect frame = window.GetFrameRect();
    thePointer.captured = &window;
    thePointer.frameDrag = part;
    thePointer.dragOffset = part == Part::kCaption
                                ? SPoint{frame.left - point.x, frame.top - point.y}
                                : SPoint{frame.right - point.x, frame.bottom - point.y};
  }
}

void ButtonDown(const host::Event& event, const SPoint& point) {
  GetDragSession().ModifiersChanged(false);
  const Hit hit = HitWindow(point);
  const SWeakRef<SWindow> window = hit.window;
  SWindow* front = GetFrontWindow();
  if (front && front != window && front->GetKind() == WindowKind::kDialog) {
    return host::Desktop::Current().Beep();
  }
  if (hit.part == Part::kOutside || !window->IsEnabled()) return;
  if (!window->IsActive()) window->Select();
  if (!window || !window->IsOpen()) return;
  BringToFront(window);
  SetKeyWindow(window);
  if (hit.part != Part::kClient) return PressFrame(*window, hit.part, point);
  thePointer.captured = window;
  thePointer.frameDrag = Part::kClient;
  if (event.clicks == 2 && !event.right) {
    window->DoubleClick(ToClient(window, point));
  } else {
    window->MouseDown(ToClient(window, point));
  }
}

void ButtonUp(const SPoint& point) {
  SWindow* window = std::exchange(thePointer.captured, nullptr);
  const bool draggedFrame = std::exchange(thePointer.frameDrag, Part::kClient) != Part::kClient;
  if (window && !draggedFrame) {
    const SPoint clientPoint = ToClient(window, point);
    window->MouseUp(clientPoint, IsInside(window, clientPoint));
  }
  GetDragSession().ModifiersChanged(true);
}

bool CanScroll(const IControl* control) {
  return control && control->GetScrollMin(kVertical) < control->GetScrollMax(kVertical);
}

// The focused control, else the one under the pointer, when they have anywhere to go.
IControl* FindScrollable(SWindow& window, const SPoint& point) {
  IControl* focused = window.GetFocusedControl();
  if (CanScroll(focused)) return focused;
  IControl* under = window.GetCtrlManager().FindControlAt(ToClient(&window, point));
  return CanScroll(under) ? under : nullptr;
}

// Nothing scrolls under a press.
void WheelTurned(int delta, const SPoint& point) {
  if (thePointer.captured) return;
  int& remainder = thePointer.wheelRemainder;
  remainder += delta;
  const int steps = kLinesPerNotch * remainder / kNotch;
  if (steps == 0) return;
  remainder -= steps * kNotch / kLinesPerNotch;
  SWindow* window = GetKeyWindow();
  IControl* target = window ? FindScrollable(*window, point) : nullptr;
  if (!target && thePointer.over && thePointer.over->IsEnabled()) {
    target = FindScrollable(*thePointer.over, point);
  }
  if (target) target->SetScrollPos(kVertical, target->GetScrollPos(kVertical) - steps);
}

void ProgramActivated(bool active) {
  if (!active) {
    CancelPress();
    ReleaseUnheldKeys(true);
  }
  TheApp()->OnAppActivate(active);
  GetDragSession().ModifiersChanged(false);
}

void CloseRequested() {
  SWindow* front = GetFrontWindow();
  if (front && front->GetKind() == WindowKind::kDialog) {
    front->DoCommand(kCmdClose);
  } else if (TheApp()->IsEnabled()) {
    TheApp()->RouteCommand(kCmdExit);
  }
}

}  // namespace

uint16_t GetModifiers() { return host::Desktop::Current().Modifiers(); }

void CancelPress() {
  SWindow* window = std::exchange(thePointer.captured, nullptr);
  const bool draggedFrame = std::exchange(thePointer.frameDrag, Part::kClient) != Part::kClient;
  if (!window || draggedFrame) return;
  window->GetCtrlManager().CancelTracking();
  const SPoint point = FromHost(host::Desktop::Current().PointerPosition());
  window->MouseUp(ToClient(window, point), false);
}

void CancelPressOf(const SWindow* window) {
  if (thePointer.captured == window) CancelPress();
  if (thePointer.over == window) thePointer.over = nullptr;
}

void RefreshMouse() {
  thePointer.last.reset();
  host::Event event;
  event.kind = host::Event::Kind::kPointerMove;
  event.position = host::Desktop::Current().PointerPosition();
  host::Desktop::Current().Post(event);
}

void FrameworkWindowProc(const host::Event& event) {
  using Kind = host::Event::Kind;
  if (!TheApp()) return;
  // Only dialogs ask something that a key could answer.
  const SWindow* front = GetFrontWindow();
  const bool isAsked = front && front->GetKind() == WindowKind::kDialog && !IsTextTyped();
  if (host::Desktop::Current().IsLeftOver(event, isAsked)) return;
  const bool isForList = event.kind == Kind::kButtonDown && FindListOwner();
  if (!isForList && TheApp()->GetMenuBar()->HandleEvent(event)) return;
  const SPoint point = FromHost(event.position);
  switch (event.kind) {
    case Kind::kKeyDown:
      return HandleKeyDown(event);
    case Kind::kKeyUp:
      return HandleKeyUp(event);
    case Kind::kPointerMove:
      return PointerMoved(point);
    case Kind::kPointerLeave:
      GetCursorManager()->ShowCursor();
      LeaveWindow(point);
      return;
    case Kind::kButtonDown:
      return ButtonDown(event, point);
    case Kind::kButtonUp:
      return ButtonUp(point);
    case Kind::kWheel:
      return WheelTurned(event.wheel, point);
    case Kind::kActivate:
      return ProgramActivated(true);
    case Kind::kDeactivate:
      return ProgramActivated(false);
    case Kind::kCloseRequest:
      return CloseRequested();
    case Kind::kSessionEnd:
      TheApp()->Stop();  // first, so that no box waits for an answer when saving fails
      return TheApp()->OnSessionEnd();
    case Kind::kOpen:
      return TheApp()->OpenCommandLine(event.text);
    case Kind::kNone:
      return;
  }
}
