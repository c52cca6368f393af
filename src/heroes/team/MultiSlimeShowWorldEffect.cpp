// The effects of a world, for who chooses a team against them.
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/player/Worlds.h"
#include "engine/draw/Sprite.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

class MultiSlimeShowWorldEffect final : public Form<int> {  // of this world
    UI_NODE(Node, imgWorld);
    UI_NODE(List<WorldEffectRow>, detailObject);

    void OnOpen() override {
        const std::string place = fmt::format("bg.w{:02}", Param() % 100);
        if (engine::Sprites::Has(place)) Markup::Set(imgWorld, "src", place);
        detailObject.Show(WorldEffectFactory::Describe(Param()).All());
    }
};
REGISTER_FORM(MultiSlimeShowWorldEffect);

}  // namespace
}  // namespace kelvrax
