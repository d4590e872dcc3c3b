#include "app/pages/credits_screen.h"

#include "app/shell/screen_names.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/screens/screen_dialog.h"

STPWCreditScreen::STPWCreditScreen(SScreenContainer* dialog)
    : SSobScreen(dialog, screen::kCredits, nullptr, false) {}

void STPWCreditScreen::Started() {
  background_.ShowFrame(SDatFileManager::GetPoolAnimation("SPR_BACKGROUND", true), 0);
  background_.SetContainer(GetContainer());
  const SFileSpec file(MediaPath("DAT", "credits", ".crd"));
  if (!file.Exists()) return;
  text_.SetSourceFile(file);
  text_.SetBounds({15, 105, 379, 423});
  text_.SetActive(true, /*startBelow=*/true);  // so that the first line can be read, too
  text_.SetContainer(GetContainer());
}

int STPWCreditScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (ch) GetHost()->EndModal(SScreenDialog::kNoResult);
  return SSobScreen::KeyDown(code, event, ch);
}

void STPWCreditScreen::MouseDown(const SPoint&) { GetHost()->EndModal(SScreenDialog::kNoResult); }
