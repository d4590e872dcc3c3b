#include "app/teacher/roster_dialogs.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "app/shell/box_screen.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/selection_options.h"
#include "app/teacher/texts.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/commands.h"
#include "maker/application/login_name_item.h"
#include "maker/application/texts.h"

namespace {

constexpr int32_t kMargin = 24;
constexpr SSize kButtonSize{110, 26};

// A box with two buttons that stand as in all messages: on the left the one for Escape, which
// closes the box, and on the right the one that Return presses.
class SRosterBoxScreen : public SBoxScreen {
 public:
  using SBoxScreen::SBoxScreen;

  // Whoever closes the window means the left button, too.
  bool DoCommand(uint16_t command) override {
    if (command != kCmdClose && command != kCmdCancel) return SBoxScreen::DoCommand(command);
    Cancel();
    return true;
  }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (code != kNotifyActivated) return false;
    if (id == kOkButton) Confirm();
    if (id == kCancelButton) Cancel();
    return true;
  }

 protected:
  enum ControlId : uint16_t { kOkButton = 1, kCancelButton, kList };

  virtual void Confirm() = 0;
  virtual void Cancel() { GetHost()->EndModal(kMsgCancel); }

  // OK is the first that Tab finds behind the fields: many press it once more before Return.
  void AddButtons(STextId okText, STextId cancelText) {
    constexpr int32_t kStep = kButtonSize.cx + 10;
    const SPoint last(size_.cx - kMargin - kButtonSize.cx, size_.cy - kMargin - kButtonSize.cy);
    AddButton(ok_, kOkButton, okText, SRect(last, kButtonSize));
    AddButton(cancel_, kCancelButton, cancelText, SRect({last.x - kStep, last.y}, kButtonSize),
              kKeyEscape);
  }

  SBoxButton ok_, cancel_;
};

// --- Names

class SAddNameScreen : public SRosterBoxScreen {
 public:
  SAddNameScreen(SScreenContainer* dialog, const SAddNameDialog::Form& form,
                 SAddNameDialog::Take take)
      : SRosterBoxScreen(dialog, {360, HasLastName(form) ? 216 : 176}),
        takesMore_(form.takesMore),
        take_(std::move(take)) {
    title_.Setup({kMargin, kMargin}, form.titleText, titleFont_, box_look::kText);
    title_.SetContainer(GetContainer());
    const bool hasLastName = HasLastName(form);
    AddField(first_, hasLastName ? text::kFirstNameLabel : text::kNameLabel, form.name.firstName);
    if (hasLastName) AddField(last_, text::kLastNameLabel, form.name.lastName);
    result_.Setup({kMargin, top_}, "", font_, box_look::kText);
    result_.SetContainer(GetContainer());
    AddButtons(takesMore_ ? text::kAddButton : text::kOkButton,
               takesMore_ ? text::kDoneButton : text::kCancelButton);
  }

  void Opened() override {
    ok_.MakeDefault();
    first_.field.TakeFocus();
    first_.field.SelectAll();
  }

 private:
  struct Entry {
    SSobStdStaticText label;
    SBoxEditText field;
  };

  static bool HasLastName(const SAddNameDialog::Form& form) {
    return form.isStudent &&
           (STPWApp::Get().GetOptions().separateLastName || !form.name.lastName.IsEmpty());
  }

  void AddField(Entry& entry, STextId textId, const SString& text) {
    constexpr int32_t kLabelWidth = 100, kHeight = 28, kLongest = 40;
    const int32_t middle = kMargin + kLabelWidth;
    entry.label.Create(textId, {kMargin, top_, middle, top_ + kHeight}, font_, HAlign::kLeft,
                       VAlign::kMiddle);
    entry.field.Create(text, HAlign::kLeft, {middle, top_, size_.cx - kMargin, top_ + kHeight},
                       font_);
    entry.field.SetAlignment(HAlign::kLeft, VAlign::kMiddle);
    // A name from a list may be longer than one that is typed, and isn't cut by looking at it.
    entry.field.SetMaxLength(std::max(kLongest, text.GetLength()));
    entry.label.SetContainer(GetContainer());
    entry.field.SetContainer(GetContainer());
    top_ += kHeight + 10;
  }

  static SString GetName(const Entry& entry) { return TidyName(entry.field.GetText()); }

  void Confirm() override {
    if (Take() && !takesMore_) GetHost()->EndModal(kMsgOk);
  }

