// Shows a text in its node: on screens inside the node's rectangle, in the world around the node's position.
// It says a ready text, or a term that follows the language; Texts::Fill puts the values in.
// Lays itself out again only when something has changed.
#pragma once

#include <fmt/core.h>

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextStyle.h"

namespace kelvrax::engine {

class Label : public Component {
public:
    Label() = default;
    explicit Label(std::string text, const TextStyle& style = {}) : style_(style), source_(std::move(text)) {}

    void SetText(std::string text);        // this and a new term end a countdown
    void SetPlain(std::string_view text);  // what players write: tags are shown as they stand; in terms: Texts::Plain
    void SetTerm(std::string term, std::vector<std::string> values);
    template <class... A>
    void SetTerm(std::string term, const A&... values) {  // SetTerm("Home/Daily limit:", 3)
        SetTerm(std::move(term), std::vector<std::string>{fmt::format("{}", values)...});
    }
    void SetValues(std::vector<std::string> values);
    void SetValue(std::string value);  // the only one of the term; without a term all of the text
    // For layouts, which say in any order what belongs together: values and countdown stay.
    void SetPattern(std::string text, bool isTerm);
    const std::string& Term() const { return term_; }  // empty while a ready text is shown
    const std::string& Text() const;                   // as it is shown, with its tags

    // Counts down in real time, in place of {0} (the values follow from {1}); alone where there is no other text.
    void SetSeconds(double seconds);
    void StopSeconds();
    double Seconds() const;  // left; 0 without a countdown

    void SetVisibleLetters(std::optional<int> count);  // for texts that appear letter by letter; none: all
    int LetterCount() const;                           // tags don't count

    void SetStyle(const TextStyle& style);
    const TextStyle& Style() const { return style_; }
    void SetSize(float size);
    void SetColor(Color color);
    Color GetColor() const { return style_.color; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    float Alpha() const { return alpha_; }

    // What the text asks for; with a width, how high it gets where it wraps.
    Vec2 PreferredSize(float width = TextLayout::Unbounded) const;
    const TextLayout& Layout() const;  // in the node's coordinates

protected:
    void OnPaint(Painter& painter) override;

private:
    void Renew();          // it says something else, which may need more or less room
    void Refresh() const;  // the shown text, after a change of language or of the seconds
    Color Tone(Color color) const;

    TextStyle style_;
    std::string source_, term_;
    std::vector<std::string> values_;
    std::optional<double> endsAt_;  // in the clock's real seconds
    std::optional<int> visible_;
    float alpha_ = 1;

    // Follows from the above.
    mutable std::string text_;
    mutable TextLayout layout_;
    mutable Rect room_;
    mutable std::int64_t shownSeconds_ = -1;
    mutable int language_ = -1;
    mutable bool textStale_ = true, layoutStale_ = true;
};

}  // namespace kelvrax::engine
