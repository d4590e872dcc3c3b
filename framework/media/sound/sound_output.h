// The lowest layer of the sound engine: the device, the blocks that are mixed ahead for it, and the
// engine's clock. The program itself uses sound_interface.h.
//
// Some two seconds are mixed ahead, so sound goes on while the program is busy. When something
// changes, the blocks that wait are mixed again where they are; a new sound is therefore heard
// after SoundGetLatency bytes. The device closes at the end of the block in which the last sound
// ends.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/media/sound/sound_interface.h"
#include "framework/media/sound/sound_manager.h"
#include "framework/media/sound/sound_settings.h"

namespace host {
class SoundDevice;
}

class SSoundOutput {
 public:
  SSoundOutput(host::SoundDevice& device, const SSoundSettings& settings);
  ~SSoundOutput();  // leaves the device closed, at the level that it had
  SSoundOutput(const SSoundOutput&) = delete;
  SSoundOutput& operator=(const SSoundOutput&) = delete;

  SSoundManager& GetManager() { return *manager_; }  // the one that is heard
  SoundTime GetTime() const;

  // What was mixed from this time on is no longer right.
  void MarkBuffersFrom(SoundTime start);
  // Brings the output up to date after a change: opens it, or mixes marked blocks again.
  void Kick();
  // Ends what has been heard, and mixes new blocks for those that were played.
  void Service();

  // The level in percent.
  void SetVolume(int percent);
  uint16_t GetVolume() const;
  void FadeOutAll();

  // Moving the sounds of a screen container out of the way and back. They go on at the next
  // `UpdateClock`, which then answers true.
  SoundSlot SuspendManager();
  void ResumeManager(SoundSlot manager);
  bool UpdateClock();

 private:
  struct Buffer {
    SoundTime start = 0;
    bool mixed = false;  // holds what it should
    std::vector<uint8_t> samples;

    SoundTime GetEnd() const { return start + static_cast<SoundTime>(samples.size()); }
  };

  Buffer& Block(int64_t number) { return ring_[number % ring_.size()]; }
  void MixBuffer(Buffer& buffer);
  void MixBufferAgain(Buffer& buffer);
  void FillBuffer(Buffer& buffer);
  void WriteNextBuffer();
  bool Open();
  void Close();
  SoundSlot ReplaceManager(SoundSlot manager);

  host::SoundDevice& device_;
  const SoundFormat format_;
  const int channelCount_;
  SoundSlot manager_;
  std::vector<Buffer> ring_;
  std::vector<uint8_t> mix_;
  // Blocks since the device was opened.
  int64_t written_ = 0;
  int64_t completed_ = 0;
  SoundTime clockBase_ = 0;      // engine time when the device was opened
  bool restartPending_ = false;  // restored sounds wait for the next clock update
  int savedVolume_ = -1;         // the device's own, while we change it
};
