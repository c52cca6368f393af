/*
 * Draws a sprite's recipe into trimmed pixels. Draw gets the parsed file from Find, has it
 * assemble an SVG of just the wanted parts, and makes a stylesheet from the recipe's colours;
 * Rasterise renders both, and Trim cuts off the transparent margin. Parsed files are kept by name
 * and don't change after their construction, so only the lookup takes the mutex, while rendering
 * runs outside of it. Failures on the way are thrown as exceptions.
 */
#include "engine/draw/SpriteArtist.h"

#include <cairo.h>
#include <librsvg/rsvg.h>

#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>

namespace kelvrax::engine {
namespace {

struct Tone {
    const char* name;
    int red, green, blue;  // what the colour is mixed with
    float share;
};
// The name is the suffix of the style class. The first tone has a share of 0 and so leaves the
// colour as it is.
constexpr Tone Tones[] = {{"", 0, 0, 0, 0},
                          {"d", 44, 20, 84, 0.34f},
                          {"k", 44, 20, 84, 0.66f},
                          {"l", 255, 250, 235, 0.42f},
                          {"w", 255, 250, 235, 0.82f}};

// Drawings name tones, not colours; this gives the tones of one colour their values.
std::string RulesOf(char letter, const std::string& color) {
    // A colour is a sign followed by six hex digits; an empty one adds no rules.
    if (color.empty()) return {};
    const int rgb = std::stoi(color.substr(1), nullptr, 16);
    std::string rules;
    for (const Tone& tone : Tones) {
        const auto mix = [&](int from, int to) {
            return static_cast<int>(std::lround(static_cast<float>(from) + static_cast<float>(to - from) * tone.share));
        };
        // For 'm', "#ff8000" and the tone "d", red is 255 - 211 * 0.34 = 183, green 91 and blue
        // 29. That gives #b75b1d, as the fill of .md, the stop-color of .smd and the stroke of
        // .omd.
        const std::string tint = fmt::format("#{:02x}{:02x}{:02x}", mix(rgb >> 16, tone.red),
                                             mix(rgb >> 8 & 255, tone.green), mix(rgb & 255, tone.blue));
        rules +=
            fmt::format(".{0}{1}{{fill:{2}}}.s{0}{1}{{stop-color:{2}}}.o{0}{1}{{stroke:{2}}}", letter, tone.name, tint);
    }
    return rules;
}

// Finds the ids that a piece needs from elsewhere: fill="url(#g1)" yields g1. The text has to come
// from TextOf, which puts attributes in double quotes, whatever the file used.
std::set<std::string> ReferencesIn(const std::string& xml) {
    std::set<std::string> found;
    for (const std::string_view start : {"href=\"#", "url(#"}) {
        for (auto at = xml.find(start); at != xml.npos; at = xml.find(start, at)) {
            at += start.size();
            found.insert(xml.substr(at, xml.find_first_of("\")", at) - at));
        }
    }
    return found;
}

std::string TextOf(const pugi::xml_node& node) {
    std::ostringstream text;
    node.print(text, "", pugi::format_raw);
    return text.str();
}

// An exact match wins over void*, so cairo's types get their own calls and the RsvgHandle goes to
// g_object_unref.
struct Unref {
    void operator()(void* object) const { g_object_unref(object); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
};

[[noreturn]] void Fail(GError* error) {
    // The text is copied first, since g_clear_error frees the message.
    const std::string text = error ? error->message : "unknown error";
    g_clear_error(&error);
    throw std::runtime_error(text);
}

using Surface = std::unique_ptr<cairo_surface_t, Unref>;

Surface Rasterise(const std::string& svg, const std::string& style, Vec2 size, int width, int height) {
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, Unref> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    if (!handle) Fail(error);
    if (!style.empty() &&
        !rsvg_handle_set_stylesheet(handle.get(), reinterpret_cast<const guint8*>(style.data()), style.size(), &error))
        Fail(error);
    Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    const std::unique_ptr<cairo_t, Unref> context(cairo_create(surface.get()));
    // Each axis has its own factor because the pixel sizes are rounded: 33 units at 1.5 are 50
    // pixels, so the factor is 50 / 33, and the frame fills the image exactly.
    cairo_scale(context.get(), width / static_cast<double>(size.x), height / static_cast<double>(size.y));
    const RsvgRectangle frame{0, 0, size.x, size.y};
    if (!rsvg_handle_render_document(handle.get(), context.get(), &frame, &error)) Fail(error);
    // Pending drawing must reach the memory before Trim reads it directly.
    cairo_surface_flush(surface.get());
    return surface;
}

struct Box {
    int left, top, right, bottom;
};

// Finds the smallest box around the pixels that aren't fully transparent, grown by one pixel where
// the image has room. Right and bottom are exclusive: visible columns 10 to 19 give 10 and 20, and
// after growing 9 and 21. The pitch counts pixels, not bytes.
Box Visible(const std::uint32_t* pixels, int pitch, int width, int height) {
    Box box{width, height, 0, 0};
    for (int y = 0; y < height; ++y) {
        const std::uint32_t* row = pixels + static_cast<std::ptrdiff_t>(y) * pitch;
        int left = 0, right = width;
        while (left < width && row[left] >> 24 == 0) ++left;
        // Past this point the row has a visible pixel, so the search from the right needs no
        // bound.
        if (left == width) continue;
        while (row[right - 1] >> 24 == 0) --right;
        box = {std::min(box.left, left), std::min(box.top, y), std::max(box.right, right), y + 1};
    }
    if (box.right == 0) throw std::runtime_error("nothing of it is visible");
    return {std::max(box.left - 1, 0), std::max(box.top - 1, 0), std::min(box.right + 1, width),
            std::min(box.bottom + 1, height)};
}

// Puts red into the lowest byte, which comes first in memory on a little-endian machine;
// 0xff112233 becomes 0xff332211.
std::uint32_t RedFirst(std::uint32_t argb) {
    return (argb & 0xff00ff00) | (argb >> 16 & 255) | (argb & 255) << 16;
}

SpritePixels Trim(cairo_surface_t* surface) {
    const int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
    const int pitch = cairo_image_surface_get_stride(surface) / 4;
    const auto* pixels = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface));
    if (!pixels) throw std::runtime_error("no memory for its pixels");
    const Box box = Visible(pixels, pitch, width, height);
    // A border of one pixel goes around the box, so that smooth sampling at its edge doesn't reach
    // foreign pixels. A box of 12 by 50 gives 14 by 52.
    SpritePixels result{.width = box.right - box.left + 2, .height = box.bottom - box.top + 2};
    result.pixels.resize(static_cast<std::size_t>(result.width) * result.height);
    std::uint32_t* to = result.pixels.data();
    for (int y = box.top - 1; y <= box.bottom; ++y) {
        // Where the box touches the image's edge, the border repeats the outermost pixels: row -1
        // is read as row 0, and row 50 of 50 as row 49.
        const std::uint32_t* row = pixels + static_cast<std::ptrdiff_t>(std::clamp(y, 0, height - 1)) * pitch;
        *to++ = RedFirst(row[std::max(box.left - 1, 0)]);
        to = std::transform(row + box.left, row + box.right, to, RedFirst);
        *to++ = RedFirst(row[std::min(box.right, width - 1)]);
    }
    const float w = static_cast<float>(width), h = static_cast<float>(height);
    // Leaves out the border: columns 9 to 21 of 100 give x = 0.09 and a width of 0.12.
    result.inside = {box.left / w, box.top / h, (box.right - box.left) / w, (box.bottom - box.top) / h};
    return result;
}

}  // namespace

