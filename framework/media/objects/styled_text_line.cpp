#include "framework/media/objects/styled_text_line.h"

#include <algorithm>

SStyledTextLine::SStyledTextLine(const SRect& rect, HAlign align)
    : rect_(rect), align_(align), slack_(rect.GetWidth()) {}

void SStyledTextLine::FitHeight() {
  const int32_t below = metrics_.descent + metrics_.externalLeading;
  const int32_t images = tallestImage_ > 0 ? tallestImage_ + below : 0;
  rect_.bottom = rect_.top + std::max(metrics_.lineHeight, images);
}

bool SStyledTextLine::AddWord(SStyledTextWord& word, SDrawObj& port) {
  port.SetFont(word.font);
  word.width = port.GetTextWidth(word.text);
  if (!HasRoomFor(word.width) && !IsEmpty()) {
    Close();
    return false;
  }
  const SFontMetrics metrics = port.GetCurrentFontMetrics();
  if (metrics.lineHeight > metrics_.lineHeight) metrics_ = metrics;
  FitHeight();
  slack_ -= word.width;
  items_.emplace_back(std::move(word));
  return true;
}

void SStyledTextLine::AddImage(SStyledTextImage image) {
  tallestImage_ = std::max(tallestImage_, image.size.cy);
  FitHeight();
  slack_ -= image.size.cx;
  items_.emplace_back(std::move(image));
}

void SStyledTextLine::AddRule(SStyledTextRule rule) {
  constexpr int32_t kLeastHeight = 15, kMargin = 3;
  align_ = rule.align;
  rect_.bottom = rect_.top + std::max(kLeastHeight, rule.thickness + kMargin);
  rule.width = std::max(rule.percent * rect_.GetWidth() / 100, 1);
  slack_ -= rule.width;
  items_.emplace_back(rule);
  Close();
}

void SStyledTextLine::Draw(SDrawObj& port, const SRect& clip) const {
  int32_t x = rect_.left + RoomBefore(align_, std::max(slack_, 0));
  for (const Item& item : items_) {
    if (const auto* word = std::get_if<SStyledTextWord>(&item)) {
      const int32_t top = Baseline() - port.GetFontMetrics(word->font).ascent;
      port.SetFont(word->font);
      port.SetTextColor(word->color);
      port.DrawTextAt(word->text, x, top);
      x += word->width;
    } else if (const auto* image = std::get_if<SStyledTextImage>(&item)) {
      DrawImage(port, *image, x, clip);
      x += image->size.cx;
    } else if (const auto* rule = std::get_if<SStyledTextRule>(&item)) {
      DrawRule(port, *rule, x);
    }
  }
}

void SStyledTextLine::DrawImage(SDrawObj& port, const SStyledTextImage& image, int32_t x,
                                const SRect& clip) const {
  const SRect place({x, Baseline() - image.size.cy}, image.size);
  if (image.size == image.picture->GetRect().GetSize()) {
    image.picture->DrawClipped(port, place.GetTopLeft(), clip);
  } else {
    port.StretchDib(*image.picture, place, image.picture->GetRect());
  }
}

void SStyledTextLine::DrawRule(SDrawObj& port, const SStyledTextRule& rule, int32_t x) const {
  constexpr SColor kGrey = 0x999999, kLight = 0xC0C0C0;
  constexpr int32_t kLongRule = 15;
  const int32_t thickness = rule.thickness < 2 ? 0 : rule.thickness;
  const int32_t top = rect_.top + (GetHeight() - thickness) / 2;
  const int32_t right = x + rule.width, bottom = top + thickness;
  if (rule.noShade && thickness == 0) {
    port.FillRect({x, top, right, top + 1}, kGrey);
  } else if (rule.noShade) {
    port.FillRoundRect({x, top, right, bottom}, rule.width > kLongRule ? 10 : 2, thickness, kGrey);
  } else {
    port.DrawLine(x, top, right, top);
    if (thickness == 0) return;
    port.PushPen();
    port.SetPen(1, kLight);
    port.DrawLine(right, top, right, bottom);
    port.DrawLine(right, bottom, x, bottom);
    port.SetPen(1, kGrey);
    port.DrawLine(x, bottom, x, top);
    port.PopPen();
  }
}

void SStyledTextFloat::Draw(SDrawObj& port, const SRect& clip) const {
  image.picture->DrawClipped(port, rect.GetTopLeft(), SRect(rect).Intersect(clip));
}
