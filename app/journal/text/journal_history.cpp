#include "app/journal/text/journal_history.h"

#include <algorithm>
#include <sstream>
#include <string>
#include <utility>

#include "host/base/text.h"

namespace {

constexpr char kSaved = 's', kNew = 'n', kBlank = ' ';

}  // namespace

void SJournalHistory::Clear() {
  steps_.clear();
  done_ = 0;
  last_.reset();
  SetSaved();
}

void SJournalHistory::SetSaved() {
  Finish();
  savedLength_ = content_.text.GetLength();
  marks_.assign(savedLength_, kSaved);
  for (Step& step : steps_) step.marks.assign(step.marks.size(), kNew);
}

bool SJournalHistory::HoldsSaved() {
  Finish();
  if (std::ranges::count(marks_, kSaved) == savedLength_) return true;
  std::string marks = marks_;
  for (size_t i = 0; i < marks.size(); ++i)
    if (host::IsSpace(content_.text.GetChars()[i])) marks[i] = kBlank;
  std::istringstream words(marks);
  for (std::string word; words >> word;)
    if (word.find_first_not_of(kSaved) == word.npos) return true;
  return false;
}

void SJournalHistory::Begin(Change change, const STextRange& selection, bool goesOn) {
  if (last_ && goesOn) {
    last_->change = change;
    return;
  }
  Finish();
  if (GetRedo()) KeepWayBack();
  last_ = {change, selection, content_, {}};
}

// What turned out to change nothing is no step.
void SJournalHistory::Finish() {
  if (IsOpen()) Add(std::move(*last_));
  last_.reset();
}

// The steps that were undone are made again, and then one back to where the content is now.
void SJournalHistory::KeepWayBack() {
  SJournalContent now = content_;
  const std::string marks = marks_;
  while (Redo()) {
  }
  SJournalContent latest = std::exchange(content_, std::move(now));
  const int32_t length = latest.text.GetLength();
  const Change change = length > content_.text.GetLength() ? kDelete : kInsert;
  Add({change, {length, 0}, std::move(latest), {}});
  marks_ = marks;
}

// Keeps of the content before the step only what is different now.
void SJournalHistory::Add(Step step) {
  SRichText& before = step.part.text;
  const int32_t grown = content_.text.GetLength() - before.GetLength();
  step.range = content_.text.FindDifference(before, step.range);
  before = before.Copy({step.range.start, step.range.end - grown});
  step.marks = marks_.substr(step.range.start, before.GetLength());
  marks_.replace(step.range.start, before.GetLength(), MarkNew(step));
  step.keepsPictures = step.part.pictures == content_.pictures;
  if (step.keepsPictures) step.part.pictures = {};
  steps_.push_back(std::move(step));
  done_ = steps_.size();
}

// What only looks different now is still the old text, and so is what was cut out and comes back if
// nothing of the saved text is missing then.
std::string SJournalHistory::MarkNew(const Step& step) const {
  const std::string& now = content_.text.GetChars();
  const auto isBack = [&](const Step& other) {
    const std::string& chars = other.part.text.GetChars();
    return chars.size() == static_cast<size_t>(step.range.GetLength()) &&
           now.compare(step.range.start, chars.size(), chars) == 0;
  };
  if (isBack(step)) return step.marks;
  const auto left = std::ranges::count(marks_, kSaved) - std::ranges::count(step.marks, kSaved);
  const auto cut = std::ranges::find_if(steps_.rbegin(), steps_.rend(), [&](const Step& other) {
    return isBack(other) && left + std::ranges::count(other.marks, kSaved) == savedLength_;
  });
  return cut != steps_.rend() ? cut->marks : std::string(step.range.GetLength(), kNew);
}

std::optional<SJournalHistory::Change> SJournalHistory::GetUndo() const {
  if (IsOpen()) return last_->change;
  return done_ > 0 ? std::optional(steps_[done_ - 1].change) : std::nullopt;
}

std::optional<SJournalHistory::Change> SJournalHistory::GetRedo() const {
  return done_ < steps_.size() ? std::optional(steps_[done_].change) : std::nullopt;
}

std::optional<int32_t> SJournalHistory::Undo() {
  Finish();
  if (done_ == 0) return {};
  return Go(steps_[--done_]);
}

std::optional<int32_t> SJournalHistory::Redo() {
  if (done_ == steps_.size()) return {};
  return Go(steps_[done_++]);
}

std::optional<int32_t> SJournalHistory::Go(Step& step) {
  STextRange& range = step.range;
  const bool isThere =
      0 <= range.start && range.start <= range.end && range.end <= content_.text.GetLength();
  if (!isThere) return {};  // whoever made that draft has made it wrong
  const std::string marks = marks_.substr(range.start, range.GetLength());
  marks_.replace(range.start, range.GetLength(), std::exchange(step.marks, marks));
  content_.text.Exchange(range, step.part.text);
  if (!step.keepsPictures) std::swap(content_.pictures, step.part.pictures);
  return range.end;
}

// --- Storing

void SJournalHistory::ExchangeAll(SDataStream& stream) {
  SJournalImages images;
  const auto exchange = [&](SJournalContent& content, std::string& marks,
                            bool* keepsPictures = nullptr) {
    if (!(stream.IsReading() ? content.text.Read(stream) : content.text.Write(stream)))
      stream.SetError();
    SerializePictures(stream, content.pictures, &images, keepsPictures);
    const int32_t length = content.text.GetLength();
    marks.resize(length);
    stream.IsReading() ? stream.ReadBytes(marks.data(), length)
                       : stream.WriteBytes(marks.data(), length);
  };
  exchange(content_, marks_);
  auto count = static_cast<uint32_t>(steps_.size());
  for (uint32_t* number : {&count, &done_, &savedLength_}) Exchange(stream, *number);
  for (uint32_t i = 0; i < count && !stream.HasError(); ++i) {
    if (stream.IsReading()) steps_.emplace_back();
    Step& step = steps_[i];
    stream.IsReading() ? stream.ReadEnum(&step.change) : stream.WriteEnum(step.change);
    Exchange(stream, step.range.start);
    Exchange(stream, step.range.end);
    exchange(step.part, step.marks, &step.keepsPictures);
  }
  if (done_ > count) stream.SetError();
}

bool SJournalHistory::Serialize(SDataStream& stream) {
  if (stream.IsReading()) {
    content_ = {};
    Clear();
    ExchangeAll(stream);
    if (!stream.HasError()) return true;
    content_ = {};
    Clear();
    return false;
  }
  // The next key may still go on with the last step.
  const std::string marks = marks_;
  const bool isOpen = IsOpen();
  if (isOpen) Add(*last_);
  ExchangeAll(stream);
  if (isOpen) steps_.resize(--done_);
  marks_ = marks;
  return !stream.HasError();
}
