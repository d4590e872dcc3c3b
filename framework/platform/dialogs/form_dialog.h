#pragma once

#include "framework/platform/native/native_controls.h"
#include "framework/platform/windows/dialog.h"

// A dialog of the system's own: fields in the plain look, and OK and Cancel below them.
//
// A subclass adds its controls in `OnCreated`; they are its members, so that they can still be read
// after `DoModal`.
class SFormDialog : public SGrayscaleDialog {
 public:
  static constexpr int kAccepted = 1;  // what `DoModal` answers then

  SFormDialog(const SString& title, SSize size);
  ~SFormDialog() override;

 protected:
  // Alt and the underlined letter of its label lead to it.
  void Add(IControl& control, const SRect& place);

  // At the lower right. The first one has this caption, or "OK" when it is empty, and is what
  // Return presses.
  void AddButtons(const SString& acceptCaption);

  // The user wants to accept; false keeps the dialog open.
  virtual bool CanAccept() { return true; }
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

  static constexpr uint16_t kAcceptId = 1;
  static constexpr uint16_t kCancelId = 2;

 private:
  void AddButton(SNativeButton& button, uint16_t id, const SString& caption, int32_t right);

  SNativeButton accept_;
  SNativeButton cancel_;
};
