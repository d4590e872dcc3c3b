#include "framework/platform/menus/menu.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/texts.h"
#include "framework/platform/windows/window_registry.h"

SMenuItem::SMenuItem(const SString& text, uint16_t command, uint16_t modifiers, uint8_t key,
                     bool enabled, bool checked)
    : text_(command == kCmdExit ? SString(text::kMenuExit) : text), command_(command) {
  const bool hasShortcut = command != kCmdExit && !IsSeparator();
  modifiers_ = hasShortcut ? modifiers & 0x3F00 : 0;
  key_ = hasShortcut ? key : 0;
  enabled_ = enabled && !IsSeparator();
  checked_ = checked && !IsSeparator();
}

bool SMenuItem::IsLive() const { return parent_ && parent_->IsLive(); }

void SMenuItem::Changed() {
  if (IsLive()) TheApp()->GetMenuBar()->Redraw();
}

void SMenuItem::SetText(const SString& text) {
  if (text_ == text) return;
  text_ = text;
  Changed();
}

void SMenuItem::SetEnabled(bool on) {
  if (IsSeparator() || enabled_ == on) return;
  enabled_ = on;
  Changed();
}

void SMenuItem::SetChecked(bool on) {
  if (IsSeparator() || checked_ == on) return;
  checked_ = on;
  Changed();
}

void SMenuItem::SetCommand(uint16_t command) {
  const bool live = IsLive();
  if (live) RegisterShortcut(false);
  command_ = command;
  if (live) RegisterShortcut(true);
}

void SMenuItem::SetShortcut(uint16_t modifiers, uint8_t key) {
  if (IsSeparator() || command_ == kCmdExit) return;
  const bool live = IsLive();
  if (live) RegisterShortcut(false);
  modifiers_ = modifiers & 0x3F00;
  key_ = key;
  if (live) RegisterShortcut(true);
  Changed();
}

void SMenuItem::RegisterShortcut(bool on) {
  if (key_ == 0 || !TheApp()) return;
  if (on) {
    TheApp()->AddShortcut(modifiers_, key_, command_);
  } else {
    TheApp()->RemoveShortcut(modifiers_, key_);
  }
}

SMenu::SMenu(const SString& text, uint16_t command, bool enabled)
    : SMenuItem(text, command, 0, 0, enabled) {}

SMenu::~SMenu() = default;

// A menu that stands open was laid out for the items that it had, and may be the one that goes.
void SMenu::CloseIfLive() {
  if (IsLive()) TheApp()->GetMenuBar()->CloseMenus();
}

bool SMenu::Insert(std::unique_ptr<SMenuItem> item, int index) {
  if (!item || item->GetKind() == Kind::kMenuBar) return false;
  CloseIfLive();
  SMenuItem& inserted = *item;
  inserted.parent_ = this;
  items_.insert(items_.begin() + index, std::move(item));
  if (IsLive()) inserted.RegisterShortcut(true);
  Changed();
  return true;
}

int SMenu::IndexOfCommand(uint16_t command) const {
  for (size_t i = 0; i < items_.size(); ++i) {
    if (items_[i]->GetCommand() == command) return static_cast<int>(i);
  }
  return -1;
}

bool SMenu::AddItem(std::unique_ptr<SMenuItem> item) {
  return Insert(std::move(item), static_cast<int>(items_.size()));
}

bool SMenu::InsertItemBefore(std::unique_ptr<SMenuItem> item, uint16_t command) {
  const int place = command == 0 ? 0 : IndexOfCommand(command);
  return Insert(std::move(item), place < 0 ? static_cast<int>(items_.size()) : place);
}

bool SMenu::InsertItemAfter(std::unique_ptr<SMenuItem> item, uint16_t command) {
  const int place = command == 0 ? -1 : IndexOfCommand(command);
  return Insert(std::move(item), place < 0 ? static_cast<int>(items_.size()) : place + 1);
}

std::unique_ptr<SMenuItem> SMenu::RemoveItem(SMenuItem* item) {
  return RemoveItemAt(IndexOf(item));
}

std::unique_ptr<SMenuItem> SMenu::RemoveItemByCommand(uint16_t command) {
  return RemoveItemAt(IndexOfCommand(command));
}

std::unique_ptr<SMenuItem> SMenu::RemoveItemAt(int index) {
  if (!GetItem(index)) return nullptr;
  CloseIfLive();
  if (IsLive()) items_[index]->RegisterShortcut(false);
  auto item = std::move(items_[index]);
  items_.erase(items_.begin() + index);
  item->parent_ = nullptr;
  Changed();
  return item;
}

