#include "framework/platform/drawing/fit_among.h"

#include <algorithm>

#include "framework/platform/drawing/draw_obj.h"

namespace {

// How many characters the text has in common with the beginning of the one most like it.
int32_t CountShared(const SString& text, int32_t count,
                    const std::function<SString(int32_t)>& getText) {
  int32_t most = 0;
  for (int32_t i = 0; i < count; ++i) {
    const SString other = getText(i);
    if (other == text) continue;
    const auto end = std::ranges::mismatch(text.view(), other.view()).in1;
    most = std::max(most, static_cast<int32_t>(end - text.view().begin()));
  }
  return most;
}

}  // namespace

void FitTextAmong(const SDrawObj& port, SString& text, int32_t maxWidth, int32_t count,
                  const std::function<SString(int32_t)>& getText) {
  SString begin = text;
  if (!port.FitTextWithEllipsis(begin, maxWidth, kEllipsisEnd)) return;
  const int32_t shared = CountShared(text, count, getText);
  if (!begin.StartsWith(text.Left(shared + 1))) {
    // From the word on in which they differ.
    const SString word = text.Mid(text.Left(shared).ReverseFind(' ') + 1);
    begin = text.Left(text.GetLength() - word.GetLength());
    const int32_t room = begin.IsEmpty() ? maxWidth : maxWidth * 2 / 3;
    SString end = word;
    port.FitTextWithEllipsis(end, room, kEllipsisEnd);
    if (!end.StartsWith(word.Left(shared + 1 - begin.GetLength()))) {
      end = word;
      port.FitTextWithEllipsis(end, room, kEllipsisMiddle);
    }
    port.FitTextWithEllipsis(begin, maxWidth - port.GetTextWidth(end.view()), kEllipsisEnd);
    begin += end;
  }
  text = begin;
}
