#include "maker/application/game_file_dialog.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/controls/standard/std_popup_menu.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/msg.h"
#include "host/base/files.h"
#include "maker/application/box_fields.h"
#include "maker/application/orb_app.h"
#include "maker/application/texts.h"
#include "maker/people/last_file.h"
#include "maker/people/options_files.h"
#include "maker/people/short_name.h"
#include "maker/people/student_disks.h"
#include "maker/people/texts.h"
#include "maker/people/user_files.h"

namespace {

enum ControlId : uint16_t {
  kNameField = 10,
  kFileList = 11,
  kPlacePopup = 12,
  kTypePopup = 13,
  kOpenButton = 901,
  kSaveButton = 902,
  kDeleteButton = 903,
  kRenameButton = 904,
};

constexpr int32_t kRowHeight = 26;
constexpr int32_t kListHeight = 8 * kRowHeight + 1;

const SFileType& GetGameType() { return GetFileType(SOrbGameDob::GetFileTypeCode()); }

SString Trimmed(SString text) {
  text.Trim();
  return text;
}

// A page with a field or list above its buttons. Every button reports to the page first, and only
// Cancel closes the dialog by itself.
class SFieldScreen : public OrbMessageBoxButtonScreen {
 public:
  explicit SFieldScreen(SScreenContainer* dialog)
      : OrbMessageBoxButtonScreen(dialog),
        fontId_(AcquireFont(gMsgBoxStyle.fontFace, gMsgBoxStyle.fontSize, gMsgBoxStyle.fontStyle)),
        margin_(GetFrameWidth() + kSpacing) {}
  ~SFieldScreen() override { ReleaseFont(fontId_); }

  bool Activate(bool active) override {
    const bool changed = OrbMessageBoxButtonScreen::Activate(active);
    if (active && !std::exchange(wasFocused_, true)) {
      first_->SetFocus(true, true);  // typing replaces what stands in a field
    }
    return changed;
  }

 protected:
  void AddButtons(const SMsgBtnList& buttons) {
    CreateButtons(buttons);
    for (const SMsgBtn& button : buttons) {
      if (button.value == kMsgCancel) {
        // Many press Tab once more behind a field, and then Return.
        GetHost()->GetCtrlManager().MoveToTabEnd(FindButton(kMsgCancel));
        continue;
      }
      FindButton(button.value)
          ->SetAction(std::make_unique<SMsgAction>(
              std::make_unique<SCtrlNotifyMsg>(this, button.value, kNotifyActivated)));
    }
  }
  template <class Control>
  void Add(Control& control, uint16_t id) {
    control.SetId(id);
    control.SetReceiver(this);
    control.SetContainer(GetContainer());
  }
  // Adds the prompt, and answers where the next control begins.
  int32_t AddPrompt(STextId textId, int32_t width) {
    const SRect rect(margin_, margin_, margin_ + width, margin_ + kRowHeight);
    prompt_.Create(textId, rect, fontId_, HAlign::kLeft, VAlign::kMiddle);
    Add(prompt_, 0);
    return rect.bottom;
  }
  int32_t AddNameField(int32_t top, int32_t width, const SString& text) {
    const SRect rect(margin_, top + 1, margin_ + width, top + 1 + kRowHeight);
    name_.Create(text, HAlign::kLeft, rect, fontId_);
    Add(name_, kNameField);
    first_ = &name_;
    return rect.bottom;
  }

  const uint16_t fontId_;
  const int32_t margin_;
  IControl* first_ = nullptr;  // where the keyboard begins
  SSobStdStaticText prompt_;
  SBoxEditText name_;

 private:
  bool wasFocused_ = false;
};

// --- Renaming

class SRenameScreen : public SFieldScreen {
 public:
  // `newName` is set when the file has got it.
  SRenameScreen(SScreenContainer* dialog, const SFileSpec& folder, const SString& extension,
                const SString& oldName, SString& newName)
      : SFieldScreen(dialog),
        folder_(folder),
        extension_(extension),
        oldName_(oldName),
        newName_(newName) {
    constexpr int32_t kWidth = 260;
    const int32_t bottom = AddNameField(AddPrompt(text::kNewNamePrompt, kWidth), kWidth, oldName);
    AddButtons(MsgBtnsOKCancelDefOK);
    LayoutContents({margin_, margin_, margin_ + kWidth, bottom + kSpacing});
  }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (id != kMsgOk || code != kNotifyActivated) return false;
    const SString name = Trimmed(name_.GetText());
    // The store tells the user when it fails.
    if (!name.IsEmpty() &&
        RenameFileLongName(SOrbApp::Get().GetStore(), folder_, oldName_, name, extension_, true)) {
      newName_ = name;
      GetHost()->EndModal(kMsgOk);
    }
    return true;
  }

