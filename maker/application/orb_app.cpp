#include "maker/application/orb_app.h"

#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/sound/sound_card_requirement.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/folders.h"
#include "host/desktop/desktop.h"
#include "maker/application/store_boxes.h"
#include "maker/application/texts.h"
#include "maker/people/data_sources.h"
#include "maker/people/shared_file_lock.h"

namespace {

constexpr int kButtonCursorLevel = 2;

SString GetSourceId(const SMakerSettings& settings) {
  const SString id = settings.texts.sourceId;
  return settings.store.IsShared() ? id + SString(text::kNetworkIdSuffix) : id;
}

}  // namespace

SOrbApp& SOrbApp::Get() { return static_cast<SOrbApp&>(*TheApp()); }

SOrbApp::SOrbApp() : storeBoxes_(std::make_unique<SStoreBoxes>()) {}

SOrbApp::~SOrbApp() = default;

// --- The start

void SOrbApp::AddSystemRequirements(SRequirementList& requirements) {
  using Level = SRequirement::Level;
  requirements.Add(std::make_unique<SResolutionRequirement>(640, 480, Level::kRequired));
  requirements.Add(std::make_unique<SResourcesRequirement>(Level::kRequired));
  requirements.Add(std::make_unique<SSmallFontsRequirement>(Level::kRecommended));
}

bool SOrbApp::InitFolders() {
  if (!SApplication::InitFolders()) return false;
  SPrefFileChain& prefs = GetPrefs();
  // An empty path stands for the usual folder. With it the file isn't taken for a lost one again.
  if (const auto folder = FindForgottenFolder(prefs.GetFileSpec(), GetSourceId(settings_))) {
    prefs.SetValue("paths", "DataPath", *folder);
  }
  prefs.Open(SOpenMode::kRead);  // once for all the keys
  for (const SMediaFolder& folder : kMediaFolders) {
    SString path = prefs.GetValueOr("paths", folder.key, "");
    if (path.IsEmpty()) path = *GetFolder("EXE") + "res/" + folder.name;
    SetFolder(folder.key, path);
  }
  SetFolder("INSTALL", prefs.GetValueOr("paths", "INSTALL", host::DataFolder().c_str()));
  const SString* install = GetFolder("INSTALL");
  if (!HasFolder("Data")) {  // the program may know it already
    SetFolder("Data", prefs.GetValueOr("paths", "DataPath", install ? install->c_str() : ""));
  }
  prefs.Close();

  RegisterFileType(SOrbGameDob::GetFileTypeCode(), settings_.texts.gameFileType);
  store_ = std::make_unique<SUserStore>(settings_.store, storeBoxes_.get());
  SetDataFolder(GetFolder("Data") ? *GetFolder("Data") : SString(host::DataFolder()));
  if (settings_.dataSources) RegisterDataSources();
  return !store_->HasGivenUp();
}

void SOrbApp::SetDataFolder(const SString& path) {
  store_->SetDataFolder(path);
  SetFolder("Data", store_->GetDataFolder());
}

bool SOrbApp::OnDataFolderChanged() {
  if (settings_.dataSources) RegisterDataSources();
  return true;
}

void SOrbApp::RegisterDataSources() {
  const SFileSpec folder = store_->GetTeachersFolder();
  if (!folder.Exists()) return;
  SDataSource source;
  source.id = GetSourceId(settings_);
  source.description = settings_.texts.sourceDescription;
  source.path = folder.GetPath();
  if (settings_.store.IsShared()) {
    source.description += SString(text::kNetworkDescriptionSuffix);
  }
  for (const STextId type : {settings_.texts.sourceType, text::kMakerDataSourceType}) {
    source.type = type;
    RegisterDataSource(source);
  }
}

bool SOrbApp::Init() {
  if (!SApplication::Init()) return false;
  RegisterScreens();
  SDatFileManager::RegisterPool("SMSGBOX", "SMSGBOX");
  buttonCursor_.LoadByName("CRSR_BUTTON");

  content_ = std::make_unique<SScreenWindow>();
  SetMainScreen(content_.get());
  content_->Open();
  if (!content_->IsOpen()) return false;
  content_->GoToScreen(GetFirstScreenName(), settings_.screenFade);

  game_ = std::make_unique<SGameDob>();
  if (!ReloadOptionsInForce()) return false;
  gameFiles_.InitNewGame(*game_);
  return !store_->HasGivenUp();
}

// What the first page doesn't need comes when it is seen. The sound above all: a sound server that
// hangs holds everything up for half a minute.
void SOrbApp::OnRun() {
  PaintWindows();
  host::Desktop::Current().Present();
  SDatFileManager::ReadPoolIndex();
  using Level = SRequirement::Level;
  SRequirementList requirements;
  requirements.Add(std::make_unique<SSoundCardRequirement>(
      settings_.soundCardRequired ? Level::kRequired : Level::kRecommended));
  if (!requirements.Check()) StopAsFailed();
}

void SOrbApp::ReleaseAll() {
  if (content_) content_->Hide(false);
  content_.reset();
  SoundShutdown();
  buttonCursor_.Release();
  SApplication::ReleaseAll();
  SDatFileManager::FreeAll();
}

// --- What the framework asks

void SOrbApp::SetPaletteName(const SString& name) {
  const SString wanted = name.IsEmpty() ? SString("Default") : name;
  if (wanted.CompareNoCase(paletteName_) == 0) return;
  paletteName_ = wanted;
  SApplication::SetPaletteName(wanted);
}

void SOrbApp::ShowButtonCursor(bool show) {
  show ? buttonCursor_.Activate(kButtonCursorLevel) : buttonCursor_.Deactivate(kButtonCursorLevel);
}

bool SOrbApp::AreAccessibilityOptionsOffered() const {
  return settings_.accessibilityOptions && settings_.shortcutOption;
}
