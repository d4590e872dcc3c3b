#include "framework/controls/boxes/msg_btn_list.h"

#include "framework/controls/texts.h"
#include "framework/platform/texts.h"

SMsgBtnList SMsgBtnList::WithFlag(bool stdLook) const {
  SMsgBtnList list = *this;
  list.SetFlag(stdLook);
  return list;
}

uint16_t SMsgBtnList::GetCancelValue() const {
  for (uint16_t value : {kMsgAbort, kMsgCancel, kMsgNo, kMsgOk, kMsgYes, MsgResult{6}, kMsgExit}) {
    for (const SMsgBtn& button : buttons_) {
      if (button.value == value) return value;
    }
  }
  return kMsgAbort;
}

SMsgBtnList operator+(SMsgBtnList first, const SMsgBtnList& second) {
  for (const SMsgBtn& button : second) first.Append(button);
  first.SetFlag(first.HasStdLook() || second.HasStdLook());
  return first;
}

SMsgBtnList operator+(const SMsgBtnList& list, SMsgBtnStdLook) { return list.WithFlag(true); }
SMsgBtnList operator+(SMsgBtnStdLook, const SMsgBtnList& list) { return list.WithFlag(true); }

const SMsgBtn MsgBtnOK{text::kBoxOk, kMsgOk};
const SMsgBtn MsgBtnCancel{text::kBoxCancel, kMsgCancel};
const SMsgBtn MsgBtnYes{text::kBoxYes, kMsgYes};
const SMsgBtn MsgBtnNo{text::kBoxNo, kMsgNo};
const SMsgBtn MsgBtnAbort{text::kBoxAbort, kMsgAbort};
const SMsgBtn MsgBtnExit{text::kBoxExit, kMsgExit};
const SMsgBtn MsgBtnLeaveProgram{text::kBoxLeaveProgram, kMsgExit};
const SMsgBtn MsgBtnDontLeave{text::kBoxDontLeave, kMsgCancel};

namespace {
const SMsgDefaultBtn kDefaultOk{MsgBtnOK};
const SMsgDefaultBtn kDefaultCancel{MsgBtnCancel};
const SMsgDefaultBtn kDefaultYes{MsgBtnYes};
const SMsgDefaultBtn kDefaultNo{MsgBtnNo};
const SMsgDefaultBtn kDefaultExit{MsgBtnExit};
}  // namespace

const SMsgBtnList MsgBtnsOK = kDefaultOk;
const SMsgBtnList MsgBtnsOKCancel = MsgBtnCancel + MsgBtnOK;
const SMsgBtnList MsgBtnsOKCancelDefOK = MsgBtnCancel + kDefaultOk;
const SMsgBtnList MsgBtnsOKCancelDefCancel = kDefaultCancel + MsgBtnOK;
const SMsgBtnList MsgBtnsYesNo = MsgBtnNo + MsgBtnYes;
const SMsgBtnList MsgBtnsYesNoDefYes = MsgBtnNo + kDefaultYes;
const SMsgBtnList MsgBtnsYesNoDefNo = kDefaultNo + MsgBtnYes;
const SMsgBtnList MsgBtnsYesNoCancel = MsgBtnCancel + MsgBtnsYesNo;
const SMsgBtnList MsgBtnsYesNoCancelDefYes = MsgBtnCancel + MsgBtnsYesNoDefYes;
const SMsgBtnList MsgBtnsYesNoCancelDefNo = MsgBtnCancel + MsgBtnsYesNoDefNo;
const SMsgBtnList MsgBtnsYesNoCancelDefCancel = kDefaultCancel + MsgBtnsYesNo;
const SMsgBtnList MsgBtnsExitCancel = MsgBtnCancel + MsgBtnExit;
const SMsgBtnList MsgBtnsExitCancelDefExit = MsgBtnCancel + kDefaultExit;
const SMsgBtnList MsgBtnsExitCancelDefCancel = kDefaultCancel + MsgBtnExit;
