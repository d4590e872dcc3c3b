#include "framework/platform/printing/printer_port.h"

#include <algorithm>
#include <cstring>
#include <vector>

#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/texts.h"
#include "host/desktop/desktop.h"

namespace {

constexpr int16_t kPlainFontSize = 12;

}  // namespace

SPrinterPort::SPrinterPort(SPrinter& printer, const SString& documentName)
    : printer_(printer),
      documentName_(documentName),
      plainFont_(AcquireFont(text::kPlainPrinterFont, kPlainFontSize, 0)) {}

SPrinterPort::~SPrinterPort() {
  Abort();
  ReleaseFont(plainFont_);
}

// --- The document

bool SPrinterPort::Open() {
  if (IsOpen() || !IsUsable()) return false;
  printout_ = host::Desktop::Current().GetPrinter().Start(documentName_.c_str(),
                                                          printer_.GetQueue(), printer_.GetPaper());
  return IsOpen();
}

bool SPrinterPort::StartPage() {
  if (!IsOpen() || pageOpen_ || !printout_->StartPage()) return false;
  pageOpen_ = true;
  clip_ = kNoClip;
  BeginState();
  return true;
}

bool SPrinterPort::EndPage() {
  if (!pageOpen_) return true;
  EndState();
  pageOpen_ = false;
  return printout_->EndPage();
}

void SPrinterPort::Abort() {
  if (!IsOpen()) return;
  if (pageOpen_) EndState();
  pageOpen_ = false;
  host::Desktop::Current().GetPrinter().Cancel(std::move(printout_));
}

host::Printer::Delivery SPrinterPort::Close() {
  if (!IsOpen()) return {};
  EndPage();
  return host::Desktop::Current().GetPrinter().Deliver(std::move(printout_), printer_.GetQueue());
}

// --- Drawing

void SPrinterPort::SetFont(uint16_t fontId) {
  SDrawObj::SetFont(fontId == kSystemFont ? plainFont_ : fontId);
}

host::Printout& SPrinterPort::Clipped() {
  const SRect region = ClipRegion();
  if (region != clip_) {
    clip_ = region;
    if (region == kNoClip) {
      printout_->Unclip();
    } else {
      printout_->ClipTo(ToHost(region));
    }
  }
  return *printout_;
}

void SPrinterPort::PaintShape(const Shape& shape, const Pen* outline, const SColor* fill) {
  const host::Ink ink{outline ? outline->width : 0, outline ? outline->color : 0, fill != nullptr,
                      fill ? *fill : 0};
  const host::Rect place = ToHost(shape.rect);
  switch (shape.kind) {
    case Shape::kRect:
      return Clipped().Rectangle(place, 0, 0, ink);
    case Shape::kRoundRect:
      return Clipped().Rectangle(place, shape.cornerWidth, shape.cornerHeight, ink);
    case Shape::kEllipse:
      return Clipped().Ellipse(place, ink);
    case Shape::kPie:
    case Shape::kArc:
      return Clipped().Arc(place, shape.start, shape.sweep, shape.kind == Shape::kPie, ink);
    case Shape::kPolygon: {
      std::vector<host::Point> corners;
      for (const SPoint& point : shape.points) corners.push_back(ToHost(point));
      return Clipped().Polygon(corners, ink);
    }
  }
}

void SPrinterPort::PaintLine(const SPoint& from, const SPoint& to, const Pen& pen) {
  Clipped().Line(ToHost(from), ToHost(to), {pen.width, pen.color});
}

// The font for paper: it has the face and size of the one for the screen, but is measured for
// paper.
const host::Font& SPrinterPort::PaperFont(const SFontEntry& font) const {
  auto& paper = paperFonts_[font.font];
  if (!paper) {
    paper = host::Font::Open(font.font->Family(), font.font->Size(), font.font->Style(),
                             host::Font::Use::kPaper);
  }
  return *paper;
}

void SPrinterPort::PaintText(std::string_view text, int32_t x, int32_t y, const SFontEntry& font,
                             SColor color) {
  if (font.font) Clipped().Text({x, y + font.metrics.ascent}, text, PaperFont(font), color);
}

int32_t SPrinterPort::MeasureText(std::string_view text, const SFontEntry& font) const {
  return font.font ? PaperFont(font).TextWidth(text) : 0;
}

void SPrinterPort::PaintPicture(const SPixelRows& picture, const SRect& from, const SRect& to,
                                int transparentIndex, bool smooth) {
  if (!picture) return;
  host::Surface surface(picture.width, picture.height);
  for (int32_t y = 0; y < picture.height; ++y) {
    std::memcpy(surface.Row(y), picture.Row(y), static_cast<size_t>(picture.width));
  }
  host::Palette colors;
  std::copy(AppPalette().GetColors().begin(), AppPalette().GetColors().end(), colors.begin());
  Clipped().Picture(surface, colors, ToHost(from), ToHost(to), transparentIndex, smooth);
}
