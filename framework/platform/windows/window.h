// The framework's window.
//
// A window takes keys, as the end of every key-view chain; it has a drawing object, a control
// manager with its controls, and an idler of its own. It is constructed closed. `Open` shows it,
// `Hide` closes it again; while it is closed, what asks for geometry gets zeros. It belongs to
// whoever made it.
//
// Documents and floating windows stand inside the main window, in coordinates of its client area.
// Dialogs and the main window are placed on the screen of 640 x 480.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/foundation/weak_ref.h"
#include "framework/platform/events/idler.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/msg_receiver.h"

class IControl;
class SCtrlManager;
class SDrawObj;
class SMenuItem;
class SWindowPort;
class SWindowSurface;

enum class WindowKind { kDocument = 0, kFloating = 1, kDialog = 2 };

// What stands around the client area.
enum FrameStyle {
  kFrameSizable = 0,   // caption, close box, edges that size the window
  kFrameClosable = 1,  // caption and close box
  kFrameCaption = 3,
  kFrameDialog = 4,  // a raised edge
  kFrameNone = 5,
  kFrameFill = 7,  // none, and the window fills its work area whatever size is asked for
};

// Where a window opens, measured in its owner.
enum Centring {
  kTopLeft = 0,
  kTopRight = 1,
  kCascade = 2,
  kCentred = 3,
  kThirdDown = 4,  // centred across, a third of the free height above it
};

// Where a window stood, as the preferences remember it.
struct SPlacement {
  int showState = 0;  // as SWindow::GetShowState
  SRect rect;         // client area

  bool IsValid() const;
  bool Parse(const char* text);  // false, and all zero, when it isn't such a text
  SString Format() const;
};

// Names a value of the preferences.
struct SPrefKey {
  SString section;
  SString key;
  bool IsSet() const { return !section.IsEmpty() && !key.IsEmpty(); }
};

class SWindow : public SKeyView, public SIdler, public SMsgReceiver {
 public:
  enum ShowState { kNormal = 0, kMaximized = 1, kMinimized = 2 };

  SWindow();
  ~SWindow() override;

  // --- Opening. Sizes are those of the client area; one that is 0, negative or too large becomes
  // that of the work area.
  void Open(const SString& title, FrameStyle frameStyle, int cx, int cy, Centring centring);
  // Opens where the preferences say it stood last, and remembers it there from now on.
  void OpenWithPlacement(const SString& title, FrameStyle frameStyle, const SPrefKey& keys,
                         SSize size, Centring centring);
  // Opens at that placement, or, when it isn't valid, as `Open` does.
  void OpenWithRecord(const SString& title, FrameStyle frameStyle, const SPlacement& placement,
                      SSize size, Centring centring);
  bool IsOpen() const { return surface_ != nullptr; }
  bool HasPlacement() const { return placementKeys_.IsSet(); }

  // --- In front, behind, away
  virtual void Select();
  // False when the window was asked (`CanClose`) and refused. Removes its controls.
  virtual bool Hide(bool ask);
  void HideKeepNative();  // out of sight, but still open
  void ShowNoActivate();  // behind the front window
  void Maximize();
  void Minimize();
  void Restore();
  bool IsVisible() const;
  int GetShowState() const { return showState_; }
  // A disabled window gets no input, nor does what stands inside the main window when that is it.
  void Enable(bool enabled) { inputEnabled_ = enabled; }
  bool IsEnabled() const;
  bool CanMaximize() const { return frameStyle_ == kFrameSizable; }
  void Restack();  // on the screen, as the registry orders the windows

  // --- Geometry
  SRect GetClientRect() const;  // from (0, 0)
  SSize GetClientSize() const;
  SSize GetScreenSize() const;  // with its frame
  SRect GetFrameRect() const;   // with its frame, where it is placed
  SRect GetWorkArea() const;    // in which it may stand
  void SetClientSize(int cx, int cy);
  void SetClientSize(SSize size) { SetClientSize(size.cx, size.cy); }
  void MoveTo(int x, int y);  // the frame's corner
  void MoveTo(SPoint topLeft) { MoveTo(topLeft.x, topLeft.y); }
  void SetFrameRect(const SRect& rect);
  void ClientToFrame(SRect& rect) const;
  void ClientToScreen(SPoint& point) const;
  void ClientToScreen(SRect& rect) const;
  void ScreenToClient(SPoint& point) const;
  void ScreenToClient(SRect& rect) const;
  // The corner of a frame of that size, placed by `centring` in the owner's frame; without an owner
  // in the screen.
  SPoint PlaceRelative(Centring centring, const SWindow* owner, SSize size) const;
  // Moves the rectangle into the work area, and cuts it when it is larger.
  SRect FitIntoWorkArea(SRect rect) const;

