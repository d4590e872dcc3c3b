#pragma once

#include <cstdint>

#include "framework/foundation/file_spec.h"
#include "framework/platform/events/idler.h"

class SDataStream;
class SSobCtrlRichText;

// The document that a page was made of.
struct SJournalOrigin {
  SString file;       // as FindDescribedFile finds it; empty: it has none yet
  SString name;       // that the student gave it
  uint64_t hash = 0;  // of the file, as it was last read or written
};

// What is on the page, on the disk: with its steps, and with the document that it belongs to.
//
// What has changed is written within ten seconds, so that hardly a line is missing however the
// program ends. A key has to wait for that on a slow server, so it is done when none is likely to
// come. Adding steps to a file would take less time, but need rules for what was undone, and for
// what was written by halves.
//
// Each page has a file of its own in the student's folder, NUMBER.draft, and goes wherever he does.
// No list of documents shows it. He may be logged on at two computers: the second one takes what
// the first has written so far, and neither writes over the other.
class SJournalDraft : private SIdler {
 public:
  // Page and origin must outlive it. Without a folder nothing is kept.
  SJournalDraft(SSobCtrlRichText& page, SJournalOrigin& origin, const SFileSpec& folder);

  // Puts on the page what was left on the last one, even if that is white: its steps may lead back
  // to a story. False when there is none. A draft that can't be read is set aside, and the student
  // is told.
  bool Restore();

  // Writes what has changed since the last time. False when the page isn't safe.
  bool Keep();

  // The page was saved, or is gone.
  void End();

 private:
  SString MakePath() const;  // of a new file
  void Idle() override;
  bool Serialize(SDataStream& stream);

  SSobCtrlRichText& page_;
  SJournalOrigin& origin_;
  const SString folder_;
  SString path_;
  uint64_t kept_ = 0;   // the hash of what was written last
  int64_t keptAt_ = 0;  // what is newer waits for the timer
  int failures_ = 0;    // in a row; the student is told at the second one
};
