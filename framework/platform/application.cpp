#include "framework/platform/application.h"

#include "framework/controls/behaviour/ctrl_factory.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/foundation/texts.h"
#include "framework/media/screens/screen_window.h"
#include "framework/platform/dialogs/about_dialog.h"
#include "framework/platform/drawing/fade_palette.h"
#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/events/function_list.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu_view.h"
#include "framework/platform/native/native_ctrl_factory.h"
#include "framework/platform/windows/cursor.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/files.h"
#include "host/base/folders.h"
#include "host/base/text.h"
#include "host/desktop/desktop.h"

namespace {

// Whatever the members of the application still do as they go finds it in place.
SWeakRef<SApplication> theApp;

// Never destroyed: a process that is cut short must not take its application down at the exit.
std::unique_ptr<SApplication>& OwnerOfApp() {
  static auto& owner = *new std::unique_ptr<SApplication>;
  return owner;
}

std::string FolderKey(const char* key) { return host::ToUpper(key ? key : ""); }

uint16_t KeyWord(uint16_t modifiers, uint8_t key) {
  return static_cast<uint16_t>((modifiers & 0xFF00) | key);
}

// The document that a command line names, with its whole path: who opens it may stand in another
// folder. What follows a path in quotes doesn't belong to it.
SString GetDocumentPath(const SString& commandLine) {
  SString path = commandLine;
  if (path.IsEmpty()) return path;
  if (path[0] == '"') {
    path.Delete(0);
    const int end = path.Find('"');
    if (end >= 0) path = path.Left(end);
  }
  path = host::NativePath(path.view());
  const bool isWhole = path.IsEmpty() || path[0] == host::kSeparator;
  return isWhole ? path : SString(host::GetCurrentFolder()) + path;
}

// The window of a program that doesn't fill the display comes back where it stood.
void GiveFrame(SPrefFileChain& prefs) {
  SPlacement last;
  last.Parse(prefs.GetValueOr("window", "main", ""));
  host::Desktop::Current().UseFrame({ToHost(last.rect), last.showState == SWindow::kMaximized});
}

void RememberFrame(SPrefFileChain& prefs) {
  const auto place = host::Desktop::Current().FramePlace();
  if (!place) return;
  const int state = place->isMaximised ? SWindow::kMaximized : SWindow::kNormal;
  prefs.SetValue("window", "main", SPlacement{state, FromHost(place->rect)}.Format());
}

}  // namespace

SApplication* TheApp() { return theApp; }

void AddExitProc(void (*release)()) { ReleaseFunctions().Add(release); }

SApplication::SApplication() : palette_(std::make_unique<SFadePalette>()) {}

SApplication::~SApplication() { SetAppPalette(nullptr); }

// --- Start and end

int RunApplication(std::unique_ptr<SApplication> application, const SString& commandLine) {
  theApp = application.get();
  OwnerOfApp() = std::move(application);
  const bool started = theApp->Start(commandLine);
  if (started) theApp->Run();
  const bool failed = started ? theApp->failed_ : !theApp->handedOver_;
  DestroyApplication();
  return failed ? 1 : 0;
}

bool StartApplication(std::unique_ptr<SApplication> application, const SString& commandLine) {
  if (!application) return false;
  theApp = application.get();
  OwnerOfApp() = std::move(application);
  if (theApp->Start(commandLine)) return true;
  DestroyApplication();
  return false;
}

void DestroyApplication() {
  if (!theApp) return;
  theApp->Quit(false);
  OwnerOfApp().reset();
}

bool SApplication::Start(const SString& commandLine) {
  InitNameAndPreferences();
  InitSettings();
  if (!fullScreen_) GiveFrame(prefs_);
  running_ = true;
  if (gQuitRequested) return false;
  AddSystemRequirements(requirements_);
  if (!requirements_.Check()) return false;
  SetAppPalette(palette_.get());
  palette_->LoadPal("Default");
  if (!CreateMainWindow(commandLine)) return false;
  if (!InitFolders() || !running_) return false;
  fontList_.AddEntries(GetFontRecords());
  if (fullScreen_ && menuMode_ == kHiddenMenu) menuBar_->Hide();
  CreateCtrlFactory();
  if (!Init() || !running_ || gQuitRequested) return false;
  if (menuMode_ != kNoMenu) menuBar_->Attach();
  return true;
}

void SApplication::InitNameAndPreferences() {
  const SProgramTexts texts = GetProgramTexts();
  name_ = texts.name;
  if (name_.IsEmpty()) name_ = "OrbX Application";
  version_ = texts.version;
  programFile_ = SFileSpec(host::ProgramFile());
  SString fileName = texts.preferenceFile;
  if (fileName.IsEmpty()) fileName = "OrbApp.ini";
  SFileSpec file;
  file.SetSpecialFolder(SFileSpec::kSettingsFolder);
  file.SetChild(fileName);
  if (!file.Exists()) file.Create(SFileType(SString(text::kPreferenceFileType)));
  prefs_.SetFileSpec(file);

  // For developers: when this file lies beside the program, it takes all changes.
  SFileSpec debugFile(host::ProgramFolder());
  if (debugFile.SetChild("DbgPrefs.ini") && debugFile.Exists()) {
    debugFile.ClearReadOnly();
    prefs_.SetFileSpec(debugFile);
  }
}

