#include "host/desktop/sdl_sound.h"

#include <string>
#include <thread>
#include <vector>

#include "host/base/clock.h"

namespace host {
namespace {

constexpr int64_t kIdleTime = 5000;       // ms
constexpr int64_t kReconnectTime = 1000;  // ms between two tries

// The name of the way that sound takes on this computer; empty when there is none.
const std::string& StartSystem() {
  static const std::string driver = [] {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return "";
    // To tell of these, the sound's threads would call the display, which may be gone.
    SDL_EventState(SDL_AUDIODEVICEADDED, SDL_IGNORE);
    SDL_EventState(SDL_AUDIODEVICEREMOVED, SDL_IGNORE);
    return SDL_GetCurrentAudioDriver();
  }();
  return driver;
}

}  // namespace

SdlSound::~SdlSound() {
  Close();
  GiveBack();
}

bool SdlSound::IsThere() const { return !StartSystem().empty() && SDL_GetNumAudioDevices(0) != 0; }

bool SdlSound::Start(int32_t rate, int32_t bits) {
  if (StartSystem().empty()) return false;
  if (rate != openRate_ || bits != openBits_) GiveBack();
  openRate_ = rate;
  openBits_ = bits;
  if (device_ == 0 && !Take() && !Reconnect(Now())) return false;
  SDL_PauseAudioDevice(device_, 0);
  return true;
}

void SdlSound::Stop() {
  SDL_PauseAudioDevice(device_, 1);
  idleSince_ = Now();
}

void SdlSound::Tend(int64_t now) {
  const bool lost = device_ != 0 && SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED;
  if (lost) unheardUntil_ = now;
  if (lost || (!IsOpen() && now - idleSince_ > kIdleTime)) GiveBack();
  if (device_ != 0 || !IsOpen()) return;
  PlayUnheard(now);
  if (Reconnect(now)) SDL_PauseAudioDevice(device_, 0);
}

bool SdlSound::Take() {
  if (IsGivingBack()) return false;
  SDL_AudioSpec wanted{};
  wanted.freq = openRate_;
  wanted.format = openBits_ == 8 ? AUDIO_U8 : AUDIO_S16SYS;
  wanted.channels = 1;
  wanted.samples = openRate_ > 22050 ? 1024 : 512;  // a fortieth of a second
  wanted.callback = Fill;
  wanted.userdata = this;
  device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  return device_ != 0;
}

// SDL keeps its connection to a server that has gone, so it has to begin anew. Only on the same way
// as before: another would seize the sound card, which the server needs when it comes back.
bool SdlSound::Reconnect(int64_t now) {
  if (now < nextReconnect_ || IsGivingBack()) return false;
  nextReconnect_ = now + kReconnectTime;
  return SDL_AudioInit(StartSystem().c_str()) == 0 && Take();
}

void SdlSound::PlayUnheard(int64_t now) {
  const int64_t samples = now * openRate_ / 1000 - unheardUntil_ * openRate_ / 1000;
  std::vector<std::byte> nowhere(static_cast<size_t>(samples * openBits_ / 8));
  if (!nowhere.empty()) Read(nowhere.data(), nowhere.size());
  unheardUntil_ = now;
}

// The server has to agree, which takes some milliseconds. One that hangs never does, and must not
// hold up the program.
void SdlSound::GiveBack() {
  if (device_ == 0) return;
  std::packaged_task<void()> close([device = device_] { SDL_CloseAudioDevice(device); });
  givenBack_ = close.get_future();
  std::thread(std::move(close)).detach();
  device_ = 0;
  givenBack_.wait_for(std::chrono::milliseconds(200));
}

bool SdlSound::IsGivingBack() const {
  return givenBack_.valid() &&
         givenBack_.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

void SdlSound::Fill(void* device, Uint8* to, int size) {
  static_cast<SdlSound*>(device)->Read(reinterpret_cast<std::byte*>(to), static_cast<size_t>(size));
}

}  // namespace host
