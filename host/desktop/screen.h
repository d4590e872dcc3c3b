#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <memory>
#include <vector>

#include "host/desktop/surface.h"

namespace host {

class Screen;

inline constexpr int32_t kScreenWidth = 640;
inline constexpr int32_t kScreenHeight = 480;

// A window, dialog or menu of the program: a surface at a place on the screen, above some layers
// and below others. What lies below it can't be seen through it and can't draw over it.
//
// A new layer is hidden, and the topmost. The screen must outlive its layers.
class Layer {
 public:
  // `place` is where it stands on the screen, in picture pixels; it may stick out.
  Layer(Screen& screen, const Rect& place);
  ~Layer();
  Layer(const Layer&) = delete;
  Layer& operator=(const Layer&) = delete;

  // Draw into this, then tell what was `Changed`. `Place` with another size replaces the pixels.
  Surface& Pixels() { return pixels_; }
  const Surface& Pixels() const { return pixels_; }

  // Part of the surface was drawn anew (in the surface's own coordinates). The display follows with
  // the next `Screen::Present`.
  void Changed(const Rect& part);

  const Rect& Where() const { return place_; }

  // Moves it, or gives it another size. What fits of the old picture stays, the rest is 0.
  void Place(const Rect& place);

  void Show(bool shown);
  bool IsShown() const { return shown_; }

  void Raise();                           // above all others
  void PutBelow(const Layer& neighbour);  // right below that one

 private:
  friend class Screen;

  Screen& screen_;
  Rect place_;
  Surface pixels_;
  bool shown_ = false;
};

// The picture of 640 x 480 pixels that all layers make together.
//
// It knows nothing of the display: a desktop asks it for the parts that changed.
class Screen {
 public:
  Screen();
  ~Screen();

  // Colours 0x00BBGGRR for the 256 pixel values, the same for all layers. Until the program sets
  // its own there are some of every kind.
  void SetPalette(const Palette& palette);
  const Palette& GetPalette() const { return palette_; }

  // The topmost shown layer at a point of the screen; null when there is none.
  Layer* LayerAt(Point point) const;

  // Puts together what was drawn since the last call, and answers where the picture looks different
  // now: rectangles that don't overlap; none when it looks as before.
  std::vector<Rect> Compose();

  // The picture as of the last `Compose`: 640 x 480 values 0x00RRGGBB, the top row first.
  const uint32_t* Picture() const { return picture_.data(); }

 private:
  friend class Layer;

  // The picture is looked after in square tiles: a bit for each one of a row.
  static constexpr int32_t kTile = 16;
  using TileRow = std::bitset<kScreenWidth / kTile>;

  void Invalidate(const Rect& part);
  TileRow ComposeTiles(int32_t row, const TileRow& drawn);
  void ComposeLine(const Rect& part, uint32_t* line) const;

  std::vector<Layer*> layers_;                        // from the bottom up
  std::array<TileRow, kScreenHeight / kTile> drawn_;  // since the last `Compose`
  Palette palette_{};
  std::array<uint32_t, 256> colours_{};  // of the palette, as the picture has them
  std::vector<uint32_t> picture_;
};

}  // namespace host
