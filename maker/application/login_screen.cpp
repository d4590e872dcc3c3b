#include "maker/application/login_screen.h"

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/skinned/dib_buttons.h"
#include "framework/controls/skinned/dib_scroll_bar.h"
#include "framework/controls/standard/draw_frame.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/controls/standard/std_list.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "framework/media/objects/image_sob.h"
#include "framework/media/objects/sprites.h"
#include "framework/media/objects/text_sob.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/menus/commands.h"
#include "maker/application/orb_app.h"
#include "maker/application/texts.h"

namespace {

constexpr int kBackgroundLayer = 0;
constexpr int kLabelLayer = 1;
constexpr int kFrameLayer = 3;
constexpr int kControlLayer = 4;
constexpr int kHighlightLayer = 5;
constexpr int kScrollBarLayer = 6;

constexpr int32_t kRowMargins = 11;  // around the names in a list
constexpr int32_t kScrollBarWidth = 16;
constexpr int32_t kButtonGap = 15;

}  // namespace

SOrbLoginScreen::SOrbLoginScreen(SScreenContainer* host, bool noBackground)
    : SSobScreen(host, SOrbApp::Get().GetLoginScreenName(), nullptr, false),
      app_(SOrbApp::Get()),
      pictureLook_(app_.GetSettings().pictureLook),
      noBackground_(noBackground) {
  if (!pictureLook_) LoadExtraPool("SMSGBOX");
}

SOrbLoginScreen::~SOrbLoginScreen() {
  // The lists refer to each other, so they let go before either ends.
  for (SSobCtrlList* list : {classList_.get(), studentList_.get()}) {
    if (!list) continue;
    list->AttachScrollBar(kVertical, nullptr);
    list->ClearLinks();
  }
  for (SSobCtrlEditText* field : {firstNameField_.get(), lastNameField_.get()}) {
    if (!field) continue;
    field->SetFocusPicture(nullptr);
    field->ClearLinks();
  }
  if (titleFont_) ReleaseFont(titleFont_);
  app_.SetLoginBusy(false);
}

bool SOrbLoginScreen::ShowsClasses() const { return !app_.GetLoginLists().studentsOnly; }

bool SOrbLoginScreen::HasTwoButtons() const {
  return app_.GetSettings().gameFiles && !app_.GetOptions().autoGameSaving;
}

// A picture always has room for both names.
int32_t SOrbLoginScreen::GetNamesWidth() const {
  const SMakerSettings& settings = app_.GetSettings();
  const bool hasBoth = pictureLook_ || app_.GetOptions().separateLastName;
  return settings.firstNameWidth + (hasBoth ? settings.lastNameWidth : 0);
}

void SOrbLoginScreen::Started() {
  app_.GetGameFiles().InitNewGame(app_.GetGame());
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  pictureLook_ ? CreateScreenParts() : CreateStandardControls();
  LayoutLists();
  SetUpKeys();

  const SMakerSettings& settings = app_.GetSettings();
  if (classList_) {
    const int32_t width =
        settings.classNameWidth < 0 ? settings.firstNameWidth : settings.classNameWidth;
    SetUpList(*classList_, *classScrollBar_, kClassList, width + kRowMargins);
    FillClassList();
    classList_->TakeFocus();
  }
  SetUpList(*studentList_, *studentScrollBar_, kStudentList, GetNamesWidth() + kRowMargins);
  if (!classList_) FillStudentList();
  SetUpNameFields();
  GetContainer()->EndChange();
}

void SOrbLoginScreen::SetUpNameFields() {
  if (!firstNameField_) return;
  nameField_ = firstNameField_.get();
  firstNameRect_.right = firstNameRect_.left + app_.GetSettings().firstNameWidth;
  SetUpField(*firstNameField_, firstNameRect_, kFirstNameField);
  if (lastNameField_) {
    lastNameRect_.right = lastNameRect_.left + app_.GetSettings().lastNameWidth;
    SetUpField(*lastNameField_, lastNameRect_, kLastNameField);
  }
  if (!classList_ && studentList_->GetItemCount() == 0) firstNameField_->TakeFocus();
}

// The pictures of the buttons show the default one.
std::unique_ptr<ICtrlDefaultRing> SOrbLoginScreen::CreateDefaultRing() {
  if (pictureLook_) return std::make_unique<SSobCtrlEmptyDefaultRing>();
  return SSobScreen::CreateDefaultRing();
}

// --- What both looks have in common

