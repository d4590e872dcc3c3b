#include "app/journal/text/rich_text_layout.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "framework/platform/drawing/draw_obj.h"
#include "host/base/text.h"

using host::IsBlank;

namespace {

constexpr int32_t kTabWidth = 36;
constexpr int32_t kNarrowest = 24;      // beside a picture
constexpr int32_t kLargestStep = 40;    // of scrolling
constexpr int32_t kLookAhead = 100;     // about a line
constexpr int32_t kMostIntoMargin = 9;  // of a line on paper: an eighth of an inch

// The width of a character that begins at `x`: a tab reaches to the next stop.
int32_t WidthOf(char c, const SRichTextFonts::Font& font, int32_t x) {
  return c == '\t' ? kTabWidth - x % kTabWidth : font.widths[static_cast<uint8_t>(c)];
}

int32_t Scaled(int32_t value, double scale) {
  return static_cast<int32_t>(std::lround(value * scale));
}

}  // namespace

SRichTextLayout::SRichTextLayout(const SRichText& text, const SSize& page,
                                 std::vector<SRect> obstacles)
    : text_(text), page_(page), strips_{{INT32_MIN, {{0, page.cx}}}} {
  Set(std::move(obstacles));
}

// --- Breaking lines

SRichTextLayout::Line SRichTextLayout::TakeLine(int32_t first, const Gap& gap) const {
  const std::string& chars = text_.GetChars();
  Line line{.first = first, .left = gap.left, .room = gap.room};
  int32_t end = first, breakAt = first, x = 0, styleEnd = first;
  const SRichTextFonts::Font* font = nullptr;
  for (;; ++end) {
    if (end == text_.GetLength() || chars[end] == '\n') {
      line.endsParagraph = true;
      break;
    }
    if (end == styleEnd) {
      font = &fonts_.Get(text_.GetStyle(end));
      styleEnd = text_.GetStyleEnd(end, std::min(end + kLookAhead, text_.GetLength()));
    }
    const char c = chars[end];
    x += WidthOf(c, *font, x);
    // Blanks at the end of a line need no room.
    if (x > gap.room && c != ' ') {
      if (breakAt > first) end = breakAt;
      if (end == first) ++end;
      break;
    }
    if (IsBlank(c) || c == '-') breakAt = end + 1;
  }
  line.length = end - first;
  FitHeight(line);
  return line;
}

void SRichTextLayout::FitHeight(Line& line) const {
  int32_t below = 0, at = line.first;
  do {
    const SFontMetrics& font = fonts_.Get(text_.GetStyle(at)).metrics;
    line.ascent = std::max(line.ascent, font.ascent);
    below = std::max(below, font.lineHeight - font.ascent);
    at = text_.GetStyleEnd(at, line.GetEnd());
  } while (at < line.GetEnd());
  line.height = line.ascent + below;
}

// --- Placing lines

// A line that doesn't fit on the rest of the page goes to the next one.
int32_t SRichTextLayout::FitPage(int32_t top, int32_t height) const {
  const int32_t used = top % page_.cy;
  return used > 0 && used + height > page_.cy ? top - used + page_.cy : top;
}

// Goes down the page, and counts the obstacles on each of its columns.
void SRichTextLayout::FindStrips() {
  struct Edge {
    int32_t y, left, right, change;
  };
  std::vector<Edge> edges;
  for (const SRect& obstacle : obstacles_) {
    const int32_t left = std::max(obstacle.left, 0), right = std::min(obstacle.right, page_.cx);
    edges.push_back({obstacle.top, left, right, 1});
    edges.push_back({obstacle.bottom, left, right, -1});
  }
  std::ranges::sort(edges, {}, &Edge::y);

  std::vector<int32_t> counts(page_.cx);
  strips_.resize(1);
  for (size_t i = 0; i < edges.size(); ++i) {
    const Edge& edge = edges[i];
    for (int32_t x = edge.left; x < edge.right; ++x) counts[x] += edge.change;
    if (i + 1 < edges.size() && edges[i + 1].y == edge.y) continue;
    std::vector<Gap> gaps;
    for (int32_t x = 0, left = 0; x <= page_.cx; ++x) {
      if (x < page_.cx && counts[x] == 0) continue;
      if (x - left >= kNarrowest) gaps.push_back({left, x - left});
      left = x + 1;
    }
    if (gaps != strips_.back().gaps) strips_.push_back({edge.y, std::move(gaps)});
  }
}

