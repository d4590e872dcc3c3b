// Scroll bar and default ring that are drawn from the pictures of a media pool.
#pragma once

#include <array>

#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/on_screen/sob_scroll_bar.h"

class SAnimation;
class SDib;

// A scroll bar drawn from an animation, whose parts are frames with labels: BACKGROUND; UPBTN_ and
// DNBTN_ (the arrows at the lower and at the higher end of the range) with UP, DN and DIS; THUMB_UP
// and THUMB_DN. The art also says where the thumb moves: from the place of its frame to the place
// of the frame behind it.
class SSobDibScrollBar : public SSobCtrlScrollBar {
 public:
  SSobDibScrollBar() { frames_.fill(-1); }

  void SetAnimation(SAnimation* animation);  // stays with its pool
  void MoveTo(const SPoint& topLeft) override;

  int PartAt(const SPoint& point) const override;
  int32_t ValueAtPoint(const SPoint& point) const override;
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  void LayoutParts() override;

 private:
  enum PartFrame {
    kBackground,
    kBackUp,
    kBackDown,
    kBackDisabled,
    kForwardUp,
    kForwardDown,
    kForwardDisabled,
    kThumbUp,
    kThumbDown,
    kFrameCount
  };

  int32_t Along(const SPoint& point) const { return IsVertical() ? point.y : point.x; }
  int GetThumbFrame() const;  // -1: there is none
  SRect GetArrowRect(PartFrame first) const;
  void DrawPart(int part, const SRect& area, SScreenPort& port) const;
  bool IsPartDown(int part) const { return IsPressed() && GetHilitedPart() == part; }

  SAnimation* animation_ = nullptr;
  SPoint origin_;
  std::array<int, kFrameCount> frames_;
  int32_t thumbPosition_ = 0;  // along the bar
  int32_t thumbLength_ = 0;
};

// The first picture of an animation, placed by the frame's offset from the button's corner.
class SSobDibDefaultRing : public SSobCtrlEmptyDefaultRing {
 public:
  void SetAnimation(SAnimation* animation);  // stays with its pool
  void PlaceAround(const SRect& buttonBounds) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SDib* picture_ = nullptr;
  SPoint offset_;
};
