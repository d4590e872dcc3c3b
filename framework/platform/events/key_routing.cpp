#include "framework/platform/events/key_routing.h"

#include <map>
#include <optional>
#include <utility>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/platform/application.h"
#include "framework/platform/events/drag_session.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/texts.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/text.h"
#include "host/desktop/desktop.h"

namespace {

// The views that asked for the release of a key.
std::map<host::Key, SWeakRef<SKeyView>> waitingForUp;

// Alt went down, and nothing else since.
bool altAlone = false;

// A dead key went down in a text. It types nothing until the next key has joined it.
std::optional<host::Event> deadKey;

SKeyView* GetFocusedView() {
  SWindow* window = GetKeyWindow();
  if (!window || window->GetCtrlManager().HasKeysForList()) return window;
  return window->GetKeyFocus();
}

// Keys that type nothing have characters of their own, by which fields and lists know them.
char CharacterOf(const host::Event& event) {
  if (event.modifiers & kModAlt) return 0;
  switch (event.key) {
    case kKeyDelete:
      return kCharDelete;
    case kKeyUp:
      return kCharUp;
    case kKeyDown:
      return kCharDown;
    case kKeyLeft:
      return kCharLeft;
    case kKeyRight:
      return kCharRight;
    case kKeyPageUp:
      return kCharPageUp;
    case kKeyPageDown:
      return kCharPageDown;
    default:
      return event.character;
  }
}

bool IsModifier(host::Key key) { return key >= kKeyShift && key <= kKeyCapsLock; }

// What is on a key that typed nothing; 0 when that is no sign.
char SignOn(const host::Event& event) {
  const bool isMute = !event.character && event.text.empty();
  if (!isMute || !IsCharacterKey(event.key) || event.modifiers & (kModAlt | kModCtrl)) return 0;
  const char sign = KeyCodeToChar(event.key, event.modifiers & kModShift);
  const bool isLocked = event.modifiers & kModCapsLock;
  return !isLocked ? sign : event.modifiers & kModShift ? host::ToLower(sign) : host::ToUpper(sign);
}

// Ctrl+Tab selects the next document, with Shift the one at the back.
void CycleWindows(bool backward) {
  SWindow* front = GetFrontWindow();
  if (!front || front->GetKind() == WindowKind::kDialog) return;
  if (backward) {
    GetBackWindow()->Select();
  } else if (SWindow* next = GetNextWindow(front, true)) {
    next->Select();
    SendToBack(front);
  }
}

void PressKey(const host::Event& event) {
  const KeyEvent key{event.modifiers};
  const host::Key code = event.key;
  if (uint16_t command = TheApp()->FindShortcut(event.modifiers, code)) {
    altAlone = false;
    TheApp()->RouteCommand(command);
    return;
  }
  bool handled = false;
  if (code == kKeyTab && event.modifiers & kModCtrl) {
    CycleWindows(event.modifiers & kModShift);
    handled = true;
  } else if (code != kKeyNone && (code != kKeyCapsLock || event.modifiers & kModCapsLock)) {
    // Caps Lock counts as held while it is on.
    handled = event.repeated ? DispatchKeyRepeat(code, key, CharacterOf(event), 1)
                             : DispatchKeyDown(code, key, CharacterOf(event));
  }
  altAlone = code == kKeyAlt && !event.repeated;
  if (handled || event.repeated) return;
  if (IsTextTyped()) {
    if (!event.text.empty()) {
      MessageBoxOK(SString().FormatArgs(text::kForeignLayout, event.text));
      return;
    }
    // Letters type nothing either while an input method gathers them.
    const char sign = SignOn(event);
    if (sign && !host::IsWordChar(sign)) deadKey = event;
  }
  host::Desktop::Current().NobodyTookKey();
  TheApp()->GetMenuBar()->OpenByKey(event);
}

}  // namespace

// The system drops a dead key together with one that it can't join. Here both give their signs.
void HandleKeyDown(const host::Event& event) {
  GetDragSession().ModifiersChanged(false);
  if (!deadKey || IsModifier(event.key)) return PressKey(event);
  host::Event first = *std::exchange(deadKey, std::nullopt), second = event;
  const bool hasJoined = static_cast<uint8_t>(event.character) >= ' ';
  if (!hasJoined) {
    first.character = SignOn(first);
    PressKey(first);
    if (!event.character) second.character = SignOn(event);
  }
  PressKey(second);
}

void HandleKeyUp(const host::Event& event) {
  GetDragSession().ModifiersChanged(false);
  const host::Key code = event.key;
  const bool stillOn = code == kKeyCapsLock && event.modifiers & kModCapsLock;
  if (!stillOn && DispatchKeyUp(code)) return;
  const bool opensMenus = code == kKeyAlt && std::exchange(altAlone, false);
  // The thumb hits Alt for Space.
  if (opensMenus && !IsTextTyped()) TheApp()->GetMenuBar()->Enter();
}

bool IsTextTyped() {
  SKeyView* view = GetFocusedView();
  return view && view->IsTypedInto();
}

bool DispatchKeyDown(host::Key code, const KeyEvent& event, char ch) {
  waitingForUp.erase(code);
  if (!GetKeyWindow() || !GetKeyWindow()->IsActive()) return false;
  for (SWeakRef<SKeyView> view = GetFocusedView(); view; view = view->GetNextKeyView()) {
    const int result = view->KeyDown(code, event, ch);
    if (result == kKeyWantsUp) waitingForUp[code] = view;
    if (result == kKeyHandled || result == kKeyWantsUp) return true;
    if (!view) return true;  // what it did closed it
  }
  return false;
}

bool DispatchKeyRepeat(host::Key code, const KeyEvent& event, char ch, int count) {
  for (SWeakRef<SKeyView> view = GetFocusedView(); view; view = view->GetNextKeyView()) {
    if (view->KeyRepeat(code, event, ch, count) || !view) return true;
  }
  return false;
}

bool DispatchKeyUp(host::Key code) {
  auto waiting = waitingForUp.extract(code);
  return waiting && waiting.mapped() && waiting.mapped()->KeyUp(code);
}

void ReleaseUnheldKeys(bool all) {
  altAlone = false;
  const auto views = waitingForUp;
  for (const auto& [code, view] : views) {
    const bool held = code == kKeyCapsLock
                          ? (host::Desktop::Current().Modifiers() & kModCapsLock) != 0
                          : host::Desktop::Current().IsHeld(code);
    if (all || !held) DispatchKeyUp(code);
  }
}
