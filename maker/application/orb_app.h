#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "data/objects/game_dob.h"
#include "data/objects/teacher_options_dob.h"
#include "framework/media/screens/screen_window.h"
#include "framework/platform/application.h"
#include "framework/platform/windows/cursor.h"
#include "maker/application/game_files.h"
#include "maker/application/hold_login_info.h"
#include "maker/application/maker_settings.h"
#include "maker/application/texts.h"
#include "maker/people/login_name.h"
#include "maker/people/store_host.h"
#include "maker/people/user_store.h"

class SStoreBoxes;

// Commands of the application's menus, besides those of the framework (commands.h).
enum OrbCommand : uint16_t {
  kCmdTopTenMenu = 10,
  kCmdFileMenu = 32000,
  kCmdOptionsMenu = 32002,
  kCmdNewGame = 60001,
  kCmdOpenGame = 60002,
  kCmdSaveGame = 60003,
  kCmdSaveGameAs = 60004,
  kCmdOtherStudent = 60005,  // lets someone else have a turn
  kCmdPageSetup = 60013,
  kCmdTeacherOptions = 60015,
  kCmdPrintSeparator = 60018,
  kCmdDeleteRename = 60019,
  kCmdChangeLevel = 60201,
  kCmdSoundLevel = 60202,
  kCmdTopTenStudent = 60220,
  kCmdTopTenClass = 60221,
  kCmdTopTenAll = 60223,
};

// The application of the maker's programs: who is logged on, with which game and which options.
//
//   log-on page -> the student's options -> his game -> the product's pages -> log-off -> ...
//
// A log-off saves the game and the options, and leaves the program as after its start. Whoever
// changes something that must not be lost calls `SaveProgress`.
//
// The product derives from it. Where it overrides an operation that does something here, it calls
// this one too.
class SOrbApp : public SApplication {
 public:
  SOrbApp();
  ~SOrbApp() override;
  static SOrbApp& Get();

  // --- For the product
  // `InitSettings` fills `settings_` and calls `SetWindowMode`. Then, before the first page:
  virtual void RegisterScreens() {}  // its media pools
  virtual SString GetFirstScreenName() = 0;
  virtual SString GetGameScreenName() = 0;  // where a student goes on with his game
  virtual bool ConfirmQuit() { return true; }
  // To be called after `SetDataFolder`, except at the start. False: the new folder can't be used.
  virtual bool OnDataFolderChanged();
  enum class TopTenScope { kStudent, kClass, kAllClasses };
  virtual void ShowTopTenList(TopTenScope) {}
  // The menus follow the options in force; called whenever those have changed.
  virtual void UpdateOptionsMenu();

  // --- What there is, from `InitFolders` on; a game from `Init` on
  const SMakerSettings& GetSettings() const { return settings_; }
  SUserStore& GetStore() { return *store_; }
  // Where the students' data lie from now on; the preferences stay as they are. Also takes the
  // classes folder in it.
  void SetDataFolder(const SString& path);
  // The options that hold now: for everybody, or for the student who is logged on.
  STeacherOptionsDob& GetOptions() { return options_; }
  SGameDob& GetGame() { return *game_; }
  SGameFiles& GetGameFiles() { return gameFiles_; }
  SHoldLoginInfo& GetLoginLists() { return loginLists_; }
  bool AreAccessibilityOptionsOffered() const;
  // The font of lists, fields and frames. It stays with the product, which acquired it.
  uint16_t GetInterfaceFont() const { return interfaceFont_; }
  void SetInterfaceFont(uint16_t fontId) { interfaceFont_ = fontId; }

