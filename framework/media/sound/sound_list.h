// A short script of sounds and silent pauses that play on one channel, one after the other.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/foundation/weak_ref.h"

class SSound;

class SSoundListObj {
 public:
  explicit SSoundListObj(SSound* first = nullptr);
  virtual ~SSoundListObj() = default;

  // The list does not own its sounds: one that is gone becomes a pause of no length.
  void AddSound(SSound& sound);
  void AddPause(uint32_t milliseconds);
  void Clear() { entries_.clear(); }
  bool IsEmpty() const { return entries_.empty(); }
  int16_t Count() const { return static_cast<int16_t>(entries_.size()); }

  // Whether Play first ends what the channel was playing. It does unless told otherwise.
  void SetInterrupt(bool interrupt) { interrupt_ = interrupt; }

  // Plays the whole list on the channel; -1 takes the channel of its first sound. Each sound
  // reports its end. After the first entry that is refused the rest is dropped and reports nothing.
  bool Play(int channel = -1);
  // Puts the whole list behind what the channel plays, without interrupting that.
  bool QueueAll(int channel);

  // The list to pass where none is wanted: always empty.
  static SSoundListObj& GetGlobal();

 private:
  struct Entry {
    SWeakRef<SSound> sound;  // null: a pause
    uint32_t pause;
  };
  std::vector<Entry> entries_;
  bool interrupt_ = true;
};
