// The push button, check box and radio button of screens, without a look: derive and draw.
#pragma once

#include <array>

#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/controls/behaviour/ctrl_toggle.h"
#include "framework/controls/on_screen/sob_ctrl.h"
#include "framework/foundation/weak_ref.h"
#include "framework/media/sound/sound.h"

// The mark of the focus for controls whose pictures show none: a line along the lower edge.
void DrawFocusUnderline(SScreenPort& port, const SRect& rect);

// The button only knows its sounds; looks play them when they change their picture.
class SSobCtrlButton : public SSobPressCtrl<ICtrlButton> {
 public:
  enum Sound { kReleaseSound, kHiliteSound, kPressSound, kFocusSound, kTrackSound, kSoundCount };

  // The sounds stay with the caller. Null is none.
  void SetReleaseSound(SSound* sound) { sounds_[kReleaseSound] = sound; }
  void SetHiliteSound(SSound* sound) { sounds_[kHiliteSound] = sound; }
  void SetPressSound(SSound* sound) { sounds_[kPressSound] = sound; }
  void SetFocusSound(SSound* sound) { sounds_[kFocusSound] = sound; }
  void SetTrackSound(SSound* sound) { sounds_[kTrackSound] = sound; }
  // Whether the program's sound is heard where the button has none of its own. It is at first.
  void SetUseDefaultSounds(bool use) { useDefaultSounds_ = use; }

  SSound* GetSound(Sound kind) const;

  // For all buttons of the program. There is none for tracking.
  static void SetDefaultSound(Sound kind, SSound* sound);

  virtual int32_t GetWidth() { return GetBounds().GetWidth(); }

 private:
  std::array<SWeakRef<SSound>, kSoundCount> sounds_{};
  bool useDefaultSounds_ = true;
};

class SSobCtrlCheckBox : public SSobPressCtrl<ICtrlCheckBox> {
 public:
  SSobCtrlCheckBox();
};

class SSobCtrlRadioBtn : public SSobPressCtrl<ICtrlRadioBtn> {
 public:
  SSobCtrlRadioBtn();
};
