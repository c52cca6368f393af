// The tower of the wise: each of its levels uncovers further buildings and lets the others grow.
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "town/buildings/TownBuilding.h"

namespace kelvrax {
namespace {

class SlimeTownWiseTowerItem final : public TownBuilding {
    // GivesNext passes the level to come, so the lines announce what the next raise uncovers. A
    // level without a row announces nothing.
    std::vector<ExpendMaterialsItemData> Opens(int level) const override {
        std::vector<ExpendMaterialsItemData> lines;
        const auto& town = GetData<DataSlimeTown>();
        const SlimeTownLevelData* row = town.GetSlimeTownLevelData(BuildingId(), level);
        if (!row) return lines;
        for (const int id : row->UnlockBuildingIds) {
            const DRSlimeTown* building = town.GetSlimeTownData(id);
            // A building is named only if it has a row, its module is released and it still lies
            // in ruins. Without the last test, one that is uncovered already would be announced as
            // new.
            if (building && RestrictedModuleReleaseController::IsRelease("SlimeTown", std::to_string(id)) &&
                SlimeTownService::GetBuilding(id).TownStatus == SlimeTownStatusEnum::NONE)
                lines.push_back(
                    {EnumItem::NextBuildingItem, building->PopItemId, "New Building", building->Name, "", true});
        }
        return lines;
    }
};
REGISTER_ITEM(SlimeTownWiseTowerItem);

}  // namespace
}  // namespace kelvrax
