#include "app/reports/panels/import_export_panel.h"

#include "app/reports/texts.h"
#include "app/shell/newcomer.h"
#include "app/shell/screen_names.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"
#include "framework/controls/boxes/help_dialog.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/screens/screen_dialog.h"
#include "framework/platform/dialogs/file_dialogs.h"
#include "host/base/text.h"
#include "maker/application/texts.h"

namespace {

constexpr int kHelpPage = 13;

enum ControlId : uint16_t { kImport, kExport, kHelp, kClassList, kStudentList };

// Texts about one or several of something.
struct CountTexts {
  STextId askOne, ask;
  STextId doneOne, done;
};
constexpr CountTexts kOfStudents = {text::kAskExportStudent, text::kAskExportStudents,
                                    text::kStudentExported, text::kStudentsExported};
constexpr CountTexts kOfClasses = {text::kAskExportClass, text::kAskExportClasses,
                                   text::kClassExported, text::kClassesExported};

SString FormatCount(size_t count, STextId one, STextId several) {
  return count == 1 ? SString(one) : SString().FormatArgs(several, std::to_string(count));
}

bool Confirm(size_t count, const CountTexts& texts) {
  return MessageBoxText(FormatCount(count, texts.askOne, texts.ask), MsgBtnsOKCancelDefOK,
                        kQuestionIcon) == kMsgOk;
}

SProgressDatabase& Database() { return STPWApp::Get().GetDatabase(); }

void SaveStudents(const std::vector<SClassMembers>& members, size_t count,
                  const CountTexts& texts) {
  SFileSpec file;
  if (!AskSaveCsvFile(file, text::kStudentDataFile)) return;
  const auto lines = ExportStudentData(Database(), members);
  if (!lines) {
    AnnounceMessageByID(text::kResultsNotRead);
  } else if (SaveCsvFile(file, *lines)) {
    AnnounceMessage(FormatCount(count, texts.doneOne, texts.done));
  }
}

SString Describe(const SImportCount& count) {
  SString text;
  if (count.areNamesUnclear) return text::kTitlesMissing;
  text.FormatArgs(text::kStudentsImported, std::to_string(count.imported),
                  std::to_string(count.total));
  text += count.leftOut.Describe();
  if (count.resultsLeftOut > 0) {
    text += "\n\n" + FormatCount(count.resultsLeftOut, text::kResultLeftOut, text::kResultsLeftOut);
  }
  return count.isStopped ? text + DescribeStoppedImport(Database().GetStore()) : text;
}

void AnnounceAbout(STextId text, const SFileSpec& file) {
  const SString path = host::FromUtf8(file.GetPath().view());
  AnnounceMessage(SString().FormatArgs(text, path));
}

}  // namespace

SString SImportExportStudentDataPanel::GetTitle() const { return text::kImportExportButton; }

void SImportExportStudentDataPanel::Layout() {
  const SRect area = Dialog().GetPanelArea();
  const int32_t middle = (area.left + area.right) / 2;
  LayoutColumn(classes_, kClassList, text::kClasses, {20, area.top, middle - 10, area.bottom - 10});
  LayoutColumn(students_, kStudentList, text::kStudents,
               {middle + 10, area.top, 620, area.bottom - 10});
  AddButtons({{help_, kHelp, text::kHelpButton},
              {import_, kImport, text::kImportButton},
              {export_, kExport, text::kExportButton}});
}

void SImportExportStudentDataPanel::LayoutColumn(Column& column, uint16_t id, STextId caption,
                                                 const SRect& box) {
  constexpr int32_t kBarWidth = 16;
  const SRect list(box.left + 20, box.top + 30, box.right - 20 - kBarWidth, box.bottom - 20);
  column.box.Create(caption, HAlign::kLeft, box, Dialog().GetCaptionFont());
  column.list.SetBoundsAndFont(list, Dialog().GetFont());
  column.list.SetMultiSelect(true);
  JoinScrollBar(column.list, column.bar);
  AddObject(column.box);
  AddObject(column.bar);
  AddControl(column.list, id);
}

