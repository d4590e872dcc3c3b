#include "framework/platform/menus/menu_bar.h"

#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu_view.h"
#include "framework/platform/texts.h"

SMenuBar::SMenuBar() = default;
SMenuBar::~SMenuBar() { Detach(); }

bool SMenuBar::HasHelp() const { return IndexOfCommand(kCmdHelpMenu) >= 0; }

bool SMenuBar::AddItem(std::unique_ptr<SMenuItem> menu) {
  return InsertItemBefore(std::move(menu), kCmdHelpMenu);
}

bool SMenuBar::InsertItemBefore(std::unique_ptr<SMenuItem> menu, uint16_t command) {
  if (!menu || menu->GetKind() != Kind::kMenu) return false;
  if (command != 0 && IndexOfCommand(command) < 0) command = kCmdHelpMenu;
  return SMenu::InsertItemBefore(std::move(menu), command);
}

bool SMenuBar::InsertItemAfter(std::unique_ptr<SMenuItem> menu, uint16_t command) {
  if (!menu || menu->GetKind() != Kind::kMenu) return false;
  const bool last = command == kCmdHelpMenu || IndexOfCommand(command) < 0;
  if (HasHelp() && last) return InsertItemBefore(std::move(menu), kCmdHelpMenu);
  return SMenu::InsertItemAfter(std::move(menu), command);
}

std::unique_ptr<SMenuItem> SMenuBar::RemoveItem(SMenuItem* menu) {
  if (menu && menu->GetCommand() == kCmdHelpMenu) return nullptr;
  return SMenu::RemoveItem(menu);
}

std::unique_ptr<SMenuItem> SMenuBar::RemoveItemByCommand(uint16_t command) {
  return command == kCmdHelpMenu ? nullptr : SMenu::RemoveItemByCommand(command);
}

SMenu* SMenuBar::FindSubmenu(uint16_t command) {
  SMenu* found = SMenu::FindSubmenu(command);
  if (found || command != kCmdHelpMenu) return found;
  SMenu::AddItem(std::make_unique<SHelpMenu>());
  return SMenu::FindSubmenu(command);
}

void SMenuBar::Attach() {
  if (attached_) return;
  attached_ = true;
  RegisterShortcut(true);
  if (!hidden_) view_ = std::make_unique<SMenuView>(*this);
}

void SMenuBar::Detach() {
  if (!attached_) return;
  view_.reset();
  RegisterShortcut(false);
  attached_ = false;
}

void SMenuBar::Hide() {
  hidden_ = true;
  view_.reset();
}

void SMenuBar::Show() {
  hidden_ = false;
  if (attached_ && !view_) view_ = std::make_unique<SMenuView>(*this);
}

void SMenuBar::Redraw() {
  if (view_) view_->Invalidate();
}

void SMenuBar::Paint() {
  if (view_) view_->Paint();
}

void SMenuBar::Enter() {
  if (view_) view_->Enter();
}

void SMenuBar::OpenByKey(const host::Event& event) {
  const host::Key code = event.key;
  if (!view_) return;
  if (code == kKeyF10) {
    view_->Enter();
  } else if (event.modifiers & kModAlt && !(event.modifiers & kModCtrl) && code >= kKeyA &&
             code <= kKeyZ) {
    view_->OpenByLetter(static_cast<char>('A' + code - kKeyA));
  }
}

bool SMenuBar::HandleEvent(const host::Event& event) { return view_ && view_->HandleEvent(event); }

void SMenuBar::CloseMenus() {
  if (view_) view_->Close();
}

void SMenuBar::UpdateItems(SWindow* key, SWindow* front, SApplication* app) {
  if (!TheApp() || TheApp()->IsEnabled()) SMenu::UpdateItems(key, front, app);
}

SHelpMenu::SHelpMenu() : SMenu(text::kMenuHelp, kCmdHelpMenu) {
  const SString name = TheApp() ? TheApp()->GetName() : SString("OrbX Application");
  SMenu::AddItem(
      std::make_unique<SMenuItem>(SString().FormatArgs(text::kMenuAbout, name), kCmdAbout));
}

void SHelpMenu::AddSeparator() {
  if (SMenu::GetCount() == 1) {
    SMenu::InsertItemBefore(std::make_unique<SMenuItem>("-", kCmdHelpSeparator), kCmdAbout);
  }
}

bool SHelpMenu::AddItem(std::unique_ptr<SMenuItem> item) {
  if (!item || item->GetKind() == Kind::kMenuBar) return false;
  AddSeparator();
  return SMenu::InsertItemBefore(std::move(item), kCmdHelpSeparator);
}

bool SHelpMenu::InsertItemBefore(std::unique_ptr<SMenuItem> item, uint16_t command) {
  if (!FindItem(command) || command == kCmdAbout) return AddItem(std::move(item));
  if (!item || item->GetKind() == Kind::kMenuBar) return false;
  AddSeparator();
  return SMenu::InsertItemBefore(std::move(item), command);
}

bool SHelpMenu::InsertItemAfter(std::unique_ptr<SMenuItem> item, uint16_t command) {
  if (!FindItem(command) || command == kCmdAbout || command == kCmdHelpSeparator) {
    return AddItem(std::move(item));
  }
  return SMenu::InsertItemAfter(std::move(item), command);
}

std::unique_ptr<SMenuItem> SHelpMenu::RemoveItem(SMenuItem* item) {
  if (!item || item->GetCommand() == kCmdAbout || item->GetCommand() == kCmdHelpSeparator) {
    return nullptr;
  }
  auto removed = SMenu::RemoveItem(item);
  if (removed && SMenu::GetCount() == 2) SMenu::RemoveItemByCommand(kCmdHelpSeparator);
  return removed;
}

std::unique_ptr<SMenuItem> SHelpMenu::RemoveItemByCommand(uint16_t command) {
  return RemoveItem(GetItem(IndexOfCommand(command)));
}

int SHelpMenu::GetCount() const { return std::max(0, SMenu::GetCount() - 2); }
