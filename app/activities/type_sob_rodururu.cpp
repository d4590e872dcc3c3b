#include "app/activities/type_sob_rodururu.h"

#include <algorithm>
#include <span>

#include "app/shell/tpw_app.h"
#include "framework/foundation/random.h"
#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"

namespace {

constexpr int32_t kMargin = 20;     // left and right of the text
constexpr int32_t kLineWidth = 2;   // of a line under a gap
constexpr int32_t kLineOffset = 3;  // from the lower edge of its character
constexpr int32_t kCaretWidth = 2;
constexpr SColor kWrongColor = 0x0000FF;

bool IsMark(std::string_view text, size_t at) {
  return at + 2 < text.size() && text[at] == '*' && text[at + 2] == '*' &&
         (text[at + 1] == 'i' || text[at + 1] == 'u');
}

// The longer a student learns, the more gaps. None: the whole sentence is typed.
int CountBlanks(int level, int mission) {
  struct Row {
    int lastMission, blanks;
  };
  static constexpr Row kPrimary[] = {{16, 2}, {21, 3}};
  static constexpr Row kOthers[] = {{9, 2}, {16, 3}, {25, 4}};
  const std::span<const Row> rows = level == 0 ? std::span<const Row>(kPrimary) : kOthers;
  for (const Row& row : rows) {
    if (mission <= row.lastMission) return row.blanks;
  }
  return 0;
}

}  // namespace

// --- How it looks

void STypeSobRodururu::SetArea(const SRect& area) {
  BeginChange();
  bounds_ = area;
  Layout();
  EndChange();
}

void STypeSobRodururu::SetFont(uint16_t fontId) {
  BeginChange();
  fontId_ = fontId;
  Layout();
  EndChange();
}

void STypeSobRodururu::SetItalicFont(uint16_t fontId) {
  BeginChange();
  italicFontId_ = fontId;
  Layout();
  EndChange();
}

void STypeSobRodururu::SetColors(SColor typed, SColor untyped, SColor blank) {
  BeginChange();
  typedColor_ = typed;
  untypedColor_ = untyped;
  blankColor_ = blank;
  EndChange();
}

int32_t STypeSobRodururu::GetLineHeight() const {
  const SFontEntry* font = GetFontEntry(fontId_);
  return font ? font->metrics.height : 0;
}

// Lines break at blanks. A word that is too long for a line stands out of it.
void STypeSobRodururu::Layout() {
  const int32_t room = bounds_.GetWidth() - 2 * kMargin;
  const int32_t height = GetLineHeight();
  SPoint place;
  int lineStart = 0, lastBlank = -1;
  for (int i = 0; i < text_.GetLength(); ++i) {
    Cell& cell = cells_[i];
    cell.width = ::GetTextWidth(cell.style == kItalicText ? italicFontId_ : fontId_,
                                text_.view().substr(i, 1)) +
                 1;
    cell.place = place;
    place.x += cell.width;
    if (text_[i] == ' ') {
      lastBlank = i;
    } else if (place.x > room && lastBlank > lineStart) {
      // Goes back, and sets what follows the blank once more, on the next line.
      i = lastBlank;
      lineStart = lastBlank + 1;
      place = {0, place.y + height};
    }
  }
  int32_t widest = 0;
  for (int i = 0; i < text_.GetLength(); ++i) {
    if (text_[i] != ' ') widest = std::max(widest, cells_[i].place.x + cells_[i].width);
  }
  end_ = place;
  block_ = {bounds_.left + (bounds_.GetWidth() - widest) / 2,
            bounds_.top + (bounds_.GetHeight() - place.y - height) / 2};
  PlaceCaret();
}

SRect STypeSobRodururu::GetCellRect(int index) const {
  const bool isEnd = index >= text_.GetLength();
  const SSize size{isEnd ? 0 : cells_[index].width, GetLineHeight()};
  return SRect(isEnd ? end_ : cells_[index].place, size).Offset(block_.x, block_.y);
}

void STypeSobRodururu::PlaceCaret() {
  SRect caret = GetCellRect(GetPosition());
  caret.right = caret.left;
  caret.left -= kCaretWidth;
  caret_.SetBounds(caret);
}

// --- The sentence

void STypeSobRodururu::TakeStyles(const SString& source) {
  const std::string_view text = source.view();
  std::string plain;
  cells_.clear();
  Style style = kPlain;
  for (size_t i = 0; i < text.size(); ++i) {
    if (IsMark(text, i)) {
      style = style != kPlain ? kPlain : text[i + 1] == 'i' ? kItalicText : kUnderlined;
      i += 2;
    } else {
      plain += text[i];
      cells_.push_back({.style = style});
    }
  }
  text_ = plain;
}

