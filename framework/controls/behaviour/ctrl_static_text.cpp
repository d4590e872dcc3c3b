#include "framework/controls/behaviour/ctrl_static_text.h"

#include <utility>

#include "framework/foundation/data_stream.h"

SString QuoteLabel(SString text) {
  text.Replace("&", "&&");
  return text;
}

void ICtrlStaticText::SetAlignment(int32_t h, int32_t v) {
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
  stream.WriteValue(static_cast<int16_t>(alignH_));
  stream.WriteValue(static_cast<int16_t>(alignV_));
  return stream.WriteValue(wordWrap_);
}

bool ICtrlStaticText::ReadLayout(SDataStream& stream) {
  int16_t align[2] = {};
  IControl::ReadLayout(stream);
  for (int16_t& value : align) stream.ReadValue(&value);
  alignH_ = align[0];
  alignV_ = align[1];
  return stream.ReadValue(&wordWrap_);
}
