#include "app/teacher/options_panel.h"

#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/selection_options.h"
#include "framework/controls/boxes/message_boxes.h"

namespace {

constexpr int kWhomText = 20708, kNotSavedText = 20795, kMixedHintText = 20803;
constexpr int kSaveText = 20804, kSendBackText = 20805, kStudentsText = 20603;
constexpr int32_t kWhomHeight = 22;

}  // namespace

SOptionsPanel::SOptionsPanel(SOrbTeacherOptionDlgScreen& dialog, bool isForEverybody)
    : SGenericTOPanel(dialog), isForEverybody_(isForEverybody) {}

STOSelection SOptionsPanel::GetSelection() const {
  return isForEverybody_ ? STOSelection() : Dialog().GetSelection();
}

SString SOptionsPanel::GetWhomText() const {
  return SString().FormatArgs(SString::FromTable(kWhomText), GetSelection().GetText());
}

SRect SOptionsPanel::GetOptionsArea() const {
  SRect area = Dialog().GetPanelArea();
  area.top += kWhomHeight + 4;
  return area;
}

void SOptionsPanel::Layout() {
  SRect line = Dialog().GetPanelArea();
  line.bottom = line.top + kWhomHeight;
  whom_.Create("", line, whomFont_, 0, 2);
  AddObject(whom_);

  // Between the buttons, of which some panels have two more.
  SRect hint = Dialog().GetLeftButtonRect();
  const int32_t buttonStep = hint.GetWidth() + 10;
  hint.left += buttonStep;
  hint.right = Dialog().GetRightButtonRect().left - 2 * buttonStep - 10;
  mixedHint_.Create(SString::FromTable(kMixedHintText), hint, Dialog().GetPopupFont(), 0, 2);
  AddObject(mixedHint_);
}

bool SOptionsPanel::Prepare() {
  STPWApp& app = STPWApp::Get();
  app.BeginBusyCursor();
  const bool isRead = LoadSelectionOptions(app.GetStore(), GetSelection(), options_);
  app.EndBusyCursor();
  return isRead;
}

void SOptionsPanel::Show() {
  whom_.SetLabel(QuoteLabel(GetWhomText()));
  mixedHint_.SetVisible(ShowOptions());
  SGenericTOPanel::Show();
}

bool SOptionsPanel::AskBeforeSaving() {
  if (!IsChanged()) return true;
  const uint16_t answer = MessageBoxByID(kSaveText, MsgBtnsYesNoCancelDefYes, kQuestionIcon);
  if (answer == kMsgNo) {
    options_.SetDirty(false);
    ShowOptions();  // takes back what is only in the controls yet
  }
  return answer == kMsgYes || answer == kMsgNo;
}

// False when it can't be found out whom that concerns.
bool SOptionsPanel::AskAboutSendingBack() {
  const auto sentBack = CountSentBack(STPWApp::Get().GetStore(), GetSelection(), options_);
  if (!sentBack) return false;
  if (sentBack->count == 0) return true;
  const SString who = sentBack->count == 1 ? FormatRosterName(sentBack->student)
                                           : SString().FormatArgs(SString::FromTable(kStudentsText),
                                                                  std::to_string(sentBack->count));
  const SString question = SString().FormatArgs(SString::FromTable(kSendBackText), who,
                                                std::to_string(sentBack->mission));
  if (MessageBoxText(question, MsgBtnsYesNoDefNo, kExclamationIcon) != kMsgYes) {
    // Whatever else she has changed on the panel is saved all the same.
    options_.gameOptions.MarkChanged(options_.gameOptions.currentMissionNumber, false);
    options_.MarkChanged(options_.vocabLevel, false);
  }
  return true;
}

bool SOptionsPanel::Save() {
  for (bool isAsked = false;;) {
    isAsked = isAsked || AskAboutSendingBack();
    if (isAsked && (!options_.IsDirty() || SaveToSelection())) break;
    if (MessageBoxByID(kNotSavedText, MsgBtnsYesNoDefYes, kExclamationIcon) != kMsgYes) break;
  }
  options_.SetDirty(false);
  return true;
}

bool SOptionsPanel::SaveToSelection() {
  STPWApp& app = STPWApp::Get();
  app.BeginBusyCursor();
  const bool isSaved = SaveSelectionOptions(app.GetStore(), GetSelection(), options_);
  app.EndBusyCursor();
  app.ReloadOptionsInForce();  // other panels go by them, too
  return isSaved;
}
