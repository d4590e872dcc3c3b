#include "app/typing/compare_typed_text.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <string>

#include "host/base/text.h"

using host::IsLineBreak;

namespace {

constexpr int kEvidence = 3;       // fewer characters agree by chance
constexpr int kJumpEvidence = 16;  // the same further away, where drills repeat their words

bool IsDelimiter(char c) {
  return std::string_view("\n\r\t ,.;:'\"!?").find(c) != std::string_view::npos;
}
bool IsBlank(char c) { return IsLineBreak(c) || c == '\t' || c == ' '; }
bool IsQuote(char c) { return c == '\'' || c == '"'; }
// Everything between words but the space, which keeps them apart.
bool IsMark(char c) { return IsDelimiter(c) && c != ' '; }

// A text with questions about its words. Positions outside it are "no character".
class Text {
 public:
  Text() = default;
  explicit Text(std::string_view text) : text_(text) {}

  struct Word {
    int start = 0;
    int end = 0;  // behind its last character
    std::string_view text;

    bool Exists() const { return !text.empty(); }
    int Length() const { return end - start; }
    // An empty word is found in every word, and none in an empty one.
    bool Contains(const Word& part) const { return Find(part) >= 0; }
    int Find(const Word& part) const {
      const size_t found = text.empty() ? std::string_view::npos : text.find(part.text);
      return found == std::string_view::npos ? -1 : static_cast<int>(found);
    }
  };

  int Length() const { return static_cast<int>(text_.size()); }
  bool Has(int i) const { return i >= 0 && i < Length(); }
  char operator[](int i) const { return text_[i]; }
  bool HasDelimiter(int i) const { return Has(i) && IsDelimiter(text_[i]); }
  bool HasLineBreak(int i) const { return Has(i) && IsLineBreak(text_[i]); }
  bool IsLineEnd(int i) const { return !Has(i) || IsLineBreak(text_[i]); }
  bool HasLetter(int i) const { return Has(i) && !IsDelimiter(text_[i]); }

  Word GetWord(int start, int end) const {
    return {start, end, text_.substr(start, std::max(end - start, 0))};
  }
  // The one around a letter.
  Word WordAt(int i) const {
    int start = i, end = i;
    while (HasLetter(start - 1)) --start;
    while (HasLetter(end)) ++end;
    return GetWord(start, end);
  }
  // The same, or none where there is no letter.
  Word WordIfAt(int i) const { return HasLetter(i) ? WordAt(i) : Word(); }
  // The first one that begins at `from` or later in the same line; it may not exist.
  Word NextWord(int from) const {
    while (HasDelimiter(from) && !HasLineBreak(from)) ++from;
    return WordIfAt(from);
  }
  // The last one that ends at `from` or earlier in the same line.
  Word WordBefore(int from) const {
    while (HasDelimiter(from - 1) && !HasLineBreak(from - 1)) --from;
    return WordIfAt(from - 1);
  }
  // Where the last word before a position begins, in whatever line it is.
  int StartOfWordBefore(int from) const {
    while (HasDelimiter(from - 1)) --from;
    while (HasLetter(from - 1)) --from;
    return from;
  }
  bool HasWordFrom(int from) const {
    while (HasDelimiter(from)) ++from;
    return Has(from);
  }

 private:
  std::string_view text_;
};

// Goes through both texts side by side.
class Comparison {
 public:
  Comparison(std::span<const SString> source, std::string_view typed, bool lineMode, bool isCutOff)
      : source_(source),
        typed_(typed),
        line_(source[0].view()),
        lineMode_(lineMode),
        isCutOff_(isCutOff) {}

  void Run(SErrorList& errors);
  int GetMissed() const { return missed_; }

 private:
  using Word = Text::Word;

  bool Step();
  bool TakeNextLine();
  void StartTypedLine();
  bool EndsDifferently() const;
  void TakeEarlyLineBreak();
  void EndOfSource();
  void EndOfTyped();

  // What one finger can do wrong: so many keys of the source became so many others.
  struct Slip {
    int source, typed;
    bool operator==(const Slip&) const = default;
  };
  int GetReach(int s, int t) const;
  bool Fits(int s, int t, int evidence) const;
  std::optional<Slip> FindSlip(int s, int t, int reachToBeat) const;
  void TakeSlip(const Slip& slip);

