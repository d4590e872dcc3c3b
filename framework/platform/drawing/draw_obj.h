#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "framework/foundation/color.h"
#include "framework/foundation/polygon.h"
#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/platform/drawing/fonts.h"
#include "framework/platform/drawing/pixel_rows.h"

class SDib;
class SOffscreenPort;

// How a text lies in its rectangle; the bits add up.
enum STextFormat : uint16_t {
  kTextLeft = 0,
  kTextCenter = 0x1,
  kTextRight = 0x2,
  kTextVCenter = 0x4,     // only with kTextSingleLine
  kTextBottom = 0x8,      // only with kTextSingleLine
  kTextWordBreak = 0x10,  // at blanks, where a line would be too long
  kTextSingleLine = 0x20,
  kTextNoClip = 0x100,   // may stand out of the rectangle
  kTextMeasure = 0x400,  // draws nothing, gives the rectangle the text's extent
};

constexpr uint16_t HorizontalFormat(HAlign align) {
  return align == HAlign::kRight ? kTextRight : align == HAlign::kCenter ? kTextCenter : kTextLeft;
}
constexpr uint16_t VerticalFormat(VAlign align) {
  return align == VAlign::kBottom ? kTextBottom : align == VAlign::kMiddle ? kTextVCenter : 0;
}

// Where a text that is too long gets its "...".
enum SEllipsis : uint8_t { kEllipsisStart = 0, kEllipsisMiddle = 1, kEllipsisEnd = 2 };

// A surface to draw on: a window, an offscreen picture, a printed page.
//
// Everything but pictures is drawn between BeginState and EndState (see SDrawState); outside,
// drawing has no effect and texts have no width. The outermost bracket starts with a black pen of
// one pixel, black text, kSystemFont and no clipping.
//
// Colours are 0x00BBGGRR and become the nearest colour that the surface has. Rectangles exclude
// right and bottom. Coordinates are pixels, on paper points.
class SDrawObj {
 public:
  static inline const SRect kNoClip{-32768, -32768, 32767, 32767};

  SDrawObj() = default;
  virtual ~SDrawObj() = default;
  SDrawObj(const SDrawObj&) = delete;
  SDrawObj& operator=(const SDrawObj&) = delete;

  virtual bool IsPrinter() const { return false; }

  // --- The state. Brackets nest, and only the outermost one has an effect.
  void BeginState();
  void EndState();
  bool InState() const { return stateNesting_ > 0; }

  // --- Pen, fill and text colour.
  void SetPen(int32_t width, SColor color);  // at least 1 wide
  void PushPen();
  void PopPen();
  void SetFillColor(SColor color);
  void SetTextColor(SColor color);
  SColor GetTextColor() const { return textColor_; }
  void SetTextBackground(bool opaque);  // white behind each text; normally nothing

  // --- Shapes. Draw: outline with the pen, inside with the fill colour. Frame: only the outline.
  // Paint: no outline, all in the fill colour. Fill: the same in a colour of its own. Until a fill
  // colour is set it is white, for painted rectangles black. Wide outlines stay inside the
  // rectangle.
  void DrawRect(const SRect& rect);
  void FrameRect(const SRect& rect);
  void PaintRect(const SRect& rect);
  void FillRect(const SRect& rect, SColor color);
  void InvertRect(const SRect& rect);

