#include "app/shell/rollover_button.h"

#include "app/shell/sound_channels.h"
#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_interface.h"

template <class Button>
void SRolloverButton<Button>::PlayStateSound(SSound& sound) {
  if (!SoundIsChannelPlaying(kNarrationChannel) && !SoundIsChannelPlaying(kKeyNameChannel)) {
    sound.Play();
  }
}

template class SRolloverButton<SSobDibButton>;
template class SRolloverButton<SSobDibPolyButton>;
template class SRolloverButton<SSobAnimButton>;
