// A text that is only read: its label.
#pragma once

#include "framework/controls/behaviour/control.h"

// The label that shows a text as it is. For names, whose '&' is no mark of a shortcut.
SString QuoteLabel(SString text);

class ICtrlStaticText : public IControl {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kStaticText; }

  SString GetText() const override { return GetLabel(); }
  void SetText(const SString& text) override { SetLabel(text); }
  void SetAlignment(HAlign h, VAlign v);
  void SetWordWrap(bool wrap);
  HAlign GetAlignH() const { return alignH_; }
  VAlign GetAlignV() const { return alignV_; }
  bool IsWordWrap() const { return wordWrap_; }

  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 private:
  HAlign alignH_ = HAlign::kLeft;
  VAlign alignV_ = VAlign::kTop;
  bool wordWrap_ = true;
};
