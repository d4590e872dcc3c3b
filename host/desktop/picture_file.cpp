#include "host/desktop/picture_file.h"

#include <cairo.h>

namespace host {

bool SavePicture(const std::string& path, const uint32_t* pixels, int32_t width, int32_t height) {
  auto* bytes = reinterpret_cast<unsigned char*>(const_cast<uint32_t*>(pixels));
  cairo_surface_t* picture =
      cairo_image_surface_create_for_data(bytes, CAIRO_FORMAT_RGB24, width, height, width * 4);
  const bool written = cairo_surface_write_to_png(picture, path.c_str()) == CAIRO_STATUS_SUCCESS;
  cairo_surface_destroy(picture);
  return written;
}

}  // namespace host
