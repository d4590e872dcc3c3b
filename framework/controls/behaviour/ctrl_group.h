// Controls that hold other controls. The children belong to their maker; they come and go with the
// group, and follow its visible and enabled state.
#pragma once

#include <vector>

#include "framework/controls/behaviour/control.h"

class ICtrlGroup : public IControl, public ICtrlContainer {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kGroup; }

  void AddChild(IControl* control);
  void RemoveChild(IControl* control);
  std::vector<IControl*> GetChildren() const;  // without those that were deleted

  // As a container, and as a control.
  bool IsVisible() const override { return IControl::IsVisible(); }
  bool IsEnabled() const override { return IControl::IsEnabled(); }
  IControl* GetControl() override { return this; }

  void Update(CtrlUpdate code) override;

 private:
  std::vector<SWeakRef<IControl>> children_;
};

// A frame with a caption.
class ICtrlGroupBox : public ICtrlGroup {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kGroupBox; }

  void SetCaptionAlignment(HAlign alignment);
  HAlign GetCaptionAlignment() const { return captionAlignment_; }

 private:
  HAlign captionAlignment_ = HAlign::kLeft;
};

// A filled face with a bevel and a border.
class ICtrlPanel : public ICtrlGroup {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kPanel; }

  // For each side, the line of its bevel: 0 none, 1 light, else shadow.
  void SetBevel(const SRect& sides);
  // For each side, the width of its dark strip.
  void SetBorder(const SRect& widths);

  virtual void DrawFace(SDrawObj& port, const SRect& rect);
  virtual void DrawBevel(SDrawObj& port, const SRect& rect);
  virtual uint32_t GetFaceColor() const { return 0xEEEEEE; }
  virtual uint32_t GetLightColor() const { return 0xFFFFFF; }
  virtual uint32_t GetShadowColor() const { return 0x8C8C8C; }

  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 private:
  SRect bevel_{1, 1, 2, 2};
  SRect border_;
};
