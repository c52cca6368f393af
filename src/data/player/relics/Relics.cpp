#include "data/player/relics/Relics.h"

#include "data/player/talents/FortressSource.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

const bool known = engine::Registry<FortressSource>::Add(
    "relics", {FortressLayer::Team, [](MemberFortressDto& fortress, const Loadout& loadout) {
                   const auto& relics = GetData<DataRelicLoader>();
                   for (const Loadout::Relic& owned : loadout.relics) {
                       const DRRelicBaseConfig* relic = relics.GetRelicBaseConfigById(owned.id);
                       if (!relic) continue;
                       const auto [attack, health] = relics.GetBaseAtkAndHp(relic->Quality, owned.star);
                       fortress.attack += attack;
                       fortress.health += health;
                   }
               }});

}  // namespace

bool RelicDataManager::UnlockRelic(int relicId) {
    if (relicId == 0 || MemberRelics::Has(relicId)) return false;
    DBComponent::Together([relicId] {
        MemberRelics::Change(
            relicId, [](MemberRelicInfo& relic) { relic.UnlockTs = ServerTimeComponent::GetMillisecondTimestamp(); });
        TellOfStrength();
    });
    return true;
}

void RelicDataManager::RaiseStar(int relicId) {
    if (!MemberRelics::Has(relicId)) return;
    DBComponent::Together([relicId] {
        MemberRelics::Change(relicId, [](MemberRelicInfo& relic) {
            ++relic.Star;
            relic.LastUpgradeTs = ServerTimeComponent::GetMillisecondTimestamp();
        });
        TellOfStrength();
    });
}

void RelicDataManager::ResetRelic(int relicId) {
    if (MemberRelics::Remove(relicId)) TellOfStrength();
}

}  // namespace kelvrax
