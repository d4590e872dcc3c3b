// The PCM formats that the sound engine knows, and the arithmetic of sizes and durations in them.
#pragma once

#include <cstdint>

// A set of formats, one bit each: rate (0: 11,025 Hz, 1: 22,050, 2: 44,100), + 3 for stereo, + 6
// for 16-bit samples (else unsigned 8-bit). A single format is a set of one.
using SoundFormat = uint16_t;

namespace sound {

constexpr SoundFormat k11025Hz = 0x249, k22050Hz = 0x492, k44100Hz = 0x924;
constexpr SoundFormat kMono = 0x1C7, kStereo = 0xE38;
constexpr SoundFormat k8Bit = 0x03F, k16Bit = 0xFC0;

// The single format of these properties; 0 when there is none, as for every other rate.
SoundFormat MakeFormat(uint32_t rate, uint32_t channels, uint32_t bits);

uint32_t GetRate(SoundFormat format);  // in Hz; 0 without a rate
inline bool IsStereo(SoundFormat format) { return (format & kStereo) != 0; }
inline bool Is16Bit(SoundFormat format) { return (format & k16Bit) != 0; }
inline uint32_t BytesPerFrame(SoundFormat format) {
  return (IsStereo(format) ? 2 : 1) * (Is16Bit(format) ? 2 : 1);
}
uint32_t MillisecondsToBytes(uint32_t milliseconds, SoundFormat format);

}  // namespace sound

// The number of bytes that lasts as long in `to` as `count` bytes do in `from`.
uint32_t SoundConvertByteCount(uint32_t count, SoundFormat from, SoundFormat to);
