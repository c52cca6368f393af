// Packs many small pictures onto few large pages, so that a whole scene can be drawn from one texture.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/draw/Texture.h"

namespace kelvrax::engine {

// Places rectangles on one page, each as low as the outline of those before it allows.
class Packer {
public:
    Packer(int width, int height) : width_(width), height_(height), outline_{{0, 0}} {}
    struct Place {
        int x = 0, y = 0;
    };
    std::optional<Place> Add(int width, int height);  // none: full

private:
    int width_, height_;
    std::vector<Place> outline_;  // where each step begins, and how high it is
};

class Atlas {
public:
    explicit Atlas(int pageSize) : pageSize_(pageSize) {}

    struct Place {
        const Texture* page = nullptr;
        int x = 0, y = 0;
    };
    std::optional<Place> AddToPages(int width, int height, const std::uint32_t* pixels, int pitch);
    Place Add(int width, int height, const std::uint32_t* pixels, int pitch);  // on a new page if need be
    std::size_t PageCount() const { return pages_.size(); }

private:
    struct Page {
        std::unique_ptr<Texture> texture;
        Packer packer;
    };
    int pageSize_;
    std::vector<Page> pages_;
};

}  // namespace kelvrax::engine
