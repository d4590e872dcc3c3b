#include "framework/media/sound/sound_file.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "framework/media/sound/ima_adpcm.h"
#include "framework/media/sound/sound_engine.h"

namespace {

constexpr uint32_t kPlayedRate = 22050;

// One chunk of a file: its position, and the size that its header gives.
struct Chunk {
  size_t start = 0;  // of its header
  uint32_t size = 0;
  bool found = false;
};

class FileBytes {
 public:
  FileBytes(std::span<const uint8_t> bytes, bool lowByteFirst)
      : bytes_(bytes), lowByteFirst_(lowByteFirst) {}

  bool HasTag(size_t at, const char* tag) const {
    return at + 4 <= bytes_.size() && std::memcmp(&bytes_[at], tag, 4) == 0;
  }
  uint32_t Get(size_t at, int width) const {
    uint32_t value = 0;
    for (int i = 0; i < width; ++i)
      value = value << 8 | bytes_[at + (lowByteFirst_ ? width - 1 - i : i)];
    return value;
  }
  // Finds two chunks, in either order. False when the bytes end first.
  bool FindChunks(const char* formatTag, Chunk& format, const char* dataTag, Chunk& data) const {
    for (uint64_t at = 12; !format.found || !data.found;) {
      if (at + 8 > bytes_.size()) return false;
      const Chunk chunk{static_cast<size_t>(at), Get(at + 4, 4), true};
      if (HasTag(at, formatTag)) format = chunk;
      if (HasTag(at, dataTag)) data = chunk;
      at += 8 + uint64_t{chunk.size};  // the program's files have no padding between chunks
    }
    return true;
  }
  // Whether the chunk lies within the bytes and has at least this much data.
  bool Holds(const Chunk& chunk, uint32_t atLeast) const {
    return chunk.size >= atLeast && uint64_t{chunk.start} + 8 + chunk.size <= bytes_.size();
  }

 private:
  std::span<const uint8_t> bytes_;
  bool lowByteFirst_;
};

// The fields of a WAVE file's 'fmt ' chunk.
struct WaveFormat {
  uint32_t tag, channels, rate, bytesPerSecond, blockAlign;

  WaveFormat(const FileBytes& file, const Chunk& chunk)
      : tag(file.Get(chunk.start + 8, 2)),
        channels(file.Get(chunk.start + 10, 2)),
        rate(file.Get(chunk.start + 12, 4)),
        bytesPerSecond(file.Get(chunk.start + 16, 4)),
        blockAlign(file.Get(chunk.start + 20, 2)) {}

