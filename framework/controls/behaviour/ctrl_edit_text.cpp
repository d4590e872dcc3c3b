#include "framework/controls/behaviour/ctrl_edit_text.h"

#include <algorithm>
#include <cstdlib>

#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/clipboard.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu.h"
#include "framework/platform/windows/cursor_manager.h"

namespace {

uint16_t ClassesOf(char ch) {
  const auto byte = static_cast<uint8_t>(ch);
  const char lower = static_cast<char>(ch | 0x20);
  if (byte >= 128) return ICtrlEditText::kExtended;
  if (ch >= '0' && ch <= '9') return ICtrlEditText::kDigits | ICtrlEditText::kHexDigits;
  if (lower >= 'a' && lower <= 'f') return ICtrlEditText::kLetters | ICtrlEditText::kHexDigits;
  if (lower >= 'g' && lower <= 'z') return ICtrlEditText::kLetters;
  if (ch == ' ') return ICtrlEditText::kSpace;
  if (ch == '\t') return ICtrlEditText::kTab;
  if (ch == '\r') return ICtrlEditText::kReturn;
  if (ch == '.') return ICtrlEditText::kPunctuation | ICtrlEditText::kPoint;
  if (ch < ' ' || ch == 127) return 0;
  const bool isOperator = std::string_view("&()*+-/:<=>|").find(ch) != std::string_view::npos;
  return ICtrlEditText::kPunctuation | (isOperator ? ICtrlEditText::kOperators : 0);
}

}  // namespace

// --- Setting up

void ICtrlEditText::SetLabelAlignment(HAlign h, VAlign v) {
  if (labelAlignH_ == h && labelAlignV_ == v) return;
  labelAlignH_ = h;
  labelAlignV_ = v;
  Update(CtrlUpdate::kLabel);
}

void ICtrlEditText::SetEntrySide(EntrySide side) {
  if (std::exchange(entrySide_, side) != side) Update(CtrlUpdate::kLabel);
}

void ICtrlEditText::SetEntryWidth(int32_t width) {
  if (std::exchange(entryWidth_, width) != width) Update(CtrlUpdate::kLabel);
}

void ICtrlEditText::SetAlignment(HAlign h, VAlign v) {
  if (alignH_ == h && alignV_ == v) return;
  alignH_ = h;
  alignV_ = v;
  Update(CtrlUpdate::kContent);
}

void ICtrlEditText::SetCharFilter(uint16_t classes) {
  filter_ = static_cast<uint16_t>(singleLine_ ? classes & ~kReturn : classes | kReturn);
}

void ICtrlEditText::SetMaxLength(int32_t length) {
  maxLength_ = std::clamp(length, 0, kMaxTextLength);
  if (GetTextLength() > maxLength_) SetText(GetTextCopy().Left(maxLength_));
}

void ICtrlEditText::SetSingleLine(bool singleLine) {
  if (std::exchange(singleLine_, singleLine) == singleLine) return;
  SetCharFilter(filter_);
  Update(CtrlUpdate::kContent);
}

void ICtrlEditText::AttachScrollBar(IControl* bar) {
  if (scrollBar_) UnlinkScrollBar(*this, *scrollBar_);
  scrollBar_ = bar;
  if (bar) LinkScrollBar(*this, *bar, kVertical);
}

// --- Text from the program

void ICtrlEditText::FireTextEvents(int32_t oldLength) {
  FireLinks(LinkEvent::kTextChanged);
  const int32_t length = GetTextLength();
  if (length == 0 && oldLength > 0) FireLinks(LinkEvent::kTextEmptied);
  if (length > 0 && oldLength == 0) FireLinks(LinkEvent::kTextFilled);
}

void ICtrlEditText::SetText(const SString& text) {
  if (GetTextCopy() == text) return;
  const int32_t oldLength = GetTextLength();
  SetTextRaw(text.Left(maxLength_));
  Update(CtrlUpdate::kContent);
  FireTextEvents(oldLength);
}

int32_t ICtrlEditText::GetValue() const {
  int32_t value = 0;
  GetTextCopy().ToLong(&value);
  return value;
}

