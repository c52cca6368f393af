#include "engine/draw/Texture.h"

#include <sys/mman.h>

#include <algorithm>
#include <new>

namespace kelvrax::engine {
namespace {

void Widen(Texture::Rows& rows, int from, int to) {
    rows = rows.from == rows.to ? Texture::Rows{from, to}
                                : Texture::Rows{std::min(rows.from, from), std::max(rows.to, to)};
}

// To fetch each small piece of fresh memory takes longer than to fill it.
void FetchInLargePieces(void* memory, std::size_t size) {
    constexpr std::size_t Page = 4096, Piece = 2 << 20;
    void* begin = memory;
    if (size >= Piece && std::align(Page, Piece / 2, begin, size)) madvise(begin, size / Page * Page, MADV_HUGEPAGE);
}

}  // namespace

// From calloc, because the system hands out memory for a large page only where something is written.
Texture::Texture(int width, int height)
    : width_(width),
      height_(height),
      pixels_(static_cast<std::uint32_t*>(std::calloc(static_cast<std::size_t>(width) * height, 4))) {
    if (!pixels_) throw std::bad_alloc();
    FetchInLargePieces(pixels_.get(), Pixels().size_bytes());
}

void Texture::Write(int x, int y, int width, int height, const std::uint32_t* pixels, int pitch) {
    for (int row = 0; row < height; ++row)
        std::copy_n(pixels + static_cast<std::ptrdiff_t>(row) * pitch, width,
                    pixels_.get() + static_cast<std::ptrdiff_t>(y + row) * width_ + x);
    Widen(written_, y, y + height);
    Widen(changed_, y, y + height);
}

Texture::Rows Texture::TakeChanged() const {
    return std::exchange(changed_, Rows{});
}

}  // namespace kelvrax::engine
