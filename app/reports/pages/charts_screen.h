#pragma once

#include "app/shell/tpw_screen.h"
#include "data/database/progress_reports.h"
#include "framework/controls/on_screen/sob_list.h"
#include "framework/controls/skinned/diagonal_scroll_bar.h"
#include "framework/media/objects/sprites.h"
#include "framework/media/objects/text_sob.h"

// The table of a student's high scores. The screen's art is its ground; only the scroll bar and the
// keyboard move it.
class ChartList : public SSobCtrlList {
 public:
  ChartList();

  bool HitTest(const SPoint&) const override { return false; }
  // The arrows scroll by one row, since nothing is selected here.
  bool KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
};

// The best that the student has done in each mission, beside what the teacher wants. From here he
// goes to his graphs, or prints the table.
class SChartsScreen : public STPWScreen {
 public:
  explicit SChartsScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 protected:
  void Print() override;

 private:
  void SetUpButton(SSobRODibButton& button, uint16_t id, const char* art, char key);
  void SetUpHead();
  void SetUpScrollBar();

  const SProductFont rowFont_{13};
  const SProductFont headFont_{16};
  SSprite ground_, scrollBarMask_;
  SSobRODibButton graphs_, back_;
  STextSob name_, accuracy_, speed_;
  SDiagonalSobDibScrollBar scrollBar_;
  ChartList chart_;
  SReportRows rows_;
};
