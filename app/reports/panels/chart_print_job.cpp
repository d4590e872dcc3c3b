#include "app/reports/panels/chart_print_job.h"

#include <algorithm>

#include "app/printing/report_print_jobs.h"
#include "app/reports/graphs/turned_text.h"

STeacherOptionsGraphJob::STeacherOptionsGraphJob(const SString& title, const SSobGraphList& list,
                                                 const SSobGraphTags& tags, const SString& heading,
                                                 const SString& namesCaption,
                                                 const SString& valuesCaption)
    : SPrintJob(title),
      list_(list),
      font_(tags.GetFont()),
      heading_(heading),
      namesCaption_(namesCaption),
      valuesCaption_(valuesCaption) {}

bool STeacherOptionsGraphJob::Prepare(SPageLayout& layout) {
  SetUpReportPage(layout, heading_);
  return true;
}

int STeacherOptionsGraphJob::GetRowsPerPage(SPrinterPort& port) const {
  if (list_.GetItemCount() == 0) return 1;
  const int32_t room = GetPageRect().GetHeight() - 3 * port.GetFontMetrics(font_).height;
  return std::max(room / list_.GetItem(0)->GetHeight(port), 1);
}

bool STeacherOptionsGraphJob::HasNextPage(int16_t page, SPageLayout&, SPrinterPort& port) {
  return (page - 1) * GetRowsPerPage(port) < list_.GetItemCount();
}

bool STeacherOptionsGraphJob::PrintPage(int16_t page, SPrinterPort& port) {
  const int first = (page - 1) * GetRowsPerPage(port);
  const int end = std::min(first + GetRowsPerPage(port), list_.GetItemCount());
  if (first >= end) return false;

  const SRect room = GetPageRect();
  const int32_t textHeight = port.GetFontMetrics(font_).height;
  const int32_t captionWidth = textHeight + 11;
  const int32_t rowHeight = list_.GetItem(0)->GetHeight(port);
  SRect row(room.left + captionWidth, room.top, room.right, room.top + rowHeight);

  const SGraphListStyle& style = list_.GetStyle();
  const int32_t barLeft = row.left + style.labelWidth + SSobGraphItem::kBarIndent;
  const SRect bars(barLeft, room.top, barLeft + list_.GetBarLength(style.maximum),
                   room.top + (end - first) * rowHeight);
  DrawScale(port, bars);
  const SGraphListStyle::Colors colors{.bar = style.normal.bar};
  for (int i = first; i < end; ++i) {
    static_cast<const SSobGraphItem*>(list_.GetItem(i))->DrawIn(colors, row, port, list_);
    row.Offset(0, rowHeight);
  }

  port.SetFont(font_);
  port.SetTextColor(kBlack);
  port.DrawTextInRect(valuesCaption_.view(),
                      {bars.left, bars.bottom + 25, bars.right + 1, bars.bottom + 25 + textHeight},
                      kTextCenter | kTextNoClip);
  const bool fits = port.GetTextWidth(namesCaption_.view()) <= bars.GetHeight();
  DrawTurnedText(port, namesCaption_, {room.left, bars.top, room.left + captionWidth, bars.bottom},
                 font_, kBlack, fits ? VAlign::kMiddle : VAlign::kTop);
  return true;
}

// The lines reach a little below the rows, to the numbers.
void STeacherOptionsGraphJob::DrawScale(SPrinterPort& port, const SRect& bars) const {
  const SGraphListStyle& style = list_.GetStyle();
  port.SetFont(font_);
  port.SetTextColor(kBlack);
  port.SetPen(1, style.grid);
  const int32_t textBottom = bars.bottom + 20;
  const int32_t lineEnd = textBottom - port.GetCurrentFontMetrics().height;
  for (int32_t value = 0; value <= style.maximum && style.HasMark(value); value += style.step) {
    const int32_t x = bars.left + list_.GetBarLength(value);
    if (style.HasLine(value)) port.DrawLine(x, bars.top, x, lineEnd);
    const SString text = SString().Format("%d%s", value, style.suffix);
    const int32_t half = port.GetTextWidth(text.view()) / 2 + 1;
    port.DrawTextInRect(text.view(), {x - half, lineEnd, x + half, textBottom},
                        kTextCenter | kTextNoClip);
  }
  port.FrameRect({bars.left, bars.top, bars.right + 1, lineEnd + 1});
}
