#include "framework/controls/on_screen/shortcut_hint.h"

#include <cmath>
#include <limits>

#include "framework/media/objects/sob_container.h"
#include "framework/media/screens/screen_container.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

namespace {

constexpr int kTopLayer = std::numeric_limits<int>::max();
constexpr SColor kPaleYellow = MakeColor(255, 255, 192);

int32_t Place(const SHintRule& rule, int32_t begin, int32_t end, int32_t length) {
  switch (rule.kind) {
    case SHintRule::kEndsAt:
      return begin + static_cast<int32_t>(std::lround(rule.value)) - length;
    case SHintRule::kBeginsAt:
      return begin + static_cast<int32_t>(std::lround((end - begin) * rule.value));
    default:
      return (begin + end) / 2 - length / 2;
  }
}

}  // namespace

void SSobShortcutHint::ShowAt(SSobContainer* container, uint16_t keyWord, const SRect& anchor,
                              const SHintPlace& place) {
  if (!container) return SetContainer(nullptr);
  text_ = ShortcutText({static_cast<uint16_t>(keyWord & 0xFF00)}, keyWord & 0xFF);

  SRect rect;
  {
    SDrawState state(container->GetPort());
    container->GetPort().DrawTextInRect(text_, rect, kTextSingleLine | kTextMeasure);
  }
  const SSize size{rect.GetWidth() + 10, rect.GetHeight() + 6};
  SPoint corner{Place(place.horizontal, anchor.left, anchor.right, size.cx),
                Place(place.vertical, anchor.top, anchor.bottom, size.cy)};
  const SScreenContainer* host = container->GetScreen().GetHost();
  const SSize window = host ? host->GetClientSize() : container->GetScreen().GetSize();
  if (corner.x < 0) corner.x = 0;
  if (corner.x + size.cx > window.cx) corner.x = window.cx - size.cx;
  if (corner.y < 0) corner.y = 0;
  if (corner.y + size.cy > window.cy) corner.y -= size.cy;

  BeginChange();
  bounds_ = SRect(corner, size);
  SetLayer(kTopLayer);
  SetContainer(container);
  EndChange();
}

void SSobShortcutHint::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  port.SetFillColor(kPaleYellow);
  port.DrawRect(bounds_);
  port.DrawTextInRect(text_, bounds_, kTextCenter | kTextVCenter | kTextSingleLine);
}
