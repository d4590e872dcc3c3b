#include "importer/main_screen.h"

#include "app/shell/status_window.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/platform/dialogs/file_dialogs.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/menus/commands.h"
#include "host/base/text.h"
#include "importer/import_engine.h"
#include "importer/importer_app.h"
#include "importer/texts.h"

namespace importer {
namespace {

enum ButtonId : uint16_t { kBrowse, kImport, kExit };

SString ToText(int32_t number) { return std::to_string(number).c_str(); }

SString Describe(const SImportEngine& engine, bool withTeachers) {
  const auto& [classesAdded, classes] = engine.GetClasses();
  const auto& [studentsAdded, students] = engine.GetStudents();
  SString text;
  if (!withTeachers) {
    return text.FormatArgs(text::kImportedClassesAndStudents, ToText(classesAdded), ToText(classes),
                           ToText(studentsAdded), ToText(students));
  }
  const auto& [teachersAdded, teachers] = engine.GetTeachers();
  text.FormatArgs(text::kImportedTeachersAndClasses, ToText(teachersAdded), ToText(teachers),
                  ToText(classesAdded), ToText(classes));
  return text +
         SString().FormatArgs(text::kAndImportedStudents, ToText(studentsAdded), ToText(students));
}

}  // namespace

SMainScreen::SMainScreen(SScreenContainer* host) : SSobScreen(host, "MAIN", nullptr, true) {}

void SMainScreen::Started() {
  const bool withTeachers = STPWApp::Get().GetStore().GetSettings().HasTeachers();
  AddText(title_, {0, 20, 640, 45}, text::kImporterName, titleFont_);
  AddText(explanation_, {30, 55, 610, 200},
          withTeachers ? text::kImportWithTeachersExplained : text::kImportExplained, font_);
  group_.Create("", HAlign::kLeft, {30, 205, 610, 330}, font_);
  group_.SetContainer(GetContainer());
  AddText(prompt_, {40, 215, 600, 235}, text::kLocateDataFiles, font_);

  offered_ = FindOldDataPath(withTeachers);
  path_.Create(host::FromUtf8(offered_.view()), HAlign::kLeft, {40, 245, 600, 270}, font_);
  path_.SetLabel(text::kPathLabel);
  path_.SetLabelFont(font_);
  path_.SetLabelColor(kWhite);
  path_.SetContainer(GetContainer());
  browse_.AddTo(*this, kBrowse, text::kBrowseButton, {220, 285, 310, 310}, font_);
  import_.AddTo(*this, kImport, text::kStartImportButton, {330, 285, 420, 310}, font_);
  exit_.AddTo(*this, kExit, text::kLeaveImporterButton, {538, 405, 628, 430}, font_);
  SetFocusObject(&path_);
}

void SMainScreen::AddText(STextSob& text, const SRect& rect, const SString& words, uint16_t font) {
  text.SetupStyled(rect, words, font, kWhite, HAlign::kCenter);
  text.SetContainer(GetContainer());
}

bool SMainScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  if (id == kBrowse) BrowseForPath();
  if (id == kImport) ImportData();
  if (id == kExit) TheApp()->RouteCommand(kCmdExit);
  return false;
}

SString SMainScreen::GetPath() {
  SString text = path_.GetTextCopy();
  if (text.view() == host::FromUtf8(offered_.view())) return offered_;
  text.Trim();
  return host::ToUtf8(text.view());
}

void SMainScreen::BrowseForPath() {
  SFileSpec folder(GetPath());
  SString title;
  title.FormatArgs(text::kChooseDataPath, text::kImporterName);
  if (!AskFolder(folder, title)) return;
  offered_ = folder.GetPath();
  path_.SetTextRaw(host::FromUtf8(offered_.view()));
}

void SMainScreen::ImportData() {
  const SString path = GetPath();
  STPWApp& app = STPWApp::Get();
  const bool withTeachers = app.GetStore().GetSettings().HasTeachers();
  SOldDataReader reader(withTeachers);
  reader.SetBasePath(path);
  const STextId problem = path.IsEmpty()                ? text::kChooseFolderFirst
                          : !SFileSpec(path).IsFolder() ? text::kNoSuchFolder
                          : !reader.HasData()           ? text::kNoDataInFolder
                                                        : STextId();
  if (problem) {
    MessageBoxOKByID(problem);
    return;
  }
  if (!app.GetDatabase().OpenDatabase()) return;
  SImportEngine engine(app.GetDatabase(), reader);
  {
    SStatusWindow status(text::kBeginningImport, engine.CountClasses());
    engine.Run(&status);
  }
  const SString summary = Describe(engine, withTeachers) + engine.GetLeftOut().Describe();
  MessageBoxOK(engine.IsStopped() ? summary + DescribeStoppedImport(app.GetStore()) : summary);
}

}  // namespace importer