void STypeSobRodururu::ChooseBlanks(int count) {
  stops_.clear();
  for (int i = 0; i < text_.GetLength(); ++i) {
    const bool startsWord = text_[i] != ' ' && (i == 0 || text_[i - 1] == ' ');
    if (startsWord && allowed_.Find(text_[i]) >= 0) stops_.push_back(i);
  }
  while (GetStopCount() > std::max(count, 0)) {
    stops_.erase(stops_.begin() + RandomInRange(0, GetStopCount() - 1));
  }
  for (int stop : stops_) cells_[stop].blank = true;
  if (!stops_.empty()) return;
  for (int i = 0; i < text_.GetLength(); ++i) stops_.push_back(i);
}

void STypeSobRodururu::SetText(const SString& source, bool singleBlank, bool oneFewer) {
  const int blanks =
      CountBlanks(STPWApp::Get().GetOptions().vocabLevel, STPWApp::Get().GetMission());
  BeginChange();
  TakeStyles(source);
  ChooseBlanks((singleBlank ? 1 : blanks) - oneFewer);
  next_ = 0;
  isMissed_ = false;
  Expect(GetCharacterAt(0));
  const SString asWritten = text_;
  if (!singleBlank) text_.CapitalizeFirst();
  capitalised_ = text_ != asWritten;
  Layout();
  EndChange();
}

// --- Typing

// A first letter that was made a capital may be typed either way: nobody can see which it was.
bool STypeSobRodururu::IsRight(char ch) const {
  return ch == GetExpected() || (capitalised_ && GetPosition() == 0 && ch == text_[0]);
}

bool STypeSobRodururu::KeyDown(uint8_t code, const KeyEvent&, char ch) {
  if (code == kKeyTab || code == kKeyReturn || code == kKeyEnter || !GetExpected()) return false;
  // A blank out of habit, after the word before, is no mistake, nor is a key that types nothing.
  const bool isHabit = ch == ' ' && cells_[GetPosition()].blank;
  if (isHabit || !TypesSomething(ch)) return true;
  if (!IsRight(ch)) {
    BeginChange();
    isMissed_ = true;
    EndChange();
    TakeWrongKey(ch);
    return true;
  }
  BeginChange();
  isMissed_ = false;
  cells_[GetPosition()].blank = false;
  ++next_;
  EndChangeAndDraw();
  GoOn(GetCharacterAt(next_));
  PlaceCaret();
  return true;
}

// --- Drawing

void STypeSobRodururu::Draw(const SRect& area, SScreenPort& port) {
  const SDrawState state(port);
  const bool showsLetters = STPWApp::Get().GetOptions().currentKeyProvided;
  const int position = GetPosition();
  for (int i = 0; i < text_.GetLength(); ++i) {
    const SRect rect = GetCellRect(i);
    if (SRect(rect).Intersect(area).IsEmpty()) continue;
    const Cell& cell = cells_[i];
    const bool isMissed = isMissed_ && i == position;
    if (isMissed) port.FillRect(rect, kWrongColor);
    const SColor color = isMissed       ? kWhite
                         : cell.blank   ? blankColor_
                         : i < position ? typedColor_
                                        : untypedColor_;
    if (!cell.blank || showsLetters || isMissed) {
      port.SetFont(cell.style == kItalicText ? italicFontId_ : fontId_);
      port.SetTextColor(color);
      port.DrawTextAt(text_.view().substr(i, 1), rect.left, rect.top);
    }
    if (!cell.blank && cell.style != kUnderlined) continue;
    const int32_t y = rect.bottom - kLineOffset;
    port.FillRect({rect.left, y, rect.right, y + kLineWidth}, cell.blank ? color : typedColor_);
  }
}

// After a right key: from the character that was typed to the one that is expected now. What lies
// between them changes its colour.
bool STypeSobRodururu::GetPartRect(int index, SRect& area) {
  if (index != 0) return false;
  area = GetBounds();
  if (next_ == 0) return true;
  const SRect typed = GetCellRect(stops_[next_ - 1]);
  const SRect expected = GetCellRect(GetPosition());
  if (typed.top == expected.top) {
    area = {typed.left, typed.top, expected.right, expected.bottom};
  } else {
    area.top = typed.top;
    area.bottom = expected.bottom;
  }
  return true;
}
