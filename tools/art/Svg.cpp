#include "tools/art/Svg.h"

#include <librsvg/rsvg.h>

#include <memory>
#include <stdexcept>

namespace vorlix {

Bytes RenderSvg(std::string_view svg, int width, int height) {
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> drawing(
      rsvg_handle_new_from_data(AsBytes(svg).data(), svg.size(), &error), g_object_unref);
  std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> picture(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen(cairo_create(picture.get()), cairo_destroy);
  RsvgRectangle all{0, 0, double(width), double(height)};
  if (!drawing || !rsvg_handle_render_document(drawing.get(), pen.get(), &all, &error)) {
    std::string what = error ? error->message : "no reason given";
    g_clear_error(&error);
    throw std::runtime_error("this can't be drawn: " + what);
  }
  Bytes png;
  auto collect = [](void* to, const unsigned char* data, unsigned length) {
    static_cast<Bytes*>(to)->insert(static_cast<Bytes*>(to)->end(), data, data + length);
    return CAIRO_STATUS_SUCCESS;
  };
  if (cairo_surface_write_to_png_stream(picture.get(), collect, &png) != CAIRO_STATUS_SUCCESS)
    throw std::runtime_error("the picture can't be written");
  return png;
}

}  // namespace vorlix