void SImportExportStudentDataPanel::Show() {
  SReportPanel::Show();
  classes_.list.TakeFocus();
}

void SImportExportStudentDataPanel::Load() {
  FillRosterList(classes_.list, classes_.names, nullptr);
  FillStudents();
}

// Lists the students when just one class is selected.
void SImportExportStudentDataPanel::FillStudents() {
  shownClasses_ = classes_.list.GetSelectedRows();
  const SLoginList selected = classes_.GetSelected();
  if (selected.size() == 1) {
    FillRosterList(students_.list, students_.names, &selected.front());
  } else {
    students_.list.DeleteAllItems();
    students_.names.clear();
  }
}

SLoginList SImportExportStudentDataPanel::Column::GetSelected() const {
  SLoginList selected;
  for (const int row : list.GetSelectedRows()) selected.push_back(names[row]);
  return selected;
}

bool SImportExportStudentDataPanel::CatchUp() {
  if (classes_.list.GetSelectedRows() == shownClasses_) return false;
  FillStudents();
  return true;
}

bool SImportExportStudentDataPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id == kClassList) {
    if (code == kNotifyValueChanged) FillStudents();
    if (code == kNotifyDoubleClick) students_.list.TakeFocus();
    return true;
  }
  if (code != kNotifyActivated) return false;
  switch (id) {
    case kExport:
      Export();
      return true;
    case kImport:
      Import();
      return true;
    case kHelp:
      SHelpHTMLDlgScreen::SetPageNumber(kHelpPage);
      SScreenDialog(screen::kHelpDlg).DoModal();
      return true;
    default:
      return false;
  }
}

// --- Export

void SImportExportStudentDataPanel::Export() {
  const SLoginList classes = classes_.GetSelected();
  if (const SLoginList students = students_.GetSelected(); !students.empty()) {
    if (Confirm(students.size(), kOfStudents)) {
      SaveStudents({{classes.front(), students}}, students.size(), kOfStudents);
    }
  } else if (classes.empty()) {
    MessageBoxOKByID(text::kSelectWhomToExport);
  } else if (Confirm(classes.size(), kOfClasses)) {
    ExportClasses(classes);
  }
}

void SImportExportStudentDataPanel::ExportClasses(const SLoginList& classes) {
  std::vector<SClassMembers> members;
  for (const SLoginNameObj& classLogin : classes) {
    SClassMembers& added = members.emplace_back(SClassMembers{classLogin, {}});
    if (!Database().GetStore().ReadStudentList(&added.students, classLogin)) {
      AnnounceMessageByID(text::kResultsNotRead);
      return;
    }
  }
  SaveStudents(members, classes.size(), kOfClasses);
}

// --- Import

void SImportExportStudentDataPanel::Import() {
  const int limit = Database().GetStore().GetSettings().maxStudents;
  if (limit >= 0 && std::ssize(students_.names) >= limit) {
    AnnounceMessage(SString().Format(text::kStudentLimitReached, limit));
    return;
  }
  SFileTypeList types;
  types.AddUnique(GetCsvFileType());
  SFileSpec file;
  if (!AskOpenFile(file, types, nullptr)) return;
  std::vector<SCsvLine> lines;
  if (!file.HasFileType(GetCsvFileType())) {
    AnnounceAbout(text::kNotACsvFile, file);
  } else if (!ReadCsvFile(file, &lines)) {
    AnnounceAbout(text::kNoAccessForImport, file);
  } else if (HasOtherSeparators(lines)) {
    AnnounceMessageByID(text::kNeedsCommas);
  } else if (const auto count = ImportStudentData(Database(), lines)) {
    Load();
    AnnounceMessage(Describe(*count));
  } else {
    AnnounceMessageByID(text::kNotStudentData);
  }
}
