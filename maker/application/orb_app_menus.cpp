// The menus of the application and what their commands do.
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/sound/sound_level_dialog.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/printing/print_job.h"
#include "maker/application/game_file_dialog.h"
#include "maker/application/orb_app.h"
#include "maker/application/password_dialog.h"
#include "maker/application/texts.h"

namespace {

std::unique_ptr<SMenuItem> MakeItem(STextId textId, uint16_t command, char key = 0) {
  return std::make_unique<SMenuItem>(textId, command, key ? kModCtrl : 0,
                                     key ? CharToKeyCode(key) : 0);
}

std::unique_ptr<SMenuItem> MakeSeparator(uint16_t command = kCmdSeparator) {
  return std::make_unique<SMenuItem>("-", command);
}

}  // namespace

// --- Building

void SOrbApp::BuildMenuBar() {
  AddShortcut(kModCtrl, CharToKeyCode('t'), kCmdTeacherOptions);
  AddShortcut(kModExtra, CharToKeyCode('t'), kCmdTeacherOptions);
  BuildFileMenu();
  BuildOptionsMenu();
}

void SOrbApp::BuildFileMenu() {
  const SMakerSettings& s = settings_;
  auto menu = std::make_unique<SMenu>(text::kMenuFile, kCmdFileMenu);
  if (s.menuNew) menu->AddItem(MakeItem(text::kMenuNew, kCmdNewGame, 'n'));
  if (s.menuOpen) menu->AddItem(MakeItem(text::kMenuOpen, kCmdOpenGame, 'o'));
  const bool opens = s.menuNew || s.menuOpen;
  const bool saves = s.menuSave || s.menuSaveAs;
  if (opens && saves) menu->AddItem(MakeSeparator());
  if (s.menuSave) menu->AddItem(MakeItem(text::kMenuSave, kCmdSaveGame, 's'));
  if (s.menuSaveAs) menu->AddItem(MakeItem(text::kMenuSaveAs, kCmdSaveGameAs));
  if (opens || saves) menu->AddItem(MakeSeparator());

  const bool soundLevel = s.menuSoundLevel == SMakerSettings::Place::kFileMenu;
  if (s.menuPageSetup) menu->AddItem(MakeItem(text::kMenuPageSetup, kCmdPageSetup));
  if (s.menuPrint) menu->AddItem(MakeItem(text::kMenuPrint, kCmdPrint, 'p'));
  if (soundLevel) menu->AddItem(MakeItem(text::kMenuSoundLevel, kCmdSoundLevel));
  if (s.menuPageSetup || s.menuPrint || soundLevel) {
    menu->AddItem(MakeSeparator(kCmdPrintSeparator));
  }
  if (s.menuOtherStudent) menu->AddItem(MakeItem(text::kMenuOtherStudent, kCmdOtherStudent));
  menu->AddItem(std::make_unique<SMenuItem>("", kCmdExit));
  GetMenuBar()->AddItem(std::move(menu));
}

void SOrbApp::BuildOptionsMenu() {
  const bool soundLevel = settings_.menuSoundLevel == SMakerSettings::Place::kOptionsMenu;
  if (!soundLevel && !settings_.menuChangeLevel && !settings_.menuTopTen) return;
  auto menu = std::make_unique<SMenu>(text::kMenuOptions, kCmdOptionsMenu);
  if (soundLevel) menu->AddItem(MakeItem(text::kMenuSoundLevel, kCmdSoundLevel));
  if (settings_.menuChangeLevel) menu->AddItem(MakeItem(text::kMenuChangeLevel, kCmdChangeLevel));
  GetMenuBar()->AddItem(std::move(menu));
}

// --- Following the options

void SOrbApp::UpdateOptionsMenu() {
  if (GetMenuBar()) {
    UpdateTopTenMenu();
    UpdateFileMenu();
  }
  if (settings_.shortcutOption) gShowKeyboardShortcuts = options_.keyboardShortcut;
  gSoundMode = options_.soundOn;
  SoundSetOn(options_.soundOn != 0);
}

