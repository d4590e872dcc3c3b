#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <mutex>

namespace host {

// Where sound goes: one channel of plain samples, handed over in blocks.
//
// A block is read while it is played, not when it is queued. So the mixer can fill many blocks
// ahead, which carries the sound over a busy moment, and still rewrite them when another sound
// starts. The blocks belong to the caller and stay in place until they have been played or dropped.
class SoundDevice {
 public:
  virtual ~SoundDevice() = default;

  // Whether anything can be heard at all.
  virtual bool IsThere() const = 0;

  // Gets ready to play, without blocks, at position 0. Opening and closing for every sound is
  // cheap. `rate` is in samples a second; `bits` is 8 (unsigned) or 16 (signed).
  bool Open(int32_t rate, int32_t bits);

  // Drops all blocks.
  void Close();
  bool IsOpen() const { return open_; }

  // Plays the block after those that are queued already. When none is left there is silence, and
  // the position stands still.
  void Queue(const std::byte* block, size_t size);

  void Pause();
  void Resume();

  // Since `Open`. A block counts when its last sample has been handed to the device.
  int64_t BlocksPlayed() const;
  int64_t BytesPlayed() const;

  // Milliseconds until the present block ends; -1 while nothing plays. The program's wait ends
  // then, so that the mixer can fill the block anew.
  int64_t TimeToNextEnd() const;

  // Hold this while samples that are queued are being changed.
  std::unique_lock<std::mutex> Hold() const { return std::unique_lock(mutex_); }

  // 0 silent to 65535 full. Acts on what is played from now on.
  void SetVolume(uint16_t volume);
  uint16_t Volume() const { return volume_; }

 protected:
  // Prepares the device for samples of this kind; it starts to ask for them by `Read`.
  virtual bool Start(int32_t rate, int32_t bits) = 0;
  virtual void Stop() = 0;

  // Copies the next samples, at the present volume, and fills up with silence. Answers how many
  // bytes came from blocks. This is all that ever runs outside the program's one thread.
  size_t Read(std::byte* to, size_t size);

  int32_t Rate() const { return rate_; }
  int32_t Bits() const { return bits_; }

 private:
  struct Block {
    const std::byte* data;
    size_t size;
  };

  mutable std::mutex mutex_;
  std::deque<Block> blocks_;
  size_t readOfFirst_ = 0;
  int64_t blocksPlayed_ = 0;
  int64_t bytesPlayed_ = 0;
  int32_t rate_ = 0;
  int32_t bits_ = 0;
  uint16_t volume_ = 65535;
  bool open_ = false;
  bool paused_ = false;
};

}  // namespace host
