// Help, as the screen of a modal dialog: one numbered help file in pages, with Previous, Next and
// Done. The dialog answers 1 when it is closed with Done.
//
// A help file lies in the folder "DAT"; '~' ends a page.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/on_screen/styled_text_sob.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "framework/media/objects/rect_sobs.h"

// Whether help has picture buttons, which its pool supplies, or standard ones.
inline bool gHelpSkinnedButtons = true;

// "Page 1 of 3" at the lower edge, and above it a picture and plain text where there is any.
class SHelpPageSob : public SSob {
 public:
  void SetBounds(const SRect& rect) { Change(bounds_, rect); }
  void SetPage(const SString& text, int index, int lastIndex);
  void SetPicture(SOrbDib* picture);  // null keeps the one that is there
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SString text_;
  SOrbDib* picture_ = nullptr;
  int index_ = 0;
  int lastIndex_ = 0;
};

// What both kinds of help have in common.
class SHelpScreen : public OrbMessageBoxBaseScreen {
 public:
  // The number of the help file; above 99 it is 0.
  SHelpScreen(SScreenContainer* dialog, int number, const char* extension);

  void Started() override;
  void NextPage();
  void PrevPage();
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override;  // shows nothing

 protected:
  SRect GetContentRect() const;
  const SString& GetTopic() const { return topic_; }
  SString GetFilePath() const;
  int GetLastPage() const { return static_cast<int>(pages_.size()) - 1; }

  virtual bool IsPaged() const { return true; }
  virtual void CreateContents() {}
  virtual void ShowText(const SString& text, int page) = 0;

  SHelpPageSob counter_;

 private:
  enum Button { kNext = 0, kPrevious = 1, kDone = 2 };  // control ids

  bool LoadPages();
  void CreateButtons();
  std::unique_ptr<SSobCtrlButton> MakeButton(Button button);
  void ShowPage(int index);

  const SString topic_;
  const char* const extension_;
  SRectSob ground_;
  std::unique_ptr<SSobCtrlButton> buttons_[3];  // by Button
  std::vector<SString> pages_;
  int page_ = 0;
};

// Pages of styled text, out of HELP<number>.HLP.
class SHelpHTMLDlgScreen : public SHelpScreen {
 public:
  explicit SHelpHTMLDlgScreen(SScreenContainer* dialog) : SHelpScreen(dialog, number_, ".HLP") {}

  static void SetPageNumber(int number) { number_ = number; }  // for the next help screen
  // The whole file as one page with a scroll bar. To be set before the screen starts.
  void SetScrolling(bool on) { scrolling_ = on; }

 protected:
  bool IsPaged() const override { return !scrolling_; }
  void CreateContents() override;
  void ShowText(const SString& text, int page) override;

 private:
  inline static int number_ = 2;
  bool scrolling_ = false;
  SStyledTextSob text_;
  SSobStdScrollBar scrollBar_;
};

// Pages of plain text with pictures, out of HELP<number>.TXT.
class SHelpDlgScreen : public SHelpScreen {
 public:
  explicit SHelpDlgScreen(SScreenContainer* dialog) : SHelpScreen(dialog, number_, ".TXT") {}

  static void SetTopicNumber(int number) { number_ = number; }

 protected:
  void ShowText(const SString& text, int page) override;

 private:
  inline static int number_ = 2;
};
