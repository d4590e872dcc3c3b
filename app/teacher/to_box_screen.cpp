#include "app/teacher/to_box_screen.h"

#include "framework/controls/sob_default_ring.h"

STOBoxScreen::STOBoxScreen(SScreenContainer* dialog, const SSize& size)
    : OrbMessageBoxBaseScreen(dialog) {
  SetSize(size);
}

std::unique_ptr<ICtrlDefaultRing> STOBoxScreen::CreateDefaultRing() {
  return std::make_unique<SSobCtrlEmptyDefaultRing>();
}

void STOBoxScreen::AddButton(STOButton& button, uint16_t id, int textId, const SRect& rect,
                             uint16_t shortcut) {
  button.Create(SString::FromTable(textId), rect, font_);
  button.SetId(id);
  button.SetReceiver(this);
  if (shortcut) button.SetShortcutKey(shortcut);
  button.SetContainer(GetContainer());
}
