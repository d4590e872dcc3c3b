// The face behind a font, for those parts of the host that draw with it.
#pragma once

#include <ft2build.h>
#include FT_FREETYPE_H

#include "host/desktop/font.h"

namespace host {

struct Font::Face {
  Face(FT_Face opened, bool makeBold, bool makeSlanted)
      : face(opened), embolden(makeBold), slant(makeSlanted) {}
  ~Face();
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;

  FT_Face face;
  bool embolden;  // the style was asked for and the file doesn't have it
  bool slant;
};

}  // namespace host
