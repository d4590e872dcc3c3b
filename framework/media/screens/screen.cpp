#include "framework/media/screens/screen.h"

#include "framework/controls/behaviour/ctrl_default_ring.h"
#include "framework/media/screens/screen_container.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/windows/cursor_manager.h"

SScreen::SScreen(SScreenContainer* host, const SString& name) : name_(name), host_(host) {
  SOrbMsgReceiver::SetActive(false);
  SMsgReceiver::SetActive(false);
}

SScreen::~SScreen() {
  if (SCursorManager* cursors = GetCursorManager()) cursors->ClearVisibility(1);
}

void SScreen::Shown() {
  if (SoundAnyPlaying()) SoundFadeOutAll();
}

bool SScreen::Activate(bool active) {
  if (active == active_) return false;
  active_ = active;
  SOrbMsgReceiver::SetActive(active);
  SMsgReceiver::SetActive(active);
  return true;
}

bool SScreen::ReceiveMsg(uint32_t code, uint32_t) {
  if (code != kRebuildScreen || !host_) return false;
  host_->GoToScreen(name_);
  return true;
}

std::unique_ptr<ICtrlDefaultRing> SScreen::CreateDefaultRing() { return nullptr; }

SKeyView* SScreen::GetNextKeyView() { return host_; }
SWindow* SScreen::GetWindow() { return host_; }
