#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "app/journal/text/journal_content.h"

// Every step that a document has made since it was opened, to go back and forth.
//
//   history.Begin(SJournalHistory::kPaste, selection);  // then change the content
//   if (const auto caret = history.Undo()) ...          // show the content anew
//
// Nothing that was ever written gets out of reach: whoever goes back and then writes on has made
// another step by going back, which can be undone like all others.
//
// A step is found by comparing the content before and after it, so that whatever changes the
// content needs no way back of its own. Only the part that differs is kept, some 100 bytes for a
// word.
class SJournalHistory {
 public:
  // Stored in drafts by its number.
  enum Change : uint8_t { kTyping, kDelete, kPaste, kFormat, kInsert, kPicture };

  // The content must outlive it.
  explicit SJournalHistory(SJournalContent& content) : content_(content) { SetSaved(); }

  // Forgets all steps, since another document was opened. It counts as saved.
  void Clear();

  // To be called before each change, with what is selected. One that `goesOn` with the last step
  // becomes a part of it.
  void Begin(Change change, const STextRange& selection, bool goesOn = false);

  // What the next step back, or forward, is about; nothing when there is none.
  std::optional<Change> GetUndo() const;
  std::optional<Change> GetRedo() const;

  // To be called when the content was saved as it is now.
  void SetSaved();
  // Whether this is still the text that was saved: nothing of that has gone, or a word of it is
  // left. Else it is another one, which must not take its place.
  bool HoldsSaved();

  // Changes the content, and answers where the caret belongs: behind what has come or has another
  // look. Were that selected, the next key would wipe it out. Nothing when there was no such step.
  std::optional<int32_t> Undo();
  std::optional<int32_t> Redo();

  // Reads or writes the content with all steps, as the stream does. What can't be read leaves
  // nothing.
  bool Serialize(SDataStream& stream);

 private:
  // The way from one version of the content to the next, seen from either of them: what the other
  // one has in the place of `range`.
  struct Step {
    Change change;
    STextRange range;
    SJournalContent part;
    std::string marks;           // of its characters
    bool keepsPictures = false;  // `part` has none then
  };

  bool IsOpen() const { return last_ && last_->part != content_; }
  void Finish();
  void KeepWayBack();
  void Add(Step step);
  std::string MarkNew(const Step& step) const;
  // Goes the step, after which it leads back.
  std::optional<int32_t> Go(Step& step);
  void ExchangeAll(SDataStream& stream);

  SJournalContent& content_;
  std::vector<Step> steps_;
  uint32_t done_ = 0;  // of the steps; the others were undone
  // Which characters were there when the content was saved. They keep their marks while they are
  // away in a step, so that going back brings back the saved text and not only one that reads
  // alike.
  std::string marks_;
  uint32_t savedLength_ = 0;
  // The last step, as long as others may go on with it: the content before it, and what was
  // selected there.
  std::optional<Step> last_;
};
