#include "app/typing/type_sob2.h"

#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/events/key_codes.h"

namespace {

constexpr SColor kWrongColor = 0x0000FF;
constexpr int32_t kCaretGap = 2;  // the caret stands that far before its character

// Other characters have no place in a line.
bool IsDrawn(char ch) { return static_cast<uint8_t>(ch - ' ') < 0x60; }

}  // namespace

// --- How it looks

template <class Edit>
void STypeSob2::ChangeLayout(Edit edit) {
  BeginChange();
  edit();
  Layout();
  EndChange();
  PlaceCaret();
}

void STypeSob2::SetTargetArea(const SRect& area) {
  ChangeLayout([&] { targetArea_ = area; });
}

void STypeSob2::SetTypedArea(const SRect& area) {
  ChangeLayout([&] { typedArea_ = area; });
}

void STypeSob2::SetFont(uint16_t fontId) {
  ChangeLayout([&] { fontId_ = fontId; });
}

void STypeSob2::SetLetterSpacing(int16_t pixels) {
  ChangeLayout([&] { letterSpacing_ = pixels; });
}

void STypeSob2::SetCentred(bool centred) {
  ChangeLayout([&] { centred_ = centred; });
}

void STypeSob2::SetCaretWidth(int16_t pixels) {
  ChangeLayout([&] { caretWidth_ = pixels; });
}

void STypeSob2::SetColors(SColor typed, SColor current, SColor untyped) {
  BeginChange();
  typedColor_ = typed;
  currentColor_ = current;
  untypedColor_ = untyped;
  caret_.SetColor(typed);
  EndChange();
}

void STypeSob2::Layout() {
  bounds_ = SRect(targetArea_).Union(typedArea_);
  x_.assign(1, 0);
  for (const char& ch : text_.view()) {
    const int32_t width = IsDrawn(ch) ? ::GetTextWidth(fontId_, {&ch, 1}) + letterSpacing_ : 0;
    x_.push_back(x_.back() + width);
  }
  const SFontEntry* font = GetFontEntry(fontId_);
  const int32_t height = font ? font->metrics.height : 0;
  offset_.x = centred_ ? (typedArea_.GetWidth() - x_.back()) / 2 : 0;
  offset_.y = (typedArea_.GetHeight() - height) / 2;
}

void STypeSob2::PlaceCaret() {
  const SFontEntry* font = GetFontEntry(fontId_);
  const SPoint corner{typedArea_.left + offset_.x + x_[position_] - kCaretGap,
                      typedArea_.top + offset_.y};
  caret_.SetBounds({corner, SSize{caretWidth_, font ? font->metrics.height : 0}});
}

// --- The line

void STypeSob2::SetText(const SString& text) {
  ChangeLayout([&] {
    text_ = text;
    position_ = 0;
    wrong_ = 0;
    // In most fonts one can't tell an l from a capital I, and here there is no word to tell it by.
    capitalILooksRight_ = text.Find("lll") >= 0 || text.Find("lLl") >= 0;
    Expect(text.IsEmpty() ? 0 : text[0]);
  });
}

void STypeSob2::GetCounts(int16_t& correct, int16_t& typed) const {
  typed = static_cast<int16_t>(position_);
  correct = static_cast<int16_t>(position_ - GetErrors());
}

bool STypeSob2::IsRight(char ch) const {
  const char expected = GetExpected();
  return ch == expected || (capitalILooksRight_ && expected == 'l' && ch == 'I');
}

bool STypeSob2::KeyDown(uint8_t code, const KeyEvent&, char ch) {
  if (code == kKeyTab || code == kKeyReturn || code == kKeyEnter) return true;
  if (!TypesSomething(ch)) {
    TakeUselessKey();
    return true;
  }
  if (!GetExpected()) return false;

  if (!IsRight(ch)) {
    if (showsWrong_) {
      BeginChange();
      wrong_ = ch;
      EndChange();
    }
    TakeWrongKey(ch, showsWrong_);
    return true;
  }

  BeginChange();
  ++position_;
  const bool showedWrong = wrong_ != 0;
  wrong_ = 0;
  if (showedWrong) {
    EndChange();  // it may have been wider than what is there now
  } else {
    EndChangeAndDraw();
  }
  GoOn(position_ < text_.GetLength() ? text_[position_] : 0);
  PlaceCaret();
  return true;
}

// --- Drawing

SColor STypeSob2::GetColor(int index) const {
  return index < position_ ? typedColor_ : index == position_ ? currentColor_ : untypedColor_;
}

void STypeSob2::DrawCharacters(SScreenPort& port, const SRect& area, const SPoint& corner,
                               int count) const {
  for (int i = 0; i < count; ++i) {
    const int32_t x = corner.x + offset_.x + x_[i];
    const int32_t end = corner.x + offset_.x + x_[i + 1];
    if (!IsDrawn(text_[i]) || end <= area.left || x >= area.right) continue;
    port.SetTextColor(GetColor(i));
    port.DrawTextAt(text_.view().substr(i, 1), x, corner.y + offset_.y);
  }
}

void STypeSob2::Draw(const SRect& area, SScreenPort& port) {
  const SDrawState state(port);
  port.SetFont(fontId_);
  if (!targetArea_.IsEmpty()) {
    DrawCharacters(port, area, targetArea_.GetTopLeft(), text_.GetLength());
  }
  DrawCharacters(port, area, typedArea_.GetTopLeft(), position_);
  if (!wrong_) return;
  port.SetTextColor(kWrongColor);
  port.DrawTextAt({&wrong_, 1}, typedArea_.left + offset_.x + x_[position_],
                  typedArea_.top + offset_.y);
}

// After a right key: the character that was typed, and the one that is expected now.
bool STypeSob2::GetPartRect(int index, SRect& area) {
  if (index != 0) return false;
  area = GetBounds();
  if (position_ < 1) return true;
  const int32_t left = area.left + offset_.x;
  const size_t last = std::min<size_t>(position_ + 1, x_.size() - 1);
  area.right = std::min(area.right, left + x_[last]);
  area.left = std::max(area.left, left + x_[position_ - 1] - kCaretGap);
  return true;
}
