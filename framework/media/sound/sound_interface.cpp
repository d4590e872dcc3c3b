#include "framework/media/sound/sound_interface.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_output.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

namespace {

constexpr uint32_t kAvailabilityChanged = 0x73617363;  // 'sasc'
constexpr uint32_t kOnStateChanged = 0x736F6F63;       // 'sooc'

bool Started = false;
bool Wanted = true;
int UpdateDepth = 0;
bool WasAvailable = false;  // when the update began
std::vector<SWeakRef<SMsgReceiver>> Listeners;

bool IsAvailable() { return SoundIsOn() && SoundGetDeviceVolume() != 0; }

void TellListeners(uint32_t code, uint32_t parameter) {
  for (SMsgReceiver* listener : Listeners) {
    if (listener) PostMsg(std::make_unique<SCodeMsg>(listener, code, parameter));
  }
}

// Null while sound is off.
SSoundManager* Manager() { return SoundIsOn() ? SoundGetManager() : nullptr; }

bool Refuse(SSound& sound) {
  sound.NotifyEnd();
  return false;
}

// Calls an operation of the manager; false while sound is off.
template <typename Operation, typename... Arguments>
bool Ask(Operation operation, Arguments&&... arguments) {
  SSoundManager* const manager = Manager();
  return manager && (manager->*operation)(std::forward<Arguments>(arguments)...);
}

}  // namespace

// --- Engine ---

bool SoundStartup(const SSoundSettings* override) {
  if (!Started) Started = SoundInitEngine(override);
  return Started;
}

void SoundShutdown() {
  if (Started) SoundShutdownEngine();
  Started = false;
}

bool SoundIsOn() { return Started && Wanted; }

void SoundSetOn(bool on) {
  if (!on) SoundStopAll();
  SoundBeginUpdate();
  Wanted = on;
  SoundEndUpdate();
}

void SoundSetVolume(int percent) {
  SoundBeginUpdate();
  SoundSetDeviceVolume(percent);
  SoundEndUpdate();
}

void SoundChangeVolume(int delta) { SoundSetVolume(SoundGetVolume() + delta); }

uint16_t SoundGetVolume() { return SoundGetDeviceVolume(); }

void SoundAddListener(SMsgReceiver* receiver) {
  std::erase(Listeners, nullptr);
  SoundRemoveListener(receiver);
  Listeners.push_back(receiver);
}

void SoundRemoveListener(SMsgReceiver* receiver) { std::erase(Listeners, receiver); }

void SoundNotifyAvailability() { TellListeners(kAvailabilityChanged, IsAvailable()); }

void SoundNotifyOnState() { TellListeners(kOnStateChanged, Wanted); }

void SoundBeginUpdate() {
  if (UpdateDepth++ == 0) WasAvailable = IsAvailable();
}

void SoundEndUpdate() {
  if (--UpdateDepth > 0) return;
  if (WasAvailable != IsAvailable()) SoundNotifyAvailability();
  SoundNotifyOnState();
}

// --- Playing ---

bool SoundPlay(SSound& sound, bool loop) {
  return Manager() ? Manager()->Play(sound, loop) : Refuse(sound);
}

bool SoundQueueOnChannelAny(int channel, SSound& sound, bool loop) {
  return Manager() ? Manager()->QueueOnChannel(channel, sound, loop) : Refuse(sound);
}

bool SoundPlayOnChannelAny(int channel, SSound& sound, bool loop) {
  return Manager() ? Manager()->PlayOnChannel(channel, sound, loop) : Refuse(sound);
}

bool SoundPlayExclusiveAny(int channel, SSound& sound, bool loop) {
  if (SoundIsPlaying(sound)) {
    SoundKeepOnly(sound);
    return true;
  }
  SoundStopAll();
  return SoundPlayOnChannelAny(std::max(channel, 0), sound, loop);
}

bool SoundPlayUnlessPlayingAny(int channel, SSound& sound, bool loop) {
  if (SoundIsPlaying(sound)) return true;
  return channel < 0 ? SoundPlay(sound, loop) : SoundPlayOnChannelAny(channel, sound, loop);
}

bool SoundCheckNotLastChannel(int channel, SSound& sound) {
  return channel != SoundLastChannel() || Refuse(sound);
}

bool SoundQueueOnChannel(int channel, SSound& sound, bool loop) {
  return SoundCheckNotLastChannel(channel, sound) && SoundQueueOnChannelAny(channel, sound, loop);
}

bool SoundPlayOnChannel(int channel, SSound& sound, bool loop) {
  return SoundCheckNotLastChannel(channel, sound) && SoundPlayOnChannelAny(channel, sound, loop);
}

bool SoundPlayExclusiveOnChannel(int channel, SSound& sound, bool loop) {
  return SoundCheckNotLastChannel(channel, sound) && SoundPlayExclusiveAny(channel, sound, loop);
}

bool SoundPlayOnChannelUnlessPlaying(int channel, SSound& sound, bool loop) {
  return SoundCheckNotLastChannel(channel, sound) &&
         SoundPlayUnlessPlayingAny(channel, sound, loop);
}

