// The text operations of drawing objects: lines are broken and placed here, surfaces set single
// ones.
#include <algorithm>
#include <string>

#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/palette.h"
#include "host/desktop/font.h"

namespace {

constexpr std::string_view kEllipsis = "...";

// Takes the text up to the next line break, and the break, off the front of `text`.
std::string_view TakeLine(std::string_view& text) {
  const size_t end = std::min(text.find_first_of("\r\n"), text.size());
  const std::string_view line = text.substr(0, end);
  text.remove_prefix(end);
  if (text.starts_with("\r\n")) {
    text.remove_prefix(2);
  } else if (!text.empty()) {
    text.remove_prefix(1);
  }
  return line;
}

}  // namespace

void SDrawObj::SetFont(uint16_t fontId) {
  if (InState()) font_ = GetFontEntry(fontId) ? fontId : kSystemFont;
}

const SFontEntry& SDrawObj::Font() const {
  const SFontEntry* entry = GetFontEntry(font_);  // it may have been released meanwhile
  return entry ? *entry : *GetFontEntry(kSystemFont);
}

SFontMetrics SDrawObj::GetFontMetrics(uint16_t fontId) const {
  const SFontEntry* entry = GetFontEntry(fontId);
  return entry ? entry->metrics : GetFontEntry(kSystemFont)->metrics;
}

SFontMetrics SDrawObj::GetCurrentFontMetrics() const { return Font().metrics; }

int32_t SDrawObj::MeasureText(std::string_view text, const SFontEntry& font) const {
  return font.font ? font.font->TextWidth(text) : 0;
}

int32_t SDrawObj::GetTextWidth(std::string_view text) const {
  return InState() ? MeasureText(text, Font()) : 0;
}

void SDrawObj::DrawTextAt(std::string_view text, int32_t x, int32_t y) {
  if (!InState() || text.empty()) return;
  const SFontEntry& font = Font();
  if (opaqueText_) FillRect({x, y, x + MeasureText(text, font), y + font.metrics.height}, kWhite);
  PaintText(text, x, y, font, textColor_);
}

void SDrawObj::DrawTextInRect(std::string_view text, const SRect& rect, uint16_t format) {
  SRect unused = rect;
  DrawTextInRect(text, unused, format);
}

void SDrawObj::DrawTextInRect(std::string_view text, SRect& rect, uint16_t format) {
  DrawLines(text, nullptr, rect, format);
}

void SDrawObj::DrawLabelInRect(const SString& label, const SRect& rect, uint16_t format) {
  SRect unused = rect;
  DrawLabelInRect(label, unused, format);
}

void SDrawObj::DrawLabelInRect(const SString& label, SRect& rect, uint16_t format) {
  std::string text;
  size_t underlined = std::string::npos;
  for (const char* c = label.c_str(); *c; ++c) {
    const bool isMarker = *c == '&' && c[1] != ' ' && c[1] != 0;
    if (isMarker && *++c != '&' && underlined == std::string::npos) underlined = text.size();
    text += *c;
  }
  DrawLines(text, underlined == std::string::npos ? nullptr : &text[underlined], rect, format);
}

void SDrawObj::DrawEngravedLabel(const SString& label, const SRect& rect, uint16_t format) {
  const SColor color = textColor_;
  SetTextColor(kWhite);
  DrawLabelInRect(label, SRect(rect).Offset(1, 1), format);
  SetTextColor(system_color::kGrayText);
  DrawLabelInRect(label, rect, format);
  SetTextColor(color);
}

void SDrawObj::DrawLines(std::string_view text, const char* underlined, SRect& rect,
                         uint16_t format) {
  if (!InState()) return;
  const auto lines = BreakLines(text, rect.GetWidth(), format);
  const SFontMetrics& metrics = Font().metrics;
  if (!(format & kTextMeasure)) return PaintLines(lines, underlined, rect, format);

  int32_t width = 0;
  for (const std::string_view line : lines) width = std::max(width, GetTextWidth(line));
  rect.right = rect.left + width;
  rect.bottom =
      rect.top + (format & kTextSingleLine ? metrics.lineHeight
                                           : metrics.height * static_cast<int32_t>(lines.size()));
}