bool SOrbApp::IsTopTenOffered(TopTenScope scope) const {
  switch (scope) {
    case TopTenScope::kStudent:
      return options_.topScoreIndivStudent;
    case TopTenScope::kClass:
      return options_.topScoreIndivClass;
    case TopTenScope::kAllClasses:
      return settings_.store.edition != 2 && options_.topScoreAllClasses;
  }
  return false;
}

// The submenu is made anew with the lists that are offered. It stands behind the sound level, and
// the Options menu is there exactly as long as it holds something.
void SOrbApp::UpdateTopTenMenu() {
  if (!settings_.topScoreLists || !settings_.menuTopTen) return;
  SMenuBar& bar = *GetMenuBar();
  SMenu* options = bar.FindSubmenu(kCmdOptionsMenu);
  if (options) options->RemoveItemByCommand(kCmdTopTenMenu);

  auto lists = std::make_unique<SMenu>(text::kMenuTopTen, kCmdTopTenMenu);
  const STextId classText =
      settings_.store.edition == 2 ? text::kMenuTopTenAllStudents : text::kMenuTopTenClass;
  if (IsTopTenOffered(TopTenScope::kStudent))
    lists->AddItem(MakeItem(text::kMenuTopTenStudent, kCmdTopTenStudent));
  if (IsTopTenOffered(TopTenScope::kClass)) lists->AddItem(MakeItem(classText, kCmdTopTenClass));
  if (IsTopTenOffered(TopTenScope::kAllClasses))
    lists->AddItem(MakeItem(text::kMenuTopTenAllClasses, kCmdTopTenAll));
  if (lists->GetCount() > 0) {
    if (!options) {
      bar.InsertItemAfter(std::make_unique<SMenu>(text::kMenuOptions, kCmdOptionsMenu),
                          kCmdEditMenu);
      options = bar.FindSubmenu(kCmdOptionsMenu);
    }
    options->InsertItemAfter(std::move(lists), kCmdSoundLevel);
  } else if (options && options->GetCount() == 0) {
    bar.RemoveItem(options);
  }
}

void SOrbApp::UpdateFileMenu() {
  SMenu* menu = GetMenuBar()->FindSubmenu(kCmdFileMenu);
  if (!menu) return;
  // Puts an item in its place, or takes it out.
  const auto offer = [menu](uint16_t command, bool offered, auto insert) {
    const bool there = menu->FindItem(command);
    if (there && !offered) menu->RemoveItemByCommand(command);
    if (!there && offered) insert();
  };
  offer(kCmdDeleteRename, settings_.menuDeleteRename && !options_.useSystemIODialogs, [menu] {
    menu->InsertItemAfter(MakeItem(text::kMenuDeleteRename, kCmdDeleteRename, 'd'), kCmdOpenGame);
  });

  const bool prints = settings_.menuPrint && options_.studentPrint;
  const uint16_t next =
      menu->FindItem(kCmdOtherStudent) ? uint16_t{kCmdOtherStudent} : uint16_t{kCmdExit};
  offer(kCmdPrintSeparator, prints,
        [=] { menu->InsertItemBefore(MakeSeparator(kCmdPrintSeparator), next); });
  offer(kCmdPrint, prints, [menu] {
    menu->InsertItemBefore(MakeItem(text::kMenuPrint, kCmdPrint, 'p'), kCmdPrintSeparator);
  });
  offer(kCmdPageSetup, settings_.menuPageSetup && options_.studentPrint, [=] {
    menu->InsertItemBefore(MakeItem(text::kMenuPageSetup, kCmdPageSetup),
                           prints ? kCmdPrint : next);
  });
}

