#include "app/journal/text/sob_rich_text.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <utility>

#include "app/journal/text/journal_pages.h"
#include "app/journal/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/windows/cursor_manager.h"
#include "host/base/clock.h"
#include "host/base/text.h"

using host::IsWordChar;

namespace {

constexpr int32_t kMarkWidth = 6;  // of a selected end of a paragraph

// How soon and how near a third click must follow the second.
constexpr int64_t kClickMs = 500;
constexpr int32_t kClickReach = 8;

constexpr SColor kPageEndColor = 0x0000FF;
constexpr int32_t kDash = 6;
constexpr int32_t kDashStep = 11;

// Whether `c` begins a word or a line behind `before`. The blanks after a word belong to it.
bool BeginsWord(char before, char c) {
  return before == '\n' || c == '\n' || (host::IsBlank(before) && !host::IsBlank(c));
}

// Paper between its margins measures 7 by 9.5 inches.
SSize GetPageSize(const SRect& view) {
  return {view.GetWidth(), static_cast<int32_t>(view.GetWidth() * 9.5 / 7)};
}

}  // namespace

SSobCtrlRichText::SSobCtrlRichText(const SRect& bounds)
    : layout_(content_.text, GetPageSize(bounds)) {
  SetBounds(bounds);
}

// --- The document

void SSobCtrlRichText::SetContent(SJournalContent content) {
  content_ = std::move(content);
  history_.Clear();
  changed_ = false;
  typingStyle_.reset();
  Show(GetEnd());
  SetScrollPos(kVertical, 0);
}

void SSobCtrlRichText::SetChanged() {
  changed_ = true;
  changedAt_ = host::Now();
}

bool SSobCtrlRichText::Serialize(SDataStream& stream) {
  int32_t caret = caret_;
  Exchange(stream, caret);
  if (!history_.Serialize(stream)) return false;
  if (stream.IsReading()) {
    SetChanged();
    Show({caret, caret});
  }
  return true;
}

void SSobCtrlRichText::SetPictures(std::vector<SJournalPicture> pictures) {
  content_.pictures = std::move(pictures);
  SetLines();
}

void SSobCtrlRichText::SetLines() {
  layout_.Set(GetObstacles(content_));
  UpdateScrollRange();
  RedrawAll();
}

void SSobCtrlRichText::Show(const STextRange& selection) {
  BeginChange();
  SetLines();
  Select(selection.start, selection.end);
  EndChangeAndDraw();
}

void SSobCtrlRichText::Replace(History::Change change, const STextRange& range,
                               const SRichText& part) {
  Remember(change);
  const int32_t end = content_.text.Replace(range, part);
  Show({end, end});
}

bool SSobCtrlRichText::CheckRoom(int32_t length, STextId fullText) const {
  const int32_t rest = content_.text.GetLength() - GetSelection().GetLength();
  if (length <= kMaxLength - rest) return true;
  MessageBoxOKByID(fullText);
  return false;
}

bool SSobCtrlRichText::Insert(History::Change change, std::string_view chars, STextId fullText) {
  if (!CheckRoom(static_cast<int32_t>(chars.size()), fullText)) return false;
  Remember(change);
  const int32_t end = content_.text.Replace(GetSelection(), chars, GetTypingStyle());
  Show({end, end});
  return true;
}

bool SSobCtrlRichText::ReplaceSelection(std::string_view chars) {
  return Insert(History::kInsert, chars, text::kDocumentFull);
}

// --- The steps that were made

// What is typed in the place of something deleted belongs to the same step, but not the other way
// round: what is deleted can always come back.
void SSobCtrlRichText::Remember(History::Change change) {
  const bool goesOn = run_ && (change == History::kTyping || change == run_);
  history_.Begin(change, GetSelection(), goesOn);
  run_.reset();
  SetChanged();
}

void SSobCtrlRichText::ShowStep(std::optional<int32_t> caret) {
  if (!caret) return;
  SetChanged();
  Show({*caret, *caret});
}

