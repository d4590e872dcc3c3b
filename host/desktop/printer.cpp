#include "host/desktop/printer.h"

#include <cairo-ft.h>
#include <cairo-pdf.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <vector>

#include "host/base/files.h"
#include "host/base/text.h"
#include "host/desktop/font_face.h"

namespace host {

struct Printout::Canvas {
  std::string path;
  std::string title;
  cairo_surface_t* file = nullptr;
  cairo_t* context = nullptr;
  bool pageOpen = false;
  bool hasPages = false;
  std::map<const void*, cairo_font_face_t*> fonts;  // by face

  ~Canvas() {
    for (const auto& [face, font] : fonts) cairo_font_face_destroy(font);
    cairo_destroy(context);
    cairo_surface_destroy(file);
  }

  bool IsGood() const { return cairo_status(context) == CAIRO_STATUS_SUCCESS; }

  void SetColour(Colour colour) const {
    cairo_set_source_rgb(context, (colour & 0xFF) / 255.0, (colour >> 8 & 0xFF) / 255.0,
                         (colour >> 16 & 0xFF) / 255.0);
  }

  // Adds an ellipse's arc to the path, as far inside the place as a pen of that width has to run.
  // The angles are clockwise, as the page's y axis points down.
  void AddArc(const Rect& place, double from, double to, bool clockwise, int32_t penWidth) const {
    const double width = std::max(place.Width() - penWidth, 0) / 2.0;
    const double height = std::max(place.Height() - penWidth, 0) / 2.0;
    if (width == 0 || height == 0) return;
    cairo_save(context);
    cairo_translate(context, (place.left + place.right) / 2.0, (place.top + place.bottom) / 2.0);
    cairo_scale(context, width, height);
    (clockwise ? cairo_arc : cairo_arc_negative)(context, 0, 0, 1, from, to);
    cairo_restore(context);
  }
};

Printout::Printout(const std::string& path, const Paper& paper, const std::string& title)
    : canvas_(std::make_unique<Canvas>()) {
  canvas_->path = path;
  canvas_->title = title;
  canvas_->file = cairo_pdf_surface_create(path.c_str(), paper.width, paper.height);
  cairo_pdf_surface_set_metadata(canvas_->file, CAIRO_PDF_METADATA_TITLE, ToUtf8(title).c_str());
  canvas_->context = cairo_create(canvas_->file);
}

Printout::~Printout() = default;

const std::string& Printout::Path() const { return canvas_->path; }
const std::string& Printout::Title() const { return canvas_->title; }

bool Printout::StartPage() {
  if (canvas_->pageOpen || !canvas_->IsGood()) return false;
  canvas_->pageOpen = true;
  return true;
}

bool Printout::EndPage() {
  if (!canvas_->pageOpen) return false;
  Unclip();
  canvas_->pageOpen = false;
  canvas_->hasPages = true;
  cairo_show_page(canvas_->context);
  return canvas_->IsGood();
}

bool Printout::Finish() {
  if (canvas_->pageOpen) EndPage();
  const bool good = canvas_->hasPages && canvas_->IsGood();
  cairo_surface_finish(canvas_->file);
  return good && cairo_surface_status(canvas_->file) == CAIRO_STATUS_SUCCESS;
}

void Printout::ClipTo(const Rect& part) {
  Unclip();
  cairo_rectangle(canvas_->context, part.left, part.top, std::max(0, part.Width()),
                  std::max(0, part.Height()));
  cairo_clip(canvas_->context);
}

void Printout::Unclip() { cairo_reset_clip(canvas_->context); }

void Printout::Text(Point start, std::string_view text, const Font& font, Colour colour) {
  if (!canvas_->pageOpen) return;
  std::vector<cairo_glyph_t> glyphs;
  double x = start.x;
  for (const char c : text) {
    glyphs.push_back({FT_Get_Char_Index(font.face_->face, ToUnicode(c)), x, double(start.y)});
    x += font.ExactAdvance(c);
  }

  cairo_font_face_t*& paperFace = canvas_->fonts[font.face_.get()];
  if (!paperFace) {
    paperFace = cairo_ft_font_face_create_for_ft_face(font.face_->face, FT_LOAD_NO_HINTING);
    if (font.face_->embolden) {
      cairo_ft_font_face_set_synthesize(paperFace, CAIRO_FT_SYNTHESIZE_BOLD);
    }
    // The library goes on using the face after the document is done, so it shares in owning it.
    using Share = std::shared_ptr<Font::Face>;
    static const cairo_user_data_key_t key{};
    cairo_font_face_set_user_data(paperFace, &key, new Share(font.face_),
                                  [](void* share) { delete static_cast<Share*>(share); });
  }

  cairo_t* context = canvas_->context;
  cairo_save(context);
  canvas_->SetColour(colour);
  cairo_set_font_face(context, paperFace);
  // The library's own slanted letters lean to the left in such a file.
  const double slant = font.face_->slant ? -0.21 : 0;
  cairo_matrix_t matrix;
  cairo_matrix_init(&matrix, font.Size(), 0, slant * font.Size(), font.Size(), 0, 0);
  cairo_set_font_matrix(context, &matrix);
  cairo_show_glyphs(context, glyphs.data(), static_cast<int>(glyphs.size()));
  if (font.Style().underline && x > start.x) {
    const FontMetrics& metrics = font.Metrics();
    cairo_rectangle(context, start.x, start.y + metrics.underlineTop, x - start.x,
                    metrics.underlineHeight);
    cairo_fill(context);
  }
  cairo_restore(context);
}

// Fills and strokes the path that has been laid out.
void Printout::Draw(const Ink& ink) {
  cairo_t* context = canvas_->context;
  if (ink.filled) {
    canvas_->SetColour(ink.fill);
    cairo_fill_preserve(context);
  }
  if (ink.penWidth > 0) {
    canvas_->SetColour(ink.pen);
    cairo_set_line_width(context, ink.penWidth);
    cairo_stroke_preserve(context);
  }
  cairo_new_path(context);
}

// An odd pen runs along the middle of the points that it covers.
void Printout::Line(Point from, Point to, const Ink& ink) {
  if (!canvas_->pageOpen) return;
  const double middle = ink.penWidth % 2 / 2.0;
  const double x = from.y == to.y ? 0 : middle;
  const double y = from.x == to.x ? 0 : middle;
  cairo_move_to(canvas_->context, from.x + x, from.y + y);
  cairo_line_to(canvas_->context, to.x + x, to.y + y);
  Draw(ink);
}

void Printout::Polygon(std::span<const Point> corners, const Ink& ink) {
  if (!canvas_->pageOpen) return;
  const double middle = ink.penWidth % 2 / 2.0;
  for (const Point& corner : corners) {
    cairo_line_to(canvas_->context, corner.x + middle, corner.y + middle);
  }
  cairo_close_path(canvas_->context);
  Draw(ink);
}

void Printout::Rectangle(const Rect& place, int32_t cornerWidth, int32_t cornerHeight,
                         const Ink& ink) {
  if (!canvas_->pageOpen || place.IsEmpty()) return;
  const int32_t w = std::clamp(cornerWidth, 0, place.Width());
  const int32_t h = std::clamp(cornerHeight, 0, place.Height());
  if (w == 0 || h == 0) {
    const double inset = ink.penWidth / 2.0;
    cairo_rectangle(canvas_->context, place.left + inset, place.top + inset,
                    std::max(place.Width() - ink.penWidth, 0),
                    std::max(place.Height() - ink.penWidth, 0));
  } else {
    constexpr double kQuarter = std::numbers::pi / 2;
    const Rect corner{0, 0, w, h};
    const int32_t right = place.right - w;
    const int32_t bottom = place.bottom - h;
    const Point corners[] = {
        {right, place.top}, {right, bottom}, {place.left, bottom}, {place.left, place.top}};
    double angle = -kQuarter;
    for (const Point& at : corners) {
      canvas_->AddArc(corner.MovedBy(at.x, at.y), angle, angle + kQuarter, true, ink.penWidth);
      angle += kQuarter;
    }
    cairo_close_path(canvas_->context);
  }
  Draw(ink);
}

void Printout::Ellipse(const Rect& place, const Ink& ink) { Arc(place, 0, 360, false, ink); }

void Printout::Arc(const Rect& place, double start, double sweep, bool pie, const Ink& ink) {
  if (!canvas_->pageOpen || place.IsEmpty()) return;
  // On the circle that the ellipse is stretched from, clockwise.
  const auto angle = [&](double degrees) {
    const double ray = degrees * std::numbers::pi / 180;
    return -std::atan2(std::sin(ray) * place.Width(), std::cos(ray) * place.Height());
  };
  if (sweep >= 360) {
    canvas_->AddArc(place, 0, 2 * std::numbers::pi, true, ink.penWidth);
    cairo_close_path(canvas_->context);
  } else {
    if (pie) {
      cairo_move_to(canvas_->context, (place.left + place.right) / 2.0,
                    (place.top + place.bottom) / 2.0);
    }
    canvas_->AddArc(place, angle(start), angle(start + sweep), false, ink.penWidth);
    if (pie) cairo_close_path(canvas_->context);
  }
  Draw(ink);
}

void Printout::Picture(const Surface& surface, const Palette& palette, const Rect& part,
                       const Rect& place, int transparentIndex, bool smooth) {
  const Rect source = Intersection(part, surface.Bounds());
  if (!canvas_->pageOpen || source.IsEmpty() || place.IsEmpty()) return;

  cairo_surface_t* picture =
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, source.Width(), source.Height());
  unsigned char* pixels = cairo_image_surface_get_data(picture);
  const int pitch = cairo_image_surface_get_stride(picture);
  for (int32_t y = 0; pixels && y < source.Height(); ++y) {
    const uint8_t* from = surface.Row(source.top + y) + source.left;
    auto* to = reinterpret_cast<uint32_t*>(pixels + ptrdiff_t{y} * pitch);
    for (int32_t x = 0; x < source.Width(); ++x) {
      const Colour c = palette[from[x]];
      const uint32_t opaque = 0xFF000000 | (c & 0xFF) << 16 | (c & 0xFF00) | (c >> 16 & 0xFF);
      to[x] = from[x] == transparentIndex ? 0 : opaque;
    }
  }
  cairo_surface_mark_dirty(picture);