bool SOrbApp::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  const auto isEnabled = [&] {
    switch (command) {
      case kCmdTopTenMenu:
        return IsTopTenOffered(TopTenScope::kAllClasses) ||
               ((IsTopTenOffered(TopTenScope::kClass) || IsTopTenOffered(TopTenScope::kStudent)) &&
                HasStudentName());
      case kCmdNewGame:
      case kCmdOpenGame:
      case kCmdSaveGameAs:
      case kCmdDeleteRename:
        return login_.isLoggedIn;
      case kCmdSaveGame:
        return login_.isLoggedIn && game_ && game_->IsDirty();
      case kCmdOtherStudent:
      case kCmdTopTenStudent:
        return HasStudentName();
      case kCmdPageSetup:
        return settings_.menuPageSetup && options_.studentPrint;
      case kCmdSoundLevel:
        return SoundIsOn() && IsSoundOn();
      case kCmdTopTenClass:
        return HasStudentName() || settings_.store.edition == 2;
      case kCmdTopTenAll:
        return true;
      default:
        return false;
    }
  };
  if (!isEnabled()) return SApplication::UpdateMenuItem(command, item);
  item.SetEnabled(true);
  return true;
}

// --- Commands

bool SOrbApp::DoCommand(uint16_t command) {
  switch (command) {
    case kCmdNewGame:
      gameFiles_.New();
      return true;
    case kCmdOpenGame:
      gameFiles_.Open();
      return true;
    case kCmdSaveGame:
      gameFiles_.Save();
      return true;
    case kCmdSaveGameAs:
      gameFiles_.Save(true);
      return true;
    case kCmdOtherStudent:
      LetOtherStudentLogOn();
      return true;
    case kCmdPageSetup:
      GetSharedPrinter().ShowPrintSetup();
      return true;
    case kCmdTeacherOptions:
      ShowTeacherOptions();
      return true;
    case kCmdDeleteRename:
      if (login_.isLoggedIn) ShowDeleteRenameDialog(GetOpenFileTypes());
      return true;
    case kCmdSoundLevel:
      if (SSoundLevelDialog().DoModal() == kMsgOk && content_->GetScreen()) {
        content_->GetScreen()->ReceiveMsg(SScreen::kReplayScreenSound, 0);
      }
      return true;
    case kCmdTopTenStudent:
      ShowTopTenList(TopTenScope::kStudent);
      return true;
    case kCmdTopTenClass:
      ShowTopTenList(TopTenScope::kClass);
      return true;
    case kCmdTopTenAll:
      ShowTopTenList(TopTenScope::kAllClasses);
      return true;
    default:
      return SApplication::DoCommand(command);
  }
}

void SOrbApp::LetOtherStudentLogOn() {
  if (!content_ || !content_->CanClose(false) || !LogOffUser()) return;
  content_->GoToScreen(GetLoginScreenName(), settings_.screenFade);
}

void SOrbApp::ShowTeacherOptions() {
  SScreen* page = content_ && !content_->IsSwitching() ? content_->GetScreen() : nullptr;
  if (loginBusy_ || !page) return;
  if (HasStudentName() || !page->AreOptionsAllowed()) {
    AnnounceMessageByID(text::kNoOptionsWhileLoggedOn);
    return;
  }
  if (page->WarnsBeforeOptions() &&
      MessageBoxByID(text::kOptionsRestartActivity, MsgBtnsOKCancel) != kMsgOk) {
    return;
  }
  if (settings_.teacherPassword && !AskTeacherPassword(*store_)) return;
  STeacherOptionsDob before;
  before.CopyFrom(options_);
  SScreenDialog("TEACHER_DLG").DoModal();
  ReloadOptionsInForce();
  // The page follows the options, and the log-on page also the lists of people.
  page = content_->GetScreen();
  if (page && (options_ != before || page->GetName() == GetLoginScreenName())) {
    PostMsg(std::make_unique<SCodeMsg>(page, SScreen::kRebuildScreen, 0));
  }
}
