#include "framework/media/objects/animation_player.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "framework/media/objects/sob.h"
#include "framework/media/objects/sprites.h"
#include "framework/media/sound/sound.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/events/msg_receiver.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kCode = -12;

class Receiver : public SOrbMsgReceiver {
 public:
  bool ReceiveOrbMsg(const void* sender, int32_t code) override {
    senders.push_back(sender);
    codes.push_back(code);
    return true;
  }
  std::vector<int32_t> Take() {
    FlushMsgQueue();
    return std::exchange(codes, {});
  }
  std::vector<const void*> senders;
  std::vector<int32_t> codes;
};

class AnimationPlayerTest : public testing::Test {
 protected:
  // Notes the sounds that it is asked to play: "a" once, "a*" repeated.
  class Owner : public SESprite {
   public:
    explicit Owner(AnimationPlayerTest& test) : test_(test) {}
    void PlaySound(SSound* sound, bool loop) override {
      test_.played_.push_back(std::string(1, char('a' + (sound - test_.sounds_))) +
                              (loop ? "*" : ""));
    }

   private:
    AnimationPlayerTest& test_;
  };

  // Frames of the given durations.
  void Play(const std::vector<int>& durations, int loopMode) {
    animation_ = SAnimation();
    for (int duration : durations) animation_.AddFrame({.duration = duration});
    animation_.SetLoopMode(loopMode);
    player_.SetNotify(&receiver_, kCode);
    player_.SetAnimation(&animation_, &owner_);
    ASSERT_TRUE(player_.StartAt(0));
  }

  SSound sounds_[3];
  std::vector<std::string> played_;
  SAnimation animation_;
  Owner owner_{*this};
  Receiver receiver_;
  SAnimationPlayer player_;
};

TEST_F(AnimationPlayerTest, KeepsTimeToTheMillisecond) {
  struct Case {
    std::vector<int> durations;
    int loopMode;
    std::vector<uint32_t> steps;
    int frame;
    int elapsed;
    int notices;
    bool playing;
  };
  const Case cases[] = {
      {{100, 100, 100}, SAnimation::kHold, {250}, 2, 50, 0, true},
      {{100, 100, 100}, SAnimation::kHold, {99, 1}, 1, 0, 0, true},
      {{100, 100, 100}, SAnimation::kHold, {300}, 2, 0, 1, false},
      {{100, 100, 70}, SAnimation::kHold, {5000}, 2, (5000 - 270) % 70, 1, false},
      {{100}, SAnimation::kLoopNotify, {100, 100, 350}, 0, 50, 5, true},
      {{100, 50}, SAnimation::kLoop, {1000}, 1, 0, 0, true},
      {{100, 50}, 7, {160}, 0, 10, 0, true},
      {{100, 50}, SAnimation::kPlayOnce, {151}, 2, 1, 1, false},
      // Frames without duration are passed, and a loop of them takes no time.
      {{100, 0, 50}, SAnimation::kLoop, {100}, 2, 0, 0, true},
      {{0, 0, 0}, SAnimation::kLoop, {40}, 0, 0, 0, true},
      {{0, -5}, SAnimation::kHold, {40}, 1, 0, 1, false},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(testing::PrintToString(c.durations) + " mode " + std::to_string(c.loopMode));
    Play(c.durations, c.loopMode);
    for (uint32_t step : c.steps) player_.Advance(step);
    EXPECT_EQ(player_.GetFrame(), c.frame);
    EXPECT_EQ(player_.Elapsed(), c.elapsed);
    EXPECT_EQ(receiver_.Take().size(), static_cast<size_t>(c.notices));
    EXPECT_EQ(player_.IsPlaying(), c.playing);
  }
  EXPECT_EQ(receiver_.senders.front(), static_cast<SSob*>(&owner_));
}

TEST_F(AnimationPlayerTest, TellsWhatHappened) {
  Play({100, 100}, SAnimation::kLoopNotify);
  EXPECT_EQ(player_.Advance(99), 0);
  EXPECT_EQ(player_.Advance(1), SAnimationPlayer::kFrameChanged);
  EXPECT_EQ(player_.Advance(100), SAnimationPlayer::kFrameChanged | SAnimationPlayer::kEndReached);
  EXPECT_EQ(player_.Advance(200), SAnimationPlayer::kEndReached);
}

TEST_F(AnimationPlayerTest, ReportsTheEndOnlyOnce) {
  Play({100}, SAnimation::kHold);
  player_.Advance(100);
  player_.Resume();
  player_.Advance(100);
  EXPECT_THAT(receiver_.Take(), ElementsAre(kCode));
  player_.StartAt(0);
  player_.Advance(100);
  EXPECT_THAT(receiver_.Take(), ElementsAre(kCode));
}