// --- Selection

STextRange SSobCtrlRichText::GetSelection() const {
  return {std::min(anchor_, caret_), std::max(anchor_, caret_)};
}

void SSobCtrlRichText::SetSelection(int32_t start, int32_t end) { Select(start, end); }

void SSobCtrlRichText::Select(int32_t anchor, int32_t caret, bool atLineEnd) {
  const int32_t length = content_.text.GetLength();
  BeginChange();
  if (caret != caret_ || anchor != anchor_) typingStyle_.reset();
  anchor_ = std::clamp(anchor, 0, length);
  caret_ = std::clamp(caret, 0, length);
  caretAtLineEnd_ = atLineEnd;
  run_.reset();
  goalX_ = -1;
  const SRect place = GetCaretRect();
  ScrollTo(place.top, place.bottom);
  BlinkIfNeeded();
  RedrawAll();
  EndChangeAndDraw();
}

int32_t SSobCtrlRichText::WordBoundary(int32_t from, bool forward) const {
  const std::string& chars = content_.text.GetChars();
  const int32_t end = content_.text.GetLength();
  int32_t at = from;
  if (forward) {
    while (at < end && IsWordChar(chars[at])) ++at;
    while (at < end && !IsWordChar(chars[at])) ++at;
  } else {
    while (at > 0 && !IsWordChar(chars[at - 1])) --at;
    while (at > 0 && IsWordChar(chars[at - 1])) --at;
  }
  return at;
}

void SSobCtrlRichText::MoveLines(int32_t delta, bool extend) {
  const STextRange selected = GetSelection();
  const int32_t from = extend ? caret_ : delta < 0 ? selected.start : selected.end;
  const int32_t line = layout_.LineOf(from, caretAtLineEnd_);
  const int32_t last = static_cast<int32_t>(layout_.GetLines().size()) - 1;
  const int32_t x = goalX_ >= 0 ? goalX_ : layout_.XOf(line, from);
  const int32_t target = std::clamp(line + delta, 0, last);
  int32_t caret = layout_.PositionAt(target, x);
  if (target == line) caret = delta < 0 ? 0 : content_.text.GetLength();
  Select(extend ? anchor_ : caret, caret, caret > layout_.GetLines()[target].first);
  goalX_ = x;
}

// --- Keys

int SSobCtrlRichText::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  if (MoveByKey(code, event)) return kKeyHandled;
  if (event.modifiers & (kModCtrl | kModAlt | kModExtra)) return kKeyIgnored;
  if (ch == '\b' || ch == kCharDelete) {
    DeleteByKey(ch == kCharDelete);
  } else if (ch == '\r' || ch == '\t' || static_cast<uint8_t>(ch) >= ' ') {
    Type(ch == '\r' ? '\n' : ch);
  } else {
    return kKeyIgnored;
  }
  if (SCursorManager* cursors = GetCursorManager()) cursors->HideCursor();
  return kKeyHandled;
}

bool SSobCtrlRichText::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  BeginChange();
  bool handled = true;
  for (int i = 0; i < count && handled; ++i) {
    // One message is enough.
    if (i > 0 && content_.text.GetLength() >= kMaxLength) break;
    handled = HandleKey(code, event, ch) != kKeyIgnored;
  }
  EndChangeAndDraw();
  return handled;
}

