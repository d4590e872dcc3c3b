#include "host/desktop/sound_device.h"

#include <algorithm>
#include <cstring>

namespace host {

bool SoundDevice::Open(int32_t rate, int32_t bits) {
  Close();
  rate_ = rate;
  bits_ = bits;
  blocksPlayed_ = 0;
  bytesPlayed_ = 0;
  paused_ = false;
  open_ = Start(rate, bits);
  return open_;
}

void SoundDevice::Close() {
  if (!open_) return;
  open_ = false;
  {
    const auto hold = Hold();
    blocks_.clear();
    readOfFirst_ = 0;
  }
  Stop();
}

void SoundDevice::Queue(const std::byte* block, size_t size) {
  const auto hold = Hold();
  if (open_ && size > 0) blocks_.push_back({block, size});
}

void SoundDevice::Pause() {
  const auto hold = Hold();
  paused_ = true;
}

void SoundDevice::Resume() {
  const auto hold = Hold();
  paused_ = false;
}

int64_t SoundDevice::BlocksPlayed() const {
  const auto hold = Hold();
  return blocksPlayed_;
}

int64_t SoundDevice::BytesPlayed() const {
  const auto hold = Hold();
  return bytesPlayed_;
}

int64_t SoundDevice::TimeToNextEnd() const {
  const auto hold = Hold();
  if (blocks_.empty() || paused_) return -1;
  const int64_t bytesPerSecond = int64_t{rate_} * bits_ / 8;
  const int64_t left = static_cast<int64_t>(blocks_.front().size - readOfFirst_);
  return (left * 1000 + bytesPerSecond - 1) / bytesPerSecond;
}

void SoundDevice::SetVolume(uint16_t volume) {
  const auto hold = Hold();
  volume_ = volume;
}

size_t SoundDevice::Read(std::byte* to, size_t size) {
  const auto hold = Hold();
  size_t done = 0;
  while (!paused_ && done < size && !blocks_.empty()) {
    const Block& block = blocks_.front();
    const size_t count = std::min(size - done, block.size - readOfFirst_);
    std::memcpy(to + done, block.data + readOfFirst_, count);
    done += count;
    readOfFirst_ += count;
    if (readOfFirst_ == block.size) {
      blocks_.pop_front();
      readOfFirst_ = 0;
      ++blocksPlayed_;
    }
  }
  bytesPlayed_ += static_cast<int64_t>(done);
  std::memset(to + done, bits_ == 8 ? 128 : 0, size - done);
  if (volume_ == 65535) return done;

  if (bits_ == 8) {
    for (size_t i = 0; i < done; ++i) {
      const int32_t sample = std::to_integer<int32_t>(to[i]) - 128;
      to[i] = static_cast<std::byte>(sample * volume_ / 65535 + 128);
    }
  } else {
    for (size_t i = 0; i + 1 < done; i += 2) {
      int16_t sample;
      std::memcpy(&sample, to + i, sizeof sample);
      sample = static_cast<int16_t>(int64_t{sample} * volume_ / 65535);
      std::memcpy(to + i, &sample, sizeof sample);
    }
  }
  return done;
}

}  // namespace host
