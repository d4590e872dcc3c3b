// The sound engine from the calls of the program to what a loudspeaker gets.
#include "framework/media/sound/sound_engine.h"

#include <gtest/gtest.h>

#include <cstring>
#include <functional>
#include <map>

#include "framework/foundation/file_type.h"
#include "framework/media/pools/res_file.h"
#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/sound/sound_list.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/events/msg_receiver.h"
#include "tests/framework/foundation/scratch_folder.h"
#include "tests/framework/media/sound/sound_samples.h"
#include "tests/support/same_place.h"
#include "tests/support/scripted_desktop.h"

namespace {

constexpr int kRate = 22050;

// Samples of 8 bits that are all the same, and what they are in 16 bits.
constexpr uint8_t kLow = 138, kHigh = 178;
constexpr int16_t kLow16 = 10 * 256, kHigh16 = 50 * 256;

class SoundEngineTest : public ScratchFolder, public SMsgReceiver {
 protected:
  SoundEngineTest() { SoundStartup(); }
  ~SoundEngineTest() override {
    SoundShutdown();
    SoundSetOn(true);
    ClearMsgQueue();
  }

  // As the event loop does it.
  void Run(int milliseconds) {
    const int64_t end = host::Now() + milliseconds;
    while (host::Now() < end) {
      desktop_.Wait(end);
      SoundService();
      FlushMsgQueue();
    }
    FlushMsgQueue();
  }

  bool ReceivePtrMsg(void* sound, uint32_t parameter) override {
    ++ends_[parameter];
    endTimes_[parameter] = host::Now() - start_;
    lastEnded_ = sound;
    return true;
  }

  // A sound of that length that reports its end under a number.
  void Make(SSound& sound, uint32_t number, int milliseconds, uint8_t sample = kLow) {
    sound.SetMemory(MakeWave(Bytes(kRate * milliseconds / 1000, sample)));
    sound.SetNotify(this, number);
  }

  std::vector<int16_t> Recorded() const {
    const auto& bytes = desktop_.Recording();
    std::vector<int16_t> samples(bytes.size() / 2);
    std::memcpy(samples.data(), bytes.data(), samples.size() * 2);
    return samples;
  }
  // The stretches of equal samples, as {sample, milliseconds}, without those of a fade.
  std::vector<std::pair<int16_t, int>> Heard() const {
    std::vector<std::pair<int16_t, int>> runs;
    for (const int16_t sample : Recorded()) {
      if (runs.empty() || runs.back().first != sample) runs.push_back({sample, 0});
      ++runs.back().second;
    }
    for (auto& run : runs) run.second = (run.second * 1000 + kRate / 2) / kRate;
    std::erase_if(runs, [](const auto& run) { return run.second == 0; });
    return runs;
  }

  host::ScriptedDesktop desktop_;
  const int64_t start_ = host::Now();
  std::map<uint32_t, int> ends_;
  std::map<uint32_t, int64_t> endTimes_;
  void* lastEnded_ = nullptr;
};

using Runs = std::vector<std::pair<int16_t, int>>;

TEST_F(SoundEngineTest, PlaysASoundAndReportsItsEndOnce) {
  SSound sound;
  Make(sound, 1, 500);
  EXPECT_TRUE(sound.Play());
  EXPECT_TRUE(sound.IsPlaying());
  Run(400);
  EXPECT_TRUE(ends_.empty());
  Run(1000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}}));
  EXPECT_EQ(lastEnded_, &sound);
  EXPECT_FALSE(sound.IsPlaying());
  EXPECT_TRUE(SoundIsSilent());

  const Runs heard = Heard();
  ASSERT_GE(heard.size(), 2u);
  EXPECT_EQ(heard[0], (std::pair<int16_t, int>{0, 46}));  // the latency
  EXPECT_EQ(heard[1], (std::pair<int16_t, int>{kLow16, 500}));
}

TEST_F(SoundEngineTest, HearsANewSoundAtOnceAndMixesIt) {
  SSound music, click;
  Make(music, 1, 5000);
  Make(click, 2, 100, kHigh);
  music.SetChannel(1);
  music.Play();
  Run(1000);
  click.Play();
  Run(1000);
  const Runs heard = Heard();
  ASSERT_GE(heard.size(), 4u);
  EXPECT_EQ(heard[1].first, kLow16);
  EXPECT_LE(heard[1].second, 1000 + 60);
  EXPECT_EQ(heard[2], (std::pair<int16_t, int>{kLow16 + kHigh16, 100}));
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{2, 1}}));
}

TEST_F(SoundEngineTest, PlaysAListInOrder) {
  SSound first, second;
  Make(first, 1, 300);
  Make(second, 2, 200, kHigh);
  first.SetChannel(1);
  SSoundListObj list(&first);
  list.AddPause(500);
  list.AddSound(second);
  EXPECT_TRUE(list.Play());
  Run(2000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}, {2, 1}}));
  Runs heard = Heard();
  heard.resize(5);
  EXPECT_EQ(heard, (Runs{{0, 46}, {kLow16, 300}, {0, 500}, {kHigh16, 200}, {0, heard[4].second}}));

  // The rest of a list is dropped after a refused sound and reports nothing.
  SSoundListObj refused(&first);
  refused.AddSound(second);
  ends_.clear();
  EXPECT_FALSE(refused.Play(SoundLastChannel()));
  Run(10);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}}));
  EXPECT_FALSE(SSoundListObj::GetGlobal().Play());
}

