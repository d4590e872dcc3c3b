#include "app/reports/graphs/graph_print_job.h"

bool SGraphPrintJob::Prepare(SPageLayout& layout) {
  layout.leftMargin = layout.rightMargin = layout.topMargin = layout.bottomMargin = 0.5;
  return true;
}

bool SGraphPrintJob::PrintPage(int16_t, SPrinterPort& port) {
  data_.GetRenderer().Render(data_, port, GetPageRect());
  return true;
}
