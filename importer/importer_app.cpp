#include "importer/importer_app.h"

#include "app/shell/database_boxes.h"
#include "app/shell/product_texts.h"
#include "app/shell/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/dialogs/about_dialog.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu_bar.h"
#include "host/base/folders.h"
#include "importer/main_screen.h"
#include "importer/texts.h"
#include "maker/application/texts.h"
#include "maker/people/data_sources.h"

namespace importer {

STPWApp& STPWApp::Get() { return static_cast<STPWApp&>(SOrbApp::Get()); }

STPWApp::STPWApp() = default;
STPWApp::~STPWApp() = default;

SProgramTexts STPWApp::GetProgramTexts() const {
  return {text::kImporterName, text::kVersion, text::kImporterPreferenceFile};
}

void STPWApp::InitSettings() {
  SetWindowMode(false, kMenuBar);
  settings_.texts = kProductTexts;
  settings_.store = SStoreSettings::ForEdition(3);
  settings_.menuNew = settings_.menuOpen = settings_.menuDeleteRename = false;
  settings_.menuSave = settings_.menuSaveAs = false;
  settings_.menuPageSetup = settings_.menuPrint = settings_.menuOtherStudent = false;
  settings_.menuSoundLevel = SMakerSettings::Place::kNowhere;
  settings_.menuChangeLevel = settings_.menuTopTen = false;
}

void STPWApp::BuildMenuBar() {
  SOrbApp::BuildMenuBar();
  if (SMenuItem* exit = GetMenuBar()->FindItem(kCmdExit)) exit->SetText(text::kExitButton);
  AddShortcut(kModAlt | kModShift, kKeyF4, kCmdExit);
  // For the path; there is no Edit menu to bring them along.
  AddShortcut(kModCtrl, CharToKeyCode('x'), kCmdCut);
  AddShortcut(kModCtrl, CharToKeyCode('c'), kCmdCopy);
  AddShortcut(kModCtrl, CharToKeyCode('v'), kCmdPaste);
  AddShortcut(kModCtrl, CharToKeyCode('a'), kCmdSelectAll);
}

// The people go where the main program keeps them, also when these settings can't be written.
void STPWApp::FollowMainProgram() {
  SFileSpec settings;
  settings.SetSpecialFolder(SFileSpec::kSettingsFolder);
  SString path;
  if (settings.SetChild(SString(text::kMainProgramPreferenceFile))) {
    path = FindForgottenFolder(settings, SString(kProductTexts.sourceId)).value_or(path);
    SPrefFile(settings).GetValue("PATHS", "DataPath", &path);
  }
  if (path.IsEmpty()) path = GetPrefs().GetValueOr("paths", "INSTALL", host::DataFolder().c_str());
  SetFolder("Data", path);
  GetPrefs().SetValue("PATHS", "DataPath", path);
}

bool STPWApp::InitFolders() {
  FollowMainProgram();
  if (!SOrbApp::InitFolders()) return false;
  databaseBoxes_ = std::make_unique<SDatabaseBoxes>();
  database_ = std::make_unique<SProgressDatabase>(GetStore(), *databaseBoxes_);
  return true;
}

std::span<const SFontRecord> STPWApp::GetFontRecords() { return GetProductFonts(); }

void STPWApp::RegisterScreens() { SDatFileManager::RegisterPool("MAIN", "Import"); }

std::unique_ptr<SScreen> STPWApp::CreateScreen(SScreenContainer& host, const SString& name) {
  return name == "MAIN" ? std::make_unique<SMainScreen>(&host) : nullptr;
}

bool STPWApp::Init() {
  if (!SOrbApp::Init()) return false;
  look_.emplace(*this);
  return true;
}

void STPWApp::OnRun() {
  SOrbApp::OnRun();
  TellWhatWaits();
  if (!database_->OpenDatabase()) StopAsFailed();
}

void STPWApp::ReleaseAll() {
  look_.reset();
  SOrbApp::ReleaseAll();
  database_.reset();
}

void STPWApp::ShowAbout() {
  SAboutDialog(SString(text::kImporterName) + "\n\n" + SString(text::kImporterMotto), GetName())
      .DoModal();
}

bool STPWApp::ConfirmQuit() {
  return MessageBoxByID(text::kAskLeaveImporter,
                        MsgBtnDontLeave + SMsgDefaultBtn(MsgBtnLeaveProgram),
                        kQuestionIcon) == kMsgExit;
}

// There are no options here that a teacher could set.
bool STPWApp::DoCommand(uint16_t command) {
  return command == kCmdTeacherOptions || SOrbApp::DoCommand(command);
}

}  // namespace importer
