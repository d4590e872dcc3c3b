#include "framework/media/sound/sound_output.h"

#include <algorithm>
#include <cstring>
#include <memory>

#include "framework/media/sound/sound_mixing.h"
#include "host/base/clock.h"
#include "host/desktop/desktop.h"

namespace {

struct Buffer {
  SoundTime start = 0;
  bool mixed = false;  // holds what it should
  std::vector<uint8_t> samples;
};

struct Engine {
  host::SoundDevice& device;
  SoundFormat format;
  std::unique_ptr<SSoundManager> manager;
  std::vector<Buffer> ring;
  // Since the device was opened. Block n uses the buffer n modulo the ring's size.
  int64_t written = 0;
  int64_t completed = 0;
  SoundTime clockBase = 0;      // engine time when the device was opened
  bool restartPending = false;  // restored sounds wait for the next clock update
  int savedVolume = -1;         // the device's own, while we change it
  std::vector<uint8_t> mix;

  Buffer& Block(int64_t number) { return ring[number % ring.size()]; }
};

std::unique_ptr<Engine> TheEngine;

// Mixes aside and copies, so that the device is never held up.
void MixBuffer(Engine& engine, Buffer& buffer) {
  engine.mix.resize(buffer.samples.size());
  engine.manager->Mix(buffer.start, static_cast<uint32_t>(engine.mix.size()), engine.mix.data());
  const auto hold = engine.device.Hold();
  std::memcpy(buffer.samples.data(), engine.mix.data(), engine.mix.size());
  buffer.mixed = true;
}

void WriteNextBuffer(Engine& engine) {
  Buffer& buffer = engine.Block(engine.written++);
  buffer.start = engine.manager->WriteHead();
  MixBuffer(engine, buffer);
  engine.manager->SetWriteHead(buffer.start + static_cast<SoundTime>(buffer.samples.size()));
  engine.device.Queue(reinterpret_cast<const std::byte*>(buffer.samples.data()),
                      buffer.samples.size());
}

bool OpenOutput(Engine& engine) {
  const int bits = sound::Is16Bit(engine.format) ? 16 : 8;
  if (!engine.device.Open(sound::GetRate(engine.format), bits)) return false;
  engine.written = engine.completed = 0;
  engine.device.Pause();
  for (size_t i = 0; i < engine.ring.size(); ++i) WriteNextBuffer(engine);
  engine.device.Resume();
  return true;
}

// The clock stands still from here on and goes on when the device opens again.
void CloseOutput(Engine& engine) {
  const SoundTime now = SoundGetTime();
  engine.device.Close();
  engine.restartPending = false;
  engine.clockBase = now;
  engine.manager->RetireItems(now);
  engine.manager->SetWriteHead(now);
}

// Answers the manager that was heard so far.
std::unique_ptr<SSoundManager> ReplaceManager(Engine& engine,
                                              std::unique_ptr<SSoundManager> manager) {
  if (engine.manager) {
    CloseOutput(engine);
    engine.manager->SetOutputActive(false);
  }
  if (!manager) manager = std::make_unique<SSoundManager>(SoundGetChannelCount(), engine.format);
  std::swap(engine.manager, manager);
  engine.clockBase = engine.manager->WriteHead();
  engine.manager->SetOutputActive(true);
  return manager;
}

}  // namespace

bool SoundInitEngine(const SSoundSettings* override) {
  if (TheEngine) return true;
  host::SoundDevice& device = host::Desktop::Current().Sound();
  if (!device.IsThere()) return false;
  SoundSetSettings(override);
  // Output is always mono: all of the program's sounds are.
  const SoundFormat wanted = SoundGetWantedFormat();
  const SoundFormat format =
      sound::MakeFormat(sound::GetRate(wanted), 1, sound::Is16Bit(wanted) ? 16 : 8);
  TheEngine.reset(new Engine{.device = device, .format = format});
  TheEngine->ring.resize(SoundGetBufferCount());
  for (Buffer& buffer : TheEngine->ring) buffer.samples.resize(SoundGetBufferSize());
  ReplaceManager(*TheEngine, nullptr);
  const int volume = SoundReadVolumeSetting();
  if (volume >= 0 && volume <= 100) SoundSetDeviceVolume(volume);
  return true;
}