 private:
  const SFileSpec folder_;
  const SString extension_;
  const SString oldName_;
  SString& newName_;
};

// Answers the new name, or nothing when it stays.
SString RenameFile(const SFileSpec& folder, const SString& extension, const SString& oldName) {
  SString newName;
  SScreenDialog dialog;
  dialog.SetScreen(std::make_unique<SRenameScreen>(&dialog, folder, extension, oldName, newName));
  dialog.DoModal();
  return newName;
}

// --- Choosing

// One of the folders in which his files lie.
struct Folder {
  SString name;
  SString path;  // a new one may still have to be made
};

class SFileListItem : public ICtrlStrListItem {
 public:
  SFileListItem(const SString& text, const SOurFileObj& record, const Folder& folder)
      : ICtrlStrListItem(text), record_(record), folder_(folder.path) {}
  const SOurFileObj& GetRecord() const { return record_; }
  const SString& GetFolder() const { return folder_; }
  SString GetPath() const { return folder_ + record_.fileName; }

 private:
  const SOurFileObj record_;
  const SString folder_;
};

// A popup menu whose title stands on the ground of the box, like the prompt.
class SFilePopup : public SSobStdPopupMenu {
 protected:
  SPopupColors GetColors() const override {
    return {.line = box_look::kAccent,
            .face = box_look::kPaper,
            .flat = true,
            .ground = {{.title = gCtrlTextColor, .focus = box_look::kRing}}};
  }
};

struct SFileChoice {
  SFileSpec file;
  SString name;
  bool shared = false;
};

// What the list shows at a time: one folder to save in, or all of his files, or the games for
// everybody.
struct Place {
  SString name;
  std::vector<Folder> folders;
  bool isShared = false;
};

// Whoever wants to go on with what lies on a disk may not have seen that it isn't plugged in.
void AskForMissingDisk(const SFileType& type) {
  SOrbApp& app = SOrbApp::Get();
  const SLoginBlock& login = app.GetLogin();
  const SString disk =
      SLastFile(app.GetStore(), login.classLogin, login.studentLogin, type.GetExtension())
          .GetMissingDisk();
  if (!disk.IsEmpty()) MessageBoxOK(SString().FormatArgs(text::kDiskNotPluggedIn, disk));
}

std::vector<Folder> FindFolders(SFileDialogMode mode) {
  SOrbApp& app = SOrbApp::Get();
  const SLoginBlock& login = app.GetLogin();
  const bool needsNew = mode == SFileDialogMode::kSave && KeepsFilesOnDisks(app.GetOptions());
  std::vector<Folder> folders;
  for (const SStudentFolder& folder :
       FindStudentFolders(app.GetStore(), login.classLogin, login.studentLogin, needsNew)) {
    if (folder.isNamesakes && mode != SFileDialogMode::kOpen) continue;
    const SString disk = GetDiskName(app.GetStore(), folder.path);
    SString name = disk.IsEmpty() ? SString(text::kThisComputer) : disk;
    const auto isTaken = [&](const Folder& other) { return other.name == name; };
    for (int i = 2; std::ranges::any_of(folders, isTaken); ++i)
      name = disk + " " + std::to_string(i);
    folders.push_back({name, folder.path});
  }
  return folders;
}

// The dialog begins with the first one. Whoever saves chooses the folder, beginning with `start` if
// that is one; whoever opens a file sees them all, for he may not know where the latest one lies.
std::vector<Place> FindPlaces(SFileDialogMode mode, const SFileTypeList& types,
                              const SFileSpec& start) {
  SOrbApp& app = SOrbApp::Get();
  const std::vector<Folder> folders = FindFolders(mode);
  std::vector<Place> places;
  if (folders.empty()) return places;
  if (mode == SFileDialogMode::kSave) {
    for (const Folder& folder : folders) places.push_back({folder.name, {folder}});
    std::ranges::stable_partition(places, [&](const Place& place) {
      return start.IsFolder() && SFileSpec(place.folders[0].path) == start;
    });
  } else {
    places.push_back({text::kMyGames, folders});
  }
  if (app.GetSettings().sharedGameFiles && mode != SFileDialogMode::kDeleteRename &&
      types.Contains(GetGameType())) {
    const SString shared = app.GetStore().GetSharedFolder(app.GetLogin().classLogin).GetPath();
    places.push_back({text::kSharedGames, {{text::kSharedGames, shared}}, true});
  }
  return places;
}

