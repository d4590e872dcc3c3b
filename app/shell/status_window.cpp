#include "app/shell/status_window.h"

#include "framework/platform/application.h"
#include "host/desktop/desktop.h"

SStatusWindow::SStatusWindow(const SString& message, uint32_t maximum) {
  modal_ = true;
  dialogTitle_ = TheApp()->GetName();
  width_ = 320;
  height_ = 100;
  text_.SetLabel(QuoteLabel(message));
  bar_.SetValueRange(0, static_cast<int32_t>(maximum));
  Show();
}

SStatusWindow::~SStatusWindow() { host::Desktop::Current().DropPresses(); }

void SStatusWindow::OnCreated() {
  constexpr int32_t kMargin = 10, kBarMargin = 30, kBarHeight = 20;
  SGrayscaleDialog::OnCreated();
  const SRect area = GetClientRect();
  const int32_t half = (area.GetHeight() - 2 * kMargin) / 2;
  const int32_t middle = area.top + kMargin + half;
  const int32_t barTop = middle + (half - kBarHeight) / 2;
  text_.SetBounds({area.left + kMargin, area.top + kMargin, area.right - kMargin, middle});
  AddControl(&text_);
  bar_.SetBounds({area.left + kBarMargin, barTop, area.right - kBarMargin, barTop + kBarHeight});
  AddControl(&bar_);
}

void SStatusWindow::SetMessage(const SString& message) {
  text_.SetLabel(QuoteLabel(message));
  ShowChange();
}

void SStatusWindow::SetProgress(uint32_t value) {
  bar_.SetValue(static_cast<int32_t>(value));
  ShowChange();
}

void SStatusWindow::ShowChange() {
  PaintInvalid();
  host::Desktop::Current().Present();
  host::Desktop::Current().DropPresses();
}