  // What the eye can do wrong: from these places on, whole words were left out or are too many.
  struct Jump {
    int s, t;
    int leftOut, added;  // characters
  };
  std::optional<Jump> FindJump(int s, int t) const;
  void TakeJump(const Jump& jump);

  void Resync();
  void ResyncByWords();
  void ResyncDelimiters();
  void ResyncRunOnWord();
  void ResyncWords();
  void ResyncCutWord();

  void Append(int position, int value) {
    errors_.push_back({static_cast<int16_t>(position), static_cast<int16_t>(value)});
  }
  void Found(int position, int value) {
    error_ = {static_cast<int16_t>(position), static_cast<int16_t>(value)};
  }
  void Found(const Word& word) { Found(word.start, word.Length()); }
  void MissLineRest() {
    Append(t_, CountWords(s_, source_[index_].view()));
    missed_ += line_.Length() - s_;
  }

  std::span<const SString> source_;
  const Text typed_;
  Text line_;  // of the source
  const bool lineMode_;
  const bool isCutOff_;
  size_t index_ = 0;            // of the line
  int s_ = 0;                   // where we are in it
  int t_ = 0;                   // and in the typed text
  SErrorObject error_{-1, -1};  // the last one found by `Resync`
  int missed_ = 0;
  SErrorList errors_;
};

void Comparison::Run(SErrorList& errors) {
  // Looking for common ground may go back a little. That can't go on forever.
  int64_t steps = 4 * (int64_t{typed_.Length()} + 16);
  for (const SString& line : source_) steps += 4 * line.GetLength();
  while (Step() && --steps > 0) {
  }
  errors.insert(errors.end(), errors_.begin(), errors_.end());
}

// False when both texts are compared.
bool Comparison::Step() {
  if (!typed_.Has(t_)) {
    EndOfTyped();
    return false;
  }
  if (!line_.Has(s_)) {
    if (!TakeNextLine()) {
      EndOfSource();
      return false;
    }
    if (lineMode_) StartTypedLine();
    return true;
  }
  if (typed_.HasDelimiter(t_) && typed_.HasLineBreak(t_ + 1) && EndsDifferently()) {
    const int word = typed_.StartOfWordBefore(t_);
    Append(word, t_ - word + 1);
    t_ += 2;
    return TakeNextLine();
  }

  const char s = line_[s_], t = typed_[t_];
  if (s == t) {
    ++s_;
    ++t_;
  } else if (IsLineBreak(t)) {
    TakeEarlyLineBreak();
    ++t_;
    return TakeNextLine();
  } else if (s == '\t') {
    // Any number of spaces will do for it.
    ++(t == ' ' ? t_ : s_);
  } else {
    const SErrorObject before = error_;
    Resync();
    if (error_.value > 0 || before.value > 0 || error_.position != before.position) {
      errors_.push_back(error_);
    }
  }
  return true;
}

bool Comparison::TakeNextLine() {
  if (index_ + 1 >= source_.size()) return false;
  line_ = Text(source_[++index_].view());
  s_ = 0;
  return true;
}

// A line break belongs here.
void Comparison::StartTypedLine() {
  if (typed_.HasLineBreak(t_)) {
    ++t_;
    return;
  }
  if (t_ == 0 || typed_.HasLineBreak(t_ - 1)) return;
  int end = t_;
  while (typed_.Has(end) && !typed_.HasLineBreak(end)) ++end;
  if (typed_.Has(end)) {
    Append(t_, end - t_);
    t_ = end + 1;
  } else {
    Append(t_, CountWords(0, source_[index_].view()));
    missed_ += line_.Length();
  }
}

// Whether the typed line, which ends here with a mark, has other letters before it than the source.
bool Comparison::EndsDifferently() const {
  const int length = line_.Length();
  if (t_ < 2 || length < 3) return false;
  return typed_[t_ - 1] != line_[length - 2] || typed_[t_ - 2] != line_[length - 3];
}

void Comparison::TakeEarlyLineBreak() {
  const int typedWord = typed_.StartOfWordBefore(t_);
  if (!line_.HasWordFrom(s_)) return Append(typedWord, t_ - typedWord + 1);

  const bool isBegun = line_.HasLetter(s_) && line_.HasLetter(s_ - 1);
  const Word word = line_.HasLetter(s_) ? line_.WordAt(s_) : line_.NextWord(s_);
  if (isBegun && t_ > typedWord) Append(typedWord, t_ - typedWord);
  if (line_.HasWordFrom(word.end)) {
    MissLineRest();
  } else if (!isBegun) {
    Append(t_, -1);
  }
}

void Comparison::EndOfSource() {
  while (typed_.HasLineBreak(t_)) ++t_;
  if (!typed_.Has(t_)) return;
  if (typed_.HasLetter(t_)) t_ = typed_.WordAt(t_).start;
  Append(t_, typed_.Length() - t_);
}

void Comparison::EndOfTyped() {
  if (isCutOff_) return;
  t_ = typed_.Length();
  const int left = line_.Length() - s_;
  const int word = typed_.HasLetter(t_ - 1) ? typed_.WordAt(t_ - 1).start : t_;
  if (left > 1) {
    const bool stoppedInWord = line_.HasLetter(s_) && line_.HasLetter(s_ - 1);
    if (stoppedInWord && t_ > word) Append(word, t_ - word);
    MissLineRest();
  } else if (left == 1 && index_ + 1 == source_.size()) {
    if (line_.HasDelimiter(s_)) {
      Append(t_, 0);
    } else {
      Append(word, t_ - word);
    }
    ++missed_;
  }
}

// --- After a difference: what went wrong, and where both texts go on

// The rules for words guess from the neighbours, and marks, short words and repeated ones mislead
// them. So their guess holds only where no single slip explains more of what follows. When the
// texts still don't agree after that, the student may have lost his place.
void Comparison::Resync() {
  const int s = s_, t = t_, missed = missed_;
  ResyncByWords();
  if (const std::optional<Slip> slip = FindSlip(s, t, GetReach(s_, t_))) {
    s_ = s;
    t_ = t;
    missed_ = missed;
    TakeSlip(*slip);
  }
  if (Fits(s_, t_, kEvidence)) return;
  if (const std::optional<Jump> jump = FindJump(s, t)) {
    missed_ = missed;
    TakeJump(*jump);
  }
}

// The place in the typed text up to which both agree from there on; one more if their lines end
// there together.
int Comparison::GetReach(int s, int t) const {
  for (; line_.Has(s) && typed_.Has(t) && line_[s] == typed_[t]; ++s) ++t;
  return t + (!line_.Has(s) && typed_.IsLineEnd(t));
}

// Whether both texts agree from there on for that many characters, or to their common end.
bool Comparison::Fits(int s, int t, int evidence) const {
  const int reach = GetReach(s, t);
  return reach - t >= evidence || reach > typed_.Length();
}

std::optional<Comparison::Slip> Comparison::FindSlip(int s, int t, int reachToBeat) const {
  constexpr Slip kWrongKey{1, 1}, kLeftOut{1, 0}, kAdded{0, 1}, kSwapped{2, 2};
  const bool isSwapped = line_.Has(s + 1) && typed_.Has(t + 1) && line_[s] == typed_[t + 1] &&
                         line_[s + 1] == typed_[t];
  std::optional<Slip> best;
  for (const Slip& slip : {kWrongKey, kLeftOut, kAdded, kSwapped}) {
    if (slip == kSwapped && !isSwapped) continue;
    const int from = t + slip.typed;
    const int reach = GetReach(s + slip.source, from);
    const bool isSure = reach - from >= kEvidence || !typed_.Has(reach);
    if (!isSure || reach <= reachToBeat) continue;
    best = slip;
    reachToBeat = reach;
  }
  return best;
}

// A slip that touches letters, or splits or joins words, spoils the word.
void Comparison::TakeSlip(const Slip& slip) {
  int start = t_, end = t_ + slip.typed;
  const bool touchesLetter =
      (slip.source > 0 && line_.HasLetter(s_)) || (slip.typed > 0 && typed_.HasLetter(t_));
  const bool isInWord = typed_.HasLetter(start - 1) && typed_.HasLetter(end);
  s_ += slip.source;
  t_ = end;
  if (touchesLetter || (isInWord && slip.source != slip.typed)) {
    while (typed_.HasLetter(start - 1)) --start;
    while (typed_.HasLetter(end)) ++end;
  }
  Found(start, end - start);
  if (start == end) ++missed_;
}

// The shortest one. Without it, all that follows two lost words would be compared with the wrong
// words.
std::optional<Comparison::Jump> Comparison::FindJump(int s, int t) const {
  while (line_.HasLetter(s - 1) && typed_.HasLetter(t - 1) && line_[s - 1] == typed_[t - 1]) {
    --s;
    --t;
  }
  const auto fits = [this](int source, int typed) { return Fits(source, typed, kJumpEvidence); };
  int typedEnd = t;
  while (!typed_.IsLineEnd(typedEnd)) ++typedEnd;
  for (int n = 1; line_.Has(s + n) || t + n < typedEnd; ++n) {
    if (line_.HasDelimiter(s + n - 1) && fits(s + n, t)) return Jump{s, t, n, 0};
    if (t + n < typedEnd && typed_.HasDelimiter(t + n - 1) && fits(s, t + n))
      return Jump{s, t, 0, n};
  }
  return std::nullopt;
}

void Comparison::TakeJump(const Jump& jump) {
  s_ = jump.s + jump.leftOut;
  t_ = jump.t + jump.added;
  missed_ += jump.leftOut;
  if (jump.added > 0) return Found(jump.t, jump.added);
  const int blank = typed_.HasLineBreak(t_ - 1) ? t_ : std::max(t_ - 1, 0);
  Found(blank, CountWords(0, line_.GetWord(jump.s, s_).text));
}

void Comparison::ResyncByWords() {
  const bool inWord = line_.HasLetter(s_), typesWord = typed_.HasLetter(t_);
  if (inWord && typesWord) return ResyncWords();
  if (inWord) return ResyncCutWord();
  if (typesWord) return ResyncRunOnWord();
  return ResyncDelimiters();
}

void Comparison::ResyncDelimiters() {
  const char expected = line_[s_];
  if (IsBlank(expected)) {
    const int start = t_++;
    ++s_;
    while (typed_.HasDelimiter(t_) && !(line_.Has(s_) && typed_[t_] == line_[s_])) ++t_;
    Found(start, t_ - start);
    if (typed_.HasDelimiter(t_)) {
      ++t_;
    } else {
      while (line_.HasDelimiter(s_)) ++s_;
    }
    return;
  }
  int start = t_, end = t_;
  while (start > 0 && IsMark(typed_[start - 1])) --start;
  while (typed_.Has(end) && IsMark(typed_[end]) && typed_[end] != expected) ++end;
  Found(start, end - start);
  if (end == start) ++missed_;
  for (++s_; line_.Has(s_) && IsMark(line_[s_]);) ++s_;
  t_ = end + (typed_.Has(end) && typed_[end] == expected);
}

// The source word has ended, the typed one goes on.
void Comparison::ResyncRunOnWord() {
  const Word typed = typed_.WordAt(t_);
  const Word typedBefore = typed_.WordBefore(typed.start);
  const Word word = IsQuote(line_[s_]) ? line_.WordIfAt(s_ + 1) : line_.WordBefore(s_);
  const Word next = line_.NextWord(word.Exists() ? std::max(word.end, s_) : s_);
  const bool isNext = next.Contains(typed);

  if (next.Exists() && typedBefore.text == word.text && typed.text == next.text) {
    Found(t_, 0);
    for (; line_.HasDelimiter(s_); ++s_) ++missed_;
    return;
  }
  const bool runsTogether =
      next.Exists() && typed.text.starts_with(std::string(word.text) + std::string(next.text));
  if (typed.Contains(word) && (runsTogether || !isNext)) {
    Found(typed);
    s_ = runsTogether ? next.end : std::max(word.end, s_);
    t_ = typed.end;
  } else if (isNext) {
    Found(std::max(typed.start - 1, 0), 0);
    missed_ += word.Length();
    s_ = next.start;
    t_ = typed.start;
  } else if (typed_.Has(typed.end) && typed_[typed.end] == line_[s_]) {
    Found(t_, typed.end - t_);
    t_ = typed.end + 1;
    ++s_;
  } else {
    const int start = typedBefore.Exists() ? typedBefore.start : typed.start;
    Found(start, typed.end - start);
    const Word skipped = line_.NextWord(s_);
    s_ = skipped.Exists() ? skipped.end : line_.Length();
    t_ = typed.end;
  }
}

void Comparison::ResyncWords() {
  const int reported = error_.position + std::max<int>(error_.value, 0);  // up to here
  const Word whole = typed_.WordAt(t_);
  const Word typed = typed_.GetWord(std::clamp(reported, whole.start, t_), whole.end);
  const Word typedNext = typed_.NextWord(typed.end);
  const Word word = line_.WordAt(s_);
  const Word next = line_.NextWord(word.end);

  if (next.Exists() && typed.text == next.text) {  // the word was left out
    Found(typed_.HasLineBreak(typed.start - 1) ? typed.start : std::max(typed.start - 1, 0), 0);
    missed_ += word.Length();
    s_ = line_.HasWordFrom(next.end) ? next.end : line_.Length();
    t_ = typed_.HasWordFrom(typed.end) ? typed.end : typed_.Length();
    return;
  }
  if (!typed.Contains(word)) {
    if (next.Exists() && typedNext.Contains(word) && !word.Contains(next) &&
        !typedNext.Contains(next)) {  // a word was added
      Found(typed.start, typedNext.start - typed.start);
      s_ = word.start;
      t_ = typedNext.start;
      return;
    }
    const int offset = next.Exists() ? typed.Find(next) : -1;
    if (offset >= 0 && typedNext.Exists()) {
      if (typedNext.Contains(next)) {
        Found(typed.start, typedNext.start - typed.start - 1);
        s_ = next.start - 1;
        t_ = typedNext.start - 1;
        return;
      }
      if (offset > 0) {
        Found(typed.start, offset);
      } else {
        Found(std::max(typed.start - 1, 0), 0);
      }
      s_ = next.end;
      t_ = typed.start + offset + next.Length();
      return;
    }
  }
  Found(typed);  // misspelled
  s_ = word.end;
  t_ = typed.end;
}

// The typed word has ended, or there are delimiters too many.
void Comparison::ResyncCutWord() {
  int next = t_;  // what follows in this line: a word, or the line break
  while (typed_.HasDelimiter(next) && !typed_.HasLineBreak(next)) ++next;
  if (!typed_.HasLetter(t_ - 1)) {
    Found(t_, next - t_);
    t_ = next;
    return;
  }
  const Word cut = typed_.WordAt(t_ - 1);
  const Word word = line_.WordAt(s_);
  const Word wordNext = line_.NextWord(word.end);
  if (!typed_.HasLetter(next)) {
    Found(cut.start, next - cut.start);
    ++s_;
    ++t_;
  } else if (wordNext.Exists()) {
    Found(cut.start, next - cut.start);
    s_ = wordNext.start;
    t_ = next;
  } else {
    Found(cut);
    s_ = word.end;
  }
}

// --- Errors that touch each other

int16_t AddOmissions(const SErrorObject& a, const SErrorObject& b) {
  return static_cast<int16_t>(-(a.GetCount() + b.GetCount()));
}

// Brings sorted errors into a form in which no two overlap.
void MergeErrorObjects(SErrorList& errors) {
  for (size_t i = 0; i + 1 < errors.size();) {
    SErrorObject &a = errors[i], &b = errors[i + 1];
    const auto drop = [&](size_t index) { errors.erase(errors.begin() + index); };
    const int endA = a.position + a.value, endB = b.position + b.value;
    if (a.IsOmission() && b.IsOmission() && b.position - a.position <= 1) {
      a.value = AddOmissions(a, b);
      drop(i + 1);
    } else if (a.position == b.position && !a.IsOmission() && b.IsOmission()) {
      std::swap(a.value, b.value);
      ++i;
    } else if (a.IsOmission() || b.position >= endA) {
      ++i;
    } else if (!b.IsOmission()) {
      a.value = static_cast<int16_t>(std::max(endA, endB) - a.position);
      drop(i + 1);
    } else {
      const SErrorObject rest{b.position, static_cast<int16_t>(endA - b.position)};
      a.value = static_cast<int16_t>(b.position - a.position);
      errors.insert(errors.begin() + i + 2, rest);
      ++i;
    }
  }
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
  Comparison comparison(source, typed.substr(0, SString::kMaxLength), lineMode, isCutOff);
  comparison.Run(errors);
  missed = static_cast<uint16_t>(
      std::min<int>(comparison.GetMissed(), std::numeric_limits<int16_t>::max()));
  std::ranges::stable_sort(errors, {}, &SErrorObject::position);
  MergeErrorObjects(errors);
  return static_cast<int32_t>(errors.size());
}
