#include "data/player/relics/RelicSets.h"

#include <algorithm>
#include <limits>

#include "data/player/talents/Loadout.h"
#include "data/tables/relics/DataRelicLoader.h"

namespace kelvrax {

const DRRelicSetEffectConfig* RelicSets::GetActiveSetEffect(const Loadout& loadout, int setId) {
    const auto& tables = GetData<DataRelicLoader>();
    int lowest = std::numeric_limits<int>::max();
    for (const DRRelicBaseConfig* relic : tables.GetRelicBaseConfigsBySetId(setId)) {
        const auto owned = std::ranges::find(loadout.relics, relic->RelicId, &Loadout::Relic::id);
        if (owned == loadout.relics.end()) return nullptr;
        lowest = std::min(lowest, owned->star);
    }
    const DRRelicSetEffectConfig* active = nullptr;
    for (const DRRelicSetEffectConfig* effect : tables.GetRelicSetEffectConfigs(setId))
        if (effect->RequiredAllStar <= lowest) active = effect;
    return active;
}

}  // namespace kelvrax
