#include "framework/media/sound/sound_manager.h"

#include <algorithm>

#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_engine.h"
#include "framework/media/sound/sound_mixing.h"

SSoundManager::SSoundManager(int channelCount, SoundFormat format) : format_(format) {
  for (int i = 0; i < channelCount; ++i) channels_.emplace_back(*this, format);
  rendered_.resize(channelCount);
}

SoundTime SSoundManager::Now() const { return active_ ? SoundGetTime() : writeHead_; }

bool SSoundManager::Changed(bool changed) const {
  if (changed && active_) SoundKick();
  return changed;
}

bool SSoundManager::Play(SSound& sound, bool loop) {
  for (int i = 0; i < LastChannel(); ++i) {
    SSoundChannel& channel = channels_[i];
    if (channel.IsEmpty() && !channel.IsPaused() && channel.Enqueue(sound, loop)) {
      return Changed(true);
    }
  }
  sound.NotifyEnd();
  return false;
}

bool SSoundManager::QueueOnChannel(int channel, SSound& sound, bool loop) {
  if (!HasChannel(channel)) return false;
  if (channels_[channel].Enqueue(sound, loop)) return Changed(true);
  sound.NotifyEnd();
  return false;
}

bool SSoundManager::PlayOnChannel(int channel, SSound& sound, bool loop) {
  if (!HasChannel(channel)) return false;
  channels_[channel].Stop(true);
  const bool accepted = channels_[channel].Enqueue(sound, loop);
  if (!accepted) sound.NotifyEnd();
  Changed(true);
  return accepted;
}

bool SSoundManager::QueuePause(int channel, uint32_t milliseconds, bool loop,
                               SMsgReceiver* receiver, uint32_t parameter) {
  return HasChannel(channel) &&
         Changed(channels_[channel].EnqueuePause(milliseconds, loop, receiver, parameter));
}

bool SSoundManager::PlayPauseOnChannel(int channel, uint32_t milliseconds, bool loop,
                                       SMsgReceiver* receiver, uint32_t parameter) {
  if (!HasChannel(channel)) return false;
  channels_[channel].Stop(true);
  const bool accepted = channels_[channel].EnqueuePause(milliseconds, loop, receiver, parameter);
  Changed(true);
  return accepted;
}

bool SSoundManager::StopChannel(int channel, bool notify) {
  if (!HasChannel(channel)) return false;
  channels_[channel].Stop(notify);
  return Changed(true);
}

bool SSoundManager::StopAll(bool notify) {
  for (SSoundChannel& channel : channels_) channel.Stop(notify);
  return Changed(true);
}

bool SSoundManager::StopSound(const SSound& sound, bool notify) {
  bool removed = false;
  for (SSoundChannel& channel : channels_) removed |= channel.RemoveSound(sound, notify);
  return Changed(removed);
}

bool SSoundManager::StopSoundOnChannel(int channel, const SSound& sound, bool notify) {
  return HasChannel(channel) && Changed(channels_[channel].RemoveSound(sound, notify));
}

bool SSoundManager::StopObject(const SXResFile* resources, bool notify) {
  bool removed = false;
  for (SSoundChannel& channel : channels_) removed |= channel.RemoveFrom(resources, notify);
  return Changed(removed);
}

bool SSoundManager::KeepOnly(const SSound& sound, bool notify) {
  bool removed = false;
  for (SSoundChannel& channel : channels_) removed |= channel.KeepOnly(sound, notify);
  return Changed(removed);
}

bool SSoundManager::PauseChannel(int channel) {
  if (!HasChannel(channel)) return false;
  channels_[channel].Pause();
  return Changed(true);
}

bool SSoundManager::ResumeChannel(int channel) {
  if (!HasChannel(channel)) return false;
  channels_[channel].Resume();
  return Changed(true);
}

bool SSoundManager::TogglePauseChannel(int channel) {
  return IsChannelPaused(channel) ? ResumeChannel(channel) : PauseChannel(channel);
}

bool SSoundManager::PauseAll() {
  for (SSoundChannel& channel : channels_) channel.Pause();
  return Changed(true);
}

bool SSoundManager::ResumeAll() {
  for (SSoundChannel& channel : channels_) channel.Resume();
  return Changed(true);
}

bool SSoundManager::TogglePauseAll() { return AllPaused() ? ResumeAll() : PauseAll(); }

bool SSoundManager::IsEmpty() const {
  return std::all_of(channels_.begin(), channels_.end(), [](auto& c) { return c.IsEmpty(); });
}

bool SSoundManager::AllPaused() const {
  return std::all_of(channels_.begin(), channels_.end(), [](auto& c) { return c.IsPaused(); });
}

bool SSoundManager::AnyPlaying() const {
  return std::any_of(channels_.begin(), channels_.end(), [](auto& c) { return c.IsPlaying(); });
}

bool SSoundManager::IsChannelFree(int channel) const {
  return !HasChannel(channel) || channels_[channel].IsEmpty();
}

bool SSoundManager::IsChannelPaused(int channel) const {
  return HasChannel(channel) && channels_[channel].IsPaused();
}

bool SSoundManager::IsChannelPlaying(int channel) const {
  return HasChannel(channel) && channels_[channel].IsPlaying();
}

int SSoundManager::FindChannelQueuing(const SSound& sound) const {
  for (int i = 0; i <= LastChannel(); ++i) {
    if (channels_[i].Holds(sound)) return i;
  }
  return -1;
}

int SSoundManager::FindChannelPlaying(const SSound& sound) const {
  for (int i = 0; i <= LastChannel(); ++i) {
    if (channels_[i].IsAtHead(sound)) return i;
  }
  return -1;
}

bool SSoundManager::IsQueuedOnChannel(int channel, const SSound& sound) const {
  return HasChannel(channel) && channels_[channel].Holds(sound);
}

bool SSoundManager::IsAtHeadOfChannel(int channel, const SSound& sound) const {
  return HasChannel(channel) && channels_[channel].IsAtHead(sound);
}

bool SSoundManager::SetOutputActive(bool active) {
  if (active == active_) return true;
  active_ = active;
  bool allOpen = true;
  for (SSoundChannel& channel : channels_) {
    if (active) {
      allOpen &= channel.ReopenSources();
    } else {
      channel.CloseSources();
    }
  }
  return allOpen;
}

void SSoundManager::RetireItems(SoundTime until) {
  for (SSoundChannel& channel : channels_) channel.RetireItems(until);
}

void SSoundManager::Mix(SoundTime start, uint32_t size, uint8_t* to) {
  heard_.clear();
  for (size_t i = 0; i < channels_.size(); ++i) {
    rendered_[i].resize(size);
    if (channels_[i].Render(start, size, rendered_[i].data()))
      heard_.push_back(rendered_[i].data());
  }
  SoundMixSamples(to, format_, heard_.data(), heard_.size(), size / sound::BytesPerFrame(format_));
}
