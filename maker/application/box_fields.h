// Fields and lists as they stand in the program's boxes: pale, with a ring around the one that has
// the keyboard.
#pragma once

#include "framework/controls/standard/std_controls.h"
#include "framework/controls/standard/std_list.h"
#include "framework/controls/standard/std_scroll_bar.h"

namespace box_look {
inline constexpr SColor kPaper = 0xFFEAE0;
inline constexpr SColor kRing = 0xF844F8;                    // around what has the keyboard
inline constexpr SColor kRuling = MakeColor(194, 211, 255);  // lines and bands on paper
inline constexpr SColor kAccent = MakeColor(83, 58, 166);    // solid things: buttons, marks, arrows
}  // namespace box_look

// The ground of both; `focused` adds the ring.
void DrawBoxField(const SRect& rect, SDrawObj& port, bool focused);

class SBoxEditText : public SSobStdEditText {
 public:
  SBoxEditText() { SetAlignment(HAlign::kLeft, VAlign::kMiddle); }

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

// Upright only: a pale capsule with round parts, as the art has them on the children's pages.
class SBoxScrollBar : public SSobStdScrollBar {
 public:
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  void DrawEnd(SScreenPort& port, int32_t top, int part) const;
  SColor GetColor(int part) const;
};

// An arrow key goes to the first row that a list shows when nothing is selected there, or to
// `first`. True when it did.
bool SelectFirstByArrow(ICtrlList& list, uint8_t code, int first = -1);
