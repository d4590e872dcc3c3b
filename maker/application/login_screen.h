#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/media/screens/sob_screen.h"
#include "maker/application/texts.h"
#include "maker/people/login_name.h"
#include "maker/people/typed_name.h"

class IControl;
class ICtrlList;
class SOrbApp;
class SSobCtrlButton;
class SSobCtrlEditText;
class SSobCtrlList;
class SSobCtrlScrollBar;
class SSound;
class SSprite;

// The page on which a student logs on: he chooses a class, where there are several, and then his
// name, or types it.
//
// Either a row is chosen or a name is typed. The fields show the name of the chosen row until it is
// changed there; then only what was typed counts. That goes into the fields wherever the focus is;
// without them it selects its row. A whole name says who it is. Anything else brings up the names
// that come close, and nobody is logged on or new without a click on that. Where none does, the
// page first asks for the class or the part of the name that is missing.
//
// It stands in two looks, as the maker's setting `pictureLook` says. In the picture look everything
// is drawn from the pool "LOGIN", and the pictures say where they lie. Where there are classes to
// choose from, the pictures with the ending "_NETWORK" are used. The standard look needs no art, so
// the pool may be empty.
//
// Products derive from it to add what they like in `Started`, `CreateScreenParts` and
// `LayoutLists`.
class SOrbLoginScreen : public SSobScreen {
 public:
  explicit SOrbLoginScreen(SScreenContainer* host, bool noBackground = false);
  ~SOrbLoginScreen() override;

  void Started() override;  // builds the page
  void Opened() override;
  bool IsTypedInto() override { return true; }  // a letter is one of a name, wherever the focus is
  bool MouseMoveHook(const SPoint& point) override;
  void DoubleClick(const SPoint& point) override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override;

 protected:
  // Ids of the controls.
  enum ControlId : uint16_t {
    kClassList = 0,
    kStudentList = 1,
    kContinueButton = 2,  // also the one for the old game
    kHelpButton = 3,
    kNewGameButton = 4,
    kFirstNameField = 5,
    kLastNameField = 6,
  };

  // --- Building, in this order. The first one makes everything of the picture look; the other one
  // places the lists and the name fields. Their widths follow from the settings.
  virtual void CreateScreenParts();
  virtual void LayoutLists();

  // --- What the student is told; %1 in the hint is the button that he presses then.
  virtual STextId GetTypeFirstNameHintId() const {
    return lastNameField_ ? text::kHintTypeFirstName : text::kHintNewStudent;
  }
  virtual STextId GetSelectNameMsgId() const { return text::kFirstSelectName; }
  enum class Hint { kClass, kList, kName };
  // Spoken instead of shown, where the product has such sounds. Any key or movement ends it.
  virtual SSound* GetHintSound(Hint) { return nullptr; }

  // Whether there are classes to choose from.
  bool ShowsClasses() const;
  // Whether a class has to be chosen before anything else.
  bool IsClassMissing() const;
  void FillClassList();
  void FillStudentList();
  // Reads the students of the present class anew and shows them; without a class, none.
  void ReloadStudents();
  // Follows a change in the list of classes, also to no class at all.
  void ClassSelected();

  SOrbApp& app_;

  // Null where the look or the options have no use for them.
  std::unique_ptr<SSobCtrlButton> continueButton_, exitButton_, helpButton_, newGameButton_,
      oldGameButton_;
  std::unique_ptr<SSobCtrlList> classList_, studentList_;
  std::unique_ptr<SSobCtrlScrollBar> classScrollBar_, studentScrollBar_;
  std::unique_ptr<SSobCtrlEditText> firstNameField_, lastNameField_;
  SSprite* classListLabel_ = nullptr;  // picture look
  SSprite* studentListLabel_ = nullptr;

  SRect firstNameRect_{237, 332, 410, 352};
  SRect lastNameRect_{237, 355, 410, 375};
  bool wantsHelpButton_ = false;  // to be set before the page is built

 private:
  // --- The two looks
  void CreateListDecorations();
  void CreateStandardControls();
  void CreateStandardButtons();
  std::unique_ptr<SSobCtrlButton> MakePictureButton(const char* name, uint16_t id);
  std::unique_ptr<SSobCtrlScrollBar> MakePictureScrollBar(const char* name);
  SSprite* AddPicture(const SString& name, int layer, bool required);
  template <class Sob>
  Sob& AddDecoration(int layer);
  SString GetPictureName(const char* name) const;

  // --- The rest of the building
  void SetUpButton(SSobCtrlButton& button, uint16_t id);
  void SetUpList(SSobCtrlList& list, SSobCtrlScrollBar& bar, uint16_t id, int32_t width);
  void SetUpNameFields();
  void SetUpField(SSobCtrlEditText& field, const SRect& rect, uint16_t id);
  void SetUpKeys();
  bool HasTwoButtons() const;  // old game and new game
  std::vector<SSobCtrlButton*> GetLogOnButtons() const;
  int32_t GetNamesWidth() const;

  // --- From a choice to the game
  // A log-on begins with a button or a double click, and is seen to in the idle step. What the
  // student does meanwhile must not change who he is.
  static constexpr uint32_t kHoldChoice = 1;  // the message by which a button says so at once
  void HoldChoice(bool hold);
  bool LogInStudent(uint16_t button);
  bool ChooseStudent();
  SLoginNameObj GetTypedName() const;
  bool IsPartMissing(const SLoginNameObj& typed) const;
  bool ChooseByName(const SLoginNameObj& typed);
  bool AskForMissingPart(const SLoginNameObj& newcomer);  // false: nothing is missing
  std::vector<SString> FormatNames(const std::vector<SListedStudent>& listed) const;
  bool IsOfChosenClass(const SListedStudent& listed) const;
  bool IsInClassOf(const SListedStudent& listed) const;
  bool LogOnListed(const SListedStudent& listed);
  bool AddStudent(const SString& first, const SString& last);
  bool LogOn(const SLoginNameObj& student);
  bool CheckPassword();
  bool OpenStudentGame();
  void StudentSelected();
  void ForgetStudent();
  void BeginAnew();  // forgets what was typed, since the next one may be somebody else; a row stays
  void Tell(STextId textId) const;
  void ShowHint(bool withText);
  void AskFor(IControl& control);
  bool StopHint();

  // --- Keys
  bool IsLogOnButtonPressed() const;
  bool IsOfName(const KeyEvent& event, char ch) const;
  void GoToNameField(char ch);
  void SearchStudent(char ch);
  int FindSearchedRow() const;  // the first one that begins so; -1: none
  bool ChooseByArrow(uint8_t code, const KeyEvent& event, char ch);

  const bool pictureLook_;
  const bool noBackground_;
  std::vector<std::unique_ptr<SSob>> decorations_;
  uint16_t titleFont_ = 0;
  SWeakRef<SSound> hintSound_;
  bool isChoiceHeld_ = false;
  const IControl* asked_ = nullptr;        // what a newcomer was asked to fill in or choose last
  SSobCtrlEditText* nameField_ = nullptr;  // where the caret was last
  SString searchedName_;                   // what was typed where there are no fields for a name
};
