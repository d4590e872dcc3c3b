#include "tools/content/synth.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <cstdint>
#include <numbers>

namespace {

constexpr double kTurn = 2 * std::numbers::pi;
constexpr double kHighest = 9500;  // higher partials would fold back as false tones

const Instrument kInstruments[] = {
    {"bell", 0.003, 0.5, 0, {{1, 1, 1.1}, {4, 0.2, 0.35}, {9.2, 0.04, 0.08}}},
    {"pluck", 0.002, 0.2, 0, {{1, 1, 0.45}, {2, 0.35, 0.25}, {3, 0.12, 0.15}, {5.4, 0.04, 0.05}}},
    {"pad", 0.35, 0.45, 0, {{1, 0.6}, {1.004, 0.6}, {2, 0.2}, {2.007, 0.2}, {3, 0.07}}},
    {"flute", 0.06, 0.12, 0, {{1, 1}, {1.003, 0.35}, {2, 0.16}, {3, 0.07}}},
    {"horn", 0.07, 0.15, 0, {{1, 1}, {1.002, 0.3}, {2, 0.5}, {3, 0.3}, {4, 0.14}, {5, 0.06}}},
    {"bass", 0.005, 0.08, 0, {{1, 1, 0.8}, {2, 0.35, 0.4}, {3, 0.1, 0.2}}},
    {"wood", 0.0005, 0.05, 0, {{1, 1, 0.022}, {2.42, 0.5, 0.011}, {4.6, 0.15, 0.005}}},
    {"click", 0.0005, 0.05, 1050, {{1, 1, 0.013}, {2.42, 0.5, 0.007}}},
    {"thump", 0.002, 0.05, 62, {{1, 1, 0.1}, {1.6, 0.4, 0.03}}},
};

void Grow(Wave& mix, double end) { mix.resize(std::max(mix.size(), ToFrames(end))); }

// Noise that is the same in each build.
class Noise {
 public:
  double Next() {
    state_ = state_ * 1664525 + 1013904223;
    return static_cast<int32_t>(state_) / 2147483648.0;
  }

 private:
  uint32_t state_ = 1;
};

}  // namespace

const Instrument* FindInstrument(std::string_view name) {
  const auto found = std::find_if(std::begin(kInstruments), std::end(kInstruments),
                                  [&](const Instrument& one) { return one.name == name; });
  return found == std::end(kInstruments) ? nullptr : found;
}

void PlayNote(Wave& mix, const Instrument& instrument, const Note& note) {
  const double pitch = instrument.fixedPitch ? instrument.fixedPitch : note.pitch;
  const double tail = 5 * instrument.release;
  Grow(mix, note.start + note.length + tail);
  const size_t first = ToFrames(note.start), count = ToFrames(note.length + tail);
  for (const Partial& partial : instrument.partials) {
    const double frequency = pitch * partial.ratio;
    if (frequency > kHighest) continue;
    const std::complex<double> step = std::polar(1.0, kTurn * frequency / kWaveRate);
    std::complex<double> tone = note.level * partial.level;
    const double fade = std::exp(-1 / (partial.fade * kWaveRate));
    const double release = std::exp(-1 / (instrument.release * kWaveRate));
    double rise = 0;
    const double rising = 1 - std::exp(-3 / (instrument.attack * kWaveRate));
    for (size_t i = 0; i < count && first + i < mix.size(); ++i) {
      rise += rising * (1 - rise);
      mix[first + i] += static_cast<float>(rise * tone.imag());
      tone *= step * (i < ToFrames(note.length) ? fade : fade * release);
    }
  }
}

void PlayRush(Wave& mix, double start, double length, double from, double to, double level) {
  Grow(mix, start + length);
  const size_t first = ToFrames(start), count = ToFrames(length);
  Noise noise;
  double low = 0, band = 0;  // of a filter that lets a band pass
  for (size_t i = 0; i < count; ++i) {
    const double at = static_cast<double>(i) / count;
    const double width = 2 * std::sin(kTurn / 2 * from * std::pow(to / from, at) / kWaveRate);
    low += width * band;
    band += width * (noise.Next() - low - 0.6 * band);
    const double swell = std::sin(kTurn / 2 * at);
    mix[first + i] += static_cast<float>(level * swell * swell * band);
  }
}

void PlayHum(Wave& mix, double start, double length, std::span<const double> pitches,
             double level) {
  Grow(mix, start + length);
  const size_t first = ToFrames(start), count = ToFrames(length);
  double phase = 0;
  for (size_t i = 0; i < count; ++i) {
    const double at = static_cast<double>(i) / count;
    const double place = at * (pitches.size() - 1);
    const auto point = static_cast<size_t>(place);
    phase += kTurn * std::lerp(pitches[point], pitches[point + 1], place - point) / kWaveRate;
    const double swell = std::sin(kTurn / 2 * at);
    const double tone = std::sin(phase) + 0.4 * std::sin(2.01 * phase) + 0.2 * std::sin(3 * phase);
    mix[first + i] += static_cast<float>(level * swell * tone);
  }
}

void AddRoom(Wave& wave, double level) {
  constexpr double kWalls[] = {0.0297, 0.0371, 0.0411, 0.0437};  // seconds to there and back
  const Wave dry = wave;
  for (const double wall : kWalls) {
    Wave echo(ToFrames(wall));
    double soft = 0;  // walls swallow high tones
    for (size_t i = 0, at = 0; i < dry.size(); ++i, at = (at + 1) % echo.size()) {
      const double heard = echo[at];
      soft += 0.55 * (heard - soft);
      echo[at] = static_cast<float>(dry[i] + 0.78 * soft);
      wave[i] += static_cast<float>(level * heard / std::size(kWalls));
    }
  }
}
