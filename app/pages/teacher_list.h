#pragma once

#include "framework/controls/on_screen/sob_list.h"
#include "framework/controls/skinned/dib_scroll_bar.h"
#include "framework/media/objects/sprites.h"

struct SLoginNameObj;

// The teachers on the log-on page of the editions that several computers share. Whoever is chosen
// becomes the current teacher of the store.
class STeacherList {
 public:
  static constexpr uint16_t kId = 10;  // of its notifications

  ~STeacherList();

  // Puts it on the page, with the present teacher chosen.
  void Create(SSobContainer* container, SMsgReceiver* receiver);
  void TakeChosen();  // into the store; without one there is no current teacher

 private:
  // The arrows also find the first teacher while none is chosen.
  class List : public SSobCtrlList {
   public:
    int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  };

  void Add(const SLoginNameObj& teacher);

  SSprite ground_;
  SSprite highlight_;
  SSobDibScrollBar scrollBar_;
  List list_;
};
