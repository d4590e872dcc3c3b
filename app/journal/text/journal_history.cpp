#include "app/journal/text/journal_history.h"

#include <algorithm>
#include <span>
#include <utility>

void SJournalHistory::Clear() {
  undo_.clear();
  redo_.clear();
  saved_ = 0;
  last_.reset();
}

void SJournalHistory::SetSaved() {
  Finish();
  saved_ = undo_.size();
}

// A slip takes a selection away, and half of the text or more. What somebody deletes letter by
// letter, or goes back from, he looks at.
SJournalContent SJournalHistory::FindLost() {
  constexpr int32_t kFewWords = 20;  // which nobody misses
  Finish();
  const bool isEmpty = content_.IsEmpty();
  SJournalContent lost;
  int32_t longest = 0;
  const auto goBack = [&](std::span<const Step> steps) {
    SJournalContent version = content_;
    for (; !steps.empty(); steps = steps.first(steps.size() - 1)) {
      Step step = steps.back();
      const bool wasSelected = step.selection.anchor != step.selection.caret;
      const int32_t taken = wasSelected ? step.text.GetLength() : 0;
      step.Go(version);
      const int32_t length = version.text.GetLength();
      const bool isSlip = 2 * taken >= length, isLong = length > kFewWords;
      const bool isMissed = isEmpty ? isSlip || isLong : isSlip && isLong;
      if (length <= longest || !isMissed || content_.HoldsMostOf(version)) continue;
      longest = length;
      lost = version;
    }
  };
  goBack(std::span(undo_).subspan(std::min(saved_, undo_.size())));
  if (isEmpty) goBack(redo_);
  return lost;
}

void SJournalHistory::Begin(Change change, const Selection& selection, bool goesOn) {
  if (last_ && goesOn) {
    last_->change = change;
    return;
  }
  Finish();
  if (!redo_.empty()) KeepWayBack();
  last_ = {change, selection, content_};
}

// What turned out to change nothing is no step.
void SJournalHistory::Finish() {
  if (last_ && last_->content != content_) {
    undo_.push_back(Compare(last_->content, last_->change, last_->selection));
  }
  last_.reset();
}

// The steps that were undone are made again, and then one back to where the content is now.
void SJournalHistory::KeepWayBack() {
  SJournalContent now = content_;
  const bool isSaved = saved_ == undo_.size();
  while (Redo()) {
  }
  const SJournalContent latest = std::exchange(content_, std::move(now));
  const bool isShorter = content_.text.GetLength() < latest.text.GetLength();
  undo_.push_back(Compare(latest, isShorter ? kDelete : kInsert, {}));
  if (isSaved) saved_ = undo_.size();
}

SJournalHistory::Step SJournalHistory::Compare(const SJournalContent& before, Change change,
                                               const Selection& selection) const {
  // In "the the" either word may be the new one, but what stood behind the selection still does.
  const int32_t length = before.text.GetLength();
  const int32_t behind = length - std::max(selection.anchor, selection.caret);
  const STextRange range = content_.text.FindDifference(before.text, behind);
  const int32_t end = range.end + length - content_.text.GetLength();
  return {change, selection, range, before.text.Copy({range.start, end}), before.pictures};
}

void SJournalHistory::Step::Go(SJournalContent& content) {
  content.text.Exchange(range, text);
  std::swap(content.pictures, pictures);
}

std::optional<SJournalHistory::Change> SJournalHistory::GetUndo() const {
  if (last_ && last_->content != content_) return last_->change;
  if (undo_.empty()) return {};
  return undo_.back().change;
}

std::optional<SJournalHistory::Change> SJournalHistory::GetRedo() const {
  if (redo_.empty()) return {};
  return redo_.back().change;
}

std::optional<SJournalHistory::Selection> SJournalHistory::Undo() {
  Finish();
  return Exchange(undo_, redo_);
}

std::optional<SJournalHistory::Selection> SJournalHistory::Redo() { return Exchange(redo_, undo_); }

std::optional<SJournalHistory::Selection> SJournalHistory::Exchange(std::vector<Step>& from,
                                                                    std::vector<Step>& to) {
  if (from.empty()) return {};
  Step step = std::move(from.back());
  from.pop_back();
  step.Go(content_);
  // Were it selected, the next key would wipe out what has come back.
  const Selection behind{step.range.end, step.range.end};
  const Selection selection = step.change == kFormat ? step.selection : behind;
  to.push_back(std::move(step));
  return selection;
}
