// What players do that quests count. Some thirty lists of quests each have a kind of their own for it; a feature says
// just that it was done:
//   Did(Deed::BossChallenge);
//   Did(Deed::EpicChest, 10);
#pragma once

#include <cstdint>

namespace kelvrax {

enum class Deed {
    Login,  // once a day for each quest, however often it is said
    NormalChest,
    PremiumChest,
    EpicChest,
    ArtifactChest,  // limited ones as well; what relic chests count for, their wheel says
    BossChallenge,
    Dungeon,
    Travel,
    League,
    Arena,
    GuildRaid,
    GuildDonation,
    GuildChat,
    Expedition,  // its reward was taken
    MiningDepth,
    Forge,
    Fountain,
    WeeklyFountain,  // of the third spring, beside Fountain
    DailyShop,
    CrystalShop,
    SlimeShop,
    LuckyWheel,
    AutoBattle,
    WatchAd,
};

void Did(Deed deed, std::int64_t count = 1);

}  // namespace kelvrax
