#include "framework/controls/on_screen/styled_text_sob.h"

#include <algorithm>

#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

namespace {
constexpr uint32_t kCrawlMs = 30;   // for one pixel
constexpr uint32_t kRepeatMs = 50;  // for one step of a held key
}  // namespace

void SStyledTextSob::SetScrollPos(int orientation, int32_t position) {
  const int32_t place = std::clamp(position, 0, GetScrollMax(kVertical));
  if (orientation != kVertical || place == position_) return;
  ScrollBy((place - position_) * kScrollStep);
  position_ = place;
  Update(CtrlUpdate::kContent);
}

int SStyledTextSob::HandleKey(uint8_t code, const KeyEvent&, char) {
  if (IsCrawling() || !GetScrollBar() || !IsFocused()) return kKeyIgnored;
  const int32_t page = GetScrollPage(kVertical);
  const int32_t old = position_;
  switch (code) {
    case kKeyUp:
      SetScrollPos(kVertical, old - 1);
      break;
    case kKeyDown:
      SetScrollPos(kVertical, old + 1);
      break;
    case kKeyPageUp:
      SetScrollPos(kVertical, old - page);
      break;
    case kKeyPageDown:
      SetScrollPos(kVertical, old + page);
      break;
    default:
      return kKeyIgnored;
  }
  GetScrollBar()->SetScrollPos(kVertical, position_);
  // The page keys travel on to the window.
  const bool isArrow = code == kKeyUp || code == kKeyDown;
  return isArrow && position_ != old ? kKeyHandled : kKeyIgnored;
}

// A held key scrolls no faster than the page can be read.
bool SStyledTextSob::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int) {
  if (IsCrawling() || !GetScrollBar() || !IsFocused()) return false;
  if (elapsed_ < kRepeatMs) return true;
  elapsed_ = 0;
  return HandleKey(code, event, ch) != kKeyIgnored;
}

// A page that is about to be laid out anew begins at its top.
void SStyledTextSob::Update(CtrlUpdate code) {
  if (!IsLaidOut() && position_ != 0) {
    position_ = 0;
    if (GetScrollBar()) GetScrollBar()->SetScrollPos(kVertical, 0);
  }
  SSobCtrl::Update(code);
}

void SStyledTextSob::MoveTo(const SPoint& topLeft) {
  SStyledTextView::MoveTo(topLeft);
  SetObjectBounds(GetBounds());
}

void SStyledTextSob::Tick(uint32_t ms) {
  elapsed_ += ms;
  if (!IsCrawling() || elapsed_ < kCrawlMs) return;
  BeginChange();
  ScrollBy(static_cast<int32_t>(elapsed_ / kCrawlMs));
  elapsed_ %= kCrawlMs;
  if (IsFinished()) ResetScroll();
  EndChange();
}

void SStyledTextSob::Draw(const SRect&, SScreenPort& port) {
  const SDrawState state(port);
  if (fillBackground_) port.FillRect(GetBounds(), background_);
  Render(port);
}
