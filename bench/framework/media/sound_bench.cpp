// The mixer: what one block of output costs, and what happens between a key press and its click.
#include <benchmark/benchmark.h>

#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_engine.h"
#include "framework/media/sound/sound_manager.h"
#include "framework/media/sound/sound_mixing.h"
#include "tests/framework/media/sound/sound_samples.h"

namespace {

constexpr int kSeconds = 10;
const SoundFormat kFormat = sound::MakeFormat(22050, 1, 16);

// Two thousand bytes are 46 ms of sound.
void MixFourChannels(benchmark::State& state) {
  SSoundManager manager(4, kFormat);
  SSound sounds[4];
  for (int i = 0; i < 4; ++i) {
    sounds[i].SetMemory(i % 2 == 0 ? MakeWave(Bytes(22050 * kSeconds, 140))
                                   : MakeAiff(Bytes(34 * 22050 / 64 * kSeconds, 0x18)));
    manager.QueueOnChannel(i, sounds[i], true);
  }
  std::vector<uint8_t> block(2048);
  SoundTime time = SoundGetLatency();
  for (auto _ : state) {
    manager.Mix(time, static_cast<uint32_t>(block.size()), block.data());
    time += static_cast<SoundTime>(block.size());
    manager.RetireItems(time);
    benchmark::DoNotOptimize(block.data());
  }
  state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(block.size()));
}
BENCHMARK(MixFourChannels);

// A new sound has the two seconds that are mixed already mixed again.
void MixTheWholeRingAgain(benchmark::State& state) {
  SSoundManager manager(4, kFormat);
  SSound sounds[4];
  for (int i = 0; i < 4; ++i) {
    sounds[i].SetMemory(MakeWave(Bytes(22050 * kSeconds, 140)));
    manager.QueueOnChannel(i, sounds[i], true);
  }
  std::vector<uint8_t> block(SoundGetBufferSize());
  for (auto _ : state) {
    for (uint32_t i = 0; i < SoundGetBufferCount(); ++i) {
      manager.Mix(SoundGetLatency() + i * block.size(), static_cast<uint32_t>(block.size()),
                  block.data());
    }
    benchmark::DoNotOptimize(block.data());
  }
}
BENCHMARK(MixTheWholeRingAgain)->Unit(benchmark::kMicrosecond);

}  // namespace
