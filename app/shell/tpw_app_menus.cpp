// The menus of the program, what they offer on each screen, and its help.
#include "app/shell/screen_names.h"
#include "app/shell/texts.h"
#include "app/shell/tpw_app.h"
#include "framework/controls/boxes/help_dialog.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/screens/screen_dialog.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu_bar.h"

void STPWApp::BuildMenuBar() {
  SOrbApp::BuildMenuBar();
  SMenuBar& bar = *GetMenuBar();
  if (SMenu* file = bar.FindSubmenu(kCmdFileMenu)) {
    file->InsertItemAfter(std::make_unique<SMenuItem>("-", kCmdSeparator), kCmdOtherStudent);
    file->InsertItemAfter(
        std::make_unique<SMenuItem>(text::kMenuBackToPlayAndPractice, kCmdPlayAndPractice),
        kCmdOtherStudent);
    if (SMenuItem* item = file->FindItem(kCmdOtherStudent)) item->SetText(text::kMenuBackToLogin);
  }
  std::unique_ptr<SMenu> edit = BuildEditMenu(true);
  edit->InsertItemAfter(
      std::make_unique<SMenuItem>(text::kMenuRedo, kCmdRedo, kModCtrl, CharToKeyCode('y')),
      kCmdUndo);
  bar.InsertItemAfter(std::move(edit), kCmdFileMenu);
  bar.FindSubmenu(kCmdHelpMenu)
      ->InsertItemBefore(std::make_unique<SMenuItem>(text::kHelpOnLogin, kCmdScreenHelp), 0);

  AddShortcut(kModCtrl | kModAlt, CharToKeyCode('t'), kCmdTeacherOptions);
  AddShortcut(kModAlt | kModShift, kKeyF4, kCmdExit);
}

SScreenId STPWApp::GetScreenId() const {
  if (!GetMainScreen()) return SScreenId::kNone;
  return screens_.NameToScreenId(GetMainScreen()->GetCurrentName());
}

// --- What is offered

// The lines of a dictation are spoken whatever the options say.
bool STPWApp::IsAnySoundWanted() {
  const STeacherOptionsDob& options = GetOptions();
  if (options.keyVoiceOver || options.instructionalDirections || options.fatherTimeNarration ||
      options.backgroundMusic || options.soundEffects || options.rolloverButtons) {
    return true;
  }
  const SScreenId id = GetScreenId();
  if (id != SScreenId::kSplash && id != SScreenId::kLogin && id != SScreenId::kPlayPractice) {
    return options.GetMissionActivity(kRadeduvezOrididu, GetMission()) != kActivityOff;
  }
  for (int mission = 1; mission <= kMissionCount; ++mission) {
    const int16_t value = options.GetMissionActivity(kRadeduvezOrididu, mission);
    if (value == kActivityRequired || value == kActivityOptional) return true;
  }
  return false;
}

bool STPWApp::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  const bool onPlayPractice = GetScreenId() == SScreenId::kPlayPractice;
  switch (command) {
    case kCmdOtherStudent:
      if (!onPlayPractice && !playAndPractice_) break;
      item.SetEnabled(true);
      return true;
    case kCmdPlayAndPractice:
      item.SetEnabled(playAndPractice_ && !onPlayPractice);
      return true;
    case kCmdScreenHelp:
      if (const STextId text = GetHelp().textId) item.SetText(text);
      item.SetEnabled(true);
      return true;
    case kCmdSoundLevel:
      item.SetEnabled(IsAnySoundWanted());
      return true;
    default:
      break;
  }
  return SOrbApp::UpdateMenuItem(command, item);
}

bool STPWApp::DoCommand(uint16_t command) {
  SScreenWindow* pages = GetMainScreen();
  switch (command) {
    case kCmdOtherStudent:
      if (!playAndPractice_ && GetScreenId() != SScreenId::kPlayPractice) break;
      // The way to the log-on page asks nobody by itself.
      if (pages->CanClose(false)) {
        pages->GoToScreen(GetLoginScreenName(), GetSettings().screenFade);
      }
      return true;
    case kCmdPlayAndPractice:
      pages->GoToScreen(screen::kPlayPractice, GetSettings().screenFade);
      return true;
    case kCmdScreenHelp:
      ShowScreenHelp();
      return true;
    case kCmdTeacherOptions:
      if (!playAndPractice_) break;
      MessageBoxOKByID(text::kNoOptionsInPlayAndPractice);
      return true;
    default:
      break;
  }
  return SOrbApp::DoCommand(command);
}

// --- Help

SScreenHelp STPWApp::GetHelp() const {
  const SScreenId id = GetScreenId();
  if (id == SScreenId::kMain && playAndPractice_) return {14, text::kHelpOnMain};
  if (id == SScreenId::kZivAdavevi && gameBreak_) return {15, text::kHelpOnGameBreak};
  if (id == SScreenId::kDictWarp && dictation_) return {8, text::kHelpOnRadeduvezOrididu};
  return screens_.GetHelp(id);
}

void STPWApp::ShowScreenHelp() {
  SHelpHTMLDlgScreen::SetPageNumber(GetHelp().page);
  SScreenDialog(screen::kHelpDlg).DoModal();
}
