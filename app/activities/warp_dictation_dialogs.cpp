#include "app/activities/warp_dictation_dialogs.h"

#include <algorithm>

#include "app/shell/tpw_app.h"

namespace {
constexpr int kChooseText = 21222, kFirstTextLabel = 21223, kSecondTextLabel = 21224;
constexpr int kRulesText = 21225, kDigitsText = 21227, kLettersText = 21230;
}  // namespace

SWarpDictationScreenDlg::SWarpDictationScreenDlg(SScreenContainer* dialog)
    : OrbMessageBoxScreen(dialog) {
  STPWApp& app = STPWApp::Get();
  const STeacherOptionsGameDob& progress = app.GetProgress();
  SString text;
  text.FormatArgs(SString::FromTable(kChooseText), std::to_string(app.GetMission()),
                  std::to_string(progress.accuracy), std::to_string(progress.speed));
  Setup(text,
        SMsgDefaultBtn(SMsgBtn(kFirstTextLabel, kFirstText)) +
            SMsgBtn(kSecondTextLabel, kSecondText) + MsgBtnCancel,
        kQuestionIcon, SSoundListObj::GetGlobal());
}

SDictationRulesDlg::SDictationRulesDlg(SScreenContainer* dialog) : OrbMessageBoxScreen(dialog) {
  const SArray<SString>& lines = STPWApp::Get().GetSession().stringsToType;
  SString text;
  text.FormatArgs(SString::FromTable(kRulesText), std::to_string(lines.GetCount()));
  if (std::ranges::any_of(lines, [](const SString& l) { return l.FindOneOf("0123456789") >= 0; })) {
    text += "  " + SString::FromTable(kDigitsText);
  }
  // Before there are keys for words, letters are dictated.
  if (std::ranges::all_of(lines, [](const SString& line) { return line.Find(' ') < 0; })) {
    text += "  " + SString::FromTable(kLettersText);
  }
  Setup(text, MsgBtnsOK, kInformationIcon, SSoundListObj::GetGlobal());
}
