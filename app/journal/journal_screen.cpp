#include "app/journal/journal_screen.h"

#include "app/journal/journal_editor.h"
#include "app/journal/print_preview.h"
#include "app/journal/texts.h"
#include "app/shell/screen_names.h"
#include "app/shell/texts.h"
#include "data/database/texts.h"
#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu_bar.h"

namespace {

constexpr int32_t kIntroEnded = 0;

const SRect kUsualTextRect(66, 60, 570, 310);

enum Layer { kPaperLayer = 2000, kStillLayer = 2001, kToolLayer = 2002, kMaskLayer = 2003 };
enum Menu : uint16_t { kNotebookMenu = 640, kExtrasMenu = 670 };

constexpr uint16_t Key(char key, uint16_t modifiers = 0) {
  const int code = key <= '9' ? kKey0 + key - '0' : kKeyA + key - 'a';
  return static_cast<uint16_t>(kModAlt | modifiers | code);
}

struct Tool {
  const char* art;
  uint16_t command;
  uint16_t key;
  double hintX;  // of its key, in parts of the button; no hint may cover another one
  double hintY;
};

constexpr Tool kTools[] = {
    {"BOLD_BUTTON", kCmdBold, Key('b', kModShift), -0.1, -0.2},
    {"ITALIC_BUTTON", kCmdItalic, Key('i', kModShift), -0.1, 0.5},
    {"UNDERLINE_BUTTON", kCmdUnderline, Key('u', kModShift), -0.6, 1.2},
    {"BIG_BUTTON", kCmdBigText, Key('6'), 0.05, 0.8},
    {"SMALL_BUTTON", kCmdSmallText, Key('4'), -0.25, 0.0},
    {"MEDIUM_BUTTON", kCmdMediumText, Key('5'), -0.1, 0.4},
    {"FONT1_BUTTON", kCmdFont1, Key('1'), -0.25, -0.4},
    {"FONT2_BUTTON", kCmdFont2, Key('2'), -0.1, 0.0},
    {"FONT3_BUTTON", kCmdFont3, Key('3'), 0.05, 0.4},
    {"LEFT_JUSTIFY_BUTTON", kCmdJustifyLeft, Key('l'), -0.25, -0.1},
    {"CENTER_JUSTIFY_BUTTON", kCmdJustifyCenter, Key('e'), -0.1, 0.5},
    {"RIGHT_JUSTIFY_BUTTON", kCmdJustifyRight, Key('r'), 0.05, 1.0},
    {"SPELL_BUTTON", kCmdCheckSpelling, kModAlt | (kKeyF1 + 6), -0.1, 0.5},
    {"SAVE_BUTTON", kCmdSaveGame, Key('s'), -0.1, 0.0},
    {"PRINT_BUTTON", kCmdPrint, Key('p'), -0.35, 0.0},
    {"HELP_BUTTON", kCmdScreenHelp, Key('h'), -0.1, 0.5},
    {"CLOSE_BUTTON", kCmdClose, Key('m'), -0.1, 0.5},
    {"OPEN_BUTTON", kCmdOpenGame, Key('o', kModShift), -0.1, 0.3},
    {"NEW_BUTTON", kCmdNewGame, Key('n', kModShift), -0.1, -0.3},
};

struct MenuEntry {
  STextId text;  // none: a separator
  uint16_t command;
};

constexpr MenuEntry kNotebookEntries[] = {
    {text::kMenuPlain, kCmdPlainText},
    {text::kMenuBold, kCmdBold},
    {text::kMenuItalic, kCmdItalic},
    {text::kMenuUnderline, kCmdUnderline},
    {{}, kCmdSeparator},
    {text::kMenuBigText, kCmdBigText},
    {text::kMenuMediumText, kCmdMediumText},
    {text::kMenuSmallText, kCmdSmallText},
    {{}, kCmdSeparator},
    {text::kMenuFont1, kCmdFont1},
    {text::kMenuFont2, kCmdFont2},
    {text::kMenuFont3, kCmdFont3},
    {{}, kCmdSeparator},
    {text::kMenuJustifyLeft, kCmdJustifyLeft},
    {text::kMenuJustifyCenter, kCmdJustifyCenter},
    {text::kMenuJustifyRight, kCmdJustifyRight},
};

// What the program calls games is a document here.
constexpr MenuEntry kFileEntries[] = {{text::kMenuOpenJournal, kCmdOpenGame},
                                      {text::kMenuCloseJournal, kCmdClose},
                                      {text::kMenuNewJournal, kCmdNewGame}};

SAnimation* FindArt(const SString& name) { return SDatFileManager::GetPoolAnimation(name, false); }

// A rectangle is an animation: the first frame stands at its top left corner, the second one at the
// other.
SRect FindRect(const SString& name) {
  const SAnimation* corners = FindArt(name);
  if (!corners || corners->FrameCount() < 2) return {};
  return {corners->GetFrameOffset(0), corners->GetFrameOffset(1)};
}

}  // namespace