TEST_F(SoundEngineTest, RefusedSoundsReportTheirEndAtOnce) {
  struct Case {
    const char* what;
    std::function<void()> prepare;
    std::function<bool(SSound&)> play;
  };
  const auto nothing = [] {};
  const auto play = [](SSound& sound) { return sound.Play(); };
  SSound filler[4];
  const Case cases[] = {
      {"last channel", nothing,
       [](SSound& s) {
         s.SetChannel(3);
         return s.Play();
       }},
      {"last channel, queued", nothing,
       [](SSound& s) {
         s.SetChannel(3);
         return s.Queue();
       }},
      {"damaged", nothing,
       [this](SSound& s) {
         s.SetMemory(Bytes(300));
         s.SetNotify(this, 1);
         return s.Play();
       }},
      {"less than one packet", nothing,
       [this](SSound& s) {
         s.SetMemory(MakeAiff(Bytes(20)));
         s.SetNotify(this, 1);
         return s.Play();
       }},
      {"empty", nothing,
       [this](SSound& s) {
         s.Clear();
         s.SetNotify(this, 1);
         return s.Play();
       }},
      {"missing file", nothing,
       [this](SSound& s) {
         s.Set((folder_ + "none.xwv").c_str(), SSound::kFile, 0, nullptr, 0);
         s.SetNotify(this, 1);
         return s.Queue();
       }},
      {"no free channel",
       [&] {
         for (SSound& sound : filler) {
           sound.SetMemory(MakeWave(Bytes(kRate, kLow)));
           SoundPlay(sound);
         }
       },
       [](SSound& s) {
         s.SetChannel(SSound::kAnyChannel);
         return s.Play();
       }},
      {"level 0", [] { SoundSetVolume(0); }, play},
      {"switched off",
       [] {
         SoundSetVolume(100);
         SoundSetOn(false);
       },
       play},
      {"no device",
       [this] {
         SoundSetOn(true);
         SoundShutdown();
         desktop_.SetHasSound(false);
         SoundStartup();
       },
       play},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.what);
    SSound sound;
    Make(sound, 1, 100);
    test.prepare();
    ends_.clear();
    EXPECT_FALSE(test.play(sound));
    FlushMsgQueue();
    EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}}));
  }
}

TEST_F(SoundEngineTest, ReportsStoppedAndReplacedSoundsOnce) {
  SSound sounds[4];
  for (uint32_t i = 0; i < 4; ++i) Make(sounds[i], i, 400, static_cast<uint8_t>(140 + i));
  sounds[0].Play();
  sounds[1].Queue();
  sounds[2].Play();  // replaces both
  FlushMsgQueue();
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{0, 1}, {1, 1}}));
  SoundStopSound(sounds[2]);
  sounds[3].Play();
  SoundSetOn(false);
  Run(1000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{0, 1}, {1, 1}, {2, 1}, {3, 1}}));
  EXPECT_FALSE(SoundStopAll());
}

TEST_F(SoundEngineTest, CutsASoundOffWithoutAClick) {
  SSound sound, next;
  Make(sound, 1, 1000, kHigh);
  Make(next, 2, 100, 128);
  for (const bool isReplaced : {false, true}) {
    sound.Play();
    Run(300);
    SoundStopChannel(0);
    if (isReplaced) next.Play();
    Run(300);
  }
  const std::vector<int16_t> samples = Recorded();
  int falls = 0;
  for (size_t i = 1; i < samples.size(); ++i) {
    EXPECT_LT(samples[i - 1] - samples[i], kHigh16 / 50) << i;
    if (samples[i] == 0 && samples[i - 1] != 0) ++falls;
  }
  EXPECT_EQ(falls, 2);
}

TEST_F(SoundEngineTest, LoopsUntilStopped) {
  SSound loop, behind;
  Make(loop, 1, 30);
  Make(behind, 2, 30);
  loop.PlayOnLastChannel(true);
  behind.QueueOnLastChannel();
  Run(10000);
  EXPECT_TRUE(ends_.empty());
  EXPECT_TRUE(loop.PlayOnLastChannelUnlessPlaying(true));  // goes on
  EXPECT_TRUE(ends_.empty());
  EXPECT_EQ(Heard()[1].first, kLow16);
  EXPECT_GT(Heard()[1].second, 9900);
  SoundStopSound(loop);
  Run(1000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}, {2, 1}}));
}

TEST_F(SoundEngineTest, PausesAndGoesOnWhereItStopped) {
  SSound sound;
  Make(sound, 1, 1000);
  sound.Play();
  Run(500);
  SoundPauseChannel(0);
  Run(3000);
  EXPECT_TRUE(ends_.empty());
  EXPECT_TRUE(SoundIsChannelPaused(0));
  SoundResumeChannel(0);
  Run(2000);
  EXPECT_EQ(ends_.size(), 1u);
  const Runs heard = Heard();
  ASSERT_GE(heard.size(), 4u);
  constexpr int kFades = 12;  // ms
  EXPECT_NEAR(heard[1].second + heard[3].second, 1000, kFades);
  EXPECT_NEAR(heard[2].second, 3000, kFades);
}

