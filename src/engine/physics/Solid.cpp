/*
 * Registers the solid and zone tags and works out where their areas lie for the physics. Both tags
 * share the setters of AreaAttributes, which fill an Area, and solid adds its surface and the
 * direction in which it lets balls through. Area::In later turns such an area into an outline in
 * the coordinates of a given root, with WorldUnit as the scale.
 */
#include "engine/physics/Solid.h"

#include <algorithm>
#include <numbers>

#include "engine/draw/Standing.h"
#include "engine/ui/Tags.h"

namespace kelvrax::engine {
namespace {

template <class T>
T& Of(const Node& node) {
    // The node must already carry a T, as it does once the tag's make has run.
    return *node.Get<T>();
}

void SetSize(Node& node, const MarkupValue& value) {
    if (node.GetFrame())
        Tags::Find("box")->Find("wh")->set(node, value);
    else
        Of<Area>(node).size = value.Pair() * Standing::UnitsOfWorld;
}

std::vector<Attribute> AreaAttributes(std::vector<Attribute> more = {}) {
    more.insert(
        more.end(),
        {
            {"kind", [](Node& node, const MarkupValue& value) { Of<Area>(node).kind = value.Text(); }},
            {"wh", SetSize},
            {"r", [](Node& node,
                     const MarkupValue& value) { Of<Area>(node).radius = value.Number() * Standing::UnitsOfWorld; }},
            {"round", [](Node& node, const MarkupValue& value) { Of<Area>(node).round = value.Flag(); }},
            {"moves", [](Node& node, const MarkupValue& value) { Of<Area>(node).moves = value.Flag(); }},
        });
    return more;
}

const bool tags[] = {
    Tags::Add({
        .name = "solid",
        .attributes = AreaAttributes({
            {"friction",
             [](Node& node, const MarkupValue& value) { Of<Solid>(node).surface.friction = value.Number(0.4f); }},
            {"bounce", [](Node& node, const MarkupValue& value) { Of<Solid>(node).surface.bounce = value.Number(); }},
            {"lets", [](Node& node, const MarkupValue& value) { Of<Solid>(node).lets = value.Pair(); }},
        }),
        .make = [](Node& node) { node.Add<Solid>(); },
        .kind = Layout::Kind::Leaf,
        .main = "kind",
    }),
    Tags::Add({
        .name = "zone",
        .attributes = AreaAttributes(),
        .make = [](Node& node) { node.Add<Zone>(); },
        .kind = Layout::Kind::Leaf,
        .main = "kind",
    }),
};

}  // namespace

float WorldUnit(const Node& node) {
    return node.GetFrame() ? Standing::UnitsOfWorld : 1;
}

Outline Area::In(const Node& root) const {
    const Affine place = root.WorldMatrix().Inverse() * GetNode().WorldMatrix();
    const float unit = WorldUnit(root);
    // Lengths of the transformed axes, so scale counts and turning doesn't: the axis (0, 2) is 2
    // long, and with a unit of 1 a rectangle 3 wide gets a half width of 3.
    const float right = std::hypot(place.a, place.b) * unit, up = std::hypot(place.c, place.d) * unit;
    const Rect rect = GetNode().GetFrame() ? GetNode().LocalRect() : Rect{-size.x / 2, -size.y / 2, size.x, size.y};
    Outline outline{.middle = (place * rect.Center()) * unit, .half = {rect.w / 2 * right, rect.h / 2 * up}};
    outline.angle = std::atan2(place.b, place.a) * 180 / std::numbers::pi_v<float>;
    // A circle has one radius: half sizes of 0.8 and 0.6 give 0.6, so that it stays inside the
    // rectangle.
    outline.radius = round ? std::min(outline.half.x, outline.half.y) : radius * right;
    return outline;
}

}  // namespace kelvrax::engine