  // --- Who is logged on. The log-on page fills it in.
  SLoginBlock& GetLogin() { return login_; }
  const SLoginBlock& GetLogin() const { return login_; }
  bool HasStudentName() override;
  // First and last name in the order that the teacher chose.
  SString FormatDisplayName(const SLoginNameObj& login) const;
  // Keeps other computers from using the folder of a student of the present class. Says so when
  // somebody has it already.
  bool TryLockStudentFolder(const SLoginNameObj& student);
  void UnlockStudentFolder();  // when he isn't logged on after all
  // While somebody is being logged on, the teacher's options stay closed.
  bool IsLoginBusy() const { return loginBusy_; }
  void SetLoginBusy(bool busy) { loginBusy_ = busy; }
  void ReloadLoginLists() override;

  // --- Options
  // Reads them anew: those of the student who is logged on, else those for everybody.
  bool ReloadOptionsInForce();

  // --- The game. The pending one takes the place of the present one as soon as the page changes.
  void SetPendingGame(std::unique_ptr<SGameDob> game) { pendingGame_ = std::move(game); }
  void InstallPendingGame() override;
  // The file of that kind which the student used last.
  void RememberLastFile(const SFileSpec& file, const SString& extension);
  // The kinds of files that a student can open and delete. The one he worked with last comes first.
  SFileTypeList GetOpenFileTypes() const;
  void SetDocumentType(uint32_t code) { documentType_ = code; }

  // --- Saving and leaving
  // Stores the student's options, and his game when games are saved automatically. To be called
  // after every result and every step forward: what was saved survives the power switch. Asks
  // nothing and says nothing; whoever logs off later is told when it still fails.
  bool SaveProgress();
  // False when the student wants to stay. `prompt` is the question about a game that isn't saved
  // automatically.
  bool LogOffUser(STextId prompt = text::kAskSaveGame);
  void AddLogOffProc(std::function<void()> proc) { logOffProcs_.push_back(std::move(proc)); }
  bool CanQuit(bool forced) override;
  void OnSessionEnd() override;

  // --- The start
  void AddSystemRequirements(SRequirementList& requirements) override;
  void BuildMenuBar() override;
  bool InitFolders() override;
  bool Init() override;

  // --- What the framework asks
  SString GetLoginScreenName() override { return "LOGIN"; }
  void SetPaletteName(const SString& name) override;
  void ShowButtonCursor(bool show) override;
  bool IsSoundOn() override { return options_.soundOn >= 1; }
  bool DoCommand(uint16_t command) override;
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  void DrawBackground(SDrawObj&, const SRect&) override {}  // the page covers it

 protected:
  void OnRun() override;
  void ReleaseAll() override;
  // Says what the store had to say before there was a page that stays. The log-on page calls it.
  void TellWhatWaits();

  SMakerSettings settings_;

 private:
  void RegisterDataSources();
  void BuildFileMenu();
  void BuildOptionsMenu();
  void UpdateTopTenMenu();
  void UpdateFileMenu();
  bool IsTopTenOffered(TopTenScope scope) const;
  void LetOtherStudentLogOn();
  void ShowTeacherOptions();
  bool ProvideStudentFolder();
  bool SaveOptions();
  bool SaveBeforeLogOff(STextId prompt);
  void EndLogin();

  std::unique_ptr<SStoreBoxes> storeBoxes_;
  std::unique_ptr<SUserStore> store_;
  std::unique_ptr<SScreenWindow> content_;  // of the pages
  SString paletteName_;
  uint16_t interfaceFont_ = kSystemFont;
  SResourceCursor buttonCursor_;
  STeacherOptionsDob options_;
  std::unique_ptr<SGameDob> game_;
  std::unique_ptr<SGameDob> pendingGame_;
  SGameFiles gameFiles_{*this};
  uint32_t documentType_ = SOrbGameDob::GetFileTypeCode();
  SHoldLoginInfo loginLists_;
  SLoginBlock login_;
  bool loginBusy_ = false;
  std::map<SString, SFileSpec> lastFiles_;  // of each kind, since he logged on
  std::vector<std::function<void()>> logOffProcs_;
  std::unique_ptr<SSharedFileLock> studentLock_;
};
