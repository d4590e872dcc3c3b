#include "app/pages/title_screen.h"

#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"

STitleScreen::STitleScreen(SScreenContainer* host) : STPWScreen(host, screen::kTitle) {
  watchesCapsLock_ = false;
}

void STitleScreen::Started() {
  if (!GetContainer()) return;
  GetPort()->SetMergeMode(SScreenPort::kMergeAll);
  for (int i = 0; i < 8; ++i) {
    SetUpSprite(sprites_[i], SString().Format("SPR_ANIM_%d", i), 0, GetContainer());
    if (i == 0) flight_.Start(*GetContainer(), 0);
  }
  sprites_[0].Player().SetNotify(this, 0);
}

void STitleScreen::Opened() {
  STPWScreen::Opened();
  App().PlayTheme(*this);
}

int STitleScreen::KeyDown(uint8_t, const KeyEvent&, char) {
  GoTo(screen::kLogin);
  return kKeyHandled;
}

void STitleScreen::MouseDown(const SPoint&) { GoTo(screen::kLogin); }

bool STitleScreen::ReceiveOrbMsg(const void* sender, int32_t code) {
  if (code != 0) return STPWScreen::ReceiveOrbMsg(sender, code);
  GoTo(screen::kLogin);
  return true;
}
