// The controls of one window.
//
// The window hands its pointer, key and menu events to it, and it decides which control gets them.
// It keeps the focus and the order in which Tab walks, the shortcuts and their hints, and the
// button that Return presses.
//
// A press by the pointer is tracked until the button goes up; a press by a key until the key does.
// A control that opens a list is tracked until it closes that.
// Controls called by the manager may call back, also to remove themselves.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "framework/foundation/rect.h"
#include "framework/foundation/weak_ref.h"
#include "framework/platform/events/idler.h"

class ICtrlContainer;
class ICtrlDefaultRing;
class ICtrlFactory;
class IControl;
class SDataStream;
class SDrawObj;
class SMenuItem;
class SWindow;
struct KeyEvent;

class SCtrlManager : public SIdler {
 public:
  explicit SCtrlManager(SWindow& owner);
  ~SCtrlManager() override;

  void SetFactory(ICtrlFactory* factory) { factory_ = factory; }  // stays with the caller
  ICtrlFactory* GetFactory() const { return factory_; }

  // --- The controls, the last one on top. They stay with their makers. The first that can takes
  // the focus, unless `noAutoFocus`.
  void AddControl(IControl* control, bool noAutoFocus = false);
  void AddControlTo(IControl* control, ICtrlContainer* parent, bool noAutoFocus = false);
  void RemoveControl(IControl* control);
  void RemoveControlById(uint16_t id);
  void RemoveAllControls();
  void ControlDeleted(const IControl* control);  // by its destructor
  IControl* GetControlById(uint16_t id) const;
  IControl* FindControlAt(const SPoint& point) const;  // the topmost that can be used
  const std::vector<IControl*>& GetControls() const { return controls_; }

  // --- The default button. `permanent`: Return presses it whenever no other button has the focus.
  void SetDefaultButton(IControl* button, bool permanent);
  bool IsDefaultButton(const IControl* control) const;
  void RemoveDefaultRing(bool deleteRing);
  // Leaves no button for Return, and no visible focus; keys still go to the focused control.
  void ClearDefaultAndUnfocus();

  // --- Focus and tab order
  IControl* GetFocusedControl() const { return focused_; }
  bool SetFocusTo(IControl* control, bool byTab);
  void FocusControl(IControl* control, bool on);  // by IControl::SetFocus
  IControl* NextInTabOrder(IControl* from, bool forward) const;
  void MoveToTabEnd(IControl* control);
  void MoveToTabStart(IControl* control);
  void MoveInTabOrderAfter(IControl* control, IControl* after);

  // --- Shortcuts, by key word
  void SetShortcut(IControl* control, uint16_t keyWord);
  void RemoveShortcut(uint16_t keyWord);
  bool AreHintsShown() const { return hintsShown_; }

  // --- From the window
  int KeyDown(uint8_t code, const KeyEvent& event, char ch);
  bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count);
  bool KeyUp(uint8_t code);
  void MouseDown(const SPoint& point);
  void MouseUp(const SPoint& point);
  void DoubleClick(const SPoint& point);  // reaches only the control that got its first half
  void MouseMove(const SPoint& point);
  void CancelTracking();     // the press, if any, has no effect
  bool HasOpenList() const;  // the pointer is then this window's, wherever it is
  // A list that is open, or on which the pointer is held down, has the keys too: the screen below
  // it doesn't see them.
  bool HasKeysForList() const;
  // The last press went to an open list: what lies below it must not act on it.
  bool WasPressForList() const { return pressWasForList_; }
  void SetInactive(bool inactive);
  bool CanClose(bool quitting);
  bool CanEnterMenu();
  bool DoCommand(uint16_t command);
  bool UpdateMenuItem(uint16_t command, SMenuItem& item);
  void DrawControls(SDrawObj& port, const SRect& rect);

  // --- All controls of a window as a stream (ctrl_layout.h)
  bool WriteLayout(SDataStream& stream) const;
  bool ReadLayout(SDataStream& stream);
  bool CopyFrom(const SCtrlManager& other);

  void Idle() override;  // shows the shortcut hints

 private:
  using Controls = std::vector<IControl*>;

  // Across a call that may delete the control, it is held by an SWeakRef.
  bool IsRegistered(const IControl* control) const;
  void Unregister(IControl* control);
  void ForgetControl(IControl* control);
  void DropDefault();
  bool PressWithKey(IControl* control);
  void DropFinishedTracking();
  void UpdateHover(const SPoint& point);
  void HandlePress(const SPoint& point, bool doubleClick);
  void StartTracking(const SPoint& point, bool doubleClick);
  void HideHints();
  template <class Ask>
  auto AskFocusChain(Ask ask);

  SWindow& owner_;
  ICtrlFactory* factory_ = nullptr;
  bool hintsShown_ = false;
  IControl* hover_ = nullptr;
  IControl* focused_ = nullptr;
  IControl* tracked_ = nullptr;     // by a press of the pointer, or by a key that it took itself
  IControl* keyPressed_ = nullptr;  // by its shortcut or by Return, until the key goes up
  SWeakRef<IControl> clicked_;      // by the last press of the pointer
  bool pressWasForList_ = false;
  Controls controls_;
  Controls tabOrder_;
  std::map<uint16_t, IControl*> byId_;
  std::map<uint16_t, IControl*> byShortcut_;
  std::unique_ptr<IControl> ring_;
  IControl* defaultButton_ = nullptr;
  IControl* permanentDefault_ = nullptr;
  // The controls that came with the last layout, whose maker is the manager.
  std::vector<std::unique_ptr<IControl>> owned_;
};
