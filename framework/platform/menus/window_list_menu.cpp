#include "framework/platform/menus/window_list_menu.h"

#include <algorithm>
#include <string>

#include "framework/controls/behaviour/ctrl_static_text.h"
#include "framework/platform/windows/window.h"
#include "framework/platform/windows/window_registry.h"

SWindowListMenu::SWindowListMenu(const SString& text, uint16_t command, uint16_t firstItemCommand)
    : SMenu(text, command),
      firstItemCommand_(firstItemCommand),
      activeLast_(GetFrontDocumentWindow()) {
  for (SWindow* window = GetBackWindow(); window; window = GetPrevWindow(window)) {
    WindowTitleChanged(window);
  }
  AddWindowListMenu(this);
}

SWindowListMenu::~SWindowListMenu() { RemoveWindowListMenu(this); }

bool SWindowListMenu::OwnsCommand(uint16_t command) const {
  return command >= firstItemCommand_ && command - firstItemCommand_ < std::ssize(windows_);
}

bool SWindowListMenu::DoCommand(uint16_t command) {
  if (!OwnsCommand(command)) return false;
  windows_[command - firstItemCommand_]->Select();
  return true;
}

void SWindowListMenu::WindowTitleChanged(SWindow* window) {
  if (window->GetKind() != WindowKind::kDocument) return;
  if (std::ranges::count(windows_, window) == 0) windows_.push_back(window);
  ShowWindows();
}

void SWindowListMenu::WindowActivated(SWindow* window) {
  if (std::ranges::count(windows_, window) == 0) return;
  activeLast_ = window;
  ShowWindows();
}

void SWindowListMenu::WindowRemoved(SWindow* window) {
  if (std::erase(windows_, window) > 0) ShowWindows();
}

void SWindowListMenu::ShowWindows() {
  const int count = static_cast<int>(windows_.size());
  while (GetCount() > count) RemoveItemAt(count);
  while (GetCount() < count) {
    AddItem(std::make_unique<SMenuItem>("", static_cast<uint16_t>(firstItemCommand_ + GetCount())));
  }
  for (int i = 0; i < count; ++i) {
    GetItem(i)->SetText(SString("&" + std::to_string(i + 1) + " ") +
                        QuoteLabel(windows_[i]->GetTitle()));
    GetItem(i)->SetChecked(windows_[i] == activeLast_);
  }
}