SJournalScreen::SJournalScreen(SScreenContainer* host) : STPWScreen(host, screen::kJournal) {
  App().SetDocumentType(FourCode("JRNL"));
}

SJournalScreen::~SJournalScreen() {
  if (editor_) UnlinkScrollBar(*editor_, scrollBar_);
  App().SetDocumentType(SOrbGameDob::GetFileTypeCode());
}

// --- The beginning

void SJournalScreen::RecordActivity() {
  const int16_t mission = App().GetMission();
  if (App().GetProgress().GetActivityDone(kJournal, mission)) return;
  App().GetProgress().SetActivityDone(kJournal, mission, true);
  if (!App().RecordActivityResult({.activity = kJournal, .mission = mission, .scoreWpm = 1})) {
    MessageBoxOKByID(text::kResultNotStored);
  }
}

void SJournalScreen::Started() {
  if (!GetContainer()) return;
  for (int i = 0; i < 2; ++i) {
    SAnimation* animation = FindArt(SString().Format("SPR_START%d", i));
    if (!animation) continue;
    intro_[i].SetAnimation(animation);
    intro_[i].Player().SetNotify(this, kIntroEnded);
    intro_[i].SetContainer(GetContainer());
  }
  if (!intro_[0].GetAnimation()) BuildLayout();
}

void SJournalScreen::Opened() {
  STPWScreen::Opened();
  RecordActivity();
}

void SJournalScreen::SkipIntro() {
  if (editor_ || !GetContainer()) return;
  intro_[0].GoToFrame(1);
  BuildLayout();
}

// Whoever doesn't wait for the page writes at once, but other keys only end the film.
int SJournalScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  const bool onlySkips = !editor_ && static_cast<uint8_t>(ch) <= ' ';
  SkipIntro();
  return onlySkips ? kKeyHandled : STPWScreen::KeyDown(code, event, ch);
}

void SJournalScreen::MouseDown(const SPoint& point) {
  SkipIntro();
  STPWScreen::MouseDown(point);
}

bool SJournalScreen::ReceiveOrbMsg(const void* sender, int32_t code) {
  if (code != kIntroEnded) return STPWScreen::ReceiveOrbMsg(sender, code);
  if (!editor_) BuildLayout();
  return true;
}

// --- The page

void SJournalScreen::BuildLayout() {
  GetContainer()->BeginChange();
  intro_[1].SetContainer(nullptr);
  SRect text = FindRect("TEXT_RECT");
  if (text.IsEmpty()) text = kUsualTextRect;
  paper_.SetRect(text);
  paper_.SetColor(kWhite);
  paper_.SetLayer(kPaperLayer);
  paper_.SetContainer(GetContainer());
  BuildPictures();
  BuildButtons();

  if (App().GetSettings().journalPictures) {
    editor_ = std::make_unique<SJournalEditor>(text);
  } else {
    editor_ = std::make_unique<SSobCtrlRichText>(text);
  }
  files_ = std::make_unique<SJournalFiles>(*editor_);
  editor_->SetLayer(kPaperLayer);
  editor_->SetContainer(GetContainer());
  BuildScrollBar(text);
  BuildMenus();
  editor_->TakeFocus();
  GetContainer()->EndChange();
  files_->OpenLast();
}

void SJournalScreen::BuildPictures() {
  const SAnimation* stills = FindArt("STATIC");
  const int count = stills && stills->FrameCount() < kStills ? stills->FrameCount() : 0;
  for (int i = 0; i < count; ++i) {
    stills_[i].ShowFrame(stills, i);
    stills_[i].SetLayer(kStillLayer);
    stills_[i].SetContainer(GetContainer());
  }
}

void SJournalScreen::BuildButtons() {
  for (const Tool& tool : kTools) {
    SAnimation* art = FindArt(tool.art);
    if (!art) continue;
    SSobDibButton& button = buttons_[tool.command];
    button.SetAnimation(art);
    button.SetShortcutKey(tool.key);
    button.SetHintPlace({{SHintRule::kBeginsAt, tool.hintX}, {SHintRule::kBeginsAt, tool.hintY}});
    button.SetAction(std::make_unique<SMsgAction>(std::make_unique<SCommandMsg>(tool.command)));
    button.SetLayer(kToolLayer);
    button.SetContainer(GetContainer());
  }
  const auto disable = [this](uint16_t command) {
    if (const auto found = buttons_.find(command); found != buttons_.end())
      found->second.SetEnabled(false);
  };
  // Who plays without a name has no folder.
  if (App().IsPlayAndPractice()) {
    disable(kCmdSaveGame);
    disable(kCmdOpenGame);
  }
  if (!Options().allowPrinting) disable(kCmdPrint);
}

