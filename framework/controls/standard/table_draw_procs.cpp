#include "framework/controls/standard/table_draw_procs.h"

#include "framework/controls/behaviour/ctrl_table.h"
#include "framework/platform/drawing/draw_obj.h"

namespace {

constexpr SColor kBody = 0xFFFFFF;
constexpr SColor kHeader = 0xDDDDDD;
constexpr SColor kSelectedHeader = 0xBBBBBB;
constexpr SColor kHeaderEdge = 0x555555;
constexpr SColor kGridLine = 0xDDDDDD;

// The corner of the cells that scroll.
SPoint GetBodyCorner(const ICtrlTable& table, const SRect& content) {
  SPoint corner = content.GetTopLeft();
  if (table.IsHeaderColumnShown()) corner.x += table.GetCellSize(kHorizontal, 0, content);
  if (table.IsHeaderRowShown()) corner.y += table.GetCellSize(kVertical, 0, content);
  return corner;
}

}  // namespace

ICtrlTableDrawProcs& GetStandardTableDrawProcs() {
  static auto& procs = *new ICtrlTableDrawProcs;
  return procs;
}

void ICtrlTableDrawProcs::DrawBackground(ICtrlTable& table, const SRect&, const SRect& content,
                                         SDrawObj& port) {
  const SPoint body = GetBodyCorner(table, content);
  if (table.IsHeaderColumnShown()) {
    port.FillRect({content.left, content.top, body.x - 1, content.bottom}, kHeader);
    port.FillRect({body.x - 1, content.top + 1, body.x, content.bottom}, kHeaderEdge);
  }
  if (table.IsHeaderRowShown()) {
    port.FillRect({content.left, content.top, content.right, body.y - 1}, kHeader);
    port.FillRect({content.left + 1, body.y - 1, content.right, body.y}, kHeaderEdge);
  }
  port.FillRect({body.x, body.y, content.right + 1, content.bottom + 1}, kBody);
}

void ICtrlTableDrawProcs::DrawFrame(ICtrlTable& table, const SRect& bounds, SDrawObj& port) {
  port.SetPen(1, table.IsWindowInactive() ? 0x525252 : 0x000000);
  port.FrameRect(bounds);
}

void ICtrlTableDrawProcs::DrawGrid(ICtrlTable& table, const SRect& bounds, const SRect& content,
                                   SDrawObj& port) {
  const SPoint body = GetBodyCorner(table, content);
  port.SetPen(1, kGridLine);
  int32_t y = body.y - 1;
  for (int row = table.GetScrollPos(kVertical); y < content.bottom && row < table.GetRowCount();
       ++row) {
    y += table.GetCellSize(kVertical, row, content);
    if (y < bounds.bottom - 1) port.DrawLine(body.x, y, bounds.right - 1, y);
  }
  int32_t x = body.x - 1;
  for (int column = table.GetScrollPos(kHorizontal);
       x < content.right && column < table.GetColumnCount(); ++column) {
    x += table.GetCellSize(kHorizontal, column, content);
    if (x < bounds.right - 1) port.DrawLine(x, content.top, x, bounds.bottom - 1);
  }
}

void ICtrlTableDrawProcs::DrawHeaderCell(ICtrlTable& table, STableCell, const SRect& rect,
                                         SDrawObj& port, bool selected) {
  port.FillRect(rect, selected ? kSelectedHeader : kHeader);
  if (!table.IsWindowInactive()) {
    port.SetPen(1, selected ? 0x888888 : 0xFFFFFF);
    port.MoveTo(rect.left, rect.bottom - 2);
    port.LineTo(rect.left, rect.top);
    port.LineTo(rect.right - 2, rect.top);
    port.SetPen(1, selected ? 0xEEEEEE : 0xAAAAAA);
    port.MoveTo(rect.right - 2, rect.top + 1);
    port.LineTo(rect.right - 2, rect.bottom - 2);
    port.LineTo(rect.left + 1, rect.bottom - 2);
  }
  port.SetPen(1, kHeaderEdge);
  port.MoveTo(rect.right - 1, rect.top);
  port.LineTo(rect.right - 1, rect.bottom - 1);
  port.LineTo(rect.left, rect.bottom - 1);
}

void ICtrlTableDrawProcs::DrawSelection(ICtrlTable& table, STableCell, const SRect& rect,
                                        bool filled, SDrawObj& port) {
  if (filled) return port.FillRect(rect, 0xCCFFFF);
  port.SetPen(2, table.IsWindowInactive() ? 0xCCFFFF : 0x00FFFF);
  port.FrameRect(rect);
  port.SetPen(1, 0x000000);
}

void ICtrlTableDrawProcs::DrawSecondaryRange(ICtrlTable&, const SRect& rect, SDrawObj& port) {
  port.SetPen(2, 0xFFCCCC);
  port.FrameRect(rect);
  port.SetPen(1, 0x000000);
}
