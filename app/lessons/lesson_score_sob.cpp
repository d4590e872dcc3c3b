#include "app/lessons/lesson_score_sob.h"

#include <algorithm>

#include "app/lessons/texts.h"
#include "app/printing/texts.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

namespace {

constexpr uint32_t kShownFor = 3501;  // ms
constexpr uint32_t kAtLeast = 400;
constexpr uint32_t kLongestStep = 100;
constexpr SColor kLabelColor = 0xB83C00, kMetColor = 0xB83C00, kMissedColor = 0x5709A8;
constexpr int32_t kValueGap = 7, kSpeedGap = 30;
constexpr int32_t kMessageHeight = 18;
constexpr int32_t kMiddle = 320;  // of the sheet

}  // namespace

void SLessonScoreSob::SetLayer(int layer) {
  SSob::SetLayer(layer);
  for (STextSob& text : texts_) text.SetLayer(layer + 1);
}

void SLessonScoreSob::ContainerChanged() {
  for (STextSob& text : texts_) text.SetContainer(GetContainer());
}

void SLessonScoreSob::Show(SSobContainer* container, const Score& score, uint16_t fontId,
                           SMsgReceiver* receiver, uint32_t overCode) {
  // With a message above them the figures make room: there is little on either side.
  const int32_t top = place_.y - kMessageHeight * 2 / 3;
  texts_[kMessage].Setup({kMiddle, top}, score.message, messageFont_, kLabelColor, HAlign::kCenter);
  SPoint at = score.message.IsEmpty() ? place_ : SPoint(place_.x, top + kMessageHeight);
  const auto write = [&](Text text, const SString& value, SColor color, int32_t gap) {
    texts_[text].Setup(at, value, fontId, color);
    at.x = texts_[text].GetBounds().right + gap;
  };
  const auto color = [](bool met) { return met ? kMetColor : kMissedColor; };
  const bool hasSpeed = score.wpm >= 0;
  write(kAccuracyLabel, text::kAccuracyLabel, kLabelColor, kValueGap);
  write(kAccuracy, SString().FormatArgs(text::kPercent, std::to_string(score.accuracy)),
        color(score.accuracyMet), kSpeedGap);
  write(kSpeedLabel, hasSpeed ? SString(text::kSpeedLabel) : SString(), kLabelColor, kValueGap);
  write(kSpeed, hasSpeed ? SString(std::to_string(score.wpm)) : SString(), color(score.speedMet),
        0);

  receiver_ = receiver;
  overCode_ = overCode;
  shownFor_ = 0;
  SetContainer(container);
}

void SLessonScoreSob::Dismiss() {
  if (GetContainer() && shownFor_ > kAtLeast) Finish();
}

// The line is stored while its score shows. On a slow server that takes a while, which doesn't
// count: a key pressed meanwhile would end the score unread.
void SLessonScoreSob::Tick(uint32_t ms) {
  shownFor_ += std::min(ms, kLongestStep);
  if (shownFor_ >= kShownFor) Finish();
}

void SLessonScoreSob::Finish() {
  SetContainer(nullptr);
  PostMsg(std::make_unique<SCodeMsg>(receiver_, overCode_, 0));
}
