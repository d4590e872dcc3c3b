#include "maker/application/password_dialog.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/skinned/dib_buttons.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/events/key_codes.h"
#include "maker/application/special_edit_text.h"
#include "maker/application/texts.h"
#include "maker/people/texts.h"

namespace {

constexpr uint16_t kChangeButton = 0;
constexpr uint16_t kOkButton = 1;
constexpr uint16_t kCancelButton = 2;
constexpr int kControlLayer = 1;

// What the pages of the dialog have in common: labels, fields, buttons, and on their right a lock
// with the name of whose password is asked for.
class SOrbGenericPasswordDialogScreen : public OrbMessageBoxBaseScreen {
 public:
  SOrbGenericPasswordDialogScreen(SScreenContainer* host, const SPasswordStore& store)
      : OrbMessageBoxBaseScreen(host), store_(store) {
    SetSize({320, 240});
    if (SOrbDib* picture = SDatFileManager::GetPoolDib("PW_LOCK", false)) {
      lock_.SetDib(picture);
      lock_.MoveTo({225, 56});
      lock_.SetLayer(kControlLayer);
      lock_.SetContainer(GetContainer());
    }
    owner_.SetupStyled({180, 102, 310, 152}, store.GetOwner(), kSystemFont, gMsgBoxStyle.textColor,
                       HAlign::kCenter);
    owner_.SetLayer(kControlLayer);
    owner_.SetContainer(GetContainer());
  }

  // Return presses OK, wherever the focus is.
  void Opened() override {
    ok_->MakeDefault();
    fields_.front().edit->TakeFocus();
  }

  // The pictures of the buttons show which one Return presses.
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override {
    if (hasPictures_) return std::make_unique<SSobCtrlEmptyDefaultRing>();
    return OrbMessageBoxBaseScreen::CreateDefaultRing();
  }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (code != kNotifyActivated) return false;
    if (id == kOkButton && IsComplete()) Confirm();
    if (id == kCancelButton) GetHost()->EndModal(kCancelButton);
    if (id == kChangeButton) ChangePassword();
    return true;
  }

 protected:
  // Called once every field has been filled in.
  virtual void Confirm() = 0;
  virtual void ChangePassword() {}

  void Accept() { GetHost()->EndModal(SOrbPasswordDialog::kAccepted); }

  // What is typed next takes the place of what was wrong.
  void Complain(STextId textId, SSobSpecialEditText& field) {
    MessageBoxOKByID(textId);
    field.TakeFocus();
    field.SelectAll();
  }

  void AddLabel(const SString& text, const SRect& rect) {
    Add<SSobStdStaticText>().Create(text, rect, kSystemFont, HAlign::kLeft, VAlign::kTop);
  }

  // `missing` is said when OK is pressed while the field is empty.
  SSobSpecialEditText& AddField(const SRect& rect, STextId missing) {
    auto& field = Add<SSobSpecialEditText>();
    field.SetBounds(rect);
    fields_.push_back({&field, missing});
    return field;
  }

  // Adds a button, drawn from that picture of the pool, or in the standard look when there is none.
  // OK comes first, since many press Tab once more before Return.
  void AddButton(STextId textId, uint16_t id, const SRect& rect, const char* picture) {
    const SString label = textId;
    SSobCtrlButton* button;
    if (SAnimation* drawn = SDatFileManager::GetPoolAnimation(picture, false)) {
      auto& added = Add<SSobDibButton>(id);
      added.SetAnimation(drawn);
      added.MoveTo(rect.GetTopLeft());
      added.SetLabel(label);
      added.ShortcutFromLabel(false);
      button = &added;
      hasPictures_ = true;
    } else {
      auto& added = Add<SSobStdButton>(id);
      added.Create(label, rect, kSystemFont);
      button = &added;
    }
    if (id == kCancelButton) button->SetShortcutKey(kKeyEscape);
    if (id == kOkButton) ok_ = button;
  }

  SPasswordStore store_;
  bool mayBeEmpty_ = false;  // all fields together

 private:
  struct Field {
    SSobSpecialEditText* edit;
    STextId missing;
  };

  // An empty field is one that was forgotten, so Return leads through the fields one by one.
  bool IsComplete() {
    const auto isEmpty = [](const Field& field) { return field.edit->GetRealText().IsEmpty(); };
    const auto empty = std::ranges::find_if(fields_, isEmpty);
    const auto isLeft = [](const Field& field) { return field.edit->IsLeftEmpty(); };
    if (empty == fields_.end() || (mayBeEmpty_ && std::ranges::all_of(fields_, isLeft))) {
      return true;
    }
    Complain(empty->missing, *empty->edit);
    return false;
  }

  template <class Control>
  Control& Add(uint16_t id = 0xFFFF) {
    auto object = std::make_unique<Control>();
    Control& control = *object;
    control.SetId(id);
    control.SetReceiver(this);
    control.SetLayer(kControlLayer);
    control.SetContainer(GetContainer());
    controls_.push_back(std::move(object));
    return control;
  }

  SSprite lock_;
  STextSob owner_;
  std::vector<std::unique_ptr<SSob>> controls_;
  std::vector<Field> fields_;
  SSobCtrlButton* ok_ = nullptr;
  bool hasPictures_ = false;
};

