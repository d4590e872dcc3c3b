#include "framework/controls/behaviour/ctrl_static_text.h"

#include <utility>

#include "framework/foundation/data_stream.h"

SString QuoteLabel(SString text) {
  text.Replace("&", "&&");
  return text;
}

void ICtrlStaticText::SetAlignment(HAlign h, VAlign v) {
  if (alignH_ == h && alignV_ == v) return;
  alignH_ = h;
  alignV_ = v;
  Update(CtrlUpdate::kContent);
}

void ICtrlStaticText::SetWordWrap(bool wrap) {
  if (std::exchange(wordWrap_, wrap) != wrap) Update(CtrlUpdate::kContent);
}

bool ICtrlStaticText::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  stream.WriteEnum(alignH_);
  stream.WriteEnum(alignV_);
  return stream.WriteValue(wordWrap_);
}

bool ICtrlStaticText::ReadLayout(SDataStream& stream) {
  IControl::ReadLayout(stream);
  stream.ReadEnum(&alignH_);
  stream.ReadEnum(&alignV_);
  return stream.ReadValue(&wordWrap_);
}
