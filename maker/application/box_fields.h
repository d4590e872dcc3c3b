// Fields and lists as they stand in the program's boxes: pale, with a ring around the one that has
// the keyboard.
#pragma once

#include "framework/controls/std_controls.h"
#include "framework/controls/std_list.h"

namespace box_look {
inline constexpr SColor kPaper = 0xFFEAE0;
inline constexpr SColor kRing = 0xF844F8;  // around what has the keyboard
}  // namespace box_look

// The ground of both; `focused` adds the ring.
void DrawBoxField(const SRect& rect, SDrawObj& port, bool focused);

class SBoxEditText : public SSobStdEditText {
 public:
  SBoxEditText() { SetAlignment(0, 2); }

  void Update(CtrlUpdate code) override;

 protected:
  void DrawFrame(SRect& rect, SScreenPort* port) const override;
  void DrawBackground(const SRect&, SScreenPort&) const override {}  // the frame is filled
};

class SBoxList : public SSobStdList {
 public:
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  void DrawFrame(const SRect& rect, SDrawObj& port) override;
  void DrawBackground(const SRect&, SDrawObj&) override {}
};

// An arrow key goes to the first row of a list in which nothing is selected. True when it did.
bool SelectFirstByArrow(ICtrlList& list, uint8_t code);