void SoundShutdownEngine() {
  if (!TheEngine) return;
  CloseOutput(*TheEngine);
  SoundWriteVolumeSetting(static_cast<int16_t>(SoundGetDeviceVolume()));
  if (TheEngine->savedVolume >= 0) {
    TheEngine->device.SetVolume(static_cast<uint16_t>(TheEngine->savedVolume));
  }
  TheEngine.reset();
}

SSoundManager* SoundGetManager() { return TheEngine ? TheEngine->manager.get() : nullptr; }

SoundTime SoundGetTime() {
  if (!TheEngine) return 0;
  if (!TheEngine->device.IsOpen()) return TheEngine->clockBase;
  // Whole frames, whatever the device counts.
  return TheEngine->clockBase + ((TheEngine->device.BytesPlayed() + 15) & ~int64_t{15});
}

bool SoundUpdateClock() {
  if (!TheEngine || !TheEngine->restartPending) return false;
  TheEngine->restartPending = false;
  SoundKick();
  return true;
}

void SoundMarkBuffersFrom(SoundTime start) {
  if (!TheEngine) return;
  for (Buffer& buffer : TheEngine->ring) {
    if (buffer.start + static_cast<SoundTime>(buffer.samples.size()) > start) buffer.mixed = false;
  }
}

void SoundKick() {
  if (!TheEngine) return;
  Engine& engine = *TheEngine;
  if (engine.manager->IsEmpty()) {
    CloseOutput(engine);
  } else if (engine.device.IsOpen()) {
    for (int64_t block = engine.completed; block < engine.written; ++block) {
      if (!engine.Block(block).mixed) MixBuffer(engine, engine.Block(block));
    }
  } else if (!OpenOutput(engine)) {
    engine.manager->StopAll(true);
  }
}

void SoundService() {
  if (!TheEngine || !TheEngine->device.IsOpen()) return;
  Engine& engine = *TheEngine;
  for (const int64_t played = engine.device.BlocksPlayed(); engine.completed < played;) {
    const Buffer& buffer = engine.Block(engine.completed++);
    engine.manager->RetireItems(buffer.start + static_cast<SoundTime>(buffer.samples.size()));
    if (engine.manager->IsEmpty()) return CloseOutput(engine);
    WriteNextBuffer(engine);
  }
}

uint32_t SoundGetRingBytes() { return SoundGetBufferCount() * SoundGetBufferSize(); }

void SoundSetDeviceVolume(int percent) {
  if (!TheEngine) return;
  host::SoundDevice& device = TheEngine->device;
  if (TheEngine->savedVolume < 0) TheEngine->savedVolume = device.Volume();
  device.SetVolume(static_cast<uint16_t>(std::clamp(percent, 0, 100) * 0.01 * 65535.0));
}

uint16_t SoundGetDeviceVolume() {
  if (!TheEngine) return 65535;
  return static_cast<uint16_t>((TheEngine->device.Volume() / 65535.0 + 0.005) * 100);
}

void SoundFadeOutAll() {
  constexpr int kSteps = 4, kStepMs = 50;
  if (!TheEngine || !TheEngine->manager->AnyPlaying()) return;
  const int volume = SoundGetDeviceVolume();
  host::Desktop::Current().Present();
  for (int step = kSteps - 1; volume > 0 && step >= 0; --step) {
    host::Wait(kStepMs);
    SoundSetDeviceVolume(step * volume / kSteps);
  }
  TheEngine->manager->StopAll(true);
  SoundSetDeviceVolume(volume);
}

void SoundSuspendManager(SoundSlot& slot) {
  if (TheEngine) slot.reset(ReplaceManager(*TheEngine, nullptr).release());
}

void SoundResumeManager(SoundSlot& slot) {
  if (!TheEngine) return;
  // What the container in front left behind ends here.
  ReplaceManager(*TheEngine, std::unique_ptr<SSoundManager>(slot.release()))->StopAll(true);
  TheEngine->restartPending = true;
}
