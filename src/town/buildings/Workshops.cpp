// The buildings without levels: each just opens the page of its feature.
#include "town/buildings/TownBuilding.h"

namespace kelvrax {
namespace {

class SlimeRoyalInstituteTowerItem final : public TownBuilding {
    UI_NODE(Button, enterStoreBtn);

    void OnInit() override {
        TownBuilding::OnInit();
        Entrance(enterStoreBtn, EnumUIForm::RoyalInstitute, TownSound::Shop);
    }
};
REGISTER_ITEM(SlimeRoyalInstituteTowerItem);

class SlimeTownAlchemyWorkshopTowerItem final : public TownBuilding {
    UI_NODE(Button, enterAlchemyWorkshop);

    void OnInit() override {
        TownBuilding::OnInit();
        Entrance(enterAlchemyWorkshop, EnumUIForm::AlchemyWorkshop);
    }
};
REGISTER_ITEM(SlimeTownAlchemyWorkshopTowerItem);

}  // namespace
}  // namespace kelvrax
