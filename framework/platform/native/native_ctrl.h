// The plain look (plain_look.h) of controls that stand directly in a window, such as those of
// dialogs.
#pragma once

#include <cstdint>

#include "framework/controls/behaviour/control.h"
#include "framework/platform/drawing/draw_obj.h"

// After a change of the control: the parts of its window that have to be painted anew. `lastBounds`
// belongs to the control and remembers where it was.
void NativeCtrlRedraw(CtrlUpdate code, const IControl& control, SRect& lastBounds);

// A label; pale when it is disabled.
// `format` adds STextFormat bits.
void DrawCtrlText(SDrawObj& port, const SString& label, const SRect& rect, HAlign alignH,
                  VAlign alignV, bool enabled, uint16_t format);

// The rounded box of fields. The one that has the keys has a wide edge.
void DrawCtrlBox(SDrawObj& port, const SRect& rect, SColor color, bool focused);

// A small triangle in the middle of the rectangle.
enum class SArrow { kUp, kDown, kLeft, kRight };
void DrawCtrlArrow(SDrawObj& port, const SRect& rect, SArrow direction, SColor color);

// The check mark of menus, ten pixels wide, from the middle of its left edge.
void DrawCtrlCheck(SDrawObj& port, const SPoint& start, SColor color);

// Gives a kind of control this look's way to reach the screen. What it looks like is up to `Draw`.
template <class Kind>
class SNativeCtrl : public Kind {
 public:
  void Update(CtrlUpdate code) override {
    NativeCtrlRedraw(code, *this, lastBounds_);
    Kind::Update(code);
  }

 private:
  SRect lastBounds_;
};