void SJournalScreen::BuildScrollBar(const SRect& text) {
  constexpr int32_t kWidth = 16;
  scrollBar_.SetBounds({text.right, text.top, text.right + kWidth, text.bottom});
  scrollBar_.SetAnimation(FindArt("SCROLLBAR"));
  scrollBar_.SetShape({{591, 63}, {575, 307}, {606, 309}, {632, 59}},
                      {{613, 33}, {601, 51}, {616, 48}}, {{575, 314}, {585, 330}, {597, 312}});
  scrollBar_.SetLayer(kToolLayer);
  scrollBar_.SetContainer(GetContainer());
  LinkScrollBar(*editor_, scrollBar_, kVertical);
  if (const SAnimation* mask = FindArt("SPR_SCROLLMASK")) {
    scrollMask_.ShowFrame(mask, 0);
    scrollMask_.SetLayer(kMaskLayer);
    scrollMask_.SetContainer(GetContainer());
  }
}

void SJournalScreen::BuildMenus() {
  SMenuBar& bar = *App().GetMenuBar();
  constexpr uint16_t kChanged[] = {kCmdOpenGame, kCmdClose, kCmdNewGame, kCmdUndo, kCmdRedo};
  for (const uint16_t command : kChanged)
    if (const SMenuItem* item = bar.FindItem(command)) menuTexts_[command] = item->GetText();
  for (const MenuEntry& entry : kFileEntries)
    if (SMenuItem* item = bar.FindItem(entry.command)) item->SetText(entry.text);
  auto notebook = std::make_unique<SMenu>(text::kMenuNotebook, kNotebookMenu);
  for (const MenuEntry& entry : kNotebookEntries) {
    if (entry.command == kCmdMediumText && !buttons_.contains(kCmdMediumText)) continue;
    const SString text = entry.text ? SString(entry.text) : SString("-");
    notebook->AddItem(std::make_unique<SMenuItem>(text, entry.command));
  }
  bar.AddItem(std::move(notebook));

  auto extras = std::make_unique<SMenu>(text::kMenuExtras, kExtrasMenu);
  extras->AddItem(std::make_unique<SMenuItem>(text::kMenuSpellChecker, kCmdCheckSpelling));
  if (App().GetSettings().journalPictures) {
    const auto add = [&](const SString& text, uint16_t command, uint8_t key = 0) {
      extras->AddItem(std::make_unique<SMenuItem>(text, command, key ? kModCtrl : 0, key));
    };
    add("-", kCmdSeparator);
    add(text::kMenuCameraPicture, kCmdCameraPictures);
    add(text::kMenuZoomIn, kCmdZoomIn, kKeyEquals);
    add(text::kMenuZoomOut, kCmdZoomOut, kKeyMinus);
  }
  bar.AddItem(std::move(extras));
}

// --- The end

bool SJournalScreen::CanLeave(bool) { return !files_ || files_->AskToLeave(); }

// The computer is going off, and nobody can be asked.
bool SJournalScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  if (code != kCmdExitForced) return STPWScreen::ReceiveMsg(code, parameter);
  if (files_) files_->Keep();
  return true;
}

void SJournalScreen::Closing() {
  if (files_) files_->Leave();
  SMenuBar& bar = *App().GetMenuBar();
  for (const auto& [command, text] : menuTexts_)
    if (SMenuItem* item = bar.FindItem(command)) item->SetText(text);
  bar.RemoveItemByCommand(kNotebookMenu);
  bar.RemoveItemByCommand(kExtrasMenu);
  STPWScreen::Closing();
}

// --- Commands

bool SJournalScreen::CanDoCommand(uint16_t command, SMenuItem& item) {
  if (!editor_) return STPWScreen::CanDoCommand(command, item);
  switch (command) {
    case kCmdSaveGame:
      item.SetEnabled(editor_->IsChanged());
      return true;
    case kCmdSaveGameAs:
      item.SetEnabled(!editor_->GetContent().IsEmpty());
      return true;
    case kCmdPrint:
      item.SetEnabled(true);
      return true;
    default:
      return editor_->UpdateMenuItem(command, item);
  }
}

bool SJournalScreen::DoCommand(uint16_t command) {
  if (!editor_) return false;
  switch (command) {
    case kCmdNewGame:
      files_->New();
      break;
    case kCmdOpenGame:
      files_->Open();
      break;
    case kCmdSaveGame:
      files_->Save();
      break;
    case kCmdSaveGameAs:
      files_->SaveAs();
      break;
    case kCmdClose:
      GoMainMenu();
      break;
    case kCmdPrint:
      Print();
      break;
    default:
      if (!editor_->DoCommand(command)) return false;
  }
  editor_->TakeFocus();
  return true;
}

void SJournalScreen::Print() {
  SPrintPreviewDialog(editor_->GetContent(), editor_->GetLayout().GetPageSize(),
                      SString(text::kProgramName) + " - " + SString(text::kNotebook))
      .DoModal();
}