  // A corner is a quarter of an ellipse of the given width and height.
  void DrawRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight);
  void FrameRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight);
  void PaintRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight);
  void FillRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight, SColor color);
  void InvertRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight);

  void DrawPolygon(const SPolygon& polygon);
  void FramePolygon(const SPolygon& polygon);
  void PaintPolygon(const SPolygon& polygon);
  void FillPolygon(const SPolygon& polygon, SColor color);

  void DrawEllipse(const SRect& rect);
  void FrameEllipse(const SRect& rect);
  void PaintEllipse(const SRect& rect);
  void FillEllipse(const SRect& rect, SColor color);

  // Angles are degrees, counter-clockwise from three o'clock. They are true angles of the radial
  // lines also where the ellipse is no circle.
  void DrawPie(const SRect& rect, int16_t start, int16_t sweep);
  void FramePie(const SRect& rect, int16_t start, int16_t sweep);
  void PaintPie(const SRect& rect, int16_t start, int16_t sweep);
  void FillPie(const SRect& rect, int16_t start, int16_t sweep, SColor color);
  void DrawArc(const SRect& rect, int16_t start, int16_t sweep);

  // The point of the ellipse with that parameter angle, for labels and lines that meet it.
  SPoint GetArcPoint(const SRect& rect, int16_t angle) const;
  static SPoint PolarToPoint(const SPoint& center, int32_t radius, int16_t angle);

  // Dotted, in whatever contrasts with what lies there; drawn twice it is gone. Solid: as
  // FrameRect.
  void DrawFocusFrame(const SRect& rect, bool solid = false);

  // --- Lines and pixels. Lines leave out their end point, so that joined lines meet once.
  void SetPixel(int32_t x, int32_t y, SColor color);
  void MoveTo(int32_t x, int32_t y);
  void MoveBy(int32_t dx, int32_t dy);
  void LineTo(int32_t x, int32_t y);
  void DrawLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2);
  // Joined lines with a pen of one pixel, which stays the pen.
  void DrawPath(SColor color, std::initializer_list<SPoint> points);
  void DrawInvertedLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2);

  // --- Text. Kept in the current font and text colour; '&' is a character like others.
  void SetFont(uint16_t fontId);  // kSystemFont for an id that isn't in use
  uint16_t GetFont() const { return font_; }
  SFontMetrics GetFontMetrics(uint16_t fontId) const;
  SFontMetrics GetCurrentFontMetrics() const;
  int32_t GetTextWidth(std::string_view text) const;

  void DrawTextAt(std::string_view text, int32_t x, int32_t y);  // top left corner

  // Lines end at CR, LF and CR LF. `format` is made of STextFormat bits. Measuring sets right and
  // bottom to the extent of the text.
  void DrawTextInRect(std::string_view text, SRect& rect, uint16_t format);
  void DrawTextInRect(std::string_view text, const SRect& rect, uint16_t format);

  // Draws the label of a control: the letter behind its '&' is underlined, "&&" is a '&'.
  void DrawLabelInRect(const SString& label, SRect& rect, uint16_t format);
  void DrawLabelInRect(const SString& label, const SRect& rect, uint16_t format);
  // Grey with a light edge, as on a disabled control.
  void DrawEngravedLabel(const SString& label, const SRect& rect, uint16_t format);

  // Shortens the text by "..." until it fits; true when that was necessary.
  bool FitTextWithEllipsis(SString& text, int32_t maxWidth, SEllipsis where) const;

  // --- Clipping. Text and shapes keep to the clip region; pictures too.
  // GetClipRect answers the rectangle that was last set, also when it was only intersected with the
  // region that was there.
  void ClipTo(const SRect& rect, bool intersect = false);
  const SRect& GetClipRect() const { return clipRect_; }
  void PushClip();
  void PopClip();

  // --- Pictures. A bitmap's transparent pixels stay out, but for StretchDib.
  // Copies a part of this surface to another one. Of the program's own surfaces; paper can't be
  // read.
  virtual void CopyTo(SDrawObj& destination, int32_t dx, int32_t dy, int32_t width, int32_t height,
                      int32_t sx, int32_t sy, int transparentIndex = -1);
  virtual void StretchTo(SDrawObj& destination, const SRect& to, const SRect& from, bool smooth);

  virtual void DrawDib(SDib& bitmap, int32_t x, int32_t y, const SRect& source);
  void StretchDib(SDib& bitmap, const SRect& destination, const SRect& source);

  // Levels from 0 (white) over 10 (unchanged) to 20 (black). Paper gets a plain grey.
  virtual void ShadeRect(const SRect& rect, int level);

  // Moves what lies there towards the fill colour by `percent`; 100 does nothing. Corner radius 8
  // or 10 leaves round corners out.
  virtual void BlendRect(const SRect&, int /*percent*/, int /*cornerRadius*/) {}

  // --- Mixing, only on the program's own surfaces; nothing elsewhere. Masks say for each pixel how
  // much is painted: 0 nothing, 255 all.
  virtual void DrawPortWithPortMask(SOffscreenPort& /*source*/, int32_t /*x*/, int32_t /*y*/,
                                    const SRect& /*part*/, SOffscreenPort& /*mask*/) {}
  virtual void DrawPortWithDibMask(SOffscreenPort& /*source*/, int32_t /*x*/, int32_t /*y*/,
                                   const SRect& /*part*/, SDib& /*mask*/) {}
  virtual void DrawDibWithPortMask(SDib& /*source*/, int32_t /*x*/, int32_t /*y*/,
                                   const SRect& /*part*/, SOffscreenPort& /*mask*/) {}
  virtual void DrawDibWithDibMask(SDib& /*source*/, int32_t /*x*/, int32_t /*y*/,
                                  const SRect& /*part*/, SDib& /*mask*/) {}
  virtual void DrawPortBlended(SOffscreenPort& /*source*/, int /*transparentIndex*/, int32_t /*x*/,
                               int32_t /*y*/, const SRect& /*part*/, uint8_t /*level*/) {}
  virtual void DrawDibBlended(SDib& /*bitmap*/, int32_t /*x*/, int32_t /*y*/, const SRect& /*part*/,
                              uint8_t /*level*/) {}
  virtual void FillThroughDibMask(SDib& /*mask*/, int32_t /*x*/, int32_t /*y*/,
                                  const SRect& /*part*/, SColor /*color*/) {}
  virtual void FillThroughPortMask(SOffscreenPort& /*mask*/, int32_t /*x*/, int32_t /*y*/,
                                   const SRect& /*part*/, SColor /*color*/) {}
  // Lowers each palette index by 255 - mask value; what falls below `floor` becomes 0.
  virtual void DarkenThroughDibMask(SDib& /*mask*/, int32_t /*x*/, int32_t /*y*/,
                                    const SRect& /*part*/, int /*floor*/) {}
  virtual void DrawMaskPortAligned(SOffscreenPort& /*mask*/, const SRect& /*rect*/,
                                   uint16_t /*format*/) {}
  // Turned by degrees around its middle, which lies on `center`.
  virtual void DrawDibRotated(SDib& /*bitmap*/, double /*angle*/, const SPoint& /*center*/) {}

 protected:
  struct Pen {
    int32_t width = 1;
    SColor color = 0;
  };

  // What a shape is made of. `rect` is the caller's; a wide outline lies within it.
  struct Shape {
    enum Kind { kRect, kRoundRect, kEllipse, kPie, kArc, kPolygon };
    Kind kind = kRect;
    SRect rect;
    int32_t cornerWidth = 0;  // of a round rectangle
    int32_t cornerHeight = 0;
    int32_t start = 0;               // of a pie or arc: degrees
    int32_t sweep = 0;               // 1 to 360, counter-clockwise
    std::span<const SPoint> points;  // of a polygon
  };

  // --- What a kind of surface supplies. These are called only within a state, and each must keep
  // to ClipRegion().
  virtual bool HasSurface() const { return true; }  // false: no state can begin
  virtual void OnStateBegun() {}                    // by the outermost bracket

  // The inside first, then the outline; a null one is left out. A polygon's or arc's points are
  // joined by lines of the pen's width.
  virtual void PaintShape(const Shape& shape, const Pen* outline, const SColor* fill) = 0;
  virtual void PaintLine(const SPoint& from, const SPoint& to, const Pen& pen) = 0;
  // One line of text with its cell's top left corner at (x, y).
  virtual void PaintText(std::string_view text, int32_t x, int32_t y, const SFontEntry& font,
                         SColor color) = 0;
  // Part of a picture of palette indexes into a rectangle, enlarged or reduced when the sizes
  // differ.
  virtual void PaintPicture(const SPixelRows& picture, const SRect& from, const SRect& to,
                            int transparentIndex, bool smooth) = 0;
  // Nothing where the surface can't be read.
  virtual void InvertShape(const Shape&) {}
  virtual void InvertLine(const SPoint& /*from*/, const SPoint& /*to*/, const Pen&) {}
  virtual void InvertDottedFrame(const SRect&) {}

  // The width of one line, as PaintText sets it.
  virtual int32_t MeasureText(std::string_view text, const SFontEntry& font) const;

  // What may be painted: the clip region and the clip rectangle together.
  SRect ClipRegion() const;
  SColor FillColor() const { return fillColor_.value_or(0xFFFFFF); }

 private:
  friend class SOffscreenPort;  // hands its pixels to PaintPicture of others

  static Shape MakeSector(Shape::Kind kind, const SRect& rect, int16_t start, int16_t sweep);
  static Shape MakePolygon(const SPolygon& polygon);
  void DrawShape(const Shape& shape);
  void FrameShape(const Shape& shape);
  void FillShape(const Shape& shape, SColor color);
  const SFontEntry& Font() const;
  size_t FindLineEnd(std::string_view text, int32_t width) const;
  std::vector<std::string_view> BreakLines(std::string_view text, int32_t width,
                                           uint16_t format) const;
  // `underlined` points to a letter within the lines, or is null.
  void DrawLines(std::string_view text, const char* underlined, SRect& rect, uint16_t format);
  void PaintLines(const std::vector<std::string_view>& lines, const char* underlined,
                  const SRect& rect, uint16_t format);
  void Underline(std::string_view before, std::string_view letter, int32_t x, int32_t y);

  int stateNesting_ = 0;
  SRect clipRect_ = kNoClip;
  std::optional<SRect> region_;  // clips text and shapes; none: the whole surface
  std::vector<std::optional<SRect>> clipStack_;
  Pen pen_;
  std::vector<Pen> penStack_;
  SPoint penPosition_;
  std::optional<SColor> fillColor_;
  SColor textColor_ = 0;
  bool opaqueText_ = false;
  uint16_t font_ = kSystemFont;
};

// Keeps a drawing state open for the length of a block.
class SDrawState {
 public:
  explicit SDrawState(SDrawObj& surface) : surface_(surface) { surface_.BeginState(); }
  ~SDrawState() { surface_.EndState(); }
  SDrawState(const SDrawState&) = delete;
  SDrawState& operator=(const SDrawState&) = delete;

 private:
  SDrawObj& surface_;
};
