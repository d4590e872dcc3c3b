#include "app/reports/panels/import_export_panel.h"

#include "app/shell/newcomer.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "framework/controls/boxes/help_dialog.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/screens/screen_dialog.h"
#include "framework/platform/dialogs/file_dialogs.h"
#include "host/base/text.h"

namespace {

constexpr int kTitleText = 20615;
constexpr int kClassesText = 19114, kStudentsText = 19108;
constexpr int kExportText = 19103, kImportText = 21500, kHelpText = 19165;
constexpr int kFileNameText = 21501, kNothingSelectedText = 21502;
constexpr int kFullText = 21511, kNoCsvFileText = 21512, kNoAccessText = 21513,
              kForeignText = 21514, kImportedText = 21515, kNotReadText = 21516;
constexpr int kHelpPage = 13;

enum ControlId : uint16_t { kImport, kExport, kHelp, kClassList, kStudentList };

// Texts about one or several of something.
struct CountTexts {
  int askOne, ask;
  int doneOne, done;
};
constexpr CountTexts kOfStudents = {21503, 21504, 21505, 21506};
constexpr CountTexts kOfClasses = {21507, 21508, 21509, 21510};

SString FormatCount(size_t count, int one, int several) {
  return count == 1 ? SString::FromTable(one)
                    : SString().FormatArgs(SString::FromTable(several), std::to_string(count));
}

bool Confirm(size_t count, const CountTexts& texts) {
  return MessageBoxText(FormatCount(count, texts.askOne, texts.ask), MsgBtnsOKCancelDefOK,
                        kQuestionIcon) == kMsgOk;
}

SProgressDatabase& Database() { return STPWApp::Get().GetDatabase(); }

void SaveStudents(const std::vector<SClassMembers>& members, size_t count,
                  const CountTexts& texts) {
  SFileSpec file;
  if (!AskSaveCsvFile(file, SString::FromTable(kFileNameText))) return;
  const auto lines = ExportStudentData(Database(), members);
  if (!lines) {
    AnnounceMessageByID(kNotReadText);
  } else if (SaveCsvFile(file, *lines)) {
    AnnounceMessage(FormatCount(count, texts.doneOne, texts.done));
  }
}

SString Describe(const SImportCount& count) {
  SString text;
  text.FormatArgs(SString::FromTable(kImportedText), std::to_string(count.imported),
                  std::to_string(count.total));
  return count.isStopped ? text + DescribeStoppedImport(Database().GetStore()) : text;
}

void AnnounceAbout(int text, const SFileSpec& file) {
  const SString path = host::FromUtf8(file.GetPath().view());
  AnnounceMessage(SString().FormatArgs(SString::FromTable(text), path));
}

}  // namespace

SString SImportExportStudentDataPanel::GetTitle() const { return SString::FromTable(kTitleText); }

void SImportExportStudentDataPanel::Layout() {
  const SRect area = Dialog().GetPanelArea();
  const int32_t middle = (area.left + area.right) / 2;
  LayoutColumn(classes_, kClassList, kClassesText, {20, area.top, middle - 10, area.bottom - 10});
  LayoutColumn(students_, kStudentList, kStudentsText,
               {middle + 10, area.top, 620, area.bottom - 10});
  AddButtons({{help_, kHelp, kHelpText},
              {import_, kImport, kImportText},
              {export_, kExport, kExportText}});
}

void SImportExportStudentDataPanel::LayoutColumn(Column& column, uint16_t id, int caption,
                                                 const SRect& box) {
  constexpr int32_t kBarWidth = 16;
  const SRect list(box.left + 20, box.top + 30, box.right - 20 - kBarWidth, box.bottom - 20);
  column.box.Create(SString::FromTable(caption), 0, box, Dialog().GetCaptionFont());
  column.list.SetBoundsAndFont(list, Dialog().GetFont());
  column.list.SetMultiSelect(true);
  JoinScrollBar(column.list, column.bar);
  AddObject(column.box);
  AddObject(column.bar);
  AddControl(column.list, id);
}

void SImportExportStudentDataPanel::Show() {
  SReportPanel::Show();
  classes_.list.SetFocus(true, false);
}

void SImportExportStudentDataPanel::Load() {
  FillRosterList(classes_.list, classes_.names, nullptr);
  FillStudents();
}

// Those of the one class that is selected.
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
    if (code == kNotifyDoubleClick) students_.list.SetFocus(true, false);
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
      SScreenDialog("HELPDLG").DoModal();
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
    MessageBoxOKByID(kNothingSelectedText);
  } else if (Confirm(classes.size(), kOfClasses)) {
    ExportClasses(classes);
  }
}

void SImportExportStudentDataPanel::ExportClasses(const SLoginList& classes) {
  std::vector<SClassMembers> members;
  for (const SLoginNameObj& classLogin : classes) {
    SClassMembers& added = members.emplace_back(SClassMembers{classLogin, {}});
    // The user knows already why.
    if (!Database().GetStore().ReadStudentList(&added.students, classLogin)) return;
  }
  SaveStudents(members, classes.size(), kOfClasses);
}

// --- Import

void SImportExportStudentDataPanel::Import() {
  const int limit = Database().GetStore().GetSettings().maxStudents;
  if (limit >= 0 && std::ssize(students_.names) >= limit) {
    AnnounceMessage(SString().Format(kFullText, limit));
    return;
  }
  SFileTypeList types;
  types.AddUnique(GetCsvFileType());
  SFileSpec file;
  if (!AskOpenFile(file, types, nullptr)) return;
  std::vector<SCsvLine> lines;
  if (!file.HasFileType(GetCsvFileType())) {
    AnnounceAbout(kNoCsvFileText, file);
  } else if (!ReadCsvFile(file, &lines)) {
    AnnounceAbout(kNoAccessText, file);
  } else if (const auto count = ImportStudentData(Database(), lines)) {
    Load();
    AnnounceMessage(Describe(*count));
  } else {
    AnnounceMessageByID(kForeignText);
  }
}
