#include "app/journal/journal_files.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "app/journal/text/sob_rich_text.h"
#include "app/journal/texts.h"
#include "app/shell/tpw_app.h"
#include "framework/controls/boxes/message_boxes.h"
#include "maker/application/game_file_dialog.h"
#include "maker/people/options_files.h"
#include "maker/people/short_name.h"
#include "maker/people/student_disks.h"
#include "maker/people/user_files.h"

namespace {

const SFileType& GetJournalType() { return GetFileType(FourCode("JRNL")); }

SFileTypeList GetJournalTypes() {
  SFileTypeList types;
  types.AddUnique(GetJournalType());
  return types;
}

}  // namespace

SJournalFiles::SJournalFiles(SSobCtrlRichText& editor)
    : editor_(editor), app_(STPWApp::Get()), name_(text::kUntitledDocument) {}

// The file holds now what the editor does, and is what the student worked on last.
void SJournalFiles::SetFile(const SFileSpec& file, const SString& name, SJournalDocument document) {
  file_ = file;
  name_ = name;
  inFile_ = std::move(document);
  app_.RememberLastFile(file, GetJournalType().GetExtension());
}

// --- Leaving a document

// Whether the file still has what was last read or written.
bool SJournalFiles::IsFileSafe() const {
  return SFileSpec(file_.GetPath()).Exists() && !inFile_.DiffersFrom(file_);
}

std::vector<SJournalContent> SJournalFiles::FindLost() const {
  return editor_.FindLost(IsFileSafe() ? inFile_.content : SJournalContent());
}

// What is on the page. Nobody wants to keep an empty one: then it is what was wiped out there.
SJournalContent SJournalFiles::GetWork() const {
  const SJournalContent& page = editor_.GetContent();
  if (!page.IsEmpty()) return page;
  const std::vector<SJournalContent> lost = FindLost();
  if (!lost.empty()) return lost.front();
  return IsFileSafe() ? inFile_.content : page;
}

// What was saved on a disk is still there when that was pulled out.
bool SJournalFiles::HasWorkToLose() const {
  const SFileSpec file(file_.GetPath());
  const bool isDeleted = file.IsValid() && !file.Exists();
  return (editor_.IsChanged() || isDeleted) && !GetWork().IsEmpty();
}

bool SJournalFiles::AskToSave() {
  if (!HasWorkToLose()) return true;
  // Who plays without a name has no folder.
  if (app_.IsPlayAndPractice())
    return MessageBoxByID(text::kAskLosePage, MsgBtnsYesNoDefNo, kQuestionIcon) == kMsgYes;
  const uint16_t answer =
      MessageBoxByID(text::kAskSaveDocument, MsgBtnsYesNoCancelDefYes, kQuestionIcon);
  return answer == kMsgYes ? Save() : answer == kMsgNo;
}

