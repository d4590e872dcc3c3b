#include "app/journal/journal_files.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "app/journal/journal_document.h"
#include "app/journal/text/sob_rich_text.h"
#include "app/journal/texts.h"
#include "app/shell/tpw_app.h"
#include "framework/controls/boxes/choice_box.h"
#include "framework/controls/boxes/message_boxes.h"
#include "host/base/files.h"
#include "host/base/hash.h"
#include "maker/application/game_file_dialog.h"
#include "maker/people/last_file.h"
#include "maker/people/people_index.h"
#include "maker/people/student_disks.h"
#include "maker/people/user_files.h"

namespace {

const SFileType& GetJournalType() { return GetFileType(FourCode("JRNL")); }

SFileTypeList GetJournalTypes() {
  SFileTypeList types;
  types.AddUnique(GetJournalType());
  return types;
}

// The short name that was made for the disk. The list, too, has it for files of which it knows
// nothing else.
SString GetShortName(const SFileSpec& file) {
  SString name = file.GetName();
  name.RemoveExtension();
  return name;
}

// A document that has a name in the list keeps it: it may have been renamed, while the page or its
// draft only knows the old name.
void AddToList(const SOurFileObj& record, const SFileSpec& file) {
  SFileSpec folder = file;
  folder.SetToParent();
  EditIndexFile(folder, [&](SIndexObj& index) {
    const auto isSame = [&](const SOurFileObj& other) {
      return other.fileName.CompareNoCase(record.fileName) == 0;
    };
    std::erase_if(index.files, [&](const SOurFileObj& other) {
      return isSame(other) && other.longName == GetShortName(file);
    });
    if (std::ranges::any_of(index.files, isSame)) return false;
    index.files.push_back(record);
    return true;
  });
}

// Nothing when it can't be read.
std::optional<uint64_t> HashFile(const SFileSpec& file) {
  const std::optional<std::string> bytes = host::LoadFile(file.GetPath());
  return bytes ? std::optional(host::HashBytes(*bytes)) : std::nullopt;
}

}  // namespace

SJournalFiles::SJournalFiles(SSobCtrlRichText& editor)
    : editor_(editor),
      app_(STPWApp::Get()),
      origin_{.name = text::kUntitledDocument},
      draft_(editor, origin_, GetOwnFolder()) {}

// The file holds now what the editor does, and is what the student worked on last.
void SJournalFiles::SetOrigin(const SFileSpec& file, const SString& name) {
  origin_ = {DescribeFile(app_.GetStore(), file), name, HashFile(file).value_or(0)};
  app_.RememberLastFile(file, GetJournalType().GetExtension());
}

// Not valid for who plays without a name.
SFileSpec SJournalFiles::GetOwnFolder() const {
  const SLoginBlock& login = app_.GetLogin();
  if (!login.isLoggedIn || app_.IsPlayAndPractice()) return {};
  return app_.GetStore().GetUserFolder(&login.classLogin, &login.studentLogin);
}

SFileSpec SJournalFiles::FindFile() const {
  const SLoginBlock& login = app_.GetLogin();
  SFileSpec file;
  const bool isThere =
      FindDescribedFile(app_.GetStore(), login.classLogin, login.studentLogin, origin_.file, &file);
  return isThere ? file : SFileSpec();
}

// --- Leaving a page

// What was saved on a disk is still there when that was pulled out.
bool SJournalFiles::HasWorkToLose() const {
  const bool isOnDisk = origin_.file.Find('/') >= 0;
  const bool isDeleted = !origin_.file.IsEmpty() && !isOnDisk && !FindFile().IsValid();
  return (editor_.IsChanged() || isDeleted) && !editor_.GetContent().IsEmpty();
}

bool SJournalFiles::AskToSave() { return !HasWorkToLose() || MayLosePage(); }

// There is no point in asking whoever may not have one more document.
bool SJournalFiles::AskToLeave() {
  mayGo_.reset();
  const bool staysInDraft = editor_.IsChanged() && !editor_.GetContent().IsEmpty() &&
                            draft_.Keep() && !IsPageOf(FindFile()) &&
                            !HasRoom(GetFolderToSave(GetJournalTypes()));
  if (staysInDraft) return true;
  if (!AskToSave()) return false;
  mayGo_ = editor_.GetChangedAt();
  return true;
}

bool SJournalFiles::MayLosePage() {
  // Who plays without a name has no folder.
  if (app_.IsPlayAndPractice())
    return ShowQuestion(text::kAskLosePage, MsgBtnsYesNoDefNo) == kMsgYes;
  const uint16_t answer = ShowQuestion(text::kAskSaveDocument, MsgBtnsYesNoCancelDefYes);
  return answer == kMsgYes ? Save() : answer == kMsgNo;
}

void SJournalFiles::Keep() {
  mayGo_.reset();
  draft_.Keep();
}

void SJournalFiles::Leave() {
  mayGo_ == editor_.GetChangedAt() ? draft_.End() : void(draft_.Keep());
}

void SJournalFiles::SetPage(SJournalContent content) {
  editor_.SetContent(std::move(content));
  draft_.End();
}

void SJournalFiles::New() {
  if (!AskToSave()) return;
  SetPage({SRichText("", {.face = SRichStyle::kArial}), {}});
  origin_ = {.name = text::kUntitledDocument};
}

// --- Opening

