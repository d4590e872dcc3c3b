#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/foundation/polygon.h"
#include "framework/foundation/weak_ref.h"
#include "framework/media/objects/sob_container.h"
#include "framework/media/screens/screen.h"
#include "framework/media/screens/screen_port.h"

class SSobScreenCtrlFactory;

// A screen made of screen objects. Every page of the product derives from it.
//
// It is built from the media pool that bears its name, and unloads it at its end. A derived screen
// creates its objects, puts them into the container, and deletes them before this destructor runs.
// When there is no such pool, or it can't be loaded, the screen has neither port nor container.
class SSobScreen : public SScreen {
 public:
  // The size is the given one, or with `useBackground` that of the pool's background picture, or
  // else the pool's own.
  SSobScreen(SScreenContainer* host, const SString& name, const SSize* size, bool useBackground);
  ~SSobScreen() override;

  SScreenPort* GetPort() const { return port_.get(); }
  SSobContainer* GetContainer() const { return container_.get(); }

  // Loads a further pool, which lives as long as the screen. Its objects are found first.
  bool LoadExtraPool(const SString& name);

  // The keyboard focus among the screen's objects. (The window's controls have a focus of their
  // own.) `FocusNext` answers whether it moved.
  void SetFocusObject(SSob* object);
  SSob* GetFocusObject() const { return focus_; }
  bool FocusNext();
  // Drops every reference to an object that leaves or hides.
  void ForgetObject(SSob* object);

  // A sound that accompanies the page, on a channel of its own. It is heard when the sound setting
  // asks for it.
  void SetScreenSound(SSound* sound, bool loop);
  void StopScreenSound();

  // Brings what changed to `dest`, or to the window.
  void CopyToWindow(SDrawObj* dest = nullptr);

  // The pointer within the screen's outline, which is its whole rectangle unless changed.
  // `MouseMoveHook` true: no test of the outline for this movement.
  virtual bool MouseMoveHook(const SPoint& /*point*/) { return false; }
  virtual void OutlineHover(const SPoint& /*point*/, bool /*inside*/) {}
  // True when the press is dealt with. `wantRelease` asks for the release hook.
  virtual bool OutlinePressHook(const SPoint& point, bool& wantRelease);
  virtual void OutlineReleaseHook(const SPoint& /*point*/) {}

  bool Activate(bool active) override;
  void Update() override;
  void Draw(SDrawObj& dest, const SRect& area) override;
  void MouseDown(const SPoint& point) override;
  void MouseUp(const SPoint& point, bool inside) override;
  void DoubleClick(const SPoint& point) override;
  void MouseMove(const SPoint& point, bool inside) override;
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override;  // the standard look
  bool CanDoCommand(uint16_t command, SMenuItem& item) override;   // prints the page
  bool DoCommand(uint16_t command) override;

  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  bool KeyUp(uint8_t code) override;

 protected:
  SPolygon outline_;

 private:
  bool LoadPool();
  void CreatePort(const SSize* size, bool useBackground);
  bool HasOutline() const { return outline_.GetPoints().size() > 1; }
  bool ChangeFocus(SSob* object);
  void SetHover(SSobButton* button, const SPoint* point);
  SSobButton* ButtonAt(const SPoint& point) const;
  bool PressShortcut(uint8_t code, const KeyEvent& event);
  bool MoveFocusByTab(const KeyEvent& event);

  std::vector<SString> extraPools_;
  std::unique_ptr<SScreenPort> port_;
  std::unique_ptr<SSobContainer> container_;
  std::unique_ptr<SSobScreenCtrlFactory> controlFactory_;
  SSobButton* hover_ = nullptr;    // under the pointer
  SSobButton* pressed_ = nullptr;  // held down by its shortcut key
  SSob* focus_ = nullptr;
  SWeakRef<SSound> screenSound_;
  bool screenSoundPending_ = false;
  bool screenSoundLoop_ = true;
  bool hookedPress_ = false;
};