class SFileDlgScreen : public SFieldScreen {
 public:
  SFileDlgScreen(SScreenContainer* dialog, SFileDialogMode mode, const SFileTypeList& types,
                 std::vector<Place> places, SFileChoice& choice);
  ~SFileDlgScreen() override;

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 private:
  int32_t AddPopups(int32_t top);
  static SMsgBtnList GetButtons(SFileDialogMode mode);

  // Only games are shared.
  const SFileType& GetType() const { return IsSharedShown() ? GetGameType() : types_.GetAt(type_); }
  bool IsSharedShown() const { return places_[place_].isShared; }
  void ChoosePlace(int32_t place);
  void LeaveDisk();
  void Fill();
  void SelectLast();
  bool Select(const SString& path);
  const SFileListItem* GetItem(int row) const {
    return static_cast<const SFileListItem*>(list_.GetItem(row));
  }
  const SFileListItem* GetSelected() const { return GetItem(list_.GetValue()); }
  // That of the selected file; without one, where a new file would lie.
  const SString& GetFolder() const {
    return GetSelected() ? GetSelected()->GetFolder() : places_[place_].folders[0].path;
  }
  void TakeSelectedName();
  bool Refresh();

  bool Resolve();
  void Open();
  void Save();
  bool MaySaveNew() const;
  bool MayReplace() const;
  void Delete();
  void Rename();
  void Accept() { GetHost()->EndModal(kMsgOk); }
  bool IsCurrentGame() const { return app_.GetGame().file == choice_.file; }

  SOrbApp& app_;
  const SFileDialogMode mode_;
  const SFileTypeList types_;
  SFileChoice& choice_;
  const std::vector<Place> places_;
  int32_t place_ = 0;
  int32_t type_ = 0;
  SString namedFile_;                        // whose name was put into the field last
  const SFileListItem* existing_ = nullptr;  // what the choice stands for, unless it is new

  SBoxList list_;
  SBoxScrollBar scrollBar_;
  SFilePopup placePopup_;
  SFilePopup typePopup_;
  uint16_t smallFontId_;
};

SMsgBtnList SFileDlgScreen::GetButtons(SFileDialogMode mode) {
  switch (mode) {
    case SFileDialogMode::kSave:
      return MsgBtnCancel + SMsgDefaultBtn(SMsgBtn(text::kSaveGame, kSaveButton));
    case SFileDialogMode::kOpen:
      return MsgBtnCancel + SMsgDefaultBtn(SMsgBtn(text::kOpenGame, kOpenButton));
    case SFileDialogMode::kDeleteRename:
      break;
  }
  return SMsgBtn(text::kDeleteGame, kDeleteButton) + SMsgBtn(text::kRenameGame, kRenameButton) +
         MsgBtnCancel;
}

SFileDlgScreen::SFileDlgScreen(SScreenContainer* dialog, SFileDialogMode mode,
                               const SFileTypeList& types, std::vector<Place> places,
                               SFileChoice& choice)
    : SFieldScreen(dialog),
      app_(SOrbApp::Get()),
      mode_(mode),
      types_(types),
      choice_(choice),
      places_(std::move(places)),
      smallFontId_(
          AcquireFont(gMsgBoxStyle.fontFace, gMsgBoxStyle.fontSize - 2, gMsgBoxStyle.fontStyle)) {
  constexpr STextId kPrompts[] = {text::kSaveAsPrompt, text::kOpenPrompt,
                                  text::kDeleteRenamePrompt};
  const int32_t width = GetTextWidth(fontId_, std::string(40, 'k')) + 7;
  int32_t y = AddPrompt(kPrompts[static_cast<int>(mode)], width);
  if (mode == SFileDialogMode::kSave) y = AddNameField(y, width, choice.name);
  const SRect rect(margin_, y + 5, margin_ + width, y + 5 + kListHeight);
  list_.SetSorted(true);
  list_.SetBoundsAndFont(rect, fontId_);
  Add(list_, kFileList);
  if (!first_) first_ = &list_;
  scrollBar_.SetBounds({rect.right + 1, rect.top, rect.right + 17, rect.bottom});
  scrollBar_.SetContainer(GetContainer());
  list_.AttachScrollBar(kVertical, &scrollBar_);
  y = AddPopups(rect.bottom);

  AddButtons(GetButtons(mode));
  LayoutContents({margin_, margin_, rect.right + 17, y + kSpacing});
  const int32_t last = static_cast<int32_t>(places_.size()) - 1;
  ChoosePlace(choice.shared && places_[last].isShared ? last : 0);
  placePopup_.SetValue(place_);
}

