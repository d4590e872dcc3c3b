#include "app/typing/compare_typed_text.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <string>

#include "host/base/text.h"

using host::IsLineBreak;

namespace {

bool IsDelimiter(char c) {
  return std::string_view("\n\r\t ,.;:'\"!?").find(c) != std::string_view::npos;
}

// The words of a text, and one by one the characters between them.
std::vector<std::string_view> Split(std::string_view text) {
  std::vector<std::string_view> pieces;
  while (!text.empty()) {
    const auto wordEnd = std::ranges::find_if(text, IsDelimiter);
    pieces.push_back(text.substr(0, std::max<size_t>(wordEnd - text.begin(), 1)));
    text.remove_prefix(pieces.back().size());
  }
  return pieces;
}

// Nobody sees a blank at the end of a line.
std::string_view TrimEnd(std::string_view text) {
  while (!text.empty() && host::IsSpace(text.back())) text.remove_suffix(1);
  return text;
}

int GetLength(std::string_view piece) { return static_cast<int>(piece.size()); }

bool Agree(std::string_view source, std::string_view typed) {
  return source == typed || (source == "\t" && typed == " ") ||
         (IsLineBreak(source[0]) && IsLineBreak(typed[0]));
}

// What a student typed where the source has something else is one error. His letters stand for as
// many of the source, and the whole words behind those are missing. Answers how many characters
// that is.
int AddErrors(std::string_view source, std::string_view typed, int position, SErrorList& errors) {
  const auto add = [&](size_t at, int value) {
    errors.push_back({static_cast<int16_t>(at), static_cast<int16_t>(value)});
  };
  size_t end = 0;
  if (!typed.empty()) {
    add(position, static_cast<int>(typed.size()));
    auto letters = std::max<ptrdiff_t>(1, std::ranges::count_if(typed, std::not_fn(IsDelimiter)));
    while (end < source.size() && letters > 0) letters -= !IsDelimiter(source[end++]);
    while (end < source.size() && !IsDelimiter(source[end])) ++end;
  }
  const int words = CountWords(static_cast<int>(end), source);
  if (words == 0 && !typed.empty()) return 0;
  // Words that are missing between two others are marked behind the first one. The blank that
  // remains there is one of theirs.
  const bool isBetween = typed.empty() && !IsDelimiter(source[0]) && source.ends_with(' ');
  add(position + typed.size() - (isBetween && position > 0), words < -1 ? words : 0);
  return static_cast<int>(source.size() - end - isBetween);
}

// Finds the cheapest way through both texts, piece by piece. What differs costs its length, and
// each place where the texts part costs one more. So a student loses what he left out or typed
// wrong, wherever his eye jumped to, and the rest is compared with what he meant.
class Comparison {
 public:
  Comparison(std::string_view source, std::string_view typed, bool isCutOff)
      : source_(Split(source)), typed_(Split(typed)), isCutOff_(isCutOff) {
    SkipEqualEnds();
    FindSteps();
  }

  // Adds the errors to the list and answers how many characters were left out.
  int CollectErrors(SErrorList& errors) const;

 private:
  enum class Step : uint8_t { kAgree, kLeaveOut, kReplace, kAdd };
  // For two pieces that come next: the texts agreed until there, or have parted already.
  template <typename T>
  struct Pair {
    T together{}, apart{};
  };

  void SkipEqualEnds();
  void FindSteps();
  size_t GetIndex(size_t s, size_t t) const { return s * (typed_.size() + 1) + t; }

  // Any number of blanks will do for a tab.
  bool IsTabGoingOn(size_t s, size_t t) const {
    return source_[s] == "\t" && t + 1 < typed_.size() && typed_[t + 1] == " ";
  }
  // The clock may have ended the last word. What it kept from the student isn't left out.
  bool IsEnd(size_t s, size_t t) const {
    if (t == typed_.size()) return isCutOff_ || s == source_.size();
    return isCutOff_ && t + 1 == typed_.size() && s < source_.size() &&
           source_[s].starts_with(typed_[t]);
  }

