#include "app/reports/panels/error_report_panel.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "app/printing/report_print_jobs.h"
#include "app/reports/exchange/csv_file.h"
#include "app/reports/report_columns.h"
#include "app/reports/texts.h"
#include "app/shell/texts.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"

namespace {

// What the errors can be shown by: lines of the statistics with their names.
struct Grouping {
  STextId name;     // in the popup
  STextId caption;  // beside the graph
  std::span<const STextId> lineNames;
  int firstLine;
};
constexpr auto kKeyLabels = [] {
  std::array<STextId, kKeyCount> labels;
  std::ranges::transform(kKeys, labels.begin(), &SKey::label);
  return labels;
}();
constexpr Grouping kGroupings[] = {
    {text::kKey, text::kKeys, kKeyLabels, 0},
    {text::kFinger, text::kFingers, text::kFingerNames, 0},
    {text::kHand, text::kHands, text::kHandNames, 10},
};

enum ControlId : uint16_t { kPrint, kExport, kGrouping };

std::vector<SPRErrorReportPanel::Entry> MakeEntries(const SDErrorDob& statistics, int grouping) {
  const Grouping& group = kGroupings[grouping];
  std::vector<SPRErrorReportPanel::Entry> entries;
  for (int i = 0; i < std::ssize(group.lineNames); ++i) {
    const int line = group.firstLine + i;
    const int32_t errors =
        grouping == 0 ? statistics.keyTypedWrong[line] : statistics.SumWrongByFinger(line);
    const int32_t total =
        grouping == 0 ? statistics.keyTypedTotal[line] : statistics.SumTotalByFinger(line);
    if (total <= 0) continue;
    const int64_t accuracy = 100 * (int64_t{total} - errors) / total;
    entries.push_back({group.lineNames[i], errors, total,
                       static_cast<int32_t>(std::clamp<int64_t>(accuracy, 0, 100))});
  }
  std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) {
    return a.accuracy != b.accuracy ? a.accuracy > b.accuracy : a.name.CompareNoCase(b.name) < 0;
  });
  return entries;
}

}  // namespace

void SPRErrorReportPanel::SetRecord(const SString& className, const SString& student,
                                    int16_t mission, uint32_t errorId) {
  errorId_ = errorId;
  headings_[0].SetText(WithLabel(text::kClass, className));
  headings_[1].SetText(WithLabel(text::kStudent, student));
  headings_[2].SetText(WithLabel(text::kMissionNumberPrefix, std::to_string(mission)));
}

SString SPRErrorReportPanel::GetTitle() const { return text::kErrorReport; }

void SPRErrorReportPanel::Layout() {
  const SRect places[] = {{125, 74, 265, 92}, {275, 74, 465, 92}, {475, 74, 625, 92}};
  for (size_t i = 0; i < std::size(headings_); ++i) {
    headings_[i].Create(places[i], Dialog().GetFont());
    AddObject(headings_[i]);
  }
  groupPopup_.Create(text::kErrorsBy, {230, 97, 410, 122}, Dialog().GetPopupFont());
  for (const Grouping& grouping : kGroupings) {
    groupPopup_.AddItem(grouping.name);
  }
  AddControl(groupPopup_, kGrouping);

  AddChart(130,
           {.valueFont = valueFont_,
            .labelWidth = 90,
            .maximum = 118,  // leaves room for the texts behind the bars
            .step = 10,
            .limit = 101,
            .suffix = "%"},
           valueFont_, kGroupings[0].caption, text::kAccuracy);
  AddButtons({{print_, kPrint, text::kPrintButton}, {export_, kExport, text::kExportButton}});
}

void SPRErrorReportPanel::Refresh() {
  const int32_t grouping = groupPopup_.GetValue();
  const std::optional<SDErrorDob> statistics = Reports().FindErrorStatistics(errorId_);
  entries_ = statistics ? MakeEntries(*statistics, grouping) : std::vector<Entry>();
  chart_.DeleteAllItems();
  for (const Entry& entry : entries_) {
    chart_.AddItem(std::make_unique<SSobGraphItem>(
        entry.name, entry.accuracy, SString().Format("(%d/%d)", entry.errors, entry.total)));
  }
  namesCaption_.SetText(kGroupings[grouping].caption);
  print_.SetEnabled(!entries_.empty());
  export_.SetEnabled(!entries_.empty());
}

bool SPRErrorReportPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id == kPrint && code == kNotifyActivated) Print();
  if (id == kExport && code == kNotifyActivated) Export();
  if (id == kGrouping && code == kNotifyValueChanged) Refresh();
  return id <= kGrouping;
}

void SPRErrorReportPanel::Print() {
  const SString separator = " -- ";
  const SString grouping = groupPopup_.GetText();
  const SString report = SString(text::kErrorReport) + separator + text::kErrorsBy + " " + grouping;
  const SString subject = headings_[0].GetText() + separator + headings_[1].GetText() + separator +
                          headings_[2].GetText();
  PrintChart(text::kErrorReport, GetPrintHeading(report, subject), grouping);
}

void SPRErrorReportPanel::Export() {
  SString title = text::kErrorReport;
  for (const SElipTextSob& heading : headings_) title += "  " + heading.GetText();
  std::vector<SCsvLine> lines = {
      {title}, {groupPopup_.GetText(), text::kAccuracy, text::kNumberOfErrors, text::kTimesTyped}};
  for (const Entry& entry : entries_) {
    lines.push_back({entry.name, std::to_string(entry.accuracy), std::to_string(entry.errors),
                     std::to_string(entry.total)});
  }
  ExportCsvFile(text::kErrorReportFile, lines, text::kErrorReportExported);
}
