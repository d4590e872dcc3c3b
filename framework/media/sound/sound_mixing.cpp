#include "framework/media/sound/sound_mixing.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <limits>

namespace {

template <typename Sample>
Sample Load(const void* samples, size_t index) {
  Sample sample;
  std::memcpy(&sample, static_cast<const uint8_t*>(samples) + index * sizeof sample, sizeof sample);
  return sample;
}

// 8-bit samples are unsigned with their zero at 128, 16-bit samples are signed.
template <typename To, typename From>
To ConvertSample(From sample) {
  if constexpr (sizeof(To) == sizeof(From)) {
    return sample;
  } else if constexpr (sizeof(To) > sizeof(From)) {
    return static_cast<To>((sample - 128) * 256);
  } else {
    return static_cast<To>((sample >> 8) + 128);
  }
}

// `kStep` is the binary logarithm of source rate / target rate.
template <typename To, typename From, int kStep>
void Convert(void* to, const void* from, size_t count) {
  To* out = static_cast<To*>(to);
  for (size_t i = 0; i < count; ++i) {
    const size_t source = kStep >= 0 ? i << std::max(kStep, 0) : i >> std::max(-kStep, 0);
    out[i] = ConvertSample<To>(Load<From>(from, source));
  }
}

template <typename To, typename From>
SoundConverter SelectByStep(int step) {
  constexpr SoundConverter kConverters[] = {Convert<To, From, -2>, Convert<To, From, -1>,
                                            Convert<To, From, 0>, Convert<To, From, 1>,
                                            Convert<To, From, 2>};
  return kConverters[step + 2];
}

template <size_t kFrameSize>
void CopyFrames(void* to, const void* from, size_t count) {
  std::memcpy(to, from, count * kFrameSize);
}

template <typename Sample, int kZero>
void Mix(Sample* out, const void* const* channels, size_t count, size_t samples) {
  constexpr size_t kChunk = 512;
  std::array<int, kChunk> sum;
  for (size_t done = 0; done < samples; done += kChunk) {
    const size_t length = std::min(kChunk, samples - done);
    sum.fill(kZero);
    for (size_t channel = 0; channel < count; ++channel) {
      const auto* in = static_cast<const Sample*>(channels[channel]) + done;
      for (size_t i = 0; i < length; ++i) sum[i] += in[i] - kZero;
    }
    for (size_t i = 0; i < length; ++i) {
      out[done + i] = static_cast<Sample>(std::clamp<int>(
          sum[i], std::numeric_limits<Sample>::min(), std::numeric_limits<Sample>::max()));
    }
  }
}

template <typename Sample>
void FadeOver(Sample* samples, const Sample* from, int64_t begin, int64_t end, int64_t count) {
  for (int64_t i = 0; i < std::min(count, end); ++i) {
    const int64_t part = std::max<int64_t>(i - begin, 0);
    samples[i] = static_cast<Sample>(from[i] + (samples[i] - from[i]) * part / (end - begin));
  }
}

}  // namespace

SoundConverter SoundSelectConverter(SoundFormat to, SoundFormat from) {
  if (sound::GetRate(to) == 0 || sound::GetRate(from) == 0) return nullptr;
  if (to == from) {
    constexpr SoundConverter kCopiers[] = {nullptr, CopyFrames<1>, CopyFrames<2>, nullptr,
                                           CopyFrames<4>};
    return kCopiers[sound::BytesPerFrame(to)];
  }
  if (sound::IsStereo(to) || sound::IsStereo(from)) return nullptr;
  const int step =
      std::countr_zero(sound::GetRate(from) / 11025) - std::countr_zero(sound::GetRate(to) / 11025);
  if (sound::Is16Bit(to)) {
    return sound::Is16Bit(from) ? SelectByStep<int16_t, int16_t>(step)
                                : SelectByStep<int16_t, uint8_t>(step);
  }
  return sound::Is16Bit(from) ? SelectByStep<uint8_t, int16_t>(step)
                              : SelectByStep<uint8_t, uint8_t>(step);
}

void SoundConvert(void* to, SoundFormat toFormat, const void* from, SoundFormat fromFormat,
                  size_t count) {
  if (const SoundConverter convert = SoundSelectConverter(toFormat, fromFormat)) {
    convert(to, from, count);
  }
}

void SoundFillSilence(void* to, SoundFormat format, size_t frames) {
  std::memset(to, sound::Is16Bit(format) ? 0 : 0x80, frames * sound::BytesPerFrame(format));
}

void SoundMixSamples(void* to, SoundFormat format, const void* const* channels, size_t count,
                     size_t frames) {
  const size_t samples = sound::IsStereo(format) ? frames * 2 : frames;
  if (count == 0) {
    SoundFillSilence(to, format, frames);
  } else if (count == 1) {
    std::memcpy(to, channels[0], frames * sound::BytesPerFrame(format));
  } else if (sound::Is16Bit(format)) {
    Mix<int16_t, 0>(static_cast<int16_t*>(to), channels, count, samples);
  } else {
    Mix<uint8_t, 128>(static_cast<uint8_t*>(to), channels, count, samples);
  }
}

void SoundFadeOver(void* samples, SoundFormat format, const void* from, int64_t begin, int64_t end,
                   size_t count) {
  const auto length = static_cast<int64_t>(count);
  if (sound::Is16Bit(format)) {
    FadeOver(static_cast<int16_t*>(samples), static_cast<const int16_t*>(from), begin, end, length);
  } else {
    FadeOver(static_cast<uint8_t*>(samples), static_cast<const uint8_t*>(from), begin, end, length);
  }
}
