#include "tools/content/wave.h"

#include <gtest/gtest.h>

#include <cmath>

#include "framework/media/sound/ima_adpcm.h"
#include "framework/media/sound/sound_file.h"
#include "tools/content/synth.h"

namespace {

std::span<const uint8_t> Bytes(const std::string& file) {
  return {reinterpret_cast<const uint8_t*>(file.data()), file.size()};
}

TEST(WaveTest, TheProgramPlaysWhatWasMade) {
  Wave wave;
  PlayNote(wave, *FindInstrument("bell"), {0, 0.5, 440, 0.5});
  const std::string file = ToSoundFile(wave);
  ASSERT_EQ(CheckSoundFileHeader(Bytes(file).first(256)), SoundFileError::kNone);
  const auto data = ParseSoundFile(Bytes(file));
  ASSERT_TRUE(data);
  ASSERT_EQ(data->offset + data->size, file.size());

  std::vector<int16_t> samples(data->size / 34 * 64);
  DecodeImaPackets(Bytes(file).data() + data->offset, data->size / 34, 1, samples.data());
  ASSERT_GE(samples.size(), wave.size());
  double signal = 0, noise = 0;
  for (size_t i = 0; i < wave.size(); ++i) {
    signal += wave[i] * wave[i];
    noise += std::pow(wave[i] - samples[i] / 32768.0, 2);
  }
  EXPECT_GT(10 * std::log10(signal / noise), 30);  // decibels
}

TEST(WaveTest, SurvivesTheLoudestSteps) {
  Wave wave;
  for (int i = 0; i < 6400; ++i) wave.push_back(i / 50 % 2 ? 1.0f : -1.0f);
  const std::string file = ToSoundFile(wave);
  const auto data = ParseSoundFile(Bytes(file));
  std::vector<int16_t> samples(data->size / 34 * 64);
  DecodeImaPackets(Bytes(file).data() + data->offset, data->size / 34, 1, samples.data());
  for (size_t i = 49; i < samples.size(); i += 50) EXPECT_NEAR(samples[i] / 32768.0, wave[i], 0.1);
}

TEST(WaveTest, TrimsAndLevels) {
  Wave wave(ToFrames(0.5));
  PlayHum(wave, 0.5, 0.4, std::vector<double>{300, 300}, 0.1);
  wave.resize(ToFrames(2));
  TrimSilence(wave);
  EXPECT_NEAR(ToSeconds(wave.size()), 0.46, 0.02);
  SetLoudness(wave, 0.12);
  EXPECT_NEAR(GetLoudness(wave), 0.12, 0.001);

  Wave spike(ToFrames(1));
  spike[100] = 0.01f;
  SetLoudness(spike, 0.5);
  EXPECT_LE(spike[100], 0.71f);  // rather too soft than cut off

  Wave silence(ToFrames(1));
  TrimSilence(silence);
  EXPECT_TRUE(silence.empty());
  SetLoudness(silence, 0.12);
  EXPECT_EQ(GetLoudness(silence), 0);
}

}  // namespace