// A file, taken apart: parsing the few parts of a sprite is much quicker than styling the whole file anew.
class SpriteArtist::Drawing {
public:
    explicit Drawing(const std::filesystem::path& path) : name_(path.filename().string()) {
        pugi::xml_document document;
        const auto result = document.load_file(path.c_str());
        pugi::xml_node root = document.document_element();
        if (!result || !root) throw std::runtime_error(fmt::format("{}: {}", name_, result.description()));
        // Svg writes xlink:href, so the root tag has to declare the prefix before its text is
        // taken.
        if (!root.attribute("xmlns:xlink")) root.append_attribute("xmlns:xlink") = "http://www.w3.org/1999/xlink";
        whole_ = TextOf(root);
        // Only the root's children and those directly in defs become pieces. What lies deeper
        // comes along in the text of the piece around it.
        for (const pugi::xml_node child : root.children()) {
            Keep(child);
            if (std::string_view(child.name()) == "defs")
                for (const pugi::xml_node definition : child.children()) Keep(definition);
        }
        while (root.first_child()) root.remove_child(root.first_child());
        // Without children the root is printed as one tag that ends in "/>". Cut off at that
        // slash, it stays open, and Svg closes it with ">".
        head_ = TextOf(root);
        head_.resize(head_.rfind('/'));
    }

