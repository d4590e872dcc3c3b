#pragma once

#include "app/reports/panels/graph_list.h"
#include "app/reports/panels/report_panel.h"
#include "app/shell/box_controls.h"
#include "app/shell/product_font.h"
#include "framework/media/objects/text_sob.h"

// A report that is a bar chart, with a caption for the names beside it and one for the values below
// it.
class SChartReportPanel : public SReportPanel {
 public:
  using SReportPanel::SReportPanel;
  void Show() override;  // the chart gets the focus

 protected:
  // Adds the chart, from that height of the panel on. Colours and the font of the names are those
  // of all charts; the caller chooses the scale.
  void AddChart(int32_t top, SGraphListStyle style, uint16_t scaleFont, STextId namesText,
                STextId valuesText);

  void PrintChart(const SString& reportName, const SString& heading, const SString& namesCaption);

  SSobGraphList chart_;
  SVerticalTextSob namesCaption_;

 private:
  SBoxScrollBar scrollBar_;
  SSobGraphTags scale_{chart_};
  STextSob valuesCaption_;
};
