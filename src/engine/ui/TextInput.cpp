#include "engine/ui/TextInput.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/device/Device.h"
#include "engine/draw/Painter.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "engine/text/Texts.h"

namespace kelvrax::engine {
namespace {

constexpr float HintAlpha = 0.5f, CaretWidth = 4;
constexpr Color ChosenColor = Color::Hex(0x4f9dff, 0.4f);

std::u32string OneLine(const std::string& text) {
    std::u32string letters = Utf8::Decode(text);
    std::erase_if(letters, [](char32_t letter) { return letter < ' '; });
    return letters;
}

// Copied lines and columns, with a blank between them.
std::string SideBySide(std::string text) {
    text.erase(0, text.find_first_not_of("\t\r\n"));
    text.erase(text.find_last_not_of("\t\r\n") + 1);
    std::erase(text, '\r');
    std::ranges::replace(text, '\n', ' ');
    std::ranges::replace(text, '\t', ' ');
    return text;
}

// Also those that Chinese keyboards type, as wide as a letter, and Korean letters without a picture.
bool IsBlank(char32_t letter) {
    constexpr std::u32string_view Blanks = U"\u00a0\u115f\u1160\u3000\u3164\uffa0";
    return Blanks.find(letter) != Blanks.npos || (letter >= U'\u2000' && letter <= U'\u200a');
}

}  // namespace

void TextInput::OnCreate() {
    label_ = &GetNode().Add<Label>("", TextStyle{.scrolls = true});  // painted between OnPaint and OnPainted
}

std::string TextInput::Text() const {
    return Utf8::Encode(text_);
}

void TextInput::Set(const std::string& text, bool notify) {
    std::u32string letters = OneLine(text);
    if (most_ > 0 && letters.size() > most_) letters.resize(most_);
    const bool changes = letters != text_;
    text_ = std::move(letters);
    MoveTo(text_.size(), false);
    if (const auto listener = changed_; listener && changes && notify) listener(Text());
}

void TextInput::SetHint(std::string term) {
    hint_ = std::move(term);
    Show();
}

void TextInput::SetMost(std::size_t letters) {
    most_ = letters;
}

void TextInput::Show() {
    std::u32string shown = text_;
    if (typing_) shown.insert(caret_, Utf8::Decode(composing_));
    const bool empty = shown.empty() && !typing_;
    label_->SetAlpha(empty ? HintAlpha : 1);
    if (empty && Texts::Has(hint_))
        label_->SetTerm(hint_);
    else
        label_->SetPlain(empty ? hint_ : Utf8::Encode(shown));
}

void TextInput::Begin() {
    if (typing_) return;
    typing_ = true;
    before_ = Text();
    const Affine toScreen = GetNode().WorldMatrix();
    const Rect area = GetNode().LocalRect();
    const Vec2 low = toScreen * Vec2{area.x, area.y}, high = toScreen * Vec2{area.Right(), area.Top()};
    Input::BeginTyping({low.x, low.y, high.x - low.x, high.y - low.y});
    MoveTo(text_.size(), false);
}

void TextInput::End() {
    if (!typing_) return;
    typing_ = false;
    composing_.clear();
    shift_ = 0;
    Input::EndTyping();
    Show();
    if (const auto listener = ended_; listener && Text() != before_) listener(Text());
}

void TextInput::OnPointerClick(const PointerEvent& event) {
    Begin();
    const Rect text = label_->Layout().Bounds();
    const Vec2 at{ToLocal(event.position).x + shift_, std::clamp(ToLocal(event.position).y, text.y, text.Top())};
    std::size_t place = 0;
    const auto isBehind = [&](const Rect& letter) {
        return at.y < letter.y || (at.y <= letter.Top() && letter.Center().x < at.x);
    };
    while (place < text_.size() && isBehind(AreaOf(place))) ++place;
    MoveTo(place, false);
}

void TextInput::OnUpdate(FrameTime) {
    if (!typing_) return;
    const auto typed = Input::Typed();  // a listener may end the frame's input
    for (const engine::Typing& typing : typed)
        if (typing_) Take(typing);
    if (!typing_) return;
    if (composing_ != Input::Composing()) {
        composing_ = Input::Composing();
        Show();
    }
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != Touch::Phase::Began || Covers(ToLocal(touch.position), true)) continue;
        Insert(std::exchange(composing_, {}));  // Korean keeps its last syllable unfinished until the next key
        return End();
    }
}

