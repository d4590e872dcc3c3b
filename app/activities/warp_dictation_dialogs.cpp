#include "app/activities/warp_dictation_dialogs.h"

#include <algorithm>

#include "app/activities/texts.h"
#include "app/shell/tpw_app.h"

SWarpDictationScreenDlg::SWarpDictationScreenDlg(SScreenContainer* dialog)
    : OrbMessageBoxScreen(dialog) {
  STPWApp& app = STPWApp::Get();
  const STeacherOptionsGameDob& progress = app.GetProgress();
  SString text;
  text.FormatArgs(text::kWhichText, std::to_string(app.GetMission()),
                  std::to_string(progress.accuracy), std::to_string(progress.speed));
  Setup(text,
        SMsgDefaultBtn(SMsgBtn(text::kFirstText, kFirstText)) +
            SMsgBtn(text::kSecondText, kSecondText) + MsgBtnCancel,
        kQuestionIcon, SSoundListObj::GetGlobal());
}

SDictationRulesDlg::SDictationRulesDlg(SScreenContainer* dialog) : OrbMessageBoxScreen(dialog) {
  const SArray<SString>& lines = STPWApp::Get().GetSession().stringsToType;
  SString text;
  text.FormatArgs(text::kDictationRules, std::to_string(lines.GetCount()));
  if (std::ranges::any_of(lines, [](const SString& l) { return l.FindOneOf("0123456789") >= 0; })) {
    text += "  " + SString(text::kTypeNumbersAsDigits);
  }
  // Before there are keys for words, letters are dictated.
  if (std::ranges::all_of(lines, [](const SString& line) { return line.Find(' ') < 0; })) {
    text += "  " + SString(text::kTypeLettersWithoutSpaces);
  }
  Setup(text, MsgBtnsOK, kInformationIcon, SSoundListObj::GetGlobal());
}
