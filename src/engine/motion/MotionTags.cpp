// The markup's figures: <puppet src="hero.101" clip="idle" scale="1.5" flip="1"/>
#include "engine/motion/Puppet.h"
#include "engine/ui/Tags.h"

namespace kelvrax::engine {
namespace {

constexpr Vec2 NaturalSize{240, 222};

Puppet& PuppetOf(const Node& node) { return *node.Get<Puppet>(); }

void SetClip(Node& node, const MarkupValue& value) {
    if (value.Given() && !ClipBook::Game().Find(value.Text())) value.Complain(fmt::format("unknown clip {}", value.Text()));
    PuppetOf(node).SetStart(value.Text());
}

const bool added = Tags::Add({
    .name = "puppet",
    .attributes =
        {
            {"src", [](Node& node, const MarkupValue& value) { PuppetOf(node).SetSprite(value.AsSprite()); }},
            {"clip", SetClip},
            {"scale", [](Node& node, const MarkupValue& value) { PuppetOf(node).SetSize(value.Number(1)); }},
            {"flip", [](Node& node, const MarkupValue& value) { PuppetOf(node).SetFlipped(value.Flag()); }},
        },
    .make = [](Node& node) { node.Add<Puppet>(); },
    .kind = Layout::Kind::Leaf,
    .measure = [](const Node& node, std::optional<float>) { return NaturalSize * PuppetOf(node).Size(); },
});

}  // namespace
}  // namespace kelvrax::engine
