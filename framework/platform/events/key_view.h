// Keyboard input travels along chains of key views: from the focus of the key window through
// `GetNextKeyView` to the window itself, until one takes the key. Windows, screens and screen
// objects are key views.
#pragma once

#include <cstdint>

#include "framework/foundation/weak_ref.h"
#include "host/desktop/event.h"

class SWindow;

// Bits of a modifier word.
inline constexpr uint16_t kModCtrl = host::kWithControl;
inline constexpr uint16_t kModShift = host::kWithShift;
inline constexpr uint16_t kModAlt = host::kWithAlt;
inline constexpr uint16_t kModCapsLock = host::kWithCapsLock;  // is on, not: is held
inline constexpr uint16_t kModExtra = 0x1000;                  // only in key words of shortcuts
inline constexpr uint16_t kModRightButton = host::kWithRightButton;

// The modifiers that go with a key press.
struct KeyEvent {
  uint16_t modifiers = 0;
};

// What `KeyDown` answers.
inline constexpr int kKeyIgnored = 0;
inline constexpr int kKeyHandled = 1;
inline constexpr int kKeyWantsUp = 2;  // handled, and the release of this key comes here too

class SKeyView : public virtual SWeakTarget {
 public:
  SKeyView() = default;
  virtual ~SKeyView() = default;
  SKeyView(const SKeyView&) = delete;
  SKeyView& operator=(const SKeyView&) = delete;

  // `code` as in key_codes.h; `ch` is the character that the key types, 0 for none.
  virtual int KeyDown(uint8_t code, const KeyEvent& event, char ch);
  // A key that is held. Answers whether it was handled.
  virtual bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count);
  virtual bool KeyUp(uint8_t code);
  virtual void FocusChanged(bool hasFocus);
  // Whether letters are text for it now, and choose nothing. By default the next view says.
  virtual bool IsTypedInto();
  virtual SKeyView* GetNextKeyView() = 0;  // null ends the chain
  virtual SWindow* GetWindow();

  void TakeFocus();
  void PassFocusToNext();
  bool IsInChain(const SKeyView* target);
};
