#include "app/typing/timer_sobs.h"

#include <cstdlib>

#include "framework/media/screens/screen_port.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

void STimerSob2::Start(int32_t ms, SMsgReceiver* receiver, uint32_t code) {
  SetNotify(receiver ? receiver : receiver_.Get(), code);
  paused_ = false;
  remaining_ = duration_ = ms;
}

void STimerSob2::SetNotify(SMsgReceiver* receiver, uint32_t code) {
  receiver_ = receiver;
  if (code) code_ = code;
}

void STimerSob2::Tick(uint32_t ms) {
  if (remaining_ <= 0 || paused_) return;
  remaining_ -= static_cast<int32_t>(ms);
  if (remaining_ <= 0 && receiver_) PostMsg(std::make_unique<SCodeMsg>(receiver_, code_, 0));
}

void STimerSob::SetBounds(const SRect& rect) {
  BeginChange();
  bounds_ = rect;
  EndChange();
}

void STimerSob::SetFont(uint16_t fontId) {
  fontId_ = fontId;
  Invalidate();
}

void STimerSob::SetNotify(SMsgReceiver* receiver, uint32_t code) {
  receiver_ = receiver;
  code_ = code;
}

void STimerSob::SetLimit(int16_t seconds) {
  limit_ = seconds;
  SetSeconds(0);
}

void STimerSob::SetSeconds(int16_t seconds) {
  count_ = seconds;
  Invalidate();
}

void STimerSob::Tick(uint32_t ms) {
  if (stopped_ || IsOver()) return;
  accumulated_ += static_cast<int32_t>(ms);
  if (accumulated_ < interval_) return;
  SetSeconds(static_cast<int16_t>(count_ + accumulated_ / interval_));
  accumulated_ %= interval_;
  if (IsOver() && receiver_ && code_) PostMsg(std::make_unique<SCodeMsg>(receiver_, code_, 0));
}

SString STimerSob::GetText() const {
  const int seconds = std::abs(limit_ - count_);
  return SString().Format("%d:%02d", seconds / 60, seconds % 60);
}

void STimerSob::Draw(const SRect& area, SScreenPort& port) {
  if (showsPicture_) SSprite::Draw(area, port);
  const SDrawState state(port);
  port.SetFont(fontId_);
  port.SetTextColor(color_);
  const SRect& box = GetBounds();
  port.DrawTextInRect(GetText().view(), SRect(box.left - 6, box.top, box.right, box.bottom + 5),
                      kTextCenter | kTextVCenter | kTextSingleLine);
}
