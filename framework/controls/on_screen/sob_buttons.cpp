#include "framework/controls/on_screen/sob_buttons.h"

namespace {

std::array<SWeakRef<SSound>, SSobCtrlButton::kSoundCount> defaultSounds{};

// To the left of the toggle, where its label doesn't lie.
constexpr SHintPlace kBesideToggle{{SHintRule::kEndsAt, 5}, {SHintRule::kCentred, 0}};

}  // namespace

void DrawFocusUnderline(SScreenPort& port, const SRect& rect) {
  const SDrawState state(port);
  port.ShadeRect({rect.left, rect.bottom - 2, rect.right - 1, rect.bottom}, 15);
  port.ShadeRect({rect.left, rect.bottom - 1, rect.right - 1, rect.bottom + 1}, 5);
}

SSound* SSobCtrlButton::GetSound(Sound kind) const {
  if (sounds_[kind] || !useDefaultSounds_) return sounds_[kind];
  return defaultSounds[kind];
}

void SSobCtrlButton::SetDefaultSound(Sound kind, SSound* sound) {
  if (kind != kTrackSound) defaultSounds[kind] = sound;
}

SSobCtrlCheckBox::SSobCtrlCheckBox() { SetHintPlace(kBesideToggle); }

SSobCtrlRadioBtn::SSobCtrlRadioBtn() { SetHintPlace(kBesideToggle); }
