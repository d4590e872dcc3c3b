#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/platform/events/idler.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "host/base/clock.h"
#include "tests/support/same_place.h"

namespace {

using testing::ElementsAre;

std::vector<int> delivered;

struct Receiver : SMsgReceiver {
  using SMsgReceiver::SMsgReceiver;
  bool ReceiveMsg(uint32_t code, uint32_t) override {
    delivered.push_back(static_cast<int>(code));
    if (onMsg) onMsg();
    return true;
  }
  bool ReceiveCtrlNotify(uint16_t id, uint16_t) override {
    delivered.push_back(id);
    return true;
  }
  void Post(uint32_t code) { PostMsg(std::make_unique<SCodeMsg>(this, code, 0)); }

  std::function<void()> onMsg;
};

class MessagesTest : public testing::Test {
 protected:
  MessagesTest() { delivered.clear(); }
  ~MessagesTest() override { ClearMsgQueue(); }
};

TEST_F(MessagesTest, WhatAHandlerPostsWaitsForTheNextFlush) {
  Receiver receiver;
  receiver.onMsg = [&] { receiver.Post(9); };
  receiver.Post(1);
  receiver.Post(2);
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(1, 2));
}

TEST_F(MessagesTest, AFlushEndsAlsoWhenItsLastMessageIsCancelled) {
  Receiver first;
  auto last = std::make_unique<Receiver>();
  first.onMsg = [&] {
    last.reset();
    first.Post(9);  // a handler that posts again and again must not hold up the loop
  };
  first.Post(1);
  last->Post(2);
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(1));
}

TEST_F(MessagesTest, InactiveReceiversGetTheirMessagesLater) {
  Receiver parent, other;
  Receiver child(&parent);
  parent.SetActive(false);
  child.Post(1);
  child.Post(2);
  other.Post(3);
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(3));
  other.Post(4);
  parent.SetActive(true);
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(3, 4, 1, 2));
}

TEST_F(MessagesTest, WhatWasQueuedWaitsTooAndKeepsItsOrder) {
  Receiver page;
  Receiver panel(&page);
  page.onMsg = [&] {  // opens a box, whose loop empties the queue
    page.SetActive(false);
    panel.Post(3);
    FlushMsgQueue();
    EXPECT_THAT(delivered, ElementsAre(1));
    page.SetActive(true);
  };
  page.Post(1);
  panel.Post(2);
  FlushMsgQueue();
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(1, 2, 3));
}

TEST_F(MessagesTest, NobodyTakesThePlaceOfOneWhoIsGone) {
  struct Keeper : SMsgReceiver {
    bool ReceivePtrMsg(void* ptr, uint32_t) override {
      got.push_back(ptr);
      return true;
    }
    std::vector<void*> got;
  } keeper;
  std::optional<Receiver> first(std::in_place);
  const Receiver child(&*first);
  const SCodeMsg kept(&*first, 1, 0);
  PostMsg(std::make_unique<SPtrMsg>(&keeper, &*first, 0));

  ReplaceInPlace(first);
  kept.PostCopy(SMsg::kDeferred);
  FlushMsgQueue();
  EXPECT_TRUE(delivered.empty());
  EXPECT_THAT(keeper.got, ElementsAre(nullptr));
  first->SetActive(false);
  EXPECT_TRUE(child.CanReceive());
}

TEST_F(MessagesTest, HeldMessagesDieWithTheirReceiver) {
  Receiver other;
  {
    Receiver receiver;
    receiver.SetActive(false);
    receiver.Post(1);
  }
  other.SetActive(false);
  other.SetActive(true);
  FlushMsgQueue();
  EXPECT_TRUE(delivered.empty());
}

TEST_F(MessagesTest, EqualNotificationsCoalesce) {
  Receiver receiver;
  const auto post = [&](uint16_t id) {
    PostMsg(std::make_unique<SCtrlNotifyMsg>(&receiver, id, uint16_t{1}));
  };
  post(5);
  post(5);
  post(6);
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(5, 6));
  // The refused second one clears the mark, so the third comes through.
  post(5);
  post(5);
  post(5);
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(5, 6, 5, 5));
}

TEST_F(MessagesTest, CopiesGoAtOnceOrLater) {
  Receiver receiver;
  const SCodeMsg message(&receiver, 7, 0);
  message.PostCopy(SMsg::kAtOnce);
  EXPECT_THAT(delivered, ElementsAre(7));
  message.PostCopy(SMsg::kDeferred);
  message.PostCopy(5);
  FlushMsgQueue();
  EXPECT_THAT(delivered, ElementsAre(7, 7));
}

// --- Idlers

struct TestIdler : SIdler {
  explicit TestIdler(int n) : number(n) {}
  void Idle() override {
    delivered.push_back(number);
    if (onIdle) onIdle();
  }
  int number;
  std::function<void()> onIdle;
};

class IdlerTest : public MessagesTest {
 protected:
  IdlerTest() { host::SetClock(&clock_); }
  ~IdlerTest() override { host::SetClock(nullptr); }
  void PassAfter(int ms) {
    clock_.Wait(ms);
    RunIdlers();
  }
  host::TestClock clock_;
};

TEST_F(IdlerTest, RunsAfterEachIntervalAndDoesNotCatchUp) {
  TestIdler a(1), b(2);
  StartIdler(&a, 100);
  StartIdler(&b, 100);
  PassAfter(99);
  EXPECT_TRUE(delivered.empty());
  PassAfter(1000);
  EXPECT_THAT(delivered, ElementsAre(2, 1));  // the one started last comes first
  PassAfter(99);
  EXPECT_EQ(delivered.size(), 2u);
  PassAfter(1);
  EXPECT_EQ(delivered.size(), 4u);
}

TEST_F(IdlerTest, AChangeOfTheListEndsThePass) {
  TestIdler a(1), b(2);
  StartIdler(&a, -5);  // counts as 0
  StartIdler(&b, 0);
  b.onIdle = [&] { StopIdler(&b); };
  PassAfter(0);
  EXPECT_THAT(delivered, ElementsAre(2));
  PassAfter(0);
  EXPECT_THAT(delivered, ElementsAre(2, 1));
}

TEST_F(IdlerTest, TellsWhenTheNextPassIsWanted) {
  EXPECT_FALSE(NextIdlerDue());
  TestIdler slow(1), always(2);
  StartIdler(&slow, 500);
  EXPECT_EQ(NextIdlerDue(), clock_.Now() + 500);
  StartIdler(&always, 0);
  PassAfter(50);
  EXPECT_EQ(NextIdlerDue(), clock_.Now() + 20);
}

}  // namespace
