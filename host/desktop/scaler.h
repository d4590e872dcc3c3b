#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "host/desktop/surface.h"

namespace host {

// Enlarges the picture to the display by the largest factor that fits, also a fractional one, and
// centres it.
//
// Each display pixel is the mean of the picture pixels that it covers, weighted by area. So edges
// stay sharp, and equal strokes stay equal wherever they stand.
class Scaler {
 public:
  // For a display of this size. All later calls speak of it.
  void SetDisplaySize(int32_t width, int32_t height);

  // Where the picture lies on the display; around it are bars.
  const Rect& PictureOnDisplay() const { return place_; }

  // Draws a part of the picture (rows of 640 values) into the display's pixels, and answers which
  // part of the display that was. `pitch` is in bytes.
  Rect Draw(const uint32_t* picture, const Rect& part, std::byte* display, int32_t pitch);

  // The picture pixel at a place of the display; outside the picture it goes on beyond its edges.
  Point ToPicture(Point display) const;

 private:
  // What a display column or row covers: a picture pixel, and the next one by `share` of 256.
  struct Cover {
    int32_t first;
    int32_t second;
    uint16_t share;
  };
  static std::vector<Cover> CoverAxis(int32_t displayPixels, int32_t picturePixels);
  const uint32_t* Widen(const uint32_t* picture, int32_t row, int32_t left, int32_t right);

  Rect place_;
  std::vector<Cover> columns_;
  std::vector<Cover> rows_;
  std::vector<uint16_t> shares_;  // of the columns, once for each byte of a pixel
  std::vector<uint32_t> near_;    // room for a row: what each column covers first
  std::vector<uint32_t> next_;    // and what it covers beside that

  // The two picture rows that were widened last; -1 when there is none.
  std::vector<uint32_t> widened_[2];
  int32_t widenedRow_[2] = {-1, -1};
};

}  // namespace host
