/*
 * Finds room for pictures on pages and copies their pixels there. Atlas tries its pages in the
 * order they were made and adds one when none has room; each page's Packer keeps only the outline
 * of what is filled, so gaps beneath it are lost.
 */
#include "engine/draw/Atlas.h"

#include <algorithm>

namespace kelvrax::engine {

std::optional<Packer::Place> Packer::Add(int width, int height) {
    std::optional<Place> best;
    std::size_t from = 0, to = 0;  // the steps that the rectangle covers
    for (std::size_t i = 0; i < outline_.size() && outline_[i].x + width <= width_; ++i) {
        int y = 0;
        std::size_t end = i;
        // The rectangle rests on the highest step beneath it.
        for (; end < outline_.size() && outline_[end].x < outline_[i].x + width; ++end)
            y = std::max(y, outline_[end].y);
        // Among equally low places the leftmost stays, because a later one must be strictly lower.
        if (y + height > height_ || (best && y >= best->y)) continue;
        best = Place{outline_[i].x, y};
        from = i;
        to = end;
    }
    if (!best) return best;
    const int right = best->x + width;
    const Place rest{right, outline_[to - 1].y};  // what remains of the last step
    const bool whole = right == (to < outline_.size() ? outline_[to].x : width_);
    outline_.erase(outline_.begin() + static_cast<std::ptrdiff_t>(from),
                   outline_.begin() + static_cast<std::ptrdiff_t>(to));
    // The covered steps become one. On an empty page 100 wide, a 30 by 20 rectangle turns the
    // outline {0,0} into {0,20}, {30,0}.
    auto at = outline_.insert(outline_.begin() + static_cast<std::ptrdiff_t>(from), Place{best->x, best->y + height});
    if (!whole) outline_.insert(at + 1, rest);
    return best;
}

std::optional<Atlas::Place> Atlas::AddToPages(int width, int height, const std::uint32_t* pixels, int pitch) {
    for (Page& page : pages_) {
        const auto place = page.packer.Add(width, height);
        if (!place) continue;
        page.texture->Write(place->x, place->y, width, height, pixels, pitch);
        return Place{page.texture.get(), place->x, place->y};
    }
    return std::nullopt;
}

Atlas::Place Atlas::Add(int width, int height, const std::uint32_t* pixels, int pitch) {
    if (const auto place = AddToPages(width, height, pixels, pitch)) return *place;
    // A picture larger than pageSize_ gets a page that fits it, so the second attempt finds room.
    const int size = std::max({pageSize_, width, height});
    pages_.push_back({std::make_unique<Texture>(size, size), Packer(size, size)});
    pages_.back().texture->FetchAhead();
    return *AddToPages(width, height, pixels, pitch);
}

}  // namespace kelvrax::engine
