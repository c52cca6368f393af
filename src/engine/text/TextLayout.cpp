/*
 * Turns a string with tags into letters that each have a position. Read fills the letters and the
 * paragraphs, Fit chooses the size and the lines, and Place sets positions and bounds; each step
 * needs the results of the one before. Measure stops after Fit, as a size needs no positions.
 * Lines are index ranges into the letters with widths at size 1, so another size means a
 * multiplication and not a new reading.
 */
#include "engine/text/TextLayout.h"

#include <charconv>

#include "engine/base/Utf8.h"
#include "engine/text/Font.h"

namespace kelvrax::engine {
namespace {

constexpr std::u32string_view NeverFirst = U"，。、！？：；）》」』】”’…·%,.!?:;)]}", NeverLast = U"（《「『【“‘([{";
// Wrapped text of size 40 is tried at 40, 38 and so on down to 28, which is LeastPart of it.
// Tolerance is in the node's units and lets a text pass that is too large by a trifle.
constexpr float LeastPart = 0.7f, SmallerBy = 2, Tolerance = 1;
constexpr float TinyPart = 0.4f;  // of names that are too long: better small than over their neighbours

// Takes in everything from U+2E80 on, so Japanese kana and Korean syllables break like Chinese
// too.
bool IsChinese(char32_t letter) {
    return letter > 0x2E7F;
}
bool Holds(std::u32string_view letters, char32_t letter) {
    return letters.find(letter) != letters.npos;
}

// A line may end after a space or on either side of a Chinese letter, unless the punctuation lists
// forbid it. A space itself doesn't begin a line: it stays at the end of the one before.
bool MayBreak(char32_t before, char32_t letter) {
    if (letter == ' ' || !(before == ' ' || IsChinese(before) || IsChinese(letter))) return false;
    return !Holds(NeverFirst, letter) && !Holds(NeverLast, before);
}

// What tags have set for the letters that follow. An inner tag's end brings back what the outer one had set.
class Tags {
public:
    explicit Tags(float size) : size_(size) {}

    // Takes a tag from the start of the text; false: there is none.
    bool Take(std::string_view& text) {
        if (TakeWord(text, "</color>")) return End(colors_);
        if (TakeWord(text, "</size>")) return End(parts_);
        // The search for the end is kept short, so a lone '<' in a long text isn't paired with
        // some distant '>'.
        const std::size_t end = text.substr(0, 24).find('>');
        if (end == text.npos) return false;
        const std::string_view tag = text.substr(0, end);
        // The colour keeps its '#' for Parse. Begin opens nothing when the value can't be read,
        // and the text is then left untouched for Read to show.
        if (!(tag.starts_with("<color=#") && Begin(colors_, Color::Parse(tag.substr(7)))) &&
            !(tag.starts_with("<size=") && Begin(parts_, PartOf(tag.substr(6)))))
            return false;
        text.remove_prefix(end + 1);
        return true;
    }
    std::optional<Color> CurrentColor() const { return colors_.empty() ? std::optional<Color>() : colors_.back(); }
    float CurrentPart() const { return parts_.empty() ? 1 : parts_.back(); }

private:
    static bool TakeWord(std::string_view& text, std::string_view word) {
        if (!text.starts_with(word)) return false;
        text.remove_prefix(word.size());
        return true;
    }
    template <class T>
    static bool Begin(std::vector<T>& open, const std::optional<T>& value) {
        if (value) open.push_back(*value);
        return value.has_value();
    }
    template <class T>
    static bool End(std::vector<T>& open) {
        // With nothing open, the end tag is still taken and so not shown.
        if (!open.empty()) open.pop_back();
        return true;
    }
    // <size=50> in a text of size 40 gives 1.25, so the letter shrinks along with the text when
    // that is fitted. The number must fill the tag: 50px is refused, as is anything above 1000.
    std::optional<float> PartOf(std::string_view digits) const {
        unsigned size = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), size);
        if (error != std::errc() || end != digits.data() + digits.size() || size > 1000) return {};
        return size_ > 0 ? static_cast<float>(size) / size_ : 1;
    }

    float size_;
    std::vector<Color> colors_;
    std::vector<float> parts_;
};

bool TakeLineBreak(std::string_view& text) {
    const std::size_t length = text.starts_with('\n') ? 1 : text.starts_with("\\n") ? 2 : 0;
    text.remove_prefix(length);
    return length > 0;
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style, const Rect& room) {
    Read(text, style.size);
    Fit(style, room.w, room.h);
    Place(style, room);
}

Vec2 TextLayout::Measure(std::string_view text, const TextStyle& style, float width) {
    TextLayout layout;
    layout.Read(text, style.size);
    layout.Fit(style, width, Unbounded);
    // The height is unbounded in Fit, so wrapping keeps the full size: three lines at 40 ask for
    // 150. The width is capped, since one long letter or the tolerance can exceed it.
    return {std::min(width, layout.Widest() * layout.size_),
            static_cast<float>(layout.lines_.size()) * style.size * LineHeight};
}

