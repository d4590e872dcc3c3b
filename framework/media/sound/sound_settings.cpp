#include "framework/media/sound/sound_settings.h"

#include <optional>

#include "framework/platform/application.h"

namespace {

constexpr const char* kSection = "SOUND";
constexpr const char* kVolumeKey = "VOLUME";

struct Setting {
  const char* key;
  int32_t SSoundSettings::*value;
  int32_t standard, least, most;
};
constexpr int32_t kNoLimit = 0x7FFFFFFF;
constexpr Setting kSettings[] = {
    {"CHANNELCOUNT", &SSoundSettings::channelCount, 4, 1, 32},
    {"FILEBUFFERSIZE", &SSoundSettings::fileBufferSize, 63, 1, 4096},
    {"BUFFERCOUNT", &SSoundSettings::bufferCount, 48, 2, 1024},
    {"BUFFERSIZE", &SSoundSettings::bufferSize, 2, 1, 64},
    {"LATENCY", &SSoundSettings::latency, 2048, 0, kNoLimit},
    {"FORMATCHANNELS", &SSoundSettings::formatChannels, 1, -kNoLimit, kNoLimit},
    {"FORMATBITS", &SSoundSettings::formatBits, 16, -kNoLimit, kNoLimit},
    {"FORMATRATE", &SSoundSettings::formatRate, 22050, -kNoLimit, kNoLimit},
};

std::optional<int32_t> ReadPreference(const char* key) {
  SString text;
  int32_t value = 0;
  if (!TheApp() || !TheApp()->GetPrefs().GetValue(kSection, key, &text) || text.IsEmpty() ||
      !text.ToLong(&value)) {
    return std::nullopt;
  }
  return value;
}

}  // namespace

SSoundSettings LoadSoundSettings(const SSoundSettings& override) {
  SSoundSettings settings;
  const bool opened = TheApp() && TheApp()->GetPrefs().Open(SOpenMode::kRead);  // once for all
  for (const Setting& setting : kSettings) {
    int32_t& value = settings.*setting.value;
    value = override.*setting.value;
    if (value == -1) value = setting.standard;
    value = ReadPreference(setting.key).value_or(value);
    if (value < setting.least || value > setting.most) value = setting.standard;
  }
  if (opened) TheApp()->GetPrefs().Close();
  if (settings.latency > settings.bufferCount * settings.bufferSize * 1024) settings.latency = 2048;
  return settings;
}

SoundFormat SSoundSettings::GetWantedFormat() const {
  return (formatRate < 22050   ? sound::k11025Hz
          : formatRate < 44100 ? sound::k22050Hz
                               : sound::k44100Hz) &
         (formatChannels >= 2 ? sound::kStereo : sound::kMono) &
         (formatBits >= 16 ? sound::k16Bit : sound::k8Bit);
}

int16_t SoundReadVolumeSetting() {
  const int32_t percent = ReadPreference(kVolumeKey).value_or(-1);
  return percent == static_cast<int16_t>(percent) ? static_cast<int16_t>(percent) : int16_t{-1};
}

void SoundWriteVolumeSetting(int16_t percent) {
  if (!TheApp()) return;
  SString text;
  text.SetLong(percent);
  TheApp()->GetPrefs().SetValue(kSection, kVolumeKey, text);
}
