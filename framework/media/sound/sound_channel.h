// One channel of the mixer: a queue of sounds and pauses that play one after the other.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>

#include "framework/foundation/weak_ref.h"
#include "framework/media/sound/sound_source.h"

class SMsgReceiver;
class SSoundManager;

// Engine time counts the bytes of output that have been played since the program started. It stands
// still while nothing plays.
using SoundTime = int64_t;

class SSoundChannel {
 public:
  SSoundChannel(SSoundManager& manager, SoundFormat format) : manager_(manager), format_(format) {}

  // Puts a sound or a pause behind what the channel plays. False, and nothing is changed or
  // reported, when the item can't be played.
  bool Enqueue(const SSound& sound, bool loop);
  bool EnqueuePause(uint32_t milliseconds, bool loop, SMsgReceiver* receiver, uint32_t parameter);

  void Stop(bool notify);

  // What stands behind a removed item moves up; the next one then plays from where the removed one
  // stood. Answers whether there was anything to remove.
  bool RemoveSound(const SSound& sound, bool notify);
  bool RemoveFrom(const SXResFile* resources, bool notify);
  bool KeepOnly(const SSound& sound, bool notify);

  void Pause();
  void Resume();
  bool IsPaused() const { return paused_; }

  bool IsEmpty() const { return items_.empty(); }
  bool IsPlaying() const { return !items_.empty() && !paused_; }
  bool Holds(const SSound& sound) const;
  bool IsAtHead(const SSound& sound) const;

  // Files are closed while the channel doesn't play. What can't be opened again is dropped and
  // reports its end.
  void CloseSources();
  bool ReopenSources();

  // Ends the items that have been heard wholly by this time.
  void RetireItems(SoundTime until);

  // Writes what the channel plays from `start` on, with silence in the gaps. False when that is
  // nothing at all; `to` is then left alone.
  bool Render(SoundTime start, uint32_t size, uint8_t* to);

 private:
  struct Item {
    std::unique_ptr<SSoundSource> source;  // null: a pause
    std::optional<uint32_t> length;        // nothing: until its end shows
    bool loop = false;
    SWeakRef<SMsgReceiver> receiver;
    SWeakRef<SSound> sound;  // what to tell the receiver
    uint32_t parameter = 0;
  };

  static void SetLength(Item& item, uint32_t length);
  void Append(Item item);
  void Invalidate(SoundTime start) const;
  template <typename Condition>
  bool RemoveIf(Condition condition, bool notify);
  static void Notify(const Item& item);

  SSoundManager& manager_;
  const SoundFormat format_;
  std::deque<Item> items_;
  SoundTime start_ = 0;     // when the first item begins
  SoundTime pausedAt_ = 0;  // while paused
  bool paused_ = false;
};
