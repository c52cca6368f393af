#include "battle/shown/FieldLook.h"

#include "engine/ui/Tags.h"

namespace kelvrax {
namespace {

using engine::MarkupValue;
using engine::Node;

void SetMode(Node& node, const MarkupValue& value) {
    if (const auto mode = rec::FromName<GameMode>(value.Text()))
        node.Get<FieldPlace>()->in = *mode;
    else
        value.Complain("is no kind of battle");
}

void SetSize(Node& node, const MarkupValue& value) {
    node.Get<FieldPlace>()->size = value.Given() ? value.Pair() : engine::Vec2{1, 1};
}

const bool added =
    engine::Tags::Add({
        .name = "seen",
        .attributes = {{"sound",
                        [](Node& node, const MarkupValue& value) {
                            node.Get<FieldLook>()->sound = static_cast<int>(value.Number());
                        }},
                       {"end",
                        [](Node& node, const MarkupValue& value) {
                            node.Get<FieldLook>()->end = static_cast<int>(value.Number());
                        }},
                       {"seconds",
                        [](Node& node, const MarkupValue& value) { node.Get<FieldLook>()->seconds = value.Number(); }}},
        .make = [](Node& node) { node.Add<FieldLook>(); },
        .main = "sound",
        .framed = false,
    }) &&
    engine::Tags::Add({
        .name = "place",
        .attributes = {{"in", SetMode}, {"size", SetSize}},
        .make = [](Node& node) { node.Add<FieldPlace>(); },
        .main = "in",
        .framed = false,
    });

}  // namespace
}  // namespace kelvrax