template <class Sob>
Sob& SOrbLoginScreen::AddDecoration(int layer) {
  auto object = std::make_unique<Sob>();
  Sob& added = *object;
  added.SetLayer(layer);
  added.SetContainer(GetContainer());
  decorations_.push_back(std::move(object));
  return added;
}

void SOrbLoginScreen::SetUpButton(SSobCtrlButton& button, uint16_t id) {
  button.SetId(id);
  button.SetReceiver(this);
  button.SetLayer(kControlLayer);
  button.SetContainer(GetContainer());
}

void SOrbLoginScreen::SetUpList(SSobCtrlList& list, SSobCtrlScrollBar& bar, uint16_t id,
                                int32_t width) {
  SRect rect = list.GetBounds();
  rect.right = rect.left + width;
  list.SetBounds(rect);
  if (!pictureLook_) {
    bar.SetBounds({rect.right, rect.top, rect.right + kScrollBarWidth, rect.bottom});
    auto& frame = AddDecoration<SSobStdGroupBox>(kFrameLayer);
    frame.Create(id == kClassList ? text::kClasses : text::kStudents, HAlign::kCenter,
                 {rect.left - 20, rect.top - 20, rect.right + 36, rect.bottom + 20},
                 app_.GetInterfaceFont());
    list.AddLink(LinkEvent::kFocusGained, &frame, LinkAction::kValueOne);
    list.AddLink(LinkEvent::kFocusLost, &frame, LinkAction::kValueNone);
  }
  bar.SetLayer(kScrollBarLayer);
  bar.SetContainer(GetContainer());
  list.AttachScrollBar(kVertical, &bar);
  list.SetId(id);
  list.SetReceiver(this);
  list.SetFont(app_.GetInterfaceFont());
  list.SetLayer(kControlLayer);
  list.SetContainer(GetContainer());
}

void SOrbLoginScreen::SetUpField(SSobCtrlEditText& field, const SRect& rect, uint16_t id) {
  field.SetId(id);
  field.SetReceiver(this);
  if (!pictureLook_) {
    auto& frame = AddDecoration<SSobStdGroupBox>(kFrameLayer);
    frame.Create("", HAlign::kCenter,
                 {rect.left - 5, rect.top - 5, rect.right + 7, rect.bottom + 7},
                 app_.GetInterfaceFont());
    field.SetFocusPicture(&frame);
    field.AddLink(LinkEvent::kFocusGained, &frame, LinkAction::kValueOne);
    AddDecoration<STextSob>(kFrameLayer)
        .SetupStyled({5, rect.top, rect.left - 10, rect.bottom}, text::kNewStudent,
                     app_.GetInterfaceFont(), 0, HAlign::kRight);
  }
  field.SetMaxLength(lastNameField_ ? kNameWidth : 2 * kNameWidth + 1);  // or both names in one
  field.SetAlignment(HAlign::kLeft, VAlign::kMiddle);
  field.SetTextFont(app_.GetInterfaceFont());
  field.SetBounds(rect);
  // Either a row is chosen or a name is typed.
  field.AddLink(LinkEvent::kTextChanged, studentList_.get(), LinkAction::kValueNone);
  field.SetLayer(kControlLayer);
  field.SetContainer(GetContainer());
}

std::vector<SSobCtrlButton*> SOrbLoginScreen::GetLogOnButtons() const {
  std::vector<SSobCtrlButton*> buttons{continueButton_.get(), oldGameButton_.get(),
                                       newGameButton_.get()};
  std::erase(buttons, nullptr);
  return buttons;
}

void SOrbLoginScreen::SetUpKeys() {
  const auto key = [](uint16_t modifiers, uint8_t code) {
    return static_cast<uint16_t>(modifiers | code);
  };
  const auto letter = [&](char c) { return key(kModAlt, CharToKeyCode(c)); };
  if (continueButton_) continueButton_->SetShortcutKey(letter(pictureLook_ ? 'd' : 'c'));
  if (newGameButton_) newGameButton_->SetShortcutKey(letter('n'));
  if (oldGameButton_) oldGameButton_->SetShortcutKey(letter('o'));
  if (helpButton_) helpButton_->SetShortcutKey(kKeyF1);
  exitButton_->SetShortcutKey(key(kModAlt, kKeyF4));
  exitButton_->SetReceiver(nullptr);
  exitButton_->SetAction(std::make_unique<SMsgAction>(std::make_unique<SCommandMsg>(kCmdExit)));
  for (SSobCtrlButton* button : GetLogOnButtons()) {
    button->SetAction(std::make_unique<SMsgAction>(std::make_unique<SCodeMsg>(this, kHoldChoice, 0),
                                                   SMsg::kAtOnce));
  }
  GetLogOnButtons().front()->MakeDefault();
}