void ICtrlEditText::SetValue(int32_t value) {
  const int32_t oldLength = GetTextLength();
  SString text;
  text.SetLong(value);
  SetTextRaw(text);
  Update(CtrlUpdate::kContent);
  FireTextEvents(oldLength);
}

bool ICtrlEditText::IsCharAllowed(char ch) const {
  if (singleLine_ && (ch == '\r' || ch == '\n')) return false;
  return ClassesOf(ch) & filter_;
}

bool ICtrlEditText::FilterChar(char& ch) {
  return (GetTextLength() < maxLength_ || HasSelection()) && IsCharAllowed(ch);
}

bool ICtrlEditText::FilterText(SString& text) {
  const int32_t selected = std::abs(GetSelectionCaret() - GetSelectionAnchor());
  const int32_t room = maxLength_ - GetTextLength() + selected;
  std::string allowed;
  for (const char ch : text.view()) {
    if (static_cast<int32_t>(allowed.size()) >= room) break;
    if (IsCharAllowed(ch)) allowed += ch;
  }
  text = allowed;
  return !text.IsEmpty();
}

void ICtrlEditText::InsertText(const SString& text) {
  SString filtered = text;
  if (FilterText(filtered) && !readOnly_) ReplaceSelection(filtered);
}

void ICtrlEditText::SetSelection(int32_t start, int32_t end) {
  const int32_t length = GetTextLength();
  SetSelectionRange(std::clamp(start, 0, length), std::clamp(end, 0, length), true);
}

void ICtrlEditText::SelectAll() { SetSelection(0, GetTextLength()); }

// --- Focus and pointer

void ICtrlEditText::SetFocus(bool on, bool byTab) {
  IControl::SetFocus(on, byTab);
  if (byTab) SelectAll();
}

void ICtrlEditText::MouseDown(const SPoint& point, bool doubleClick) {
  if (HitsText(point)) IControl::MouseDown(point, doubleClick);
}

void ICtrlEditText::TrackMouse(const SPoint& point) {
  SetPointerInside(HitTest(point) && HitsText(point));
}

// --- Keys

int ICtrlEditText::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  return EditByKey(code, event, ch) ? kKeyHandled : kKeyIgnored;
}

bool ICtrlEditText::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  if (count <= 0 || !EditByKey(code, event, ch)) return false;
  while (--count > 0) EditByKey(code, event, ch);
  return true;
}

bool ICtrlEditText::EditByKey(uint8_t code, const KeyEvent& event, char ch) {
  const bool extend = event.modifiers & kModShift;
  const bool whole = event.modifiers & kModCtrl;
  const int32_t anchor = GetSelectionAnchor();
  const int32_t caret = GetSelectionCaret();
  const bool collapses = !extend && HasSelection();
  const auto goHome = [&] { MoveCaretTo(whole ? 0 : LineStartOfCaret(), extend); };
  const auto goEnd = [&] { MoveCaretTo(whole ? GetTextLength() : LineEndOfCaret(), extend); };
  if (code == kKeyHome) {
    goHome();
    return true;
  }
  if (code == kKeyEnd) {
    goEnd();
    return true;
  }

  switch (ch) {
    case 0:
      return false;
    case '\b':
    case kCharDelete:
      if (GetTextLength() > 0 && !readOnly_) {
        const int32_t oldLength = GetTextLength();
        DeleteChar(ch == '\b' ? -1 : 1);
        FireTextEvents(oldLength);
        NotifyTextChanged();
      } else {
        MoveCaretTo(caret, extend);
      }
      return true;
    case kCharLeft:
      MoveCaretTo(collapses ? std::min(anchor, caret) : caret - 1, extend);
      return true;
    case kCharRight:
      MoveCaretTo(collapses ? std::max(anchor, caret) : caret + 1, extend);
      return true;
    case kCharUp:
    case kCharDown:
    case kCharPageUp:
    case kCharPageDown: {
      const bool isArrow = ch == kCharUp || ch == kCharDown;
      const bool back = ch == kCharUp || ch == kCharPageUp;
      if (!singleLine_) {
        const int32_t lines = isArrow ? 1 : GetScrollPage(kVertical);
        MoveCaretLines(back ? -lines : lines, extend);
      } else if (isArrow && passVerticalKeys_) {
        return false;
      } else if (back) {
        goHome();
      } else {
        goEnd();
      }
      return true;
    }
    default:
      return TypeChar(event, ch);
  }
}

