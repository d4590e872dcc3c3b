#include "framework/platform/dialogs/file_dialogs.h"

#include <algorithm>

#include "framework/platform/dialogs/form_dialog.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/native/native_edit_text.h"
#include "framework/platform/native/native_list.h"
#include "framework/platform/native/native_popup_menu.h"
#include "framework/platform/texts.h"
#include "host/base/files.h"
#include "host/base/folders.h"
#include "host/base/text.h"

namespace {

constexpr SSize kDialogSize{460, 316};
constexpr int32_t kLeft = 14;
constexpr int32_t kRight = kDialogSize.cx - kLeft;
const SRect kPathPlace(kLeft, 10, kRight, 28);
constexpr int32_t kScrollBarWidth = 18;
constexpr SColor kFolderColor = MakeColor(249, 176, 64);

// --- New folders

// What no folder's name may hold, on this system or on others.
constexpr std::string_view kForbidden = "><|*\",:/\\";

class SFolderNameField : public SNativeEditText {
 public:
  bool FilterChar(char& ch) override {
    return kForbidden.find(ch) == std::string_view::npos && SNativeEditText::FilterChar(ch);
  }
  bool FilterText(SString& text) override {
    std::string allowed;
    for (const char c : text.view()) {
      if (kForbidden.find(c) == std::string_view::npos) allowed += c;
    }
    text = allowed;
    return SNativeEditText::FilterText(text);
  }
};

class SNewFolderDialog : public SFormDialog {
 public:
  SNewFolderDialog() : SFormDialog(text::kNewFolderTitle, {320, 96}) {}
  void OnCreated() override {
    SFormDialog::OnCreated();
    name_.SetMaxLength(200);
    Add(name_, {14, 14, 306, 38});
    AddButtons(SString());
    name_.TakeFocus();
  }
  SString GetName() const { return name_.GetText(); }

 private:
  SFolderNameField name_;
};

// --- Looking through folders

// A row, and the file or folder that it stands for.
class SEntryItem : public ICtrlStrListItem {
 public:
  enum Kind { kFile, kFolder, kAbove, kDrive };

  SEntryItem(Kind kind, const SString& text, const SFileSpec& target)
      : ICtrlStrListItem(text), kind(kind), target(target) {}

  bool IsFolder() const { return kind != kFile; }

  int32_t GetHeight(SDrawObj&) const override { return 20; }

  void DrawContent(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
                   bool focusFrame) override {
    DrawIcon({SPoint{row.left + 5, row.top + 4}, SSize{15, 12}}, port);
    const SRect text(row.left + 27, row.top, row.right, row.bottom);
    ICtrlStrListItem::DrawContent(text, port, selected, list, focusFrame);
  }

  const Kind kind;
  const SFileSpec target;

