#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "app/journal/text/journal_content.h"

// Every step that a document has made since it was opened, to go back and forth.
//
//   history.Begin(SJournalHistory::kPaste, selection);  // then change the content
//   if (const auto selection = history.Undo()) ...      // show the content anew
//
// Nothing that was ever written gets out of reach: whoever goes back and then writes on has made
// another step by going back, which can be undone like all others.
//
// A step is found by comparing the content before and after it, so that whatever changes the
// content needs no way back of its own. Only the part that differs is kept, some 100 bytes for a
// word.
class SJournalHistory {
 public:
  enum Change : uint8_t { kTyping, kDelete, kPaste, kFormat, kInsert, kPicture };

  struct Selection {
    int32_t anchor = 0;
    int32_t caret = 0;
  };

  // The content must outlive it.
  explicit SJournalHistory(SJournalContent& content) : content_(content) {}

  // Forgets all steps, since another document was opened.
  void Clear();

  // To be called when the content was saved as it is now.
  void SetSaved();
  // What slips have wiped out since then: each version with more than a word that stands neither in
  // the content any more nor in `safe`; the longest one first.
  std::vector<SJournalContent> FindLost(const SJournalContent& safe);

  // To be called before each change. One that `goesOn` with the last step becomes a part of it.
  void Begin(Change change, const Selection& selection, bool goesOn = false);

  // What the next step back, or forward, is about; nothing when there is none.
  std::optional<Change> GetUndo() const;
  std::optional<Change> GetRedo() const;

  // Changes the content, and answers what is to be selected: what a change of look was about, else
  // only the place behind what has come. Nothing when there was no such step.
  std::optional<Selection> Undo();
  std::optional<Selection> Redo();

 private:
  // The way from one version of the content to the next, seen from either of them: what the other
  // one has in the place of `range`.
  struct Step {
    Change change;
    Selection selection;
    STextRange range;
    SRichText text;
    std::vector<SJournalPicture> pictures;

    // Goes it, after which it leads back.
    void Go(SJournalContent& content);
  };

  void Finish();
  void KeepWayBack();
  Step Compare(const SJournalContent& before, Change change, const Selection& selection) const;
  std::optional<Selection> Exchange(std::vector<Step>& from, std::vector<Step>& to);

  SJournalContent& content_;
  std::vector<Step> undo_, redo_;  // the next one last
  size_t saved_ = 0;               // steps before the version that was saved

  // The last step, as long as others may go on with it.
  struct Beginning {
    Change change;
    Selection selection;
    SJournalContent content;
  };
  std::optional<Beginning> last_;
};
