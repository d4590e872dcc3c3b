// Painters of borders. One look of frame can so be shared by boxes, rings and screens, and be
// exchanged without changing them.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/color.h"
#include "framework/foundation/rect.h"
#include "framework/media/objects/sob.h"

class SDrawObj;

class IDrawFrame {
 public:
  // Which sides are lit. Other values are normal, too.
  enum State { kNormal = 1, kSidesSwapped = 2, kTopSwapped = 3, kPressed = 4 };

  virtual ~IDrawFrame() = default;
  virtual int32_t GetWidth() const = 0;  // how far it reaches into the rectangle
  virtual void Draw(const SRect& rect, int state, SDrawObj& port) const = 0;
};

// A line of one pixel.
class SDrawFrameButtonOutline : public IDrawFrame {
 public:
  explicit SDrawFrameButtonOutline(bool black) : black_(black) {}
  int32_t GetWidth() const override { return 1; }
  void Draw(const SRect& rect, int state, SDrawObj& port) const override;

 private:
  bool black_;  // else dark grey
};

// Lightens and darkens what is there, most at the outside when raised.
class SDrawFrameBevel : public IDrawFrame {
 public:
  SDrawFrameBevel(int32_t width, bool raised) : width_(width), raised_(raised) {}
  void SetWidth(int32_t width) { width_ = width; }
  void SetRaised(bool raised) { raised_ = raised; }
  int32_t GetWidth() const override { return width_; }
  void Draw(const SRect& rect, int state, SDrawObj& port) const override;

 private:
  int32_t width_;
  bool raised_;
};

// From the outside in: a black border, a bevel, a band of colour, a bevel lit the other way, a
// black border.
class SDrawFrame3D : public IDrawFrame {
 public:
  void SetWidths(int32_t band, int32_t bevel, int32_t border);
  void SetColors(SColor band, SColor dark, SColor light);
  int32_t GetWidth() const override { return band_ + 2 * (bevel_ + border_); }
  void Draw(const SRect& rect, int state, SDrawObj& port) const override;

 private:
  int32_t band_ = 1;
  int32_t bevel_ = 1;
  int32_t border_ = 1;
  SColor darkColor_ = 0x666666;
  SColor bandColor_ = 0xBBBBBB;
  SColor lightColor_ = 0xEEEEEE;
};

// A border as a screen object.
class SFrameSob : public SSob {
 public:
  explicit SFrameSob(std::shared_ptr<IDrawFrame> frame = nullptr, int state = IDrawFrame::kNormal)
      : frame_(std::move(frame)), state_(state) {}

  void SetBounds(const SRect& bounds) { Change(bounds_, bounds); }
  void SetFrame(std::shared_ptr<IDrawFrame> frame);
  void SetState(int state);
  int32_t GetFrameWidth() const { return frame_ ? frame_->GetWidth() : 0; }
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  std::shared_ptr<IDrawFrame> frame_;
  int state_;
};
