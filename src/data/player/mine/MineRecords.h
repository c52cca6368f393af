// What is stored of the mine: each cell, how deep the player has come, and what was given today or for good.
#pragma once

#include "data/player/Value.h"
#include "data/player/profile/ProgressRecords.h"

namespace kelvrax {

NAMED_ENUM(Ore, Default, Rock, Earth, Iron, Explosive, Drill, Coin, Diamond, Box, Resonance)

struct OreDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_GameMain_Scripts_MiningClickerGame_Do_OreDto";
    std::int64_t Row = 0;  // from 0 at the top of the mine
    std::int32_t Column = 0;
    Ore OreEnum = Ore::Default;
    std::int32_t Hp = 0;
    FIELDS_AFTER(StoredRecord, Row, Column, OreEnum, Hp)

    bool IsDug() const { return OreEnum == Ore::Default && Hp <= 0; }
};

struct OreInfoDto {
    std::int64_t FreeRefreshResetDate = 0;  // the day of the three counters, in s
    std::int32_t FreeRefreshTiegaoUsedCount = 0, FreeRefreshTuitujiUsedCount = 0,
                 FreeRefreshZhayaoUsedCount = 0;  // adverts for pickaxes, drills and bombs
    std::int64_t LastTimeRefreshTiegaoDate = 0;   // since when the next pickaxe is being made, in s
    std::int32_t GuideState = 0;                  // 1: has begun
    std::int32_t HasClaimGuide8 = 0, HasClaimGuide11 = 0, HasClaimUnlockRewards = 0;
    FIELDS(FreeRefreshResetDate, FreeRefreshTiegaoUsedCount, FreeRefreshTuitujiUsedCount, FreeRefreshZhayaoUsedCount,
           LastTimeRefreshTiegaoDate, GuideState, HasClaimGuide8, HasClaimGuide11, HasClaimUnlockRewards)
};
inline const Value<OreInfoDto> OreInfo{"Ore.info"};

// A way down that the server hasn't heard of yet, with the code of the payment that opened it.
struct MiningDeepRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_Deep_Dto_MiningDeepRecord";
    std::string AssetCode, UniqueCode;
    std::int64_t DeepBefore = 0, DeepAfter = 0, CreateTime = 0;  // in ms
    FIELDS_AFTER(StoredRecord, AssetCode, UniqueCode, DeepBefore, DeepAfter, CreateTime)
};

// None: the player has never been in the mine.
inline const OreDeepDto* MineDepth() {
    const auto& all = Collection<OreDeepDto>::All();
    return all.empty() ? nullptr : &all.begin()->second;
}

}  // namespace kelvrax
