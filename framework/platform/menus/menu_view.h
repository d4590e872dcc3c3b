// The menu bar as it is seen and used: a strip above the main window, with menus that open below
// it.
//
// While it is in use it has pointer and keyboard for itself; the rest of the program goes on. But
// where somebody types a text, a letter closes it and is typed: a key may have been a slip. Only
// when the pointer has opened it, or when some of the text is selected, the letter is for the menu.
#pragma once

#include <memory>
#include <vector>

#include "framework/foundation/rect.h"
#include "framework/platform/windows/window_port.h"
#include "host/desktop/event.h"
#include "host/desktop/screen.h"

class SMenu;
class SMenuBar;
class SMenuItem;

class SMenuView {
 public:
  static constexpr int kHeight = 38;

  explicit SMenuView(SMenuBar& bar);
  ~SMenuView();

  void Invalidate() { invalid_ = true; }
  void Paint();  // when that is due

  // True when the event was for the menus.
  bool HandleEvent(const host::Event& event);
  // Takes the keyboard, with the first title marked.
  void Enter();
  // Opens the menu with that marked letter.
  bool OpenByLetter(char letter);
  void Close();

 private:
  struct Popup;
  // From the right, when the window has no frame. A maximised document has no caption, so the bar
  // shows its buttons too.
  enum Button {
    kCloseProgram,
    kMinimiseProgram,
    kCloseDocument,
    kRestoreDocument,
    kMinimiseDocument
  };
  // Where the pointer is: a title, an item of a popup, or a button.
  struct Place {
    enum Kind { kNowhere, kBar, kTitle, kPopup, kItem, kButton };
    Kind kind = kNowhere;
    int index = -1;
    size_t level = 0;  // of the popup
  };

  bool IsInUse() const { return title_ >= 0; }
  static bool IsBlocked();  // by a box in front
  bool MayEnter();
  void Begin(int title);
  void OpenTitle(int title);
  void OpenPopup(SMenu& menu, const SRect& beside, bool below);
  void CloseFrom(size_t level);
  void Choose(size_t level, int index);
  void SelectItem(size_t level, int index);

  Place FindPlace(const SPoint& point) const;
  bool PointerDown(const host::Event& event, const SPoint& point);
  bool PointerMoved(const SPoint& point);
  bool PointerUp(const SPoint& point);
  bool IsForText(const host::Event& key) const;
  bool IsShortcut(const host::Event& key) const;
  void KeyDown(const host::Event& event);
  void StepTitle(int direction);
  void StepItem(int direction);

  SRect GetTitleRect(int index) const;
  static int CountButtons();
  static SRect GetButtonRect(int button);
  void DrawButton(int button);
  void DrawName(int left);
  void PressButton(int button);

  SMenuBar& bar_;
  host::Layer layer_;
  SWindowPort port_;
  std::vector<std::unique_ptr<Popup>> popups_;  // each opened from the one before
  int title_ = -1;                              // in use: the marked title
  bool isClicked_ = false;                      // in use: by the pointer, so it was meant
  int hovered_ = -1;
  Place pressed_;
  int buttonCount_ = 0;  // as drawn last
  bool invalid_ = true;
};
