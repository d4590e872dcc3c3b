// Text with styles and paragraphs: what a student writes in the Journal.
//
// One byte a character (Windows-1252); '\n' ends a paragraph. Positions count characters from 0.
// Every character has its style, and so has the end of the text, which is why an empty text has one
// too. How a paragraph is set belongs to the mark at its end.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class SDataStream;

// The characters from `start` up to, not including, `end`.
struct STextRange {
  int32_t start = 0;
  int32_t end = 0;

  int32_t GetLength() const { return end - start; }
  bool IsEmpty() const { return end <= start; }
  bool operator==(const STextRange&) const = default;
};

enum class SJustification : uint8_t { kLeft, kCenter, kRight, kFull };

struct SRichStyle {
  enum Face : uint8_t { kArial, kCourier, kTimes, kFaceCount };
  static constexpr uint8_t kSmallest = 4;
  static constexpr uint8_t kLargest = 96;

  uint8_t face = kTimes;
  uint8_t size = 12;  // in points
  uint8_t bits = 0;   // of SFontStyle: kBold, kItalic, kUnderline
  SJustification justification = SJustification::kLeft;  // counts only at the end of a paragraph

  bool operator==(const SRichStyle&) const = default;
  bool LooksLike(const SRichStyle& other) const {
    return face == other.face && size == other.size && bits == other.bits;
  }
};

class SRichText {
 public:
  SRichText() : styles_(1) {}
  explicit SRichText(std::string_view chars, const SRichStyle& style = {});

  int32_t GetLength() const { return static_cast<int32_t>(chars_.size()); }
  bool IsEmpty() const { return chars_.empty(); }
  const std::string& GetChars() const { return chars_; }

  // The style of the character there, or of the end of the text.
  const SRichStyle& GetStyle(int32_t position) const { return styles_[position]; }
  // What is typed there looks like the character before it, at the start of a paragraph like the
  // one behind it.
  const SRichStyle& GetTypingStyle(int32_t position) const;
  // The first position behind this one where the text looks different, at most `limit`.
  int32_t GetStyleEnd(int32_t position, int32_t limit) const;

  // From the first character of the paragraph to its mark, or to the end of the text.
  STextRange GetParagraph(int32_t position) const;
  SJustification GetJustification(int32_t position) const;
  // Empty when there is none at that place.
  STextRange GetWord(int32_t position) const;

  SRichText Copy(const STextRange& range) const;
  // The part of this text in whose place another one has something else, at least `known` there: in
  // "aaaa" nobody can see which one was added to "aaa".
  STextRange FindDifference(const SRichText& other, const STextRange& known) const;
  bool IsBlank() const;

  // A paragraph that keeps its beginning stays justified as it was. Answers where the new
  // characters end.
  int32_t Replace(const STextRange& range, const SRichText& part);
  int32_t Replace(const STextRange& range, std::string_view chars, const SRichStyle& style);

  // Puts the part there just as it is, with the style of its end. Range and part then tell where
  // the new characters are, and what was there before: done twice, it changes nothing.
  void Exchange(STextRange& range, SRichText& part);

  // Hands each style of the range to `change`. The end of the text counts when the range reaches
  // it.
  template <class Change>
  void ChangeStyles(const STextRange& range, Change change) {
    const int32_t end = range.end == GetLength() ? range.end + 1 : range.end;
    for (int32_t i = range.start; i < end; ++i) change(styles_[i]);
  }
  // Sets the justification of every paragraph that the range touches.
  void SetJustification(const STextRange& range, SJustification justification);

  // In a form of its own. A damaged one is refused, and the text stays as it was.
  bool Write(SDataStream& stream) const;
  bool Read(SDataStream& stream);
  // Takes from a damaged one whatever can still be read. A character that can't is a blank.
  void Rescue(std::string_view form);

  // Whether both read and look the same.
  bool operator==(const SRichText& other) const {
    return chars_ == other.chars_ && styles_ == other.styles_;
  }

 private:
  bool ReadStyles(SDataStream& stream);

  std::string chars_;
  std::vector<SRichStyle> styles_;  // one more than there are characters
};