void SOrbLoginScreen::LayoutLists() {
  constexpr int32_t kListTop = 105, kListHeight = 180;
  const SMakerSettings& settings = app_.GetSettings();
  const int32_t centre = settings.contentSize.cx / 2;
  const int32_t half = GetNamesWidth() / 2;
  const int32_t bottom = kListTop + kListHeight;
  firstNameRect_ = {centre - half, 325, centre + half, 355};
  if (!pictureLook_) lastNameRect_ = SRect(firstNameRect_).Offset(0, 43);
  if (!classList_) {
    studentList_->SetBounds({centre - half - 13, kListTop, centre + half + 13, bottom});
    return;
  }
  const int32_t classWidth =
      settings.classNameWidth < 0 ? settings.firstNameWidth : settings.classNameWidth;
  classList_->SetBounds({centre - 56 - classWidth, kListTop, centre - 56, bottom});
  studentList_->SetBounds({centre + 40, kListTop, centre + 40 + GetNamesWidth(), bottom});
}

// --- The picture look

SString SOrbLoginScreen::GetPictureName(const char* name) const {
  return SString(name) + (ShowsClasses() ? "_NETWORK" : "");
}

SSprite* SOrbLoginScreen::AddPicture(const SString& name, int layer, bool required) {
  const SAnimation* picture = SDatFileManager::GetPoolAnimation(name, required);
  if (!picture) return nullptr;
  auto& sprite = AddDecoration<SSprite>(layer);
  sprite.ShowFrame(picture, 0);
  return &sprite;
}

std::unique_ptr<SSobCtrlButton> SOrbLoginScreen::MakePictureButton(const char* name, uint16_t id) {
  auto button = std::make_unique<SSobAnimButton>();
  const auto find = [&](const char* state) {
    const bool required = SString(state) == "_DOWN";
    return SDatFileManager::GetPoolAnimation(GetPictureName(SString(name) + state), required);
  };
  button->SetUpAnimation(find("_UP"));
  button->SetDownAnimation(find("_DOWN"));
  button->SetFocusAnimation(find("_FOCUS"));
  button->SetFocusDownAnimation(find("_FOCUS_DOWN"));
  button->SetCursorOverAnimation(find("_CURSOROVER"));
  SetUpButton(*button, id);
  return button;
}

std::unique_ptr<SSobCtrlScrollBar> SOrbLoginScreen::MakePictureScrollBar(const char* name) {
  auto bar = std::make_unique<SSobDibScrollBar>();
  bar->SetAnimation(SDatFileManager::GetPoolAnimation(name, true));
  return bar;
}

void SOrbLoginScreen::CreateScreenParts() {
  const bool classes = ShowsClasses();
  if (!noBackground_) {
    AddPicture(classes ? "NETWORK_BKGND" : "STANDALONE_BKGND", kBackgroundLayer, true);
  }
  if (HasTwoButtons()) {
    newGameButton_ = MakePictureButton("NEW_GAME_BTN", kNewGameButton);
    oldGameButton_ = MakePictureButton("OLD_GAME_BTN", kContinueButton);
  } else {
    continueButton_ = MakePictureButton("DONE_BTN", kContinueButton);
  }
  const bool hasExit = SDatFileManager::GetPoolAnimation(GetPictureName("EXIT_BTN_DOWN"), false);
  exitButton_ = MakePictureButton(hasExit ? "EXIT_BTN" : "QUIT_BTN", 0);
  if (wantsHelpButton_) helpButton_ = MakePictureButton("HELP_BTN", kHelpButton);

  const auto highlight = [this](const char* name) {
    return AddPicture(GetPictureName(name), kHighlightLayer, true);
  };
  studentList_ = std::make_unique<SSobCtrlList>();
  studentList_->SetFocusPicture(highlight("STUDLIST_HIGHLIGHT"));
  studentScrollBar_ = MakePictureScrollBar(classes ? "STUD_NETWORK_SCROLL" : "STUD_SCROLL");
  if (classes) {
    classList_ = std::make_unique<SSobCtrlList>();
    classList_->SetFocusPicture(highlight("CLASSLIST_HIGHLIGHT"));
    classScrollBar_ = MakePictureScrollBar("CLASS_SCROLL");
  }
  const STeacherOptionsDob& options = app_.GetOptions();
  if (options.studAddOwnName) {
    firstNameField_ = std::make_unique<SSobCtrlEditText>();
    firstNameField_->SetFocusPicture(highlight("EDIT_HIGHLIGHT"));
  }
  if (options.studAddOwnName && options.separateLastName) {
    lastNameField_ = std::make_unique<SSobCtrlEditText>();
    lastNameField_->SetFocusPicture(highlight("EDIT_LASTNAME_HIGHLIGHT"));
  }
  CreateListDecorations();
}

