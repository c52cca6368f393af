// What the player earns while away, the boxes of each chapter, and the ores of the mining game.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct DRSettingLeaveBox {
    int Id = 0, MinTimes = 0, MaxTimes = 0;
    std::string Rewards;
    FIELDS(Id, MinTimes, MaxTimes, Rewards)
};

struct DRSettingIdelRewardRatio {
    int Id = 0;
    std::string Name;
    int MaterialId = 0, Divisor = 0, GrantRate = 0, IntervalTime = 0, GrantNum = 0;
    std::string GameMode;
    int WorldId = 0, Wave = 0;
    FIELDS(Id, Name, MaterialId, Divisor, GrantRate, IntervalTime, GrantNum, GameMode, WorldId, Wave)
};

struct DRSettingQuickEarning {
    int Id = 0;
    std::string Rewards;
    FIELDS(Id, Rewards)
};

struct DRSettingLevelBox {
    int Id = 0, WorldId = 0, LevelId = 0;
    std::string Rewards, GameMode;
    FIELDS(Id, WorldId, LevelId, Rewards, GameMode)
};

struct DRMineral {
    int Id = 0, OreEnumValue = 0, MineralHp = 0, MineralRatio = 0;
    std::int64_t MineralDeep = 0;
    std::string Rewards;
    FIELDS(Id, OreEnumValue, MineralHp, MineralRatio, MineralDeep, Rewards)
};

}  // namespace kelvrax
