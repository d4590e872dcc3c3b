#include "app/reports/panels/mission_class_panel.h"

#include <algorithm>
#include <array>

#include "app/printing/report_print_jobs.h"
#include "app/reports/exchange/csv_file.h"
#include "app/reports/panels/print_certificates_dialog.h"
#include "app/reports/report_columns.h"
#include "app/reports/texts.h"
#include "app/shell/course.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"
#include "maker/application/texts.h"
#include "maker/people/options_files.h"

namespace {

constexpr STextId kOrderTexts[] = {text::kByFirstName, text::kByLastName, text::kByMissionNumber};

enum ControlId : uint16_t { kClass, kOrder, kPrint, kCertificates, kExport };

// `order` is the item of the popup. The highest mission comes first.
bool ComesBefore(const SixStringRecord& a, const SixStringRecord& b, int32_t order) {
  const int first = a.firstName.CompareNoCase(b.firstName);
  const int last = a.lastName.CompareNoCase(b.lastName);
  const int mission = b.mission - a.mission;
  const std::array<int, 3> keys[] = {
      {first, last, mission}, {last, first, mission}, {mission, last, first}};
  return keys[order] < std::array{0, 0, 0};
}

// Who has done all that his own options ask for, whatever the database says.
SLoginList FindGraduates(const SLoginNameObj& classLogin) {
  SLoginList students = ReadRoster(&classLogin);
  const size_t count = students.size();
  size_t done = 0;
  SOptionsReader reader(STPWApp::Get().GetStore());
  std::erase_if(students, [&](const SLoginNameObj& student) {
    STPWApp::Get().GetDatabase().GetHost().ShowProgress(
        SString().FormatArgs(text::kLookingUp, FormatRosterName(student)), done++, count);
    STeacherOptionsDob options;
    reader.Read(&classLogin, &student, &options);
    return !IsMissionComplete(options, GetLastMission(options));
  });
  return students;
}

}  // namespace

SString SPRMissionClassReportPanel::GetTitle() const { return text::kMissionClassButton; }

void SPRMissionClassReportPanel::Layout() {
  classPopup_.Create(SString(text::kClass) + ":", {220, 74, 420, 99}, Dialog().GetPopupFont());
  AddControl(classPopup_, kClass);
  AddChart(115, {.labelWidth = 100, .maximum = kMissionCount, .step = 5}, scaleFont_,
           text::kStudents, text::kLastMissionCompleted);

  orderPopup_.Create(text::kSortBy, {115, 370, 355, 395}, Dialog().GetPopupFont());
  for (const STextId text : kOrderTexts) orderPopup_.AddItem(text);
  AddControl(orderPopup_, kOrder);
  AddButtons({{print_, kPrint, text::kPrintButton},
              {certificates_, kCertificates, text::kPrintCertificates, 240},
              {export_, kExport, text::kExportButton}});
}

void SPRMissionClassReportPanel::Load() {
  classPopup_.Fill();
  Refresh();
}

void SPRMissionClassReportPanel::Refresh() {
  const SBusyCursor busy(STPWApp::Get().GetDatabase().GetHost());
  rows_.clear();
  graduates_.clear();
  shownClass_ = classPopup_.GetValue();
  if (const SLoginNameObj* classLogin = classPopup_.GetClass()) {
    const SReportClass found = Reports().SelectClassInDatabase(*classLogin, true);
    rows_ = Reports().QueryMissionClassResults(found);
    graduates_ = FindGraduates(*classLogin);
  }
  FillChart();
  print_.SetEnabled(!rows_.empty());
  export_.SetEnabled(!rows_.empty());
  certificates_.SetEnabled(!graduates_.empty());
}

void SPRMissionClassReportPanel::FillChart() {
  std::ranges::stable_sort(rows_, [this](const SixStringRecord& a, const SixStringRecord& b) {
    return ComesBefore(a, b, orderPopup_.GetValue());
  });
  chart_.DeleteAllItems();
  for (const SixStringRecord& row : rows_) {
    chart_.AddItem(std::make_unique<SSobGraphItem>(GetReportName(row), row.mission));
  }
}

bool SPRMissionClassReportPanel::CatchUp() {
  if (classPopup_.GetValue() == shownClass_) return false;
  Refresh();
  return true;
}

bool SPRMissionClassReportPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (code == kNotifyValueChanged && id == kClass) {
    Refresh();
  } else if (code == kNotifyValueChanged && id == kOrder) {
    FillChart();
  } else if (code != kNotifyActivated) {
    return false;
  } else if (id == kPrint) {
    Print();
  } else if (id == kCertificates) {
    SPrintCertificatesTODlg(graduates_, classPopup_.GetText()).DoModal();
  } else if (id == kExport) {
    Export();
  }
  return true;
}

void SPRMissionClassReportPanel::Print() {
  const SString name = text::kMissionClassReport;
  PrintChart(name, GetPrintHeading(name, WithLabel(text::kClass, classPopup_.GetText())),
             text::kStudents);
}

void SPRMissionClassReportPanel::Export() {
  std::vector<SCsvLine> lines = {
      {SString(text::kMissionClassReport) + "  " +
       WithLabel(text::kClass, classPopup_.GetText(), ":")},
      {text::kFirstNameField, text::kLastNameField, text::kLastMissionCompleted}};
  for (const SixStringRecord& row : rows_) {
    lines.push_back({row.firstName, row.lastName, ToCsvField(row.mission)});
  }
  ExportCsvFile(text::kMissionClassFile, lines, text::kMissionClassExported);
}
