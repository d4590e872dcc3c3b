#include "framework/media/sound/sound_output.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "framework/media/sound/sound_mixing.h"
#include "host/base/clock.h"
#include "host/desktop/desktop.h"

namespace {

// Output is always mono: all of the program's sounds are.
SoundFormat ChooseFormat(const SSoundSettings& settings) {
  const SoundFormat wanted = settings.GetWantedFormat();
  return sound::MakeFormat(sound::GetRate(wanted), 1, sound::Is16Bit(wanted) ? 16 : 8);
}

}  // namespace

SSoundOutput::SSoundOutput(host::SoundDevice& device, const SSoundSettings& settings)
    : device_(device),
      format_(ChooseFormat(settings)),
      channelCount_(settings.channelCount),
      ring_(settings.bufferCount) {
  for (Buffer& buffer : ring_) buffer.samples.resize(settings.bufferSize * 1024);
  ReplaceManager(nullptr);
}

SSoundOutput::~SSoundOutput() {
  Close();
  if (savedVolume_ >= 0) device_.SetVolume(static_cast<uint16_t>(savedVolume_));
}

// --- The device and its blocks

SoundTime SSoundOutput::GetTime() const {
  if (!device_.IsOpen()) return clockBase_;
  // Whole frames, whatever the device counts.
  return clockBase_ + ((device_.BytesPlayed() + 15) & ~int64_t{15});
}

// Mixes aside, and `FillBuffer` copies, so that the device is never held up.
void SSoundOutput::MixBuffer(Buffer& buffer) {
  mix_.resize(buffer.samples.size());
  manager_->Mix(buffer.start, static_cast<uint32_t>(mix_.size()), mix_.data());
}

// Replaces what the device has already. It goes over to the new samples from where it is playing,
// because a sound that is cut off within one sample ends with a click.
void SSoundOutput::MixBufferAgain(Buffer& buffer) {
  constexpr int kFadeMs = 5;
  MixBuffer(buffer);
  const int64_t sampleSize = sound::BytesPerFrame(format_);
  const int64_t begin = (GetTime() - buffer.start) / sampleSize;
  const int64_t length = sound::MillisecondsToBytes(kFadeMs, format_) / sampleSize;
  SoundFadeOver(mix_.data(), format_, buffer.samples.data(), begin, begin + length,
                mix_.size() / sampleSize);
  FillBuffer(buffer);
}

void SSoundOutput::FillBuffer(Buffer& buffer) {
  const auto hold = device_.Hold();
  std::memcpy(buffer.samples.data(), mix_.data(), mix_.size());
  buffer.mixed = true;
}

void SSoundOutput::WriteNextBuffer() {
  Buffer& buffer = Block(written_++);
  buffer.start = manager_->WriteHead();
  MixBuffer(buffer);
  FillBuffer(buffer);
  manager_->SetWriteHead(buffer.GetEnd());
  device_.Queue(reinterpret_cast<const std::byte*>(buffer.samples.data()), buffer.samples.size());
}

bool SSoundOutput::Open() {
  if (!device_.Open(sound::GetRate(format_), sound::Is16Bit(format_) ? 16 : 8)) return false;
  written_ = completed_ = 0;
  device_.Pause();
  for (size_t i = 0; i < ring_.size(); ++i) WriteNextBuffer();
  device_.Resume();
  return true;
}

// The clock stands still from here on and goes on when the device opens again.
void SSoundOutput::Close() {
  const SoundTime now = GetTime();
  device_.Close();
  restartPending_ = false;
  clockBase_ = now;
  manager_->RetireItems(now);
  manager_->SetWriteHead(now);
}

void SSoundOutput::MarkBuffersFrom(SoundTime start) {
  for (Buffer& buffer : ring_) {
    if (buffer.GetEnd() > start) buffer.mixed = false;
  }
}

void SSoundOutput::Kick() {
  if (device_.IsOpen()) {
    for (int64_t block = completed_; block < written_; ++block) {
      if (!Block(block).mixed) MixBufferAgain(Block(block));
    }
  } else if (!manager_->IsEmpty() && !Open()) {
    manager_->StopAll(true);
  }
}

void SSoundOutput::Service() {
  if (!device_.IsOpen()) return;
  for (const int64_t played = device_.BlocksPlayed(); completed_ < played;) {
    manager_->RetireItems(Block(completed_++).GetEnd());
    if (manager_->IsEmpty()) return Close();
    WriteNextBuffer();
  }
}

// --- The level

void SSoundOutput::SetVolume(int percent) {
  if (savedVolume_ < 0) savedVolume_ = device_.Volume();
  device_.SetVolume(static_cast<uint16_t>(std::clamp(percent, 0, 100) * 0.01 * 65535.0));
}

uint16_t SSoundOutput::GetVolume() const {
  return static_cast<uint16_t>((device_.Volume() / 65535.0 + 0.005) * 100);
}

void SSoundOutput::FadeOutAll() {
  constexpr int kSteps = 4, kStepMs = 50;
  if (!manager_->AnyPlaying()) return;
  const int volume = GetVolume();
  host::Desktop::Current().Present();
  for (int step = kSteps - 1; volume > 0 && step >= 0; --step) {
    host::Wait(kStepMs);
    SetVolume(step * volume / kSteps);
  }
  manager_->StopAll(true);
  SetVolume(volume);
}

// --- Who is heard

// Null stands for a new one. Answers the manager that was heard so far.
SoundSlot SSoundOutput::ReplaceManager(SoundSlot manager) {
  if (manager_) {
    Close();
    manager_->SetOutputActive(false);
  }
  if (!manager) manager.reset(new SSoundManager(channelCount_, format_));
  std::swap(manager_, manager);
  clockBase_ = manager_->WriteHead();
  manager_->SetOutputActive(true);
  return manager;
}

SoundSlot SSoundOutput::SuspendManager() { return ReplaceManager(nullptr); }

void SSoundOutput::ResumeManager(SoundSlot manager) {
  // What the container in front left behind ends here.
  ReplaceManager(std::move(manager))->StopAll(true);
  restartPending_ = true;
}

bool SSoundOutput::UpdateClock() {
  if (!std::exchange(restartPending_, false)) return false;
  Kick();
  return true;
}
