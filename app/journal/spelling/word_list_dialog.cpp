#include "app/journal/spelling/word_list_dialog.h"

#include <algorithm>

#include "app/journal/spelling/spell_checker.h"
#include "app/journal/spelling/spelling_dialog_screen.h"
#include "app/journal/texts.h"
#include "framework/platform/events/key_codes.h"

namespace {

class SWordListDialog : public SSpellingDialogScreen {
 public:
  SWordListDialog(SScreenContainer* dialog, SSpellChecker& checker, std::string_view word);

  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 private:
  enum ControlId : uint16_t { kDone, kRemove, kAdd, kList };

  void Learn();
  void Forget();

  SSpellChecker& checker_;
  SSobStdStaticText newWord_, words_;
  SBoxButton add_, remove_, done_;
};

SWordListDialog::SWordListDialog(SScreenContainer* dialog, SSpellChecker& checker,
                                 std::string_view word)
    : SSpellingDialogScreen(dialog), checker_(checker) {
  AddLabel(newWord_, text::kNewWord, {14, 12, 101, 36});
  AddField({102, 12, 301, 38}, word.empty() ? SString(text::kTypeNewWordHere) : SString(word));
  AddButton(add_, kAdd, text::kAddToDictionary, {102, 46, 252, 70}, kModAlt | CharToKeyCode('y'));
  AddLabel(words_, text::kUserWords, {14, 85, 101, 109});
  list_.SetSorted(true);
  AddList({102, 85, 285, 260}, kList);
  AddButton(remove_, kRemove, text::kRemoveWord, {102, 268, 222, 292},
            kModAlt | CharToKeyCode('r'));
  AddButton(done_, kDone, text::kSpellingDone, {102, 308, 202, 332}, kModAlt | CharToKeyCode('d'));

  remove_.SetEnabled(false);
  list_.AddLink(LinkEvent::kValueZero, &remove_, LinkAction::kEnable);
  list_.AddLink(LinkEvent::kValuePositive, &remove_, LinkAction::kEnable);
  list_.AddLink(LinkEvent::kValueOther, &remove_, LinkAction::kDisable);
  field_.AddLink(LinkEvent::kTextChanged, &add_, LinkAction::kEnable);
  field_.AddLink(LinkEvent::kTextEmptied, &add_, LinkAction::kDisable);
  for (const std::string& known : checker_.ListWords()) AddWord(known);
}

void SWordListDialog::Opened() {
  add_.MakeDefault();
  field_.TakeFocus();
  field_.SelectAll();
}

bool SWordListDialog::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  if (id == kAdd) Learn();
  if (id == kRemove) Forget();
  if (id == kDone) GetHost()->EndModal(0);
  return true;
}

void SWordListDialog::Learn() {
  const SString word = field_.GetText();
  if (!checker_.AddWord(word.view())) return;
  AddWord(word.c_str());
  field_.SetText("");
}

void SWordListDialog::Forget() {
  const int row = list_.GetValue();
  if (row >= 0 && checker_.DeleteWord(list_.GetItemText(row).view())) list_.DeleteItem(row);
}

}  // namespace

SWordListWindow::SWordListWindow(SSpellChecker& checker, std::string_view word)
    : SScreenDialog("WORDLIST") {
  ShowTitle(text::kPersonalDictionary);
  SetScreen(std::make_unique<SWordListDialog>(this, checker, word));
}
