#include "app/reports/panels/chart_report_panel.h"

#include "app/printing/report_print_jobs.h"
#include "app/reports/panels/chart_print_job.h"
#include "app/teacher/teacher_option_dlg_screen.h"

namespace {

constexpr SColor kBar = 0xF844F8;
constexpr SColor kSelected = 0x65FE99;

constexpr int32_t kHeight = 204;

}  // namespace

void SChartReportPanel::Show() {
  SReportPanel::Show();
  chart_.TakeFocus();
}

void SChartReportPanel::AddChart(int32_t top, SGraphListStyle style, uint16_t scaleFont,
                                 STextId namesText, STextId valuesText) {
  const uint16_t font = Dialog().GetFont();
  const int32_t bottom = top + kHeight;
  style.normal = {.label = box_look::kText, .bar = kBar};
  style.selected = {.label = kSelected, .bar = kSelected};
  style.labelFont = font;
  chart_.SetStyle(style);
  chart_.SetBoundsAndFont({60, top, 555, bottom}, font);
  JoinScrollBar(chart_, scrollBar_, 18);
  scale_.Create({60, top, 580, bottom + 20}, scaleFont, box_look::kText);
  namesCaption_.Create(namesText, {30, top, 50, bottom + 6}, font, box_look::kText);
  valuesCaption_.Setup({357, bottom + 25}, valuesText, font, box_look::kText, HAlign::kCenter);
  AddObject(chart_);
  AddObject(scrollBar_);
  AddObject(scale_);
  AddObject(namesCaption_);
  AddObject(valuesCaption_);
}

void SChartReportPanel::PrintChart(const SString& reportName, const SString& heading,
                                   const SString& namesCaption) {
  STeacherOptionsGraphJob(GetPrintTitle(reportName), chart_, scale_, heading, namesCaption,
                          valuesCaption_.GetText())
      .Print();
}
