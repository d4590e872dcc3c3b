#include "framework/media/sound/sound_list.h"

#include <algorithm>

#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_interface.h"

SSoundListObj::SSoundListObj(SSound* first) {
  if (first) AddSound(*first);
}

void SSoundListObj::AddSound(SSound& sound) { entries_.push_back({&sound, 0}); }
void SSoundListObj::AddPause(uint32_t milliseconds) { entries_.push_back({nullptr, milliseconds}); }

bool SSoundListObj::Play(int channel) {
  if (IsEmpty()) return false;
  if (channel == -1) {
    const auto first = std::find_if(entries_.begin(), entries_.end(),
                                    [](const Entry& entry) { return entry.sound != nullptr; });
    // "Any channel" stays -1: one after the other needs a certain one.
    channel = first == entries_.end() ? 0 : static_cast<int8_t>(first->sound->channel());
  }
  if (interrupt_) SoundStopChannel(channel);
  return QueueAll(channel);
}

bool SSoundListObj::QueueAll(int channel) {
  return std::all_of(entries_.begin(), entries_.end(), [channel](const Entry& entry) {
    return entry.sound ? SoundQueueOnChannel(channel, *entry.sound)
                       : SoundQueuePause(channel, entry.pause);
  });
}

SSoundListObj& SSoundListObj::GetGlobal() {
  static SSoundListObj global;
  return global;
}
