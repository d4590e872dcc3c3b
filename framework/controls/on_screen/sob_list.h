// The lists of screens, and a row whose text is cut to fit.
#pragma once

#include "framework/controls/behaviour/ctrl_list.h"
#include "framework/controls/on_screen/sob_ctrl.h"

class SSobCtrlList : public SSobCtrl<ICtrlList> {
 public:
  void SetBoundsAndFont(const SRect& rect, uint16_t fontId);
  // Sets a picture that is shown exactly while the list has the focus; null for none.
  void SetFocusPicture(SSob* picture);
  void SetShowsButtonCursor(bool on) { showsButtonCursor_ = on; }  // over its rows

  int RowAtPoint(const SPoint& point, bool clamp) const override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SWeakRef<SSob> focusPicture_;
  bool showsButtonCursor_ = false;
};

// Any number of rows can be marked; they have a check mark before their text. The keyboard moves a
// frame from row to row, and the space bar marks.
class SSobCtrlCheckList : public SSobCtrlList {
 public:
  SSobCtrlCheckList();
  void DrawRow(ICtrlListItem& item, const SRect& row, SDrawObj& port, bool selected,
               bool focusFrame) override;
  bool KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void Idle() override;

  void GoToRow(int row);  // as the arrow keys do: into view, without marking it

 private:
  void GoToTyped();

  SString typed_;  // letters that were typed in a row
};

// A row that shows as much of its text as its width allows. Derive it and draw `shown_`.
class SSobCtrlCustomEllipsesListItem : public ICtrlListItem {
 public:
  SString GetText() const override { return text_; }
  int32_t GetHeight(SDrawObj& port) const override;
  void FitText(SDrawObj& port, const SRect& row);

 protected:
  virtual int32_t GetTextIndent() const { return 0; }

  SString text_;
  SString shown_;
};
