// What a slime brings along by itself: its level, what that unlocks, and the skin that it wears.
#include "data/player/developer/TestValues.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax {
namespace {

constexpr int LastBreakthrough = 150;

struct TowerLevelBreakVariable {
    float SlowPower = 0, StunTime = 0;
    FIELDS(SlowPower, StunTime)
};

void AddSkin(MemberFortressDto& fortress, int skinId) {
    const TowerSkinData* skin = GetData<DataTower>().getTowerSkinById(skinId);
    if (!skin) return;
    for (const auto& [talent, share] : TowerSkinApi::GetRaises(*skin)) fortress.AddScale(talent, share);
}

const bool known = engine::Registry<FortressSource>::Add(
    "slime", {FortressLayer::Slime, [](MemberFortressDto& fortress, const Loadout& loadout) {
                  if (loadout.slimeId == 0) return;
                  const auto& towers = GetData<DataTower>();
                  const TowerLevelData& level = towers.GetTowerLevelData(loadout.slimeId, loadout.level);
                  const auto [attack, health] = Tested(OtherSourceType::Slime, loadout.level,
                                                       {static_cast<double>(level.ATK), static_cast<double>(level.HP)});
                  fortress.attack += attack;
                  fortress.health += health;
                  AddEquipAttributes(fortress, towers.GetUnlockAdditionalById(loadout.slimeId, loadout.level));
                  AddSkin(fortress, loadout.skinId);
              }});

const bool breakthrough = engine::Registry<FortressSource>::Add(
    "Yulissa's last breakthrough",
    {FortressLayer::Battle, [](MemberFortressDto& fortress, const Loadout& loadout) {
         if (loadout.slimeId != SlimeIdEnum::Yulissa || loadout.level < LastBreakthrough) return;
         const auto variable = GetData<DataTower>().GetAdditionalVariable(loadout.slimeId, LastBreakthrough);
         if (!variable || variable->empty()) return;
         const auto added = FlexibleJsonUtil::Deserialize<TowerLevelBreakVariable>(*variable);
         fortress.slowPower += added.SlowPower;
         fortress.stunTime += added.StunTime;
     }});

}  // namespace
}  // namespace kelvrax