bool SSobCtrlRichText::MoveByKey(uint8_t code, const KeyEvent& event) {
  if (event.modifiers & (kModAlt | kModExtra)) return false;
  const bool extend = event.modifiers & kModShift;
  const bool far = event.modifiers & kModCtrl;
  const auto moveTo = [&](int32_t position, bool atLineEnd = false) {
    Select(extend ? anchor_ : position, position, atLineEnd);
    return true;
  };
  const SRichTextLayout::Line& line = layout_.GetLines()[layout_.LineOf(caret_, caretAtLineEnd_)];
  const bool collapses = HasSelection() && !extend && !far;
  const STextRange selected = GetSelection();
  switch (code) {
    case kKeyHome:
      return moveTo(far ? 0 : line.first);
    case kKeyEnd:
      return moveTo(far ? content_.text.GetLength() : line.GetEnd(), !far);
    case kKeyLeft:
      if (collapses) return moveTo(selected.start);
      return moveTo(far ? WordBoundary(caret_, false) : caret_ - 1);
    case kKeyRight:
      if (collapses) return moveTo(selected.end);
      return moveTo(far ? WordBoundary(caret_, true) : caret_ + 1);
    default:
      break;
  }
  if (far) return false;
  switch (code) {
    case kKeyUp:
      MoveLines(-1, extend);
      return true;
    case kKeyDown:
      MoveLines(1, extend);
      return true;
    // The caret stays where it is, and the next key shows it again.
    case kKeyPageUp:
      SetScrollPos(kVertical, firstStop_ - GetScrollPage(kVertical));
      return true;
    case kKeyPageDown:
      SetScrollPos(kVertical, firstStop_ + GetScrollPage(kVertical));
      return true;
    default:
      return false;
  }
}

void SSobCtrlRichText::Type(char ch) {
  if (run_ == History::kTyping && BeginsWord(content_.text.GetChars()[caret_ - 1], ch))
    run_.reset();
  if (Insert(History::kTyping, {&ch, 1}, text::kDocumentFull)) run_ = History::kTyping;
}

void SSobCtrlRichText::DeleteByKey(bool forward) {
  STextRange range = GetSelection();
  if (range.IsEmpty()) forward ? ++range.end : --range.start;
  if (range.start < 0 || range.end > content_.text.GetLength()) return;
  Replace(History::kDelete, range, SRichText());
  run_ = History::kDelete;
}

// --- Pointer

// While the button is down, the pointer is the field's wherever it goes.
void SSobCtrlRichText::MouseDown(const SPoint& point, bool doubleClick) {
  SSobTextField::MouseDown(point, doubleClick);
  const SPoint before = std::exchange(dragPoint_, sob_ctrl::ToScreen(*this, point));
  const int64_t passed = host::Now() - std::exchange(pressedAt_, host::Now());
  const bool tripleClick = unit_ == Unit::kWord && passed <= kClickMs &&
                           std::abs(dragPoint_.x - before.x) <= kClickReach &&
                           std::abs(dragPoint_.y - before.y) <= kClickReach;
  unit_ = tripleClick ? Unit::kParagraph : doubleClick ? Unit::kWord : Unit::kCharacter;
  selecting_ = true;
  dragStart_ = {INT_MAX, -1};
  SelectAt(dragPoint_, unit_ == Unit::kCharacter && (GetModifiers() & kModShift));
}

void SSobCtrlRichText::TrackMouse(const SPoint& point) {
  SSobTextField::TrackMouse(point);
  if (!selecting_) return;
  dragPoint_ = sob_ctrl::ToScreen(*this, point);
  SelectAt(dragPoint_, true);
}

void SSobCtrlRichText::MouseUp() {
  selecting_ = false;
  SSobTextField::MouseUp();
  BlinkIfNeeded();
}

void SSobCtrlRichText::SelectAt(const SPoint& point, bool extend) {
  const SRect& view = GetBounds();
  const SPoint origin = GetPageOrigin();
  // Beyond the view the next line comes with the clock.
  const int32_t y = std::clamp(point.y, view.top, view.bottom - 1);
  const SPoint onPage{point.x - origin.x, y - origin.y};
  const int32_t line = layout_.LineAt(onPage);
  const int32_t position = layout_.PositionAt(line, onPage.x);
  if (unit_ == Unit::kCharacter) {
    return Select(extend ? anchor_ : position, position, position > layout_.GetLines()[line].first);
  }
  const STextRange unit = GetUnit(position);
  // What the drag began with stays selected, whichever way it goes.
  if (dragStart_.end < 0) dragStart_ = unit;
  if (unit.start < dragStart_.start) return Select(dragStart_.end, unit.start);
  Select(dragStart_.start, std::max(unit.end, dragStart_.end));
}

