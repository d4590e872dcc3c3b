#include "app/reports/report_print_jobs.h"

#include <algorithm>

#include "app/reports/turned_text.h"

namespace {

constexpr int kProductText = 32760;

void SetUpPage(SPageLayout& layout, const SString& heading) {
  layout.leftMargin = layout.rightMargin = 0.4;
  layout.topMargin = 1.5;
  layout.bottomMargin = 1.0;
  layout.header = {.text = heading, .alignment = 1};
  layout.footer = {.showPageNumber = true, .alignment = 1};
}

}  // namespace

SString GetPrintTitle(const SString& reportName) {
  return SString::FromTable(kProductText) + " - " + reportName;
}

SString GetPrintHeading(const SString& reportName, const SString& subject) {
  const SString heading = SString::FromTable(kProductText) + "\n" + reportName;
  return subject.IsEmpty() ? heading : heading + "\n" + subject;
}

// --- One table

bool STeacherOptionsTableJob::Prepare(SPageLayout& layout) {
  SetUpPage(layout, heading_);
  return true;
}

// --- Several tables

bool STeacherOptionsMultiplePRTablesJob::Prepare(SPageLayout& layout) {
  SetUpPage(layout, SString());
  return !items_.empty();
}

bool STeacherOptionsMultiplePRTablesJob::BeginDocument(SPageLayout&, SPrinterPort&) {
  pages_.clear();
  for (const Item& item : items_) {
    SetTable(item.table);
    if (!Paginate()) return false;
    const auto count = static_cast<int16_t>(GetPageStarts().size());
    for (int16_t number = 1; number <= count; ++number) pages_.push_back({&item, number});
  }
  return true;
}

bool STeacherOptionsMultiplePRTablesJob::HasNextPage(int16_t page, SPageLayout&, SPrinterPort&) {
  return page <= std::ssize(pages_);
}

void STeacherOptionsMultiplePRTablesJob::DrawHeaderFooter(int16_t page, const SRect& header,
                                                          const SRect& footer, SPrinterPort& port,
                                                          SPageLayout& layout) {
  layout.header.text = pages_[page - 1].item->heading;
  SPrintTableJob::DrawHeaderFooter(pages_[page - 1].number, header, footer, port, layout);
}

bool STeacherOptionsMultiplePRTablesJob::PrintPage(int16_t page, SPrinterPort& port) {
  SetTable(pages_[page - 1].item->table);
  return Paginate() && SPrintTableJob::PrintPage(pages_[page - 1].number, port);
}

// --- A chart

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
  SetUpPage(layout, heading_);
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
                 font_, kBlack, fits ? STurnedAlign::kCenter : STurnedAlign::kTop);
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
