// Shows one of several texts and opens a menu of them. Its value is the index, -1 for none.
#pragma once

#include "framework/controls/control.h"

class ICtrlPopupMenu : public IControl {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kPopupMenu; }

  // Supplied by the look, which also opens the menu on `MouseDown`.
  virtual void AddItem(const SString& text) = 0;
  virtual SString GetItemText(int32_t index) const = 0;
  virtual int32_t GetItemCount() const = 0;
  virtual void RemoveItem(int32_t index) = 0;
  virtual void RemoveAllItems() = 0;

  bool AcceptsFocus() const override;
  int32_t GetValue() const override { return selection_; }
  int32_t GetMaxValue() const override { return GetItemCount() - 1; }
  void SetValue(int32_t index) override;
  SString GetText() const override;
  void SetText(const SString& text) override;  // selects the item of that text
  void Press() override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  SRect GetFocusFrameRect() const override { return kNoFocusFrame; }
  void Update(CtrlUpdate code) override;
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 private:
  int32_t selection_ = -1;
};

// What a selection that went from one index to another fires besides kValueChanged.
LinkEvent SelectionEvent(int32_t from, int32_t to);
