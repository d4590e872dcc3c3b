#include "app/journal/text/journal_pages.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/draw_obj.h"

std::vector<SRect> GetObstacles(const SJournalContent& content) {
  constexpr int32_t kGap = 5;
  std::vector<SRect> obstacles;
  for (const SJournalPicture& picture : content.pictures)
    obstacles.push_back(SRect(picture.rect).Inset(-kGap, 0));
  return obstacles;
}

SJournalPages::SJournalPages(const SJournalContent& content, const SSize& page)
    : content_(content), layout_(content_.text, page, GetObstacles(content_)) {}

void SJournalPages::Draw(SDrawObj& port, int page, const SRect& place) const {
  if (page < 1 || page > GetCount()) return;
  const SSize& size = GetSize();
  const double scale = std::min(static_cast<double>(place.GetWidth()) / size.cx,
                                static_cast<double>(place.GetHeight()) / size.cy);
  const int32_t top = (page - 1) * size.cy;
  const SPoint origin{place.left, place.top - static_cast<int32_t>(std::lround(top * scale))};
  // On paper a line may reach a little into the margin.
  layout_.Draw(port, origin, {top, top + size.cy}, scale);
  port.PushClip();
  port.ClipTo(place, true);
  DrawPictures(content_, port, origin, scale);
  port.PopClip();
}

void DrawPictures(const SJournalContent& content, SDrawObj& port, const SPoint& origin,
                  double scale) {
  const auto scaled = [](double value) { return static_cast<int32_t>(value); };
  for (const SJournalPicture& picture : std::views::reverse(content.pictures)) {
    const SRect& rect = picture.rect;
    const SRect place = SRect(scaled(rect.left * scale), scaled(rect.top * scale),
                              scaled(rect.right * scale), scaled(rect.bottom * scale))
                            .Offset(origin.x, origin.y);
    const double zoom = picture.scale * scale;
    const SSize size{scaled(picture.image->GetWidth() * zoom),
                     scaled(picture.image->GetHeight() * zoom)};
    const SPoint corner{(place.left + place.right - size.cx) / 2,
                        (place.top + place.bottom - size.cy) / 2};
    if (size.cx < 1 || size.cy < 1) continue;
    port.PushClip();
    port.ClipTo(place, true);
    port.StretchDib(*picture.image, SRect(corner, size), picture.image->GetRect());
    port.PopClip();
  }
}