  std::vector<std::string_view> source_, typed_;
  const bool isCutOff_;
  int start_ = 0;                  // in the typed text: characters that were skipped
  std::vector<Pair<Step>> steps_;  // the best one from each pair of pieces
};

// Most of a text is right. Without those parts a long one takes no time.
void Comparison::SkipEqualEnds() {
  const auto [source, typed] = std::ranges::mismatch(source_, typed_);
  for (auto piece = typed_.begin(); piece != typed; ++piece) start_ += GetLength(*piece);
  source_.erase(source_.begin(), source);
  typed_.erase(typed_.begin(), typed);
  while (!isCutOff_ && !source_.empty() && !typed_.empty() && source_.back() == typed_.back()) {
    source_.pop_back();
    typed_.pop_back();
  }
}

void Comparison::FindSteps() {
  constexpr int kNever = std::numeric_limits<int>::max() / 2;
  steps_.resize((source_.size() + 1) * (typed_.size() + 1));
  // From there to the end of both texts, for this piece of the source and for the next one.
  std::vector<Pair<int>> costs(typed_.size() + 1), next(typed_.size() + 1);
  for (size_t s = source_.size() + 1; s-- > 0; std::swap(costs, next)) {
    const int source = s < source_.size() ? GetLength(source_[s]) : 0;
    for (size_t t = typed_.size() + 1; t-- > 0;) {
      if (IsEnd(s, t)) {
        costs[t] = {};
        continue;
      }
      const int typed = t < typed_.size() ? GetLength(typed_[t]) : 0;
      const int leaveOut = source > 0 ? next[t].apart + source : kNever;
      const int add = typed > 0 ? costs[t + 1].apart + typed : kNever;
      int replace = kNever, agree = kNever;
      if (source > 0 && typed > 0) {
        replace = next[t + 1].apart + std::max(source, typed);
        if (Agree(source_[s], typed_[t])) {
          agree = (IsTabGoingOn(s, t) ? costs : next)[t + 1].together;
        }
      }
      const int part = std::min({leaveOut, replace, add});
      const Step parting = part == replace    ? Step::kReplace
                           : part == leaveOut ? Step::kLeaveOut
                                              : Step::kAdd;
      steps_[GetIndex(s, t)] = {part + 1 < agree ? parting : Step::kAgree,
                                part < agree ? parting : Step::kAgree};
      costs[t] = {std::min(agree, part + 1), std::min(agree, part)};
    }
  }
}

int Comparison::CollectErrors(SErrorList& errors) const {
  int missed = 0, position = start_;
  for (size_t s = 0, t = 0; !IsEnd(s, t);) {
    if (steps_[GetIndex(s, t)].together == Step::kAgree) {
      position += GetLength(typed_[t]);
      s += !IsTabGoingOn(s, t);
      ++t;
      continue;
    }
    std::string source, typed;
    while (!IsEnd(s, t) && steps_[GetIndex(s, t)].apart != Step::kAgree) {
      const Step step = steps_[GetIndex(s, t)].apart;
      if (step != Step::kAdd) source += source_[s++];
      if (step != Step::kLeaveOut) typed += typed_[t++];
    }
    missed += AddErrors(source, typed, position, errors);
    position += static_cast<int>(typed.size());
  }
  return missed;
}

}  // namespace

int CountWords(int start, std::string_view text) {
  if (start < 0 || start >= std::ssize(text)) return 0;
  std::string rest(text.substr(start));
  std::erase(rest, '\'');
  int words = 0;
  bool inWord = false;
  for (const char c : rest) {
    words += !inWord && !IsDelimiter(c);
    inWord = !IsDelimiter(c);
  }
  return -words;
}

int32_t CompareTypedText(std::span<const SString> source, std::string_view typed,
                         SErrorList& errors, bool lineMode, uint16_t& missed, bool isCutOff) {
  missed = 0;
  if (source.empty()) return -1;
  std::string whole;
  for (const SString& line : source) {
    if (lineMode && &line != source.data()) whole += '\n';
    whole += line.view();
  }
  const int count =
      Comparison(TrimEnd(whole), TrimEnd(typed.substr(0, SString::kMaxLength)), isCutOff)
          .CollectErrors(errors);
  missed = static_cast<uint16_t>(std::min<int>(count, std::numeric_limits<int16_t>::max()));
  return static_cast<int32_t>(errors.size());
}

// A text that is cut off lacks nothing behind its last word; otherwise both comparisons agree.
bool IsTypedToEnd(std::string_view source, std::string_view typed) {
  while (!source.empty() && IsDelimiter(source.back())) source.remove_suffix(1);
  const SString words = source;
  const auto countMissed = [&](bool isCutOff) {
    SErrorList errors;
    uint16_t missed = 0;
    CompareTypedText({&words, 1}, typed, errors, false, missed, isCutOff);
    return missed;
  };
  return countMissed(false) <= countMissed(true);
}
