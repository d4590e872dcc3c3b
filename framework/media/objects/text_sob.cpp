#include "framework/media/objects/text_sob.h"

#include "framework/media/screens/screen_port.h"

namespace {

// Each number cuts that many effect offsets off a side of the rectangle.
struct Insets {
  int left, top, right, bottom;
};
SRect Apply(const SRect& rect, const Insets& insets, int32_t offset) {
  return {rect.left + insets.left * offset, rect.top + insets.top * offset,
          rect.right - insets.right * offset, rect.bottom - insets.bottom * offset};
}

struct EffectLayout {
  Insets text;
  int copies;
  Insets copy[4];
};
constexpr EffectLayout kEffects[] = {
    {{0, 0, 0, 0}, 0, {}},
    {{1, 1, 0, 0}, 1, {{0, 0, 1, 0}}},
    {{0, 1, 1, 0}, 1, {{1, 0, 0, 0}}},
    {{1, 0, 0, 0}, 1, {{0, 1, 1, 0}}},
    {{0, 0, 1, 0}, 1, {{1, 1, 0, 0}}},
    {{1, 1, 1, 1}, 4, {{0, 0, 2, 2}, {2, 0, 0, 2}, {2, 2, 0, 0}, {0, 2, 2, 0}}},
};

}  // namespace

template <typename Function>
void STextSob::ChangeAndMeasure(Function change) {
  BeginChange();
  change();
  Measure();
  EndChange();
}

void STextSob::Setup(const SPoint& anchor, const SString& text, uint16_t fontId, SColor color,
                     HAlign hAlign, VAlign vAlign) {
  BeginChange();
  text_ = text;
  fontId_ = fontId;
  color_ = color;
  hAlign_ = hAlign;
  vAlign_ = vAlign;
  singleLine_ = true;
  wordBreak_ = fixed_ = false;
  Measure();
  MoveTo(anchor);
  EndChange();
}

void STextSob::SetupStyled(const SRect& rect, const SString& text, uint16_t fontId, SColor color,
                           HAlign hAlign, VAlign vAlign) {
  ChangeAndMeasure([&] {
    text_ = text;
    fontId_ = fontId;
    color_ = color;
    hAlign_ = hAlign;
    vAlign_ = vAlign;
    singleLine_ = false;
    wordBreak_ = fixed_ = true;
    bounds_ = rect;
  });
}

void STextSob::SetText(const SString& text) {
  ChangeAndMeasure([&] { text_ = text; });
}

void STextSob::SetFontId(uint16_t fontId) {
  ChangeAndMeasure([&] { fontId_ = fontId; });
}

void STextSob::SetAlignment(HAlign hAlign) {
  if (hAlign == hAlign_) return;
  ChangeAndMeasure([&] { hAlign_ = hAlign; });
}

void STextSob::SetVAlign(VAlign vAlign) {
  if (vAlign == vAlign_) return;
  BeginChange();
  const SPoint anchor = GetTopLeft();
  vAlign_ = vAlign;
  Measure();
  MoveTo(anchor);
  EndChange();
}

void STextSob::SetEffect(Effect effect, int32_t offset, SColor color) {
  ChangeAndMeasure([&] {
    effect_ = effect;
    effectOffset_ = offset;
    effectColor_ = color;
  });
}

void STextSob::SetSingleLine(bool on) {
  ChangeAndMeasure([&] {
    singleLine_ = on;
    if (on) wordBreak_ = false;
  });
}

void STextSob::SetWordBreak(bool on) {
  if (singleLine_) return;
  ChangeAndMeasure([&] { wordBreak_ = on; });
}

void STextSob::SetBounds(const SRect& rect) {
  BeginChange();
  bounds_ = rect;
  fixed_ = true;
  EndChange();
}

void STextSob::SetSize(int32_t width, int32_t height) {
  BeginChange();
  const SPoint anchor = GetTopLeft();
  bounds_ = SRect(bounds_.GetTopLeft(), SSize{width, height});
  MoveTo(anchor);
  fixed_ = true;
  EndChange();
}

SPoint STextSob::GetTopLeft() const {
  if (fixed_) return bounds_.GetTopLeft();
  SPoint anchor = bounds_.GetTopLeft();
  if (hAlign_ == HAlign::kRight) anchor.x = bounds_.right;
  if (hAlign_ == HAlign::kCenter) anchor.x = (bounds_.left + bounds_.right) / 2;
  if (vAlign_ == VAlign::kBottom) anchor.y = bounds_.bottom;
  if (vAlign_ == VAlign::kMiddle) anchor.y = (bounds_.top + bounds_.bottom) / 2;
  return anchor;
}

void STextSob::MoveTo(const SPoint& anchor) {
  BeginChange();
  SPoint topLeft = anchor;
  if (!fixed_) {
    topLeft = {anchor.x - RoomBefore(hAlign_, bounds_.GetWidth()),
               anchor.y - RoomBefore(vAlign_, bounds_.GetHeight())};
  }
  bounds_ = SRect(topLeft, bounds_.GetSize());
  EndChange();
}

uint16_t STextSob::Format() const {
  uint16_t format = (singleLine_ ? kTextSingleLine : 0) | (wordBreak_ ? kTextWordBreak : 0);
  if (fixed_ || wordBreak_) format |= HorizontalFormat(hAlign_);
  if (fixed_ && singleLine_) format |= VerticalFormat(vAlign_);
  return format;
}

void STextSob::Measure() {
  offsetY_ = 0;
  if (fixed_ && (singleLine_ || vAlign_ == VAlign::kTop)) return;

  // All surfaces measure alike, so this needs no screen.
  static SOffscreenPort port(1, 1);
  const SDrawState state(port);
  port.SetFont(fontId_);
  const int32_t added = effect_ == kNoEffect  ? 0
                        : effect_ == kOutline ? 2 * effectOffset_
                                              : effectOffset_;
  SRect rect = bounds_;
  rect.right -= fixed_ ? added : 0;
  port.DrawTextInRect(text_.view(), rect, Format() | kTextMeasure);
  const SSize size{rect.GetWidth() + added, rect.GetHeight() + added};
  if (fixed_) {
    offsetY_ = RoomBefore(vAlign_, bounds_.GetHeight() - size.cy);
  } else {
    const SPoint anchor = GetTopLeft();
    bounds_ = SRect(bounds_.GetTopLeft(), size);
    MoveTo(anchor);
  }
}

void STextSob::Draw(const SRect&, SScreenPort& port) {
  const SDrawState state(port);
  port.SetFont(fontId_);
  SRect rect = bounds_;
  rect.top += offsetY_;
  const EffectLayout& layout = kEffects[effect_];
  port.SetTextColor(effectColor_);
  for (int i = 0; i < layout.copies; ++i) {
    port.DrawTextInRect(text_.view(), Apply(rect, layout.copy[i], effectOffset_), Format());
  }
  port.SetTextColor(color_);
  port.DrawTextInRect(text_.view(), Apply(rect, layout.text, effectOffset_), Format());
}
