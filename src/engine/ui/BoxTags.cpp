// Boxes, the rows and grids that arrange them, forms themselves, and the free nodes of the world.
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Backdrop.h"
#include "engine/ui/PageTab.h"
#include "engine/ui/Tags.h"

namespace kelvrax::engine {
namespace {

Vec2 SizeOfPicture(const Node& node, std::optional<float>) {
    const auto* image = node.Get<Image>();
    return image && image->GetSprite() ? image->GetSprite()->size : Vec2{};
}

const Attribute Gap{"gap", [](Node& node, const MarkupValue& value) {
                        value.Arrange(node, [&](auto& rules) { rules.gap = value.Number(); });
                    }};
const Attribute Align{"align", [](Node& node, const MarkupValue& value) {
                          value.Arrange(node,
                                        [&](auto& rules) { rules.align = value.Given() ? value.Text()[0] : 'c'; });
                      }};
const Attribute LastLine{"last", [](Node& node, const MarkupValue& value) {
                             value.Arrange(node, [&](auto& rules) { rules.centred = value.Text() == "c"; });
                         }};
const Attribute Columns{
    "cols", [](Node& node, const MarkupValue& value) {
        value.Arrange(node, [&](auto& rules) { rules.columns = std::max(1, static_cast<int>(value.Number(1))); });
    }};

void SetPicture(Node& node, const MarkupValue& value) {
    node.GetOrAdd<Backdrop>().SetPicture(value.AsSprite());
}

void SetDims(Node& node, const MarkupValue& value) {
    node.GetOrAdd<Backdrop>().SetDims(value.Flag());
}

const bool boxes[]{
    Tags::Add({.name = "box", .attributes = Tags::Boxed(), .measure = SizeOfPicture}),
    Tags::Add({.name = "safe", .attributes = Tags::Boxed(), .kind = Layout::Kind::Safe}),
    Tags::Add(
        {.name = "row", .attributes = Tags::Boxed({Gap, Align}), .kind = Layout::Kind::Row, .measure = SizeOfPicture}),
    Tags::Add({.name = "col",
               .attributes = Tags::Boxed({Gap, Align}),
               .kind = Layout::Kind::Column,
               .measure = SizeOfPicture}),
    Tags::Add({.name = "grid",
               .attributes = Tags::Boxed({Gap, Columns, LastLine}),
               .kind = Layout::Kind::Grid,
               .measure = SizeOfPicture}),
    Tags::Add({.name = "node",
               .attributes = {{"scale", [](Node& node, const MarkupValue& value) { node.SetScale(value.Number(1)); }}},
               .framed = false}),
    Tags::Add({.name = "form", .attributes = {{"bg", SetPicture}, {"dim", SetDims}}, .kind = Layout::Kind::Form}),
};

}  // namespace

std::vector<Attribute> Tags::Boxed(std::vector<Attribute> more) {
    more.insert(
        more.end(),
        {
            {"src", [](Node& node, const MarkupValue& value) { node.GetOrAdd<Image>().SetSprite(value.AsSprite()); }},
            {"tint",
             [](Node& node, const MarkupValue& value) {
                 node.GetOrAdd<Image>().SetColor(value.AsColor().value_or(Color()));
             }},
            {"bg", SetPicture},
            {"pad",
             [](Node& node, const MarkupValue& value) {
                 value.Arrange(node, [&](auto& rules) { rules.pad = value.Pair(); });
             }},
            {"fit",
             [](Node& node, const MarkupValue& value) {
                 value.Arrange(node, [&](auto& rules) { rules.wraps = value.Text() == "wrap"; });
             }},
            {"page",
             [](Node& node, const MarkupValue& value) { node.GetOrAdd<PageTab>().SetPage(std::string(value.Text())); }},
        });
    return more;
}

}  // namespace kelvrax::engine
