#include "engine/draw/Texture.h"

#include <sys/mman.h>

#include <algorithm>
#include <new>

#include "engine/motion/Background.h"

namespace kelvrax::engine {
namespace {

void Widen(Texture::Rows& rows, int from, int to) {
    rows = rows.from == rows.to ? Texture::Rows{from, to}
                                : Texture::Rows{std::min(rows.from, from), std::max(rows.to, to)};
}

constexpr std::size_t Piece = 2 << 20;

// The whole pages of the system in there; none where that isn't worth it.
std::span<std::byte> PagesOf(void* memory, std::size_t size) {
    constexpr std::size_t Page = 4096;
    if (size < Piece || !std::align(Page, Piece / 2, memory, size)) return {};
    return {static_cast<std::byte*>(memory), size / Page * Page};
}

}  // namespace

// From calloc, because the system hands out memory for a large page only where something is written.
Texture::Texture(int width, int height)
    : width_(width),
      height_(height),
      pixels_(static_cast<std::uint32_t*>(std::calloc(static_cast<std::size_t>(width) * height, 4)), std::free) {
    if (!pixels_) throw std::bad_alloc();
    // To fetch each small piece of fresh memory takes longer than to fill it.
    const auto pages = PagesOf(pixels_.get(), Pixels().size_bytes());
    madvise(pages.data(), pages.size(), MADV_HUGEPAGE);
}

void Texture::FetchAhead() {
    Background::Run([pixels = pixels_, size = Pixels().size_bytes()] {
        // One piece after the other, as nobody else gets any memory meanwhile.
        for (auto rest = PagesOf(pixels.get(), size); !rest.empty(); rest = rest.subspan(std::min(Piece, rest.size())))
            madvise(rest.data(), std::min(Piece, rest.size()), MADV_POPULATE_WRITE);
    });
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