// Takes a new password twice, and before that the old one when there is one. A teacher who has none
// may go on without, and is asked again the next time. A student who presses Return twice would do
// so unread, and anybody could then choose his password.
class SOrbNewPasswordDialogScreen : public SOrbGenericPasswordDialogScreen {
 public:
  SOrbNewPasswordDialogScreen(SScreenContainer* host, const SPasswordStore& store, bool asksOld)
      : SOrbGenericPasswordDialogScreen(host, store) {
    mayBeEmpty_ = store.IsTeachers() && !asksOld;
    if (asksOld) old_ = &AddLabelledField(text::kEnterOldPassword, text::kOldPasswordMissing);
    first_ = &AddLabelledField(text::kEnterNewPassword, text::kNewPasswordMissing);
    second_ = &AddLabelledField(text::kVerifyNewPassword, text::kNewPasswordNotRepeated);
    AddButton(text::kOkButton, kOkButton, {190, 194, 300, 218}, "PW_OK");
    AddButton(text::kCancelButton, kCancelButton, {190, 154, 300, 178}, "PW_CANCEL");
  }

 private:
  SSobSpecialEditText& AddLabelledField(STextId label, STextId missing) {
    const int32_t top = std::exchange(top_, top_ + 70);
    AddLabel(label, {20, top, 170, top + 24});
    return AddField({20, top + 24, 170, top + 48}, missing);
  }

  void Confirm() override {
    SString stored;
    if (old_ && !store_.Load(&stored)) return;
    if (old_ && old_->GetRealText() != stored) return Complain(text::kOldPasswordWrong, *old_);
    if (first_->GetRealText() != second_->GetRealText()) {
      second_->SetText("");
      return Complain(text::kNewPasswordsDiffer, *first_);
    }
    // The store has told the user when it fails.
    if (store_.Save(first_->GetRealText())) Accept();
  }

  int32_t top_ = 20;
  SSobSpecialEditText* old_ = nullptr;
  SSobSpecialEditText* first_;
  SSobSpecialEditText* second_;
};

class SOrbPasswordDialogScreen : public SOrbGenericPasswordDialogScreen {
 public:
  SOrbPasswordDialogScreen(SScreenContainer* host, const SPasswordStore& store, bool otherDatabase)
      : SOrbGenericPasswordDialogScreen(host, store) {
    if (otherDatabase) {
      AddLabel(text::kEnterDatabasePassword, {20, 20, 300, 68});
      field_ = &AddField({20, 74, 200, 98}, text::kPasswordMissing);
    } else {
      AddLabel(text::kEnterPassword, {20, 20, 300, 44});
      field_ = &AddField({20, 50, 200, 74}, text::kPasswordMissing);
    }
    AddButton(text::kOkButton, kOkButton, {150, 200, 300, 224}, "PW_OK_WIDE");
    AddButton(text::kCancelButton, kCancelButton, {150, 165, 300, 189}, "PW_CANCEL_WIDE");
    if (!otherDatabase) {
      AddButton(text::kChangePasswordButton, kChangeButton, {20, 105, 170, 129}, "PW_CHANGE");
    }
  }

 private:
  void Confirm() override {
    SString stored;
    if (!store_.Load(&stored)) return;
    if (field_->GetRealText() != stored) return Complain(text::kPasswordWrong, *field_);
    Accept();
  }
  void ChangePassword() override {
    SOrbPasswordDialog(SOrbPasswordDialog::kChange, store_).DoModal();
  }

  SSobSpecialEditText* field_;
};

std::unique_ptr<SScreen> MakeScreen(SScreenContainer* host, SOrbPasswordDialog::Mode mode,
                                    const SPasswordStore& store) {
  switch (mode) {
    case SOrbPasswordDialog::kNew:
    case SOrbPasswordDialog::kChange:
      return std::make_unique<SOrbNewPasswordDialogScreen>(host, store,
                                                           mode == SOrbPasswordDialog::kChange);
    default:
      return std::make_unique<SOrbPasswordDialogScreen>(host, store,
                                                        mode == SOrbPasswordDialog::kOtherDatabase);
  }
}

}  // namespace

SOrbPasswordDialog::SOrbPasswordDialog(Mode mode, const SPasswordStore& store) {
  constexpr STextId kTitles[] = {text::kPasswordTitle, text::kChangePasswordTitle,
                                 text::kNewPasswordTitle, text::kPasswordTitle};
  if (store.GetState() == SPasswordState::kNotSet) mode = kNew;
  SetTitle(kTitles[mode]);
  SetScreen(MakeScreen(this, mode, store));
}

bool AskTeacherPassword(SUserStore& store) {
  const SPasswordStore password = SPasswordStore::ForTeacher(store);
  if (password.GetState() == SPasswordState::kNoStore) {
    MessageBoxOKByID(text::kPasswordNotFound);
    return false;
  }
  return SOrbPasswordDialog(SOrbPasswordDialog::kEnter, password).AskUser();
}

bool AskStudentPassword(SUserStore& store, const SLoginNameObj& classLogin,
                        const SLoginNameObj& student) {
  return SOrbPasswordDialog(SOrbPasswordDialog::kEnter,
                            SPasswordStore::ForStudent(store, classLogin, student))
      .AskUser();
}
