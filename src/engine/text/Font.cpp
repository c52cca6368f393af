/*
 * Wraps one FreeType face, opened at the first call of Get and shared by all callers. Has, Advance
 * and Draw each look a letter up through GlyphOf, which may put a plainer letter in its place, so
 * the three agree on what is shown. Draw then turns the shape into coverage with Rasterised and,
 * for an outline, spreads it with Widened. Draw changes the size and the loaded glyph of the
 * shared face, so calls have to come one after another.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_FREETYPE_H
#include FT_GLYPH_H

#include <cmath>
#include <stdexcept>
#include <string_view>

namespace kelvrax::engine {
namespace {

// The package fonts-noto-cjk puts it there. The file holds one face a region; they draw some letters differently.
constexpr const char* File = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
constexpr FT_Long SimplifiedChinese = 2;

LetterPicture Rasterised(FT_GlyphSlot slot) {
    FT_Glyph glyph = nullptr;
    // FreeType returns 0 for success, so a true condition is an error here and below.
    if (FT_Get_Glyph(slot, &glyph)) return {};
    LetterPicture picture;
    // On success this frees the shape and puts the bitmap into `glyph`; on an error the shape
    // stays. Either way one FT_Done_Glyph is right.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture = {static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), drawn->left, drawn->top, {}};
        for (unsigned row = 0; row < bitmap.rows; ++row) {
            // Copied row by row, because `pitch`, the distance between rows in memory, can differ
            // from the width.
            const unsigned char* line = bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch;
            picture.coverage.insert(picture.coverage.end(), line, line + bitmap.width);
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}

// Each pixel on the letter's edge becomes a round spot: to widen the shape itself takes several times as long.
LetterPicture Widened(const LetterPicture& plain, float outline) {
    const int reach = static_cast<int>(std::ceil(outline)), side = 2 * reach + 1;
    // Values beyond 0 to 255 are kept on purpose. With outline 1.5, distance 1 gives 128 and
    // distance 2 gives -128; a full edge pixel adds 255, so the first is covered wholly and the
    // second by 127.
    std::vector<int> spot;  // what a pixel covers around itself, before its own coverage is added
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x)
            spot.push_back(static_cast<int>(std::lround((outline - std::hypot(x, y)) * 255)));
    // `top` counts upwards, so it grows where `left` shrinks.
    LetterPicture wide{plain.width + 2 * reach, plain.height + 2 * reach, plain.left - reach, plain.top + reach, {}};
    wide.coverage.resize(static_cast<std::size_t>(wide.width) * wide.height);
    const auto empty = [&plain](int x, int y) {
        // Outside the picture counts as empty, so pixels at its border belong to the edge.
        return x < 0 || y < 0 || x >= plain.width || y >= plain.height || plain.At(x, y) == 0;
    };
    for (int y = 0; y < plain.height; ++y) {
        for (int x = 0; x < plain.width; ++x) {
            const int own = plain.At(x, y);
            if (own == 0) continue;
            // A pixel with four neighbours lies inside; what is around it is left to the spots of
            // the edge, which saves most of the work.
            if (!empty(x - 1, y) && !empty(x + 1, y) && !empty(x, y - 1) && !empty(x, y + 1)) {
                wide.At(x + reach, y + reach) = 255;
                continue;
            }
            for (int row = 0; row < side; ++row) {
                // The spot begins `reach` left of and above the pixel, which cancels the shift of
                // the wider picture.
                std::uint8_t* pixel = &wide.At(x, y + row);
                for (int column = 0; column < side; ++column) {
                    const int covered = std::min(spot[row * side + column] + own, 255);
                    // The larger value wins instead of the sum, so overlapping spots don't make
                    // the soft rim harder. Negative values never win.
                    if (covered > pixel[column]) pixel[column] = static_cast<std::uint8_t>(covered);
                }
            }
        }
    }
    return wide;
}

// The font lacks many letters of Turkish, Polish or Greek names: they lose their marks rather than become a box.
FT_UInt GlyphOf(FT_Face face, char32_t letter) {
    constexpr char32_t First = 0x100;
    constexpr std::string_view Plain =
        "AaAaAaCcCcCcCcDdDdEeEeEeEeEeGgGgGgGgHhHhIiIiIiIiIiIiJjKkkLlLlLlLlLlNnNnNnnNnOoOoOoOoRrRrRrSsSsSsSsTtTtTt"
        "UuUuUuUuUuUuWwYyYZzZzZzs";
    // One letter for each code from U+0100 to U+017F: Ł is U+0141, so place 65, where L stands. A
    // letter too few would shift all that follow.
    static_assert(Plain.size() == 0x80);
    constexpr std::u32string_view Others = U"ȘșȚțΆΈΉΊΌΎΏΪΫάέήίόύώϊϋΐΰІіЇїЄєҐґЎўЈј",
                                  Alike = U"SsTtΑΕΗΙΟΥΩΙΥαεηιουωιυιυIiÏïЕеГгУуJj";
    static_assert(Others.size() == Alike.size());
    // The letter's own glyph comes first; 0 means that the font has none.
    const FT_UInt glyph = FT_Get_Char_Index(face, letter);
    if (glyph != 0) return glyph;
    if (const std::size_t other = Others.find(letter); other != Others.npos)
        return FT_Get_Char_Index(face, Alike[other]);
    if (letter < First || letter >= First + Plain.size()) return glyph;
    return FT_Get_Char_Index(face, static_cast<FT_ULong>(Plain[letter - First]));
}

}  // namespace

struct Font::Library {
    FT_Library library = nullptr;
    FT_Face face = nullptr;

    Library() {
        // The face is opened only if the library has started.
        if (FT_Init_FreeType(&library) || FT_New_Face(library, File, SimplifiedChinese, &face))
            throw std::runtime_error(
                fmt::format("The font {} can't be read; the package fonts-noto-cjk brings it.", File));
    }
    // This closes the face too.
    ~Library() { FT_Done_FreeType(library); }
};

Font::Font() : library_(std::make_shared<Library>()), advances_(0x10000, -1) {}

Font& Font::Get() {
    // If the constructor throws, the next call tries again.
    static Font font;
    return font;
}

bool Font::Has(char32_t letter) const {
    // True also for letters that are shown without their marks.
    return GlyphOf(library_->face, letter) != 0;
}

float Font::Advance(char32_t letter) {
    const bool kept = letter < advances_.size();
    if (kept && advances_[letter] >= 0) return advances_[letter];
    const FT_Face face = library_->face;
    FT_Fixed units = 0;
    // Unscaled units, divided by those of the em: 500 of 1000 give 0.5, which is 20 pixels at size
    // 40.
    FT_Get_Advance(face, GlyphOf(face, letter), FT_LOAD_NO_SCALE, &units);
    const float advance = static_cast<float>(units) / static_cast<float>(face->units_per_EM);
    if (kept) advances_[letter] = advance;
    return advance;
}

LetterPicture Font::Draw(char32_t letter, int pixels, float outline) {
    const FT_Face face = library_->face;
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixels));
    if (FT_Load_Glyph(face, GlyphOf(face, letter), FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
    const LetterPicture plain = Rasterised(face->glyph);
    // A space has no pixels. Widening would give it a picture of clear ones, while an empty
    // coverage tells the caller that there is nothing to store.
    const bool isBlank = plain.coverage.empty();
    return outline > 0 && !isBlank ? Widened(plain, outline) : plain;
}

}  // namespace kelvrax::engine
