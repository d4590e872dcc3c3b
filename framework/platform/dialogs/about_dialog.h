// A text with an OK button.
#pragma once

#include <memory>

#include "framework/platform/windows/dialog.h"

class SAboutDialog : public SGrayscaleDialog {
 public:
  SAboutDialog(const SString& text, const SString& title);
  ~SAboutDialog() override;
  void OnCreated() override;
  void Draw(SDrawObj& port, const SRect& rect) override;

 private:
  const SString text_;
  std::unique_ptr<IControl> okButton_;
};
