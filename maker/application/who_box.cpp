#include "maker/application/who_box.h"

#include "framework/controls/behaviour/ctrl_static_text.h"
#include "framework/controls/boxes/choice_box.h"
#include "maker/application/texts.h"

namespace {

// Return and Escape mean No.
bool IsYes(const SString& question) {
  return ShowFormQuestion(question, MsgBtnsYesNoDefNo) == kMsgYes;
}

}  // namespace

int AskWhoItIs(const SString& typed, const std::vector<SString>& names, bool mayBeNew) {
  constexpr uint16_t kNewHere = 10, kFirstName = 11;
  SMsgBtnList answers;
  uint16_t value = kFirstName;
  for (const SString& name : names) answers.Append({QuoteLabel(name), value++});
  if (mayBeNew) answers.Append({text::kNewHereButton, kNewHere});
  answers.Append(SMsgDefaultBtn({text::kTypeAgainButton, kMsgCancel}));

  const uint16_t answer = ShowChoiceBox(SString().FormatArgs(text::kWhoAreYou, typed), answers);
  if (answer >= kFirstName && answer < value) return answer - kFirstName;
  return answer == kNewHere ? kIsNew : kTypesAgain;
}

bool AskWhetherNameIsRight(const SString& typed) {
  return IsYes(SString().FormatArgs(text::kAskWhetherNameIsRight, typed));
}

bool AskWhetherInClass(const SString& className) {
  return IsYes(SString().FormatArgs(text::kAskWhetherInClass, className));
}
