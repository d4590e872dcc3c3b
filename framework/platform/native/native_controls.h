// The simple controls of the plain look.
#pragma once

#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/controls/behaviour/ctrl_default_ring.h"
#include "framework/controls/behaviour/ctrl_group.h"
#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/controls/behaviour/ctrl_simple.h"
#include "framework/controls/behaviour/ctrl_static_text.h"
#include "framework/platform/events/idler.h"
#include "framework/platform/native/native_ctrl.h"

class SNativeButton : public SNativeCtrl<ICtrlButton> {
 public:
  void Draw(SDrawObj& port, const SRect& rect) override;
};

class SNativeStaticText : public SNativeCtrl<ICtrlStaticText> {
 public:
  void SetTextColour(bool own, SColor color);  // black unless it has one of its own
  void Draw(SDrawObj& port, const SRect& rect) override;

 private:
  bool hasOwnColor_ = false;
  SColor color_ = 0xFFFFFF;
};

class SNativeDivider : public SNativeCtrl<ICtrlDivider> {
 public:
  void Draw(SDrawObj& port, const SRect& rect) override;
};

// Shows nothing by itself: the button that it stands around has a colour of its own, and is drawn
// anew when the ring comes or goes.
class SNativeDefaultRing : public SNativeCtrl<ICtrlDefaultRing> {
 public:
  void PlaceAround(const SRect& buttonBounds) override;
  void Draw(SDrawObj&, const SRect&) override {}
};

class SNativePanel : public SNativeCtrl<ICtrlPanel> {
 public:
  uint32_t GetFaceColor() const override;
  uint32_t GetLightColor() const override;
  uint32_t GetShadowColor() const override;
  void Draw(SDrawObj& port, const SRect& rect) override;
};

// Fills from the left with the value. Without a range (maximum not above minimum) stripes move
// through it, for work of unknown length.
class SNativeProgressBar : public SNativeCtrl<ICtrlProgress>, public SIdler {
 public:
  void Draw(SDrawObj& port, const SRect& rect) override;
  void Update(CtrlUpdate code) override;
  void Idle() override;

 private:
  void DrawStripes(SDrawObj& port, const SRect& inner) const;
  void ShowNow();

  bool indeterminate_ = false;
  int32_t phase_ = 0;  // of the stripes
};

class SNativeScrollBar : public SNativeCtrl<ICtrlScrollBar>, public SIdler {
 public:
  void Draw(SDrawObj& port, const SRect& rect) override;
  int PartAt(const SPoint& point) const override;
  // The way between the arrows stands for the whole range, whatever the thumb's length. A bar
  // without such a way is at its minimum.
  int32_t ValueAtPoint(const SPoint& point) const override;
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void Idle() override;  // repeats the step while the press lasts

 private:
  // Along the bar, from its beginning: its length, that of each arrow, and the thumb.
  struct Lengths {
    int32_t bar, arrow, thumbStart, thumb;
  };
  Lengths Measure() const;
  SRect PartRect(int32_t start, int32_t length) const;
  bool IsVertical() const { return GetBounds().GetHeight() >= GetBounds().GetWidth(); }
};
