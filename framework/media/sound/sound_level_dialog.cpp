#include "framework/media/sound/sound_level_dialog.h"

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "framework/media/objects/text_sob.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/texts.h"

namespace {

constexpr uint16_t kOk = 1;

void PlayLevelSample() {
  if (SSound* const sample = SDatFileManager::GetPoolSound("SndLevel", false)) sample->Play();
}

class SSoundLevelDlgScreen : public OrbMessageBoxButtonScreen {
 public:
  explicit SSoundLevelDlgScreen(SScreenContainer* dialog);

  bool Activate(bool active) override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;

 private:
  static constexpr uint16_t kSliderId = 1234;

  void AddText(STextSob& text, STextId textId, const SRect& rect, HAlign align);

  STextSob caption_, least_, most_;
  SSobStdScrollBar slider_;
  bool wasActive_ = false;
};

SSoundLevelDlgScreen::SSoundLevelDlgScreen(SScreenContainer* dialog)
    : OrbMessageBoxButtonScreen(dialog) {
  if (!GetContainer()) return;  // the pool of the boxes is missing
  constexpr int32_t kWidth = 300;
  const int32_t left = GetFrameWidth() + kSpacing, top = left;
  const int32_t right = kWidth - left, middle = right / 2;

  GetContainer()->BeginChange();
  AddText(caption_, text::kSetSoundLevel, {left, top, right, top + 24}, HAlign::kLeft);
  AddText(least_, text::kLeastSound, {left, top + 64, middle, top + 88}, HAlign::kLeft);
  AddText(most_, text::kMostSound, {middle, top + 64, right, top + 88}, HAlign::kRight);

  slider_.SetId(kSliderId);
  slider_.SetReceiver(this);
  slider_.SetTakesFocus(true);
  slider_.SetBounds({left, top + 48, right, top + 64});
  slider_.SetValues(0, 100, 25, SoundGetVolume());
  slider_.SetContainer(GetContainer());

  CreateButtons(MsgBtnsOKCancelDefOK);
  LayoutContents({left, top, right, top + 88});
  GetContainer()->EndChange();
}

void SSoundLevelDlgScreen::AddText(STextSob& text, STextId textId, const SRect& rect,
                                   HAlign align) {
  text.SetupStyled(rect, textId, 0, gCtrlTextColor, align);
  text.SetContainer(GetContainer());
}

bool SSoundLevelDlgScreen::Activate(bool active) {
  const bool changed = OrbMessageBoxButtonScreen::Activate(active);
  if (active && !wasActive_) {
    wasActive_ = true;
    slider_.TakeFocus();
  }
  return changed;
}

bool SSoundLevelDlgScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (id != kSliderId) return OrbMessageBoxButtonScreen::ReceiveCtrlNotify(id, code);
  if (code == kNotifyValueChanged) {
    SoundSetVolume(slider_.GetValue());
    PlayLevelSample();
  }
  return true;
}

int SSoundLevelDlgScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (ch != ' ' || !slider_.IsFocused()) return OrbMessageBoxButtonScreen::KeyDown(code, event, ch);
  PlayLevelSample();
  return kKeyHandled;
}

}  // namespace

SSoundLevelDialog::SSoundLevelDialog() : formerLevel_(SoundGetVolume()) {
  SetScreen(std::make_unique<SSoundLevelDlgScreen>(this));
}

uint16_t SSoundLevelDialog::DoModal() {
  const uint16_t result = SScreenDialog::DoModal();
  if (result != kOk) SoundSetVolume(formerLevel_);
  return result;
}
