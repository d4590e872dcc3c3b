#include "app/reports/panels/error_report_panel.h"

#include <algorithm>
#include <iterator>

#include "app/reports/exchange/csv_file.h"
#include "app/reports/report_columns.h"
#include "app/teacher/teacher_option_dlg_screen.h"

namespace {

constexpr int kTitleText = 21520, kErrorsByText = 21521, kAccuracyText = 21522,
              kErrorCountText = 21523, kTotalText = 21524, kFileNameText = 21525,
              kExportedText = 21526;
constexpr int kClassText = 20914, kStudentText = 20924, kMissionText = 20400;
constexpr int kPrintText = 19106, kExportText = 19103;

// By what the errors can be shown: lines of the statistics with their names.
struct Grouping {
  int name;     // in the popup
  int caption;  // beside the graph
  int firstLineName;
  int firstLine;
  int lineCount;
};
constexpr Grouping kGroupings[] = {
    {21527, 21530, 20500, 0, SDErrorDob::kKeyCount},  // keys
    {21528, 21531, 21533, 0, 10},                     // fingers
    {21529, 21532, 21543, 10, 2},                     // hands
};

enum ControlId : uint16_t { kPrint, kExport, kGrouping };

std::vector<SPRErrorReportPanel::Entry> MakeEntries(const SDErrorDob& statistics, int grouping) {
  const Grouping& group = kGroupings[grouping];
  std::vector<SPRErrorReportPanel::Entry> entries;
  for (int i = 0; i < group.lineCount; ++i) {
    const int line = group.firstLine + i;
    const int32_t errors =
        grouping == 0 ? statistics.keyTypedWrong[line] : statistics.SumWrongByFinger(line);
    const int32_t total =
        grouping == 0 ? statistics.keyTypedTotal[line] : statistics.SumTotalByFinger(line);
    if (total <= 0) continue;
    const int64_t accuracy = 100 * (int64_t{total} - errors) / total;
    entries.push_back({SString::FromTable(group.firstLineName + i), errors, total,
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
  headings_[0].SetText(WithLabel(kClassText, className));
  headings_[1].SetText(WithLabel(kStudentText, student));
  headings_[2].SetText(WithLabel(kMissionText, std::to_string(mission)));
}

SString SPRErrorReportPanel::GetTitle() const { return SString::FromTable(kTitleText); }

void SPRErrorReportPanel::Layout() {
  const SRect places[] = {{125, 74, 265, 92}, {275, 74, 465, 92}, {475, 74, 625, 92}};
  for (size_t i = 0; i < std::size(headings_); ++i) {
    headings_[i].Create(places[i], Dialog().GetFont());
    AddObject(headings_[i]);
  }
  groupPopup_.Create(SString::FromTable(kErrorsByText), {230, 97, 410, 122},
                     Dialog().GetPopupFont());
  for (const Grouping& grouping : kGroupings) {
    groupPopup_.AddItem(SString::FromTable(grouping.name));
  }
  AddControl(groupPopup_, kGrouping);

  AddChart(130,
           {.valueFont = valueFont_,
            .labelWidth = 90,
            .maximum = 118,  // leaves room for the texts behind the bars
            .step = 10,
            .limit = 101,
            .suffix = "%"},
           kGroupings[0].caption, kAccuracyText);
  AddButtons({{print_, kPrint, kPrintText}, {export_, kExport, kExportText}});
}

void SPRErrorReportPanel::Show() {
  Dialog().SetDetailReturn(true);
  SChartReportPanel::Show();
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
  namesCaption_.SetText(SString::FromTable(kGroupings[grouping].caption));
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
  PrintChart(SString::FromTable(kTitleText),
             SString::FromTable(kErrorsByText) + " " + grouping + "\n" + headings_[0].GetText() +
                 separator + headings_[1].GetText() + separator + headings_[2].GetText(),
             grouping);
}

void SPRErrorReportPanel::Export() {
  SString title = SString::FromTable(kTitleText);
  for (const SElipTextSob& heading : headings_) title += "  " + heading.GetText();
  std::vector<SCsvLine> lines = {
      {title},
      {groupPopup_.GetText(), SString::FromTable(kAccuracyText),
       SString::FromTable(kErrorCountText), SString::FromTable(kTotalText)}};
  for (const Entry& entry : entries_) {
    lines.push_back({entry.name, std::to_string(entry.accuracy), std::to_string(entry.errors),
                     std::to_string(entry.total)});
  }
  ExportCsvFile(SString::FromTable(kFileNameText), lines, kExportedText);
}
