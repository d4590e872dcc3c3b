// IMA ADPCM: four bits for every 16-bit sample.
#pragma once

#include <cstddef>
#include <cstdint>

inline constexpr int kImaPacketBytes = 34, kImaPacketSamples = 64;

// As in AIFF-C: packets, one for each channel in turn. The decoder starts with what the first one
// says about its state and carries it on across the others, whose own word on it is less exact.
void DecodeImaPackets(const uint8_t* from, size_t packets, int channels, int16_t* to);

// As in WAVE: blocks of `blockSize` bytes, each with a full state for every channel.
void DecodeImaBlocks(const uint8_t* from, size_t blocks, size_t blockSize, int channels,
                     int16_t* to);