  cairo_t* context = canvas_->context;
  cairo_save(context);
  cairo_rectangle(context, place.left, place.top, place.Width(), place.Height());
  cairo_clip(context);
  cairo_translate(context, place.left, place.top);
  cairo_scale(context, double(place.Width()) / source.Width(),
              double(place.Height()) / source.Height());
  cairo_set_source_surface(context, picture, 0, 0);
  cairo_pattern_set_filter(cairo_get_source(context),
                           smooth ? CAIRO_FILTER_BILINEAR : CAIRO_FILTER_NEAREST);
  cairo_paint(context);
  cairo_restore(context);
  cairo_surface_destroy(picture);
}

std::unique_ptr<Printout> Printer::Start(const std::string& title, const PrintQueue& queue,
                                         const Paper& paper) {
  const std::string path = NewFile(title, queue);
  return path.empty() ? nullptr : std::make_unique<Printout>(path, paper, title);
}

Printer::Delivery Printer::Deliver(std::unique_ptr<Printout> printout, const PrintQueue& queue) {
  const bool whole = printout->Finish();
  const std::string path = printout->Path();
  const std::string title = printout->Title();
  printout.reset();
  const Delivery delivery = whole ? Send(path, title, queue) : Delivery{};
  if (delivery.file != path) RemoveFile(path);
  return delivery;
}

void Printer::Cancel(std::unique_ptr<Printout> printout) {
  const std::string path = printout->Path();
  printout.reset();
  RemoveFile(path);
}

}  // namespace host