  // --- Drawing
  SDrawObj& GetDrawObj();
  void InvalidateRect(const SRect& rect);  // painted before the next pass ends
  void InvalidateAll();
  virtual void Paint(const SRect& rect);
  virtual void DrawAll();  // at once, without the background
  void PaintInvalid();     // at once, what is invalid

  // For the window procedure.
  SWindowSurface* GetSurface() { return surface_.get(); }

  // --- State
  bool IsActive() const { return active_; }
  bool IsKeyActive() const { return keyActive_; }
  SString GetTitle() const { return title_; }
  virtual void SetTitle(const SString& title);
  SKeyView* GetKeyFocus();           // the window itself when the view that had it is gone
  void SetKeyFocus(SKeyView* view);  // null, or a view of another window: the window itself
  void SetKeyFocusDirect(SKeyView* view);
  // Calls `Idle` from now on: only while the window is active, unless `whenInactive`.
  void StartIdling(uint32_t intervalMs, bool whenInactive = false);
  void StopIdling();

  // Whether its buttons and toggles take the keyboard focus.
  bool ButtonsTakeFocus() const { return buttonsTakeFocus_; }
  void SetButtonsTakeFocus(bool on) { buttonsTakeFocus_ = on; }

  // --- Controls. They stay with whoever made them.
  SCtrlManager& GetCtrlManager() { return *controls_; }
  void AddControl(IControl* control, bool noAutoFocus = false);
  void RemoveControl(IControl* control);
  void RemoveControlById(uint16_t id);
  void RemoveAllControls();
  IControl* GetControl(uint16_t id) const;
  IControl* GetFocusedControl() const;

  // --- What subclasses change. The key operations go to the controls.
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  bool KeyUp(uint8_t code) override;
  bool IsTypedInto() override;
  SKeyView* GetNextKeyView() override { return nullptr; }
  SWindow* GetWindow() override { return this; }

  virtual WindowKind GetKind() const { return WindowKind::kDocument; }
  virtual bool DoCommand(uint16_t command);
  // Sets the item's states and answers true when it knows the command.
  virtual bool UpdateMenuItem(uint16_t command, SMenuItem& item);
  virtual bool CanClose(bool quitting);

  virtual void DrawBackground(SDrawObj& port, const SRect& rect);
  virtual uint32_t GetBackgroundColor() const;
  virtual void EraseBackground(const SRect& rect);
  virtual void Draw(SDrawObj&, const SRect&) {}

  // `UpdateActiveWindows` tells the window whether it is active now. Overrides call this one.
  virtual void Activate(bool active);
  virtual void SetKeyActive(bool keyActive);

  // Points are in the client area, and may lie outside it while a button is held.
  virtual void MouseDown(const SPoint& point);
  virtual void MouseUp(const SPoint& point, bool inside);
  virtual void DoubleClick(const SPoint& point);  // in place of the second press
  virtual void MouseMove(const SPoint& point, bool inside);

  virtual bool PrepareForMenu();  // somebody clicks into the menu bar; false refuses
  virtual void MenuLoopEnded() {}
  virtual SSize GetMinSize() const { return {0, 0}; }
  virtual SSize GetMaxSize() const { return {5000, 5000}; }
  virtual void Resized() { InvalidateAll(); }
  virtual void Moved() {}
  virtual void EndModal(uint16_t /*result*/) {}

  virtual void OnCreated() {}  // open, but not yet shown
  virtual void BeforeHide() {}
  virtual void AfterHide() {}

 protected:
  // The client area of the main window on the screen; nobody else has a say in that.
  virtual SRect GetMainArea() const { return SRect(); }

 private:
  bool IsMainWindow() const;
  void CreateNative(const SString& title, FrameStyle frameStyle, SRect clientRect, int showState);
  void ShowSurface();
  SRect GetFrameOnScreen() const;
  SPoint GetOrigin() const;  // on the screen, of the coordinates in which it is placed
  void ShowLayers();
  void PlaceClient(const SRect& rect);
  void LeaveSpecialState();

  SPrefKey placementKeys_;
  SRect normalRect_;  // client area in the normal state
  FrameStyle frameStyle_ = kFrameSizable;
  SString title_;
  SWeakRef<SKeyView> keyFocus_;  // null: the window itself
  int showState_ = -1;
  bool active_ = false;
  bool keyActive_ = false;
  bool inputEnabled_ = true;
  bool idleRequested_ = false;
  bool idleWhenInactive_ = false;
  uint32_t idleInterval_ = 0;
  bool buttonsTakeFocus_;
  SRect invalid_;
  std::unique_ptr<SWindowPort> port_;
  std::unique_ptr<SWindowSurface> surface_;  // null while closed
  std::unique_ptr<SCtrlManager> controls_;
};
