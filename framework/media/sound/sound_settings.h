// How the sound engine is set up. The section [SOUND] of the program's preferences overrides what
// the program asks for, and that the defaults.
#pragma once

#include <cstdint>

#include "framework/media/sound/sound_format.h"

// -1: the default. Values out of a sane range count as not given.
struct SSoundSettings {
  int32_t channelCount = -1;    // the last one is for the background sound of a screen
  int32_t fileBufferSize = -1;  // KB of a sound file that are read at once
  int32_t bufferCount = -1;     // blocks that are mixed ahead
  int32_t bufferSize = -1;      // KB of each
  int32_t latency = -1;         // bytes of output between a call and the beginning of its sound
  int32_t formatChannels = -1;
  int32_t formatBits = -1;
  int32_t formatRate = -1;

  SoundFormat GetWantedFormat() const;
};

// What holds when the program asks for these: every value is given.
SSoundSettings LoadSoundSettings(const SSoundSettings& override);

// The level in percent that was last in use; -1 without one.
int16_t SoundReadVolumeSetting();
void SoundWriteVolumeSetting(int16_t percent);
