#include "maker/application/special_edit_text.h"

#include <algorithm>
#include <cstdlib>

#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "host/base/text.h"
#include "maker/people/password_store.h"

namespace {
constexpr char kMask = '*';
}

SSobSpecialEditText::SSobSpecialEditText() { SetMaxLength(kMaxPasswordLength); }

void SSobSpecialEditText::ReplaceReal(std::string_view text) {
  const int anchor = GetSelectionAnchor(), caret = GetSelectionCaret();
  const int start = std::min(anchor, caret);
  std::string counts(text);
  std::ranges::transform(counts, counts.begin(), ToPasswordCharacter);
  realText_.Delete(start, std::abs(anchor - caret));
  realText_.Insert(start, counts);
}

int SSobSpecialEditText::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  if (event.modifiers & kModCapsLock) {
    ch = event.modifiers & kModShift ? host::ToUpper(ch) : host::ToLower(ch);
  }
  isTried_ |= !ch && IsCharacterKey(code) && !(event.modifiers & (kModCtrl | kModAlt));
  if (ch == ' ' && realText_.IsEmpty()) return kKeyHandled;
  return SBoxEditText::HandleKey(code, event, ch);
}

void SSobSpecialEditText::SetTextRaw(const SString& text) {
  realText_ = text;
  SBoxEditText::SetTextRaw(SString(kMask, text.GetLength()));
}

void SSobSpecialEditText::ReplaceSelection(const SString& text) {
  ReplaceReal(text);
  SBoxEditText::ReplaceSelection(SString(kMask, text.GetLength()));
}

void SSobSpecialEditText::InsertChar(char ch) {
  ReplaceReal({&ch, 1});
  SBoxEditText::InsertChar(kMask);
}

void SSobSpecialEditText::DeleteChar(int direction) {
  if (HasSelection()) {
    ReplaceReal("");
  } else {
    const int index = direction < 0 ? GetSelectionCaret() - 1 : GetSelectionCaret();
    if (index >= 0) realText_.Delete(index);
  }
  SBoxEditText::DeleteChar(direction);
}
