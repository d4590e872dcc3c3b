// The application: the main window, the main event loop, and what a program has once.
//
//   return RunApplication(std::make_unique<SMyApp>(), commandLine);
//
// A product derives from it and fills in the steps of the start, in the order in which they stand
// here. Screens, sounds and controls reach the product only through these operations.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"
#include "framework/foundation/pref_file.h"
#include "framework/foundation/string.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/events/event_loop.h"
#include "framework/platform/menus/menu_bar.h"
#include "framework/platform/menus/shortcut_list.h"
#include "framework/platform/requirements.h"
#include "framework/platform/windows/cursor_manager.h"
#include "framework/platform/windows/window.h"

class ICtrlFactory;
class SFadePalette;
class SPalette;
class SScreen;
class SScreenContainer;
class SScreenWindow;

// Codes of SAppMsg.
enum AppMsg : uint32_t {
  kAppRun = FourCode("_run"),         // the loop runs, work may begin
  kAppOpenFiles = FourCode("_ofl"),   // documents wait
  kAppNoFile = FourCode("_nlf"),      // the program was started without one
  kAppUpdateMenu = FourCode("_mui"),  // the states of its items
};

// What a program says of itself. Without a name or a file the framework's own are taken.
struct SProgramTexts {
  STextId name;
  STextId version;
  STextId preferenceFile;
};

class SApplication : public SWindow, public SEventLoop {
 public:
  // Whether the main window has its menu bar.
  enum MenuMode { kNoMenu = 0, kHiddenMenu = 1, kMenuBar = 2 };

  SApplication();
  ~SApplication() override;

  // --- The start, in this order. False ends the program quietly.
  virtual SProgramTexts GetProgramTexts() const { return {}; }
  virtual void InitSettings() {}  // `SetWindowMode` and the like
  virtual void AddSystemRequirements(SRequirementList&) {}
  virtual void BuildMenuBar() {}
  virtual bool InitFolders();
  // Fonts that come with the program. The records outlive the application.
  virtual std::span<const SFontRecord> GetFontRecords() { return {}; }
  virtual void CreateCtrlFactory();
  virtual bool Init();
  virtual void OnRun() {}  // the event loop runs

  // --- What the framework asks of the product
  virtual std::unique_ptr<SScreen> CreateScreen(SScreenContainer& host, const SString& name);
  virtual SString GetLoginScreenName() { return SString(); }
  virtual void ReloadLoginLists() {}
  virtual bool HasStudentName() { return false; }
  // The game that waits to replace the present one does so now.
  virtual void InstallPendingGame() {}
  // Makes the named palette the application's; empty: the default one.
  virtual void SetPaletteName(const SString& name);
  virtual void ShowButtonCursor(bool /*show*/) {}
  virtual void OpenFiles() {}  // documents wait: `TakeFileToOpen`
  virtual bool CanQuit(bool /*forced*/) { return true; }
  virtual void ShowAbout();
  // The keyboard has come from another program, or gone to one. Overrides call this one.
  virtual void OnAppActivate(bool active);
  virtual void HandleAppMsg(uint32_t code);
  virtual bool IsMenuBarHidden() { return true; }
  virtual bool IsSoundOn() { return true; }
  // The computer's session ends: save without asking. Afterwards the loop ends.
  virtual void OnSessionEnd() {}

  // --- Running
  void Run();
  bool Quit(bool ask);
  void StopAsFailed();  // ends the event loop; `RunApplication` then answers 1
  bool IsAppActive() const { return appActive_; }

  // --- Names and settings
  const SString& GetName() const { return name_; }
  const SString& GetVersion() const { return version_; }  // empty when the program names none
  const SFileSpec& GetProgramPath() const { return programFile_; }
  SPrefFileChain& GetPrefs() { return prefs_; }
  void SetWindowMode(bool fullScreen, int menuMode);
  bool IsFullScreen() const { return fullScreen_; }
  int GetMenuMode() const { return menuMode_; }

  // --- Folders by key, such as "EXE". Keys ignore case; paths end in a separator.
  void SetFolder(const char* key, const SString& path);  // the path may begin with {KEY}
  const SString* GetFolder(const char* key) const;       // null when there is none
  bool HasFolder(const char* key) const { return GetFolder(key) != nullptr; }
  SString ExpandFolderRefs(const SString& path) const;

