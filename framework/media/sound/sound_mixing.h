// Sample arithmetic: converting between formats and mixing channels.
#pragma once

#include <cstddef>
#include <cstdint>

#include "framework/media/sound/sound_format.h"

// Writes `count` samples; `from` may be unaligned. Where the rates differ samples are left out or
// repeated, without a filter.
using SoundConverter = void (*)(void* to, const void* from, size_t count);

// Null when the two don't convert: all mono formats do, stereo ones only into themselves. For a
// stereo format the converter counts frames.
SoundConverter SoundSelectConverter(SoundFormat to, SoundFormat from);
void SoundConvert(void* to, SoundFormat toFormat, const void* from, SoundFormat fromFormat,
                  size_t count);

void SoundFillSilence(void* to, SoundFormat format, size_t frames);

// Adds up `count` channels, all in the same format. Each plays at full level; what is too loud for
// the format is clipped. Without channels there is silence.
void SoundMixSamples(void* to, SoundFormat format, const void* const* channels, size_t count,
                     size_t frames);

// Lets mono samples begin as those of `from` and go over to their own between two of them, the
// first of which may lie before the stretch.
void SoundFadeOver(void* samples, SoundFormat format, const void* from, int64_t begin, int64_t end,
                   size_t count);
