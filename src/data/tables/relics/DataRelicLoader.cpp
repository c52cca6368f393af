#include "data/tables/relics/DataRelicLoader.h"

namespace kelvrax {

int DataRelicLoader::GetUnlockCost(int quality) const {
    const DRRelicStarProgressConfig* unlock = byStar_.Find(0);
    if (!unlock) return 0;
    switch (static_cast<RelicQualityEnum>(quality)) {
        case RelicQualityEnum::EPIC:
            return unlock->EpicCost;
        case RelicQualityEnum::LEGEND:
            return unlock->LegendCost;
        case RelicQualityEnum::MYTH:
            return unlock->MythCost;
        default:
            return 0;
    }
}

std::vector<const DRRelicBaseConfig*> DataRelicLoader::ListCanRandomByQuality(int quality) const {
    std::vector<const DRRelicBaseConfig*> drawn;
    for (const DRRelicBaseConfig& relic : relics_)
        if (relic.Quality == quality && relic.ExtractState == 1) drawn.push_back(&relic);
    return drawn;
}

}  // namespace kelvrax