STextRange SSobCtrlRichText::GetUnit(int32_t position) const {
  if (unit_ == Unit::kParagraph) return content_.text.GetParagraph(position);
  STextRange word = content_.text.GetWord(position);
  if (word.IsEmpty()) word.end = std::min(position + 1, content_.text.GetLength());
  return word;
}

// --- Scrolling

SPoint SSobCtrlRichText::GetPageOrigin() const {
  return {GetBounds().left, GetBounds().top - layout_.GetStops()[firstStop_]};
}

int32_t SSobCtrlRichText::GetScrollPos(int orientation) const {
  return orientation == kVertical ? firstStop_ : 0;
}

// The first place from which the end of the text is seen.
int32_t SSobCtrlRichText::GetScrollMax(int orientation) const {
  return orientation == kVertical ? scrollMax_ : -1;
}

int32_t SSobCtrlRichText::GetScrollPage(int orientation) const {
  if (orientation != kVertical) return 1;
  const std::vector<int32_t>& stops = layout_.GetStops();
  const int32_t bottom = stops[firstStop_] + GetBounds().GetHeight();
  const auto end = std::upper_bound(stops.begin() + firstStop_, stops.end(), bottom);
  // The line that ends the view begins the next one.
  return std::max(static_cast<int32_t>(end - stops.begin()) - firstStop_ - 2, 1);
}

void SSobCtrlRichText::SetScrollPos(int orientation, int32_t position) {
  if (orientation != kVertical) return;
  const int32_t stop = std::clamp(position, 0, scrollMax_);
  if (std::exchange(firstStop_, stop) == stop) return;
  RedrawAll();
  FireLinks(LinkEvent::kScrollPosV);
}

void SSobCtrlRichText::UpdateScrollRange() {
  const std::vector<int32_t>& stops = layout_.GetStops();
  const int32_t top = layout_.GetHeight() - GetBounds().GetHeight();
  const auto last = static_cast<int32_t>(stops.size()) - 1;
  const auto max = static_cast<int32_t>(std::ranges::lower_bound(stops, top) - stops.begin());
  const bool isNew = std::exchange(scrollMax_, std::min(max, last)) != scrollMax_;
  firstStop_ = std::min(firstStop_, scrollMax_);
  if (!isNew) return;
  FireLinks(LinkEvent::kScrollRangeV);
  FireLinks(LinkEvent::kScrollPosV);
  FireLinks(LinkEvent::kScrollPageV);
}

void SSobCtrlRichText::ScrollTo(int32_t top, int32_t bottom) {
  const std::vector<int32_t>& stops = layout_.GetStops();
  const int32_t height = GetBounds().GetHeight();
  const int32_t viewTop = stops[firstStop_];
  if (top < viewTop) {
    SetScrollPos(kVertical,
                 static_cast<int32_t>(std::ranges::upper_bound(stops, top) - stops.begin()) - 1);
  } else if (bottom > viewTop + height) {
    SetScrollPos(kVertical, static_cast<int32_t>(std::ranges::lower_bound(stops, bottom - height) -
                                                 stops.begin()));
  }
}

// --- The clock: the caret blinks, and a drag beyond the view scrolls

void SSobCtrlRichText::BlinkIfNeeded() {
  ShowCaret();
  SetTimed(selecting_ || (IsFocused() && !HasSelection()));
}

void SSobCtrlRichText::Tick(uint32_t ms) {
  if (selecting_) {
    const SRect& view = GetBounds();
    const int direction = dragPoint_.y < view.top ? -1 : dragPoint_.y >= view.bottom ? 1 : 0;
    dragMs_ = direction ? dragMs_ - static_cast<int32_t>(ms) : kDragScrollMs;
    if (dragMs_ > 0) return;
    dragMs_ = kDragScrollMs;
    SetScrollPos(kVertical, firstStop_ + direction);
    SelectAt(dragPoint_, true);
    return;
  }
  if (!Blink(ms)) return;
  AddPending(GetCaretRect().Offset(GetPageOrigin().x, GetPageOrigin().y));
  RedrawPending();
}

