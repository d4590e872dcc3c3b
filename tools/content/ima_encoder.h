#pragma once

#include <cstdint>
#include <span>
#include <string>

inline constexpr int kImaPacketSamples = 64;

// Packs 16-bit samples to 4 bits each, in packets of 34 bytes for 64 samples, as the program
// unpacks them. The last packet is filled up with silence.
std::string EncodeImaPackets(std::span<const int16_t> samples);
