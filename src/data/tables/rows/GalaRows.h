// Fireworks, island, golf and puzzle: the events' prizes, prices and milestones.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// Cost is the only other column, so Id alone says what the price is for.
struct DRSettingGalaFireworkCost {
    int Id = 0, Cost = 0;
    FIELDS(Id, Cost)
};

struct DRSettingGalaFireworkPool {
    int Id = 0;
    std::string Rewards;
    // A weight has meaning only against the sum of the others: with weights of 10, 30 and 60, the
    // first has one chance in ten. Adding a row therefore changes the chances of the rest.
    int Weight = 0;
    bool IsGrandPrize = false;
    int Sort = 0;
    FIELDS(Id, Rewards, Weight, IsGrandPrize, Sort)
};

// RequiredCoinCount is the threshold. Rows are not bound to stand in rising order, so code that
// stops at the first one out of reach relies on the table's order.
struct DRSettingGalaFireworkMilestone {
    int Id = 0, RequiredCoinCount = 0;
    std::string Rewards;
    FIELDS(Id, RequiredCoinCount, Rewards)
};

struct DRSettingGalaIslandPoint {
    int Id = 0;
    std::string Rewards;
    int RequiredPoints = 0;
    FIELDS(Id, Rewards, RequiredPoints)
};

// Several mini games can share this table, so pick rows by MiniGameEnum and Type before comparing
// TotalCondition.
struct DRIslandPointsReward {
    int Id = 0;
    std::string MiniGameEnum;
    int Type = 0, TotalCondition = 0;
    std::string Rewards;
    FIELDS(Id, MiniGameEnum, Type, TotalCondition, Rewards)
};

struct DRIslandTreasureReward {
    int Id = 0, RewardType = 0;
    std::string Rewards;
    FIELDS(Id, RewardType, Rewards)
};

// TerrainType is the text that a terrain is matched by. Friction and Bounciness are 0 until set.
struct DRSettingGolfAttribute {
    int Id = 0;
    std::string TerrainType;
    float Friction = 0, Bounciness = 0;
    FIELDS(Id, TerrainType, Friction, Bounciness)
};

// Names no prize itself: a puzzle and a difficulty lead only to a StarLevel.
struct DRSettingPuzzleReward {
    int Id = 0, PuzzleIndex = 0, Difficulty = 0, StarLevel = 0;
    FIELDS(Id, PuzzleIndex, Difficulty, StarLevel)
};

}  // namespace kelvrax
