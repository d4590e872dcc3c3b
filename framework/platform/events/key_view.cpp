#include "framework/platform/events/key_view.h"

#include "framework/platform/windows/window.h"

int SKeyView::KeyDown(uint8_t, const KeyEvent&, char) { return kKeyIgnored; }
bool SKeyView::KeyRepeat(uint8_t, const KeyEvent&, char, int) { return false; }
bool SKeyView::KeyUp(uint8_t) { return false; }
void SKeyView::FocusChanged(bool) {}

bool SKeyView::IsTypedInto() {
  SKeyView* next = GetNextKeyView();
  return next && next->IsTypedInto();
}

SWindow* SKeyView::GetWindow() {
  SKeyView* next = GetNextKeyView();
  return next ? next->GetWindow() : nullptr;
}

void SKeyView::TakeFocus() {
  if (SWindow* window = GetWindow()) window->SetKeyFocusDirect(this);
}

void SKeyView::PassFocusToNext() {
  if (SKeyView* next = GetNextKeyView()) next->TakeFocus();
}

bool SKeyView::IsInChain(const SKeyView* target) {
  for (SKeyView* view = this; view; view = view->GetNextKeyView()) {
    if (view == target) return true;
  }
  return false;
}