bool ICtrlEditText::TypeChar(const KeyEvent& event, char ch) {
  if (event.modifiers & (kModCtrl | kModAlt | kModExtra) || readOnly_ || !FilterChar(ch)) {
    return false;
  }
  const int32_t oldLength = GetTextLength();
  InsertChar(ch);
  FireTextEvents(oldLength);
  NotifyTextChanged();
  if (SCursorManager* cursors = GetCursorManager()) cursors->HideCursor();
  return true;
}

void ICtrlEditText::MoveCaretTo(int32_t position, bool extend) {
  const int32_t place = std::clamp(position, 0, GetTextLength());
  const int32_t anchor = GetSelectionAnchor();
  if (place == GetSelectionCaret() && (extend || place == anchor)) return;
  SetSelectionRange(extend ? anchor : place, place, true);
}

// --- Commands

bool ICtrlEditText::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  switch (command) {
    case kCmdCut:
    case kCmdCopy:
    case kCmdClear:
      item.SetEnabled(HasSelection());
      return true;
    case kCmdPaste:
      item.SetEnabled(IsClipboardFormatAvailable4(kClipboardText) &&
                      (GetTextLength() < maxLength_ || HasSelection()));
      return true;
    case kCmdSelectAll:
      item.SetEnabled(GetTextLength() > 0);
      return true;
    default:
      return false;
  }
}

bool ICtrlEditText::DoCommand(uint16_t command) {
  switch (command) {
    case kCmdCut:
      DoCommand(kCmdCopy);
      return DoCommand(kCmdClear);
    case kCmdCopy:
      if (!HasSelection()) return true;  // a shortcut without a menu item is never disabled
      ClearClipboard();
      PutClipboardData4(kClipboardText, GetSelectedText().view());
      return true;
    case kCmdPaste:
      if (auto text = GetClipboardData4(kClipboardText)) {
        InsertText(std::string_view(*text).substr(0, kMaxTextLength));
      }
      return true;
    case kCmdClear:
      if (HasSelection()) EditByKey(kKeyBackspace, KeyEvent(), '\b');
      return true;
    case kCmdSelectAll:
      SelectAll();
      return true;
    default:
      return false;
  }
}

// --- Layout

bool ICtrlEditText::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  stream.WriteString(GetTextCopy());
  stream.WriteEnum(labelAlignH_);
  stream.WriteEnum(labelAlignV_);
  stream.WriteEnum(entrySide_);
  stream.WriteValue(static_cast<int16_t>(entryWidth_));
  stream.WriteEnum(alignH_);
  stream.WriteEnum(alignV_);
  stream.WriteValue(filter_);
  stream.WriteValue(static_cast<uint16_t>(maxLength_));
  stream.WriteValue(singleLine_);
  return !stream.HasError();
}

bool ICtrlEditText::ReadLayout(SDataStream& stream) {
  SString text;
  int16_t entryWidth = 0;
  uint16_t maxLength = 0;
  IControl::ReadLayout(stream);
  stream.ReadString(&text);
  stream.ReadEnum(&labelAlignH_);
  stream.ReadEnum(&labelAlignV_);
  stream.ReadEnum(&entrySide_);
  stream.ReadValue(&entryWidth);
  entryWidth_ = entryWidth;
  stream.ReadEnum(&alignH_);
  stream.ReadEnum(&alignV_);
  stream.ReadValue(&filter_);
  stream.ReadValue(&maxLength);
  stream.ReadValue(&singleLine_);
  if (stream.HasError()) return false;
  maxLength_ = std::min<int32_t>(maxLength, kMaxTextLength);
  SetTextRaw(text);
  return true;
}
