#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "host/desktop/font.h"
#include "host/desktop/surface.h"

namespace host {

// A sheet, in points (1/72 inch).
struct Paper {
  int32_t width = 612;
  int32_t height = 792;
  Rect printable{0, 0, 612, 792};

  bool operator==(const Paper&) const = default;
};

// With the edge that nearly every printer leaves blank.
constexpr Paper PaperOfSize(int32_t width, int32_t height) {
  constexpr int32_t kBlank = 18;
  return {width, height, {kBlank, kBlank, width - kBlank, height - kBlank}};
}
inline constexpr Paper kLetterPaper = PaperOfSize(612, 792);
inline constexpr Paper kA4Paper = PaperOfSize(595, 842);

// Where a document can go.
struct PrintQueue {
  std::string name;  // in the system's bytes; empty: into a file
  Paper paper;       // upright: what it holds, or what is to be asked of it
  std::map<std::string, std::string> options;  // how the user has set it up; they go with each job
};

// How a shape is drawn on paper. Outlines lie inside the place that the shape is given.
struct Ink {
  int32_t penWidth = 1;  // 0: no outline
  Colour pen = 0;
  bool filled = false;
  Colour fill = 0;
};

// A document being drawn, page by page. All places and sizes are points from the corner of the
// paper. Between pages, drawing does nothing.
class Printout {
 public:
  // Draws into a PDF file at `path`.
  Printout(const std::string& path, const Paper& paper, const std::string& title);
  ~Printout();

  // False when the file can't be written or the document was finished.
  bool StartPage();
  bool EndPage();

  // Completes the file; false when it has no page, or when anything of it could not be written.
  bool Finish();

  const std::string& Path() const;
  const std::string& Title() const;

  // What is drawn from now on shows only inside of `part`.
  void ClipTo(const Rect& part);
  void Unclip();

  // `start` is the left end of the baseline. The font must be one for paper.
  void Text(Point start, std::string_view text, const Font& font, Colour colour);
  void Line(Point from, Point to, const Ink& ink);
  void Polygon(std::span<const Point> corners, const Ink& ink);

  // Corners are quarters of an ellipse of that width and height; 0 for square ones.
  void Rectangle(const Rect& place, int32_t cornerWidth, int32_t cornerHeight, const Ink& ink);
  void Ellipse(const Rect& place, const Ink& ink);

  // The part of an ellipse between two rays from its centre: from the angle `start`, in degrees
  // from three o'clock, counter-clockwise by `sweep`. A pie is closed through the centre.
  void Arc(const Rect& place, double start, double sweep, bool pie, const Ink& ink);

  // Stretches a part of the surface, in the colours of the palette, without the pixels of the
  // transparent index. Smooth: the pixels' edges are blurred.
  void Picture(const Surface& surface, const Palette& palette, const Rect& part, const Rect& place,
               int transparentIndex, bool smooth);

 private:
  struct Canvas;
  void Draw(const Ink& ink);

  std::unique_ptr<Canvas> canvas_;
};

// Where finished documents go: to the print queue of the system when it has one, otherwise to a
// file of which the user is told.
class Printer {
 public:
  virtual ~Printer() = default;

  // Asks the system, which may take some seconds. The usual queue comes first. Never empty: when
  // none is found, there is the one without a name.
  virtual std::vector<PrintQueue> FindQueues() = 0;

  // Starts a document in a file of its own; null when none can be made. `paper` is the queue's,
  // upright or turned.
  std::unique_ptr<Printout> Start(const std::string& title, const PrintQueue& queue,
                                  const Paper& paper);

  struct Delivery {
    bool delivered = false;
    std::string file;  // where the document lies now; empty when it went to the queue
  };

  // Finishes the document and sends it to the queue for which it was started.
  Delivery Deliver(std::unique_ptr<Printout> printout, const PrintQueue& queue);

  // Throws it away.
  void Cancel(std::unique_ptr<Printout> printout);

 protected:
  // A file of that name which is free now, for the document to be drawn in; empty when there is
  // none.
  virtual std::string NewFile(const std::string& title, const PrintQueue& queue) = 0;

  // Passes a finished document on. When the answer names its file, the file stays.
  virtual Delivery Send(const std::string& path, const std::string& title,
                        const PrintQueue& queue) = 0;
};

}  // namespace host
