#include "engine/ui/Tags.h"

#include <charconv>
#include <unordered_map>

#include "engine/draw/Sprite.h"
#include "engine/ui/Button.h"

namespace kelvrax::engine {
namespace {

constexpr int OverOrder = 50;  // above everything else of its form, and below the next one

constexpr float UnitsOfWorld = 0.01f;

char OneOf(const MarkupValue& value, std::size_t index, std::string_view letters) {
    if (value.Text().size() <= index) return 'c';
    const char letter = value.Text()[index];
    if (letters.find(letter) != letters.npos) return letter;
    value.Complain(fmt::format("'{}' is none of {}", letter, letters));
    return 'c';
}

const std::vector<Attribute>& OfAll() {
    static const std::vector<Attribute> attributes{
        {"at",
         [](Node& node, const MarkupValue& value) {
             value.Arrange(node, [&](auto& rules) {
                 rules.across = OneOf(value, 0, "lcrf");
                 rules.down = OneOf(value, 1, "tcbf");
             });
         }},
        {"xy",
         [](Node& node, const MarkupValue& value) {
             if (node.GetFrame())
                 value.Arrange(node, [&](auto& rules) { rules.offset = value.Pair(); });
             else
                 node.SetPosition(value.Pair() * Vec2{UnitsOfWorld, -UnitsOfWorld});
         }},
        {"wh", [](Node& node,
                  const MarkupValue& value) { value.Arrange(node, [&](auto& rules) { rules.size = value.Pair(); }); }},
        {"grow",
         [](Node& node, const MarkupValue& value) {
             value.Arrange(node, [&](auto& rules) { rules.grow = value.Number(); });
         }},
        {"hide", [](Node& node, const MarkupValue& value) { node.SetActive(!value.Flag()); }},
        {"alpha", [](Node& node, const MarkupValue& value) { node.SetAlpha(value.Number(1)); }},
        {"grey", [](Node& node, const MarkupValue& value) { node.SetGrey(value.Flag() ? 1 : 0); }},
        {"turn", [](Node& node, const MarkupValue& value) { node.SetAngle(-value.Number()); }},
        {"over",
         [](Node& node, const MarkupValue& value) {
             node.SetOrder(value.Flag() ? std::optional(OverOrder) : std::nullopt);
         }},
        {"tap",
         [](Node& node, const MarkupValue& value) {
             if (value.Flag()) node.GetOrAdd<Button>();
         }},
        {"exit",
         [](Node& node, const MarkupValue& value) {
             if (value.Flag()) node.GetOrAdd<Button>().SetExit();
         }},
    };
    return attributes;
}

std::unordered_map<std::string_view, Tag>& All() {
    static std::unordered_map<std::string_view, Tag> tags;
    return tags;
}

const Attribute* FindIn(const std::vector<Attribute>& attributes, std::string_view name) {
    for (const Attribute& attribute : attributes)
        if (attribute.name == name) return &attribute;
    return nullptr;
}

}  // namespace

float MarkupValue::Number(float otherwise) const {
    if (!Given()) return otherwise;
    float number = 0;
    const auto [end, error] = std::from_chars(text_.data(), text_.data() + text_.size(), number);
    if (error == std::errc() && end == text_.data() + text_.size() && std::isfinite(number)) return number;
    Complain(fmt::format("'{}' is no number", text_));
    return otherwise;
}

Vec2 MarkupValue::Pair() const {
    if (!Given()) return {};
    const MarkupValue first(text_.substr(0, text_.find(' ')), report_),
        last(text_.substr(text_.rfind(' ') + 1), report_);
    return {first.Number(), last.Number()};
}

std::optional<Color> MarkupValue::AsColor() const {
    if (!Given()) return {};
    const std::optional<Color> color = Color::Parse(text_);
    if (!color) Complain(fmt::format("'{}' is no colour", text_));
    return color;
}

const Sprite* MarkupValue::AsSprite() const {
    if (!Given()) return nullptr;
    if (!Sprites::Has(text_)) {
        Complain(fmt::format("unknown sprite {}", text_));
        return nullptr;
    }
    return Sprites::Find(text_);
}

const Attribute* Tag::Find(std::string_view attribute) const {
    const Attribute* own = FindIn(attributes, attribute);
    return own ? own : FindIn(OfAll(), attribute);
}

bool Tags::Add(Tag tag) {
    return All().emplace(tag.name, std::move(tag)).second;
}

const Tag* Tags::Find(std::string_view name) {
    const auto found = All().find(name);
    return found == All().end() ? nullptr : &found->second;
}

}  // namespace kelvrax::engine
