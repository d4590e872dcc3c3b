// Shows one of several texts and opens a list of them. Its value is the index, -1 for none.
//
// The list is open while the control is pressed. An item is chosen by dragging to it; or the list
// stays open, after a plain click or a key, and the next press or Return chooses. A pointer that
// lies where it lay when the list opened points at nothing, whichever item came to lie under it.
#pragma once

#include <optional>
#include <vector>

#include "framework/controls/behaviour/control.h"

class ICtrlPopupMenu : public IControl {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kPopupMenu; }

  // --- The items. Changing them closes the list; the chosen one stays chosen while it is there.
  virtual void AddItem(const SString& text);
  void RemoveItem(int32_t index);
  void RemoveAllItems();
  SString GetItemText(int32_t index) const;  // empty outside the list
  int32_t GetItemCount() const { return static_cast<int32_t>(items_.size()); }

  // --- As a control
  bool AcceptsFocus() const override;
  int32_t GetValue() const override { return selection_; }
  int32_t GetMaxValue() const override { return GetItemCount() - 1; }
  void SetValue(int32_t index) override;
  SString GetText() const override { return GetItemText(selection_); }
  void SetText(const SString& text) override;  // selects the item of that text
  bool HasOpenList() const override { return IsPressed(); }
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void CancelTracking() override;  // closes the list
  void TrackMouse(const SPoint& point) override;
  void Press() override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  SRect GetFocusFrameRect() const override { return kNoFocusFrame; }
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 protected:
  // --- Supplied by the look, whose `HitTest` answers for the list while that is open
  // `press` is where the pointer opened it; none for a key. False when it can't be shown.
  virtual bool ShowList(const std::optional<SPoint>& press) = 0;
  virtual void HideList() = 0;
  virtual void MarkAt(const SPoint& point) = 0;  // also outside the list
  virtual void MoveMark(int step) = 0;           // by a key: -1 up, 1 down
  virtual bool IsSeparator(int32_t item) const { return GetItemText(item) == "-"; }
  // Where the pointer may stray before it counts as moved.
  virtual SRect GetRestArea(const SPoint& pointer) const;

  void SetItemEnabled(int32_t index, bool enabled);
  bool IsItemEnabled(int32_t index) const;  // false outside the list
  bool CanChoose(int32_t item) const { return IsItemEnabled(item) && !IsSeparator(item); }
  static int StepOf(uint8_t keyCode);  // -1 for Up, 1 for Down, else 0
  void Choose(int32_t item);           // as the user does: the receiver hears of a change
  void ChooseMarked();                 // and closes the list

  int32_t marked_ = -1;  // in the open list

 private:
  struct Item {
    SString text;
    bool enabled = true;
  };
  enum class Opener { kKey, kHeldButton, kClick };

  void Open(const std::optional<SPoint>& press);
  void PressWhileOpen(const SPoint& point, bool doubleClick);

  std::vector<Item> items_;
  int32_t selection_ = -1;
  Opener opener_ = Opener::kKey;
  SRect restArea_;  // empty once the pointer has left it
};

// What a selection that went from one index to another fires besides kValueChanged.
LinkEvent SelectionEvent(int32_t from, int32_t to);
