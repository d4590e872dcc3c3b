#pragma once

#include "app/shell/product_font.h"
#include "framework/media/objects/text_sob.h"
#include "framework/platform/events/msg_receiver.h"

// How the line just typed went: accuracy and perhaps speed, each in the colour of success or
// failure, and a word about it. It shows for some seconds, takes itself off the screen and then
// tells so.
class SLessonScoreSob : public SSob {
 public:
  struct Score {
    int accuracy = 0;
    bool accuracyMet = false;
    int wpm = -1;  // -1: isn't shown
    bool speedMet = false;
    SString message;  // above the figures
  };

  SLessonScoreSob() { SetFlags(kTimed); }

  void SetPlace(const SPoint& topLeft) { place_ = topLeft; }
  void SetLayer(int layer);  // the texts lie one above

  void Show(SSobContainer* container, const Score& score, uint16_t fontId, SMsgReceiver* receiver,
            uint32_t overCode);
  // Ends it early, unless it has only just appeared.
  void Dismiss();

  void Tick(uint32_t ms) override;
  void Draw(const SRect&, SScreenPort&) override {}
  void ContainerChanged() override;

 private:
  enum Text { kAccuracyLabel, kAccuracy, kSpeedLabel, kSpeed, kMessage, kTexts };
  void Finish();

  SProductFont messageFont_{16};
  STextSob texts_[kTexts];
  SPoint place_;
  SWeakRef<SMsgReceiver> receiver_;
  uint32_t overCode_ = 0;
  uint32_t shownFor_ = 0;  // ms
};
