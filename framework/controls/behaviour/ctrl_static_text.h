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
  void SetAlignment(int32_t h, int32_t v);  // 0 left or top, 1 right or bottom, 2 centre
  void SetWordWrap(bool wrap);
  int32_t GetAlignH() const { return alignH_; }
  int32_t GetAlignV() const { return alignV_; }
  bool IsWordWrap() const { return wordWrap_; }

  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;

 private:
  int32_t alignH_ = 0;
  int32_t alignV_ = 0;
  bool wordWrap_ = true;
};
