#include "maker/application/login_name_item.h"

#include "framework/platform/drawing/draw_obj.h"

namespace {
constexpr int32_t kMargin = 5;    // left and right of the marked part
constexpr int32_t kReserve = 10;  // kept free behind the text
}  // namespace

void ICtrlLoginNameItem::Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
                              bool focusFrame) {
  SRect marked = row;
  marked.Inset(kMargin, 0);
  ICtrlStrListItem::Draw(marked, port, selected, list, focusFrame);
}

void ICtrlLoginNameItem::DrawContent(const SRect& row, SDrawObj& port, bool selected,
                                     ICtrlList& list, bool focusFrame) {
  ICtrlStrListItem::DrawContent({row.left, row.top, row.right - kReserve, row.bottom}, port,
                                selected, list, focusFrame);
}

int32_t ICtrlLoginNameItem::GetHeight(SDrawObj& port) const {
  return port.GetCurrentFontMetrics().height;
}
