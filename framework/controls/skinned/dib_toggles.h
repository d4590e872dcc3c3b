// Radio button and check box that are drawn from the pictures of a media pool: frames of one
// animation that have the look's name as their label.
#pragma once

#include <array>

#include "framework/controls/on_screen/sob_buttons.h"

class SAnimation;
class SDib;

// A picture and where it lies, seen from the toggle's origin. It stays with its pool.
struct SSkinPicture {
  SDib* dib = nullptr;
  SPoint offset;
  bool operator==(const SSkinPicture&) const = default;

  SRect GetRect(const SPoint& origin) const;  // loads the picture for its size
  void Draw(const SPoint& origin, const SRect& clip, SScreenPort& port) const;
};

class SSobDibRadioBtn : public SSobCtrlRadioBtn {
 public:
  enum Look { kUp, kDown, kDisabled, kFocusOn, kClickDown, kLookCount };

  // Takes the frames that there are: UP, DOWN, DISABLED, FOCUS_ON, CLICK_DOWN.
  void SetAnimation(SAnimation* animation);
  void SetPicture(Look look, const SSkinPicture& picture);

  void MoveTo(const SPoint& topLeft) override;
  bool HitTest(const SPoint& point) const override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  SRect GetHintAnchor() const override { return hitRect_; }

 private:
  bool HasGroupFocus() const;
  SSkinPicture ChoosePicture() const;
  void Layout();

  SPoint origin_;
  std::array<SSkinPicture, kLookCount> pictures_;
  SSkinPicture current_;
  SRect hitRect_;
};

class SSobDibCheckBox : public SSobCtrlCheckBox {
 public:
  // Off, on and mixed, each also for the focused and the disabled box; then a mark that is drawn
  // in addition while the box has the focus.
  enum Look {
    kUp,
    kDown,
    kIndeterminate,
    kUpFocus,
    kDownFocus,
    kIndeterminateFocus,
    kUpDisabled,
    kDownDisabled,
    kIndeterminateDisabled,
    kFocusMark,
    kLookCount
  };

  // UP, DOWN, INDETERMINATE; the same with _FOCUS and _DISABLED; SEPERATEFOCUSINDICATOR.
  void SetAnimation(SAnimation* animation);
  void SetPicture(Look look, const SSkinPicture& picture);
  void SetUnderlineOnFocus(bool on);

  void MoveTo(const SPoint& topLeft) override;
  bool HitTest(const SPoint& point) const override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  SRect GetHintAnchor() const override { return hitRect_; }

 private:
  SSkinPicture ChoosePicture() const;
  void Layout();

  SPoint origin_;
  std::array<SSkinPicture, kLookCount> pictures_;
  SSkinPicture current_;
  SRect hitRect_;
  bool underline_ = true;
};