void TextLayout::Read(std::string_view text, float size) {
    letters_.reserve(text.size());
    Tags tags(size);
    std::size_t from = 0;
    while (!text.empty()) {
        if (TakeLineBreak(text)) {
            paragraphs_.push_back(LineOf(from, letters_.size()));
            from = letters_.size();
        } else if (!(text[0] == '<' && tags.Take(text))) {
            const char32_t letter = Utf8::Take(text);
            // Control characters are dropped here, among them the one that Texts::Plain puts
            // behind '<' and '\\'.
            if (letter >= ' ') letters_.push_back({letter, tags.CurrentPart(), tags.CurrentColor(), {}});
        }
    }
    // Added even when empty, so an empty text has one line and a final line break opens another.
    paragraphs_.push_back(LineOf(from, letters_.size()));
}

TextLayout::Line TextLayout::LineOf(std::size_t from, std::size_t to) const {
    Line line{from, to};
    for (std::size_t i = from; i < to; ++i) line.width += Font::Get().Advance(letters_[i].code) * letters_[i].part;
    return line;
}

float TextLayout::Widest() const {
    float widest = 0;
    for (const Line& line : lines_) widest = std::max(widest, line.width);
    return widest;
}

void TextLayout::Fit(const TextStyle& style, float width, float height) {
    size_ = style.size;
    const float smallest = style.size * LeastPart;
    if (style.fit == TextFit::Wrap) {
        for (;; size_ -= SmallerBy) {
            // Line widths are at size 1, so the room is divided instead: 400 units at size 40 are
            // 10.
            Wrap(width / size_);
            fits_ = static_cast<float>(lines_.size()) * size_ * LineHeight <= height + 2 * Tolerance;
            if (fits_ || size_ - SmallerBy < smallest) return;
        }
    }
    lines_ = paragraphs_;
    const float widest = Widest() * size_;
    if (widest <= width + Tolerance) return;
    // With size 40, a widest line of 500 and 300 of room, the size becomes 24 and fits_ is false,
    // as 28 would still be too wide. A text that scrolls stops at 28 and stays wider than its
    // room.
    fits_ = style.fit == TextFit::Shrink && widest * LeastPart <= width + Tolerance;
    if (style.fit == TextFit::Shrink)
        size_ = std::max(size_ * width / widest, width > 0 && !style.scrolls ? style.size * TinyPart : smallest);
}

void TextLayout::Wrap(float room) {
    lines_.clear();
    for (const Line& paragraph : paragraphs_) WrapParagraph(paragraph, room);
}

void TextLayout::WrapParagraph(Line paragraph, float room) {
    // An empty paragraph needs this way out: the loop below would add no line for it, and blank
    // lines would vanish.
    if (paragraph.width <= room || paragraph.from == paragraph.to) {
        lines_.push_back(paragraph);
        return;
    }
    std::size_t from = paragraph.from;
    while (from < paragraph.to) {
        std::size_t cut = from, i = from;
        for (float used = 0; i < paragraph.to; ++i) {
            const char32_t letter = letters_[i].code;
            if (i > from && MayBreak(letters_[i - 1].code, letter)) cut = i;
            used += Font::Get().Advance(letter) * letters_[i].part;
            // Spaces may run over, as they don't count at a line's end. The first letter is taken
            // however narrow the room is, or the outer loop would not get on.
            if (used > room + 1e-5f && letter != ' ' && i > from) break;
        }
        if (i == paragraph.to) cut = i;
        // With no break allowed so far, the word is cut before the letter that ran over.
        if (cut == from) cut = i;  // one long word
        std::size_t end = cut;
        while (end > from && letters_[end - 1].code == ' ') --end;
        // If each letter of "ab cd" is 0.5 wide and the room is 2, d runs over and the cut falls
        // before c. The line keeps its space but has width 1.
        lines_.push_back({from, cut, LineOf(from, end).width});  // spaces at its end don't count
        from = cut;
    }
}

void TextLayout::Place(const TextStyle& style, const Rect& room) {
    // Relies on the order of TextAlign: Start, Middle and End become 0, 0.5 and 1 of the free
    // room. Where the text is larger than its room that share is negative, and a middled text
    // sticks out equally on both sides.
    const auto part = [](TextAlign align) { return static_cast<float>(align) / 2; };
    const float height = static_cast<float>(lines_.size()) * size_ * LineHeight, widest = Widest() * size_;
    float top = room.Top() - (room.h - height) * part(style.down);
    bounds_ = {room.x + (room.w - widest) * part(style.across), top - height, widest, height};
    for (const Line& line : lines_) {
        float x = room.x + (room.w - line.width * size_) * part(style.across);
        for (std::size_t i = line.from; i < line.to; ++i) {
            // Letters of different sizes in one line share this baseline; y grows upwards.
            letters_[i].at = {x, top - size_ * Baseline};
            x += Font::Get().Advance(letters_[i].code) * letters_[i].part * size_;
        }
        top -= size_ * LineHeight;
    }
}

}  // namespace kelvrax::engine