// Each is there only when the pool has it.
void SOrbLoginScreen::CreateListDecorations() {
  const auto add = [this](const SString& name, int layer) {
    return AddPicture(name, layer, false);
  };
  if (classList_) {
    classListLabel_ = add("CLASS_LIST_LABEL", kLabelLayer);
    add("CLASS_LIST_BKND", kLabelLayer);
  }
  add(GetPictureName("STUD_LIST_BKND"), kLabelLayer);
  studentListLabel_ = add(GetPictureName("STUD_LIST_LABEL"), kLabelLayer);
  if (firstNameField_) {
    add("EDIT_LABEL", kLabelLayer);
    add("EDIT_CTRL", kControlLayer);
    add("EDIT_DEFAULT_RING", kFrameLayer);
  }
  if (lastNameField_) {
    add("EDIT_LAST_LABEL", kLabelLayer);
    add("EDIT_LAST_CTRL", kControlLayer);
    add("EDIT_LAST_DEFAULT_RING", kFrameLayer);
  }
}

// --- The standard look

void SOrbLoginScreen::CreateStandardControls() {
  const SRect page({0, 0}, GetSize());
  auto& background = AddDecoration<SImageSob>(kBackgroundLayer);
  background.SetImage(MessageBoxBackground());
  background.SetBounds(page);
  auto& frame = AddDecoration<SFrameSob>(kLabelLayer);
  frame.SetFrame(std::make_shared<SDrawFrameBevel>(4, true));
  frame.SetBounds(page);

  titleFont_ = AcquireFont(GetFontEntry(app_.GetInterfaceFont())->face, 20, kBold);
  AddDecoration<STextSob>(kLabelLayer)
      .SetupStyled({0, 30, page.right, 60}, app_.GetName(), titleFont_, 0, HAlign::kCenter);
  CreateStandardButtons();

  studentList_ = std::make_unique<SSobStdList>();
  studentScrollBar_ = std::make_unique<SSobStdScrollBar>();
  if (ShowsClasses()) {
    classList_ = std::make_unique<SSobStdList>();
    classScrollBar_ = std::make_unique<SSobStdScrollBar>();
  }
  const STeacherOptionsDob& options = app_.GetOptions();
  if (!options.studAddOwnName) return;
  firstNameField_ = std::make_unique<SSobStdEditText>();
  if (options.separateLastName) lastNameField_ = std::make_unique<SSobStdEditText>();
}

// All as large as the one with the longest text; a row from the right, and Exit on the left.
void SOrbLoginScreen::CreateStandardButtons() {
  const SFontEntry& font = *GetFontEntry(kSystemFont);
  SString longest = text::kContinueButton;
  longest.RemoveMnemonics();
  const SSize size{GetTextWidth(kSystemFont, longest) + 24, font.metrics.height + 8};
  const int32_t top = GetSize().cy - kButtonGap - size.cy;
  int32_t left = GetSize().cx;
  const auto make = [&](STextId textId, int32_t x, uint16_t id) {
    auto button = std::make_unique<SSobStdButton>();
    button->Create(textId, SRect({x, top}, size), kSystemFont);
    SetUpButton(*button, id);
    return button;
  };
  const auto makeNext = [&](STextId textId, uint16_t id) {
    left -= kButtonGap + size.cx;
    return make(textId, left, id);
  };
  if (HasTwoButtons()) {
    newGameButton_ = makeNext(text::kNewGame, kNewGameButton);
    oldGameButton_ = makeNext(text::kOldGame, kContinueButton);
  } else {
    continueButton_ = makeNext(text::kContinueButton, kContinueButton);
  }
  if (wantsHelpButton_) helpButton_ = makeNext(text::kHelpButton, kHelpButton);
  exitButton_ = make(text::kExitButton, kButtonGap, 0);
}
