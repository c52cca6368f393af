// The effects of a world, for who chooses a team against them.
#include "data/player/Worlds.h"
#include "engine/draw/Sprite.h"
#include "heroes/team/WorldEffectRow.h"
#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

class MultiSlimeShowWorldEffect final : public Form<int> {  // of this world
    UI_NODE(Node, imgWorld);
    UI_NODE(List<WorldEffectRow>, detailObject);

    void OnOpen() override {
        const std::string place = fmt::format("bg.w{:02}", Param() % 100);
        if (engine::Sprites::Has(place)) Markup::Set(imgWorld, "src", place);
        const auto* rows = engine::Registry<WorldEffectRows>::Find(std::to_string(Param()));
        detailObject.Show(rows ? (*rows)() : std::vector<WorldEffectRow>{});
    }
};
REGISTER_FORM(MultiSlimeShowWorldEffect, "MultiWorldEffect", "HellWorldEffect");

class WorldEffectRowItem final : public ItemView<WorldEffectRow> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtDesc);
    UI_NODE(Label, txtNum);
    void OnShow() override {
        Markup::Set(imgIcon, "src", Data().icon);
        txtDesc.SetText(Data().text);
        txtNum.SetText(Data().number);
    }
};
REGISTER_ITEM(WorldEffectRowItem, "WorldEffectRow");

}  // namespace
}  // namespace kelvrax
