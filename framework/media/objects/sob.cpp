#include "framework/media/objects/sob.h"

#include "framework/media/objects/sob_container.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_interface.h"

SSob::SSob() = default;

SSob::~SSob() { SetContainer(nullptr); }

void SSob::SetContainer(SSobContainer* container) {
  if (container_) container_->Remove(this);
  if (container) container->Add(this);
}

SSobScreen* SSob::GetScreen() const { return container_ ? &container_->GetScreen() : nullptr; }

void SSob::SetLayer(int layer) {
  if (container_) {
    container_->ChangeLayer(this, layer);
  } else {
    layer_ = layer;
  }
}

void SSob::Show(bool visible) {
  if (visible == visible_) return;
  BeginChange();
  visible_ = visible;
  EndBracket(true);
  if (!visible && container_) container_->GetScreen().ForgetObject(this);
  VisibilityChanged(visible);
}

void SSob::SetFlags(uint16_t flags) {
  flags_ = flags;
  SSobScreen* screen = GetScreen();
  if (!screen) return;
  const bool focusable = flags & kFocusable;
  SSob* focus = screen->GetFocusObject();
  if (focus == this ? !focusable : !focus && focusable) screen->FocusNext();
}

void SSob::BeginChange() {
  if (changeCount_++ == 0) savedBounds_ = bounds_;
}

void SSob::EndChange() { EndBracket(false); }

void SSob::EndBracket(bool evenIfHidden) {
  if (changeCount_ == 0 || --changeCount_ > 0) return;
  if (!container_ || !(visible_ || evenIfHidden)) return;
  if (bounds_ == savedBounds_) {
    container_->InvalidateRect(bounds_);
  } else {
    container_->InvalidateMove(savedBounds_, bounds_);
  }
}

void SSob::EndChangeAndDraw() {
  if (changeCount_ == 0 || --changeCount_ > 0) return;
  if (container_ && visible_) container_->RedrawObject(*this);
}

void SSob::Invalidate() {
  if (changeCount_ == 0 && container_ && visible_) container_->InvalidateRect(bounds_);
}

void SSob::StopSound() {
  if (!sound_) return;
  SoundStopSound(*sound_);
  sound_ = nullptr;
}

SPoint SSob::GetTopLeft() const { return bounds_.GetTopLeft(); }

void SSob::MoveTo(const SPoint& topLeft) { Change(bounds_, SRect(topLeft, bounds_.GetSize())); }

bool SSob::Contains(const SPoint& point) { return bounds_.Contains(point); }

void SSob::PlaySound(SSound* sound, bool loop) {
  if (!container_) return;
  sound_ = sound;
  container_->PlaySound(sound, loop);
}

bool SSob::GetPartRect(int, SRect&) { return false; }
bool SSob::KeyDown(uint8_t, const KeyEvent&, char) { return false; }
bool SSob::KeyRepeat(uint8_t, const KeyEvent&, char, int) { return false; }

bool SSobButton::SetPressed(bool on) {
  pressed_ = on;
  return true;
}

void SSobButton::SetShortcut(uint8_t keyCode, uint16_t modifiers) {
  shortcutKey_ = keyCode;
  shortcutModifiers_ = modifiers;
}
