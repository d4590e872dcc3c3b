#pragma once

#include "framework/media/objects/sprites.h"

// One key of the keyboard on the screen: a blank cap that can go down, and a label that appears
// when the key has been taught and lights up when it is to be typed.
class SLessonKeyCap {
 public:
  // The label reports to `receiver`; see `Flash`.
  void Create(SSobContainer* container, int key, SOrbMsgReceiver* receiver, bool hasLabel);

  // Each sets the cap and its label.
  void Flash(int32_t code);  // lights up. The code is reported when it shines steadily
  void PressDown();
  void GoUp();
  void MakePlain();  // taught, and of no interest at the moment

  void StopReporting() { label_.ClearValues(); }

 private:
  void Show(const char* cap, const char* label);

  SASprite blank_;
  SESprite label_;
};
