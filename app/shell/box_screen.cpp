#include "app/shell/box_screen.h"

#include "framework/controls/on_screen/sob_default_ring.h"

SBoxScreen::SBoxScreen(SScreenContainer* dialog, const SSize& size)
    : OrbMessageBoxBaseScreen(dialog) {
  SetSize(size);
}

std::unique_ptr<ICtrlDefaultRing> SBoxScreen::CreateDefaultRing() {
  return std::make_unique<SSobCtrlEmptyDefaultRing>();
}

void SBoxScreen::AddButton(SBoxButton& button, uint16_t id, STextId textId, const SRect& rect,
                           uint16_t shortcut) {
  if (shortcut) button.SetShortcutKey(shortcut);
  button.AddTo(*this, id, textId, rect, font_);
}

void SBoxScreen::FitText(SString& text, uint16_t font, int32_t width) {
  const SDrawState state(*GetPort());
  GetPort()->SetFont(font);
  GetPort()->FitTextWithEllipsis(text, width, kEllipsisEnd);
}
