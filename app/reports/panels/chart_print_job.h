#pragma once

#include "app/reports/panels/graph_list.h"
#include "framework/platform/printing/print_job.h"

// A bar chart with its scale and captions. Rows that don't fit go to further pages.
class STeacherOptionsGraphJob : public SPrintJob {
 public:
  // `namesCaption` runs upwards beside the rows, `valuesCaption` stands below the scale.
  STeacherOptionsGraphJob(const SString& title, const SSobGraphList& list,
                          const SSobGraphTags& tags, const SString& heading,
                          const SString& namesCaption, const SString& valuesCaption);

  bool Prepare(SPageLayout& layout) override;
  bool HasNextPage(int16_t page, SPageLayout& layout, SPrinterPort& port) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  int GetRowsPerPage(SPrinterPort& port) const;
  void DrawScale(SPrinterPort& port, const SRect& bars) const;

  const SSobGraphList& list_;
  const uint16_t font_;  // of the scale and the captions
  const SString heading_;
  const SString namesCaption_;
  const SString valuesCaption_;
};
