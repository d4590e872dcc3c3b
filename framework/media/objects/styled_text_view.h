// Shows a page of styled text (styled_text_parser.h) in a rectangle: a help page, the credits.
//
// It is the control without a screen object; SStyledTextSob puts it on a screen and holds the
// scroll position. The page is laid out when it is drawn for the first time and again after its
// source or bounds have changed.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "framework/controls/behaviour/control.h"
#include "framework/foundation/file_spec.h"
#include "framework/media/objects/styled_text_line.h"
#include "framework/media/objects/styled_text_parser.h"

class SStyledTextView : public IControl {
 public:
  static constexpr int32_t kScrollStep = 15;  // pixels for one unit of the scroll position

  SStyledTextView() = default;
  explicit SStyledTextView(const SString& text) { SetText(text); }
  ~SStyledTextView() override;

  // The page: a file, or the text itself.
  void SetSourceFile(const SFileSpec& file);
  void SetText(const SString& text) override;

  // Draws the part of the page that the bounds show.
  void Render(SDrawObj& port);

  // Moves view and page together.
  void MoveTo(const SPoint& topLeft);

  // Moves the page up under the view, in pixels.
  void ScrollBy(int32_t dy);

  // A crawling page moves up by itself: whoever holds the view calls ScrollBy step by step, and
  // ResetScroll when the page is through. With `startBelow` its first line comes in at the bottom.
  void SetScrollMode(bool crawl, bool startBelow);
  void ResetScroll();
  bool IsCrawling() const { return crawl_; }
  bool IsFinished() const { return finished_; }

  // Links a scroll bar, or none: it gets its range with every layout.
  void SetScrollBar(IControl* scrollBar);
  IControl* GetScrollBar() const { return scrollBar_; }

  CtrlKind GetKind() const override { return CtrlKind::kStyledText; }
  void SetBounds(const SRect& rect) override;
  int32_t GetScrollPos(int) const override { return 0; }
  int32_t GetScrollMin(int) const override { return 0; }
  int32_t GetScrollMax(int) const override { return scrollMax_; }
  int32_t GetScrollPage(int) const override { return scrollPage_; }

 protected:
  bool IsLaidOut() const { return laidOut_; }

 private:
  struct Style {
    SString face = "Arial for Orbwell";
    SColor color = 0;
    int size = 3;  // 1 to 7
    uint16_t bits = 0;
  };

  void ForgetPage();
  void ForgetLayout();
  void Layout(SDrawObj& port);
  void ParseSource();

  // The steps of a layout. Each takes nodes as they come.
  void StartTag(const SHTMLNode& tag);
  void EndTag(HtmlTag tag);
  void SetFont(const std::vector<SHTMLAttribute>& attributes);
  void AddWords(const std::vector<std::string>& words, SDrawObj& port);
  void AddRule(const std::vector<SHTMLAttribute>& attributes);
  void AddImage(const std::vector<SHTMLAttribute>& attributes);
  void LineBreak();
  void NewLine();
  SStyledTextLine& OpenLine();  // the current line, or a new one when that takes nothing more
  void StoreLine();

  Style& PushStyle();
  static void SetFace(Style& style, const SString& list);
  std::shared_ptr<SDib> LoadPicture(const SString& source) const;
  void MovePage(int32_t dx, int32_t dy);
  void UpdateScrollBar();

  // The source, and what was made of it.
  SString text_;
  SFileSpec file_;
  std::optional<std::vector<SHTMLNode>> page_;

  bool laidOut_ = false;
  SRect layout_;  // around everything that was laid out; scrolls with it
  std::vector<SStyledTextLine> lines_;
  std::vector<SStyledTextFloat> floats_;
  std::vector<uint16_t> fonts_;

  // Only while a layout is made.
  std::optional<SStyledTextLine> line_;
  int32_t y_ = 0;  // top of the next line
  // Where the further lines of a paragraph begin: of an item, which has a hyphen, below its text.
  // None before the first word.
  std::optional<int32_t> indent_;
  bool centered_ = false;
  std::vector<Style> styles_;  // the last one counts

  bool crawl_ = false;
  bool startBelow_ = true;
  bool finished_ = false;
  SWeakRef<IControl> scrollBar_;
  int32_t scrollMax_ = 0;
  int32_t scrollPage_ = 0;
};
