/*
 * Copies a picture's pixels into cairo's colour order and has cairo write them as a PNG, throwing
 * with the file's name and cairo's reason on failure.
 */
#include "engine/draw/Png.h"

#include <cairo.h>

#include <stdexcept>

#include "engine/draw/Texture.h"

namespace kelvrax::engine {

void WritePng(const Texture& picture, const std::filesystem::path& file) {
    std::vector<std::uint32_t> pixels(picture.Pixels().begin(), picture.Pixels().end());
    // Swaps red and blue: 0xff112233 becomes 0xff332211.
    for (std::uint32_t& pixel : pixels) pixel = (pixel & 0xff00ff00) | (pixel >> 16 & 255) | (pixel & 255) << 16;
    // The surface only borrows the pixels, so they must outlive it; declared after them, it is
    // destroyed first.
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32,
                                            picture.Width(), picture.Height(), picture.Width() * 4),
        cairo_surface_destroy);
    const cairo_status_t status = cairo_surface_write_to_png(surface.get(), file.c_str());
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(fmt::format("{}: {}", file.string(), cairo_status_to_string(status)));
}

}  // namespace kelvrax::engine
