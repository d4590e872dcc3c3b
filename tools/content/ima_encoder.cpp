#include "tools/content/ima_encoder.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "framework/media/sound/ima_adpcm.h"

namespace {

constexpr int kSteps = 89, kCodes = 16;
constexpr int kFirstStep = 30;  // soon right for silence, and no click where a loop begins
constexpr int kLargest = 32767;

// How far each code moves the sample, in each state of the decoder. The decoder itself is asked, so
// the two can't disagree.
using Changes = std::array<std::array<int, kCodes>, kSteps>;

Changes AskDecoder() {
  Changes changes;
  for (int step = 0; step < kSteps; ++step) {
    for (int code = 0; code < kCodes; ++code) {
      const uint8_t packet[kImaPacketBytes] = {0, static_cast<uint8_t>(step),
                                               static_cast<uint8_t>(code)};
      int16_t samples[kImaPacketSamples];
      DecodeImaPackets(packet, 1, 1, samples);
      changes[step][code] = samples[0];
    }
  }
  return changes;
}

int NextStep(int step, int code) {
  constexpr int kStepChange[8] = {-1, -1, -1, -1, 2, 4, 6, 8};
  return std::clamp(step + kStepChange[code & 7], 0, kSteps - 1);
}

}  // namespace

std::string EncodeImaPackets(std::span<const int16_t> samples) {
  static const Changes changes = AskDecoder();
  std::string packets;
  int sample = samples.empty() ? 0 : samples[0] & ~0x7F, step = kFirstStep;
  const auto encode = [&](int wanted) {
    int best = 0, bestError = 1 << 20;
    for (int code = 0; code < kCodes; ++code) {
      const int change = changes[step][code];
      if (std::abs(change) >= kLargest) continue;  // cut off: it may move further than that
      const int error = std::abs(std::clamp(sample + change, -kLargest - 1, kLargest) - wanted);
      if (error < bestError) {
        best = code;
        bestError = error;
      }
    }
    sample = std::clamp(sample + changes[step][best], -kLargest - 1, kLargest);
    step = NextStep(step, best);
    return best;
  };

  for (size_t start = 0; start < samples.size(); start += kImaPacketSamples) {
    packets += static_cast<char>(sample >> 8);
    packets += static_cast<char>((sample & 0x80) | step);
    for (size_t i = start; i < start + kImaPacketSamples; i += 2) {
      const int low = encode(i < samples.size() ? samples[i] : 0);
      const int high = encode(i + 1 < samples.size() ? samples[i + 1] : 0);
      packets += static_cast<char>(low | high << 4);
    }
  }
  return packets;
}
