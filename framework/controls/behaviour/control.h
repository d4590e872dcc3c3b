// What all controls have in common.
//
// A control belongs to at most one window, whose control manager sends it pointer, keys and focus.
// What the user did to it, it posts to its receiver (`SCtrlNotifyMsg` with its id). It can also
// drive other controls directly, through links.
//
// Each kind derives an interface that holds its state and behaviour (ctrl_*.h); the looks derive
// from those, draw, and learn of every visible change through `Update`.
//
// Whoever makes a control owns it. A deleted control leaves its window without a word; remove it
// first when others should hear of it.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/foundation/file_type.h"
#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/foundation/weak_ref.h"
#include "framework/platform/events/msg_receiver.h"

class IControl;
class IDragTarget;
class SCtrlManager;
class SDataStream;
class SDrawObj;
class SMenuItem;
class SWindow;
struct KeyEvent;

// The four-character codes of the kinds of control.
enum class CtrlKind : uint32_t {
  kButton = FourCode("bttn"),
  kCheckBox = FourCode("chck"),
  kRadioButton = FourCode("rBtn"),
  kRadioGroup = FourCode("rGrp"),
  kDefaultRing = FourCode("ring"),
  kStaticText = FourCode("stat"),
  kEditText = FourCode("edit"),
  kScrollBar = FourCode("scrl"),
  kPopupMenu = FourCode("popm"),
  kTabs = FourCode("tabs"),
  kList = FourCode("list"),
  kTable = FourCode("tabl"),
  kGroup = FourCode("grop"),
  kGroupBox = FourCode("gpbx"),
  kPanel = FourCode("panl"),
  kDivider = FourCode("dvdr"),
  kProgress = FourCode("prog"),
  kPicture = FourCode("sdib"),
  kTrackingArea = FourCode("trck"),
  kStyledText = FourCode("html"),
  kSizeGrip = FourCode("size"),
};

// What `Update` tells a look.
enum class CtrlUpdate {
  kWindow = 0,     // attached to a window, or detached
  kDetaching = 1,  // about to be detached
  kBounds = 2,
  kEnabled = 3,  // its own, or its container's
  kVisible = 4,
  kFocus = 5,
  kActivation = 6,  // of the window
  kPressed = 7,
  kPointer = 8,   // inside or not
  kLabel = 9,     // label, text, appearance, shortcut
  kContent = 10,  // value, range, items, layout
  kDefault = 11,  // became or ceased to be the default button
};

// Codes of SCtrlNotifyMsg.
enum CtrlNotify : uint16_t {
  kNotifyActivated = 1,     // a button
  kNotifyValueChanged = 2,  // by the user, as the next ones
  kNotifyDoubleClick = 3,
  kNotifyTextChanged = 4,
  kNotifyFocusLost = 5,
  kNotifyFocusGained = 6,
};

// What happened to a control that has links.
enum class LinkEvent {
  kNone = 0,
  kActivated = 1,
  kTextChanged = 2,
  kTextEmptied = 3,
  kTextFilled = 4,  // was empty before
  kValueChanged = 5,
  kValueZero = 6,      // became 0
  kValuePositive = 7,  // became 1, or a selection beyond the first
  kValueOther = 8,     // mixed, or no selection
  kRangeChanged = 9,
  kFlagAOff = 10,  // two states of the Journal's text
  kFlagAOn = 11,
  kFlagBOff = 12,
  kFlagBOn = 13,
  kScrollPosV = 14,
  kScrollRangeV = 15,
  kScrollPageV = 16,
  kScrollPosH = 17,
  kScrollRangeH = 18,
  kScrollPageH = 19,
  kEnabled = 20,
  kDisabled = 21,
  kShown = 22,
  kHidden = 23,
  kVisibilityChanged = 24,  // comes before the two above
  kMouseDown = 25,
  kReleased = 26,
  kKeyPressed = 27,
  kFocusGained = 28,
  kFocusLost = 29,
  kBoundsChanged = 30,
};

