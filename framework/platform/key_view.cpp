#include "framework/platform/key_view.h"

#include <unordered_set>

#include "framework/platform/window.h"

namespace {

std::unordered_set<const SKeyView*>& LiveViews() {
  static auto& views = *new std::unordered_set<const SKeyView*>;
  return views;
}

}  // namespace

SKeyView::SKeyView() { LiveViews().insert(this); }
SKeyView::~SKeyView() { LiveViews().erase(this); }

int SKeyView::KeyDown(uint8_t, const KeyEvent&, char) { return kKeyIgnored; }
bool SKeyView::KeyRepeat(uint8_t, const KeyEvent&, char, int) { return false; }
bool SKeyView::KeyUp(uint8_t) { return false; }
void SKeyView::FocusChanged(bool) {}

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

bool IsLiveKeyView(const SKeyView* view) { return LiveViews().contains(view); }