  uint32_t Bits() const {
    const uint64_t samplesPerSecond = uint64_t{channels} * rate;
    return samplesPerSecond ? static_cast<uint32_t>(uint64_t{bytesPerSecond} * 8 / samplesPerSecond)
                            : 0;
  }
};
constexpr uint32_t kWaveFormatSize = 14;
constexpr uint32_t kPcmTag = 1, kImaTag = 17;

// The rate of an AIFF file is an 80-bit floating-point number.
uint32_t GetExtended(const FileBytes& file, size_t at) {
  const uint32_t signAndExponent = file.Get(at, 2);
  const uint32_t shift = 16414 - (signAndExponent & 0x7FFF);
  if ((signAndExponent & 0x8000) || shift > 31) return 0;
  return file.Get(at + 2, 4) >> shift;
}
constexpr uint32_t kCommonSize = 22;

SoundFileError CheckWave(std::span<const uint8_t> start) {
  using enum SoundFileError;
  const FileBytes file(start, true);
  if (!file.HasTag(8, "WAVE")) return kUnknownFormat;
  if (start.size() < 62) return kBufferTooSmall;
  Chunk fmt, data;
  if (!file.FindChunks("fmt ", fmt, "data", data) || !file.Holds(fmt, kWaveFormatSize)) {
    return kBufferTooSmall;
  }
  const WaveFormat format(file, fmt);
  if (format.tag != kPcmTag) return kEncoding;
  if (format.rate != kPlayedRate) return kRate;
  if (format.channels != 1) return kChannels;
  if (format.Bits() != 8) return kBits;
  // The embedded header always lies right behind a 'fmt ' chunk of 20 bytes.
  const bool hasXwavHeader =
      file.HasTag(40, "XWHD") && start[60] == 0 && start[48] == 0x56 && start[49] == 0x22;
  return hasXwavHeader ? kNone : kNoXwavHeader;
}

SoundFileError CheckAiff(std::span<const uint8_t> start) {
  using enum SoundFileError;
  const FileBytes file(start, false);
  if (!file.HasTag(8, "AIFC")) return kEncoding;
  Chunk common, data;
  if (!file.FindChunks("COMM", common, "SSND", data) || !file.Holds(common, kCommonSize)) {
    return kBufferTooSmall;
  }
  if (!file.HasTag(common.start + 26, "ima4")) return kEncoding;
  if (file.Get(common.start + 8, 2) != 1) return kChannels;
  if (GetExtended(file, common.start + 16) != kPlayedRate) return kRate;
  return kNone;
}

std::optional<SoundFileData> ParseWave(const FileBytes& file) {
  Chunk fmt, data;
  if (!file.FindChunks("fmt ", fmt, "data", data) || !file.Holds(fmt, kWaveFormatSize)) return {};
  const WaveFormat format(file, fmt);
  SoundFileData result;
  if (format.tag == kPcmTag) {
    result.format = sound::MakeFormat(format.rate, format.channels, format.Bits());
    result.unitSize = sound::BytesPerFrame(result.format);
  } else if (format.tag == kImaTag && format.Bits() == 4 &&
             format.blockAlign > 4 * format.channels) {
    result.encoding = SoundFileData::Encoding::kImaWave;
    result.format = sound::MakeFormat(format.rate, format.channels, 16);
    result.unitSize = format.blockAlign;
    result.unitFrames = (format.blockAlign / format.channels - 4) * 2 + 1;
  }
  result.offset = static_cast<uint32_t>(data.start + 8);
  result.size = data.size;
  return result;
}

std::optional<SoundFileData> ParseAiff(const FileBytes& file) {
  Chunk common, data;
  if (!file.FindChunks("COMM", common, "SSND", data) || !file.Holds(common, kCommonSize) ||
      data.size < 8) {
    return {};
  }
  const uint32_t channels = file.Get(common.start + 8, 2);
  SoundFileData result;
  result.encoding = SoundFileData::Encoding::kImaAiff;
  result.format = sound::MakeFormat(GetExtended(file, common.start + 16), channels, 16);
  result.unitSize = kImaPacketBytes * channels;
  result.unitFrames = kImaPacketSamples;
  result.offset = static_cast<uint32_t>(data.start + 16);
  result.size = data.size - 8;
  return result;
}

}  // namespace

SoundFileError CheckSoundFileHeader(std::span<const uint8_t> start) {
  const FileBytes file(start, true);
  SoundFileError error = SoundFileError::kUnknownFormat;
  if (start.size() < 24) {
    error = SoundFileError::kBufferTooSmall;
  } else if (file.HasTag(0, "RIFF")) {
    error = CheckWave(start);
  } else if (file.HasTag(0, "FORM")) {
    error = CheckAiff(start);
  }
  SSoundEngine::Get().SetHeaderError(error);
  return error;
}

SoundFileError SoundGetHeaderError() { return SSoundEngine::Get().GetHeaderError(); }

void SoundGetHeaderErrorText(char* buffer, int size) {
  static constexpr const char* kReasons[] = {
      "",
      "Unrecognized file format.",
      "WAVE PCM file does not contain the embedded XWAV header.",
      "Unsupported encoding.",
      "Unsupported number of bits.",
      "Unsupported sample rate.",
      "Unsupported number of channels.",
      "Header buffer too small.",
  };
  if (!buffer || size <= 0) return;
  buffer[0] = '\0';
  const SoundFileError error = SoundGetHeaderError();
  if (error == SoundFileError::kNone) return;
  std::snprintf(buffer, size,
                "  sound error: %s\n"
                " Must be either\n"
                "  WAVE-XWAV, PCM, 22050Hz, 8bit, mono, or\n"
                "  AIFF, IMA-ADPCM, 22050Hz, 16bit, mono\n",
                kReasons[static_cast<int>(error)]);
}

std::optional<SoundFileData> ParseSoundFile(std::span<const uint8_t> start) {
  const bool isWave = FileBytes(start, true).HasTag(0, "RIFF");
  const FileBytes file(start, isWave);
  const auto data = isWave ? ParseWave(file) : ParseAiff(file);
  return data && data->format != 0 && data->size > 0 ? data : std::nullopt;
}
