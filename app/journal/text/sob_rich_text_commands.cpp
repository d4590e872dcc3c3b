// What menus and buttons do to a document: its look, the clipboard, undoing, the spelling.
#include <algorithm>

#include "app/journal/spelling/spell_check_dialog.h"
#include "app/journal/text/sob_rich_text.h"
#include "app/journal/texts.h"
#include "app/shell/tpw_app.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/clipboard.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu.h"

namespace {

// A text with its styles, as SRichText writes it.
constexpr uint32_t kClipboardRichText = FourCode("JTXT");

std::string WithCrLf(std::string_view text) {
  std::string converted;
  for (const char c : text) {
    if (c == '\n') converted += '\r';
    converted += c;
  }
  return converted;
}

// Other programs also part lines by a vertical tab, and pages by a form feed.
std::string WithoutCr(std::string_view text) {
  std::string converted;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\r') {
      converted += text[i] == '\v' || text[i] == '\f' ? '\n' : text[i];
    } else if (i + 1 == text.size() || text[i + 1] != '\n') {
      converted += '\n';
    }
  }
  return converted;
}

}  // namespace

// --- The look of the selection

SRichStyle SSobCtrlRichText::GetTypingStyle() const {
  if (typingStyle_) return *typingStyle_;
  const STextRange range = GetSelection();
  return range.IsEmpty() ? content_.text.GetTypingStyle(range.start)
                         : content_.text.GetStyle(range.start);
}

void SSobCtrlRichText::ChangeLook(const std::function<void(SRichStyle&)>& change) {
  const STextRange range = GetSelection();
  if (!range.IsEmpty()) {
    Remember(History::kFormat);
    content_.text.ChangeStyles(range, change);
    return Show(range);
  }
  SRichStyle style = GetTypingStyle();
  change(style);
  // An empty paragraph shows at once how large its text will be.
  if (content_.text.GetParagraph(range.start).IsEmpty()) {
    content_.text.ChangeStyles({range.start, std::min(range.start + 1, content_.text.GetLength())},
                               change);
    SetLines();
  }
  typingStyle_ = style;
}

void SSobCtrlRichText::ToggleStyle(uint8_t bits) {
  const bool takeAway = (GetLook().commonBits & bits) == bits;
  ChangeLook([=](SRichStyle& style) {
    style.bits = static_cast<uint8_t>(takeAway ? style.bits & ~bits : style.bits | bits);
  });
}

void SSobCtrlRichText::SetJustification(SJustification justification) {
  Remember(History::kFormat);
  content_.text.SetJustification(GetSelection(), justification);
  SetLines();
}

SSobCtrlRichText::Look SSobCtrlRichText::GetLook() const {
  const SRichText& text = content_.text;
  const STextRange range = GetSelection();
  const SRichStyle first = GetTypingStyle();
  Look look{first.bits, first.bits, first.size, first.face, text.GetJustification(range.start)};
  for (int32_t at = range.start; at < range.end; at = text.GetStyleEnd(at, range.end)) {
    const SRichStyle& style = text.GetStyle(at);
    look.commonBits &= style.bits;
    look.anyBits |= style.bits;
    if (style.size != look.size) look.size = 0;
    if (style.face != look.face) look.face = -1;
  }
  for (int32_t at = range.start; at < range.end; at = text.GetParagraph(at).end + 1)
    if (text.GetJustification(at) != look.justification) look.justification.reset();
  return look;
}

// --- Clipboard

bool SSobCtrlRichText::CanPaste() const { return IsClipboardFormatAvailable4(kClipboardText); }

void SSobCtrlRichText::Copy() {
  const SRichText copied = content_.text.Copy(GetSelection());
  ClearClipboard();
  PutClipboardData4(kClipboardText, WithCrLf(copied.GetChars()));
  PutClipboardData4(kClipboardRichText,
                    WriteToBytes([&](SDataStream& stream) { copied.Write(stream); }));
}

void SSobCtrlRichText::Paste() {
  if (const auto bytes = GetClipboardData4(kClipboardRichText)) {
    SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcMemory>(*bytes));
    SRichText part;
    if (part.Read(stream)) {
      if (CheckRoom(part.GetLength(), text::kTooFullToPaste))
        Replace(History::kPaste, GetSelection(), part);
      return;
    }
  }
  const auto text = GetClipboardData4(kClipboardText);
  if (text && !text->empty()) Insert(History::kPaste, WithoutCr(*text), text::kTooFullToPaste);
}

