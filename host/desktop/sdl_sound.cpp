#include "host/desktop/sdl_sound.h"

#include "host/base/clock.h"

namespace host {
namespace {

constexpr int64_t kIdleTime = 5000;  // ms

bool StartSystem() {
  static const bool started = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  return started;
}

}  // namespace

SdlSound::~SdlSound() {
  Close();
  GiveBack();
}

bool SdlSound::IsThere() const { return StartSystem() && SDL_GetNumAudioDevices(0) != 0; }

bool SdlSound::Start(int32_t rate, int32_t bits) {
  if (!StartSystem()) return false;
  if (device_ == 0 || rate != openRate_ || bits != openBits_) {
    GiveBack();
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = bits == 8 ? AUDIO_U8 : AUDIO_S16SYS;
    wanted.channels = 1;
    wanted.samples = rate > 22050 ? 1024 : 512;  // a fortieth of a second
    wanted.callback = Fill;
    wanted.userdata = this;
    device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    openRate_ = rate;
    openBits_ = bits;
  }
  idleSince_ = -1;
  SDL_PauseAudioDevice(device_, 0);
  return device_ != 0;
}

void SdlSound::Stop() {
  SDL_PauseAudioDevice(device_, 1);
  idleSince_ = Now();
}

void SdlSound::RestWhenIdle(int64_t now) {
  if (device_ != 0 && idleSince_ >= 0 && now - idleSince_ > kIdleTime) GiveBack();
}

void SdlSound::GiveBack() {
  if (device_ != 0) SDL_CloseAudioDevice(device_);
  device_ = 0;
}

void SdlSound::Fill(void* device, Uint8* to, int size) {
  static_cast<SdlSound*>(device)->Read(reinterpret_cast<std::byte*>(to), static_cast<size_t>(size));
}

}  // namespace host