void TextInput::Take(const engine::Typing& typing) {
    using Key = engine::Typing::Key;
    switch (typing.key) {
        case Key::Text:
            return Insert(typing.text);
        case Key::Paste:
            return Insert(SideBySide(Device::ClipboardText()));
        case Key::Backspace:
            if (!EraseChosen() && caret_ > 0) Erase(caret_ - 1, caret_);
            return;
        case Key::Delete:
            if (!EraseChosen() && caret_ < text_.size()) Erase(caret_, caret_ + 1);
            return;
        case Key::Left:
            return MoveTo(caret_ > 0 ? caret_ - 1 : 0, typing.shift);
        case Key::Right:
            return MoveTo(caret_ + 1, typing.shift);
        case Key::Home:
            return MoveTo(0, typing.shift);
        case Key::End:
            return MoveTo(text_.size(), typing.shift);
        case Key::SelectAll:
            MoveTo(0, false);
            return MoveTo(text_.size(), true);
        case Key::Copy:
        case Key::Cut:
            if (caret_ != start_) Device::SetClipboardText(Chosen());  // else what was copied before stays
            if (typing.key == Key::Cut) EraseChosen();
            return;
        case Key::Menu:
            return;
        case Key::Escape:
            return End();
        case Key::Enter:
            End();
            if (const auto listener = done_) listener(Text());
            return;
    }
}

void TextInput::Insert(const std::string& text) {
    std::u32string letters = OneLine(text);
    std::erase_if(letters, [](char32_t letter) { return !Font::Get().Has(letter); });  // others would see empty boxes
    std::ranges::replace_if(letters, IsBlank, U' ');  // else a name of nothing but blanks would pass for one
    const auto [from, to] = std::minmax(caret_, start_);
    const std::size_t rest = text_.size() - (to - from);
    if (most_ > 0 && rest + letters.size() > most_) letters.resize(most_ > rest ? most_ - rest : 0);
    if (letters.empty()) return;
    text_.replace(from, to - from, letters);
    MoveTo(from + letters.size(), false);
    if (const auto listener = changed_) listener(Text());
}

void TextInput::Erase(std::size_t from, std::size_t to) {
    text_.erase(from, to - from);
    MoveTo(from, false);
    if (const auto listener = changed_) listener(Text());
}

bool TextInput::EraseChosen() {
    const auto [from, to] = std::minmax(caret_, start_);
    if (from == to) return false;
    Erase(from, to);
    return true;
}

std::string TextInput::Chosen() const {
    const auto [from, to] = std::minmax(caret_, start_);
    return Utf8::Encode(std::u32string_view(text_).substr(from, to - from));
}

void TextInput::MoveTo(std::size_t place, bool keepStart) {
    caret_ = std::min(place, text_.size());
    if (!keepStart) start_ = caret_;
    Show();
}

// Of the letter at this place, as high as its line; behind the last one it has no width.
Rect TextInput::AreaOf(std::size_t place) const {
    const TextLayout& layout = label_->Layout();
    const auto& letters = layout.Letters();
    const float height = layout.Size() * TextLayout::LineHeight;
    if (letters.empty()) return {layout.Bounds().Right(), layout.Bounds().Center().y - height / 2, 0, height};
    const TextLayout::Letter& letter = letters[std::min(place, letters.size() - 1)];
    const float width = Font::Get().Advance(letter.code) * letter.part * layout.Size(),
                below = letter.at.y + layout.Size() * TextLayout::Baseline - height;
    if (place >= letters.size()) return {letter.at.x + width, below, 0, height};
    return {letter.at.x, below, width, height};
}
Rect TextInput::CaretArea() const {
    return AreaOf(caret_ + Utf8::Decode(composing_).size());
}

void TextInput::OnPaint(Painter& painter) {
    const Rect area = GetNode().LocalRect();
    painter.PushClip({area.x - CaretWidth, area.y, area.w + 2 * CaretWidth, area.h});
    if (typing_) {
        const float caret = CaretArea().x;
        shift_ = std::min(shift_, AreaOf(text_.npos).x - area.Right());  // it comes back as the text gets shorter
        shift_ = std::clamp(shift_, caret - area.Right(), std::max(caret - area.Right(), caret - area.x));
        shift_ = std::max(shift_, 0.0f);
    }
    painter.PushMatrix({1, 0, 0, 1, -shift_, 0});
    const auto [from, to] = std::minmax(caret_, start_);
    for (std::size_t place = from; typing_ && place < to;) {  // line by line
        Rect chosen = AreaOf(place);
        for (; place < to && AreaOf(place).y == chosen.y; ++place) chosen.w = AreaOf(place).Right() - chosen.x;
        painter.Fill(chosen, ChosenColor);
    }
}

void TextInput::OnPainted(Painter& painter) {
    const bool lit = std::fmod(Clock::RealNow(), 1.0) < 0.6;
    if (typing_ && lit) {
        const Rect caret = CaretArea();
        painter.Fill({caret.x - CaretWidth / 2, caret.y, CaretWidth, caret.h}, label_->Style().color);
    }
    painter.PopMatrix();
    painter.PopClip();
}

}  // namespace kelvrax::engine
