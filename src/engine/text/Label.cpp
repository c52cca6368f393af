/*
 * Turns a label's text or term, its values and its countdown into painted letters. The setters
 * store their input and mark what is stale; reading or painting brings it up to date. Refresh
 * makes the shown string, Layout places its letters in the node's rectangle, and OnPaint draws
 * them. Refresh has to run before the layout is judged, since a new string makes the layout stale
 * too. A countdown is kept as its end time, so nothing has to count it down.
 */
#include "engine/text/Label.h"

#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Standing.h"
#include "engine/scene/Node.h"
#include "engine/text/Glyphs.h"
#include "engine/text/Texts.h"

namespace kelvrax::engine {
namespace {

// The letters' colours change over this part of the line, measured from the baseline.
constexpr float GradientTop = 0.88f, GradientBottom = -0.12f;

// 86399 seconds give 23:59:59 and 90061 give 1d 01:01:01.
std::string Remaining(std::int64_t seconds) {
    const std::int64_t days = seconds / 86400, rest = seconds % 86400;
    std::string clock = fmt::format("{:02}:{:02}:{:02}", rest / 3600, rest / 60 % 60, rest % 60);
    if (days == 0) return clock;
    return fmt::format("{}{} {}", days, Texts::ReadsChinese() ? "天" : "d", clock);
}

Color Mixed(Color from, Color to, float part) {
    return {from.r + (to.r - from.r) * part, from.g + (to.g - from.g) * part, from.b + (to.b - from.b) * part,
            from.a + (to.a - from.a) * part};
}

}  // namespace

void Label::Renew() {
    textStale_ = true;
    GetNode().Reshape();
}

void Label::SetText(std::string text) {
    // The same source reads differently with values or a countdown, so both must be absent before
    // the call can be skipped.
    if (term_.empty() && source_ == text && values_.empty() && !endsAt_) return;
    values_.clear();
    endsAt_.reset();
    SetPattern(std::move(text), false);
}

void Label::SetPlain(std::string_view text) {
    SetText(Texts::Plain(text));
}

void Label::SetTerm(std::string term, std::vector<std::string> values) {
    values_ = std::move(values);
    endsAt_.reset();
    SetPattern(std::move(term), true);
}

// One of the two strings is emptied here; Refresh and SetValue take the term if it isn't empty,
// else the source.
void Label::SetPattern(std::string text, bool isTerm) {
    (isTerm ? term_ : source_) = std::move(text);
    (isTerm ? source_ : term_).clear();
    Renew();
}

void Label::SetValues(std::vector<std::string> values) {
    if (values_ == values) return;
    values_ = std::move(values);
    Renew();
}

void Label::SetValue(std::string value) {
    // SetValues keeps a countdown, which would go on taking {0} and push this value to {1}.
    if (endsAt_) StopSeconds();
    if (term_.empty())
        SetText(std::move(value));
    else
        SetValues({std::move(value)});
}

void Label::SetSeconds(double seconds) {
    endsAt_ = Clock::RealNow() + seconds;
    Renew();
}

void Label::StopSeconds() {
    endsAt_.reset();
    Renew();
}

double Label::Seconds() const {
    return endsAt_ ? std::max(0.0, *endsAt_ - Clock::RealNow()) : 0;
}

void Label::SetVisibleLetters(std::optional<int> count) {
    // Limits the painting, not the layout, so letters already shown stay in place as more appear.
    visible_ = count;
}

int Label::LetterCount() const {
    return static_cast<int>(Layout().Letters().size());
}

void Label::SetStyle(const TextStyle& style) {
    if (style_ == style) return;
    style_ = style;
    layoutStale_ = true;
    GetNode().Reshape();
}

void Label::SetSize(float size) {
    TextStyle style = style_;
    style.size = size;
    SetStyle(style);
}

void Label::SetColor(Color color) {
    // Needs no new layout: the letters there hold colours from tags alone, and OnPaint reads this
    // one as it paints.
    style_.color = color;
}

void Label::Refresh() const {
    // Rounded up, so 0.2 seconds left still read 00:00:01. Without a countdown it is -1, which no
    // countdown gives, so starting or ending one is noticed.
    const std::int64_t seconds = endsAt_ ? static_cast<std::int64_t>(std::ceil(Seconds())) : -1;
    const bool stale = textStale_ || seconds != shownSeconds_ || (!term_.empty() && language_ != Texts::Version());
    if (!stale) return;
    textStale_ = false;
    shownSeconds_ = seconds;
    language_ = Texts::Version();
    std::vector<std::string> values = values_;
    if (endsAt_) values.insert(values.begin(), Remaining(seconds));
    const std::string& text = term_.empty() ? source_ : Texts::Get(term_);
    // With an empty text, {0} shows the countdown alone, where Fill would add the other values
    // behind it. Without values Fill isn't called and braces stay as written.
    text_ = values.empty() ? text : Texts::Fill(endsAt_ && text.empty() ? "{0}" : text, values);
    layoutStale_ = true;
}

const std::string& Label::Text() const {
    Refresh();
    return text_;
}

const TextLayout& Label::Layout() const {
    Refresh();
    const Rect room = GetNode().LocalRect();
    // The rectangle belongs to the node and can change without a call to the label, so it is
    // compared each time.
    if (layoutStale_ || room != room_) {
        layout_ = TextLayout(text_, style_, room);
        room_ = room;
        layoutStale_ = false;
    }
    return layout_;
}

Vec2 Label::PreferredSize(float width) const {
    return TextLayout::Measure(Text(), style_, width);
}

Color Label::Tone(Color color) const {
    color.a *= alpha_;
    return color;
}

void Label::OnPaint(Painter& painter) {
    if (alpha_ <= 0) return;
    // Read before Layout, which may renew text_. From 1d 00:00:00 to 23:59:59 the length drops
    // from 11 bytes to 8; a tick that keeps the length asks for no reshaping.
    const std::size_t before = text_.size();
    const TextLayout& layout = Layout();
    if (endsAt_ && text_.size() != before) GetNode().Reshape();  // its last day has begun
    const Standing standing(painter, GetNode(), {});
    const float pixels = painter.PixelsPerUnit(), size = layout.Size();
    const Rect lines = layout.Bounds();
    if (!painter.Shows({lines.x - size, lines.y - size, lines.w + 2 * size, lines.h + 2 * size})) return;
    const std::size_t count =
        std::min(layout.Letters().size(),
                 static_cast<std::size_t>(std::max(0, visible_.value_or(std::numeric_limits<int>::max()))));
    const std::span letters(layout.Letters().data(), count);

    // Letters that begin on a pixel and keep the size in which they were drawn are sharp.
    const Vec2 start{layout.Bounds().x, layout.Bounds().y};
    const std::optional<Vec2> onPixel = painter.OnPixel(start);
    // Rounds the distance from the common start, not each position by itself. At 2 pixels per
    // unit, 3.3 units are 6.6 pixels, rounded to 7, which gives 3.5 units.
    const auto place = [&](Vec2 at) {
        if (!onPixel) return at;
        const Vec2 distance = (at - start) * pixels;
        return *onPixel + Vec2{std::round(distance.x), std::round(distance.y)} * (1 / pixels);
    };
    const auto paint = [&](const TextLayout::Letter& letter, float outline, float lower, auto toneAt) {
        const float own = size * letter.part;
        const Glyph& glyph = Glyphs::Find(letter.code, own * pixels, outline * pixels);
        if (!glyph.page) return;
        // A glyph drawn at 30 texels serves 30.4 pixels unscaled, one texel to a pixel. One that
        // is further off is scaled to the wanted size.
        const bool exact = onPixel && std::abs(own * pixels - glyph.size) <= 0.5f;
        const float scale = exact ? 1 / pixels : own / glyph.size;
        const Vec2 at = place({letter.at.x, letter.at.y - lower}) + Vec2{glyph.box.x, glyph.box.y} * scale;
        const Rect box{at.x, at.y, glyph.box.w * scale, glyph.box.h * scale};
        painter.Quad(*glyph.page, glyph.texels, box, toneAt(box.Top() - letter.at.y), toneAt(box.y - letter.at.y));
    };

    const auto behind = [tone = Tone(style_.outlineColor)](float) { return tone; };
    // Each layer is finished for all letters before the next begins, so no outline or shadow
    // covers a neighbour's face.
    if (style_.shadow != 0)
        for (const auto& letter : letters) paint(letter, style_.outline, style_.shadow, behind);
    if (style_.outline > 0)
        for (const auto& letter : letters) paint(letter, style_.outline, 0, behind);
    for (const auto& letter : letters) {
        const Color top = Tone(letter.color.value_or(style_.color));
        const Color bottom = letter.color || !style_.color2 ? top : Tone(*style_.color2);
        // At size 40 the top colour holds from 35.2 above the baseline, the bottom one from 4.8
        // below it; 15.2 above is halfway. The text's size counts here, not that of a tagged
        // letter.
        paint(letter, 0, 0, [&](float above) {
            return Mixed(top, bottom,
                         std::clamp((GradientTop - above / size) / (GradientTop - GradientBottom), 0.0f, 1.0f));
        });
    }
}

}  // namespace kelvrax::engine
