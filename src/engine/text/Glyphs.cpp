#include "engine/text/Glyphs.h"

#include "engine/base/Clock.h"
#include "engine/draw/Atlas.h"
#include "engine/text/Font.h"

namespace kelvrax::engine {
namespace {

constexpr int PageSize = 2048, MostPages = 4;
constexpr std::array<int, 7> Sizes{14, 20, 28, 40, 56, 80, 112};
constexpr float OutlineSteps = 2;  // for each pixel

struct Page {
    Texture texture{PageSize, PageSize};
    Packer packer{PageSize, PageSize};
    std::int64_t lastFrame = 0;
};

struct Entry {
    Glyph glyph;
    Page* page = nullptr;
};

class DrawnLetters {
public:
    const Glyph& Find(char32_t letter, std::size_t size, int outline) {
        const std::uint64_t key = static_cast<std::uint64_t>(letter) << 24 | static_cast<std::uint64_t>(outline) << 8 | size;
        const auto [found, isNew] = entries_.try_emplace(key);
        Entry& entry = found->second;
        if (isNew) Draw(entry, letter, Sizes[size], static_cast<float>(outline) / OutlineSteps);
        if (entry.page) entry.page->lastFrame = Clock::FrameCount();
        return entry.glyph;
    }

private:
    void Draw(Entry& entry, char32_t letter, int size, float outline) {
        const LetterPicture picture = Font::Get().Draw(letter, size, outline);
        if (picture.coverage.empty()) return;
        // A clear pixel around each keeps scaled letters from showing their neighbours.
        const int width = picture.width + 2, height = picture.height + 2;
        std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width) * height);
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                pixels[static_cast<std::size_t>(y + 1) * width + x + 1] = picture.At(x, y) * 0x01010101u;
        const auto [page, place] = Place(width, height);
        page->texture.Write(place.x, place.y, width, height, pixels.data(), width);
        const float scale = 1 / static_cast<float>(size);
        entry.page = page;
        entry.glyph = {&page->texture, Rect(place.x, place.y, width, height),
                       Rect((picture.left - 1) * scale, (picture.top + 1 - height) * scale, width * scale, height * scale)};
    }

    std::pair<Page*, Packer::Place> Place(int width, int height) {
        for (const auto& page : pages_)
            if (const auto place = page->packer.Add(width, height)) return {page.get(), *place};
        Page& page = FreshPage();
        return {&page, *page.packer.Add(width, height)};
    }

    // Pages of this frame stay as they are: what was painted from them isn't on the screen yet.
    Page& FreshPage() {
        const auto oldest = std::min_element(pages_.begin(), pages_.end(), [](const auto& a, const auto& b) { return a->lastFrame < b->lastFrame; });
        if (pages_.size() < MostPages || (*oldest)->lastFrame == Clock::FrameCount()) return *pages_.emplace_back(std::make_unique<Page>());
        Page& page = **oldest;
        std::erase_if(entries_, [&page](const auto& entry) { return entry.second.page == &page; });
        page.packer = Packer(PageSize, PageSize);
        return page;
    }

    std::vector<std::unique_ptr<Page>> pages_;
    std::unordered_map<std::uint64_t, Entry> entries_;
};

}  // namespace

const Glyph& Glyphs::Find(char32_t letter, float pixels, float outline) {
    static DrawnLetters drawn;
    std::size_t size = 0;
    while (size + 1 < Sizes.size() && static_cast<float>(Sizes[size]) < pixels * 0.98f) ++size;
    const float scale = static_cast<float>(Sizes[size]) / std::max(pixels, 1.0f);
    const float steps = std::min(outline * scale, static_cast<float>(Sizes[size]) / 2) * OutlineSteps;
    return drawn.Find(letter, size, outline > 0 ? std::max(1, static_cast<int>(std::lround(steps))) : 0);
}

}  // namespace kelvrax::engine
