#include "tools/content/wave.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <numbers>
#include <numeric>

#include "framework/media/sound/ima_adpcm.h"
#include "host/base/files.h"
#include "tools/content/ima_encoder.h"

namespace {

constexpr double kMaxPeak = 0.7;  // the program adds up to four channels

uint32_t GetNumber(const std::string& bytes, size_t at, int width) {
  uint32_t value = 0;
  for (int i = width; i-- > 0;) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
  return value;
}

std::string ToBytes(uint64_t value, int width) {  // the highest one first
  std::string bytes;
  while (width-- > 0) bytes += static_cast<char>(value >> 8 * width);
  return bytes;
}

double GetPeak(const Wave& wave) {
  double peak = 0;
  for (const float value : wave) peak = std::max<double>(peak, std::abs(value));
  return peak;
}

// The loudness of every 20 milliseconds.
std::vector<double> GetLevels(const Wave& wave) {
  const size_t length = ToFrames(0.02);
  std::vector<double> levels;
  for (size_t start = 0; start + length <= wave.size(); start += length) {
    double sum = 0;
    for (size_t i = start; i < start + length; ++i) sum += wave[i] * wave[i];
    levels.push_back(std::sqrt(sum / length));
  }
  return levels;
}

}  // namespace

// Each new value is a weighted mean of the old ones around its place. The places repeat after some
// hundred values, so the weights are worked out once for each of these phases.
Wave Resample(const Wave& from, int rate) {
  constexpr int kReach = 16;  // old values on each side
  const int common = std::gcd(rate, kWaveRate);
  const int step = rate / common, phases = kWaveRate / common;
  const double band = std::min(1.0, static_cast<double>(kWaveRate) / rate) * 0.97;

  std::vector<std::vector<float>> weights(phases, std::vector<float>(2 * kReach));
  for (int phase = 0; phase < phases; ++phase) {
    for (int i = 0; i < 2 * kReach; ++i) {
      const double distance = i - kReach + 1 - static_cast<double>(phase) / phases;
      const double x = std::numbers::pi * distance * band;
      const double window = 0.5 + 0.5 * std::cos(std::numbers::pi * distance / kReach);
      weights[phase][i] = static_cast<float>(band * window * (x == 0 ? 1 : std::sin(x) / x));
    }
  }

  Wave to(from.size() * phases / step);
  for (size_t n = 0; n < to.size(); ++n) {
    const auto place = static_cast<int64_t>(n * step / phases) - kReach + 1;
    const std::vector<float>& weight = weights[n * step % phases];
    for (int i = 0; i < 2 * kReach; ++i) {
      const int64_t at = place + i;
      if (at >= 0 && at < std::ssize(from)) to[n] += from[at] * weight[i];
    }
  }
  return to;
}

std::optional<Wave> ReadWaveFile(const std::string& path) {
  constexpr size_t kHeader = 44;
  const std::string file = host::LoadFile(path).value_or("");
  if (file.size() < kHeader || !file.starts_with("RIFF") || file.compare(36, 4, "data") != 0 ||
      GetNumber(file, 22, 2) != 1 || GetNumber(file, 34, 2) != 16) {
    return {};
  }
  Wave wave((file.size() - kHeader) / 2);
  for (size_t i = 0; i < wave.size(); ++i) {
    wave[i] = static_cast<int16_t>(GetNumber(file, kHeader + 2 * i, 2)) / 32768.0f;
  }
  return Resample(wave, static_cast<int>(GetNumber(file, 24, 4)));
}

void TrimSilence(Wave& wave) {
  const double threshold = GetPeak(wave) * 0.012;
  const auto isHeard = [&](float value) { return std::abs(value) > threshold; };
  const size_t first = std::find_if(wave.begin(), wave.end(), isHeard) - wave.begin();
  const size_t last = wave.rend() - std::find_if(wave.rbegin(), wave.rend(), isHeard);
  if (first >= last) return wave.clear();

  const size_t before = ToFrames(0.01), after = ToFrames(0.05);
  const size_t start = first - std::min(first, before);
  const size_t end = std::min(last + after, wave.size());
  wave = Wave(wave.begin() + start, wave.begin() + end);
  for (size_t i = 0; i < std::min(before, wave.size()); ++i) wave[i] *= float(i) / before;
  for (size_t i = 0; i < std::min(after, wave.size()); ++i) wave.rbegin()[i] *= float(i) / after;
}

double GetLoudness(const Wave& wave) {
  const std::vector<double> levels = GetLevels(wave);
  const double loudest = levels.empty() ? 0 : *std::max_element(levels.begin(), levels.end());
  double sum = 0;
  int count = 0;
  for (const double level : levels) {
    if (level < loudest * 0.1) continue;
    sum += level * level;
    ++count;
  }
  return count ? std::sqrt(sum / count) : 0;
}

void SetLoudness(Wave& wave, double level) {
  const double loudness = GetLoudness(wave);
  if (loudness == 0) return;
  const double factor = std::min(level / loudness, kMaxPeak / GetPeak(wave));
  for (float& value : wave) value *= static_cast<float>(factor);
}

std::string ToSoundFile(const Wave& wave) {
  std::vector<int16_t> samples;
  for (const float value : wave) {
    samples.push_back(static_cast<int16_t>(std::lrint(std::clamp(value, -1.0f, 1.0f) * 32767)));
  }
  const std::string packets = EncodeImaPackets(samples);

  // The rate is an 80-bit floating-point number.
  const int exponent = 14;
  const std::string rate =
      ToBytes(16383 + exponent, 2) + ToBytes(uint64_t{kWaveRate} << (63 - exponent), 8);
  const std::string common = ToBytes(1, 2) + ToBytes(packets.size() / kImaPacketBytes, 4) +
                             ToBytes(16, 2) + rate + "ima4" + std::string(2, '\0');
  const std::string chunks = "AIFCCOMM" + ToBytes(common.size(), 4) + common + "SSND" +
                             ToBytes(packets.size() + 8, 4) + std::string(8, '\0') + packets;
  return "FORM" + ToBytes(chunks.size(), 4) + chunks;
}
