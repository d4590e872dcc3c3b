#pragma once

#include <vector>

#include "app/reports/panels/chart_report_panel.h"
#include "app/shell/elip_text_sob.h"

// How well a student typed each key, finger or hand in one lesson: bars that can be printed and
// exported. The Lesson Report leads here.
class SPRErrorReportPanel : public SChartReportPanel {
 public:
  using SChartReportPanel::SChartReportPanel;

  // Which lesson; to be called before the panel is shown. Class and student are shown as they are
  // given.
  void SetRecord(const SString& className, const SString& student, int16_t mission,
                 uint32_t errorId);

  SString GetTitle() const override;
  void Layout() override;
  void Refresh() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;

  // A bar.
  struct Entry {
    SString name;
    int32_t errors;
    int32_t total;     // how often it was to be typed
    int32_t accuracy;  // percent
  };

 private:
  void Load() override { Refresh(); }
  void Print();
  void Export();

  uint32_t errorId_ = 0;
  std::vector<Entry> entries_;

  const SProductFont valueFont_{12};
  SElipTextSob headings_[3];  // class, student, mission
  STPWTOPopup groupPopup_;
  SBoxButton print_, export_;
};
