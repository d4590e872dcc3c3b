// The scroll bar in the standard look: arrows at both ends and a square thumb.
#pragma once

#include "framework/controls/on_screen/sob_scroll_bar.h"
#include "framework/foundation/color.h"

class SSobStdScrollBar : public SSobCtrlScrollBar {
 public:
  int PartAt(const SPoint& point) const override;
  int32_t ValueAtPoint(const SPoint& point) const override;
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  void LayoutParts() override;
  int32_t GetThumbStart() const { return thumb_; }
  bool IsPartDown(int part) const;

 private:
  struct Brush;  // draws as if the bar stood upright

  int32_t Start() const { return IsVertical() ? GetBounds().top : GetBounds().left; }
  int32_t End() const { return IsVertical() ? GetBounds().bottom : GetBounds().right; }
  int32_t Along(const SPoint& point) const;

  void DrawTrack(const Brush& brush, SColor frame) const;
  void DrawThumb(const Brush& brush, SColor frame) const;
  void DrawArrow(const Brush& brush, const SRect& rect, int part) const;

  int32_t thumb_ = 0;  // where it begins, along the bar
};
