// What a laid-out page consists of: lines of words, pictures and rules, and pictures that float
// beside them.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/draw_obj.h"

struct SStyledTextWord {
  std::string text;  // with the blank that follows it
  uint16_t font = 0;
  SColor color = 0;
  int32_t width = 0;  // known when it is placed
};

struct SStyledTextImage {
  std::shared_ptr<SDib> picture;  // never null, but perhaps empty
  SSize size;                     // as asked for; an inline picture is stretched to it
};

struct SStyledTextRule {
  int32_t thickness = 2;
  int32_t percent = 100;  // of the line's width
  HAlign align = HAlign::kCenter;
  bool noShade = false;
  int32_t width = 0;  // in pixels, known when it is placed
};

// One line while it is filled from left to right, and afterwards.
class SStyledTextLine {
 public:
  // `rect` gives left, right and top; the height comes with what is placed.
  SStyledTextLine(const SRect& rect, HAlign align);

  const SRect& GetRect() const { return rect_; }
  int32_t GetHeight() const { return rect_.GetHeight(); }
  bool IsClosed() const { return closed_; }  // takes nothing more
  bool IsEmpty() const { return items_.empty(); }
  void Close() { closed_ = true; }

  // Places the word if it fits, else closes the line. A word that is wider than a whole line stands
  // on one of its own and is cut off.
  bool AddWord(SStyledTextWord& word, SDrawObj& port);
  bool HasRoomFor(int32_t width) const { return width <= slack_; }
  void AddImage(SStyledTextImage image);
  void AddRule(SStyledTextRule rule);  // fills the line

  void Offset(int32_t dx, int32_t dy) { rect_.Offset(dx, dy); }

  // Within a drawing state. The port is clipped to `clip` already; pictures need it all the same.
  void Draw(SDrawObj& port, const SRect& clip) const;

 private:
  using Item = std::variant<SStyledTextWord, SStyledTextImage, SStyledTextRule>;

  void FitHeight();
  int32_t Baseline() const { return rect_.bottom - metrics_.externalLeading - metrics_.descent; }
  void DrawImage(SDrawObj& port, const SStyledTextImage& image, int32_t x, const SRect& clip) const;
  void DrawRule(SDrawObj& port, const SStyledTextRule& rule, int32_t x) const;

  SRect rect_;
  HAlign align_;
  int32_t slack_;  // width that is still free
  bool closed_ = false;
  SFontMetrics metrics_;  // of its tallest font
  int32_t tallestImage_ = 0;
  std::vector<Item> items_;
};

// A picture at the left or right edge of the page; the lines beside it are shorter.
struct SStyledTextFloat {
  SStyledTextImage image;
  SRect rect;
  bool atRight = false;

  void Draw(SDrawObj& port, const SRect& clip) const;
};
