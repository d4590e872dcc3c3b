#include "framework/controls/behaviour/ctrl_simple.h"

#include <algorithm>

#include "framework/foundation/data_stream.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/windows/cursor.h"

// --- Progress

void ICtrlProgress::Store(int32_t min, int32_t max, int32_t value) {
  if (min_ == min && max_ == max && value_ == value) return;
  min_ = min;
  max_ = max;
  value_ = value;
  Update(CtrlUpdate::kContent);
}

void ICtrlProgress::SetAll(int32_t min, int32_t max, int32_t value) {
  Store(min, max, std::max(std::min(value, max), min));
}

void ICtrlProgress::SetValue(int32_t value) { SetAll(min_, max_, value); }
void ICtrlProgress::SetMinValue(int32_t min) { Store(min, max_, std::max(value_, min)); }
void ICtrlProgress::SetMaxValue(int32_t max) { Store(min_, max, std::min(value_, max)); }

// --- Divider

void ICtrlDivider::DrawLine(SDrawObj& port, const SRect& rect) {
  constexpr int kDark = 15;
  constexpr int kPale = 5;
  if (rect.GetWidth() > rect.GetHeight()) {
    port.ShadeRect({rect.left, rect.top, rect.right - 1, rect.top + 1}, kDark);
    port.ShadeRect({rect.left, rect.top + 1, rect.right - 1, rect.top + 2}, kPale);
  } else {
    port.ShadeRect({rect.left, rect.top, rect.left + 1, rect.bottom - 1}, kDark);
    port.ShadeRect({rect.left + 1, rect.top, rect.left + 2, rect.bottom - 1}, kPale);
  }
}

// --- Picture

ICtrlPicture::ICtrlPicture() = default;
ICtrlPicture::~ICtrlPicture() = default;

void ICtrlPicture::SetPicture(SDib* picture) {
  owned_.reset();
  picture_ = picture;
  Update(CtrlUpdate::kContent);
}

void ICtrlPicture::SetPicture(std::unique_ptr<SDib> picture) {
  owned_ = std::move(picture);
  picture_ = owned_.get();
  Update(CtrlUpdate::kContent);
}

void ICtrlPicture::SetAlignment(HAlign h, VAlign v) {
  if (alignH_ == h && alignV_ == v) return;
  alignH_ = h;
  alignV_ = v;
  Update(CtrlUpdate::kLabel);
}

void ICtrlPicture::DrawPicture(SDrawObj& port, const SRect& rect, const SRect& clip) {
  if (!picture_) return;
  const SPoint corner{rect.left + RoomBefore(alignH_, rect.GetWidth() - picture_->GetWidth()),
                      rect.top + RoomBefore(alignV_, rect.GetHeight() - picture_->GetHeight())};
  SRect seen = rect;
  picture_->DrawClipped(port, corner, seen.Intersect(clip));
}

bool ICtrlPicture::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  stream.WriteEnum(alignH_);
  return stream.WriteEnum(alignV_);
}

bool ICtrlPicture::ReadLayout(SDataStream& stream) {
  IControl::ReadLayout(stream);
  stream.ReadEnum(&alignH_);
  stream.ReadEnum(&alignV_);
  return !stream.HasError();
}

// --- Tracking area

void ICtrlTrack::SetTarget(void* target) {
  if (std::exchange(target_, target) != target) TargetChanged();
}

void ICtrlTrack::MouseDown(const SPoint& point, bool doubleClick) {
  IControl::MouseDown(point, doubleClick);
  TakeFocus();
  wasDoubleClick_ = doubleClick;
}

void ICtrlTrack::MouseUp() {
  IControl::MouseUp();
  if (wasDoubleClick_) PostNotify(kNotifyDoubleClick);
}

void ICtrlTrack::TrackMouse(const SPoint& point) {
  if (!IsPressed()) ShowSizingCursor(PartAt(point));
}
