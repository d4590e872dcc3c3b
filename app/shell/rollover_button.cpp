#include "app/shell/rollover_button.h"

#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_interface.h"

template <class Button>
void SRolloverButton<Button>::PlayStateSound(SSound& sound) {
  constexpr int kNarration = 0, kKeyNames = 1;
  if (!SoundIsChannelPlaying(kNarration) && !SoundIsChannelPlaying(kKeyNames)) sound.Play();
}

template class SRolloverButton<SSobDibButton>;
template class SRolloverButton<SSobDibPolyButton>;
template class SRolloverButton<SSobAnimButton>;