SFileDlgScreen::~SFileDlgScreen() {
  list_.AttachScrollBar(kVertical, nullptr);
  ReleaseFont(smallFontId_);
}

// Adds the popups for place and type. They appear only where there is something to choose, or where
// somebody who saves has to see that his disk isn't plugged in.
int32_t SFileDlgScreen::AddPopups(int32_t top) {
  constexpr int32_t kHeight = 50, kPlaceWidth = 175, kTypeWidth = 225;
  const bool offersTypes = types_.GetCount() >= 2;
  int32_t x = margin_;
  const auto add = [&](SSobStdPopupMenu& popup, uint16_t id, STextId textId, int32_t width) {
    popup.Create(textId, {x, top, x + width, top + kHeight}, smallFontId_);
    Add(popup, id);
    x += width;
  };
  const bool saves = mode_ == SFileDialogMode::kSave;
  if (places_.size() >= 2 || (saves && KeepsFilesOnDisks(app_.GetOptions()))) {
    for (const Place& place : places_) placePopup_.AddItem(place.name);
    add(placePopup_, kPlacePopup, text::kInPlace, offersTypes ? kPlaceWidth : kTypeWidth);
  }
  if (offersTypes) {
    for (int i = 0; i < types_.GetCount(); ++i) typePopup_.AddItem(types_.GetAt(i).GetPlural());
    add(typePopup_, kTypePopup, text::kShowGameType, kTypeWidth);
  }
  return x > margin_ ? top + kHeight : top;
}

// --- The list

void SFileDlgScreen::ChoosePlace(int32_t place) {
  place_ = std::clamp(place, 0, static_cast<int32_t>(places_.size()) - 1);
  namedFile_.Empty();
  Fill();
  if (mode_ == SFileDialogMode::kOpen) SelectLast();
}

// Selects the file that he used last, or the only one. An older one must not be taken for it: then
// he has to choose. So does who has no last name where his disk is new: many are called Ann.
void SFileDlgScreen::SelectLast() {
  const SLoginBlock& login = app_.GetLogin();
  const bool hasWholeName = !login.studentLogin.lastName.IsEmpty();
  const SLastFile last(app_.GetStore(), login.classLogin, login.studentLogin,
                       GetType().GetExtension());
  const SFileSpec file = IsSharedShown() ? SFileSpec() : last.Find(hasWholeName);
  if (file.IsValid()) {
    Select(file.GetPath());
  } else if (hasWholeName && list_.GetItemCount() == 1 &&
             !IsOfNamesake(app_.GetStore(), login.classLogin, login.studentLogin,
                           SFileSpec(GetItem(0)->GetPath())) &&
             last.GetMissingDisk().IsEmpty()) {
    list_.SetValue(0);
  }
}

bool SFileDlgScreen::Select(const SString& path) {
  for (int row = 0; row < list_.GetItemCount(); ++row) {
    if (GetItem(row)->GetPath() != path) continue;
    list_.SetValue(row);
    return true;
  }
  return false;
}

// Offers his folder on this computer to whoever can't write to his disk.
void SFileDlgScreen::LeaveDisk() {
  if (IsSharedShown()) return;
  const auto here = std::ranges::find_if(places_, [&](const Place& place) {
    return GetDiskName(app_.GetStore(), place.folders[0].path).IsEmpty();
  });
  ChoosePlace(static_cast<int32_t>(here - places_.begin()));
  placePopup_.SetValue(place_);
}

