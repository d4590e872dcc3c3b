// The lists in the standard look: white, with a frame that shows the focus.
#pragma once

#include "framework/controls/on_screen/sob_list.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/palette.h"

template <class Base>
class SSobStdListLook : public Base {
 public:
  void DrawBackground(const SRect& rect, SDrawObj& port) override { port.FillRect(rect, kWhite); }

  void DrawFrame(const SRect& rect, SDrawObj& port) override {
    const bool usable = this->IsEnabled() && !this->IsWindowInactive();
    port.SetPen(this->IsFocused() ? 2 : 1, this->IsFocused() || usable ? kBlack : kUnusable);
    port.FrameRect(rect);
  }

 private:
  static constexpr SColor kUnusable = 0x444444;
};

class SSobStdList : public SSobStdListLook<SSobCtrlList> {};
class SSobStdCheckList : public SSobStdListLook<SSobCtrlCheckList> {};
