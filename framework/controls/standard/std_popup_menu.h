// The popup menu in the standard look: a box with the chosen item, which opens into a list.
//
// The list opens so that the chosen item lies where the box showed it. Where the screen is too low
// for all items it has arrows at its ends; they scroll while the pointer rests on them.
#pragma once

#include <optional>

#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/controls/on_screen/sob_ctrl.h"
#include "framework/controls/standard/std_controls.h"

// Lines are the frame and the arrows. A flat popup has no bevels, and the item under the pointer is
// filled with the colour of its lines.
struct SPopupColors {
  SColor text = 0x000000;
  SColor line = 0x000000;
  SColor disabled = 0x444444;  // text and lines
  SColor face = 0xDEDEDE;
  bool flat = false;

  // Where the title lies on a ground of another colour than the box: else the title is inverted
  // while the popup has the focus.
  struct OnGround {
    SColor title;
    SColor focus;  // a ring around the box
  };
  std::optional<OnGround> ground;
};

// While it is open, the object's bounds hold the title and the list; the control keeps its own.
class SSobStdPopupMenu : public SSobStdCtrl<SSobPressCtrl<ICtrlPopupMenu>> {
 public:
  // The title stands beside the box, within the rectangle.
  void Create(const SString& title, const SRect& rect, uint16_t fontId, bool titleOnRight = false);
  void SetFitWidth(bool on) { fitWidth_ = on; }  // the list is as wide as its widest item

  // An item "-" is a line. The first item is chosen as it is added.
  void AddItem(const SString& text) override;

  // --- As a control. Up and Down choose at once while it is closed; the loss of the focus closes
  // it.
  bool HitTest(const SPoint& point) const override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  void Update(CtrlUpdate code) override;
  void Tick(uint32_t ms) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  virtual SPopupColors GetColors() const { return {}; }

  bool ShowList(const std::optional<SPoint>& press) override;
  void HideList() override;
  void MarkAt(const SPoint& point) override;
  void MoveMark(int step) override;

 private:
  int32_t GetItemHeight() const;
  int32_t MeasureText(const SString& text) const;
  int32_t GetTitleWidth() const;
  SRect GetBoxRect() const;
  SRect GetTitleRect() const;
  SRect GetOpenRect();
  void Mark(int32_t item, int scroll);
  void ScrollTo(int32_t first);
  bool HidesAbove() const { return first_ > 0; }
  bool HidesBelow() const { return first_ + rows_ < GetItemCount(); }

  void DrawTitle(SScreenPort& port, const SPopupColors& colors) const;
  void DrawBox(SScreenPort& port, const SPopupColors& colors) const;
  void DrawList(SScreenPort& port, const SPopupColors& colors) const;
  void DrawItem(SScreenPort& port, const SRect& row, int32_t item,
                const SPopupColors& colors) const;

  bool titleOnRight_ = false;
  bool fitWidth_ = false;

  // While open.
  SRect list_;
  int32_t first_ = 0;        // the item of the first row
  int32_t rows_ = 0;         // at the ends of a cut list an arrow stands in the place of an item
  int scroll_ = 0;           // the pointer rests on an arrow: -1 up, 1 down
  int32_t untilScroll_ = 0;  // milliseconds
};
