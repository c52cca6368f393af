// How often keys and scrolls were exchanged for gems today, at the chests of artifacts and of relics.
#pragma once

#include "data/player/store/Goods.h"

namespace kelvrax {

class ArtifactChestController {
public:
    static const DailyArtifactChestDto& GetDailyArtifactChestInfo();  // on a new day there was none yet
    static const DailyRelicChestDto& GetDailyRelicChestInfo();

    static void ResetDailyArtifactChest(const std::string& date, int exchangeTimes);  // so many on that day
    static void ResetDailyRelicChest(const std::string& date, int exchangeTimes);
};

}  // namespace kelvrax
