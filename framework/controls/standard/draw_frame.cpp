#include "framework/controls/standard/draw_frame.h"

#include <array>
#include <span>

#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr SColor kDisabledOutline = 0x444444;

enum Edge { kTop, kLeft, kBottom, kRight };

// The first colour or level is for the lit edges, the second for those in the shade.
class Lighting {
 public:
  explicit Lighting(int state)
      : sides_(state == IDrawFrame::kSidesSwapped || state == IDrawFrame::kPressed),
        ends_(state == IDrawFrame::kTopSwapped || state == IDrawFrame::kPressed) {}

  void Turn() {
    sides_ = !sides_;
    ends_ = !ends_;
  }

  int Of(Edge edge) const {
    const bool isFar = edge == kBottom || edge == kRight;
    const bool swapped = edge == kTop || edge == kBottom ? ends_ : sides_;
    return isFar != swapped;
  }

 private:
  bool sides_;
  bool ends_;
};

// One row or column of an edge, `i` pixels from the outside, with both its corners.
SRect EdgeLine(const SRect& rect, Edge edge, int32_t i) {
  const SRect inner = SRect(rect).Inset(i, i);
  switch (edge) {
    case kTop:
      return {inner.left, inner.top, inner.right, inner.top + 1};
    case kLeft:
      return {inner.left, inner.top, inner.left + 1, inner.bottom};
    case kBottom:
      return {inner.left, inner.bottom - 1, inner.right, inner.bottom};
    default:
      return {inner.right - 1, inner.top, inner.right, inner.bottom};
  }
}

// Edges that meet in a corner both count there, so their order can be seen.
std::array<Edge, 4> ShadingOrder(int state) {
  switch (state) {
    case IDrawFrame::kSidesSwapped:
      return {kBottom, kLeft, kTop, kRight};
    case IDrawFrame::kTopSwapped:
      return {kTop, kRight, kBottom, kLeft};
    case IDrawFrame::kPressed:
      return {kLeft, kTop, kRight, kBottom};
    default:
      return {kRight, kBottom, kLeft, kTop};
  }
}

std::array<Edge, 4> BevelOrder(int state) {
  switch (state) {
    case IDrawFrame::kSidesSwapped:
      return {kTop, kRight, kLeft, kBottom};
    case IDrawFrame::kTopSwapped:
      return {kLeft, kBottom, kRight, kTop};
    case IDrawFrame::kPressed:
      return {kRight, kBottom, kTop, kLeft};
    default:
      return {kTop, kLeft, kRight, kBottom};
  }
}

// A closed outline that leaves the rectangle smaller by its width.
void DrawBand(SDrawObj& port, SRect& rect, int32_t width, SColor color) {
  if (width < 1) return;
  port.SetPen(width, color);
  port.FrameRect(rect);
  rect.Inset(width, width);
}

void DrawBevel(SDrawObj& port, SRect& rect, int32_t width, const Lighting& lighting,
               std::span<const SColor, 2> colors, int state) {
  for (const Edge edge : BevelOrder(state)) {
    for (int32_t i = 0; i < width; ++i) {
      SRect line = EdgeLine(rect, edge, i);
      // Each line leaves its end to the next one, except where none follows.
      if (edge == kTop) --line.right;
      if (edge == kLeft || edge == kRight) --line.bottom;
      port.FillRect(line, colors[lighting.Of(edge)]);
    }
  }
  rect.Inset(width, width);
}

}  // namespace

void SDrawFrameButtonOutline::Draw(const SRect& rect, int, SDrawObj& port) const {
  SDrawState drawing(port);
  port.SetPen(1, black_ ? kBlack : kDisabledOutline);
  port.FrameRect(rect);
}

void SDrawFrameBevel::Draw(const SRect& rect, int state, SDrawObj& port) const {
  if (width_ < 1) return;
  const int step = 10 / width_;
  Lighting lighting(state);
  int levels[2] = {0, 20};
  int steps[2] = {step, -step};
  if (!raised_) {
    lighting.Turn();
    levels[0] = 10 - step;
    levels[1] = 10 + step;
    std::swap(steps[0], steps[1]);
  }
  SDrawState drawing(port);
  for (const Edge edge : ShadingOrder(state)) {
    const int side = lighting.Of(edge);
    for (int32_t i = 0; i < width_; ++i)
      port.ShadeRect(EdgeLine(rect, edge, i), levels[side] + i * steps[side]);
  }
}

void SDrawFrame3D::SetWidths(int32_t band, int32_t bevel, int32_t border) {
  band_ = band;
  bevel_ = bevel;
  border_ = border;
}

void SDrawFrame3D::SetColors(SColor band, SColor dark, SColor light) {
  bandColor_ = band;
  darkColor_ = dark;
  lightColor_ = light;
}

void SDrawFrame3D::Draw(const SRect& bounds, int state, SDrawObj& port) const {
  const SColor colors[] = {lightColor_, darkColor_};
  Lighting lighting(state);
  SRect rect = bounds;
  SDrawState drawing(port);
  DrawBand(port, rect, border_, kBlack);
  DrawBevel(port, rect, bevel_, lighting, colors, state);
  DrawBand(port, rect, band_, bandColor_);
  lighting.Turn();
  DrawBevel(port, rect, bevel_, lighting, colors, state);
  DrawBand(port, rect, border_, kBlack);
}

void SFrameSob::SetFrame(std::shared_ptr<IDrawFrame> frame) {
  if (frame_ != frame) Change(frame_, std::move(frame));
}

void SFrameSob::SetState(int state) {
  if (state_ != state) Change(state_, state);
}

void SFrameSob::Draw(const SRect&, SScreenPort& port) {
  if (frame_) frame_->Draw(bounds_, state_, port);
}
