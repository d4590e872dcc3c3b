#include "framework/platform/dialogs/message_box.h"

#include "framework/platform/application.h"
#include "framework/platform/windows/busy_pause.h"
#include "host/desktop/desktop.h"

BoxAnswer ShowMessageBox(const char* text, const char* second, uint16_t flags) {
  using Buttons = host::Question::Buttons;
  using Icon = host::Question::Icon;
  host::Question question;
  if (TheApp()) question.title = TheApp()->GetName().c_str();
  question.text = text ? text : "";
  if (second && *second) question.text += std::string("\n") + second;

  int noButton = 0;
  int cancelButton = 0;
  switch (flags & 0x00F) {
    case kBoxOkCancel:
      question.buttons = Buttons::kOkCancel;
      cancelButton = 1;
      break;
    case kBoxYesNo:
      question.buttons = Buttons::kYesNo;
      noButton = 1;
      break;
    case kBoxYesNoCancel:
      question.buttons = Buttons::kYesNoCancel;
      noButton = 1;
      cancelButton = 2;
      break;
    case kBoxRetryCancel:
      question.buttons = Buttons::kRetryCancel;
      cancelButton = 1;
      break;
  }
  if ((flags & 0x0F0) == kBoxDefaultCancel) question.standardButton = cancelButton;
  if ((flags & 0x0F0) == kBoxDefaultNo) question.standardButton = noButton;

  constexpr Icon kIcons[] = {Icon::kNone, Icon::kStop, Icon::kInformation, Icon::kWarning,
                             Icon::kQuestion};
  const int icon = (flags & 0xF00) >> 8;
  question.icon = icon <= 4 ? kIcons[icon] : Icon::kNone;

  const SBusyPause pause;
  switch (host::Desktop::Current().Ask(question)) {
    case host::Answer::kOk:
      return BoxAnswer::kOk;
    case host::Answer::kCancel:
      return BoxAnswer::kCancel;
    case host::Answer::kYes:
      return BoxAnswer::kYes;
    case host::Answer::kNo:
      return BoxAnswer::kNo;
    case host::Answer::kRetry:
      return BoxAnswer::kRetry;
    case host::Answer::kNone:
      break;
  }
  return BoxAnswer::kNone;
}
