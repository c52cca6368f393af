// The tower in which slimes of one element grow stronger together.
#include "town/buildings/TownBuilding.h"
#include "town/packs/TownPacks.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

class SlimeTownElementTowerItem final : public TownBuilding {
    UI_NODE(Button, elementalEvolutionIconBtn);
    UI_NODE(DotView, elementalEvolutionIconRedPoint);

    void OnInit() override {
        TownBuilding::OnInit();
        elementalEvolutionIconRedPoint.Follow("town.elements");
        Entrance(elementalEvolutionIconBtn, EnumUIForm::ElementalEvolution);
    }
    void OnBuilt() override { TownPacks::OfferEvolution(); }
};
REGISTER_ITEM(SlimeTownElementTowerItem);

}  // namespace
}  // namespace kelvrax
