// The scroll bar. It knows one value; both orientations of the scroll operations mean it.
#pragma once

#include "framework/controls/behaviour/control.h"

class ICtrlScrollBar : public IControl {
 public:
  enum Part {
    kNoPart = 0,
    kArrowBack = 1,
    kArrowForward = 2,
    kThumb = 3,
    kPageBack = 4,
    kPageForward = 5,
  };

  CtrlKind GetKind() const override { return CtrlKind::kScrollBar; }

  // Supplied by the look.
  virtual int PartAt(const SPoint&) const { return kNoPart; }
  virtual int32_t ValueAtPoint(const SPoint&) const { return 0; }

  void SetTakesFocus(bool on) { takesFocus_ = on; }
  int GetHilitedPart() const { return hilitedPart_; }  // drawn pressed
  int GetPressedPart() const { return pressedPart_; }

  bool IsEnabled() const override;  // also needs a range
  bool AcceptsFocus() const override;
  int32_t GetValue() const override { return value_; }
  int32_t GetMinValue() const override { return min_; }
  int32_t GetMaxValue() const override { return max_; }
  void SetValue(int32_t value) override;
  void SetMinValue(int32_t min) override;
  void SetMaxValue(int32_t max) override;
  void SetValueRange(int32_t min, int32_t max) override;
  int32_t GetScrollPos(int) const override { return value_; }
  int32_t GetScrollMin(int) const override { return min_; }
  int32_t GetScrollMax(int) const override { return max_; }
  int32_t GetScrollPage(int) const override { return page_; }
  void SetScrollPos(int, int32_t position) override { SetValue(position); }
  void SetScrollRange(int, int32_t min, int32_t max) override { SetValueRange(min, max); }
  void SetScrollPage(int, int32_t page) override;
  SString GetText() const override;

  // Steps once; the look repeats the step while the press lasts.
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void TrackMouse(const SPoint& point) override;
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 protected:
  void StepPart(int part);
  void PostValueChanged() { PostNotify(kNotifyValueChanged); }

 private:
  int32_t min_ = 1;
  int32_t max_ = 10;
  int32_t value_ = 1;
  int32_t page_ = 1;
  int hilitedPart_ = kNoPart;
  int pressedPart_ = kNoPart;
  SPoint pressPoint_;
  int32_t valueAtPress_ = 1;
  bool takesFocus_ = false;
};

// Links a control that scrolls with its bar, both ways, and gives the bar what it is to show now.
void LinkScrollBar(IControl& control, IControl& bar, int orientation);
void UnlinkScrollBar(IControl& control, IControl& bar);
