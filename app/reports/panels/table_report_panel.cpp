#include "app/reports/panels/table_report_panel.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>

#include "app/printing/report_print_jobs.h"
#include "app/reports/exchange/csv_file.h"
#include "app/reports/texts.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"

namespace {

constexpr int32_t kScrollBarWidth = 18;
constexpr int32_t kPopupHeight = 25;

// Whether the report stands in reverse order; kept until the program ends.
bool& IsReversed(ReportKind kind) {
  static std::map<ReportKind, bool> reversed;
  return reversed[kind];
}

}  // namespace

STableReportPanel::STableReportPanel(SOrbTeacherOptionDlgScreen& dialog, const STableReport& report)
    : SReportPanel(dialog), report_(report), table_(report.kind) {}

SString STableReportPanel::GetTitle() const { return report_.title; }

void STableReportPanel::Layout() {
  const SRect& place = report_.table;
  const auto addPopup = [&](STPWTOPopup& popup, uint16_t id, STextId title, int32_t left,
                            int32_t right) {
    const SRect rect(left, report_.popupsTop, right, report_.popupsTop + kPopupHeight);
    popup.Create(SString(title) + ":", rect, Dialog().GetPopupFont());
    AddControl(popup, id);
  };
  addPopup(classPopup_, kClass, text::kClass, 30, 230);
  addPopup(studentPopup_, kStudent, text::kStudent, 250, 595);

  table_.SetDrawProcs(this);
  table_.SetCallback(this);
  table_.SetHeaderFont(Dialog().GetPopupFont());
  table_.SetCellFont(Dialog().GetFont());
  table_.Setup({place.left, place.top, place.right - kScrollBarWidth, place.bottom});
  JoinScrollBar(table_, scrollBar_, kScrollBarWidth);
  AddObject(table_);
  AddObject(scrollBar_);

  LayoutControls();
  AddButtons({{printAll_, kPrintAll, text::kPrintAllStudents}});
}

void STableReportPanel::Show() {
  SReportPanel::Show();
  table_.TakeFocus();
}

// --- Whose results

bool STableReportPanel::Prepare() {
  classPopup_.Fill();
  FillStudents();
  return true;
}

void STableReportPanel::FillStudents() {
  students_.clear();
  if (const SLoginNameObj* classLogin = classPopup_.GetClass()) {
    FillRosterPopup(studentPopup_, students_, classLogin, text::kAll);
  }
  studentPopup_.SetEnabled(!students_.empty());
  if (students_.empty()) studentPopup_.SetValue(-1);
}

const SLoginNameObj* STableReportPanel::GetSelectedStudent() const {
  const int32_t index = studentPopup_.GetValue() - 1;  // behind "All"
  return index >= 0 && index < std::ssize(students_) ? &students_[index] : nullptr;
}

// --- The rows

void STableReportPanel::Refresh() {
  const SBusyCursor busy(STPWApp::Get().GetDatabase().GetHost());
  const SixStringRecord* row = GetSelectedRow();
  const auto selected = row ? std::optional(*row) : std::nullopt;
  rows_.clear();
  reportClass_ = {};
  shownClass_ = classPopup_.GetValue();
  shownStudent_ = studentPopup_.GetValue();
  const SLoginNameObj* classLogin = classPopup_.GetClass();
  if (classLogin && Reports().SelectClassInDatabase(*classLogin, true)) {
    reportClass_ = Reports().SelectStudentsInDatabase(*classLogin, true);
  }
  if (reportClass_) rows_ = QueryFor(GetSelectedStudent());
  SortBy(0);
  // Whoever comes back from the details of a result goes on from there, wherever it stands now.
  const auto place = std::find(rows_.begin(), rows_.end(), selected);
  if (place != rows_.end()) table_.SelectRecord(static_cast<int>(place - rows_.begin()));
  UpdateButtons();
}

SReportRows STableReportPanel::QueryFor(const SLoginNameObj* student) {
  return Query({reportClass_, student ? std::optional(*student) : std::nullopt});
}

void STableReportPanel::SortBy(int column) {
  sortColumn_ = column;
  SortReportRows(rows_, report_.kind, column, IsReversed(report_.kind));
  table_.SetResults(rows_);
}

