// The tower in which slimes of one element grow stronger together.
#include "data/player/town/ElementalEvolution.h"
#include "town/buildings/TownBuilding.h"
#include "town/packs/TownPacks.h"

namespace kelvrax {
namespace {

constexpr int IconMaximumResearch = 3510;

class SlimeTownElementTowerItem final : public TownBuilding {
    UI_NODE(Button, elementalEvolutionIconBtn);
    UI_NODE(DotView, elementalEvolutionIconRedPoint);

    void OnInit() override {
        TownBuilding::OnInit();
        ShowNews(elementalEvolutionIconRedPoint, "town.elements");
        Entrance(elementalEvolutionIconBtn, EnumUIForm::ElementalEvolution);
    }
    // Without the growing mark the form shows the old and the new cap side by side. If two levels
    // have the same cap, GivesNext leaves the line out.
    std::vector<Gain> Gives(int level) const override {
        return {{IconMaximumResearch, "Research Cap",
                 1.0 * ElementalEvolutionController::GetMaxLayerNumByElementsTownLv(level)}};
    }
    // Runs at each show of a built tower and after each raise, so the offer is asked for
    // repeatedly, not just once.
    void OnBuilt() override { TownPacks::OfferEvolution(); }
};
REGISTER_ITEM(SlimeTownElementTowerItem);

}  // namespace
}  // namespace kelvrax
