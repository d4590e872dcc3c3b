#include "app/shell/caps_lock_dialog.h"

#include "app/shell/texts.h"
#include "framework/controls/boxes/message_box_screens.h"
#include "framework/platform/events/key_codes.h"
#include "host/desktop/desktop.h"

namespace {

class SCapsLockDialogScreen : public OrbMessageBoxScreen {
 public:
  explicit SCapsLockDialogScreen(SScreenContainer* dialog) : OrbMessageBoxScreen(dialog) {
    Setup(text::kCapsLockIsOn, {}, kInformationIcon, SSoundListObj::GetGlobal());
  }

  // The key may also be pressed while another program has the keyboard, so it is the state that
  // counts.
  void Update() override {
    if (!IsCapsLockOn()) GetHost()->EndModal(0);
    OrbMessageBoxScreen::Update();
  }

  int KeyDown(uint8_t code, const KeyEvent&, char) override {
    return code == kKeyEscape ? kKeyHandled : kKeyIgnored;
  }
};

}  // namespace

bool IsCapsLockOn() { return host::Desktop::Current().Modifiers() & kModCapsLock; }

void RunCapsLockDialog() {
  SScreenDialog dialog;
  dialog.SetScreen(std::make_unique<SCapsLockDialogScreen>(&dialog));
  dialog.DoModal();
}