TEST_F(AnimationPlayerTest, FollowsLinks) {
  Play({10, 10, 10, 10}, SAnimation::kHold);
  animation_.SetNextFrame(2, 1);
  player_.Advance(1000);  // 0, then 1 and 2 in turn
  EXPECT_EQ(player_.GetFrame(), 2);
  EXPECT_THAT(receiver_.Take(), IsEmpty());

  // A link behind the table is its end.
  animation_.SetNextFrame(2, 400);
  player_.Advance(10);
  EXPECT_EQ(player_.GetFrame(), 3);
  EXPECT_THAT(receiver_.Take(), ElementsAre(kCode));
}

TEST_F(AnimationPlayerTest, RefusesFramesThatAreNotThere) {
  Play({10, 10}, SAnimation::kHold);
  player_.Advance(15);
  EXPECT_FALSE(player_.StartAt(2));
  EXPECT_FALSE(player_.StartAt(-1));
  EXPECT_EQ(player_.GetFrame(), 1);
  EXPECT_EQ(player_.Elapsed(), 5);

  SAnimationPlayer idle;
  EXPECT_FALSE(idle.StartAt(0));
  EXPECT_EQ(idle.Advance(50), 0);
  EXPECT_EQ(idle.TimeToNextSound(50), 50u);
}

TEST_F(AnimationPlayerTest, StartsTheSoundsOfFrames) {
  const auto frame = [&](int sound, bool continuous) {
    return SAnimationFrame{.duration = 10,
                           .sound = sound < 0 ? nullptr : &sounds_[sound],
                           .continuousSound = continuous};
  };
  animation_.AddFrame(frame(0, true));
  animation_.AddFrame(frame(0, true));  // carries on
  animation_.AddFrame(frame(1, false));
  animation_.AddFrame(frame(-1, false));
  animation_.AddFrame(frame(2, false));
  animation_.AddFrame(frame(0, true));
  animation_.SetLoopMode(SAnimation::kLoop);
  player_.SetAnimation(&animation_, &owner_);
  player_.StartAt(0);
  player_.Advance(10);
  EXPECT_THAT(played_, ElementsAre("a*"));
  player_.Advance(10);
  EXPECT_THAT(played_, ElementsAre("a*", "b"));
  player_.Advance(30);  // passes frame 4, which is then silent
  EXPECT_THAT(played_, ElementsAre("a*", "b", "a*"));
}

TEST_F(AnimationPlayerTest, LimitsTheStepToTheNextSound) {
  Play({40, 20, 0, 30}, SAnimation::kLoop);
  EXPECT_EQ(player_.TimeToNextSound(1000), 1000u);
  SAnimation animation;
  for (int i = 0; i < 4; ++i) {
    animation.AddFrame({.duration = 40, .sound = i == 2 ? &sounds_[0] : nullptr});
  }
  animation.SetLoopMode(SAnimation::kHold);
  player_.SetAnimation(&animation, &owner_);
  player_.StartAt(0);
  player_.Advance(10);
  EXPECT_EQ(player_.TimeToNextSound(69), 69u);
  EXPECT_EQ(player_.TimeToNextSound(70), 70u);
  EXPECT_EQ(player_.TimeToNextSound(500), 70u);
  player_.Advance(70);
  EXPECT_EQ(player_.TimeToNextSound(500), 500u);
}

// The clock of a screen, as far as one sprite sees it.
void Animate(SESprite& sprite, int ms, uint32_t step) {
  while (ms > 0) {
    const uint32_t limited = sprite.LimitTimeStep(std::min<uint32_t>(step, ms));
    sprite.Tick(limited);
    ms -= limited;
  }
}

TEST_F(AnimationPlayerTest, ReportsCuesOnceAndOnTime) {
  for (int i = 0; i < 5; ++i) animation_.AddFrame({.duration = 30});
  animation_.SetBeginLabel("MIDDLE", 2);
  animation_.SetBeginLabel("BEHIND", 5);
  animation_.SetLoopMode(SAnimation::kHold);
  owner_.SetAnimation(&animation_);
  owner_.SetCueReceiver(&receiver_);
  owner_.SetFrameValue(0, 1);
  owner_.SetLabelValue("MIDDLE", 2);
  owner_.SetLabelValue("BEHIND", 3);
  owner_.SetLabelValue("MISSING", 4);
  owner_.SetFrameValue(4, 5);

  Animate(owner_, 59, 1000);
  EXPECT_THAT(receiver_.Take(), IsEmpty());
  Animate(owner_, 200, 1000);
  EXPECT_THAT(receiver_.Take(), ElementsAre(2, 5));

  // Where the animation is started nothing is reported.
  EXPECT_TRUE(owner_.StartAtLabel("MIDDLE"));
  EXPECT_FALSE(owner_.StartAtLabel("MISSING"));
  Animate(owner_, 40, 7);
  EXPECT_THAT(receiver_.Take(), IsEmpty());

  owner_.SetAnimation(&animation_);  // the same one keeps its values
  Animate(owner_, 70, 7);
  EXPECT_THAT(receiver_.Take(), ElementsAre(2));
  owner_.ClearValues();
  Animate(owner_, 100, 7);
  EXPECT_THAT(receiver_.Take(), IsEmpty());
}

}  // namespace
