// The channels that play together. One manager is current; those that screens have set aside keep
// their queues and stand still (see sound_output.h).
//
// Operations on a channel that doesn't exist answer false and report nothing.
#pragma once

#include <deque>
#include <vector>

#include "framework/media/sound/sound_channel.h"

class SSoundManager {
 public:
  SSoundManager(int channelCount, SoundFormat format);
  SSoundManager(const SSoundManager&) = delete;
  SSoundManager& operator=(const SSoundManager&) = delete;

  // On the first free channel, but never on the last.
  bool Play(SSound& sound, bool loop);
  bool QueueOnChannel(int channel, SSound& sound, bool loop);
  bool PlayOnChannel(int channel, SSound& sound, bool loop);
  bool QueuePause(int channel, uint32_t milliseconds, bool loop, SMsgReceiver* receiver,
                  uint32_t parameter);
  bool PlayPauseOnChannel(int channel, uint32_t milliseconds, bool loop, SMsgReceiver* receiver,
                          uint32_t parameter);

  bool StopChannel(int channel, bool notify);
  bool StopAll(bool notify);
  bool StopSound(const SSound& sound, bool notify);
  bool StopSoundOnChannel(int channel, const SSound& sound, bool notify);
  bool StopObject(const SXResFile* resources, bool notify);
  bool KeepOnly(const SSound& sound, bool notify);

  bool PauseChannel(int channel);
  bool ResumeChannel(int channel);
  bool TogglePauseChannel(int channel);
  bool PauseAll();
  bool ResumeAll();
  bool TogglePauseAll();  // pauses unless everything is paused

  bool IsEmpty() const;
  bool AllPaused() const;
  bool AnyPlaying() const;
  bool IsChannelFree(int channel) const;
  bool IsChannelPaused(int channel) const;
  bool IsChannelPlaying(int channel) const;
  int FindChannelQueuing(const SSound& sound) const;  // -1: none
  int FindChannelPlaying(const SSound& sound) const;
  bool IsQueuedOnChannel(int channel, const SSound& sound) const;
  bool IsAtHeadOfChannel(int channel, const SSound& sound) const;
  int LastChannel() const { return static_cast<int>(channels_.size()) - 1; }

  // Whether this manager is the one that is heard. Answers whether all its sounds could go on.
  bool SetOutputActive(bool active);
  bool IsActive() const { return active_; }

  // Where a sound can begin, at the earliest.
  SoundTime Now() const;

  // Up to where output has been mixed. Set by the output.
  SoundTime WriteHead() const { return writeHead_; }
  void SetWriteHead(SoundTime time) { writeHead_ = time; }

  void RetireItems(SoundTime until);

  // Fills a stretch of output with everything that plays in it.
  void Mix(SoundTime start, uint32_t size, uint8_t* to);

 private:
  bool HasChannel(int channel) const { return channel >= 0 && channel <= LastChannel(); }
  bool Changed(bool changed) const;  // answers its argument

  std::deque<SSoundChannel> channels_;
  const SoundFormat format_;
  std::vector<std::vector<uint8_t>> rendered_;  // the stretch being mixed, for each channel
  std::vector<const void*> heard_;              // those that have something in it
  SoundTime writeHead_ = 0;
  bool active_ = false;
};