void SDrawObj::PaintLines(const std::vector<std::string_view>& lines, const char* underlined,
                          const SRect& rect, uint16_t format) {
  const int32_t height = Font().metrics.height;
  int32_t y = rect.top;
  if (format & kTextSingleLine) {
    if (format & kTextVCenter) y += (rect.GetHeight() - height) / 2;
    if (format & kTextBottom) y = rect.bottom - height;
  }
  const std::optional<SRect> region = region_;
  if (!(format & kTextNoClip)) region_ = region ? SRect(rect).Intersect(*region) : rect;
  for (const std::string_view line : lines) {
    int32_t x = rect.left;
    if (format & kTextCenter) x += (rect.GetWidth() - GetTextWidth(line)) / 2;
    if (format & kTextRight) x = rect.right - GetTextWidth(line);
    DrawTextAt(line, x, y);
    if (underlined >= line.data() && underlined < line.data() + line.size())
      Underline(line.substr(0, underlined - line.data()), {underlined, 1}, x, y);
    y += height;
  }
  region_ = region;
}

void SDrawObj::Underline(std::string_view before, std::string_view letter, int32_t x, int32_t y) {
  const SFontEntry& font = Font();
  if (!font.font) return;
  const int32_t left = x + GetTextWidth(before);
  const int32_t top = y + font.metrics.ascent + font.font->Metrics().underlineTop;
  FillRect({left, top, left + GetTextWidth(letter), top + font.font->Metrics().underlineHeight},
           textColor_);
}

// Where a line has to end that is to be no wider; npos when all of it fits. A word that is too long
// for any line stands out.
size_t SDrawObj::FindLineEnd(std::string_view text, int32_t width) const {
  size_t fits = text.npos;
  for (size_t start = 0;;) {
    const size_t end = text.find(' ', std::min(text.find_first_not_of(' ', start), text.size()));
    if (GetTextWidth(text.substr(0, end)) > width) return fits == text.npos ? end : fits;
    if (end == text.npos) return end;
    fits = start = end;
  }
}

std::vector<std::string_view> SDrawObj::BreakLines(std::string_view text, int32_t width,
                                                   uint16_t format) const {
  if (format & kTextSingleLine) return {text};
  std::vector<std::string_view> lines;
  while (!text.empty()) {
    std::string_view rest = TakeLine(text);
    const bool isBlank = rest.empty();
    while (format & kTextWordBreak) {
      const size_t end = FindLineEnd(rest, width);
      if (end == rest.npos) break;
      lines.push_back(rest.substr(0, end));
      rest.remove_prefix(std::min(rest.find_first_not_of(' ', end), rest.size()));
    }
    if (isBlank || !rest.empty()) lines.push_back(rest);
  }
  return lines;
}

bool SDrawObj::FitTextWithEllipsis(SString& text, int32_t maxWidth, SEllipsis where) const {
  const std::string_view all = text;
  if (!InState() || all.empty() || GetTextWidth(all) <= maxWidth) return false;
  const int32_t room = maxWidth - GetTextWidth(kEllipsis);
  size_t kept = all.size() - 1;
  SString fitted;
  if (where & kEllipsisEnd) {
    while (kept > 0 && GetTextWidth(all.substr(0, kept)) > room) --kept;
    fitted = SString(all.substr(0, kept)) + SString(kEllipsis);
  } else if (where & kEllipsisMiddle) {
    const auto ends = [&](size_t count) {
      return std::pair(all.substr(0, count - count / 2), all.substr(all.size() - count / 2));
    };
    while (kept > 0 && GetTextWidth(ends(kept).first) + GetTextWidth(ends(kept).second) >= room)
      --kept;
    fitted = SString(ends(kept).first) + SString(kEllipsis) + SString(ends(kept).second);
  } else {
    while (kept > 0 && GetTextWidth(all.substr(all.size() - kept)) > room) --kept;
    fitted = SString(kEllipsis) + SString(all.substr(all.size() - kept));
  }
  text = fitted;
  return true;
}
