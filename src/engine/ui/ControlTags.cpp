// What shows or takes a value: bars, sliders, switches.
#include "engine/draw/Bar.h"
#include "engine/draw/Painter.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Tags.h"
#include "engine/ui/Toggle.h"

namespace kelvrax::engine {
namespace {

// The knob lies at one end or the other.
class Switch : public Component {
public:
    const Sprite* track = nullptr;
    std::optional<Color> color;

    void OnPaint(Painter& painter) override {
        const Rect area = GetNode().LocalRect();
        const bool on = GetNode().Get<Toggle>()->Value();
        if (const Sprite* sprite = track ? track : Sprites::Find("track")) painter.Sliced(*sprite, area);
        if (const Sprite* sprite = Sprites::Find("fill"); sprite && on)
            painter.Sliced(*sprite, area, {.color = color.value_or(Color::Hex(0x7fd45a))});
        if (const Sprite* sprite = Sprites::Find("knob"))
            painter.Picture(*sprite, {on ? area.Right() - area.h : area.x, area.y, area.h, area.h});
    }
};

template <class T>
T& The(Node& node) {
    return *node.Get<T>();
}

std::vector<Attribute> Controls(std::vector<Attribute> own) {
    for (const Attribute& boxed : Tags::Boxed())
        if (boxed.name == "pad" || boxed.name == "page") own.push_back(boxed);
    return own;
}

template <int Width, int Height>
Vec2 Fixed(const Node&, std::optional<float>) {
    return {Width, Height};
}

const bool controls[]{
    Tags::Add({.name = "bar",
               .attributes = Controls({
                   {"src", [](Node& node, const MarkupValue& value) { The<Bar>(node).SetSprite(value.AsSprite()); }},
                   {"tint", [](Node& node, const MarkupValue& value) { The<Bar>(node).SetColor(value.AsColor()); }},
                   {"val", [](Node& node, const MarkupValue& value) { The<Bar>(node).SetValue(value.Number()); }},
                   {"radial", [](Node& node, const MarkupValue& value) { The<Bar>(node).SetRadial(value.Flag()); }},
               }),
               .make = [](Node& node) { node.Add<Bar>(); },
               .kind = Layout::Kind::Leaf,
               .measure = Fixed<400, 44>,
               .main = "val"}),
    Tags::Add({.name = "slider",
               .attributes = Controls({
                   {"src", [](Node& node, const MarkupValue& value) { The<Slider>(node).SetTrack(value.AsSprite()); }},
                   {"tint",
                    [](Node& node, const MarkupValue& value) {
                        The<Slider>(node).SetColor(value.AsColor().value_or(Color::Hex(0x7fd45a)));
                    }},
                   {"val", [](Node& node, const MarkupValue& value) { The<Slider>(node).Set(value.Number()); }},
               }),
               .make = [](Node& node) { node.Add<Slider>(); },
               .kind = Layout::Kind::Leaf,
               .measure = Fixed<440, 76>,
               .main = "val"}),
    Tags::Add({.name = "toggle",
               .attributes = Controls({
                   {"src", [](Node& node, const MarkupValue& value) { The<Switch>(node).track = value.AsSprite(); }},
                   {"tint", [](Node& node, const MarkupValue& value) { The<Switch>(node).color = value.AsColor(); }},
                   {"val", [](Node& node, const MarkupValue& value) { The<Toggle>(node).Set(value.Flag()); }},
               }),
               .make =
                   [](Node& node) {
                       node.Add<Toggle>();
                       node.Add<Switch>();
                   },
               .kind = Layout::Kind::Leaf,
               .measure = Fixed<160, 76>,
               .main = "val"}),
};

}  // namespace
}  // namespace kelvrax::engine
