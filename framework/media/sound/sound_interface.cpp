#include "framework/media/sound/sound_interface.h"

#include <algorithm>
#include <utility>

#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_engine.h"

namespace {

SSoundEngine& Engine() { return SSoundEngine::Get(); }
SSoundOutput* Output() { return Engine().GetOutput(); }

// Null while sound is off.
SSoundManager* Manager() { return SoundIsOn() ? &Output()->GetManager() : nullptr; }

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

bool SoundStartup(const SSoundSettings* override) { return SoundInitEngine(override); }
void SoundShutdown() { SoundShutdownEngine(); }

bool SoundIsOn() { return Engine().IsOn(); }

void SoundSetOn(bool on) {
  if (!on) SoundStopAll();
  SoundBeginUpdate();
  Engine().SetWanted(on);
  SoundEndUpdate();
}

void SoundSetVolume(int percent) {
  SoundBeginUpdate();
  SoundSetDeviceVolume(percent);
  SoundEndUpdate();
}

void SoundChangeVolume(int delta) { SoundSetVolume(SoundGetVolume() + delta); }

uint16_t SoundGetVolume() { return SoundGetDeviceVolume(); }

void SoundFadeOutAll() {
  if (Output()) Output()->FadeOutAll();
}

void SoundAddListener(SMsgReceiver* receiver) { Engine().AddListener(receiver); }
void SoundRemoveListener(SMsgReceiver* receiver) { Engine().RemoveListener(receiver); }
void SoundNotifyAvailability() { Engine().NotifyAvailability(); }
void SoundNotifyOnState() { Engine().NotifyOnState(); }
void SoundBeginUpdate() { Engine().BeginUpdate(); }
void SoundEndUpdate() { Engine().EndUpdate(); }

void SoundService() {
  if (Output()) Output()->Service();
}

bool SoundUpdateClock() { return Output() && Output()->UpdateClock(); }

uint32_t SoundGetRingBytes() { return SoundGetBufferCount() * SoundGetBufferSize(); }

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