SMenuItem* SMenu::FindItem(uint16_t command) {
  for (auto& item : items_) {
    if (item->GetCommand() == command) return item.get();
    if (item->GetKind() != Kind::kMenu) continue;
    if (SMenuItem* found = static_cast<SMenu&>(*item).FindItem(command)) return found;
  }
  return nullptr;
}

SMenu* SMenu::FindSubmenu(uint16_t command) {
  for (auto& item : items_) {
    if (item->GetKind() != Kind::kMenu) continue;
    auto& menu = static_cast<SMenu&>(*item);
    if (menu.GetCommand() == command) return &menu;
    if (SMenu* found = menu.FindSubmenu(command)) return found;
  }
  return nullptr;
}

SMenuItem* SMenu::GetItem(int index) const {
  return index >= 0 && index < static_cast<int>(items_.size()) ? items_[index].get() : nullptr;
}

int SMenu::IndexOf(const SMenuItem* item) const {
  for (size_t i = 0; i < items_.size(); ++i) {
    if (items_[i].get() == item) return static_cast<int>(i);
  }
  return -1;
}

uint16_t SMenu::GetItemCommand(uint16_t menuCommand, int n) const {
  if (menuCommand == GetCommand()) {
    const SMenuItem* item = GetItem(n - 1);
    return item ? item->GetCommand() : 0;
  }
  for (const auto& item : items_) {
    if (item->GetKind() != Kind::kMenu) continue;
    const uint16_t found = static_cast<const SMenu&>(*item).GetItemCommand(menuCommand, n);
    if (found != 0) return found;
  }
  return 0;
}

void SMenu::EnableItem(uint16_t command, bool on) {
  if (SMenuItem* item = FindItem(command)) item->SetEnabled(on);
}

void SMenu::CheckItem(uint16_t command, bool on) {
  if (SMenuItem* item = FindItem(command)) item->SetChecked(on);
}

void SMenu::RegisterShortcut(bool on) {
  for (auto& item : items_) item->RegisterShortcut(on);
}

void SMenu::UpdateItems(SWindow* key, SWindow* front, SApplication* app) {
  if (!front) return;
  for (auto& item : items_) {
    const uint16_t command = item->GetCommand();
    if (item->GetKind() == Kind::kMenu) {
      static_cast<SMenu&>(*item).UpdateItems(key, front, app);
    } else if (command != kCmdSeparator) {
      const auto isAwake = [](SWindow* window) {
        return window && window->GetShowState() != SWindow::kMinimized;
      };
      const bool known = (key && key->GetCtrlManager().UpdateMenuItem(command, *item)) ||
                         (isAwake(front) && front->UpdateMenuItem(command, *item)) ||
                         (isAwake(app) && app->UpdateMenuItem(command, *item));
      if (!known) item->SetEnabled(false);
    }
  }
}

void UpdateMenuState(SMenu* menu) {
  if (!menu) return;
  SWindow* key = GetKeyWindow();
  SWindow* front = GetFrontWindow();
  SApplication* app = nullptr;
  if (!front) {
    front = TheApp();
  } else if (front->GetKind() != WindowKind::kDialog) {
    app = TheApp();
  }
  menu->UpdateItems(key == front ? nullptr : key, front, app);
}

std::unique_ptr<SMenu> BuildEditMenu(bool withUndo) {
  struct Entry {
    STextId text;
    uint16_t command;
    uint8_t key;  // with Ctrl
  };
  constexpr auto keyOf = [](char letter) { return static_cast<uint8_t>(kKeyA + letter - 'A'); };
  constexpr Entry kEntries[] = {
      {text::kMenuCut, kCmdCut, keyOf('X')},
      {text::kMenuCopy, kCmdCopy, keyOf('C')},
      {text::kMenuPaste, kCmdPaste, keyOf('V')},
      {text::kMenuClear, kCmdClear, kKeyNone},
      {text::kMenuSelectAll, kCmdSelectAll, keyOf('A')},
  };
  const auto makeItem = [](const Entry& entry) {
    return std::make_unique<SMenuItem>(entry.text, entry.command, entry.key ? kModCtrl : 0,
                                       entry.key);
  };
  auto menu = std::make_unique<SMenu>(text::kMenuEdit, kCmdEditMenu);
  if (withUndo) {
    menu->AddItem(makeItem({text::kMenuUndo, kCmdUndo, keyOf('Z')}));
    menu->AddItem(std::make_unique<SMenuItem>("-", kCmdSeparator));
  }
  for (const Entry& entry : kEntries) menu->AddItem(makeItem(entry));
  return menu;
}