void SSobCtrlRichText::Clear() {
  if (anchor_ != caret_) Replace(History::kDelete, GetSelection(), SRichText());
}

// --- Commands

namespace {

using Editor = SSobCtrlRichText;

struct LookCommand {
  uint16_t command;
  void (*apply)(Editor&);
  bool (*isOn)(const Editor::Look&);
};

template <auto part, uint8_t value>
void Set(Editor& editor) {
  editor.ChangeLook([](SRichStyle& style) { style.*part = value; });
}

template <uint8_t bits>
constexpr LookCommand Style(uint16_t command) {
  return {command, [](Editor& editor) { editor.ToggleStyle(bits); },
          [](const Editor::Look& look) { return (look.commonBits & bits) != 0; }};
}

template <uint8_t points>
constexpr LookCommand Size(uint16_t command) {
  return {command, Set<&SRichStyle::size, points>,
          [](const Editor::Look& look) { return look.size == points; }};
}

template <SRichStyle::Face face>
constexpr LookCommand Face(uint16_t command) {
  return {command, Set<&SRichStyle::face, face>,
          [](const Editor::Look& look) { return look.face == face; }};
}

template <SJustification justification>
constexpr LookCommand Justify(uint16_t command) {
  return {command, [](Editor& editor) { editor.SetJustification(justification); },
          [](const Editor::Look& look) { return look.justification == justification; }};
}

constexpr LookCommand kLookCommands[] = {
    {kCmdPlainText, Set<&SRichStyle::bits, 0>,
     [](const Editor::Look& look) { return look.anyBits == 0; }},
    Style<kBold>(kCmdBold),
    Style<kItalic>(kCmdItalic),
    Style<kUnderline>(kCmdUnderline),
    Size<9>(kCmdSize9),
    Size<10>(kCmdSize10),
    Size<12>(kCmdSmallText),
    Size<14>(kCmdMediumText),
    Size<18>(kCmdBigText),
    Size<24>(kCmdSize24),
    Justify<SJustification::kLeft>(kCmdJustifyLeft),
    Justify<SJustification::kCenter>(kCmdJustifyCenter),
    Justify<SJustification::kRight>(kCmdJustifyRight),
    Justify<SJustification::kFull>(kCmdJustifyFull),
    Face<SRichStyle::kTimes>(kCmdFont1),
    Face<SRichStyle::kArial>(kCmdFont2),
    Face<SRichStyle::kCourier>(kCmdFont3),
};

const LookCommand* FindLookCommand(uint16_t command) {
  const auto* found = std::ranges::find(kLookCommands, command, &LookCommand::command);
  return found == std::end(kLookCommands) ? nullptr : found;
}

}  // namespace

bool SSobCtrlRichText::DoCommand(uint16_t command) {
  if (const LookCommand* look = FindLookCommand(command)) {
    look->apply(*this);
    return true;
  }
  switch (command) {
    case kCmdUndo:
      ShowStep(history_.Undo());
      return true;
    case kCmdRedo:
      ShowStep(history_.Redo());
      return true;
    case kCmdCut:
      Copy();
      Clear();
      return true;
    case kCmdCopy:
      Copy();
      return true;
    case kCmdPaste:
      Paste();
      return true;
    case kCmdClear:
      Clear();
      return true;
    case kCmdSelectAll:
      SetSelection(0, content_.text.GetLength());
      return true;
    case kCmdCheckSpelling:
      if (!SSpellCheckWindow(*this).Run()) MessageBoxOKByID(text::kSpellCheckComplete);
      return true;
    default:
      return false;
  }
}

bool SSobCtrlRichText::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  const auto name = [&](STextId verb, const std::optional<History::Change>& step) {
    item.SetText(SString(verb) + (step ? TextAt(text::kChangeNames, *step) : STextId()));
    return step.has_value();
  };
  bool enabled = true;
  if (const LookCommand* look = FindLookCommand(command)) {
    item.SetChecked(look->isOn(GetLook()));
  } else if (command == kCmdUndo) {
    enabled = name(text::kUndoChange, history_.GetUndo());
  } else if (command == kCmdRedo) {
    enabled = name(text::kRedoChange, history_.GetRedo());
  } else if (command == kCmdCut || command == kCmdCopy || command == kCmdClear) {
    enabled = HasSelection();
  } else if (command == kCmdPaste) {
    enabled = CanPaste();
  } else if (command != kCmdSelectAll && command != kCmdCheckSpelling) {
    return false;
  }
  item.SetEnabled(enabled);
  return true;
}