bool SoundQueueOnLastChannel(SSound& sound, bool loop) {
  return SoundQueueOnChannelAny(SoundLastChannel(), sound, loop);
}

bool SoundPlayOnLastChannel(SSound& sound, bool loop) {
  return SoundPlayOnChannelAny(SoundLastChannel(), sound, loop);
}

bool SoundPlayExclusiveOnLastChannel(SSound& sound, bool loop) {
  return SoundPlayExclusiveAny(SoundLastChannel(), sound, loop);
}

bool SoundPlayOnLastChannelUnlessPlaying(SSound& sound, bool loop) {
  return SoundPlayUnlessPlayingAny(SoundLastChannel(), sound, loop);
}

bool SoundQueuePause(int channel, uint32_t milliseconds, bool loop, SMsgReceiver* receiver,
                     uint32_t parameter) {
  return Ask(&SSoundManager::QueuePause, channel, milliseconds, loop, receiver, parameter);
}

bool SoundPlayPauseOnChannel(int channel, uint32_t milliseconds, bool loop, SMsgReceiver* receiver,
                             uint32_t parameter) {
  return Ask(&SSoundManager::PlayPauseOnChannel, channel, milliseconds, loop, receiver, parameter);
}

// --- Stopping ---

bool SoundStopAll() { return SoundStopAllNotify(true); }
bool SoundStopAllNotify(bool notify) { return Ask(&SSoundManager::StopAll, notify); }
bool SoundStopSound(const SSound& sound, bool notify) {
  return Ask(&SSoundManager::StopSound, sound, notify);
}
bool SoundStopObject(const SXResFile* resources, bool notify) {
  return Ask(&SSoundManager::StopObject, resources, notify);
}
bool SoundKeepOnly(const SSound& sound, bool notify) {
  return Ask(&SSoundManager::KeepOnly, sound, notify);
}
bool SoundStopChannel(int channel, bool notify) {
  return Ask(&SSoundManager::StopChannel, channel, notify);
}
bool SoundStopSoundOnChannel(int channel, const SSound& sound, bool notify) {
  return Ask(&SSoundManager::StopSoundOnChannel, channel, sound, notify);
}

// --- Pausing ---

bool SoundPauseAll() { return Ask(&SSoundManager::PauseAll); }
bool SoundResumeAll() { return Ask(&SSoundManager::ResumeAll); }
bool SoundTogglePauseAll() { return Ask(&SSoundManager::TogglePauseAll); }
bool SoundPauseChannel(int channel) { return Ask(&SSoundManager::PauseChannel, channel); }
bool SoundResumeChannel(int channel) { return Ask(&SSoundManager::ResumeChannel, channel); }
bool SoundTogglePauseChannel(int channel) {
  return Ask(&SSoundManager::TogglePauseChannel, channel);
}

// --- Questions ---

bool SoundIsSilent() { return !Manager() || Manager()->IsEmpty(); }
bool SoundAllPaused() { return Ask(&SSoundManager::AllPaused); }
bool SoundAnyPlaying() { return Ask(&SSoundManager::AnyPlaying); }
bool SoundIsChannelFree(int channel) { return Ask(&SSoundManager::IsChannelFree, channel); }
bool SoundIsChannelPaused(int channel) { return Ask(&SSoundManager::IsChannelPaused, channel); }
bool SoundIsChannelPlaying(int channel) { return Ask(&SSoundManager::IsChannelPlaying, channel); }
int SoundFindChannelQueuing(const SSound& sound) {
  return Manager() ? Manager()->FindChannelQueuing(sound) : -1;
}
int SoundFindChannelPlaying(const SSound& sound) {
  return Manager() ? Manager()->FindChannelPlaying(sound) : -1;
}
bool SoundIsQueued(const SSound& sound) { return SoundFindChannelQueuing(sound) >= 0; }
bool SoundIsPlaying(const SSound& sound) { return SoundFindChannelPlaying(sound) >= 0; }
bool SoundIsQueuedOnChannel(int channel, const SSound& sound) {
  return Ask(&SSoundManager::IsQueuedOnChannel, channel, sound);
}
bool SoundIsAtHeadOfChannel(int channel, const SSound& sound) {
  return Ask(&SSoundManager::IsAtHeadOfChannel, channel, sound);
}
int SoundLastChannel() { return SoundGetChannelCount() - 1; }

// --- Screen containers ---

void SoundManagerDeleter::operator()(SSoundManager* manager) const { delete manager; }

void SoundContainerSuspend(SoundSlot& slot) {
  if (SoundIsOn()) SoundSuspendManager(slot);
}

void SoundContainerResume(SoundSlot& slot) {
  if (SoundIsOn()) {
    SoundResumeManager(slot);
  } else if (slot) {
    // Switched off meanwhile: whoever waits for the end of a sound has to go on.
    slot->StopAll(true);
    slot.reset();
  }
}

void SoundContainerRelease(SoundSlot& slot) { slot.reset(); }
