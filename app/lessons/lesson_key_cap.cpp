#include "app/lessons/lesson_key_cap.h"

#include "data/objects/keyboard_keys.h"
#include "framework/media/objects/sob_container.h"
#include "framework/media/pools/dat_file_manager.h"

void SLessonKeyCap::Create(SSobContainer* container, int key, SOrbMsgReceiver* receiver,
                           bool hasLabel) {
  const SString art = KeyArtName(key);
  blank_.SetAnimation(SDatFileManager::GetPoolAnimation("BLANK_KEY_" + art, true));
  blank_.SetContainer(container);
  if (!hasLabel) return;
  label_.SetAnimation(SDatFileManager::GetPoolAnimation("LABEL_FOR_KEY_" + art, true));
  label_.SetCueReceiver(receiver);
  label_.SetContainer(container);
}

void SLessonKeyCap::Flash(int32_t code) {
  label_.SetLabelValue("HIGHLIGHT_UP", code);
  Show("UP", "FLASH");
}

void SLessonKeyCap::PressDown() { Show("DOWN", "HIGHLIGHT_DOWN"); }
void SLessonKeyCap::GoUp() { Show("UP", "HIGHLIGHT_UP"); }
void SLessonKeyCap::MakePlain() { Show("UP", "PLAIN_LABEL"); }

void SLessonKeyCap::Show(const char* cap, const char* label) {
  blank_.StartAtLabel(cap);
  if (label_.GetAnimation()) label_.StartAtLabel(label);
}
