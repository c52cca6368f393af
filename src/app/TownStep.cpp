// The developers' step that builds the slime town: town 3
#include "app/DeveloperSteps.h"
#include "data/player/GuideSpines.h"
#include "data/player/town/SlimeTownService.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

const DeveloperStep town("town", "LEVEL  raises all buildings of the slime town to it: town 3",
                         [](const std::string& text) {
                             // Text that isn't a number gives 0 and so becomes level 1.
                             const int level = std::max(1, std::atoi(text.c_str()));
                             MemberDataManager::RemoveMemberGuideAnimRecord("Slime Village");
                             const auto now =
                                 static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
                             for (const DRSlimeTown* row : GetData<DataSlimeTown>().GetActiveSlimeTownData()) {
                                 SlimeTownInfoDto building = SlimeTownService::GetBuilding(row->Id);
                                 const int most = GetData<DataSlimeTown>().GetSlimeTownMaxLevel(row->Id);
                                 // Cut to the building's own maximum, and never lowered: with
                                 // "town 9", a maximum of 5 and a present level of 3 it becomes
                                 // max(3, min(9, 5)) = 5. With "town 2" the same building stays at
                                 // 3.
                                 building.TownLv = std::max(building.TownLv, std::min(level, most));
                                 building.TownStatus = SlimeTownStatusEnum::UNLOCK;
                                 // A building that has already started keeps its time; only 0, for
                                 // one that never did, is replaced. All buildings started here
                                 // share the same moment, read once before the loop.
                                 if (building.StartTime == 0) building.StartTime = now;
                                 SlimeTownService::SetBuilding(building);
                             }
                             MemberDataManager::RemoveMemberGuideAnimRecord("Blacksmith");
                         });

}  // namespace
}  // namespace kelvrax