bool SApplication::CreateMainWindow(const SString& commandLine) {
  menuBar_ = std::make_unique<SMenuBar>();
  if (menuMode_ != kNoMenu) {
    menuBar_->FindSubmenu(kCmdHelpMenu);
    BuildMenuBar();
  }
  host::Desktop& desktop = host::Desktop::Current();
  const SString document = GetDocumentPath(commandLine);
  handedOver_ = !desktop.BecomeOnlyInstance(name_.c_str(), document.c_str());
  if (handedOver_) return false;
  SString maximized;
  if (prefs_.GetValue("window", "maximized", &maximized) && maximized == "1") SetMaximizedMode();
  if (!desktop.OpenWindow(name_.c_str())) return false;
  SResourceCursor icon;
  if (icon.LoadByName("PROGRAM")) desktop.SetIcon(*icon.GetPicture());
  Open(name_, kFrameFill, 0, 0, kCentred);
  AddShortcut(kModCtrl, kKeyF4, kCmdClose);
  OpenCommandLine(document);
  if (filesToOpen_.empty()) PostMsg(std::make_unique<SCodeMsg>(this, kAppNoFile, 0));
  return IsOpen();
}

SRect SApplication::GetMainArea() const {
  const int top = menuMode_ == kMenuBar ? SMenuView::kHeight : 0;
  return {0, top, host::kScreenWidth, host::kScreenHeight};
}

bool SApplication::InitFolders() {
  if (!HasFolder("EXE")) SetFolder("EXE", host::ProgramFolder());
  SString override;
  if (prefs_.GetValue("paths", "dbgexe", &override)) SetFolder("EXE", override);
  if (!HasFolder("TEMP")) SetFolder("TEMP", host::TempFolder());
  return true;
}

bool SApplication::Init() {
  fontList_.AddFonts();
  return true;
}

void SApplication::CreateCtrlFactory() { SetCtrlFactory(std::make_unique<SNativeCtrlFactory>()); }

void SApplication::Run() {
  SEventLoop::Run(running_);
  ClearMsgQueue();
}

void SApplication::StopAsFailed() {
  failed_ = true;
  Stop();
}

bool SApplication::Quit(bool ask) {
  if (ask && !CanClose(true)) return false;
  Stop();
  running_ = false;
  ReleaseAll();
  Hide(false);
  return true;
}

void SApplication::ReleaseAll() {
  if (std::exchange(released_, true)) return;
  RememberFrame(prefs_);
  CloseAllWindows();
  mainScreen_ = nullptr;
  fontList_.RemoveAll();
  ReleaseDrawingResources();
  ReleaseFunctions().CallAll();
  if (menuBar_) menuBar_->Detach();
}

// --- What a product may replace

std::unique_ptr<SScreen> SApplication::CreateScreen(SScreenContainer&, const SString&) {
  return nullptr;
}

void SApplication::SetPaletteName(const SString& name) {
  SPalette palette;
  if (palette.LoadPal(name.IsEmpty() ? "Default" : name.c_str())) SetPalette(palette);
}

void SApplication::ShowAbout() {
  SAboutDialog("This is an application.\nIt runs.\n(sort-of)", name_).DoModal();
}

void SApplication::OnAppActivate(bool active) {
  appActive_ = active;
  cursors_.SetInactive(!active);
  UpdateActiveWindows();
}

void SApplication::HandleAppMsg(uint32_t code) {
  switch (code) {
    case kAppRun:
      OnRun();
      runSeen_ = true;
      if (openFilesPending_) PostMsg(std::make_unique<SAppMsg>(kAppOpenFiles));
      if (updateMenuPending_) PostMsg(std::make_unique<SAppMsg>(kAppUpdateMenu));
      break;
    case kAppOpenFiles:
      if (runSeen_) {
        OpenFiles();
      } else {
        openFilesPending_ = true;
      }
      break;
    case kAppUpdateMenu:
      if (runSeen_) {
        UpdateMenuState(menuBar_.get());
      } else {
        updateMenuPending_ = true;
      }
      break;
  }
}

// --- Settings and folders

void SApplication::SetWindowMode(bool fullScreen, int menuMode) {
  fullScreen_ = fullScreen;
  menuMode_ = menuMode;
}

void SApplication::SetFolder(const char* key, const SString& path) {
  SString folder = host::NativePath(ExpandFolderRefs(path).view());
  if (!key || !*key || folder.IsEmpty()) return;
  if (folder[folder.GetLength() - 1] != host::kSeparator) folder += host::kSeparator;
  folders_[FolderKey(key)] = folder;
}

