// Makes small sound files of both accepted forms.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

using Bytes = std::vector<uint8_t>;

inline void Put(Bytes& bytes, const std::string& text) {
  for (const char c : text) bytes.push_back(static_cast<uint8_t>(c));
}
inline void PutLow(Bytes& bytes, uint32_t value, int width) {
  for (int i = 0; i < width; ++i) bytes.push_back(static_cast<uint8_t>(value >> 8 * i));
}
inline void PutHigh(Bytes& bytes, uint32_t value, int width) {
  for (int i = width - 1; i >= 0; --i) bytes.push_back(static_cast<uint8_t>(value >> 8 * i));
}

inline Bytes MakeWave(const Bytes& samples) {
  Bytes file;
  Put(file, "RIFF");
  PutLow(file, 0, 4);
  Put(file, "WAVEfmt ");
  PutLow(file, 20, 4);
  PutLow(file, 1, 2);      // at 20: PCM
  PutLow(file, 1, 2);      // at 22: channels
  PutLow(file, 22050, 4);  // at 24: rate
  PutLow(file, 22050, 4);  // at 28: bytes a second
  PutLow(file, 1, 2);
  PutLow(file, 8, 2);
  PutLow(file, 0, 4);
  Put(file, "XWHD");  // at 40
  PutLow(file, 16, 4);
  PutHigh(file, 22050, 2);  // at 48
  file.resize(64);
  Put(file, "data");
  PutLow(file, static_cast<uint32_t>(samples.size()), 4);
  file.insert(file.end(), samples.begin(), samples.end());
  return file;
}

// `packets` are 34 bytes for each 64 samples.
inline Bytes MakeAiff(const Bytes& packets) {
  Bytes file;
  Put(file, "FORM");
  PutHigh(file, 0, 4);
  Put(file, "AIFCCOMM");
  PutHigh(file, 24, 4);
  PutHigh(file, 1, 2);  // at 20: channels
  PutHigh(file, static_cast<uint32_t>(packets.size() / 34), 4);
  PutHigh(file, 16, 2);
  PutHigh(file, 0x400DAC44, 4);  // at 28: 22050 as a float
  file.resize(file.size() + 6);
  Put(file, "ima4");  // at 38
  PutHigh(file, 0, 2);
  Put(file, "SSND");
  PutHigh(file, static_cast<uint32_t>(packets.size()) + 8, 4);
  PutHigh(file, 0, 4);
  PutHigh(file, 0, 4);
  file.insert(file.end(), packets.begin(), packets.end());
  return file;
}
