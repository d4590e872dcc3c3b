#include "app/lessons/home_row_reminder_screen.h"

#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "framework/foundation/random.h"

namespace {

constexpr int kLayer = 50;
constexpr int kLeader = 2;   // its end is the end of the reminder
constexpr int kAbove = 100;  // where the first sprite is while the reminder itself plays

}  // namespace

SHomeRowReminderScreen::SHomeRowReminderScreen(SScreenContainer* host)
    : STPWScreen(host, screen::kHomeReminder) {}

void SHomeRowReminderScreen::Started() {
  const bool isOtherSpeaker = RandomInRange(0, 1);
  for (int i = 0; i < kSprites; ++i) {
    const SString name = SString().Format("BEG_%d%s", i, i == 0 && isOtherSpeaker ? "A" : "");
    SetUpSprite(sprites_[i], name, kLayer + i, GetContainer());
  }
  sprites_[kLeader].Player().SetNotify(this, 0);
}

void SHomeRowReminderScreen::Opened() {
  STPWScreen::Opened();
  Narrate({"HomePosition", "HomeDir1", "HomeDir2"});
}

bool SHomeRowReminderScreen::ReceiveOrbMsg(const void*, int32_t code) {
  if (code == 0) Leave();
  return code == 0;
}

void SHomeRowReminderScreen::SkipAhead() {
  const bool inIntro = IsInSection(sprites_[0], "INTRO");
  if (!inIntro && !IsInSection(sprites_[0], "THE_REMINDER")) return Leave();
  GetContainer()->BeginChange();
  sprites_[0].SetLayer(sprites_[0].GetLayer() + (inIntro ? kAbove : -kAbove));
  for (SASprite& sprite : sprites_) sprite.StartAtLabel(inIntro ? "THE_REMINDER" : "LEAVE");
  GetContainer()->EndChange();
}

void SHomeRowReminderScreen::Leave() {
  if (!std::exchange(leaving_, true)) GoTo(screen::kWarmup);
}

int SHomeRowReminderScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  SkipAhead();
  return STPWScreen::KeyDown(code, event, ch);
}

void SHomeRowReminderScreen::MouseDown(const SPoint& point) {
  SkipAhead();
  STPWScreen::MouseDown(point);
}
