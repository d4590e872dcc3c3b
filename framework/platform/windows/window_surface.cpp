#include "framework/platform/windows/window_surface.h"

#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/drawing/plain_look.h"
#include "host/desktop/desktop.h"

namespace {

constexpr int kEdge = 3;
constexpr int kCaptionHeight = 26;
constexpr int kCloseBoxSize = 18;
constexpr int kCornerSize = 12;

bool HasCloseBox(FrameStyle style) { return style == kFrameSizable || style == kFrameClosable; }
bool HasCaption(FrameStyle style) { return HasCloseBox(style) || style == kFrameCaption; }

}  // namespace

SRect SWindowSurface::GetInsets(FrameStyle frameStyle) {
  if (HasCaption(frameStyle)) return {-kEdge, -kEdge - kCaptionHeight, kEdge, kEdge};
  if (frameStyle == kFrameDialog) return {-kEdge, -kEdge, kEdge, kEdge};
  return {};
}

SWindowSurface::SWindowSurface(FrameStyle frameStyle, const SRect& client)
    : frameStyle_(frameStyle),
      frame_(
          GetInsets(frameStyle) == SRect()
              ? nullptr
              : std::make_unique<host::Layer>(host::Desktop::Current().GetScreen(), host::Rect())),
      client_(host::Desktop::Current().GetScreen(), ToHost(client)) {
  Place(client);
}

SRect SWindowSurface::GetClient() const { return FromHost(client_.Where()); }

SRect SWindowSurface::GetFrame() const { return frame_ ? FromHost(frame_->Where()) : GetClient(); }

void SWindowSurface::Place(const SRect& client) {
  if (frame_) {
    const SRect insets = GetInsets(frameStyle_);
    frame_->Place(ToHost({client.left + insets.left, client.top + insets.top,
                          client.right + insets.right, client.bottom + insets.bottom}));
    framePort_.SetLayer(frame_.get());
  }
  client_.Place(ToHost(client));
}

void SWindowSurface::Show(bool shown, bool withFrame) {
  if (frame_) frame_->Show(shown && withFrame);
  client_.Show(shown);
}

void SWindowSurface::Raise() {
  if (frame_) frame_->Raise();
  client_.Raise();
}

void SWindowSurface::PutBelow(SWindowSurface& other) {
  client_.PutBelow(other.frame_ ? *other.frame_ : other.client_);
  if (frame_) frame_->PutBelow(client_);
}

SRect SWindowSurface::GetCloseBox() const {
  if (!HasCloseBox(frameStyle_)) return {};
  const SRect frame = GetFrame();
  const int margin = (kCaptionHeight - kCloseBoxSize) / 2;
  return {{frame.right - kEdge - margin - kCloseBoxSize, frame.top + kEdge + margin},
          SSize{kCloseBoxSize, kCloseBoxSize}};
}

void SWindowSurface::DrawFrame(const SString& title, bool active) {
  if (!frame_) return;
  const SDrawState state(framePort_);
  const SRect frame = GetFrame();
  const SRect whole({0, 0}, frame.GetSize());
  framePort_.SetFillColor(plain_look::kPaper);
  framePort_.SetPen(1, plain_look::kBar);
  framePort_.DrawRect(whole);
  if (!HasCaption(frameStyle_)) return;

  const SColor color = active ? plain_look::kCaption : plain_look::kPaleText;
  SRect caption(1, 1, whole.right - 1, kEdge + kCaptionHeight);
  framePort_.FillRect(caption, color);
  SRect closeBox = GetCloseBox();
  if (!closeBox.IsEmpty()) {
    closeBox.Offset(-frame.left, -frame.top);
    framePort_.FillRoundRect(closeBox, 6, 6, active ? plain_look::kAccent : color);
    framePort_.SetPen(2, plain_look::kBarText);
    closeBox.Inset(5, 5);
    framePort_.DrawLine(closeBox.left, closeBox.top, closeBox.right, closeBox.bottom);
    framePort_.DrawLine(closeBox.right, closeBox.top, closeBox.left, closeBox.bottom);
    caption.right = closeBox.left - 8;
  }
  caption.left += 11;
  framePort_.SetTextColor(kWhite);
  SString text = title;
  framePort_.FitTextWithEllipsis(text, caption.GetWidth(), kEllipsisEnd);
  framePort_.DrawTextInRect(text.view(), caption, kTextVCenter | kTextSingleLine);
}

SWindowSurface::Part SWindowSurface::PartAt(const SPoint& point) const {
  if (!IsShown() || !GetFrame().Contains(point)) return Part::kOutside;
  if (GetClient().Contains(point)) return Part::kClient;
  if (GetCloseBox().Contains(point)) return Part::kCloseBox;
  const SRect frame = GetFrame();
  if (frameStyle_ == kFrameSizable && point.x >= frame.right - kCornerSize &&
      point.y >= frame.bottom - kCornerSize) {
    return Part::kSizeCorner;
  }
  if (HasCaption(frameStyle_) && point.y < frame.top + kEdge + kCaptionHeight) {
    return Part::kCaption;
  }
  return Part::kFrame;
}
