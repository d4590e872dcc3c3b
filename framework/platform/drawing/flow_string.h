#pragma once

#include <cstdint>
#include <string_view>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"

class SDrawObj;

// A long text that flows through one rectangle after the other, such as the pages of a printout.
//
//   SFlowString flow(text);
//   while (flow.DrawNext(NextPageRect(), HAlign::kLeft, port)) StartNextPage();
class SFlowString {
 public:
  explicit SFlowString(const SString& text = SString()) : text_(text) {}
  virtual ~SFlowString() = default;

  void SetText(const SString& text);  // and begins at its start
  const SString& GetText() const { return text_; }
  bool IsDone() const { return position_ >= text_.GetLength(); }
  void Restart() { position_ = 0; }

  // Draws as many lines as fit, and answers whether there is more. `rest` becomes what stays free
  // below the last line; `spacing` is in lines.
  bool DrawNext(const SRect& rect, HAlign alignment, SDrawObj& port, SRect* rest = nullptr,
                int spacing = 1);

  // Goes on as `DrawNext` does, but draws nothing.
  bool SkipNext(const SRect& rect, SDrawObj& port);

 protected:
  // One line with its corner at (x, y). `offset` is where it starts in the text.
  virtual void DrawLine(SDrawObj& port, std::string_view line, int offset, int32_t lineHeight,
                        int32_t x, int32_t y);

 private:
  struct Line {
    int length = 0;     // with what separates it from the next
    int32_t width = 0;  // without the blanks at its end
  };
  bool Flow(const SRect& rect, HAlign alignment, SDrawObj& port, SRect* rest, int spacing,
            bool draw);
  Line TakeLine(int32_t width, const SDrawObj& port) const;

  SString text_;
  int position_ = 0;  // where the next line starts
};
