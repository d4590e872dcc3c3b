#include "framework/media/sound/ima_adpcm.h"

#include <algorithm>

namespace {

constexpr int kMaxStep = 88;
constexpr int16_t kSteps[kMaxStep + 1] = {
    7,     8,     9,     10,    11,    12,    13,    14,    16,    17,    19,   21,    23,
    25,    28,    31,    34,    37,    41,    45,    50,    55,    60,    66,   73,    80,
    88,    97,    107,   118,   130,   143,   157,   173,   190,   209,   230,  253,   279,
    307,   337,   371,   408,   449,   494,   544,   598,   658,   724,   796,  876,   963,
    1060,  1166,  1282,  1411,  1552,  1707,  1878,  2066,  2272,  2499,  2749, 3024,  3327,
    3660,  4026,  4428,  4871,  5358,  5894,  6484,  7132,  7845,  8630,  9493, 10442, 11487,
    12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767};
constexpr int kStepChange[8] = {-1, -1, -1, -1, 2, 4, 6, 8};

class Decoder {
 public:
  Decoder() = default;
  // Damaged files give steps that the table doesn't have.
  Decoder(int sample, int step) : sample_(sample), step_(std::min(step, kMaxStep)) {}

  int16_t Next(int code) {
    const int step = kSteps[step_];
    int change = step >> 3;
    if (code & 4) change += step;
    if (code & 2) change += step >> 1;
    if (code & 1) change += step >> 2;
    sample_ = std::clamp(code & 8 ? sample_ - change : sample_ + change, -32768, 32767);
    step_ = std::clamp(step_ + kStepChange[code & 7], 0, kMaxStep);
    return static_cast<int16_t>(sample_);
  }

  // Two samples from every byte, the low half first, written `stride` samples apart.
  int16_t* Decode(const uint8_t* from, size_t bytes, int16_t* to, int stride) {
    for (size_t i = 0; i < bytes; ++i, to += 2 * stride) {
      to[0] = Next(from[i] & 15);
      to[stride] = Next(from[i] >> 4);
    }
    return to;
  }

 private:
  int sample_ = 0;
  int step_ = 0;
};

}  // namespace

void DecodeImaPackets(const uint8_t* from, size_t packets, int channels, int16_t* to) {
  constexpr size_t kHeaderSize = 2;
  for (int channel = 0; channel < channels; ++channel) {
    const uint8_t* packet = from + channel * kImaPacketBytes;
    const int header = packet[0] << 8 | packet[1];
    Decoder decoder(static_cast<int16_t>(header & 0xFF80), header & 0x7F);
    int16_t* out = to + channel;
    for (size_t i = 0; i < packets; ++i, packet += channels * kImaPacketBytes) {
      out = decoder.Decode(packet + kHeaderSize, kImaPacketBytes - kHeaderSize, out, channels);
    }
  }
}

void DecodeImaBlocks(const uint8_t* from, size_t blocks, size_t blockSize, int channels,
                     int16_t* to) {
  constexpr size_t kHeaderSize = 4;
  const size_t codeBytes = blockSize / channels - kHeaderSize;
  const size_t run = channels == 1 ? codeBytes : 4;  // two channels get 4 bytes in turn
  const size_t blockFrames = codeBytes * 2 + 1;
  for (size_t block = 0; block < blocks; ++block, from += blockSize, to += blockFrames * channels) {
    for (int channel = 0; channel < channels; ++channel) {
      const uint8_t* header = from + channel * kHeaderSize;
      const auto first = static_cast<int16_t>(header[0] | header[1] << 8);
      Decoder decoder(first, header[2]);
      to[channel] = first;
      int16_t* out = to + channels + channel;
      const uint8_t* codes = from + channels * kHeaderSize + channel * run;
      for (size_t done = 0; done + run <= codeBytes; done += run, codes += channels * run) {
        out = decoder.Decode(codes, run, out, channels);
      }
    }
  }
}