 private:
  void DrawIcon(SRect icon, SDrawObj& port) const {
    if (kind == kDrive) {
      icon.Inset(0, 2);
      port.FillRect({icon.left, icon.top + 1, icon.right - 2, icon.bottom - 1}, plain_look::kEdge);
      port.FillRoundRect({icon.left + 4, icon.top, icon.right, icon.bottom}, 4, 4,
                         plain_look::kMain);
    } else if (IsFolder()) {
      port.FillRoundRect({icon.left, icon.top, icon.left + 8, icon.bottom}, 4, 4, kFolderColor);
      port.FillRoundRect({icon.left, icon.top + 2, icon.right, icon.bottom}, 4, 4, kFolderColor);
    } else {
      icon.Inset(2, -1);
      port.SetFillColor(plain_look::kField);
      port.SetPen(1, plain_look::kPaleText);
      port.DrawRect(icon);
      for (int32_t y = icon.top + 3; y < icon.bottom - 2; y += 3) {
        port.FillRect({icon.left + 2, y, icon.right - 2, y + 1}, plain_look::kEdge);
      }
    }
  }
};

// Return on a folder enters it, as a double click does, and doesn't get to the dialog's button. The
// first arrow key selects the first row that doesn't lead back to the folder above.
class SEntryList : public SNativeList {
 public:
  const SEntryItem* GetEntry(int row) const { return static_cast<const SEntryItem*>(GetItem(row)); }
  const SEntryItem* GetCurrentEntry() const { return GetEntry(GetValue()); }

  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override {
    const SEntryItem* entry = GetCurrentEntry();
    if (!entry && GetItemCount() > 0 && (code == kKeyUp || code == kKeyDown)) {
      const bool canLeadBack = GetItemCount() > 1 && GetEntry(0)->kind == SEntryItem::kAbove;
      SetValue(code == kKeyDown && canLeadBack ? 1 : 0);
      PostNotify(kNotifyValueChanged);
      return kKeyHandled;
    }
    const bool enters = (code == kKeyReturn || code == kKeyEnter) && entry && entry->IsFolder();
    if (!enters) return SNativeList::HandleKey(code, event, ch);
    PostNotify(kNotifyDoubleClick);
    return kKeyHandled;
  }
};

// Where something was chosen last.
SString lastFolder;

class SBrowseDialog : public SFormDialog {
 public:
  SBrowseDialog(const SString& title, const SFileSpec& start)
      : SFormDialog(title, kDialogSize), folder_(start) {
    if (!folder_.Exists() || !folder_.IsFolder()) folder_.SetToParent();
    if (!folder_.IsFolder()) folder_.SetPath(lastFolder);
    if (!folder_.IsFolder()) folder_.SetPath(host::DocumentsFolder().c_str());
  }

  bool Ask() {
    const bool accepted = DoModal() == kAccepted;
    if (accepted) lastFolder = folder_.GetPath();
    return accepted;
  }

  const SFileSpec& GetFolder() const { return folder_; }

 protected:
  static constexpr uint16_t kListId = 10;

  virtual bool Shows(const host::FolderEntry& entry) const = 0;

  void AddList(int32_t bottom) {
    path_.SetWordWrap(false);
    Add(path_, kPathPlace);
    list_.SetId(kListId);
    list_.SetFont(kSmallSystemFont);
    list_.SetReceiver(this);
    const SRect place(kPathPlace.left, kPathPlace.bottom + 4, kPathPlace.right - kScrollBarWidth,
                      bottom);
    Add(list_, place);
    Add(bar_, {place.right, place.top, kPathPlace.right, bottom});
    list_.AttachScrollBar(kVertical, &bar_);
    ShowEntries();
  }

  void ShowEntries() {
    path_.SetLabel(QuoteLabel(host::FromUtf8(folder_.GetPath().view())));
    list_.DeleteAllItems();
    SFileSpec parent = folder_;
    parent.SetToParent();
    if (parent.IsValid()) AddEntry(SEntryItem::kAbove, text::kFolderAbove, parent);
    AddOtherPlaces();
    const auto entries = host::ListFolder(folder_.GetPath().view());
    for (const bool folders : {true, false}) {
      for (const host::FolderEntry& entry : entries) {
        if (entry.info.isHidden || entry.info.isFolder != folders || !Shows(entry)) continue;
        AddEntry(folders ? SEntryItem::kFolder : SEntryItem::kFile, host::FromUtf8(entry.name),
                 GetChild(entry.name));
      }
    }
    // Nothing is chosen yet but the folder itself: Return would lead out of it again.
    list_.SelectRow(-1, true);
  }

  // True when it was a folder; the list shows what is in it then.
  bool EnterFolder(const SEntryItem* entry) {
    if (!entry || !entry->IsFolder()) return false;
    if (host::CanListFolder(entry->target.GetPath().view())) folder_ = entry->target;
    ShowEntries();
    return true;
  }

  SFileSpec GetChild(const std::string& diskName) const {
    SFileSpec child = folder_;
    child.SetChild(diskName.c_str());
    return child;
  }