// What a link then does to its target. "Copy" takes the value from the control that has the link.
enum class LinkAction {
  kNone = 0,
  kCopyText = 1,
  kClearText = 2,
  kCopyValue = 3,
  kValueZero = 4,
  kValueOne = 5,
  kValueNone = 6,
  kCopyRange = 7,
  kUnitBack = 8,
  kUnitForward = 9,
  kPageBack = 10,
  kPageForward = 11,
  kCopyScrollPosV = 12,
  kScrollStartV = 13,  // of the target's own range
  kScrollEndV = 14,
  kCopyScrollRangeV = 15,
  kCopyScrollPageV = 16,
  kCopyScrollPosH = 17,
  kScrollStartH = 18,
  kScrollEndH = 19,
  kCopyScrollRangeH = 20,
  kCopyScrollPageH = 21,
  kEnable = 22,
  kDisable = 23,
  kShow = 24,
  kDisable2 = 25,
  kCopyVisible = 26,
  kFocus = 29,
  kUnfocus = 30,
  kFollow = 31,
};

// Directions of scrolling.
enum Orientation { kVertical = 0, kHorizontal = 1 };

// What controls can stand in. Controls follow its visible and enabled state.
class ICtrlContainer : public virtual SWeakTarget {
 public:
  virtual ~ICtrlContainer() = default;
  virtual bool IsVisible() const = 0;
  virtual bool IsEnabled() const = 0;
  virtual IControl* GetControl() = 0;  // the control that it is
};

class IControl : public virtual SWeakTarget {
 public:
  IControl() = default;
  // Stores the window; `SWindow::AddControl` attaches the control.
  IControl(SWindow* window, const SString& label, uint16_t id);
  virtual ~IControl();
  IControl(const IControl&) = delete;
  IControl& operator=(const IControl&) = delete;

  virtual CtrlKind GetKind() const = 0;

  // --- Set up by the owner
  uint16_t GetId() const { return id_; }
  void SetId(uint16_t id) { id_ = id; }  // before it joins a window
  SMsgReceiver* GetReceiver() const { return receiver_; }
  void SetReceiver(SMsgReceiver* receiver) { receiver_ = receiver; }
  const SRect& GetBounds() const { return bounds_; }  // in the window's client area
  virtual void SetBounds(const SRect& rect);

  // --- Label and shortcut
  const SString& GetLabel() const { return label_; }
  virtual void SetLabel(const SString& label);
  // The label as it is to be shown: without its marker when `strip`, when underlined letters are
  // off, or when the shortcut is another key.
  SString GetLabelText(bool strip) const;
  // A key word (key_codes.h), 0 for none. Enter works as Return, too.
  uint16_t GetShortcutKey() const { return shortcut_; }
  void SetShortcutKey(uint16_t keyWord);
  // Takes Alt and the label's marked letter. Without `force` it keeps a shortcut that is there.
  void ShortcutFromLabel(bool force);

  // --- State. Enabled and visible count together with the container's.
  virtual bool IsEnabled() const;
  void SetEnabled(bool enabled);
  bool IsVisible() const;
  void SetVisible(bool visible);
  bool IsPressed() const { return pressed_; }
  bool IsPointerInside() const { return pointerInside_; }
  bool IsFocused() const { return focused_; }
  bool IsDefaultButton() const;
  bool IsWindowInactive() const;  // true without a window
  bool AreShortcutHintsShown() const;

  // --- Focus. `byTab`: the Tab key brought it.
  void TakeFocus() { SetFocus(true, false); }
  virtual void SetFocus(bool on, bool byTab);
  virtual bool AcceptsFocus() const { return false; }
  virtual bool TakesFocusOnClick() const { return false; }

  // --- Value and text, whatever they mean to the kind
  virtual int32_t GetValue() const { return 0; }
  virtual int32_t GetMinValue() const { return 0; }
  virtual int32_t GetMaxValue() const { return -1; }
  virtual void SetValue(int32_t) {}
  virtual void SetMinValue(int32_t) {}
  virtual void SetMaxValue(int32_t) {}
  virtual void SetValueRange(int32_t /*min*/, int32_t /*max*/) {}
  virtual SString GetText() const { return SString(); }
  virtual void SetText(const SString&) {}

