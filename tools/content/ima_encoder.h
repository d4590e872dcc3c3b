#pragma once

#include <cstdint>
#include <span>
#include <string>

// Packs 16-bit samples to 4 bits each, as DecodeImaPackets unpacks them. The last packet is filled
// up with silence.
std::string EncodeImaPackets(std::span<const int16_t> samples);
