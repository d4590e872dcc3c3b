// Check boxes, radio buttons and the groups that keep one of their radio buttons on.
#pragma once

#include <memory>
#include <vector>

#include "framework/controls/behaviour/control.h"

class ICtrlRadioGroup;
class SAction;

class ICtrlToggle : public IControl {
 public:
  enum State { kMixed = -1, kOff = 0, kOn = 1 };

  ICtrlToggle();
  ~ICtrlToggle() override;

  // Any value below 0 is mixed, any above 0 is on.
  virtual void SetState(int32_t state);
  int32_t GetState() const { return state_; }
  int32_t GetValue() const override { return state_; }
  void SetValue(int32_t value) override { SetState(value); }
  void SetAction(std::unique_ptr<SAction> action);  // performed when the user changes it

  void MouseUp() override;
  void CancelTracking() override { IControl::MouseUp(); }
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 protected:
  void Flip();  // by the user
  void NotifyChanged();

 private:
  int32_t state_ = kOff;
  std::unique_ptr<SAction> action_;
};

class ICtrlCheckBox : public ICtrlToggle {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kCheckBox; }
  bool AcceptsFocus() const override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyUp(uint8_t code) override;
  SRect GetFocusFrameRect() const override { return kNoFocusFrame; }
};

// In a group it is switched on by pressing it and off by pressing another; the focus is the
// group's.
class ICtrlRadioBtn : public ICtrlToggle {
 public:
  ~ICtrlRadioBtn() override;  // leaves its group
  CtrlKind GetKind() const override { return CtrlKind::kRadioButton; }
  void SetState(int32_t state) override;
  void MouseUp() override;
  ICtrlRadioGroup* GetGroup() const { return group_; }

 private:
  friend class ICtrlRadioGroup;
  ICtrlRadioGroup* group_ = nullptr;
};

// A group of buttons of which one at most is on. The group's value is the index of that one, -1 for
// none. The buttons belong to their maker.
class ICtrlRadioGroup : public IControl {
 public:
  ~ICtrlRadioGroup() override;
  CtrlKind GetKind() const override { return CtrlKind::kRadioGroup; }

  void AddButton(ICtrlRadioBtn* button);
  void RemoveButton(ICtrlRadioBtn* button);
  ICtrlRadioBtn* GetButton(int32_t index) const;
  int GetButtonCount() const { return static_cast<int>(buttons_.size()); }
  void SelectButton(ICtrlRadioBtn* button);
  void SelectById(uint16_t id);
  void ClearSelection();

  // The button that shows the keyboard's mark while the group has the focus.
  void SetCurrentButton(const ICtrlRadioBtn* button);
  bool IsCurrentButton(const ICtrlRadioBtn* button) const;
  bool IsFocusedByTab() const { return byTab_; }

  int32_t GetValue() const override { return value_; }
  int32_t GetMaxValue() const override { return GetButtonCount() - 1; }
  void SetValue(int32_t index) override;
  void SetFocus(bool on, bool byTab) override;
  bool AcceptsFocus() const override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  SRect GetFocusFrameRect() const override { return kNoFocusFrame; }
  void Update(CtrlUpdate code) override;

 private:
  int IndexOf(const ICtrlRadioBtn* button) const;
  void Select(int index, int32_t newValue);

  std::vector<ICtrlRadioBtn*> buttons_;
  ICtrlRadioBtn* selected_ = nullptr;
  int32_t value_ = -1;
  int32_t current_ = -1;
  bool byTab_ = false;
};
