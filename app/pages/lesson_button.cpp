#include "app/pages/lesson_button.h"

#include "app/shell/sound_channels.h"
#include "app/shell/tpw_screen.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/sound/sound_interface.h"

namespace {

constexpr int kDigitLayer = 7;

// Frames of the number animations: 0 to 9 are the second digits, then come "1" and "2" as first
// ones, an empty one, and 1 to 9 as they stand alone.
constexpr int kFirstDigits = 9;
constexpr int kNoFirstDigit = 12;

const char* GetDigitArt(SButtonLook look) {
  switch (look) {
    case SButtonLook::kDown:
    case SButtonLook::kFocusDown:
      return "NUMBERS_DOWN";
    case SButtonLook::kFocus:
      return "NUMBERS_FOCUS";
    case SButtonLook::kCursorOver:
      return "NUMBERS_CURSOROVER";
    default:
      return "NUMBERS_REGULAR";
  }
}

}  // namespace

void SMSSobAnimButton::SetNumber(int number) {
  number_ = number;
  ShowNumber();
}

void SMSSobAnimButton::ContainerChanged() {
  SSobROAnimButton::ContainerChanged();
  for (SSprite& digit : digits_) digit.SetContainer(GetContainer());
  ShowNumber();
}

void SMSSobAnimButton::Update(CtrlUpdate code) {
  SSobROAnimButton::Update(code);
  ShowNumber();
  if (code == CtrlUpdate::kPointer && IsPointerInside() && !IsPressed()) SayNumber();
}

void SMSSobAnimButton::ShowNumber() {
  if (!GetContainer() || number_ < 1 || number_ > kMissionCount) return;
  const SAnimation* art = SDatFileManager::GetPoolAnimation(GetDigitArt(ChooseLook()), true);
  const bool single = number_ < 10;
  const int frames[] = {single ? kNoFirstDigit : kFirstDigits + number_ / 10,
                        single ? kNoFirstDigit + number_ : number_ % 10};
  GetContainer()->BeginChange();
  for (int i = 0; i < 2; ++i) {
    digits_[i].ShowFrame(art, frames[i]);
    digits_[i].SetLayer(kDigitLayer);
  }
  GetContainer()->EndChange();
}

void SMSSobAnimButton::SayNumber() const {
  if (!STPWApp::Get().GetOptions().rolloverButtons || SoundIsChannelPlaying(kNarrationChannel)) {
    return;
  }
  SSoundListObj number;
  STPWScreen::AddSound(number, "LESSON");
  STPWScreen::AddSound(number, SString().Format("NUMBER%d", number_));
  number.Play(kNarrationChannel);
}
