#pragma once

#include <cstdint>
#include <vector>

#include "app/journal/text/rich_text.h"
#include "app/journal/text/rich_text_fonts.h"
#include "framework/foundation/rect.h"

class SDrawObj;

// A text set in lines on pages, and the way between its characters and their places.
//
// Places are pixels from the top left corner of the first page. The pages follow each other without
// a gap, and no line stands on two of them. Every change sets the whole text anew, which takes
// some tenths of a millisecond for the longest one that can be typed.
//
// The same lines are drawn on paper, also where its fonts run a little wider or narrower: what was
// seen on the screen is what is printed.
class SRichTextLayout {
 public:
  struct Line {
    int32_t first = 0;
    int32_t length = 0;          // with the blanks at its end
    bool endsParagraph = false;  // its mark, or the end of the text, follows
    int32_t left = 0;            // of the room that the line has
    int32_t room = 0;
    int32_t top = 0;
    int32_t height = 0;
    int32_t ascent = 0;

    int32_t GetEnd() const { return first + length; }
    int32_t GetNext() const { return GetEnd() + endsParagraph; }
    int32_t GetBottom() const { return top + height; }
  };

  // A stretch of the pages over their whole width.
  struct Band {
    int32_t top = 0;
    int32_t bottom = 0;
  };

  // The text must outlive the layout, which is told of every change.
  SRichTextLayout(const SRichText& text, const SSize& page, std::vector<SRect> obstacles = {});

  // Sets the text as it is now. It keeps clear of the obstacles, however many they are.
  void Set(std::vector<SRect> obstacles = {});

  const SSize& GetPageSize() const { return page_; }
  int32_t GetPageCount() const;
  int32_t GetHeight() const { return height_; }  // to the end of the text, and of the obstacles
  // Where the top of a view can be, so that it cuts through no line.
  const std::vector<int32_t>& GetStops() const { return stops_; }

  // --- Lines. On the border of two, a position is in the later one, unless `atEnd`.
  const std::vector<Line>& GetLines() const { return lines_; }
  int32_t LineOf(int32_t position, bool atEnd = false) const;
  int32_t LineAt(const SPoint& point) const;  // the nearest one
  int32_t XOf(int32_t line, int32_t position) const;
  int32_t PositionAt(int32_t line, int32_t x) const;  // the nearest one

  // Draws the lines that touch the band, in the port's text colour. The corner of the first page is
  // at `origin`, and `scale` is the size of one of its pixels.
  void Draw(SDrawObj& port, const SPoint& origin, const Band& band, double scale = 1) const;
  void DrawLine(SDrawObj& port, const SPoint& origin, const Line& line, double scale = 1) const;

 private:
  // Characters of one style that are placed together.
  struct Piece {
    enum Kind : uint8_t { kWords, kBlanks, kTab, kEnd };  // end: blanks behind the last word
    Kind kind = kWords;
    STextRange range;
    int32_t x = 0;  // scaled, as the width
    int32_t width = 0;
  };
  struct Gap {
    int32_t left = 0;
    int32_t room = 0;
    bool operator==(const Gap&) const = default;
  };
  // The room between the obstacles from there down to the next strip.
  struct Strip {
    int32_t top = 0;
    std::vector<Gap> gaps;
  };

  Line TakeLine(int32_t first, const Gap& gap) const;
  void FitHeight(Line& line) const;
  int32_t FitPage(int32_t top, int32_t height) const;
  void FindStrips();
  std::vector<Strip>::const_iterator StripAt(int32_t y) const;
  std::vector<Gap> GapsAt(const Band& band) const;
  void FindStops();

  std::vector<Piece> PlacePieces(const Line& line, double scale, SDrawObj* paper) const;
  int32_t PlaceLetters(const Piece& words, int32_t onScreen, double scale,
                       std::vector<Piece>& pieces) const;
  std::string_view TextOf(const Piece& piece) const;
  void Justify(std::vector<Piece>& pieces, const Line& line, double scale) const;

  const SRichText& text_;
  SSize page_;
  std::vector<SRect> obstacles_;
  std::vector<Strip> strips_;  // at least one
  std::vector<Line> lines_;    // at least one
  std::vector<int32_t> stops_;
  int32_t height_ = 0;
  mutable SRichTextFonts fonts_;
};
