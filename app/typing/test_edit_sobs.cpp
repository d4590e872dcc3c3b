#include "app/typing/test_edit_sobs.h"

#include "app/shell/product_look.h"
#include "data/objects/session_dob.h"
#include "framework/media/screens/screen_port.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu.h"

void SPaperEditSob::DrawFrame(SRect& rect, SScreenPort* port) const {
  if (port) {
    port->FillRect(rect, kPaperEdgeColor);
    port->FillRect(SRect(rect).Inset(2, 2), kPaperColor);
  }
  rect.Inset(8, 6);
}

// --- The test

void STestTypingEditSob::StartTest() {
  ClearErrors();
  errorsMarked_ = false;
  testRunning_ = true;
}

void STestTypingEditSob::ClearErrors() {
  errors_.clear();
  wrong_.clear();
  Invalidate();
}

SString STestTypingEditSob::GetTypedText() const {
  SString text = GetTextCopy();
  RemoveOmissionMarks(text);
  return text;
}

void STestTypingEditSob::MarkErrors(bool perLine, int lineIndex) {
  if (!session_) return;
  ClearErrors();
  const SArray<SString>& source = session_->stringsToType;
  const SArray<SString>& typed = session_->typedStrings;
  int length = 0, missed = 0, wrongLength = 0;
  const auto compare = [&](int line, SString text) {
    uint16_t missedHere = 0;
    text.TrimRight();  // blanks at the end are neither wrong nor a way to be faster
    length += text.GetLength();
    const SErrorList errors = CompareTestLine(*session_, line, text, missedHere);
    missed += missedHere;
    for (const SErrorObject& error : errors) wrongLength += std::max<int>(error.value, 0);
    return errors;
  };

  if (perLine) {
    for (int i = 0; i < std::min(typed.GetCount(), source.GetCount()); ++i) compare(i, typed[i]);
  } else {
    const int line = IsSingleLine() ? lineIndex : 0;
    if (line >= 0 && line < source.GetCount()) errors_ = compare(line, GetTypedText());
    SetMarkedText();
  }
  Score(length, missed, wrongLength);
  errorsMarked_ = true;
}

void STestTypingEditSob::EndTest() {
  testRunning_ = false;
  SetMarkedText();
}

// Puts the marks where the errors want them. The selection stays at the same characters.
void STestTypingEditSob::SetMarkedText() {
  const SString old = GetTextCopy();
  const auto move = [&](int32_t position) {
    const std::string_view before = old.view().substr(0, position);
    position -= static_cast<int32_t>(std::ranges::count(before, kOmissionMark));
    int32_t marks = 0;
    for (const SErrorObject& error : errors_) {
      marks += error.IsOmission() && error.position <= position;
    }
    return position + marks;
  };
  const int32_t anchor = move(GetSelectionAnchor()), caret = move(GetSelectionCaret());
  SString text = GetTypedText();
  MarkOmissions(text, errors_);
  wrong_ = FindWrongCharacters(text, errors_);
  BeginChange();
  if (text != old) SetTextRaw(text);
  SetSelectionRange(anchor, caret, true);
  EndChange();
}

void STestTypingEditSob::Score(int length, int missed, int wrongLength) {
  if (!session_ || !std::exchange(testRunning_, false)) return;
  session_->SetAccuracy(static_cast<int16_t>(length + missed),
                        static_cast<int16_t>(length - wrongLength));
  session_->SetWPM(static_cast<int16_t>(length));
}

// --- What may be edited

int STestTypingEditSob::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  if (IsCaretFixed()) {
    const bool movesCaret = code >= kKeyUp && code <= kKeyPageDown;
    return movesCaret ? kKeyHandled : SPaperEditSob::HandleKey(code, event, ch);
  }
  if (code == kKeyUp || code == kKeyDown) return kKeyIgnored;
  return SPaperEditSob::HandleKey(code, event, ch);
}

// A key that is held types its character once.
bool STestTypingEditSob::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  const bool isArrow = code >= kKeyUp && code <= kKeyRight;
  if (!isArrow && ch != '\b' && ch != kCharDelete) return true;
  while (count-- > 0 && HandleKey(code, event, ch) != kKeyIgnored) {
  }
  return true;
}

void STestTypingEditSob::MouseDown(const SPoint& point, bool doubleClick) {
  if (!IsCaretFixed() || IsCorrecting()) SPaperEditSob::MouseDown(point, doubleClick);
}

// The marks for left-out text come and go with the errors only.
void STestTypingEditSob::DeleteChar(int direction) {
  const int32_t next = GetSelectionCaret() - (direction < 0);
  const bool isMark = !HasSelection() && GetCharAt(next) == kOmissionMark;
  if (!isMark && (editingAllowed_ || IsCorrecting())) SPaperEditSob::DeleteChar(direction);
}

void STestTypingEditSob::NotifyTextChanged() {
  if (IsCorrecting()) MarkErrors(false, 0);
  SPaperEditSob::NotifyTextChanged();
}

bool STestTypingEditSob::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  if (command != kCmdPaste && command != kCmdSelectAll) {
    return SPaperEditSob::UpdateMenuItem(command, item);
  }
  item.SetEnabled(false);
  return true;
}

bool STestTypingEditSob::DoCommand(uint16_t command) {
  return command == kCmdPaste || SPaperEditSob::DoCommand(command);
}

// --- Drawing

// Each run of right or wrong characters is cut out of a line in its colour, so that the selection
// and the caret look as ever.
void STestTypingEditSob::DrawLine(int32_t line, const SPoint& place, bool active,
                                  SScreenPort& port) {
  constexpr SColor kWrongColor = 0x0000FF;
  const STextLines::Line& at = GetLines().At(line);
  const auto isWrong = [&](int32_t i) { return i < std::ssize(wrong_) && wrong_[i]; };
  const int32_t end = at.first + at.length;
  if (wrong_.empty() || at.length == 0) return SPaperEditSob::DrawLine(line, place, active, port);

  const int32_t height = port.GetCurrentFontMetrics().height;
  const int32_t bottom = place.y + height + underline_.offset;
  const auto edge = [&](int32_t i) { return GetTextRect().left + GetLines().XOf(line, i); };
  for (int32_t start = at.first, next; start < end; start = next) {
    for (next = start + 1; next < end && isWrong(next) == isWrong(start);) ++next;
    const SRect part(start == at.first ? GetTextRect().left : edge(start), place.y,
                     next == end ? GetTextRect().right : edge(next), place.y + height);
    port.PushClip();
    port.ClipTo(part, true);
    port.SetTextColor(isWrong(start) ? kWrongColor : GetCurrentTextColor());
    SPaperEditSob::DrawLine(line, place, active, port);
    port.PopClip();
    if (isWrong(start)) {
      port.FillRect({edge(start), bottom, edge(next), bottom + underline_.width}, kWrongColor);
    }
  }
  port.SetTextColor(GetCurrentTextColor());
}
