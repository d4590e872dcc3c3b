// The buttons of message boxes, as lists that are put together where they are needed:
//
//   MessageBoxText(text, MsgBtnsYesNoDefNo, kQuestionIcon);
//   MessageBoxText(text, MsgBtnDontLeave + SMsgDefaultBtn(MsgBtnLeaveProgram), kStopIcon);
//
// A box answers the value of the button that was pressed.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/foundation/string.h"

class SSobCtrlButton;

struct SMsgBtn {
  SMsgBtn(const SString& text, uint16_t result) : label(text), value(result) {}
  // A button that is there already; the box takes it as it is.
  SMsgBtn(std::shared_ptr<SSobCtrlButton> button, uint16_t result)
      : control(std::move(button)), value(result) {}

  std::shared_ptr<SSobCtrlButton> control;
  SString label;  // with '&' before its mnemonic; empty: the box leaves it out
  uint16_t value;
  bool isDefault = false;  // what Return presses
};

// A button as the default one of its box.
struct SMsgDefaultBtn : SMsgBtn {
  explicit SMsgDefaultBtn(const SMsgBtn& button) : SMsgBtn(button) { isDefault = true; }
};

// Added to a button or list: standard buttons, even where the pool has pictures for them.
struct SMsgBtnStdLook {};
inline constexpr SMsgBtnStdLook MsgBtnStdLook;

class SMsgBtnList {
 public:
  SMsgBtnList() = default;
  SMsgBtnList(const SMsgBtn& button) : buttons_{button} {}

  void Init() { *this = SMsgBtnList(); }
  void Append(const SMsgBtn& button) { buttons_.push_back(button); }
  int GetCount() const { return static_cast<int>(buttons_.size()); }
  const SMsgBtn& operator[](int index) const { return buttons_[index]; }
  auto begin() const { return buttons_.begin(); }
  auto end() const { return buttons_.end(); }

  void SetFlag(bool stdLook) { stdLook_ = stdLook; }
  SMsgBtnList WithFlag(bool stdLook) const;
  bool HasStdLook() const { return stdLook_; }

  // What a box answers that was closed without a button: the value of the one that does least harm,
  // such as Cancel or No.
  uint16_t GetCancelValue() const;

 private:
  std::vector<SMsgBtn> buttons_;  // from left to right
  bool stdLook_ = false;
};

SMsgBtnList operator+(SMsgBtnList first, const SMsgBtnList& second);
SMsgBtnList operator+(const SMsgBtnList& list, SMsgBtnStdLook);
SMsgBtnList operator+(SMsgBtnStdLook, const SMsgBtnList& list);

// What the standard buttons answer.
enum MsgResult : uint16_t {
  kMsgOk = 1,
  kMsgCancel = 2,
  kMsgYes = 3,
  kMsgNo = 4,
  kMsgExit = 5,
  kMsgAbort = 0xFFFF,
};

extern const SMsgBtn MsgBtnOK, MsgBtnCancel, MsgBtnYes, MsgBtnNo, MsgBtnAbort, MsgBtnExit,
    MsgBtnLeaveProgram, MsgBtnDontLeave;

// "Def" names the default button.
extern const SMsgBtnList MsgBtnsOK, MsgBtnsOKCancel, MsgBtnsOKCancelDefOK, MsgBtnsOKCancelDefCancel,
    MsgBtnsYesNo, MsgBtnsYesNoDefYes, MsgBtnsYesNoDefNo, MsgBtnsYesNoCancel,
    MsgBtnsYesNoCancelDefYes, MsgBtnsYesNoCancelDefNo, MsgBtnsYesNoCancelDefCancel,
    MsgBtnsExitCancel, MsgBtnsExitCancelDefExit, MsgBtnsExitCancelDefCancel;
