// Push buttons that are drawn from the pictures of a media pool.
#pragma once

#include <array>
#include <cstdint>

#include "framework/controls/on_screen/sob_buttons.h"
#include "framework/media/objects/animation_player.h"

class SDib;

// How a button can look. Which one it is follows from its state.
enum class SButtonLook { kUp, kDown, kDisabled, kCursorOver, kFocus, kFocusDown };
inline constexpr int kButtonLooks = 6;

// What both kinds have in common: the choice of look and sound for each change, and the mark of the
// focus for buttons whose art has none.
class SSobSkinnedButton : public SSobCtrlButton {
 public:
  // A line below the button while it has the focus. Neither kind draws it of its own accord.
  void DrawFocus(SScreenPort& port);
  void SetUnderlineOnFocus(bool on) { underline_ = on; }

 protected:
  // What is heard when the state changes goes through here.
  virtual void PlayStateSound(SSound& sound);

  SButtonLook ChooseLook() const;
  SSound* ChooseSound(CtrlUpdate code) const;
  SRect GetHintAnchor() const override { return frameRect_; }

  SPoint origin_;
  SRect frameRect_;  // of the raised button; what the pointer finds unless a picture says otherwise
  bool underline_ = true;
};

// One picture for each look: the frames with the labels UP, DOWN, DISABLED, CURSOROVER, FOCUS and
// FOCUS_DOWN of one animation. Missing ones are replaced by the next best, but without DOWN a
// pressed button disappears. Transparent pixels don't belong to the button.
class SSobDibButton : public SSobSkinnedButton {
 public:
  SSobDibButton() { frames_.fill(-1); }

  void SetAnimation(SAnimation* animation);  // stays with its pool
  // The whole rectangle then belongs to the button, transparent pixels too.
  void SetRectangleHit(bool on) { rectangleHit_ = on; }

  void MoveTo(const SPoint& topLeft) override;
  bool HitTest(const SPoint& point) const override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  void ShowFrame(int frame);

  SAnimation* animation_ = nullptr;
  std::array<int, kButtonLooks> frames_;  // by look; -1: none
  SDib* picture_ = nullptr;
  SPoint picturePlace_;
  bool rectangleHit_ = false;
};

// A whole animation for each look.
class SSobAnimButton : public SSobSkinnedButton {
 public:
  SSobAnimButton() { SetFlags(kTimed); }

  // All stay with their pool; null is none. Missing ones are replaced by the next best.
  void SetUpAnimation(SAnimation* animation);
  void SetDownAnimation(SAnimation* animation);
  void SetCursorOverAnimation(SAnimation* animation) { Set(SButtonLook::kCursorOver, animation); }
  void SetDisabledAnimation(SAnimation* animation) { Set(SButtonLook::kDisabled, animation); }
  void SetFocusAnimation(SAnimation* animation) { Set(SButtonLook::kFocus, animation); }
  void SetFocusDownAnimation(SAnimation* animation) { Set(SButtonLook::kFocusDown, animation); }

  int32_t GetWidth() override;  // of its widest picture
  void MoveTo(const SPoint& topLeft) override;
  bool HitTest(const SPoint& point) const override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect& area, SScreenPort& port) override;
  uint32_t LimitTimeStep(uint32_t ms) override;
  void Tick(uint32_t ms) override;

 protected:
  SAnimation* Get(SButtonLook look) const { return animations_[static_cast<int>(look)]; }
  void Play(SAnimation* animation);

 private:
  void Set(SButtonLook look, SAnimation* animation);
  SAnimation* Find(SButtonLook look) const;
  void ResetFrameRect();
  void SizeToFrame();

  std::array<SAnimation*, kButtonLooks> animations_{};
  SAnimation* current_ = nullptr;
  SAnimationPlayer player_;
};
