#include "framework/controls/on_screen/splash_screen.h"

#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

namespace {
constexpr int32_t kAnimationEnded = -12;
}

SSplashScreen::SSplashScreen(SScreenContainer* host, const SString& name)
    : SSobScreen(host, name, nullptr, true) {}
SSplashScreen::~SSplashScreen() = default;

void SSplashScreen::SetAction(std::unique_ptr<SAction> action) { action_ = std::move(action); }

void SSplashScreen::SetBackground(SColor color) {
  background_ = std::make_unique<SRectSob>();
  background_->SetRect({0, 0, 640, 480});
  background_->SetColor(color);
}

void SSplashScreen::SetSound(SSound* sound, bool loop) {
  sound_ = sound;
  loopSound_ = loop;
}

// The pool keeps its animations sorted by name, which is also their order from the bottom up.
void SSplashScreen::ShowAnimations(const SPoolFile& pool) {
  if (background_) background_->SetContainer(GetContainer());
  SASprite* longest = nullptr;
  for (const auto& [name, animation] : pool.Animations()) {
    auto sprite = std::make_unique<SASprite>();
    sprite->SetAnimation(animation.get());
    sprite->SetContainer(GetContainer());
    sprite->MoveTo(offset_);
    if (!longest || animation->FrameCount() > longest->GetAnimation()->FrameCount()) {
      longest = sprite.get();
    }
    sprites_.push_back(std::move(sprite));
  }
  if (longest && longest->GetAnimation()->GetLoopMode() != SAnimation::kLoopNotify) {
    longest->Player().SetNotify(this, kAnimationEnded);
  }
}

void SSplashScreen::Started() {
  if (const SPoolFile* pool = SDatFileManager::FindPool(GetName())) ShowAnimations(*pool);
  for (auto& object : objects_) object->SetContainer(GetContainer());
}

bool SSplashScreen::Activate(bool active) {
  const bool activated = SSobScreen::Activate(active);
  if (activated && active && sound_) SetScreenSound(sound_, loopSound_);
  return activated;
}

bool SSplashScreen::Leave() {
  if (action_) action_->Perform();
  return action_ != nullptr;
}

void SSplashScreen::MouseDown(const SPoint&) {
  if (ends_.onMouse) Leave();
}

int SSplashScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  const bool ends = ends_.onAnyKey || (ends_.onSpace && code == kKeySpace) ||
                    (ends_.onReturn && (code == kKeyReturn || code == kKeyEnter));
  return ends && Leave() ? kKeyHandled : SSobScreen::KeyDown(code, event, ch);
}

bool SSplashScreen::ReceiveOrbMsg(const void*, int32_t code) {
  if (ends_.onAnimation && code == kAnimationEnded) Leave();
  return true;
}