  // --- Scrolling, by Orientation
  virtual int32_t GetScrollPos(int) const { return 0; }
  virtual int32_t GetScrollMin(int) const { return 0; }
  virtual int32_t GetScrollMax(int) const { return -1; }
  virtual int32_t GetScrollPage(int) const { return 1; }
  virtual void SetScrollPos(int, int32_t /*position*/) {}
  virtual void SetScrollRange(int, int32_t /*min*/, int32_t /*max*/) {}
  virtual void SetScrollPage(int, int32_t /*page*/) {}
  virtual void ScrollByUnit(bool /*forward*/) {}
  virtual void ScrollByPage(bool /*forward*/) {}

  // --- Pointer, from the control manager
  virtual bool HitTest(const SPoint& point) const { return bounds_.Contains(point); }
  virtual void MouseDown(const SPoint& point, bool doubleClick);
  virtual void MouseUp();
  virtual void CancelTracking();  // a press that must have no effect
  virtual void TrackMouse(const SPoint& point);
  // A control with an open list stays pressed after the release, and gets every move and press
  // until it closes.
  virtual bool HasOpenList() const { return false; }

  // --- Keys, from the control manager. `HandleKey` answers as SKeyView::KeyDown does.
  virtual void Press();  // by its shortcut
  virtual int HandleKey(uint8_t code, const KeyEvent& event, char ch);
  virtual bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count);
  virtual bool HandleKeyUp(uint8_t /*code*/) { return false; }
  virtual bool IsTypedInto() const { return false; }  // as SKeyView has it, while it has the focus
  virtual void ShowShortcutHint(bool /*show*/) {}

  // --- Commands, while it has the focus
  virtual bool UpdateMenuItem(uint16_t /*command*/, SMenuItem&) { return false; }
  virtual bool DoCommand(uint16_t /*command*/) { return false; }
  virtual bool CanClose(bool /*quitting*/) { return true; }
  virtual bool CanEnterMenu() { return true; }

  // --- Drawing
  virtual void Draw(SDrawObj&, const SRect&) {}
  virtual void Update(CtrlUpdate) {}
  // What a focus frame surrounds, two pixels outside. kNoFocusFrame: the control shows it itself.
  static const SRect kNoFocusFrame;
  virtual SRect GetFocusFrameRect() const { return SRect(); }
  virtual void FollowControl(IControl* /*control*/) {}

  virtual IDragTarget* GetDragTarget() { return nullptr; }

  // --- Links. They are performed in the order in which they were added. One whose target is
  // gone does nothing.
  void AddLink(LinkEvent event, IControl* target, LinkAction action);
  void RemoveLinksTo(const IControl* target);
  void ClearLinks();
  void FireLinks(LinkEvent event);

  // --- Layout streams (ctrl_layout.h). False when the stream failed.
  virtual bool WriteLayout(SDataStream& stream) const;
  virtual bool ReadLayout(SDataStream& stream);
  struct Link {
    LinkEvent event = LinkEvent::kNone;
    SWeakRef<IControl> target;
    LinkAction action = LinkAction::kNone;
  };
  const std::vector<Link>& GetLinks() const { return links_; }

  void PostNotify(uint16_t code);

  SWindow* GetWindow() const { return window_; }
  ICtrlContainer* GetParent() const { return parent_; }

  // --- For the control manager and for groups
  void SetWindow(SWindow* window);
  void SetParent(ICtrlContainer* parent) { parent_ = parent; }
  void SetPointerInside(bool inside);

 protected:
  // As `TrackMouse` and `MouseUp` do it, for kinds that add to them.
  void SetPressed(bool pressed, LinkEvent event);

  SRect bounds_;
  SString label_;

 private:
  void RegisterShortcut(bool on);
  void DropPressAndFocus();
  void Perform(const Link& link);

  uint16_t id_ = 0;
  uint16_t shortcut_ = 0;
  SWeakRef<SMsgReceiver> receiver_;
  SWeakRef<SWindow> window_;
  SWeakRef<ICtrlContainer> parent_;
  bool pressed_ = false;
  bool pointerInside_ = false;
  bool focused_ = false;
  bool enabled_ = true;
  bool visible_ = true;
  std::vector<Link> links_;
};