  // --- Documents that wait to be opened
  void OpenCommandLine(const SString& text);
  void AddFileToOpen(const SFileSpec& file);
  int GetFileToOpenCount() const { return static_cast<int>(filesToOpen_.size()); }
  bool TakeFileToOpen(SFileSpec& file);

  // --- Commands and shortcuts
  bool RouteCommand(uint16_t command);
  bool UpdateCommandItem(uint16_t command);  // answers whether it is enabled
  void AddShortcut(uint16_t modifiers, uint8_t key, uint16_t command);
  void RemoveShortcut(uint16_t modifiers, uint8_t key);
  uint16_t LookupShortcut(uint16_t modifiers, uint8_t key) const;
  uint16_t FindShortcut(uint16_t modifiers, uint8_t key);  // 0 also when it is disabled now
  SMenuBar* GetMenuBar() { return menuBar_.get(); }

  // --- Palette and pointer
  SFadePalette& GetPalette() { return *palette_; }
  void SetPalette(const SPalette& palette);
  void SetCursorLevel(SCursor* cursor);  // the application's own; null for none
  void SetBusyCursor(SCursor* cursor) { cursors_.SetBusyCursor(cursor, 0); }
  void BeginBusyCursor() { cursors_.BeginBusy(0); }
  void EndBusyCursor() { cursors_.EndBusy(0); }
  void ClearBusyCursor() { cursors_.ClearBusy(0); }

  ICtrlFactory* GetCtrlFactory() { return ctrlFactory_.get(); }
  void SetCtrlFactory(std::unique_ptr<ICtrlFactory> factory);

  // The window of the program's pages; the product makes and owns it.
  SScreenWindow* GetMainScreen() const { return mainScreen_; }
  void SetMainScreen(SScreenWindow* window);

  // --- As a window
  void Select() override;
  bool DoCommand(uint16_t command) override;
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  void DrawBackground(SDrawObj& port, const SRect& rect) override;

 protected:
  virtual void ReleaseAll();
  SRect GetMainArea() const override;

 private:
  friend int RunApplication(std::unique_ptr<SApplication>, const SString&);
  friend bool StartApplication(std::unique_ptr<SApplication>, const SString&);

  bool Start(const SString& commandLine);
  void InitNameAndPreferences();
  bool CreateMainWindow(const SString& commandLine);
  template <class Offer>
  bool OfferCommand(Offer offer);

  SString name_;
  SString version_;
  SFileSpec programFile_;
  SPrefFileChain prefs_;
  std::map<std::string, SString> folders_;  // by upper-case key
  std::vector<SFileSpec> filesToOpen_;
  SShortcutList shortcuts_;
  SRequirementList requirements_;
  SFontList fontList_;
  std::unique_ptr<SFadePalette> palette_;
  SCursorManager cursors_;
  std::unique_ptr<SMenuBar> menuBar_;
  std::unique_ptr<ICtrlFactory> ctrlFactory_;
  SWeakRef<SScreenWindow> mainScreen_;
  int menuMode_ = kMenuBar;
  bool fullScreen_ = false;
  bool running_ = false;
  bool appActive_ = true;
  bool runSeen_ = false;
  bool openFilesPending_ = false;
  bool updateMenuPending_ = false;
  bool released_ = false;
  bool handedOver_ = false;  // its command line, to the instance that runs already
  bool failed_ = false;
};

// Null before the start and after the end.
SApplication* TheApp();

// The whole life of a program. Answers its exit status: 1 when it could not start or had to give
// up. Leaving the work to an instance that runs already is no failure.
int RunApplication(std::unique_ptr<SApplication> application, const SString& commandLine);

// The steps before and after `Run`. False when the application can't or shouldn't run; it is gone
// then.
bool StartApplication(std::unique_ptr<SApplication> application, const SString& commandLine);
void DestroyApplication();

// Set by whoever lets the user choose to leave during the start.
inline bool gQuitRequested = false;

// Called once as the application releases what it holds, for tables that live as long as it does.
void AddExitProc(void (*release)());
