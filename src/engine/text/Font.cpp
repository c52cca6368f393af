#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <cmath>
#include <stdexcept>
#include <string_view>

namespace kelvrax::engine {
namespace {

// The package fonts-noto-cjk puts it there. The file holds one face a region; they draw some letters differently.
constexpr const char* File = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
constexpr FT_Long SimplifiedChinese = 2;

LetterPicture Rasterised(FT_GlyphSlot slot, FT_Stroker stroker = nullptr) {
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(slot, &glyph)) return {};
    if (stroker) FT_Glyph_Stroke(&glyph, stroker, true);
    LetterPicture picture;
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture = {static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), drawn->left, drawn->top, {}};
        for (unsigned row = 0; row < bitmap.rows; ++row) {
            const unsigned char* line = bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch;
            picture.coverage.insert(picture.coverage.end(), line, line + bitmap.width);
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}

// The font lacks many letters of Turkish, Polish or Czech names: they lose their marks rather than become a box.
FT_UInt GlyphOf(FT_Face face, char32_t letter) {
    constexpr char32_t First = 0x100;
    constexpr std::string_view Plain =
        "AaAaAaCcCcCcCcDdDdEeEeEeEeEeGgGgGgGgHhHhIiIiIiIiIiIiJjKkkLlLlLlLlLlNnNnNnnNnOoOoOoOoRrRrRrSsSsSsSsTtTtTt"
        "UuUuUuUuUuUuWwYyYZzZzZzs";
    static_assert(Plain.size() == 0x80);
    const FT_UInt glyph = FT_Get_Char_Index(face, letter);
    if (glyph != 0 || letter < First || letter >= First + Plain.size()) return glyph;
    return FT_Get_Char_Index(face, static_cast<FT_ULong>(Plain[letter - First]));
}

}  // namespace

struct Font::Library {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;

    Library() {
        if (FT_Init_FreeType(&library) || FT_New_Face(library, File, SimplifiedChinese, &face) ||
            FT_Stroker_New(library, &stroker))
            throw std::runtime_error(
                fmt::format("The font {} can't be read; the package fonts-noto-cjk brings it.", File));
    }
    ~Library() {
        FT_Stroker_Done(stroker);
        FT_Done_FreeType(library);
    }
};

Font::Font() : library_(std::make_shared<Library>()), advances_(0x10000, -1) {}

Font& Font::Get() {
    static Font font;
    return font;
}

float Font::Advance(char32_t letter) {
    const bool kept = letter < advances_.size();
    if (kept && advances_[letter] >= 0) return advances_[letter];
    const FT_Face face = library_->face;
    FT_Fixed units = 0;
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
    if (outline <= 0) return plain;
    // The stroke lies on both sides of the letter's edge; what it leaves open inside is filled with the letter itself.
    FT_Stroker_Set(library_->stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                   0);
    LetterPicture picture = Rasterised(face->glyph, library_->stroker);
    for (int y = 0; y < plain.height; ++y)
        for (int x = 0; x < plain.width; ++x) {
            std::uint8_t& pixel = picture.At(x + plain.left - picture.left, y + picture.top - plain.top);
            pixel = std::max(pixel, plain.At(x, y));
        }
    return picture;
}

}  // namespace kelvrax::engine
