#include "app/journal/picture_frame.h"

#include <algorithm>

#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/palette.h"

namespace {

enum Side : uint8_t { kTop = 1, kRight = 2, kBottom = 4, kLeft = 8 };

// The edges that go with each handle.
constexpr uint8_t kSides[SPictureFrame::kHandles] = {
    kTop | kLeft, kTop | kRight, kBottom | kRight, kBottom | kLeft, kTop, kRight, kBottom, kLeft};

}  // namespace

SRect SPictureFrame::GetHandle(int handle) const {
  const uint8_t sides = kSides[handle];
  const auto place = [](int32_t low, int32_t high, bool atLow, bool atHigh) {
    if (atLow) return low - kHandleSize;
    return atHigh ? high : (low + high - kHandleSize) / 2;
  };
  const SPoint corner{place(picture_.left, picture_.right, sides & kLeft, sides & kRight),
                      place(picture_.top, picture_.bottom, sides & kTop, sides & kBottom)};
  return {corner, SSize{kHandleSize, kHandleSize}};
}

int SPictureFrame::HandleAt(const SPoint& point) const {
  for (int i = 0; i < kHandles; ++i)
    if (GetHandle(i).Contains(point)) return i;
  return kNoHandle;
}

bool SPictureFrame::Resize(int handle, const SPoint& corner) {
  const uint8_t sides = kSides[handle];
  SRect sized = picture_;
  if (sides & kTop) sized.top = corner.y + kHandleSize;
  if (sides & kLeft) sized.left = corner.x + kHandleSize;
  if (sides & kBottom) sized.bottom = corner.y;
  if (sides & kRight) sized.right = corner.x;
  if (sized.GetWidth() <= kLeastSize || sized.GetHeight() <= kLeastSize) return false;
  picture_ = sized;
  return true;
}

void SPictureFrame::MoveTo(const SPoint& corner, int32_t width) {
  picture_ = SRect(corner, picture_.GetSize());
  if (picture_.right > width) picture_.Offset(width - picture_.right, 0);
  picture_.Offset(std::max(-picture_.left, 0), std::max(-picture_.top, 0));
}

void SPictureFrame::LimitTo(int32_t width) {
  picture_.left = std::max(picture_.left, 0);
  picture_.top = std::max(picture_.top, 0);
  picture_.right = std::min(picture_.right, width);
}

void SPictureFrame::Draw(SDrawObj& port, const SPoint& origin, bool tracking) const {
  const SRect outline = GetOutline().Offset(origin.x, origin.y);
  if (tracking) {
    port.SetPen(1, kBlack);
    port.FrameRect(outline);
  } else {
    port.DrawFocusFrame(outline);
  }
  for (int i = 0; i < kHandles; ++i) {
    const SRect handle = GetHandle(i).Offset(origin.x, origin.y);
    tracking ? port.InvertRect(handle) : port.FillRect(handle, kBlack);
  }
}