bool SJournalFiles::ChooseFile(bool save, SFileSpec& file, SString& name) const {
  bool shared = false;
  return ShowFileDialog(save ? SFileDialogMode::kSave : SFileDialogMode::kOpen, GetJournalTypes(),
                        &file, &name, &shared);
}

void SJournalFiles::Open() {
  if (!AskToSave()) return;
  SFileSpec file;
  SString name;
  if (ChooseFile(false, file, name)) Read(file, name);
}

// What a namesake wrote, and what should be on a disk, becomes a document that has no file yet.
void SJournalFiles::Read(const SFileSpec& file, const SString& name) {
  SJournalDocument document;
  if (!document.ReadFromFile(file)) return;
  SetPage(document.content);
  const SLoginBlock& login = app_.GetLogin();
  if (BelongsOnDisk(file) ||
      IsOfNamesake(app_.GetStore(), login.classLogin, login.studentLogin, file)) {
    origin_ = {.name = name};
  } else {
    SetOrigin(file, name);
  }
  if (!document.isDamaged) return;
  editor_.SetChanged();  // saving mends the file
  MessageBoxOKByID(text::kDocumentDamaged);
}

void SJournalFiles::OpenLast() {
  const SLoginBlock& login = app_.GetLogin();
  if (!login.isLoggedIn || app_.IsPlayAndPractice()) return;
  SUserStore& store = app_.GetStore();
  for (const SStudentFolder& folder :
       FindStudentFolders(store, login.classLogin, login.studentLogin, false)) {
    host::RemoveUnfinished(folder.path);
  }
  if (draft_.Restore()) return CompareWithFile();
  if (!app_.GetOptions().autoOpenStudFile) return;
  const SString& extension = GetJournalType().GetExtension();
  const SFileSpec file = SLastFile(store, login.classLogin, login.studentLogin, extension).Find();
  if (file.IsValid()) Read(file, GetFileLongName(file, extension));
}

// The program may have ended just after saving the page, which then counts as saved.
void SJournalFiles::CompareWithFile() {
  const SFileSpec file = FindFile();
  SJournalDocument page{editor_.GetContent()};
  if (editor_.IsChanged() && file.IsValid() && host::LoadFile(file.GetPath()) == page.ToBytes())
    SetSaved(file, origin_.name);
}

// --- Saving

// Somebody may have written on elsewhere, say at home, while the page stayed open here, and a slip
// may have wiped out the old text. Neither takes the place of the other.
bool SJournalFiles::IsPageOf(const SFileSpec& file) const {
  return file.IsValid() && editor_.HoldsSaved() &&
         HashFile(file).value_or(origin_.hash) == origin_.hash;
}

bool SJournalFiles::Save() {
  mayGo_.reset();  // who saves a page doesn't throw it away any more, also when that fails
  const SFileSpec file = FindFile();
  if (!IsPageOf(file)) return SaveAs();
  return Write(file, GetName()) || SaveIn(GetOwnFolder(), GetFreeName(GetOwnFolder()));
}

bool SJournalFiles::SaveAs() {
  mayGo_.reset();
  const SFileSpec folder = GetFolderToSave(GetJournalTypes());
  return SaveIn(folder, IsPageOf(FindFile()) ? GetName() : GetFreeName(folder));
}

bool SJournalFiles::SaveIn(SFileSpec folder, SString name) {
  while (ChooseFile(true, folder, name)) {
    if (Write(folder, name)) return true;
    folder = GetOwnFolder();
  }
  return false;
}

// For one more document.
bool SJournalFiles::HasRoom(const SFileSpec& folder) const {
  return std::ssize(ReadFileRecords(app_.GetStore(), folder, GetJournalType().GetExtension(),
                                    false)) < app_.GetOptions().maxGameFiles;
}

// He may have renamed the document while it is on the page. The list can be out of reach for a
// moment, and then knows only the short name.
SString SJournalFiles::GetName() const {
  const SFileSpec file = FindFile();
  if (!file.IsValid()) return origin_.name;
  const SString name = GetFileLongName(file, GetJournalType().GetExtension());
  return name == GetShortName(file) ? origin_.name : name;
}

// Where no other document fits, only the old one can be saved over.
SString SJournalFiles::GetFreeName(const SFileSpec& folder) const {
  const SString& extension = GetJournalType().GetExtension();
  const SString name = GetName();
  if (HasRoom(folder)) {
    const SLoginBlock& login = app_.GetLogin();
    return GetFreeLongName(app_.GetStore(), login.classLogin, login.studentLogin, name, extension);
  }
  const bool hasOld = !origin_.file.IsEmpty() && IsFileLongNameUsed(folder, name, extension);
  return hasOld ? name : SString();
}

bool SJournalFiles::Write(const SFileSpec& file, const SString& name) {
  const SJournalOrigin before = origin_;
  origin_ = {DescribeFile(app_.GetStore(), file), name, before.hash};
  draft_.Keep();  // leads to the file, should the program end now
  if (!SJournalDocument{editor_.GetContent()}.WriteToFile(file)) {
    origin_ = before;
    return false;
  }
  SetSaved(file, name);
  draft_.End();
  return true;
}

void SJournalFiles::SetSaved(const SFileSpec& file, const SString& name) {
  editor_.SetSaved();
  const SString& extension = GetJournalType().GetExtension();
  if (!IsFileLongNameUsed(file, name, extension))
    AddToList({file.GetName(), name, extension}, file);
  SetOrigin(file, name);
}
