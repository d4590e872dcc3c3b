#include "framework/media/sound/sound_engine.h"

#include <utility>

#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "host/desktop/desktop.h"

namespace {

constexpr uint32_t kAvailabilityChanged = 0x73617363;  // 'sasc'
constexpr uint32_t kOnStateChanged = 0x736F6F63;       // 'sooc'

constexpr uint16_t kNoVolume = 65535;

const SSoundSettings& Settings() { return SSoundEngine::Get().GetSettings(); }
SSoundOutput* Output() { return SSoundEngine::Get().GetOutput(); }

}  // namespace

// Never destroyed: at the exit its device may be gone, and what goes later may still stop a sound.
SSoundEngine& SSoundEngine::Get() {
  static SSoundEngine* const engine = new SSoundEngine;
  return *engine;
}

void SSoundEngine::SetOverride(const SSoundSettings* override) {
  override_ = override ? *override : SSoundSettings();
  settings_.reset();
}

const SSoundSettings& SSoundEngine::GetSettings() {
  if (!settings_) settings_ = LoadSoundSettings(override_);
  return *settings_;
}

bool SSoundEngine::Start(const SSoundSettings* override) {
  if (output_) return true;
  host::SoundDevice& device = host::Desktop::Current().Sound();
  if (!device.IsThere()) return false;
  SetOverride(override);
  output_ = std::make_unique<SSoundOutput>(device, GetSettings());
  const int volume = SoundReadVolumeSetting();
  if (volume >= 0 && volume <= 100) output_->SetVolume(volume);
  return true;
}

void SSoundEngine::Stop() {
  if (!output_) return;
  const auto volume = static_cast<int16_t>(output_->GetVolume());
  output_.reset();
  SoundWriteVolumeSetting(volume);
}

// --- Listeners

void SSoundEngine::AddListener(SMsgReceiver* receiver) {
  std::erase(listeners_, nullptr);
  RemoveListener(receiver);
  listeners_.push_back(receiver);
}

void SSoundEngine::RemoveListener(SMsgReceiver* receiver) { std::erase(listeners_, receiver); }

void SSoundEngine::NotifyAvailability() const {
  TellListeners(kAvailabilityChanged, IsAvailable());
}

void SSoundEngine::NotifyOnState() const { TellListeners(kOnStateChanged, wanted_); }

void SSoundEngine::BeginUpdate() {
  if (updateDepth_++ == 0) wasAvailable_ = IsAvailable();
}

void SSoundEngine::EndUpdate() {
  if (--updateDepth_ > 0) return;
  if (wasAvailable_ != IsAvailable()) NotifyAvailability();
  NotifyOnState();
}

void SSoundEngine::TellListeners(uint32_t code, uint32_t parameter) const {
  for (SMsgReceiver* listener : listeners_) {
    if (listener) PostMsg(std::make_unique<SCodeMsg>(listener, code, parameter));
  }
}

// --- The settings of the engine

void SoundSetSettings(const SSoundSettings* override) { SSoundEngine::Get().SetOverride(override); }
void SoundResetSettings() { SoundSetSettings(nullptr); }

int SoundGetChannelCount() { return Settings().channelCount; }
uint32_t SoundGetFileBufferSize() { return Settings().fileBufferSize * 1024; }
uint32_t SoundGetBufferCount() { return Settings().bufferCount; }
uint32_t SoundGetBufferSize() { return Settings().bufferSize * 1024; }
uint32_t SoundGetLatency() { return Settings().latency & ~15; }  // whole frames in every format
SoundFormat SoundGetWantedFormat() { return Settings().GetWantedFormat(); }

// --- The output of the engine

bool SoundInitEngine(const SSoundSettings* override) { return SSoundEngine::Get().Start(override); }
void SoundShutdownEngine() { SSoundEngine::Get().Stop(); }

SoundTime SoundGetTime() { return Output() ? Output()->GetTime() : 0; }

void SoundMarkBuffersFrom(SoundTime start) {
  if (Output()) Output()->MarkBuffersFrom(start);
}

void SoundKick() {
  if (Output()) Output()->Kick();
}

void SoundSetDeviceVolume(int percent) {
  if (Output()) Output()->SetVolume(percent);
}

uint16_t SoundGetDeviceVolume() { return Output() ? Output()->GetVolume() : kNoVolume; }

void SoundSuspendManager(SoundSlot& slot) {
  if (Output()) slot = Output()->SuspendManager();
}

void SoundResumeManager(SoundSlot& slot) {
  if (Output()) Output()->ResumeManager(std::move(slot));
}
