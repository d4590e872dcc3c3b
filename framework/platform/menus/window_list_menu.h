// A menu that lists the open documents, in the order in which they were opened. The one that was
// active last is checked; choosing one selects it.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/foundation/weak_ref.h"
#include "framework/platform/menus/menu.h"

class SWindowListMenu : public SMenu {
 public:
  // The items of the windows have the commands from `firstItemCommand` upwards.
  SWindowListMenu(const SString& text, uint16_t command, uint16_t firstItemCommand);
  ~SWindowListMenu() override;

  bool OwnsCommand(uint16_t command) const;
  bool DoCommand(uint16_t command);  // false: it isn't one of its own

  // --- From the window registry
  void WindowTitleChanged(SWindow* window);  // or it has been opened
  void WindowActivated(SWindow* window);
  void WindowRemoved(SWindow* window);

 private:
  void ShowWindows();

  const uint16_t firstItemCommand_;
  std::vector<SWindow*> windows_;  // each is removed as it closes
  SWeakRef<SWindow> activeLast_;
};
