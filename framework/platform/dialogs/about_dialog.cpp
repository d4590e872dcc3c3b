#include "framework/platform/dialogs/about_dialog.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/controls/behaviour/ctrl_factory.h"
#include "framework/platform/application.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/events/action.h"
#include "framework/platform/texts.h"

namespace {
constexpr int kWidth = 340;
constexpr int kMargin = 20;
constexpr int kButtonWidth = 90;
constexpr int kButtonHeight = 26;
}  // namespace

SAboutDialog::SAboutDialog(const SString& text, const SString& title) : text_(text) {
  modal_ = true;
  dialogFrame_ = kFrameClosable;
  dialogTitle_ = title;
  width_ = kWidth;
  height_ = 2 * kMargin;
}

SAboutDialog::~SAboutDialog() { SWindow::Hide(false); }

void SAboutDialog::OnCreated() {
  SRect textRect(kMargin, kMargin, kWidth - kMargin, kMargin);
  {
    const SDrawState state(GetDrawObj());
    GetDrawObj().DrawTextInRect(text_.view(), textRect, kTextWordBreak | kTextMeasure);
  }
  const int buttonTop = textRect.bottom + kMargin;
  SetClientSize(kWidth, buttonTop + kButtonHeight + kMargin);
  SGrayscaleDialog::OnCreated();

  ICtrlFactory* factory = TheApp()->GetCtrlFactory();
  okButton_ = factory ? factory->CreateControl(CtrlKind::kButton) : nullptr;
  if (!okButton_) return;
  auto& button = static_cast<ICtrlButton&>(*okButton_);
  button.SetLabel(text::kBoxOk);
  button.SetBounds(
      SRect(SPoint{(kWidth - kButtonWidth) / 2, buttonTop}, SSize{kButtonWidth, kButtonHeight}));
  button.SetAction(std::make_unique<SWindowMsgAction>(this, 1));
  AddControl(&button);
  button.MakeDefault();
}

void SAboutDialog::Draw(SDrawObj& port, const SRect&) {
  const SRect area(kMargin, kMargin, kWidth - kMargin, GetClientSize().cy);
  port.SetTextColor(0);
  port.DrawTextInRect(text_.view(), area, kTextWordBreak | kTextCenter);
}
