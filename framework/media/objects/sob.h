#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

#include "framework/foundation/rect.h"
#include "framework/foundation/weak_ref.h"

class SDrawObj;
class SScreenPort;
class SSob;
class SSobContainer;
class SSobScreen;
class SSound;
struct KeyEvent;

// A screen object: anything that is seen on a screen, from a picture to a push button.
//
// Objects never draw themselves on their own account. They change between `BeginChange` and
// `EndChange`; the container then redraws the old and the new area with everything that lies there.
// The brackets nest, and only the outermost one draws.
//
// Whoever creates an object owns it. Its destructor takes it off its screen.
class SSob : public virtual SWeakTarget {
 public:
  enum Flag : uint16_t {
    kTimed = 0x0002,      // takes part in the animation clock: gets `LimitTimeStep` and `Tick`
    kFocusable = 0x0004,  // can have the keyboard focus among the objects of its screen
  };

  SSob();
  virtual ~SSob();
  SSob(const SSob&) = delete;
  SSob& operator=(const SSob&) = delete;

  // Puts the object on a screen, above the others of its layer; null takes it off.
  void SetContainer(SSobContainer* container);
  SSobContainer* GetContainer() const { return container_; }
  SSobScreen* GetScreen() const;  // null while on no screen

  // Higher layers lie above lower ones. Setting the layer again lifts the object above the others
  // of its layer.
  void SetLayer(int layer);
  int GetLayer() const { return layer_; }

  void Show(bool visible);
  bool IsVisible() const { return visible_; }

  void SetFlags(uint16_t flags);
  uint16_t GetFlags() const { return flags_; }

  const SRect& GetBounds() const { return bounds_; }

  void BeginChange();
  void EndChange();
  // Ends the bracket by redrawing only the parts that the object names (see `GetPartRect`).
  void EndChangeAndDraw();
  // Has the whole object redrawn; no effect within a bracket, which will do it anyway.
  void Invalidate();

  // Stops the sound that the object played last.
  void StopSound();

  // Draws what falls into `area`. The port's clip is set already.
  virtual void Draw(const SRect& area, SScreenPort& port) = 0;

  virtual SPoint GetTopLeft() const;
  virtual void MoveTo(const SPoint& topLeft);
  virtual bool Contains(const SPoint& point);

  virtual void PlaySound(SSound* sound, bool loop);

  // The areas to redraw at the end of `EndChangeAndDraw`: asked from 0 upwards until the answer is
  // false, between a begin and an end.
  virtual void BeginPartRedraw() {}
  virtual bool GetPartRect(int index, SRect& area);
  virtual void EndPartRedraw() {}

  // The clock. Before each step every timed object may shorten it, so that no one runs past a
  // moment that matters to it; then all advance by the same number of milliseconds.
  virtual uint32_t LimitTimeStep(uint32_t ms) { return ms; }
  virtual void Tick(uint32_t) {}

  // Keys for the focused object; true when it took the key.
  virtual bool KeyDown(uint8_t code, const KeyEvent& event, char ch);
  virtual bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count);
  virtual void FocusChanged(bool /*gained*/) {}

  virtual void ContainerChanged() {}
  virtual void VisibilityChanged(bool /*visible*/) {}

 protected:
  // Gives a member that is seen a new value.
  template <class T>
  void Change(T& member, std::type_identity_t<T> value) {
    BeginChange();
    member = std::move(value);
    EndChange();
  }
  void ForgetSound() { sound_ = nullptr; }  // it plays on

  SRect bounds_;  // change it only within a bracket

 private:
  friend class SSobContainer;
  void EndBracket(bool evenIfHidden);

  SSobContainer* container_ = nullptr;
  SWeakRef<SSound> sound_;  // played last
  SRect savedBounds_;       // where the outermost bracket found the object
  int index_ = -1;          // in the container, 0 = bottom
  int layer_ = 0;
  int changeCount_ = 0;
  uint16_t flags_ = 0;
  bool visible_ = true;
};

// A screen object that is pressed like a button. The screen does the tracking: by pointer, and by
// the shortcut key that the button has when it joins the screen.
//
// The buttons of the program are controls; this is for screens that do without a window's control
// handling.
class SSobButton : public SSob {
 public:
  virtual void SetEnabled(bool enabled) { enabled_ = enabled; }
  // The pointer (null: a shortcut key) is over the button, or has left it.
  virtual void SetRollover(bool on, const SPoint* /*point*/) { rolledOver_ = on; }
  // False when the button doesn't accept it.
  virtual bool SetPressed(bool on);
  virtual void SetMousePoint(const SPoint& /*point*/) {}  // where the press began
  virtual void PointerMoved(const SPoint& /*point*/) {}   // while pressed
  virtual void Click(const SPoint& point) = 0;            // released over the button

  bool IsEnabled() const { return enabled_; }
  bool IsRolledOver() const { return rolledOver_; }
  bool IsPressed() const { return pressed_; }

  // Key code and modifier bits; set it before the button joins a screen. 0 is none.
  void SetShortcut(uint8_t keyCode, uint16_t modifiers);
  uint8_t ShortcutKey() const { return shortcutKey_; }
  uint16_t ShortcutModifiers() const { return shortcutModifiers_; }

 protected:
  bool enabled_ = true;
  bool rolledOver_ = false;
  bool pressed_ = false;

 private:
  uint8_t shortcutKey_ = 0;
  uint16_t shortcutModifiers_ = 0;
};
