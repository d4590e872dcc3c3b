#pragma once

#include "framework/platform/drawing/fonts.h"

// The face in which everything of the product is written.
inline constexpr char kProductFace[] = "Arial for Orbwell";

// The product's face in one size, for as long as the object lives. Stands wherever a font's id is
// asked for.
class SProductFont {
 public:
  explicit SProductFont(int16_t size, uint16_t style = kBold)
      : id_(AcquireFont(kProductFace, size, style)) {}
  ~SProductFont() { ReleaseFont(id_); }
  SProductFont(const SProductFont&) = delete;
  SProductFont& operator=(const SProductFont&) = delete;

  operator uint16_t() const { return id_; }

 private:
  const uint16_t id_;
};
