#include "app/typing/typing_sob.h"

#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/windows/cursor_manager.h"

void STypingSob::SetNotify(SMsgReceiver* receiver, uint32_t wrongKey, uint32_t lineDone,
                           uint32_t advance) {
  receiver_ = receiver;
  wrongKey_ = wrongKey;
  lineDone_ = lineDone;
  advance_ = advance;
}

void STypingSob::SetLayer(int layer) {
  SSob::SetLayer(layer);
  caret_.SetLayer(layer + 1);
}

void STypingSob::ContainerChanged() {
  caret_.SetContainer(GetContainer());
  caret_.SetActive(true);
}

void STypingSob::VisibilityChanged(bool visible) { caret_.Show(visible); }

void STypingSob::Expect(char first) {
  expected_ = first;
  errors_ = 0;
  erredHere_ = false;
}

void STypingSob::GoOn(char next) {
  expected_ = next;
  erredHere_ = false;
  if (!next) caret_.SetActive(false);
  PostNotify(next ? advance_ : lineDone_);
  if (SCursorManager* cursors = GetCursorManager()) cursors->HideCursor();
}

bool STypingSob::TypesSomething(char ch) {
  return static_cast<uint8_t>(ch) >= ' ' && ch != kCharDelete;
}

void STypingSob::TakeWrongKey(char ch, bool each) {
  if (each || !erredHere_) ++errors_;
  erredHere_ = true;
  if (SCursorManager* cursors = GetCursorManager()) cursors->HideCursor();
  if (!receiver_ || !wrongKey_) return;
  const uint32_t expected = static_cast<uint8_t>(expected_), typed = static_cast<uint8_t>(ch);
  receiver_->ReceiveMsg(wrongKey_, expected << 8 | typed);
}

void STypingSob::PostNotify(uint32_t code) {
  if (receiver_ && code) PostMsg(std::make_unique<SCodeMsg>(receiver_, code, 0));
}