  virtual void EntrySelected(const SEntryItem&) {}

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (id != kListId) return SFormDialog::ReceiveCtrlNotify(id, code);
    const SEntryItem* entry = list_.GetCurrentEntry();
    if (code == kNotifyValueChanged && entry) EntrySelected(*entry);
    if (code == kNotifyDoubleClick && !EnterFolder(entry) && entry) {
      SFormDialog::ReceiveCtrlNotify(kAcceptId, kNotifyActivated);
    }
    return true;
  }

  SEntryList list_;

 private:
  void AddEntry(SEntryItem::Kind kind, const SString& text, const SFileSpec& target) {
    list_.AddItem(std::make_unique<SEntryItem>(kind, text, target));
  }

  // The sticks that are plugged in, from wherever one is; and from a stick the way back.
  void AddOtherPlaces() {
    for (const std::string& path : host::RemovableDrives()) {
      SFileSpec place;
      if (folder_.GetPath().view().starts_with(path)) {
        place.SetPath(host::DocumentsFolder().c_str());
        AddEntry(SEntryItem::kFolder, text::kYourDocuments, place);
      } else {
        place.SetPath(path.c_str());
        const SString name = host::FromUtf8(place.GetName().view());
        AddEntry(SEntryItem::kDrive, SString().FormatArgs(text::kUsbStick, name), place);
      }
    }
  }

  SFileSpec folder_;
  SNativeStaticText path_;
  SNativeScrollBar bar_;
};

bool HasExtension(std::string_view name, const SString& extension) {
  const size_t dot = name.rfind('.');
  return dot != std::string_view::npos && host::EqualNoCase(name.substr(dot + 1), extension);
}

// --- Open

class SOpenDialog : public SBrowseDialog {
 public:
  SOpenDialog(const SFileTypeList& types, const char* prompt, bool several, const SFileSpec& start)
      : SBrowseDialog(prompt && *prompt ? SString(prompt) : SString(text::kOpenDialogTitle), start),
        several_(several),
        start_(start) {
    // All known types together, each by itself, and all files whatever they are.
    SString known;
    std::vector<SString> all;
    for (int i = 0; i < types.GetCount(); ++i) {
      const SFileType& type = types.GetAt(i);
      if (!type.IsValid()) continue;
      all.push_back(type.GetExtension());
      known += (known.IsEmpty() ? "*." : ";*.") + type.GetExtension();
      AddFilter(type.GetPlural(), "*." + type.GetExtension(), {type.GetExtension()});
    }
    if (types.GetCount() > 1) {
      filters_.insert(filters_.begin(), {SString(text::kKnownTypes) + " (" + known + ")", all});
    }
    AddFilter(text::kAllFiles, "*.*", {});
  }

  void OnCreated() override {
    SBrowseDialog::OnCreated();
    filter_.SetId(kFilterId);
    filter_.SetReceiver(this);
    filter_.SetLabel(text::kShowFileType);
    for (const Filter& filter : filters_) filter_.AddItem(filter.name);
    filter_.SetValue(0);
    list_.SetMultiSelect(several_);
    AddList(232);
    if (!start_.IsFolder()) list_.SetText(host::FromUtf8(start_.GetName().view()));
    Add(filter_, {kLeft, 240, kRight, 264});
    AddButtons(text::kFileDialogOpen);
    list_.TakeFocus();
  }

  std::vector<SFileSpec> GetChosen() const {
    std::vector<SFileSpec> chosen;
    for (const int row : list_.GetSelectedRows()) {
      const SEntryItem* entry = list_.GetEntry(row);
      if (entry && !entry->IsFolder()) chosen.push_back(entry->target);
    }
    return chosen;
  }

 protected:
  bool Shows(const host::FolderEntry& entry) const override {
    const auto& extensions = filters_[std::max(filter_.GetValue(), 0)].extensions;
    return entry.info.isFolder || extensions.empty() ||
           std::any_of(extensions.begin(), extensions.end(), [&](const SString& extension) {
             return HasExtension(entry.name, extension);
           });
  }

