#pragma once

#include <array>
#include <map>
#include <memory>

#include "app/journal/journal_files.h"
#include "app/journal/text/sob_rich_text.h"
#include "app/shell/tpw_screen.h"
#include "framework/controls/skinned/diagonal_scroll_bar.h"
#include "framework/controls/skinned/dib_buttons.h"
#include "framework/media/objects/rect_sobs.h"
#include "framework/media/objects/sprites.h"

// The Notebook: a small word processor for what students want to write.
//
// A short animation opens it; the page, its buttons and its menus come when that ends, or at the
// first key or click, which counts already. Where something lies is told by the art of the pool:
// what has no art is left out.
class SJournalScreen : public STPWScreen {
 public:
  explicit SJournalScreen(SScreenContainer* host);
  ~SJournalScreen() override;

  void Started() override;
  void Opened() override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void MouseDown(const SPoint& point) override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;
  bool CanLeave(bool quitting) override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;
  void Closing() override;
  bool CanDoCommand(uint16_t command, SMenuItem& item) override;
  bool DoCommand(uint16_t command) override;

  SSobCtrlRichText* GetEditor() const { return editor_.get(); }  // null until the animation ends

 private:
  static constexpr int kStills = 10;

  void RecordActivity();
  void SkipIntro();
  void BuildLayout();
  void BuildPictures();
  void BuildButtons();
  void BuildScrollBar(const SRect& text);
  void BuildMenus();
  void Print() override;

  std::array<SASprite, 2> intro_;
  std::array<SSprite, kStills> stills_;
  SSprite scrollMask_;
  SRectSob paper_;
  std::map<uint16_t, SSobDibButton> buttons_;  // by command
  SDiagonalSobDibScrollBar scrollBar_;
  std::unique_ptr<SSobCtrlRichText> editor_;
  std::unique_ptr<SJournalFiles> files_;
  std::map<uint16_t, SString> menuTexts_;  // as they were, by command
};
