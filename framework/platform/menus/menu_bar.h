// The menu bar of the main window, which holds menus only, and its Help menu.
#pragma once

#include <memory>

#include "framework/platform/menus/menu.h"

class SMenuView;
namespace host {
struct Event;
}

class SMenuBar : public SMenu {
 public:
  SMenuBar();
  ~SMenuBar() override;

  Kind GetKind() const override { return Kind::kMenuBar; }
  void SetText(const SString&) override {}
  void SetEnabled(bool) override {}

  // The Help menu stays last, and can't be removed.
  bool AddItem(std::unique_ptr<SMenuItem> menu) override;
  bool InsertItemBefore(std::unique_ptr<SMenuItem> menu, uint16_t command) override;
  bool InsertItemAfter(std::unique_ptr<SMenuItem> menu, uint16_t command) override;
  std::unique_ptr<SMenuItem> RemoveItem(SMenuItem* menu) override;
  std::unique_ptr<SMenuItem> RemoveItemByCommand(uint16_t command) override;

  // Makes the Help menu when it is asked for first.
  SMenu* FindSubmenu(uint16_t command) override;

  // Attached, the bar's shortcuts work and it stands above the main window, unless it is hidden.
  void Attach();
  void Detach();
  void Hide();
  void Show();
  void Redraw();

  void UpdateItems(SWindow* key, SWindow* front, SApplication* app) override;

  // --- For the event loop and the window procedure; all do nothing while the bar can't be seen.
  void Paint();
  bool HandleEvent(const host::Event& event);  // true: it was for the menus
  void Enter();                                // the keyboard walks the menus
  void OpenByKey(const host::Event& event);    // Alt and a marked letter, or F10
  void CloseMenus();

 protected:
  bool IsLive() const override { return attached_; }

 private:
  bool HasHelp() const;

  bool attached_ = false;
  bool hidden_ = false;
  std::unique_ptr<SMenuView> view_;
};

// The application's items, a separator when there are any, and About.
class SHelpMenu : public SMenu {
 public:
  SHelpMenu();

  bool AddItem(std::unique_ptr<SMenuItem> item) override;
  bool InsertItemBefore(std::unique_ptr<SMenuItem> item, uint16_t command) override;
  bool InsertItemAfter(std::unique_ptr<SMenuItem> item, uint16_t command) override;
  std::unique_ptr<SMenuItem> RemoveItem(SMenuItem* item) override;
  std::unique_ptr<SMenuItem> RemoveItemByCommand(uint16_t command) override;

  // The application's items only; they are the first ones.
  int GetCount() const override;

 private:
  void AddSeparator();
};
