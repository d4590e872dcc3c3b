// Small kinds: progress, divider line, picture, and an area that reports double clicks.
#pragma once

#include <memory>

#include "framework/controls/behaviour/control.h"

class SDib;

class ICtrlProgress : public IControl {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kProgress; }
  int32_t GetValue() const override { return value_; }
  int32_t GetMinValue() const override { return min_; }
  int32_t GetMaxValue() const override { return max_; }
  void SetValue(int32_t value) override;
  void SetMinValue(int32_t min) override;
  void SetMaxValue(int32_t max) override;
  void SetValueRange(int32_t min, int32_t max) override { SetAll(min, max, value_); }
  void SetAll(int32_t min, int32_t max, int32_t value);

 private:
  void Store(int32_t min, int32_t max, int32_t value);

  int32_t value_ = 0;
  int32_t min_ = 0;
  int32_t max_ = 1;
};

class ICtrlDivider : public IControl {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kDivider; }
  // An etched line along the longer side.
  static void DrawLine(SDrawObj& port, const SRect& rect);
};

class ICtrlPicture : public IControl {
 public:
  ICtrlPicture();
  ~ICtrlPicture() override;
  CtrlKind GetKind() const override { return CtrlKind::kPicture; }
  void SetPicture(SDib* picture);  // stays with the caller
  void SetPicture(std::unique_ptr<SDib> picture);
  void SetAlignment(HAlign h, VAlign v);
  void DrawPicture(SDrawObj& port, const SRect& rect, const SRect& clip);
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 private:
  SDib* picture_ = nullptr;
  std::unique_ptr<SDib> owned_;
  HAlign alignH_ = HAlign::kLeft;
  VAlign alignV_ = VAlign::kTop;
};

// Reports double clicks and shows sizing pointers over its edges.
class ICtrlTrack : public IControl {
 public:
  // Parts: 2 and 4 are sized sideways, 3 and 5 up and down.
  virtual int PartAt(const SPoint& point) const = 0;
  virtual void TargetChanged() = 0;

  CtrlKind GetKind() const override { return CtrlKind::kTrackingArea; }
  void SetTarget(void* target);
  bool AcceptsFocus() const override { return true; }
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void TrackMouse(const SPoint& point) override;

 private:
  void* target_ = nullptr;
  bool wasDoubleClick_ = false;
};
