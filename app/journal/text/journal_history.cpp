#include "app/journal/text/journal_history.h"

#include <algorithm>
#include <sstream>
#include <string>
#include <utility>

#include "host/base/text.h"

void SJournalHistory::Clear() {
  steps_.clear();
  done_ = saved_ = 0;
  last_.reset();
}

void SJournalHistory::SetSaved() {
  Finish();
  saved_ = done_;
}

// Follows the characters that were saved on the way from there to the present text.
bool SJournalHistory::HoldsSaved() {
  Finish();
  std::vector<const Step*> way;
  for (size_t i = saved_; i < done_; ++i) way.push_back(&steps_[i]);
  for (size_t i = saved_; i > done_; --i) way.push_back(&steps_[i - 1]);
  int32_t length = content_.text.GetLength();
  for (const Step* step : way) length += step->part.text.GetLength() - step->range.GetLength();

  constexpr char kSaved = 's', kNew = 'n', kBlank = ' ';
  const std::string& chars = content_.text.GetChars();
  std::string marks(static_cast<size_t>(std::max(length, 0)), kSaved);
  for (const Step* step : way) {
    if (step->range.start > std::ssize(marks)) return false;  // that draft was made wrong
    marks.replace(step->range.start, step->part.text.GetLength(), step->range.GetLength(), kNew);
  }
  if (marks.size() != chars.size()) return false;
  if (std::ranges::count(marks, kSaved) == length) return true;
  for (size_t i = 0; i < chars.size(); ++i)
    if (host::IsSpace(chars[i])) marks[i] = kBlank;
  std::istringstream words(marks);
  for (std::string word; words >> word;)
    if (word.find(kNew) == word.npos) return true;
  return false;
}

void SJournalHistory::Begin(Change change, const STextRange& selection, bool goesOn) {
  if (last_ && goesOn) {
    last_->change = change;
    return;
  }
  Finish();
  if (GetRedo()) KeepWayBack();
  last_ = {change, selection, content_};
}

// What turned out to change nothing is no step.
void SJournalHistory::Finish() {
  if (IsOpen()) Add(std::move(*last_));
  last_.reset();
}

// The steps that were undone are made again, and then one back to where the content is now.
void SJournalHistory::KeepWayBack() {
  SJournalContent now = content_;
  while (Redo()) {
  }
  SJournalContent latest = std::exchange(content_, std::move(now));
  const int32_t length = latest.text.GetLength();
  const Change change = length > content_.text.GetLength() ? kDelete : kInsert;
  Add({change, {length, 0}, std::move(latest)});
}

// Keeps of the content before the step only what is different now.
void SJournalHistory::Add(Step step) {
  SRichText& before = step.part.text;
  const int32_t grown = content_.text.GetLength() - before.GetLength();
  step.range = content_.text.FindDifference(before, step.range);
  before = before.Copy({step.range.start, step.range.end - grown});
  steps_.push_back(std::move(step));
  done_ = steps_.size();
}

std::optional<SJournalHistory::Change> SJournalHistory::GetUndo() const {
  if (IsOpen()) return last_->change;
  return done_ > 0 ? std::optional(steps_[done_ - 1].change) : std::nullopt;
}

std::optional<SJournalHistory::Change> SJournalHistory::GetRedo() const {
  return done_ < steps_.size() ? std::optional(steps_[done_].change) : std::nullopt;
}

std::optional<STextRange> SJournalHistory::Undo() {
  Finish();
  if (done_ == 0) return {};
  return Go(steps_[--done_]);
}

std::optional<STextRange> SJournalHistory::Redo() {
  if (done_ == steps_.size()) return {};
  return Go(steps_[done_++]);
}

std::optional<STextRange> SJournalHistory::Go(Step& step) {
  STextRange& range = step.range;
  const bool isThere =
      0 <= range.start && range.start <= range.end && range.end <= content_.text.GetLength();
  if (!isThere) return {};  // whoever made that draft has made it wrong
  content_.text.Exchange(range, step.part.text);
  std::swap(content_.pictures, step.part.pictures);
  // Were something new selected, the next key would wipe it out.
  return step.change == kFormat ? range : STextRange{range.end, range.end};
}

// --- Storing

void SJournalHistory::ExchangeAll(SDataStream& stream) {
  SJournalImages images;
  const auto exchange = [&](SJournalContent& content) {
    if (!(stream.IsReading() ? content.text.Read(stream) : content.text.Write(stream)))
      stream.SetError();
    SerializePictures(stream, content.pictures, &images);
  };
  exchange(content_);
  auto count = static_cast<uint32_t>(steps_.size()), done = static_cast<uint32_t>(done_),
       saved = static_cast<uint32_t>(saved_);
  for (uint32_t* number : {&count, &done, &saved}) Exchange(stream, *number);
  for (uint32_t i = 0; i < count && !stream.HasError(); ++i) {
    if (stream.IsReading()) steps_.emplace_back();
    Step& step = steps_[i];
    stream.IsReading() ? stream.ReadEnum(&step.change) : stream.WriteEnum(step.change);
    Exchange(stream, step.range.start);
    Exchange(stream, step.range.end);
    exchange(step.part);
  }
  done_ = std::min(done, count);
  saved_ = std::min(saved, count);
}

bool SJournalHistory::Serialize(SDataStream& stream) {
  if (!stream.IsReading()) {
    // The next key may still go on with the last step.
    const bool isOpen = IsOpen();
    if (isOpen) Add(*last_);
    ExchangeAll(stream);
    if (isOpen) steps_.resize(--done_);
    return !stream.HasError();
  }
  SJournalContent content;
  SJournalHistory read(content);
  read.ExchangeAll(stream);
  if (stream.HasError()) return false;
  content_ = std::move(content);
  steps_ = std::move(read.steps_);
  done_ = read.done_;
  saved_ = read.saved_;
  last_.reset();
  return true;
}
