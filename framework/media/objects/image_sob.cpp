#include "framework/media/objects/image_sob.h"

#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/draw_obj.h"

void SFillImage::Draw(SDrawObj& port, const SRect& clip, const SRect& bounds) {
  const SDrawState state(port);
  port.FillRect(SRect(bounds).Intersect(clip), color_);
}

void SDibImage::Draw(SDrawObj& port, const SRect& clip, const SRect& bounds) {
  const SRect visible = SRect(bounds).Intersect(clip);
  const int32_t width = picture_ ? picture_->GetWidth() : 0;
  const int32_t height = picture_ ? picture_->GetHeight() : 0;
  if (visible.IsEmpty() || width <= 0 || height <= 0) return;
  const SDrawState state(port);
  const int32_t left = visible.left - (visible.left - bounds.left) % width;
  const int32_t top = visible.top - (visible.top - bounds.top) % height;
  for (int32_t y = top; y < visible.bottom; y += height) {
    for (int32_t x = left; x < visible.right; x += width) {
      picture_->DrawClipped(port, {x, y}, visible);
    }
  }
}

SSize SCenteredDibImage::GetSize() const {
  return picture_ ? picture_->GetRect().GetSize() : SImage::GetSize();
}

void SCenteredDibImage::Draw(SDrawObj& port, const SRect& clip, const SRect& bounds) {
  const SSize size = GetSize();
  if (!picture_ || bounds.GetWidth() >= size.cx || bounds.GetHeight() >= size.cy) {
    return SDibImage::Draw(port, clip, bounds);
  }
  const SDrawState state(port);
  const SPoint topLeft{bounds.left - (size.cx - bounds.GetWidth()) / 2,
                       bounds.top - (size.cy - bounds.GetHeight()) / 2};
  picture_->DrawClipped(port, topLeft, SRect(bounds).Intersect(clip));
}

std::shared_ptr<SDib> BorrowPicture(SDib* picture) {
  return std::shared_ptr<SDib>(picture, [](SDib*) {});
}

void SImageSob::SetImage(SImageRef image) {
  if (image != image_) Change(image_, std::move(image));
}

SSize SImageSob::GetImageSize() const {
  return image_ ? image_->GetSize() : SSize{SImage::kNoSize, SImage::kNoSize};
}

void SImageSob::Draw(const SRect& area, SScreenPort& port) {
  if (image_) image_->Draw(port, area, bounds_);
}