  // A name that was typed last isn't lost.
  void Cancel() override {
    const SString name = FormatRosterName({GetName(first_), GetName(last_), ""});
    if (takesMore_ && !name.IsEmpty()) {
      const SString question = SString().FormatArgs(text::kAskAddName, name);
      if (MessageBoxText(question, MsgBtnsYesNoDefYes, kQuestionIcon) == kMsgYes && !Take()) return;
    }
    SRosterBoxScreen::Cancel();
  }

  // Takes the name that was typed. Unless that closes the box, the fields are there for the next
  // name, or for a better one.
  bool Take() {
    const SString first = GetName(first_), last = GetName(last_);
    const bool isTaken = !first.IsEmpty() && take_(first, last);
    if (first.IsEmpty()) MessageBoxOKByID(text::kPleaseTypeName);
    if (isTaken && takesMore_) {
      result_.SetText(SString().FormatArgs(text::kWasAdded, FormatRosterName({first, last, ""})));
      first_.field.SetText("");
      last_.field.SetText("");
    }
    first_.field.TakeFocus();
    first_.field.SelectAll();
    return isTaken;
  }

  const SProductFont titleFont_{16};
  const bool takesMore_;
  const SAddNameDialog::Take take_;
  int32_t top_ = 56;
  STextSob title_, result_;
  Entry first_, last_;
};

// --- Classes

// None is chosen at first: a hasty Return must not move anybody.
class SChooseClassScreen : public SRosterBoxScreen {
 public:
  SChooseClassScreen(SScreenContainer* dialog, const SString& question, const SLoginList& classes,
                     int& chosen)
      : SRosterBoxScreen(dialog, {340, 320}), chosen_(chosen) {
    constexpr int32_t kBarWidth = 16;
    const SRect list{kMargin, 64, size_.cx - kMargin - kBarWidth, 250};
    question_.Create(QuoteLabel(question), {kMargin, kMargin, size_.cx - kMargin, list.top}, font_,
                     HAlign::kLeft, VAlign::kTop);
    list_.SetBoundsAndFont(list, font_);
    list_.SetId(kList);
    list_.SetReceiver(this);
    JoinScrollBar(list_, bar_);
    for (const SLoginNameObj& name : classes) {
      list_.AddItem(std::make_unique<ICtrlLoginNameItem>(name, FormatRosterName(name)));
    }
    for (SSob* object :
         {static_cast<SSob*>(&question_), static_cast<SSob*>(&list_), static_cast<SSob*>(&bar_)}) {
      object->SetContainer(GetContainer());
    }
    AddButtons(text::kOkButton, text::kCancelButton);
    ok_.SetEnabled(false);
  }

  void Opened() override {
    ok_.MakeDefault();
    list_.TakeFocus();
  }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (id == kList) ok_.SetEnabled(list_.GetValue() >= 0);
    if (id == kList && code == kNotifyDoubleClick) Confirm();
    return SRosterBoxScreen::ReceiveCtrlNotify(id, code);
  }

 private:
  void Confirm() override {
    chosen_ = list_.GetValue();
    GetHost()->EndModal(kMsgOk);
  }

  int& chosen_;
  SSobStdStaticText question_;
  SBoxScrollBar bar_;
  SBoxList list_;
};

}  // namespace

SAddNameDialog::SAddNameDialog(const Form& form, Take take) {
  SetScreen(std::make_unique<SAddNameScreen>(this, form, std::move(take)));
}

const SLoginNameObj* ChooseClass(const SString& question, const SLoginList& classes) {
  int chosen = -1;
  SScreenDialog dialog;
  dialog.SetScreen(std::make_unique<SChooseClassScreen>(&dialog, question, classes, chosen));
  dialog.DoModal();
  return chosen < 0 ? nullptr : &classes[chosen];
}

bool ConfirmMoves(const SMissionMoves& moves) {
  const auto& [back, ahead] = moves;
  if (back.count == 0 && ahead.count < 2) return true;
  const auto who = [](const SMovedStudents& students) {
    return students.count == 1
               ? FormatRosterName(students.student)
               : SString().FormatArgs(text::kSeveralStudents, std::to_string(students.count));
  };
  const STextId question = ahead.count == 0  ? text::kAskSendBack
                           : back.count == 0 ? text::kAskMoveAhead
                                             : text::kAskSendBackAndAhead;
  const SMovedStudents& first = back.count > 0 ? back : ahead;
  return MessageBoxText(
             SString().FormatArgs(question, who(first), std::to_string(first.mission), who(ahead)),
             MsgBtnsYesNoDefNo, kExclamationIcon) == kMsgYes;
}