const SString* SApplication::GetFolder(const char* key) const {
  auto found = folders_.find(FolderKey(key));
  return found == folders_.end() ? nullptr : &found->second;
}

SString SApplication::ExpandFolderRefs(const SString& path) const {
  const int end = path.Find('}');
  if (path.IsEmpty() || path[0] != '{' || end < 0) return path;
  const SString* folder = GetFolder(path.Mid(1, end - 1));
  if (!folder) return path;
  SString rest = host::NativePath(path.Mid(end + 1).view());
  if (!rest.IsEmpty() && rest[0] == host::kSeparator) rest.Delete(0);
  return *folder + rest;
}

// --- Documents

void SApplication::OpenCommandLine(const SString& text) {
  const SFileSpec file(GetDocumentPath(text));
  if (file.IsValid()) AddFileToOpen(file);
}

void SApplication::AddFileToOpen(const SFileSpec& file) {
  filesToOpen_.push_back(file);
  PostMsg(std::make_unique<SAppMsg>(kAppOpenFiles));
}

bool SApplication::TakeFileToOpen(SFileSpec& file) {
  if (filesToOpen_.empty()) return false;
  file = filesToOpen_.front();
  filesToOpen_.erase(filesToOpen_.begin());
  return true;
}

// --- Commands

// Offers something to the controls of the key window, then to the front window, then, unless that
// is a dialog, to the application. `offer` answers whether the receiver took it.
template <class Offer>
bool SApplication::OfferCommand(Offer offer) {
  SWindow* key = GetKeyWindow();
  SWindow* front = GetFrontWindow();
  if (key && key != front && offer(key->GetCtrlManager())) return true;
  if (front && offer(*front)) return true;
  if (front && front->GetKind() == WindowKind::kDialog) return false;
  return offer(*this);
}

bool SApplication::RouteCommand(uint16_t command) {
  return OfferCommand([command](auto& receiver) { return receiver.DoCommand(command); });
}

bool SApplication::UpdateCommandItem(uint16_t command) {
  SMenuItem* item = menuBar_->FindItem(command);
  if (!item) return false;
  const bool known = OfferCommand(
      [command, item](auto& receiver) { return receiver.UpdateMenuItem(command, *item); });
  if (!known) item->SetEnabled(false);
  return item->IsEnabled();
}

void SApplication::AddShortcut(uint16_t modifiers, uint8_t key, uint16_t command) {
  shortcuts_.Insert(KeyWord(modifiers, key), command);
}

void SApplication::RemoveShortcut(uint16_t modifiers, uint8_t key) {
  shortcuts_.Remove(KeyWord(modifiers, key));
}

uint16_t SApplication::LookupShortcut(uint16_t modifiers, uint8_t key) const {
  return shortcuts_.Lookup(KeyWord(modifiers & ~kModCapsLock, key));
}

uint16_t SApplication::FindShortcut(uint16_t modifiers, uint8_t key) {
  const uint16_t command = LookupShortcut(modifiers, key);
  if (command == 0 || !menuBar_->FindItem(command)) return command;
  return UpdateCommandItem(command) ? command : 0;
}

bool SApplication::DoCommand(uint16_t command) {
  switch (command) {
    case kCmdExit:
    case kCmdExitForced:
      Select();
      for (SWindow* window = GetFrontWindow(); window; window = GetNextWindow(window)) {
        if (!window->CanClose(true)) return true;
      }
      if (CanQuit(command == kCmdExitForced)) Stop();
      return true;
    case kCmdAbout:
      ShowAbout();
      return true;
    default:
      return DoWindowListCommand(command);
  }
}

bool SApplication::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  item.SetEnabled(command == kCmdExit || command == kCmdAbout || IsWindowListCommand(command));
  return true;
}

// --- Palette and pointer

void SApplication::SetPalette(const SPalette& palette) {
  static_cast<SPalette&>(*palette_) = palette;
  for (SWindow* window = GetFrontWindowAny(); window; window = GetNextWindow(window)) {
    window->InvalidateAll();
  }
  InvalidateAll();
  menuBar_->Redraw();
}

void SApplication::SetCursorLevel(SCursor* cursor) { cursors_.SetCursor(cursor, 3); }

void SApplication::SetCtrlFactory(std::unique_ptr<ICtrlFactory> factory) {
  ctrlFactory_ = std::move(factory);
  GetCtrlManager().SetFactory(ctrlFactory_.get());
}

void SApplication::SetMainScreen(SScreenWindow* window) { mainScreen_ = window; }

// --- As a window

void SApplication::Select() {
  if (!appActive_) host::Desktop::Current().BringForward();
}

void SApplication::DrawBackground(SDrawObj& port, const SRect& rect) {
  port.FillRect(rect, plain_look::kBar);
}
