#include "framework/media/sound/sound_file.h"

#include <gtest/gtest.h>

#include "framework/media/sound/ima_adpcm.h"
#include "framework/media/sound/sound_mixing.h"
#include "tests/framework/media/sound/sound_samples.h"

namespace {

struct Damage {
  const char* what;
  bool aiff;
  size_t at;
  Bytes bytes;
  SoundFileError error;
};

TEST(SoundFileTest, TellsWhatIsWrongWithAFile) {
  using enum SoundFileError;
  const Damage cases[] = {
      {"sound WAVE", false, 0, {}, kNone},
      {"sound AIFF-C", true, 0, {}, kNone},
      {"neither", false, 0, {'O', 'g', 'g', 'S'}, kUnknownFormat},
      {"RIFF without WAVE", false, 8, {'A', 'V', 'I', ' '}, kUnknownFormat},
      {"no embedded header", false, 40, {'L', 'I', 'S', 'T'}, kNoXwavHeader},
      {"another rate in it", false, 48, {0x2B, 0x11}, kNoXwavHeader},
      {"another version of it", false, 60, {1}, kNoXwavHeader},
      {"WAVE with floats", false, 20, {3, 0}, kEncoding},
      {"plain AIFF", true, 8, {'A', 'I', 'F', 'F'}, kEncoding},
      {"AIFF-C, uncompressed", true, 38, {'N', 'O', 'N', 'E'}, kEncoding},
      {"16 bits", false, 28, {0x44, 0xAC, 0, 0}, kBits},
      {"WAVE at 44,100 Hz", false, 24, {0x44, 0xAC, 0, 0}, kRate},
      {"AIFF-C at 44,100 Hz", true, 28, {0x40, 0x0E}, kRate},
      {"stereo WAVE", false, 22, {2, 0}, kChannels},
      {"stereo AIFF-C", true, 20, {0, 2}, kChannels},
      {"data beyond the bytes given", false, 16, {0, 1, 0, 0}, kBufferTooSmall},
      {"a chunk of nearly 4 GB", false, 16, {0xF8, 0xFF, 0xFF, 0xFF}, kBufferTooSmall},
  };
  for (const Damage& damage : cases) {
    SCOPED_TRACE(damage.what);
    Bytes file = damage.aiff ? MakeAiff(Bytes(34)) : MakeWave(Bytes(100, 128));
    std::copy(damage.bytes.begin(), damage.bytes.end(), file.begin() + damage.at);
    EXPECT_EQ(CheckSoundFileHeader(file), damage.error);
    EXPECT_EQ(SoundGetHeaderError(), damage.error);
  }
  const Bytes wave = MakeWave(Bytes(100, 128));
  EXPECT_EQ(CheckSoundFileHeader({wave.data(), 20}), kBufferTooSmall);
  EXPECT_EQ(CheckSoundFileHeader({wave.data(), 40}), kBufferTooSmall);
}

TEST(SoundFileTest, WritesTheErrorForWhoeverMakesSounds) {
  char text[400] = "x";
  CheckSoundFileHeader(MakeWave(Bytes(1)));
  SoundGetHeaderErrorText(text, sizeof text);
  EXPECT_STREQ(text, "");

  CheckSoundFileHeader(Bytes(100));
  SoundGetHeaderErrorText(text, sizeof text);
  EXPECT_STREQ(text,
               "  sound error: Unrecognized file format.\n"
               " Must be either\n"
               "  WAVE-XWAV, PCM, 22050Hz, 8bit, mono, or\n"
               "  AIFF, IMA-ADPCM, 22050Hz, 16bit, mono\n");
  SoundGetHeaderErrorText(text, 8);
  EXPECT_STREQ(text, "  sound");
}

TEST(SoundFileTest, FindsTheSamples) {
  Bytes odd = MakeWave(Bytes(100, 128));
  const Bytes extra = {'n', 'o', 't', 'e', 3, 0, 0, 0, 1, 2, 3};  // no padding follows
  odd.insert(odd.begin() + 64, extra.begin(), extra.end());
  const auto wave = ParseSoundFile(odd);
  ASSERT_TRUE(wave);
  EXPECT_EQ(wave->offset, 64 + 11 + 8u);
  EXPECT_EQ(wave->size, 100u);
  EXPECT_EQ(wave->format, sound::MakeFormat(22050, 1, 8));

  const auto aiff = ParseSoundFile(MakeAiff(Bytes(68)));
  ASSERT_TRUE(aiff);
  EXPECT_EQ(aiff->size, 68u);
  EXPECT_EQ(aiff->format, sound::MakeFormat(22050, 1, 16));

  EXPECT_FALSE(ParseSoundFile(MakeWave({})));  // nothing to hear
}

TEST(ImaAdpcmTest, UnpacksPackets) {
  Bytes packet(34, 0x77);  // the largest steps upwards
  packet[0] = 0x01;        // from 256
  packet[1] = 0x00;
  int16_t samples[64];
  DecodeImaPackets(packet.data(), 1, 1, samples);
  EXPECT_EQ(samples[0], 256 + 11);
  EXPECT_EQ(samples[1], 256 + 41);
  EXPECT_EQ(samples[2], 256 + 104);
  EXPECT_EQ(samples[63], 32767);

  packet[1] = 0x7F;  // a step that no table has
  DecodeImaPackets(packet.data(), 1, 1, samples);
  EXPECT_EQ(samples[0], 32767);
}

TEST(ImaAdpcmTest, UnpacksBlocks) {
  const Bytes mono = {0, 1, 0, 0, 0x77, 0x77};
  int16_t samples[18];
  DecodeImaBlocks(mono.data(), 1, mono.size(), 1, samples);
  EXPECT_EQ(samples[0], 256);
  EXPECT_EQ(samples[1], 256 + 11);
  EXPECT_EQ(samples[2], 256 + 41);

  const Bytes stereo = {0, 1, 0, 0, 0, 0, 0, 0, 0x77, 0x77, 0x77, 0x77, 0xFF, 0xFF, 0xFF, 0xFF};
  DecodeImaBlocks(stereo.data(), 1, stereo.size(), 2, samples);
  EXPECT_EQ(samples[0], 256);
  EXPECT_EQ(samples[1], 0);
  EXPECT_EQ(samples[4], 256 + 41);
  EXPECT_EQ(samples[5], -41);
}

TEST(SoundMixingTest, ConvertsBetweenAllMonoFormats) {
  const uint8_t bytes[] = {0, 64, 128, 255};
  const int16_t words[] = {-32768, -16384, 0, 32512};
  int16_t out[8] = {};
  uint8_t outBytes[8] = {};
  const auto format = [](int rate, int bits) { return sound::MakeFormat(rate, 1, bits); };

  SoundConvert(out, format(22050, 16), bytes, format(22050, 8), 4);
  EXPECT_TRUE(std::equal(words, words + 4, out));
  SoundConvert(outBytes, format(22050, 8), words, format(22050, 16), 4);
  EXPECT_TRUE(std::equal(bytes, bytes + 4, outBytes));

  SoundConvert(outBytes, format(11025, 8), bytes, format(22050, 8), 2);
  EXPECT_EQ(outBytes[1], 128);
  // A higher rate repeats samples: nothing between them stays unset.
  SoundConvert(outBytes, format(44100, 8), bytes, format(11025, 8), 8);
  const uint8_t repeated[] = {0, 0, 0, 0, 64, 64, 64, 64};
  EXPECT_TRUE(std::equal(repeated, repeated + 8, outBytes));

  EXPECT_EQ(SoundSelectConverter(format(22050, 16), sound::MakeFormat(22050, 2, 16)), nullptr);
  EXPECT_NE(SoundSelectConverter(sound::MakeFormat(22050, 2, 16), sound::MakeFormat(22050, 2, 16)),
            nullptr);
}

TEST(SoundMixingTest, ClipsWhatIsTooLoud) {
  const int16_t loud[] = {30000, -30000, 100}, soft[] = {5000, -5000, -300};
  const void* words[] = {loud, soft};
  int16_t out[3];
  SoundMixSamples(out, sound::MakeFormat(22050, 1, 16), words, 2, 3);
  EXPECT_EQ(out[0], 32767);
  EXPECT_EQ(out[1], -32768);
  EXPECT_EQ(out[2], -200);

  const uint8_t a[] = {200, 20, 130}, b[] = {200, 20, 120};
  const void* bytes[] = {a, b};
  uint8_t outBytes[3];
  SoundMixSamples(outBytes, sound::MakeFormat(22050, 1, 8), bytes, 2, 3);
  EXPECT_EQ(outBytes[0], 255);
  EXPECT_EQ(outBytes[1], 0);
  EXPECT_EQ(outBytes[2], 122);
  SoundMixSamples(outBytes, sound::MakeFormat(22050, 1, 8), nullptr, 0, 3);
  EXPECT_EQ(outBytes[0], 128);
}

}  // namespace
