/*
 * Keeps drawn letters in a few large textures, so that each combination of letter, size and
 * outline is drawn once while its page lasts. Glyphs::Find rounds the wanted size and outline to a
 * small set, and DrawnLetters looks them up or draws them into a page with room. Each lookup
 * stamps the page with the current frame; when the pages are full, the one unused for longest is
 * emptied. A returned glyph is valid until then, so it should be looked up anew in each frame.
 */
#include "engine/text/Glyphs.h"

#include "engine/base/Clock.h"
#include "engine/draw/Atlas.h"
#include "engine/text/Font.h"

namespace kelvrax::engine {
namespace {

constexpr int PageSize = 2048, MostPages = 4;
constexpr int Smallest = 10, LargestExact = 40;
constexpr std::array LargeSizes{48, 58, 70, 84, 112};
constexpr float OutlineSteps = 2;  // for each pixel

struct Page {
    Page() { texture.FetchAhead(); }

    Texture texture{PageSize, PageSize};
    Packer packer{PageSize, PageSize};
    std::int64_t lastFrame = 0;
};

struct Entry {
    Glyph glyph;
    // Stays null for letters without pixels, such as the space.
    Page* page = nullptr;
};

class DrawnLetters {
public:
    const Glyph& Find(char32_t letter, int size, int outline) {
        // The size takes the lowest 8 bits, the outline the next 16, the letter the rest. SizeFor
        // gives at most 112, so the size fits.
        const std::uint64_t key = static_cast<std::uint64_t>(letter) << 24 | static_cast<std::uint64_t>(outline) << 8 |
                                  static_cast<unsigned>(size);
        const auto [found, isNew] = entries_.try_emplace(key);
        Entry& entry = found->second;
        if (isNew) Draw(entry, letter, size, static_cast<float>(outline) / OutlineSteps);
        if (entry.page) entry.page->lastFrame = Clock::FrameCount();
        return entry.glyph;
    }

private:
    void Draw(Entry& entry, char32_t letter, int size, float outline) {
        const LetterPicture picture = Font::Get().Draw(letter, size, outline);
        // The entry stays, so a blank letter isn't drawn again.
        if (picture.coverage.empty()) return;
        // Two clear pixels around each, of which one is shown: scaled letters also show half of what lies beside that.
        constexpr int Clear = 2;
        const int width = picture.width + 2 * Clear, height = picture.height + 2 * Clear;
        std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width) * height);
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                pixels[static_cast<std::size_t>(y + Clear) * width + x + Clear] = picture.At(x, y) * 0x01010101u;
        const auto [page, place] = Place(width, height);
        page->texture.Write(place.x, place.y, width, height, pixels.data(), width);
        // Set only after Place, which may empty a page and erase its entries: this one still has
        // no page and so survives.
        entry.page = page;
        // A picture of 10 by 12 takes 14 by 16 in the page and shows 12 by 14. On the letter's
        // side `top` counts upwards, so top less height is the lower edge.
        entry.glyph = {&page->texture, Rect(place.x + 1, place.y + 1, width - 2, height - 2),
                       Rect(picture.left - 1, picture.top - 1 - picture.height, width - 2, height - 2),
                       static_cast<float>(size)};
    }

    std::pair<Page*, Packer::Place> Place(int width, int height) {
        for (const auto& page : pages_)
            if (const auto place = page->packer.Add(width, height)) return {page.get(), *place};
        Page& page = FreshPage();
        return {&page, *page.packer.Add(width, height)};
    }

    // Pages of this frame stay as they are: what was painted from them isn't on the screen yet.
    Page& FreshPage() {
        const auto oldest = std::min_element(pages_.begin(), pages_.end(),
                                             [](const auto& a, const auto& b) { return a->lastFrame < b->lastFrame; });
        // Without pages `oldest` points nowhere, but then the first condition already holds. If
        // even the oldest page is in use in this frame, there can be more than MostPages.
        if (pages_.size() < MostPages || (*oldest)->lastFrame == Clock::FrameCount())
            return *pages_.emplace_back(std::make_unique<Page>());
        Page& page = **oldest;
        // These letters have to be forgotten before their places are given away, or they would
        // show others' pixels.
        std::erase_if(entries_, [&page](const auto& entry) { return entry.second.page == &page; });
        page.packer = Packer(PageSize, PageSize);
        return page;
    }

    std::vector<std::unique_ptr<Page>> pages_;
    std::unordered_map<std::uint64_t, Entry> entries_;
};

// Up to 40 each whole size is drawn; above, the next of the large ones is scaled, and may be up to
// 2 percent too small. So 30.4 gives 30, 48.9 gives 48, 50 gives 58, and 200 gives 112.
int SizeFor(float pixels) {
    if (pixels < LargestExact + 0.5f) return std::max(Smallest, static_cast<int>(std::lround(pixels)));
    const auto* size =
        std::ranges::find_if(LargeSizes, [pixels](int size) { return static_cast<float>(size) >= pixels * 0.98f; });
    return size == LargeSizes.end() ? LargeSizes.back() : *size;
}

}  // namespace

const Glyph& Glyphs::Find(char32_t letter, float pixels, float outline) {
    static DrawnLetters drawn;
    const int size = SizeFor(pixels);
    // The outline keeps its share of the size, at most half. At 96 pixels, drawn at 112, an
    // outline of 4 becomes 4.67, or 9 half pixels.
    const float scaled = std::min(outline / std::max(pixels, 1.0f), 0.5f) * static_cast<float>(size);
    return drawn.Find(letter, size,
                      outline > 0 ? std::max(1, static_cast<int>(std::lround(scaled * OutlineSteps))) : 0);
}

}  // namespace kelvrax::engine