// Where files can lie in several folders, each says in which.
void SFileDlgScreen::Fill() {
  const Place& place = places_[place_];
  const bool namesFolder = place.folders.size() >= 2;
  list_.BeginChange();
  list_.DeleteAllItems();
  for (const Folder& folder : place.folders) {
    if (!SFileSpec(folder.path).Exists()) continue;
    for (const SOurFileObj& record : ReadFileRecords(app_.GetStore(), SFileSpec(folder.path),
                                                     GetType().GetExtension(), IsSharedShown())) {
      const SString text =
          namesFolder ? record.longName + " (" + folder.name + ")" : record.longName;
      list_.AddItem(std::make_unique<SFileListItem>(text, record, folder));
    }
  }
  list_.EndChange();
}

void SFileDlgScreen::TakeSelectedName() {
  if (mode_ != SFileDialogMode::kSave || !GetSelected()) return;
  name_.SetText(GetSelected()->GetRecord().longName);
  namedFile_ = GetSelected()->GetPath();
}

// Others may have changed the folder since the list was filled. False when the selected file is
// gone.
bool SFileDlgScreen::Refresh() {
  const SString selected = GetSelected() ? GetSelected()->GetPath() : SString();
  Fill();
  if (selected.IsEmpty() || Select(selected)) return true;
  MessageBoxOKByID(text::kFileGone);
  return false;
}

// --- The choice

// Finds the file for the typed name, or else for the selected one. A new name gets a new file.
bool SFileDlgScreen::Resolve() {
  existing_ = nullptr;
  choice_.name = Trimmed(name_.GetText());
  const SFileListItem* selected = GetSelected();
  const SString selectedName = selected ? selected->GetRecord().longName : SString();
  if (selected && (choice_.name.IsEmpty() || choice_.name == selectedName)) {
    existing_ = selected;
    choice_.name = selectedName;
  } else if (const int row = list_.FindItemText(choice_.name); row >= 0) {
    existing_ = GetItem(row);
  }
  if (choice_.name.IsEmpty()) return false;
  const SString extension = GetType().GetExtension();
  const SFileSpec folder(GetFolder());
  SString fileName;
  if (existing_) {
    fileName = existing_->GetRecord().fileName;
  } else {
    bool found;
    fileName = MakeShortFileName(folder, choice_.name, extension, &found);
    if (!fileName.IsEmpty()) fileName += "." + extension;
  }
  choice_.file = folder;
  choice_.shared = IsSharedShown();
  return IsPlainName(fileName) && choice_.file.SetChild(fileName);
}

void SFileDlgScreen::Open() {
  if (!GetSelected()) {
    MessageBoxOKByID(text::kSelectFileToOpen);
  } else if (Resolve() && existing_) {
    Accept();
  } else {
    ShowFileOperationError(app_.GetStore(), SFileOperation::kOpen, GetFolder());
  }
}

void SFileDlgScreen::Save() {
  if (!IsSharedShown()) {
    ProvideStudentFolder(GetFolder(), app_.GetLogin().studentLogin);
  }
  const bool resolved = Resolve();
  if (choice_.name.IsEmpty()) {
    MessageBoxOKByID(text::kTypeNameToSave);
  } else if (!resolved) {
    ShowFileOperationError(app_.GetStore(), SFileOperation::kWrite, GetFolder());
    LeaveDisk();
  } else if (existing_ ? MayReplace() : MaySaveNew()) {
    Accept();
  }
}

bool SFileDlgScreen::MaySaveNew() const {
  const int16_t most = app_.GetOptions().maxGameFiles;
  const int count = list_.GetItemCount();
  if (count < most) return true;
  const bool isGame = GetType() == GetGameType();
  if (most == 1) {
    MessageBoxOKByID(isGame ? text::kOneGameAtMost : text::kOneDocumentAtMost);
  } else {
    MessageBoxOK(SString().Format(isGame ? text::kGamesAtMost : text::kDocumentsAtMost, count));
  }
  return false;
}

bool SFileDlgScreen::MayReplace() const {
  if (IsSharedShown()) {
    MessageBoxOK(SString().Format(text::kNameOfSharedGame, choice_.name));
    return false;
  }
  return MessageBoxText(SString().Format(text::kAskOverwrite, choice_.name), MsgBtnsYesNo) ==
         kMsgYes;
}

