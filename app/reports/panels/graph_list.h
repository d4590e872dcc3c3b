// A bar chart that lies on its side: a list whose rows have a label and a bar.
//
//   chart_.SetStyle({...});
//   chart_.AddItem(std::make_unique<SSobGraphItem>("Amy Adams", 12));
//
// The numbers below it, and a caption beside it, are objects of their own.
#pragma once

#include "framework/controls/standard/std_list.h"
#include "framework/platform/drawing/palette.h"

struct SGraphListStyle {
  struct Colors {
    SColor label = kBlack;
    SColor bar = kBlack;  // and its outline
    SColor valueText = kBlack;
  };
  Colors normal;
  Colors selected;
  SColor grid = 0xCCCCCC;
  uint16_t labelFont = 0;
  uint16_t valueFont = 0;
  int32_t labelWidth = 0;  // of the column at the left, in pixels

  int32_t maximum = 1;   // the value whose bar is as long as there is room
  int32_t step = 1;      // from one grid line, and one number, to the next
  int32_t limit = -1;    // lines and numbers stand only at values below it; -1: at all
  bool allLines = true;  // false: only at 0 and at the maximum
  SString suffix;        // behind each number

  bool HasMark(int32_t value) const { return limit == -1 || value < limit; }
  bool HasLine(int32_t value) const {
    return HasMark(value) && (allLines || value == 0 || value == maximum);
  }
};

// Rows are 20 pixels high. The labels lie on whatever is below the list, the bars on white.
class SSobGraphList : public SSobStdList {
 public:
  // Maximum and step are taken as at least 1.
  void SetStyle(const SGraphListStyle& style);
  const SGraphListStyle& GetStyle() const { return style_; }

  // The length of a bar.
  int32_t GetBarLength(int32_t value) const;

  void DrawBackground(const SRect& rect, SDrawObj& port) override;
  void DrawFrame(const SRect& rect, SDrawObj& port) override;

 private:
  SGraphListStyle style_;
};

// A row. It only works in an SSobGraphList.
class SSobGraphItem : public ICtrlListItem {
 public:
  // The text, if there is one, stands behind the bar.
  SSobGraphItem(const SString& label, int32_t value, const SString& valueText = SString())
      : label_(label), value_(value), valueText_(valueText) {}

  SString GetText() const override { return label_; }
  int32_t GetValue() const { return value_; }
  const SString& GetValueText() const { return valueText_; }

  void Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
            bool focusFrame) override;
  // Draws the row in the colours of the paper. The bar starts kBarIndent behind the label's column.
  void DrawIn(const SGraphListStyle::Colors& colors, const SRect& row, SDrawObj& port,
              const SSobGraphList& list) const;
  static constexpr int32_t kBarIndent = 5;

 private:
  const SString label_;
  const int32_t value_;
  const SString valueText_;
};

// The numbers of the scale. The object reaches as far down as they do; it may cover the list, and
// must begin at the same left edge.
class SSobGraphTags : public SSob {
 public:
  explicit SSobGraphTags(const SSobGraphList& list) : list_(list) {}
  void Create(const SRect& bounds, uint16_t fontId, SColor color);
  uint16_t GetFont() const { return fontId_; }

  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  const SSobGraphList& list_;
  uint16_t fontId_ = 0;
  SColor color_ = kBlack;
};

// A caption that runs upwards in the middle of its bounds.
class SVerticalTextSob : public SSob {
 public:
  void Create(const SString& text, const SRect& bounds, uint16_t fontId, SColor color);
  void SetText(const SString& text) { Change(text_, text); }

  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SString text_;
  uint16_t fontId_ = 0;
  SColor color_ = kBlack;
};
