// Which windows there are, and which of them is in front.
//
// Open windows stand in three groups, from front to back: dialogs, floating windows, documents. The
// main window lies behind them all and never counts as a front window. The key window gets the
// keyboard.
#pragma once

#include <cstdint>

#include "framework/foundation/rect.h"

class SWindow;
class SWindowListMenu;

// Every window, from construction to destruction.
void AddToRegistry(SWindow* window);
void RemoveFromRegistry(SWindow* window);
void CloseAllWindows();  // but the main one, the youngest first
void PaintWindows();     // what became invalid

// The order of the open ones.
void AddToWindowOrder(SWindow* window);  // in front of its group
void RemoveFromWindowOrder(SWindow* window);
void BringToFront(SWindow* window);  // of its group
void SendToBack(SWindow* window);

SWindow* GetFrontWindow();     // the first visible dialog, else the first visible document
SWindow* GetFrontWindowAny();  // floating windows count too
SWindow* GetFrontDocumentWindow();
SWindow* GetFrontFloatingWindow();
SWindow* GetBackWindow();
// The nearest visible window of the groups in front of this one's; null for a dialog.
SWindow* GetVisibleWindowInFront(const SWindow* window);
// The one behind, or in front of, a window. `noWrap` stays within its group.
SWindow* GetNextWindow(const SWindow* window, bool noWrap = false);
SWindow* GetPrevWindow(const SWindow* window, bool noWrap = false);

// `SWindow::Activate` reports here.
void WindowActivated(SWindow* window);
void WindowDeactivated(SWindow* window);

// The one place that decides who is active. Nobody, while another program has the keyboard; else
// the front dialog; else the main window with the front document and the floating windows. Tells
// every window for which that has changed. To be called when a window was shown, hidden or moved in
// the order, and when the keyboard has come or gone.
void UpdateActiveWindows();

SWindow* GetKeyWindow();  // may be null
void SetKeyWindow(SWindow* window);

// The menus that list the windows hear of each one that is opened, renamed, activated or closed.
void AddWindowListMenu(SWindowListMenu* menu);
void RemoveWindowListMenu(SWindowListMenu* menu);
void NotifyWindowTitle(SWindow* window);
bool IsWindowListCommand(uint16_t command);
bool DoWindowListCommand(uint16_t command);  // false: no such menu owns it

// Where the next cascaded window stands; each is 20 pixels further right and down.
void ResetCascade();
SPoint NextCascadePoint();

// While the mode is on, documents with a sizing frame fill the main window. It is remembered in the
// preferences.
bool IsMaximizedMode();
void SetMaximizedMode();
void ClearMaximizedMode();