TEST_F(SoundEngineTest, SetsTheSoundsOfAScreenAside) {
  SSound sound, other;
  Make(sound, 1, 1000);
  Make(other, 2, 200, kHigh);
  sound.Play();
  Run(500);
  SoundSlot slot;
  SoundContainerSuspend(slot);
  EXPECT_TRUE(SoundIsSilent());
  other.Play();
  Run(1000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{2, 1}}));
  SoundContainerResume(slot);
  EXPECT_TRUE(SoundUpdateClock());
  EXPECT_FALSE(SoundUpdateClock());
  Run(1000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}, {2, 1}}));

  // Switched off while they were away: whoever waits for an end gets it all the same.
  sound.Play();
  SoundContainerSuspend(slot);
  SoundSetOn(false);
  SoundContainerResume(slot);
  Run(10);
  EXPECT_EQ(ends_[1], 2);
}

TEST_F(SoundEngineTest, PlaysFilesInBlocks) {
  Bytes samples(kRate * 8);
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = static_cast<uint8_t>(i / 997 + i);
  const Bytes file = MakeWave(samples);
  Put("long.xwv", std::string(file.begin(), file.end()));
  SSound sound((folder_ + "long.xwv").c_str(), SSound::kFile, 0, nullptr, 0);
  sound.SetNotify(this, 1);
  ASSERT_TRUE(sound.Play());
  SSound click;
  for (int i = 0; i < 20; ++i) {  // each makes the mixer go back in the file
    Make(click, 2, 10, 128);
    click.SetChannel(1);
    Run(470);
    click.Play();
  }
  EXPECT_EQ(ends_[1], 1);
  const auto heard = Recorded();
  const size_t latency = SoundGetLatency() / 2;
  for (size_t i = 0; i < samples.size(); ++i) {
    ASSERT_EQ(heard[latency + i], (samples[i] - 128) * 256) << i;
  }
}

TEST_F(SoundEngineTest, ASoundMayOutliveItsPage) {
  struct Page : SMsgReceiver {
    bool ReceivePtrMsg(void*, uint32_t) override {
      ADD_FAILURE() << "this page has played nothing";
      return true;
    }
  };
  std::optional<Page> page(std::in_place);
  std::optional<SSound> sound(std::in_place);
  Make(*sound, 1, 100);
  ASSERT_TRUE(sound->Queue());
  sound->SetNotify(&*page, 2);
  ASSERT_TRUE(sound->Queue());

  ReplaceInPlace(page);
  ReplaceInPlace(sound);
  Run(1000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}}));
  EXPECT_EQ(lastEnded_, nullptr);
}

TEST_F(SoundEngineTest, PlaysFromAContainer) {
  RegisterFileType(FourCode("XXRS"), "XResource File|XResource Files|xrs|Xxrs|1");
  SXResFile file(Spec("a.xrs"));
  ASSERT_TRUE(file.Open(SXResFile::kReadWrite, true));
  file.AddResource(FourCode("xwav"), {.name = "ding", .id = 5}, MakeWave(Bytes(kRate, kLow)));
  ASSERT_TRUE(file.Close() && file.Open());

  SSound byId(nullptr, SSound::kResource, 5, &file, 0),
      byName("ding", SSound::kResource, 0, &file, 1);
  byId.SetNotify(this, 1);
  byName.SetNotify(this, 2);
  EXPECT_TRUE(byId.Play());
  EXPECT_TRUE(byName.Play());
  // Whoever closes a container ends its sounds first.
  Run(100);
  SoundStopObject(&file);
  Run(10);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 1}, {2, 1}}));

  EXPECT_TRUE(byName.LoadIntoMemory());
  file.Close();
  EXPECT_TRUE(byName.Play());
  EXPECT_FALSE(byId.Play());
  Run(2000);
  EXPECT_EQ(ends_, (std::map<uint32_t, int>{{1, 2}, {2, 2}}));
}

TEST_F(SoundEngineTest, FadesAndKeepsTheLevel) {
  for (int percent = 0; percent <= 100; ++percent) {
    SoundSetVolume(percent);
    EXPECT_EQ(SoundGetVolume(), percent);
  }
  SoundSetVolume(60);
  SSound sound;
  Make(sound, 1, 3000);
  sound.Play();
  Run(300);
  const int64_t before = host::Now();
  sound.FadeOutIfPlaying();
  EXPECT_EQ(host::Now() - before, 200);
  EXPECT_EQ(SoundGetVolume(), 60);
  FlushMsgQueue();
  EXPECT_EQ(ends_[1], 1);

  // Silent sounds are stopped as well.
  sound.Play();
  SoundSetVolume(0);
  SoundFadeOutAll();
  EXPECT_TRUE(SoundIsSilent());
}

}  // namespace