    // The parts go into defs and are drawn by one use each, so later ones lie on top, and a part
    // that is listed twice is still defined once. Without parts the whole file is given.
    std::string Svg(const std::vector<SpritePart>& parts) const {
        if (parts.empty()) return whole_;
        std::set<std::string> used;
        std::string uses;
        for (const SpritePart& part : parts) {
            if (!pieces_.contains(part.id))
                throw std::runtime_error(fmt::format("{} has no part '{}'", name_, part.id));
            Collect(part.id, used);
            uses += fmt::format(R"xml(<use xlink:href="#{}" transform="translate({},{})"/>)xml", part.id, part.shift.x,
                                part.shift.y);
        }
        std::string svg = head_ + "><defs>";
        for (const std::string& id : used) svg += pieces_.at(id).xml;
        return svg + "</defs>" + uses + "</svg>";
    }

private:
    struct Piece {
        std::string xml;
        std::set<std::string> references;
    };

    void Keep(const pugi::xml_node& node) {
        const std::string id = node.attribute("id").value();
        // Nothing can refer to a node without an id, so it appears only in whole_.
        if (id.empty()) return;
        Piece piece{.xml = TextOf(node)};
        piece.references = ReferencesIn(piece.xml);
        // If an id occurs twice, emplace keeps the first.
        pieces_.emplace(id, std::move(piece));
    }

    void Collect(const std::string& id, std::set<std::string>& used) const {
        const auto piece = pieces_.find(id);
        // Marking the id before going on ends circles of references. Unknown ids are left out, so
        // Svg finds each id in used among the pieces.
        if (piece == pieces_.end() || !used.insert(id).second) return;
        for (const std::string& next : piece->second.references) Collect(next, used);
    }

    std::string name_, head_, whole_;
    std::map<std::string, Piece> pieces_;
};

SpriteArtist::SpriteArtist(std::filesystem::path folder) : folder_(std::move(folder)) {}
SpriteArtist::~SpriteArtist() = default;

// The lock is held while a file is parsed, so two threads don't parse it twice. The reference
// stays valid after it, since the map holds pointers. If parsing throws, the entry stays empty and
// the next call tries again.
const SpriteArtist::Drawing& SpriteArtist::Find(const std::string& file) {
    const std::lock_guard lock(mutex_);
    auto& drawing = drawings_[file];
    if (!drawing) drawing = std::make_unique<Drawing>(folder_ / file);
    return *drawing;
}

SpritePixels SpriteArtist::Draw(const SpriteRecipe& recipe, float pixelsPerUnit) {
    const float scale = pixelsPerUnit * recipe.resolution;
    const auto pixels = [scale](float units) {
        // Even a tiny sprite gets one pixel; the upper limit applies to each side by itself.
        return std::clamp(static_cast<int>(std::lround(units * scale)), 1, LargestPicture);
    };
    const std::string svg = Find(recipe.file).Svg(recipe.parts);
    const std::string style = RulesOf('m', recipe.main) + RulesOf('a', recipe.accent);
    // The surface lives until the end of this statement, and Trim copies what it needs.
    return Trim(Rasterise(svg, style, recipe.size, pixels(recipe.size.x), pixels(recipe.size.y)).get());
}

}  // namespace kelvrax::engine