std::vector<SRichTextLayout::Strip>::const_iterator SRichTextLayout::StripAt(int32_t y) const {
  return std::ranges::upper_bound(strips_, y, {}, &Strip::top) - 1;
}

// What is free in each strip that the band touches.
std::vector<SRichTextLayout::Gap> SRichTextLayout::GapsAt(const Band& band) const {
  auto strip = StripAt(band.top);
  std::vector<Gap> gaps = strip->gaps;
  for (++strip; strip != strips_.end() && strip->top < band.bottom; ++strip) {
    std::vector<Gap> common;
    for (const Gap& a : gaps) {
      for (const Gap& b : strip->gaps) {
        const int32_t left = std::max(a.left, b.left);
        const int32_t room = std::min(a.left + a.room, b.left + b.room) - left;
        if (room >= kNarrowest) common.push_back({left, room});
      }
    }
    gaps = std::move(common);
  }
  return gaps;
}

// Fills row after row from the left to the right. All lines of a row are as high as the highest.
void SRichTextLayout::Set(std::vector<SRect> obstacles) {
  if (obstacles != obstacles_) {
    obstacles_ = std::move(obstacles);
    FindStrips();
  }
  lines_.clear();
  int32_t top = 0, next = 0, height = 0;
  while (next <= text_.GetLength()) {
    if (height == 0) height = fonts_.Get(text_.GetStyle(next)).metrics.lineHeight;
    top = FitPage(top, height);
    const std::vector<Gap> gaps = GapsAt({top, top + height});
    if (gaps.empty()) {
      const auto strip = StripAt(top);
      top = strip->gaps.empty() ? strip[1].top : top + 1;
      continue;
    }
    std::vector<Line> row;
    for (const Gap& gap : gaps) {
      row.push_back(TakeLine(row.empty() ? next : row.back().GetNext(), gap));
      if (row.back().endsParagraph) break;
    }
    const int32_t highest = std::ranges::max(row, {}, &Line::height).height;
    if (highest > height) {  // it may touch an obstacle then
      height = highest;
      continue;
    }
    const int32_t ascent = std::ranges::max(row, {}, &Line::ascent).ascent;
    for (Line& line : row) {
      line.top = top;
      line.ascent = ascent;
      line.height = height;
    }
    lines_.insert(lines_.end(), row.begin(), row.end());
    top += height;
    height = 0;
    next = lines_.back().GetNext();
  }
  height_ = top;
  for (const SRect& obstacle : obstacles_) height_ = std::max(height_, obstacle.bottom);
  FindStops();
}

void SRichTextLayout::FindStops() {
  stops_.assign(1, 0);
  const auto goOnTo = [&](int32_t top) {
    while (top - stops_.back() > kLargestStep) stops_.push_back(stops_.back() + kLargestStep);
    if (top > stops_.back()) stops_.push_back(top);
  };
  for (const Line& line : lines_) goOnTo(line.top);
  if (height_ > lines_.back().GetBottom()) goOnTo(height_);
}

int32_t SRichTextLayout::GetPageCount() const {
  return std::max((height_ + page_.cy - 1) / page_.cy, 1);
}

// --- Between characters and places

int32_t SRichTextLayout::LineOf(int32_t position, bool atEnd) const {
  const auto next = std::ranges::upper_bound(lines_, position, {}, &Line::first);
  const auto line = static_cast<int32_t>(next - lines_.begin()) - 1;
  const bool isBorder = line > 0 && lines_[line].first == position;
  return atEnd && isBorder && !lines_[line - 1].endsParagraph ? line - 1 : line;
}

