// Where each letter of a text goes. Needs the font's measures but no window, so layout works in tests and battles.
// Rich texts know <color=#d8442a>…</color>, <size=50>…</size> and \n; other tags, and broken ones, are shown as they
// are.
#pragma once

#include <limits>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/text/TextStyle.h"

namespace kelvrax::engine {

class TextLayout {
public:
    static constexpr float LineHeight = 1.25f;  // of the size
    static constexpr float Baseline = 1;        // below the line's top
    static constexpr float Unbounded = std::numeric_limits<float>::max();

    struct Letter {
        char32_t code = 0;
        float part = 1;              // of the text's size
        std::optional<Color> color;  // its own, from a tag
        Vec2 at;                     // where its baseline starts
    };

    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle& style, const Rect& room);

    // The room that the text asks for: its widest line, or less where it wraps at `width`.
    static Vec2 Measure(std::string_view text, const TextStyle& style, float width = Unbounded);

    const std::vector<Letter>& Letters() const { return letters_; }
    float Size() const { return size_; }  // after fitting
    bool Fits() const { return fits_; }  // false: too large for its room, even at the smallest size that reads well
    Rect Bounds() const { return bounds_; }

private:
    struct Line {
        std::size_t from = 0, to = 0;
        float width = 0;  // at size 1
    };

    void Read(std::string_view text, float size);
    void Wrap(float room);
    void WrapParagraph(Line paragraph, float room);
    void Fit(const TextStyle& style, float width, float height);
    void Place(const TextStyle& style, const Rect& room);
    float Widest() const;
    Line LineOf(std::size_t from, std::size_t to) const;

    std::vector<Letter> letters_;
    std::vector<Line> paragraphs_, lines_;
    float size_ = 0;
    bool fits_ = true;
    Rect bounds_;
};

}  // namespace kelvrax::engine
