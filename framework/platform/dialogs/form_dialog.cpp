#include "framework/platform/dialogs/form_dialog.h"

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/texts.h"

namespace {

constexpr SSize kButtonSize{88, 26};
constexpr int32_t kMargin = 14;

}  // namespace

SFormDialog::SFormDialog(const SString& title, SSize size) {
  modal_ = true;
  dialogFrame_ = kFrameClosable;
  dialogTitle_ = title;
  width_ = size.cx;
  height_ = size.cy;
}

SFormDialog::~SFormDialog() { Close(); }

void SFormDialog::Add(IControl& control, const SRect& place) {
  control.SetBounds(place);
  control.ShortcutFromLabel(false);
  AddControl(&control);
}

void SFormDialog::AddButton(SNativeButton& button, uint16_t id, const SString& caption,
                            int32_t right) {
  button.SetId(id);
  button.SetLabel(caption);
  if (id == kCancelId) button.SetShortcutKey(kKeyEscape);
  button.SetReceiver(this);
  const SPoint corner{right - kButtonSize.cx, GetClientSize().cy - kMargin - kButtonSize.cy};
  Add(button, SRect(corner, kButtonSize));
}

void SFormDialog::AddButtons(const SString& acceptCaption) {
  const int32_t right = GetClientSize().cx - kMargin;
  AddButton(accept_, kAcceptId, acceptCaption.IsEmpty() ? SString(text::kBoxOk) : acceptCaption,
            right - kButtonSize.cx - kMargin);
  AddButton(cancel_, kCancelId, text::kDialogCancel, right);
  GetCtrlManager().SetDefaultButton(&accept_, true);
}

bool SFormDialog::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  if (id == kAcceptId && CanAccept()) EndModal(kAccepted);
  if (id == kCancelId) DoCommand(kCmdCancel);
  return true;
}