int32_t SRichTextLayout::LineAt(const SPoint& point) const {
  const auto next = std::ranges::upper_bound(lines_, point.y, {}, &Line::top);
  auto line = std::max(static_cast<int32_t>(next - lines_.begin()) - 1, 0);
  while (line > 0 && lines_[line - 1].top == lines_[line].top && point.x < lines_[line].left)
    --line;
  return line;
}

int32_t SRichTextLayout::XOf(int32_t line, int32_t position) const {
  const std::vector<Piece> pieces = PlacePieces(lines_[line], 1, nullptr);
  for (const Piece& piece : pieces) {
    if (position >= piece.range.end) continue;
    const int32_t within = position - piece.range.start;
    if (piece.kind != Piece::kWords)
      return piece.x + piece.width * within / piece.range.GetLength();
    const SRichTextFonts::Font& font = fonts_.Get(text_.GetStyle(piece.range.start));
    int32_t x = piece.x;
    for (int32_t i = 0; i < within; ++i)
      x += font.widths[static_cast<uint8_t>(text_.GetChars()[piece.range.start + i])];
    return x;
  }
  return pieces.back().x + pieces.back().width;
}

int32_t SRichTextLayout::PositionAt(int32_t line, int32_t x) const {
  const Line& l = lines_[line];
  // The places of the characters only grow.
  int32_t low = l.first, high = l.GetEnd();
  while (low < high) {
    const int32_t middle = (low + high) / 2;
    if ((XOf(line, middle) + XOf(line, middle + 1)) / 2 <= x) {
      low = middle + 1;
    } else {
      high = middle;
    }
  }
  return low;
}

// The widths are those of the screen's fonts, or of the paper's. An empty line has one empty piece.
std::vector<SRichTextLayout::Piece> SRichTextLayout::PlacePieces(const Line& line, double scale,
                                                                 SDrawObj* paper) const {
  const std::string& chars = text_.GetChars();
  const bool stretched =
      !line.endsParagraph && text_.GetJustification(line.first) == SJustification::kFull;
  int32_t wordsEnd = line.GetEnd();
  while (wordsEnd > line.first && IsBlank(chars[wordsEnd - 1])) --wordsEnd;

  // Words stay together with the blanks between them, as long as those needn't be stretched: so
  // they stand on paper where the font wants them.
  const auto kindOf = [&](int32_t at) {
    if (chars[at] == '\t') return Piece::kTab;
    if (at >= wordsEnd) return Piece::kEnd;
    return stretched && chars[at] == ' ' ? Piece::kBlanks : Piece::kWords;
  };
  std::vector<Piece> pieces;
  int32_t x = 0, onScreen = 0;
  for (int32_t at = line.first; at < line.GetEnd();) {
    const int32_t styleEnd = text_.GetStyleEnd(at, line.GetEnd());
    const SRichTextFonts::Font& screenFont = fonts_.Get(text_.GetStyle(at));
    const SRichTextFonts::Font& font = fonts_.Get(text_.GetStyle(at), scale);
    Piece piece{kindOf(at), {at, at}, x};
    const int32_t startOnScreen = onScreen;
    for (; at < styleEnd && kindOf(at) == piece.kind; ++at) {
      onScreen += WidthOf(chars[at], screenFont, onScreen);
      piece.width += font.widths[static_cast<uint8_t>(chars[at])];
    }
    piece.range.end = at;
    if (piece.kind == Piece::kTab) {
      piece.width = std::max(Scaled(onScreen, scale) - x, 1);  // to the same place as on the screen
    } else if (paper) {
      paper->SetFont(font.id);
      piece.width = paper->GetTextWidth(TextOf(piece));
    }
    if (paper && piece.kind == Piece::kWords &&
        x + piece.width > Scaled(onScreen, scale) + kMostIntoMargin) {
      x = PlaceLetters(piece, startOnScreen, scale, pieces);
      continue;
    }
    x += piece.width;
    pieces.push_back(piece);
  }
  if (pieces.empty()) pieces.push_back({Piece::kEnd, {line.first, line.first}});
  Justify(pieces, line, scale);
  return pieces;
}

