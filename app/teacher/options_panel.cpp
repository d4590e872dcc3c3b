#include "app/teacher/options_panel.h"

#include "app/shell/tpw_app.h"
#include "app/teacher/roster_dialogs.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/selection_options.h"
#include "app/teacher/texts.h"
#include "framework/controls/boxes/message_boxes.h"

namespace {

constexpr int32_t kWhomHeight = 22;

// Says with whom it is busy, and how far it is.
SShowStudent ShowWork(STextId work) {
  return [=](const SLoginNameObj& student, size_t done, size_t all) {
    STPWApp::Get().GetDatabase().GetHost().ShowProgress(
        SString().FormatArgs(work, FormatRosterName(student)), done, all);
  };
}

}  // namespace

SOptionsPanel::SOptionsPanel(SOrbTeacherOptionDlgScreen& dialog, bool isForEverybody)
    : SGenericTOPanel(dialog), isForEverybody_(isForEverybody) {}

STOSelection SOptionsPanel::GetSelection() const {
  return isForEverybody_ ? STOSelection() : Dialog().GetSelection();
}

SString SOptionsPanel::GetWhomText() const {
  return SString().FormatArgs(text::kOptionsFor, GetSelection().GetText());
}

SRect SOptionsPanel::GetOptionsArea() const {
  SRect area = Dialog().GetPanelArea();
  area.top += kWhomHeight + 4;
  return area;
}

void SOptionsPanel::Layout() {
  SRect line = Dialog().GetPanelArea();
  line.bottom = line.top + kWhomHeight;
  whom_.Create("", line, whomFont_, HAlign::kLeft, VAlign::kMiddle);
  AddObject(whom_);

  // Between the buttons, of which some panels have two more.
  SRect hint = Dialog().GetLeftButtonRect();
  const int32_t buttonStep = hint.GetWidth() + 10;
  hint.left += buttonStep;
  hint.right = Dialog().GetRightButtonRect().left - 2 * buttonStep - 10;
  mixedHint_.Create(text::kMixedOptionsStay, hint, Dialog().GetPopupFont(), HAlign::kLeft,
                    VAlign::kMiddle);
  AddObject(mixedHint_);
}

bool SOptionsPanel::Prepare() {
  STPWApp& app = STPWApp::Get();
  const SBusyCursor busy(app.GetDatabase().GetHost());
  return LoadSelectionOptions(app.GetStore(), GetSelection(), options_, ShowWork(text::kLookingUp));
}

void SOptionsPanel::Show() {
  whom_.SetLabel(QuoteLabel(GetWhomText()));
  mixedHint_.SetVisible(ShowOptions());
  SGenericTOPanel::Show();
}

bool SOptionsPanel::AskBeforeSaving() {
  if (!IsChanged()) return true;
  const uint16_t answer =
      MessageBoxByID(text::kAskSaveChanges, MsgBtnsYesNoCancelDefYes, kQuestionIcon);
  if (answer == kMsgNo) {
    options_.SetDirty(false);
    ShowOptions();  // takes back what is only in the controls yet
  }
  return answer == kMsgYes || answer == kMsgNo;
}

// False when it can't be found out whom that concerns.
bool SOptionsPanel::AskAboutMoving() {
  STPWApp& app = STPWApp::Get();
  std::optional<SMissionMoves> moves;
  {
    const SBusyCursor busy(app.GetDatabase().GetHost());
    moves = CountMoved(app.GetStore(), GetSelection(), options_, ShowWork(text::kLookingUp));
  }
  if (!moves) return false;
  if (!ConfirmMoves(*moves)) {
    // Whatever else she has changed on the panel is saved all the same.
    options_.gameOptions.MarkChanged(options_.gameOptions.currentMissionNumber, false);
    options_.MarkChanged(options_.vocabLevel, false);
  }
  return true;
}

bool SOptionsPanel::Save() {
  for (bool isAsked = false;;) {
    isAsked = isAsked || AskAboutMoving();
    if (isAsked && (!options_.IsDirty() || SaveToSelection())) break;
    if (MessageBoxByID(text::kOptionsNotSavedAskRetry, MsgBtnsYesNoDefYes, kExclamationIcon) !=
        kMsgYes)
      break;
  }
  options_.SetDirty(false);
  return true;
}

bool SOptionsPanel::SaveToSelection() {
  STPWApp& app = STPWApp::Get();
  const SBusyCursor busy(app.GetDatabase().GetHost());
  const bool isSaved = SaveSelectionOptions(app.GetStore(), GetSelection(), options_,
                                            ShowWork(text::kSavingOptions));
  app.ReloadOptionsInForce();  // other panels go by them, too
  return isSaved;
}
