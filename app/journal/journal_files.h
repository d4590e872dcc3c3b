#pragma once

#include "app/journal/journal_document.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/string.h"

class SSobCtrlRichText;
class STPWApp;

// The file of the document that a student is writing: which one it is, and the questions around it.
//
// Whatever goes wrong or is cancelled: the student still has the document that he had.
class SJournalFiles {
 public:
  explicit SJournalFiles(SSobCtrlRichText& editor);

  // Offers to save what was changed; in Play and Practice, where nothing is saved, it asks whether
  // the page may go. False when the student wants to stay, or when it can't be saved.
  bool AskToSave();

  void New();
  void Open();
  // Asks for a name when there is no file yet, and when the file has got another text meanwhile or
  // can't be written to: the student's disk may be full, and his folder on this computer is then
  // offered.
  bool Save();
  bool SaveAs(SFileSpec start = {});  // `start`: the folder that is offered first

  // What the student worked on last, if the teacher wants it to come back by itself.
  void OpenLast();

  // Stores what was changed without a question: nobody is there to answer any more. A slip may have
  // wiped out most of the text, so what stood there is stored too. Each text that isn't of the file
  // becomes a new document.
  void SaveUnasked();

 private:
  bool ChooseFile(bool save, SFileSpec& file, SString& name) const;
  bool Read(const SFileSpec& file, const SString& name);
  bool Write(const SFileSpec& file, const SString& name, SJournalContent content,
             bool quiet = false);
  void Store(const SJournalContent& content, bool isOfFile);
  void StoreLost(const std::vector<SJournalContent>& lost, bool isFileFree);
  bool IsFileSafe() const;
  std::vector<SJournalContent> FindLost() const;
  SJournalContent GetWork() const;
  SFileSpec GetOwnFolder() const;  // on this computer
  void SetFile(const SFileSpec& file, const SString& name, SJournalDocument document);
  SString GetFreeName() const;
  bool IsOfFile(const SJournalContent& content) const;
  bool HasWorkToLose() const;

  SSobCtrlRichText& editor_;
  STPWApp& app_;
  SFileSpec file_;           // not valid: it has none yet. It may be gone, or its disk away
  SString name_;             // that the student gave it; "Untitled" for a new one
  SJournalDocument inFile_;  // as it was last read or written
};