  bool CanAccept() override {
    return !EnterFolder(list_.GetCurrentEntry()) && !GetChosen().empty();
  }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (id != kFilterId) return SBrowseDialog::ReceiveCtrlNotify(id, code);
    if (code == kNotifyValueChanged) ShowEntries();
    return true;
  }

 private:
  static constexpr uint16_t kFilterId = 11;
  struct Filter {
    SString name;
    std::vector<SString> extensions;  // none: all files
  };
  void AddFilter(const SString& name, const SString& pattern, std::vector<SString> extensions) {
    filters_.push_back({name + " (" + pattern + ")", std::move(extensions)});
  }

  const bool several_;
  const SFileSpec start_;
  std::vector<Filter> filters_;
  SNativePopupMenu filter_;
};

// --- Save

class SSaveDialog : public SBrowseDialog {
 public:
  SSaveDialog(const SFileTypeList& types, const SString& name, const SFileSpec& start)
      : SBrowseDialog(text::kSaveDialogTitle, start), types_(types), suggested_(name) {}

  void OnCreated() override {
    SBrowseDialog::OnCreated();
    AddList(200);
    name_.SetLabel(text::kFileName);
    name_.SetEntryWidth(kRight - kFieldLeft);
    name_.SetAlignment(HAlign::kLeft, VAlign::kMiddle);
    name_.SetMaxLength(200);
    name_.SetText(suggested_);
    Add(name_, {kLeft, 208, kRight, 232});
    type_.SetId(kTypeId);
    type_.SetReceiver(this);
    for (int i = 0; i < types_.GetCount(); ++i) {
      type_.AddItem(types_.GetAt(i).GetSingular() + " (*." + types_.GetAt(i).GetExtension() + ")");
    }
    type_.SetValue(0);
    Add(type_, {kFieldLeft, 240, kRight, 264});
    AddButtons(text::kFileDialogSave);
    name_.SetFocus(true, true);
  }

  SFileSpec GetFile() const { return GetChild(host::ToUtf8(GetFileName().view())); }
  const SFileType& GetType() const { return types_.GetAt(std::max(type_.GetValue(), 0)); }

 protected:
  bool Shows(const host::FolderEntry& entry) const override {
    return entry.info.isFolder || HasExtension(entry.name, GetType().GetExtension());
  }

  void EntrySelected(const SEntryItem& entry) override {
    if (!entry.IsFolder()) name_.SetText(entry.GetText());
  }

  bool CanAccept() override {
    const SString name = name_.GetText();
    if (name.IsEmpty()) return false;
    // No way into other folders.
    if (name == "." || name == ".." || name.FindOneOf("/\\") >= 0) {
      ShowMessageBox(SString(text::kNoSlashInFileName), nullptr, kBoxOk | kBoxExclamation);
      return false;
    }
    const SFileSpec file = GetFile();
    if (!file.IsValid() || file.IsFolder()) return false;
    if (!file.Exists()) return true;
    const SString question = SString().FormatArgs(text::kAskReplaceFile, GetFileName());
    return ShowMessageBox(question, nullptr, kBoxYesNo | kBoxDefaultNo | kBoxQuestion) ==
           BoxAnswer::kYes;
  }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (id != kTypeId) return SBrowseDialog::ReceiveCtrlNotify(id, code);
    if (code != kNotifyValueChanged) return true;
    if (!name_.GetText().IsEmpty()) name_.SetText(GetFileName());
    ShowEntries();
    return true;
  }

 private:
  static constexpr uint16_t kTypeId = 11;
  static constexpr int32_t kFieldLeft = 64;

  // What was typed, with the chosen type's extension. Only those of the offered types count as
  // extensions: the period in "Mrs. Lee" is a part of the name.
  SString GetFileName() const {
    SString name = name_.GetText();
    const SString& extension = GetType().GetExtension();
    if (extension.IsEmpty() || HasExtension(name.view(), extension)) return name;
    bool hasOther = name.view().ends_with('.');
    for (int i = 0; i < types_.GetCount(); ++i) {
      if (HasExtension(name.view(), types_.GetAt(i).GetExtension())) hasOther = true;
    }
    if (hasOther) name.RemoveExtension();
    return name + "." + extension;
  }

  const SFileTypeList& types_;
  const SString suggested_;
  SNativeEditText name_;
  SNativePopupMenu type_;
};

