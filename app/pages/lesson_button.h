#pragma once

#include "app/shell/rollover_button.h"
#include "framework/media/objects/sprites.h"

// The large button of the mission board that leads to the lesson. The number of the mission stands
// on it, in the look that the button has, and is spoken when the pointer comes.
class SMSSobAnimButton : public SSobROAnimButton {
 public:
  void SetNumber(int number);

  void Update(CtrlUpdate code) override;
  void ContainerChanged() override;

 private:
  void ShowNumber();
  void SayNumber() const;

  int number_ = 0;
  SSprite digits_[2];
};
