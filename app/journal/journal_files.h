#pragma once

#include <optional>

#include "app/journal/journal_draft.h"
#include "app/journal/text/journal_content.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/string.h"

class SSobCtrlRichText;
class STPWApp;

// The documents of a student who is writing: which one is on the page, and the questions around it.
//
// A document changes only when he saves the page that was made of it. Whatever goes wrong or is
// cancelled: he still has the page that he had, and its draft.
class SJournalFiles {
 public:
  explicit SJournalFiles(SSobCtrlRichText& editor);

  // Puts on the page what he left there, or else the document that he worked on last, if the
  // teacher wants it to come back by itself.
  void OpenLast();

  // Offers to save what was changed; in Play and Practice, where nothing is saved, it asks whether
  // the page may go. False when the student wants to stay, or when it can't be saved.
  bool AskToSave();
  // The same for whoever leaves the Notebook. What he has no room to save waits for him there.
  bool AskToLeave();

  void New();
  void Open();
  // Asks for a name when there is no file yet, when the page or the file has got another text
  // meanwhile, and when the file can't be written to: the student's disk may be full, and his
  // folder on this computer is then offered.
  bool Save();
  bool SaveAs();

  // The program has to end, and nobody is there to answer any more.
  void Keep();
  // The page goes. Unless the student has agreed to that it comes back.
  void Leave();

 private:
  bool ChooseFile(bool save, SFileSpec& file, SString& name) const;
  void Read(const SFileSpec& file, const SString& name);
  bool SaveIn(SFileSpec folder, SString name);  // both are offered first
  bool Write(const SFileSpec& file, const SString& name);
  void CompareWithFile();
  void SetSaved(const SFileSpec& file, const SString& name);
  void SetOrigin(const SFileSpec& file, const SString& name);
  SFileSpec FindFile() const;  // of the document on the page; not valid when it isn't there
  bool IsPageOf(const SFileSpec& file) const;
  bool HasRoom(const SFileSpec& folder) const;
  bool HasWorkToLose() const;
  bool MayLosePage();
  void SetPage(SJournalContent content);
  SString GetName() const;  // of the document on the page
  SString GetFreeName(const SFileSpec& folder) const;
  SFileSpec GetOwnFolder() const;  // on this computer

  SSobCtrlRichText& editor_;
  STPWApp& app_;
  SJournalOrigin origin_;
  // When the page had changed last as `AskToLeave` found that it may go: there was nothing to lose,
  // or the student agreed. He may stay after all, so that tells nothing of what he does later.
  std::optional<int64_t> mayGo_;
  SJournalDraft draft_;
};
