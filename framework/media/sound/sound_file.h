// The two forms of sound file that the program plays.
//
//   WAVE   8-bit PCM with an embedded "XWHD" header: quick to convert, for short effects
//   AIFF-C IMA ADPCM, which unpacks to 16 bits: a quarter of the size, for speech and music
//
// Both are mono at 22,050 Hz. The embedded header tells the program's own WAVE files from others;
// nothing but its tag and rate is read.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>

#include "framework/media/sound/sound_format.h"

enum class SoundFileError : uint16_t {
  kNone,
  kUnknownFormat,
  kNoXwavHeader,
  kEncoding,
  kBits,
  kRate,
  kChannels,
  kBufferTooSmall,  // the headers are not wholly among the bytes given
};

// Judges a sound file by its first bytes. The engine keeps the result as its last header error.
SoundFileError CheckSoundFileHeader(std::span<const uint8_t> start);
SoundFileError SoundGetHeaderError();
// The last error as lines for whoever makes sounds: empty without one, cut to `size` - 1
// characters.
void SoundGetHeaderErrorText(char* buffer, int size);

// Where the samples of a file lie, and in what form.
struct SoundFileData {
  enum class Encoding { kPcm, kImaWave, kImaAiff };
  Encoding encoding = Encoding::kPcm;
  SoundFormat format = 0;   // after decoding
  uint32_t unitSize = 1;    // bytes that must be read as a whole: a frame, or a packet of codes
  uint32_t unitFrames = 1;  // what they hold
  uint32_t offset = 0;
  uint32_t size = 0;  // as the file says; more than there is if the file was cut off
};

// Nothing when the file can't be played. Check it first.
std::optional<SoundFileData> ParseSoundFile(std::span<const uint8_t> start);
