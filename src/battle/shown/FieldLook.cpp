#include "battle/shown/FieldLook.h"

#include <algorithm>

#include "battle/towers/EntityTower.h"
#include "engine/app/Stage.h"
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

const bool seenAndLying =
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
        .name = "lying",
        .attributes = {{"scale", [](Node& node, const MarkupValue& value) { node.SetScale(value.Number(1)); }},
                       {"wall",
                        [](Node& node, const MarkupValue& value) { node.Get<FlatLook>()->onWall = value.Flag(); }}},
        .make = [](Node& node) { node.Add<FlatLook>(); },
        .main = "scale",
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

void FlatLook::OnEnable() {
    const Node* top = nullptr;  // the effect itself, or the fighter who wears it
    int around = 0;
    for (const Node* node = GetNode().Parent(); node; node = node->Parent())
        if (node->Order()) {
            top = node;
            around += *node->Order();
        }
    if (!top) return;
    const engine::Stage& field = engine::Stage::Entities();
    const bool amongHeroes = onWall || GetNode().GetInParents<EntityTower>();
    const int below = field.OrderOf(amongHeroes ? "Hero" : "Ground", *top).value_or(around) - 1;
    GetNode().SetOrder(std::min(below - around, -1));
}

}  // namespace kelvrax
