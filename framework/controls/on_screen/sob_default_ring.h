// The rings around a window's default button. They stand directly below their button, and the
// pointer never finds them.
#pragma once

#include <memory>

#include "framework/controls/behaviour/ctrl_default_ring.h"
#include "framework/controls/on_screen/sob_ctrl.h"
#include "framework/controls/standard/draw_frame.h"

// Draws nothing; for screens that show no ring.
class SSobCtrlEmptyDefaultRing : public SSobCtrl<ICtrlDefaultRing> {
 public:
  bool HitTest(const SPoint&) const override { return false; }
  void ContainerChanged() override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect&, SScreenPort&) override {}

 private:
  void PlaceBelowButton();
};

// Drawn by a frame painter, whose width it stands out from the button.
class SSobCtrlDefaultRing : public SSobCtrlEmptyDefaultRing {
 public:
  explicit SSobCtrlDefaultRing(std::shared_ptr<IDrawFrame> frame = nullptr,
                               int frameState = IDrawFrame::kNormal)
      : frame_(std::move(frame)), frameState_(frameState) {}

  void SetFrame(std::shared_ptr<IDrawFrame> frame);
  void SetFrameState(int state);
  int32_t GetFrameWidth() const { return frame_ ? frame_->GetWidth() : 0; }

  void PlaceAround(const SRect& buttonBounds) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  std::shared_ptr<IDrawFrame> frame_;
  int frameState_;
};

// The standard look: a line, black while the button is enabled.
class SSobStdDefaultRing : public SSobCtrlDefaultRing {
 public:
  SSobStdDefaultRing();
  void Draw(const SRect& area, SScreenPort& port) override;
};
