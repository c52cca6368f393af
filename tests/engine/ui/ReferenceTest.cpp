// Forms of twenty kinds against the places and colours that they were designed with. The forms are copies of their own,
// so that the game's layouts may change.
#include <cairo.h>
#include <doctest/doctest.h>

#include <fstream>
#include <map>
#include <sstream>

#include "engine/draw/Window.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax::engine;

namespace {

const std::string Folder = "tests/engine/ui/reference/";
constexpr int Width = 75, Height = 162, Columns = 10,
              Finer = 4;  // pixels of one picture on the sheet, and of the screen in one of them

using Places = std::vector<std::pair<std::string, Rect>>;

// Reads a file in which a line such as "[Name]" begins a form and the lines after it give a path,
// then x, y, width and height. The map hands the forms out sorted by name, and the pictures on the
// sheet are counted in that same order.
std::map<std::string, Places> ReadPlaces() {
    std::map<std::string, Places> forms;
    std::ifstream file(Folder + "places.txt");
    std::string form;
    for (std::string line; std::getline(file, line);) {
        if (line[0] == '[') {
            form = line.substr(1, line.size() - 2);
            continue;
        }
        std::istringstream words(line);
        // The names refer to the new entry itself, so reading into them fills the list. A path
        // ends at the first blank.
        auto& [path, rect] = forms[form].emplace_back();
        words >> path >> rect.x >> rect.y >> rect.w >> rect.h;
    }
    return forms;
}

// Goes depth first, a node before its children, and leaves out inactive nodes with all below them.
// A node without a name gets no entry, but its children are still found, under the path so far: a
// "title" in a nameless box within "panel" is "panel/title". The order counts, because the result
// is compared with the file entry by entry.
void FindPlaces(const Node& node, const std::string& path, Places& places) {
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
        const Node& child = node.Child(i);
        if (!child.Active()) continue;
        const std::string below = child.Name().empty() ? path : path + (path.empty() ? "" : "/") + child.Name();
        if (!child.Name().empty()) places.emplace_back(below, Showcase::OnScreen(child));
        FindPlaces(child, below, places);
    }
}

class Sheet {
public:
    Sheet() : surface_(cairo_image_surface_create_from_png((Folder + "pictures.png").c_str())) {}
    ~Sheet() { cairo_surface_destroy(surface_); }
    std::uint32_t At(std::size_t picture, int x, int y) const {  // red in the lowest byte
        // Picture 13 is in column 3 of row 1, so it begins at pixel 225, 162 of the sheet.
        const auto column = static_cast<int>(picture % Columns), row = static_cast<int>(picture / Columns);
        // The stride is the length of a row in bytes, which may be more than four per pixel. Blue
        // comes first in memory, so red is taken from the third byte.
        const unsigned char* pixel = cairo_image_surface_get_data(surface_) +
                                     (row * Height + y) * cairo_image_surface_get_stride(surface_) +
                                     (column * Width + x) * 4;
        return pixel[2] | pixel[1] << 8 | pixel[0] << 16;
    }

private:
    cairo_surface_t* surface_;
};

// The mean colour of a block of 4 by 4 pixels, which is one pixel of the sheet. The index runs
// through the block row by row: 6 is row 1, column 2. Red ends up in the lowest byte, as in
// Sheet::At, so that the two can be compared.
std::uint32_t Average(const Texture& picture, int x, int y) {
    std::array<int, 3> sums{};
    for (int i = 0; i < Finer * Finer; ++i) {
        const std::size_t at =
            static_cast<std::size_t>(y * Finer + i / Finer) * picture.Width() + x * Finer + i % Finer;
        for (int channel = 0; channel < 3; ++channel) sums[channel] += picture.Pixels()[at] >> 8 * channel & 255;
    }
    return sums[0] / 16 | sums[1] / 16 << 8 | sums[2] / 16 << 16;
}

// The greatest difference in a single channel, from 0 to 255: 0x102030 and 0x142830 differ by 4, 8
// and 0, which gives 8.
int Distance(std::uint32_t a, std::uint32_t b) {
    int most = 0;
    for (int shift = 0; shift < 24; shift += 8)
        most = std::max(most, std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)));
    return most;
}

}  // namespace

TEST_CASE("forms come out where and as they were designed") {
    std::stringstream text;
    text << std::ifstream(Folder + "forms.xml").rdbuf();
    Markup markup;
    markup.Read("forms.xml", text.str());
    // 300 by 650 pixels. The sheet covers 162 * 4 = 648 rows, so two rows are left out of the
    // comparison.
    const Vec2 size{Width * Finer, Height * Finer + 2};
    Window window("Reference", size);
    const Sheet sheet;
    std::size_t index = 0;
    for (const auto& [name, expected] : ReadPlaces()) {
        CAPTURE(name);
        Showcase shown(markup, name);
        Places places;
        FindPlaces(shown.View(), "", places);
        // The loop below takes the expected places by the same index, so the counts must agree
        // first.
        REQUIRE(places.size() == expected.size());
        for (std::size_t i = 0; i < places.size(); ++i) {
            const auto& [path, rect] = places[i];
            const Rect& wanted = expected[i].second;
            CAPTURE(path);
            CHECK(path == expected[i].first);
            CHECK(std::max({std::abs(rect.x - wanted.x), std::abs(rect.y - wanted.y), std::abs(rect.w - wanted.w),
                            std::abs(rect.h - wanted.h)}) < 3);
        }
        shown.AddBelow();
        const auto paint = [&] {
            Painter painter(size);
            painter.Draw(shown.Tree());
            return painter;
        };
        // This first painting is thrown away: it asks for the pictures, Wait lets them arrive, and
        // the second painting has them.
        paint();
        Sprites::Wait();
        window.Show(paint());
        const auto picture = window.Picture();
        int far = 0, sum = 0;
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x) {
                const int distance = Distance(Average(*picture, x, y), sheet.At(index, x, y));
                far += distance > 50;
                sum += distance;
            }
        // Of 12150 pixels fewer than 243 may be far off, and the mean difference must stay below
        // 5. That leaves room for the edges of letters, but not for a missing picture.
        CHECK(far < Width * Height / 50);
        CHECK(sum < Width * Height * 5);
        ++index;
    }
    // Without this a list of places that is missing or too short would pass, as the loop would
    // have little or nothing to compare.
    CHECK(index == 20);
}
