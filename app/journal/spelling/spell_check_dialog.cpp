#include "app/journal/spelling/spell_check_dialog.h"

#include "app/journal/spelling/spell_checker.h"
#include "app/journal/spelling/spelling_dialog_screen.h"
#include "app/journal/spelling/spelling_walk.h"
#include "app/journal/spelling/word_list_dialog.h"
#include "app/journal/text/sob_rich_text.h"
#include "app/journal/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/screens/screen_window.h"
#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"

namespace {

const SRect kCaption{20, 7, 300, 47};  // has room for two lines
constexpr size_t kMostShown = 8;       // letters of a word there

class SSpellCheckDialog : public SSpellingDialogScreen {
 public:
  // The walk stands at its first unknown word.
  SSpellCheckDialog(SScreenContainer* dialog, SSpellingWalk& walk, SSpellChecker& checker);

  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 private:
  enum ControlId : uint16_t {
    kDone,
    kSkip,
    kReplace,
    kSkipAll,
    kReplaceAll,
    kAdd,
    kView,
    kList,
  };

  void ShowWord();
  void UncoverWord();
  void GoOn();

  SSpellingWalk& walk_;
  SSpellChecker& checker_;
  SSobStdStaticText caption_, replaceWith_, suggestions_;
  SBoxButton skip_, skipAll_, replace_, replaceAll_, add_, view_, done_;
};

SSpellCheckDialog::SSpellCheckDialog(SScreenContainer* dialog, SSpellingWalk& walk,
                                     SSpellChecker& checker)
    : SSpellingDialogScreen(dialog), walk_(walk), checker_(checker) {
  const auto key = [](char letter, uint16_t modifiers = 0) {
    return static_cast<uint16_t>(kModAlt | modifiers | CharToKeyCode(letter));
  };
  AddLabel(caption_, "", kCaption);
  AddLabel(replaceWith_, text::kReplaceWith, {20, 54, 119, 78});
  AddField({120, 54, 296, 80}, "");
  AddLabel(suggestions_, text::kSuggestions, {20, 88, 119, 112});
  AddList({120, 88, 280, 198}, kList);
  AddButton(skip_, kSkip, text::kSkip, {20, 208, 110, 232}, key('s'));
  AddButton(skipAll_, kSkipAll, text::kSkipAll, {120, 208, 220, 232}, key('s', kModShift));
  AddButton(replace_, kReplace, text::kReplace, {20, 241, 110, 265}, key('r'));
  AddButton(replaceAll_, kReplaceAll, text::kReplaceAll, {120, 241, 220, 265}, key('r', kModShift));
  AddButton(add_, kAdd, text::kAddToDictionary, {20, 274, 160, 298}, key('y'));
  AddButton(view_, kView, text::kViewDictionary, {20, 307, 160, 331}, key('w'));
  AddButton(done_, kDone, text::kSpellingDone, {196, 307, 296, 331}, key('d'));
  for (SBoxButton* button : {&view_, &done_}) {
    button->SetHintPlace({.vertical = {SHintRule::kBeginsAt, 0.25}});
  }

  list_.AddLink(LinkEvent::kValueChanged, &field_, LinkAction::kCopyText);
  for (SBoxButton* button : {&replace_, &replaceAll_}) {
    button->SetEnabled(false);
    field_.AddLink(LinkEvent::kTextFilled, button, LinkAction::kEnable);
    field_.AddLink(LinkEvent::kTextEmptied, button, LinkAction::kDisable);
  }
}

void SSpellCheckDialog::Opened() {
  replace_.MakeDefault();
  ShowWord();
}

// The keyboard is where the student goes on: at the suggestions, or where he types a word himself.
void SSpellCheckDialog::ShowWord() {
  const std::string word = walk_.GetWord();
  list_.DeleteAllItems();
  for (const std::string& suggestion : checker_.Suggest(word)) AddWord(suggestion);
  field_.SetText("");
  const std::string shown = word.size() > kMostShown ? word.substr(0, kMostShown) + "..." : word;
  caption_.SetText(SString('"' + shown + '"') + SString(text::kNotInDictionary));
  UncoverWord();
  if (list_.GetItemCount() > 0) {
    list_.TakeFocus();
  } else {
    field_.TakeFocus();
  }
}

// The student needs the sentence to choose a word. The box moves only when it is in the way, and
// then to the far side.
void SSpellCheckDialog::UncoverWord() {
  const SScreenWindow* const main = TheApp()->GetMainScreen();
  SRect word = walk_.GetWordRect();
  word.Offset(main->GetScreenOrigin().x, main->GetScreenOrigin().y);
  main->ClientToScreen(word);
  const SRect box = GetHost()->GetFrameRect(), area = GetHost()->GetWorkArea();
  if (SRect(box).Intersect(word).IsEmpty()) return;
  const bool isOnTheLeft = word.left - area.left < area.right - word.right;
  GetHost()->MoveTo(isOnTheLeft ? area.right - box.GetWidth() : area.left, box.top);
}

void SSpellCheckDialog::GoOn() {
  if (walk_.FindNext()) return ShowWord();
  MessageBoxOKByID(text::kSpellCheckComplete);
  GetHost()->EndModal(0);
}

bool SSpellCheckDialog::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  const SString text = field_.GetText();
  switch (id) {
    case kDone:
      GetHost()->EndModal(0);
      return true;
    case kView:
      SWordListWindow(checker_, walk_.GetWord()).DoModal();
      if (!checker_.CheckWord(walk_.GetWord())) return true;
      break;  // he has added the word there
    case kSkipAll:
      walk_.SkipAlways();
      break;
    case kReplace:
      if (!walk_.Replace(text.view())) return true;
      break;
    case kReplaceAll:
      if (!walk_.ReplaceAlways(text.view())) return true;
      break;
    case kAdd:
      if (!checker_.AddWord(walk_.GetWord())) return true;
      break;
    default:
      break;
  }
  GoOn();
  return true;
}

}  // namespace

bool SSpellCheckWindow::Run() {
  if (editor_.GetPlainText().empty()) return false;
  SSpellChecker checker;
  if (!checker.Open()) {
    MessageBoxOKByID(text::kSpellCheckerCannotStart);
    return true;
  }
  SSpellingWalk walk(editor_, checker);
  if (!walk.FindNext()) return false;

  SScreenDialog dialog("SPELLCHECK");
  dialog.ShowTitle(text::kSpellChecker);
  dialog.SetScreen(std::make_unique<SSpellCheckDialog>(&dialog, walk, checker));
  dialog.DoModal();
  return true;
}
