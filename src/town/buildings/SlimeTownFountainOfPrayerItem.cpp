// The fountain, which grants blessings. Higher levels bring other waters, and room for more blessings.
#include "data/tables/town/DataSlimeTownFountain.h"
#include "town/buildings/TownBuilding.h"

namespace kelvrax {
namespace {

class SlimeTownFountainOfPrayerItem final : public TownBuilding {
    UI_NODE(Button, springBlessingBtn);
    UI_NODE(DotView, springRedTip);

    void OnInit() override {
        TownBuilding::OnInit();
        ShowNews(springRedTip, "town.spring");
        Entrance(springBlessingBtn, EnumUIForm::HolySpringBlessing);
    }
    std::vector<Gain> Gives(int level) const override {
        const SlimeTownLevelData* row = GetData<DataSlimeTown>().GetSlimeTownLevelData(BuildingId(), level);
        // A level without a row counts as 0 instead of being read through a null pointer.
        return {{EnumItem::IconBelief, "Faith Level Cap", row ? 1.0 * row->Params.MaxBeliefLevel : 0}};
    }
    // GivesNext asks with the level to come, so level - 1 is the one the player has. Going from 4
    // to 5, the slot line compares GetSpringNum(4) with GetSpringNum(5). A level for which no
    // spring is found adds no lines at all. In the second line, true makes Describe a term to look
    // up.
    std::vector<ExpendMaterialsItemData> Opens(int level) const override {
        const auto& fountain = GetData<DataSlimeTownFountain>();
        const DRSettingSlimeTownFountain* spring = fountain.GetSpringAt(level);
        if (!spring) return {};
        return {{EnumItem::ChangeValueItem, EnumItem::IconNewBuffSolt, "New Buff Slot",
                 std::to_string(fountain.GetSpringNum(level - 1)), std::to_string(fountain.GetSpringNum(level))},
                {EnumItem::NextBuildingItem, spring->IconItemId, "New Spring Water", spring->Describe, "", true}};
    }
};
REGISTER_ITEM(SlimeTownFountainOfPrayerItem);

}  // namespace
}  // namespace kelvrax