void STableReportPanel::UpdateButtons() {
  print_.SetEnabled(!rows_.empty());
  export_.SetEnabled(!rows_.empty());
  printAll_.SetEnabled(!rows_.empty() && !students_.empty());
}

const SixStringRecord* STableReportPanel::GetSelectedRow() const {
  const int index = table_.GetSelectedRecordIndex();
  return index >= 0 ? &rows_[index] : nullptr;
}

// --- What the user does

bool STableReportPanel::CatchUp() {
  const bool isSameClass = classPopup_.GetValue() == shownClass_;
  if (isSameClass && studentPopup_.GetValue() == shownStudent_) return false;
  if (!isSameClass) FillStudents();
  Refresh();
  return true;
}

bool STableReportPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (code == kNotifyValueChanged && (id == kClass || id == kStudent)) {
    if (id == kClass) FillStudents();
    Refresh();
    return true;
  }
  if (code != kNotifyActivated) return false;
  switch (id) {
    case kPrint:
      PrintSheets({{studentPopup_.GetText(), rows_}});
      return true;
    case kPrintAll:
      PrintAllStudents();
      return true;
    case kExport:
      Export();
      return true;
    default:
      return false;
  }
}

STableCallback::Answer STableReportPanel::PressCell(STableCell cell, bool&) {
  if (cell.row == 0 && cell.column >= 0 && cell.column < table_.GetColumnCount()) {
    bool& reversed = IsReversed(report_.kind);
    reversed = cell.column == sortColumn_ && !reversed;
    SortBy(cell.column);
    table_.SetScrollPos(kVertical, 1);
  }
  return kContinue;
}

// The title by which the table is sorted stands out.
void STableReportPanel::DrawHeaderCell(ICtrlTable& table, STableCell cell, const SRect& rect,
                                       SDrawObj& port, bool) {
  SBoxTableLook::DrawHeaderCell(table, cell, rect, port, cell.column == sortColumn_);
}

// --- On paper

SString STableReportPanel::GetHeading(const SString& student) const {
  return WithLabel(text::kClass, GetClassText()) + "\n" + WithLabel(text::kStudent, student);
}

void STableReportPanel::PrintSheets(const std::vector<Sheet>& sheets) {
  const SProductFont titleFont(10), cellFont(10, 0);
  const SString name = report_.name;
  std::vector<std::unique_ptr<SProgressResultsTable>> tables;
  std::vector<STeacherOptionsMultiplePRTablesJob::Item> items;
  for (const Sheet& sheet : sheets) {
    tables.push_back(std::make_unique<SProgressResultsTable>(report_.kind));
    tables.back()->SetupForPaper(titleFont, cellFont);
    tables.back()->SetResults(sheet.rows);
    items.push_back({GetPrintHeading(name, GetHeading(sheet.student)), tables.back().get()});
  }
  STeacherOptionsMultiplePRTablesJob(GetPrintTitle(name), std::move(items)).Print();
}

void STableReportPanel::PrintAllStudents() {
  std::vector<Sheet> sheets;
  {
    const SBusyCursor busy(STPWApp::Get().GetDatabase().GetHost());
    for (int32_t i = 0; i < std::ssize(students_); ++i) {
      sheets.push_back({studentPopup_.GetItemText(i + 1), QueryFor(&students_[i])});
      SortReportRows(sheets.back().rows, report_.kind, 0, IsReversed(report_.kind));
    }
  }
  PrintSheets(sheets);
  Refresh();  // the table then shows what was printed: the latest results, in that order
}

// --- As a file

SString STableReportPanel::GetExportTitle() const {
  return SString(report_.name) + "  " + WithLabel(text::kClass, GetClassText(), ":") + "  " +
         WithLabel(text::kStudent, studentPopup_.GetText(), ":");
}

void STableReportPanel::Export() {
  const std::vector<SReportField>& fields = GetReportTable(report_.kind).fields;
  std::vector<SCsvLine> lines(2);
  lines[0].push_back(GetExportTitle());
  for (const SReportField& field : fields) lines[1].push_back(field.title);
  for (const SixStringRecord& row : rows_) {
    SCsvLine& line = lines.emplace_back();
    for (const SReportField& field : fields) line.push_back(field.getText(row));
  }
  ExportCsvFile(report_.fileName, lines, report_.exported);
}