void SJournalFiles::New() {
  if (!AskToSave()) return;
  editor_.SetContent({});
  file_.Clear();
  name_ = text::kUntitledDocument;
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

// What a namesake wrote becomes a document that has no file yet.
bool SJournalFiles::Read(const SFileSpec& file, const SString& name) {
  SJournalDocument document;
  if (!document.ReadFromFile(file)) return false;
  editor_.SetContent(document.content);
  const bool isDamaged = document.isDamaged;
  const SLoginBlock& login = app_.GetLogin();
  if (IsOfNamesake(app_.GetStore(), login.classLogin, login.studentLogin, file)) {
    file_.Clear();
    name_ = name;
  } else {
    SetFile(file, name, std::move(document));
  }
  if (isDamaged) {
    editor_.SetChanged(true);  // saving mends the file
    MessageBoxOKByID(text::kDocumentDamaged);
  }
  return true;
}

void SJournalFiles::OpenLast() {
  const STeacherOptionsDob& options = app_.GetOptions();
  const SLoginBlock& login = app_.GetLogin();
  if (!options.autoOpenStudFile || !login.isLoggedIn || app_.IsPlayAndPractice()) return;
  const SString& extension = GetJournalType().GetExtension();
  SFileSpec file;
  if (FindInLastFileList(app_.GetStore(), login.classLogin, login.studentLogin, extension, &file)) {
    Read(file, GetFileLongName(file, extension));
  }
}

// --- Saving

SFileSpec SJournalFiles::GetOwnFolder() const {
  const SLoginBlock& login = app_.GetLogin();
  return app_.GetStore().GetUserFolder(&login.classLogin, &login.studentLogin);
}

// Whether the content was made of what is in the file now. Else it is another document, so that
// neither text takes the place of the other: a slip may have wiped out the old one, and somebody
// may have written on elsewhere, say at home, while the page stayed open here.
bool SJournalFiles::IsOfFile(const SJournalContent& content) const {
  return IsFileSafe() && content.HoldsMostOf(inFile_.content);
}

// Whoever saves the little that a slip has left wants the rest too.
bool SJournalFiles::Save() {
  const SJournalContent work = GetWork();
  // The text in the file counts as lost when this one takes its place.
  const std::vector<SJournalContent> beside = FindLost(), all = editor_.FindLost({});
  const bool isOfFile = IsOfFile(work);
  SJournalFiles before(*this);
  const bool isSaved = isOfFile ? Write(file_, name_, work) || SaveAs(GetOwnFolder()) : SaveAs();
  const std::vector<SJournalContent>& lost = before.IsFileSafe() ? beside : all;
  if (isSaved && !lost.empty() && lost.front().text.GetLength() > work.text.GetLength()) {
    before.StoreLost(lost, !isOfFile);
    app_.RememberLastFile(file_, GetJournalType().GetExtension());
  }
  return isSaved;
}

SString SJournalFiles::GetFreeName() const {
  const SLoginBlock& login = app_.GetLogin();
  return GetFreeLongName(app_.GetStore(), login.classLogin, login.studentLogin, name_,
                         GetJournalType().GetExtension());
}

bool SJournalFiles::SaveAs(SFileSpec start) {
  SString name = GetFreeName();
  while (ChooseFile(true, start, name)) {
    if (Write(start, name, GetWork())) return true;
    start = GetOwnFolder();
  }
  return false;
}

bool SJournalFiles::Write(const SFileSpec& file, const SString& name, SJournalContent content,
                          bool quiet) {
  SJournalDocument document;
  document.content = std::move(content);
  if (!document.WriteToFile(file, quiet)) return false;
  const SString& extension = GetJournalType().GetExtension();
  if (!IsFileLongNameUsed(file, name, extension))
    AddFileRecord(file, {file.GetName(), name, extension});
  SetFile(file, name, std::move(document));
  editor_.SetChanged(false);
  return true;
}

void SJournalFiles::SaveUnasked() {
  if (app_.IsPlayAndPractice() || !HasWorkToLose()) return;
  const SJournalContent page = editor_.GetContent();
  const bool isPageOfFile = IsOfFile(page);
  // The page comes last, since that is what the student worked on.
  SJournalFiles(*this).StoreLost(FindLost(), !isPageOfFile);
  if (!page.IsEmpty()) Store(page, isPageOfFile);
}

// What was made of the file goes there, unless the page does.
void SJournalFiles::StoreLost(const std::vector<SJournalContent>& lost, bool isFileFree) {
  for (const SJournalContent& content : lost)
    Store(content, std::exchange(isFileFree, false) && IsOfFile(content));
}

// Puts the content into the present file when it belongs there, or else into a new one: where the
// student would have saved it, or on this computer when that can't be written to.
void SJournalFiles::Store(const SJournalContent& content, bool isOfFile) {
  if (isOfFile && Write(file_, name_, content, true)) return;
  const SString& extension = GetJournalType().GetExtension();
  const SString name = GetFreeName();
  for (SFileSpec file : {GetFolderToSave(GetJournalTypes()), GetOwnFolder()}) {
    bool found = false;
    const SString child = MakeShortFileName(file, name, extension, &found) + "." + extension;
    if (file.SetChild(child) && Write(file, name, content, true)) return;
  }
}