void SSobCtrlRichText::Update(CtrlUpdate code) {
  SSobTextField::Update(code);
  if (code == CtrlUpdate::kFocus) BlinkIfNeeded();
  if (code == CtrlUpdate::kFocus || code == CtrlUpdate::kActivation) RedrawAll();
}

// --- Drawing

void SSobCtrlRichText::RedrawAll() {
  AddPending(GetBounds());
  RedrawPending();
}

SRect SSobCtrlRichText::GetSelectionRect() const {
  const STextRange range = GetSelection();
  const int32_t index = layout_.LineOf(range.start);
  const SRichTextLayout::Line& line = layout_.GetLines()[index];
  const int32_t right = layout_.XOf(index, std::min(range.end, line.GetEnd()));
  SRect rect{layout_.XOf(index, range.start), line.top, right, line.GetBottom()};
  rect.Offset(GetPageOrigin().x, GetPageOrigin().y);
  return rect;
}

SRect SSobCtrlRichText::GetCaretRect() const {
  const int32_t index = layout_.LineOf(caret_, caretAtLineEnd_);
  const SRichTextLayout::Line& line = layout_.GetLines()[index];
  const int32_t x = std::clamp(layout_.XOf(index, caret_), line.left, line.left + line.room - 1);
  return {x, line.top, x + 1, line.GetBottom()};
}

void SSobCtrlRichText::Draw(const SRect& area, SScreenPort& port) {
  const SPoint origin = GetPageOrigin();
  const SRect visible = SRect(GetBounds()).Intersect(area);
  const SRichTextLayout::Band band{visible.top - origin.y, visible.bottom - origin.y};

  SDrawState state(port);
  port.PushClip();
  port.ClipTo(visible, true);
  port.SetTextColor(kBlack);
  layout_.Draw(port, origin, band);
  DrawPictures(content_, port, origin);
  DrawPageEnds(port, origin, band);
  if (anchor_ != caret_) {
    DrawSelection(port, origin, band);
  } else if (IsCaretShown() && IsFocused() && !IsWindowInactive()) {
    port.FillRect(SRect(GetCaretRect()).Offset(origin.x, origin.y), kBlack);
  }
  port.PopClip();
}

void SSobCtrlRichText::DrawPageEnds(SScreenPort& port, const SPoint& origin,
                                    const SRichTextLayout::Band& band) {
  const SSize& page = layout_.GetPageSize();
  const int32_t first = std::max(band.top / page.cy, 1) * page.cy;
  for (int32_t end = first; end < band.bottom; end += page.cy) {
    for (int32_t x = 0; x < page.cx; x += kDashStep) {
      port.FillRect(SRect(x, end, x + kDash, end + 2).Offset(origin.x, origin.y), kPageEndColor);
    }
  }
}

void SSobCtrlRichText::DrawSelection(SScreenPort& port, const SPoint& origin,
                                     const SRichTextLayout::Band& band) {
  const STextRange selected = GetSelection();
  port.SetTextColor(kWhite);
  const auto& lines = layout_.GetLines();
  for (int32_t i = layout_.LineOf(selected.start); i <= layout_.LineOf(selected.end, true); ++i) {
    const SRichTextLayout::Line& line = lines[i];
    if (line.GetBottom() <= band.top || line.top >= band.bottom) continue;
    const int32_t left = layout_.XOf(i, std::max(selected.start, line.first));
    int32_t right = layout_.XOf(i, std::min(selected.end, line.GetEnd()));
    if (selected.end > line.GetEnd() && line.endsParagraph) right += kMarkWidth;
    port.PushClip();
    port.ClipTo(SRect(left, line.top, right, line.GetBottom()).Offset(origin.x, origin.y), true);
    port.FillRect(GetBounds(), kBlack);
    layout_.DrawLine(port, origin, line);
    port.PopClip();
  }
}
