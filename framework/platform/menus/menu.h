// Menus as a tree of items.
//
// Items carry a label, a command number and perhaps a shortcut. Whoever picks one, by pointer or by
// key, causes `SApplication::RouteCommand`. While the tree hangs on the application's menu bar and
// the bar is attached, the shortcuts of its items work too.
//
// A label marks its mnemonic by '&'; one that begins with '-' makes a separator.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/foundation/string.h"

class SApplication;
class SMenu;
class SWindow;

class SMenuItem {
 public:
  enum class Kind { kCommand = 0, kMenu = 1, kMenuBar = 3 };

  // `modifiers` and `key` (key_codes.h) are the shortcut. Exit always has its own label and none.
  explicit SMenuItem(const SString& text = SString(), uint16_t command = 0, uint16_t modifiers = 0,
                     uint8_t key = 0, bool enabled = true, bool checked = false);
  virtual ~SMenuItem() = default;
  SMenuItem(const SMenuItem&) = delete;
  SMenuItem& operator=(const SMenuItem&) = delete;

  virtual Kind GetKind() const { return Kind::kCommand; }

  const SString& GetText() const { return text_; }
  uint16_t GetCommand() const { return command_; }
  uint16_t GetModifiers() const { return modifiers_; }
  uint8_t GetKey() const { return key_; }
  bool IsEnabled() const { return enabled_; }
  bool IsChecked() const { return checked_; }
  bool IsSeparator() const { return text_.GetLength() > 0 && text_[0] == '-'; }
  SMenu* GetParent() const { return parent_; }

  // Separators are never enabled, checked or given a shortcut.
  virtual void SetText(const SString& text);
  virtual void SetEnabled(bool on);
  virtual void SetChecked(bool on);
  virtual void SetCommand(uint16_t command);
  virtual void SetShortcut(uint16_t modifiers, uint8_t key);

 protected:
  friend class SMenu;
  void Changed();                          // the bar shows it, so it is drawn anew
  virtual void RegisterShortcut(bool on);  // with the application, of everything below too
  virtual bool IsLive() const;             // belongs to the attached menu bar

  SString text_;
  SMenu* parent_ = nullptr;
  uint16_t command_;
  uint16_t modifiers_;
  uint8_t key_;
  bool enabled_;
  bool checked_;
};

class SMenu : public SMenuItem {
 public:
  explicit SMenu(const SString& text = SString(), uint16_t command = 0, bool enabled = true);
  ~SMenu() override;

  Kind GetKind() const override { return Kind::kMenu; }
  void SetChecked(bool) override {}
  void SetShortcut(uint16_t, uint8_t) override {}

  // All insertions refuse null and menu bars. A refused item is deleted.
  virtual bool AddItem(std::unique_ptr<SMenuItem> item);
  // Command 0 is the first place, an unknown one the last.
  virtual bool InsertItemBefore(std::unique_ptr<SMenuItem> item, uint16_t command);
  // Command 0 and an unknown one are the last place.
  virtual bool InsertItemAfter(std::unique_ptr<SMenuItem> item, uint16_t command);

  // Hand the item back; null when it isn't a direct child, or has to stay.
  virtual std::unique_ptr<SMenuItem> RemoveItem(SMenuItem* item);
  virtual std::unique_ptr<SMenuItem> RemoveItemByCommand(uint16_t command);
  std::unique_ptr<SMenuItem> RemoveItemAt(int index);

  // The whole tree, depth first. `FindSubmenu` finds menus only.
  SMenuItem* FindItem(uint16_t command);
  virtual SMenu* FindSubmenu(uint16_t command);

  virtual int GetCount() const { return static_cast<int>(items_.size()); }
  SMenuItem* GetItem(int index) const;  // null outside the list
  int IndexOf(const SMenuItem* item) const;
  // The command of the n-th item (from 1) of the menu that carries `menuCommand`; 0 without one.
  uint16_t GetItemCommand(uint16_t menuCommand, int n) const;

  void EnableItem(uint16_t command, bool on);
  void CheckItem(uint16_t command, bool on);

  // Asks the receivers about each item until one knows it; nobody: it is disabled.
  virtual void UpdateItems(SWindow* key, SWindow* front, SApplication* app);

 protected:
  bool Insert(std::unique_ptr<SMenuItem> item, int index);
  int IndexOfCommand(uint16_t command) const;  // of a direct child; -1
  void RegisterShortcut(bool on) override;

 private:
  void CloseIfLive();

  std::vector<std::unique_ptr<SMenuItem>> items_;
};

// Brings the enabled and checked states up to date: before a menu opens, and after the front window
// or the focus changed. Nothing for null.
void UpdateMenuState(SMenu* menu);

// "Edit" with Cut, Copy, Paste, Clear and Select All.
std::unique_ptr<SMenu> BuildEditMenu(bool withUndo);
