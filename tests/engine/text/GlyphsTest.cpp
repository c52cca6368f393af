/*
 * Checks letters by their texels and corners instead of comparing pictures. The first test asks
 * for far more letters than a frame shows and moves the clock on, so that places on the pages may
 * be given to others. The rest look at where a Label's corners land and at which letters stand in
 * for missing ones.
 */
#include "engine/text/Glyphs.h"

#include <doctest/doctest.h>

#include <set>

#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"
#include "engine/text/Label.h"

using namespace kelvrax::engine;

TEST_CASE("letters of all texts share a few pages, and what a frame shows stays as it is") {
    // Adds up the lowest byte of each texel, so a letter that is overwritten most likely gives
    // another sum.
    const auto sum = [](const Glyph& glyph) {
        std::uint64_t all = 0;
        for (int y = 0; y < static_cast<int>(glyph.texels.h); ++y)
            for (int x = 0; x < static_cast<int>(glyph.texels.w); ++x)
                all += glyph.page->Pixels()[(static_cast<std::size_t>(glyph.texels.y) + y) * glyph.page->Width() +
                                            static_cast<std::size_t>(glyph.texels.x) + x] &
                       255;
        return all;
    };
    const auto liesClear = [](const Glyph& glyph) {  // else it shows its neighbours, or who had the place before them
        const int width = static_cast<int>(glyph.texels.w) + 2, height = static_cast<int>(glyph.texels.h) + 2;
        const std::uint32_t* corner = glyph.page->Pixels().data() +
                                      (static_cast<std::ptrdiff_t>(glyph.texels.y) - 1) * glyph.page->Width() +
                                      static_cast<std::ptrdiff_t>(glyph.texels.x) - 1;
        // Looks at a frame one texel wide around the letter: full rows at top and bottom, the two
        // ends of the rows between. A letter of 10 by 12 has a frame of 12 by 14.
        std::uint32_t around = 0;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; x += y == 0 || y == height - 1 ? 1 : width - 1)
                around |= corner[y * glyph.page->Width() + x];
        return around == 0;
    };
    Clock::Reset();
    const std::uint64_t first = sum(Glyphs::Find(U'一', 112));
    CHECK(first > 0);
    std::set<const Texture*> pages;
    for (char32_t letter = 0x4E00; letter < 0x4E00 + 1800; ++letter) {
        // 20 letters a frame, 90 frames in all. The first letter is asked for again in each round,
        // so it stays in use and must keep its place and texels.
        if (letter % 20 == 0) Clock::Advance(0.02f);
        const Glyph& drawn = Glyphs::Find(letter, 112);
        pages.insert(drawn.page);
        CHECK(liesClear(drawn));
        CHECK(sum(Glyphs::Find(U'一', 112)) == first);
    }
    CHECK(pages.size() <= 5);
    // A space has no page, so neither helper above may be given one.
    CHECK(Glyphs::Find(U' ', 40).page == nullptr);
    Clock::Reset();
}

TEST_CASE("small letters begin on whole pixels, wherever their label lies") {
    Node node;
    node.MakeFrame().anchored = {100.3f, 50.7f};
    node.Add<Label>("攻击力 +25%", TextStyle{.size = 32.4f, .outline = 3, .shadow = 2.6f});
    Painter painter({1000, 1000});
    painter.Draw(node, {});
    // Seven letters, as the space draws nothing, each for shadow, outline and face, with four
    // corners: 84.
    CHECK(painter.Vertices().size() == 7 * 3 * 4);
    for (const auto& vertex : painter.Vertices()) {
        CHECK(vertex.x == doctest::Approx(std::round(vertex.x)));
        CHECK(vertex.y == doctest::Approx(std::round(vertex.y)));
    }
}

TEST_CASE("letters that the font lacks lose their marks") {
    // Equal boxes are the sign that both letters lead to the same glyph. The last pair changes to
    // another letter that still has its dots.
    for (const auto& [letter, plain] :
         {std::pair(U'ş', U's'), {U'ı', U'i'}, {U'Ł', U'L'}, {U'ž', U'z'}, {U'ț', U't'}, {U'ώ', U'ω'}, {U'ї', U'ï'}})
        CHECK(Glyphs::Find(letter, 40).box == Glyphs::Find(plain, 40).box);
}