// Puts each letter where it stands on the screen. In a row of dots each one can be a little wider
// on paper, which would take the row out of the margin. Answers where the next piece begins.
int32_t SRichTextLayout::PlaceLetters(const Piece& words, int32_t onScreen, double scale,
                                      std::vector<Piece>& pieces) const {
  const SRichTextFonts::Font& font = fonts_.Get(text_.GetStyle(words.range.start));
  int32_t x = words.x;
  for (int32_t at = words.range.start; at < words.range.end; ++at) {
    onScreen += font.widths[static_cast<uint8_t>(text_.GetChars()[at])];
    const int32_t width = std::max(Scaled(onScreen, scale) - x, 1);
    pieces.push_back({Piece::kWords, {at, at + 1}, x, width});
    x += width;
  }
  return x;
}

std::string_view SRichTextLayout::TextOf(const Piece& piece) const {
  return std::string_view(text_.GetChars()).substr(piece.range.start, piece.range.GetLength());
}

// Moves the pieces to their places, and shares what is left of a stretched line among its blanks.
void SRichTextLayout::Justify(std::vector<Piece>& pieces, const Line& line, double scale) const {
  int32_t used = 0, blanks = 0;
  for (const Piece& piece : pieces) {
    if (piece.kind != Piece::kEnd) used = piece.x + piece.width;
    if (piece.kind == Piece::kBlanks) blanks += piece.range.GetLength();
  }
  const int32_t free = Scaled(line.room, scale) - used;
  const SJustification justification = text_.GetJustification(line.first);
  int32_t x = Scaled(line.left, scale);
  if (justification == SJustification::kRight) x += free;
  if (justification == SJustification::kCenter) x += free / 2;

  int32_t passed = 0;
  for (Piece& piece : pieces) {
    piece.x = x;
    if (piece.kind == Piece::kBlanks) {
      const int32_t before = free * passed / blanks;
      passed += piece.range.GetLength();
      piece.width += free * passed / blanks - before;
    }
    x += piece.width;
  }
}

// --- Drawing

void SRichTextLayout::Draw(SDrawObj& port, const SPoint& origin, const Band& band,
                           double scale) const {
  const auto first = std::ranges::upper_bound(lines_, band.top, {}, &Line::GetBottom);
  for (auto line = first; line != lines_.end() && line->top < band.bottom; ++line)
    DrawLine(port, origin, *line, scale);
}

void SRichTextLayout::DrawLine(SDrawObj& port, const SPoint& origin, const Line& line,
                               double scale) const {
  const int32_t baseline = origin.y + Scaled(line.top + line.ascent, scale);
  for (const Piece& piece : PlacePieces(line, scale, port.IsPrinter() ? &port : nullptr)) {
    const SRichStyle& style = text_.GetStyle(piece.range.start);
    const SRichTextFonts::Font& font = fonts_.Get(style, scale);
    const int32_t x = origin.x + piece.x;
    if (piece.kind == Piece::kWords) {
      port.SetFont(font.id);
      port.DrawTextAt(TextOf(piece), x, baseline - font.metrics.ascent);
    }
    const bool isInMargin = piece.kind == Piece::kEnd && !line.endsParagraph;
    if ((style.bits & kUnderline) && !isInMargin) {
      const int32_t height = std::max(font.metrics.height / 16, 1);
      port.FillRect(
          {x, baseline + 1 + height / 2, x + piece.width, baseline + 1 + height / 2 + height},
          port.GetTextColor());
    }
  }
}
