#include "framework/platform/events/key_routing.h"

#include <gmock/gmock.h>

#include "framework/platform/events/key_codes.h"
#include "framework/platform/windows/window.h"
#include "tests/framework/platform/test_application.h"

namespace {

using testing::ElementsAre;

// Says what it got: "down 29 a", "repeat 29", "up 29".
class View : public SKeyView {
 public:
  View(SKeyView* next, int answer) : answer_(answer), next_(next) {}
  int KeyDown(uint8_t code, const KeyEvent&, char ch) override {
    log.push_back("down " + std::to_string(code) + " " + std::to_string(ch));
    return answer_;
  }
  bool KeyRepeat(uint8_t code, const KeyEvent&, char, int) override {
    log.push_back("repeat " + std::to_string(code));
    return true;
  }
  bool KeyUp(uint8_t code) override {
    log.push_back("up " + std::to_string(code));
    return true;
  }
  SKeyView* GetNextKeyView() override { return next_; }
  bool IsTypedInto() override { return isText; }

  bool isText = false;
  std::vector<std::string> log;

 private:
  int answer_;
  SKeyView* next_;
};

class KeyRoutingTest : public ApplicationTest {
 protected:
  KeyRoutingTest() {
    window_.Open("w", kFrameFill, 0, 0, kCentred);
    inner_.TakeFocus();
  }
  ~KeyRoutingTest() override { window_.Hide(false); }

  SWindow window_;
  View outer_{&window_, kKeyWantsUp};
  View inner_{&outer_, kKeyIgnored};
};

TEST_F(KeyRoutingTest, KeysGoAlongTheChain) {
  EXPECT_EQ(inner_.GetWindow(), &window_);
  EXPECT_TRUE(inner_.IsInChain(&outer_) && !outer_.IsInChain(&inner_));
  Play("type a\nkey Up\nkey Delete\nkey Ctrl+N");
  EXPECT_THAT(inner_.log, ElementsAre("down 29 97", "down 8 30", "down 4 127", "down 95 0"));
  EXPECT_THAT(outer_.log, ElementsAre("down 29 97", "up 29", "down 8 30", "up 8", "down 4 127",
                                      "up 4", "down 95 0", "up 95"));
  EXPECT_THAT(app_->commands, ElementsAre(101));
}

TEST_F(KeyRoutingTest, ARepeatIsNoNewPress) {
  Play("hold A\nrepeat A 2");
  EXPECT_THAT(inner_.log, ElementsAre("down 29 97", "repeat 29", "repeat 29"));
}

TEST_F(KeyRoutingTest, CapsLockIsHeldWhileItIsOn) {
  Play("key CapsLock\ntype b\nkey CapsLock");
  EXPECT_THAT(outer_.log, testing::Contains("down 97 0").Times(1));
  EXPECT_EQ(outer_.log.back(), "up 97");
}

// Neither types anything then: "O'Brien" would become "Orien".
TEST_F(KeyRoutingTest, ADeadKeyAndALetterThatItCannotJoinBothCount) {
  View text(&window_, kKeyIgnored);
  text.isText = true;
  text.TakeFocus();
  desktop_.OnCheck("keys", [&] {
    constexpr uint16_t kShift = host::kWithShift;
    const std::tuple<char, uint16_t, char> presses[] = {
        {'\'', 0, '\0'}, {'b', kShift, '\0'}, {'\'', 0, '\0'}, {'e', 0, '\xE9'}, {'b', 0, '\0'}};
    for (const auto& [key, modifiers, character] : presses) {
      desktop_.Post({.kind = host::Event::Kind::kKeyDown,
                     .key = static_cast<host::Key>(CharToKeyCode(key)),
                     .character = character,
                     .modifiers = modifiers});
    }
  });
  Play("check keys");
  EXPECT_THAT(text.log, ElementsAre("down 86 0", "down 86 39", "down 30 66", "down 86 0",
                                    "down 33 -23", "down 30 0"));
}

TEST_F(KeyRoutingTest, ReleasesReachTheViewThatAskedForThem) {
  SWindow other;
  desktop_.OnCheck("switch", [&] { other.Open("o", kFrameNone, 50, 50, kCentred); });
  Play("hold A\ncheck switch\nrelease A\nhold B\nleave");
  EXPECT_THAT(outer_.log, ElementsAre("down 29 97", "up 29"));
  other.Hide(false);
}

TEST_F(KeyRoutingTest, KeysReleasedElsewhereCountAsReleased) {
  Play("hold A\nleave\nwait 10\nreturn");
  EXPECT_THAT(outer_.log, ElementsAre("down 29 97", "up 29"));
}

TEST_F(KeyRoutingTest, AShortcutWithAltDoesNotOpenTheMenu) {
  app_->AddShortcut(kModAlt, kKeyA, 500);
  Play("key Alt+A\ntype x");  // an open menu would take the x
  EXPECT_THAT(app_->commands, ElementsAre(500));
  EXPECT_THAT(inner_.log, testing::Contains("down 52 120"));
}

}  // namespace
