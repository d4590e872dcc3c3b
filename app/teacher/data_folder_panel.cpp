#include "app/teacher/data_folder_panel.h"

#include "app/shell/tpw_app.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"
#include "framework/platform/dialogs/file_dialogs.h"
#include "host/base/folders.h"
#include "host/base/text.h"
#include "maker/application/password_dialog.h"

namespace {

enum ControlId : uint16_t { kChange, kStandard };

// Where the data lie while the settings name no folder. It is below a hidden one, which no dialog
// shows.
SFileSpec GetStandardFolder() {
  const SString* install = STPWApp::Get().GetFolder("INSTALL");
  return SFileSpec(install ? *install : SString(host::DataFolder()));
}

bool CanCreateFilesIn(const SFileSpec& folder) {
  SFileSpec probe = folder;
  return probe.SetChild("tapwise.tmp") && (probe.Exists() || probe.CreateFolder()) &&
         probe.Delete();
}

// Whoever chose the folder of the classes, or one in it, means the one that it is in.
void LeaveClassesFolder(SFileSpec& folder) {
  const SString classes = STPWApp::Get().GetStore().GetClassesFolderName();
  for (SFileSpec outer = folder; outer.IsValid(); outer.SetToParent()) {
    if (outer.GetName().CompareNoCase(classes) != 0) continue;
    folder = outer;
    folder.SetToParent();
  }
}

// The teacher's functions stay closed for everybody else: a folder without a password, such as a
// new one, gets the present one, and one that has another password has to be opened with that.
bool UnlockFolder(const SPasswordStore& before) {
  SPasswordStore password = SPasswordStore::ForTeacher(STPWApp::Get().GetStore());
  const SPasswordState state = password.GetState();
  if (state == SPasswordState::kNotSet && before.GetState() == SPasswordState::kSet) {
    SString present;
    return before.Load(&present) && password.Save(present);
  }
  if (state == SPasswordState::kNoStore) return password.CopyText(before.ReadText());
  return state == SPasswordState::kNotSet || password.ReadText() == before.ReadText() ||
         SOrbPasswordDialog(SOrbPasswordDialog::kOtherDatabase, password).AskUser();
}

// False, and everything is as before, when that folder isn't to be had.
bool UseFolder(const SFileSpec& folder) {
  STPWApp& app = STPWApp::Get();
  SUserStore& store = app.GetStore();
  const SString oldFolder = store.GetDataFolder();
  const SPasswordStore oldPassword = SPasswordStore::ForTeacher(store);
  app.SetDataFolder(folder.GetPath());
  if (store.GetDataFolder() == oldFolder) return false;

  if (UnlockFolder(oldPassword) && app.OnDataFolderChanged()) return true;
  app.SetDataFolder(oldFolder);
  app.OnDataFolderChanged();
  return false;
}

}  // namespace

SString SDataFolderPanel::GetTitle() const { return text::kDataFolderButton; }

void SDataFolderPanel::Layout() {
  const uint16_t font = Dialog().GetFont();
  intro_.SetupStyled({60, 110, 580, 132}, text::kDataFolderIs, font, box_look::kText);
  path_.SetupStyled({60, 140, 580, 200}, "", Dialog().GetCaptionFont(), box_look::kText);
  change_.Create(text::kChangeFolderButton, {60, 210, 220, 236}, font);
  standard_.Create(text::kStandardFolderButton, {230, 210, 410, 236}, font);
  note_.SetupStyled({60, 256, 580, 300}, text::kNothingIsCopied, font, box_look::kText);
  for (STextSob* text : {&intro_, &path_, &note_}) AddObject(*text);
  AddControl(change_, kChange);
  AddControl(standard_, kStandard);
}

void SDataFolderPanel::Show() {
  ShowPath();
  SGenericTOPanel::Show();
  change_.MakeDefault();
}

void SDataFolderPanel::ShowPath() {
  const SString& path = STPWApp::Get().GetStore().GetDataFolder();
  path_.SetText(host::FromUtf8(path.view()));
  standard_.SetEnabled(SFileSpec(path) != GetStandardFolder());
}

bool SDataFolderPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  SFileSpec folder(STPWApp::Get().GetStore().GetDataFolder());
  if (id == kStandard) {
    ChangeTo(GetStandardFolder());
  } else if (AskFolder(folder, SString(text::kChooseDataFolder).c_str())) {
    ChangeTo(folder);
  }
  return true;
}

void SDataFolderPanel::ChangeTo(SFileSpec folder) {
  STPWApp& app = STPWApp::Get();
  LeaveClassesFolder(folder);
  if (!CanCreateFilesIn(folder)) {
    MessageBoxOK(
        SString().FormatArgs(text::kFolderUnusable, host::FromUtf8(folder.GetPath().view())));
    return;
  }
  if (!UseFolder(folder)) return;
  const SString& path = app.GetStore().GetDataFolder();
  if (!app.GetPrefs().SetValue("paths", "DataPath", path))
    MessageBoxOKByID(text::kFolderNotRemembered);
  app.ReloadOptionsInForce();
  Dialog().GetSelection() = {};
  ShowPath();
}