// A game that loses its file is as if it had never been saved.
void SFileDlgScreen::Delete() {
  if (!GetSelected()) {
    MessageBoxOKByID(text::kSelectFileToDelete);
  } else if (!Resolve()) {
    ShowFileOperationError(app_.GetStore(), SFileOperation::kDelete, GetFolder());
  } else if (MessageBoxText(SString().Format(text::kAskDeleteFile, choice_.name), MsgBtnsYesNo) ==
                 kMsgYes &&
             DeleteRecordedFile(app_.GetStore(), choice_.file, false)) {
    if (IsCurrentGame()) {
      app_.GetGame().file.Clear();
      app_.GetGame().longFileName.Empty();
      app_.GetGame().SetDirty(true);
    }
    Fill();
  }
}

void SFileDlgScreen::Rename() {
  if (!GetSelected()) {
    MessageBoxOKByID(text::kSelectFileToRename);
  } else if (!Resolve()) {
    ShowFileOperationError(app_.GetStore(), SFileOperation::kRename, GetFolder());
  } else if (const SString name =
                 RenameFile(SFileSpec(GetFolder()), GetType().GetExtension(), choice_.name);
             !name.IsEmpty()) {
    if (IsCurrentGame()) app_.GetGame().longFileName = name;
    Fill();
  }
}

bool SFileDlgScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (id == kFileList && code == kNotifyValueChanged) {
    // Filling the list anew selects the same file again. He may have typed another name since.
    if (GetSelected() && GetSelected()->GetPath() != namedFile_) TakeSelectedName();
    return true;
  }
  if (id == kFileList && code == kNotifyDoubleClick) {
    TakeSelectedName();
    if (mode_ == SFileDialogMode::kSave) id = kSaveButton;
    if (mode_ == SFileDialogMode::kOpen) id = kOpenButton;
  } else if (id == kPlacePopup && code == kNotifyValueChanged) {
    ChoosePlace(placePopup_.GetValue());
    return true;
  } else if (id == kTypePopup && code == kNotifyValueChanged) {
    type_ = typePopup_.GetValue();
    ChoosePlace(IsSharedShown() ? 0 : place_);
    placePopup_.SetValue(place_);
    return true;
  } else if (code != kNotifyActivated) {
    return false;
  }
  if (!Refresh()) return true;
  if (id == kOpenButton) Open();
  if (id == kSaveButton) Save();
  if (id == kDeleteButton) Delete();
  if (id == kRenameButton) Rename();
  return true;
}

bool RunDialog(SFileDialogMode mode, const SFileTypeList& types, SFileChoice& choice) {
  if (types.GetCount() == 0) return false;
  if (mode == SFileDialogMode::kOpen) AskForMissingDisk(types.GetAt(0));
  std::vector<Place> places = FindPlaces(mode, types, choice.file);
  if (places.empty()) return false;  // nothing can be read, and he was told
  SScreenDialog dialog;
  dialog.SetScreen(
      std::make_unique<SFileDlgScreen>(&dialog, mode, types, std::move(places), choice));
  return dialog.DoModal() == kMsgOk;
}

}  // namespace

bool ShowFileDialog(SFileDialogMode mode, const SFileTypeList& types, SFileSpec* file,
                    SString* name, bool* shared) {
  SFileChoice choice{*file, Trimmed(*name), *shared};
  if (!RunDialog(mode, types, choice)) return false;
  *file = choice.file;
  *name = choice.name;
  *shared = choice.shared;
  return true;
}

SFileSpec GetFolderToSave(const SFileTypeList& types) {
  const std::vector<Place> places = FindPlaces(SFileDialogMode::kSave, types, {});
  return places.empty() ? SFileSpec() : SFileSpec(places[0].folders[0].path);
}

bool BelongsOnDisk(const SFileSpec& file) {
  SOrbApp& app = SOrbApp::Get();
  const SLoginBlock& login = app.GetLogin();
  SFileSpec place = file;
  place.SetToParent();
  if (!KeepsFilesOnDisks(app.GetOptions()) ||
      place != app.GetStore().GetUserFolder(&login.classLogin, &login.studentLogin)) {
    return false;
  }
  const auto folders =
      FindStudentFolders(app.GetStore(), login.classLogin, login.studentLogin, true);
  return !folders.front().isNamesakes && FindFolder(folders, place) != &folders.front();
}

void ShowDeleteRenameDialog(const SFileTypeList& types) {
  SFileChoice choice;
  RunDialog(SFileDialogMode::kDeleteRename, types, choice);
}
