#include "framework/media/sound/sound_format.h"

namespace sound {
namespace {

constexpr uint32_t kRates[] = {11025, 22050, 44100};

int RateIndex(SoundFormat format) {
  return format & k11025Hz ? 0 : format & k22050Hz ? 1 : format & k44100Hz ? 2 : -1;
}

int SizeLevel(SoundFormat format) { return RateIndex(format) + IsStereo(format) + Is16Bit(format); }

}  // namespace

SoundFormat MakeFormat(uint32_t rate, uint32_t channels, uint32_t bits) {
  if (channels < 1 || channels > 2 || (bits != 8 && bits != 16)) return 0;
  for (int i = 0; i < 3; ++i) {
    if (kRates[i] == rate) {
      return static_cast<SoundFormat>(1 << (i + (channels == 2 ? 3 : 0) + (bits == 16 ? 6 : 0)));
    }
  }
  return 0;
}

uint32_t GetRate(SoundFormat format) {
  const int index = RateIndex(format);
  return index < 0 ? 0 : kRates[index];
}

uint32_t MillisecondsToBytes(uint32_t milliseconds, SoundFormat format) {
  const uint64_t frames = uint64_t{milliseconds} * GetRate(format) / 1000;
  return static_cast<uint32_t>(frames * BytesPerFrame(format));
}

}  // namespace sound

uint32_t SoundConvertByteCount(uint32_t count, SoundFormat from, SoundFormat to) {
  // Every step from one format to the next larger one doubles the size.
  const int shift = sound::SizeLevel(to) - sound::SizeLevel(from);
  return shift >= 0 ? count << shift : count >> -shift;
}
