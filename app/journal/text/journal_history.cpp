#include "app/journal/text/journal_history.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <ranges>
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

// A slip takes half of the text away, or more, at once: by a selection, or by going back for too
// long. What somebody deletes letter by letter he looks at.
std::vector<SJournalContent> SJournalHistory::FindLost(const SJournalContent& safe) {
  Finish();
  SJournalContent version = content_;
  std::vector<SJournalContent> versions;
  std::vector<Step> steps(undo_.begin() + std::min(saved_, undo_.size()), undo_.end());
  for (const Step& undone : std::views::reverse(redo_)) {
    steps.push_back(undone);
    steps.back().Go(version);
  }
  if (version.text.GetLength() > content_.text.GetLength() &&
      !content_.text.HoldsMostOf(version.text)) {
    versions.push_back(version);
  }
  for (; !steps.empty(); steps.pop_back()) {
    Step& step = steps.back();
    const SRichText taken = step.text;
    step.Go(version);
    const int32_t selected = std::abs(step.selection.anchor - step.selection.caret);
    if (2 * selected >= version.text.GetLength() && !content_.text.HoldsMostOf(taken))
      versions.push_back(version);
  }

  std::ranges::stable_sort(versions, std::greater(),
                           [](const SJournalContent& content) { return content.text.GetLength(); });
  SRichText held = safe.text;
  held.Replace({}, content_.text);
  std::vector<SJournalContent> lost;
  for (const SJournalContent& longest : versions) {
    if (held.CountGone(longest.text) == 0) continue;
    held.Replace({}, longest.text);
    lost.push_back(longest);
  }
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
  const int32_t taken = latest.text.GetLength() - content_.text.GetLength();
  undo_.push_back(Compare(latest, taken > 0 ? kDelete : kInsert, {0, std::max(taken, 0)}));
  if (isSaved) saved_ = undo_.size();
}

SJournalHistory::Step SJournalHistory::Compare(const SJournalContent& before, Change change,
                                               const Selection& selection) const {
  const STextRange range = content_.text.FindDifference(before.text);
  const int32_t end = range.end + before.text.GetLength() - content_.text.GetLength();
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