// --- Folder

class SFolderDialog : public SBrowseDialog {
 public:
  SFolderDialog(const char* prompt, const SFileSpec& start)
      : SBrowseDialog(prompt && *prompt ? SString(prompt) : SString(text::kFolderDialogTitle),
                      start) {}

  void OnCreated() override {
    SBrowseDialog::OnCreated();
    AddList(264);
    newFolder_.SetId(kNewFolderId);
    newFolder_.SetLabel(text::kNewFolder);
    newFolder_.SetReceiver(this);
    Add(newFolder_, {kLeft, 276, kLeft + 104, 302});
    AddButtons(text::kSelectFolder);
    list_.TakeFocus();
  }

  // The marked one, else the one whose folders are shown.
  SFileSpec GetChosen() const {
    const SEntryItem* entry = list_.GetCurrentEntry();
    return entry ? entry->target : GetFolder();
  }

 protected:
  bool Shows(const host::FolderEntry& entry) const override { return entry.info.isFolder; }

  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    if (id != kNewFolderId) return SBrowseDialog::ReceiveCtrlNotify(id, code);
    if (code == kNotifyActivated) MakeFolder();
    return true;
  }

 private:
  static constexpr uint16_t kNewFolderId = 12;

  // In the folder that is chosen now; the new one is chosen then.
  void MakeFolder() {
    SNewFolderDialog dialog;
    if (dialog.DoModal() != kAccepted) return;
    const SString name = dialog.GetName();
    SFileSpec folder = GetChosen();
    const bool allowed = !name.IsEmpty() && name != "." && name != ".." && name.Find('?') < 0;
    folder.SetChild(host::ToUtf8(name.view()).c_str());
    if (!allowed || folder.Exists() || !folder.CreateFolder()) {
      ShowMessageBox(SString(text::kFolderNotCreated), nullptr, kBoxOk | kBoxExclamation);
      return;
    }
    EnterFolder(list_.GetCurrentEntry());
    ShowEntries();
    list_.SetText(name);
  }

  SNativeButton newFolder_;
};

}  // namespace

bool ShowOpenFileDialog(std::vector<SFileSpec>& chosen, const SFileTypeList& types,
                        const char* prompt, bool severalAllowed, const SFileSpec& initial) {
  chosen.clear();
  SOpenDialog dialog(types, prompt, severalAllowed, initial);
  if (dialog.Ask()) chosen = dialog.GetChosen();
  return !chosen.empty();
}

bool AskOpenFile(SFileSpec& file, const SFileTypeList& types, const char* prompt) {
  std::vector<SFileSpec> chosen;
  if (!ShowOpenFileDialog(chosen, types, prompt, false, file)) return false;
  file = chosen.front();
  return true;
}

bool ShowSaveFileDialog(SFileSpec& file, const SFileTypeList& types, SFileType& chosenType,
                        const char* defaultName) {
  chosenType = types.GetAt(0);
  SString name = defaultName;
  if (name.IsEmpty() && file.IsValid() && !file.IsFolder()) {
    name = host::FromUtf8(file.GetName().view());
  }
  if (name.IsEmpty()) {
    name = text::kUntitledFile;
    if (chosenType.IsValid()) name += "." + chosenType.GetExtension();
  }
  SSaveDialog dialog(types, name, file);
  if (!dialog.Ask()) {
    file.Clear();
    return false;
  }
  file = dialog.GetFile();
  chosenType = dialog.GetType();
  return file.IsValid();
}

bool AskSaveFile(SFileSpec& file, const SFileType& type, const char* defaultName) {
  SFileTypeList types;
  types.AddUnique(type);
  SFileType chosenType;
  return ShowSaveFileDialog(file, types, chosenType, defaultName);
}

bool AskFolder(SFileSpec& folder, const char* prompt) {
  SFolderDialog dialog(prompt, folder);
  const bool accepted = dialog.Ask();
  folder = dialog.GetChosen();
  return accepted && folder.IsValid();
}
