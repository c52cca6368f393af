// The worlds and their waves, what they drop and what they do to each element; areas of skills; projectiles.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// One row per skill. The text columns, one for each kind of battle, hold JSON arrays that
// DataBattleArea::OnLoad parses; an empty cell means that the skill has no areas of its own there,
// and the lookup then uses Normal.
struct DRBattleAreaConfig {
    int Id = 0;
    std::string Normal, Hard, Hell, Champion, Dungeons, GuildRaid, BossChallenge, Pvp, GuildWar;
    FIELDS(Id, Normal, Hard, Hell, Champion, Dungeons, GuildRaid, BossChallenge, Pvp, GuildWar)
};

struct DRProjectile {
    int Id = 0;
    float Damage = 0, SplashDamage = 0, SplashRange = 0;
    FIELDS(Id, Damage, SplashDamage, SplashRange)
};

// Id and RealWorldId are separate numbers and nothing here makes them equal, so one can't stand in
// for the other in a lookup.
struct DRGameWorld {
    int Id = 0, RealWorldId = 0, SceneId = 0, WallId = 0;
    std::string Name, SlideBGPic, BGPic, GameMode;
    FIELDS(Id, RealWorldId, SceneId, WallId, Name, SlideBGPic, BGPic, GameMode)
};

struct DRWorldLevel {
    int Id = 0, WorldId = 0, Level = 0;
    FIELDS(Id, WorldId, Level)
};

// Rewards stays the raw text of its cell; whoever reads the row has to take it apart.
struct DRWorldDrop {
    int Id = 0, RealWorldId = 0;
    std::string Rewards;
    FIELDS(Id, RealWorldId, Rewards)
};

struct DRWorldSlimeAttribute {
    int Id = 0;
    std::string FireAttributeAddBuff, WaterAttributeAddBuff, WindAttributeAddBuff, GroundAttributeAddBuff,
        SpecialAttributeAddBuff, WorldAttributeDetail;
    FIELDS(Id, FireAttributeAddBuff, WaterAttributeAddBuff, WindAttributeAddBuff, GroundAttributeAddBuff,
           SpecialAttributeAddBuff, WorldAttributeDetail)
};

// DifficultyMode is kept as text here, not as a GameMode.
struct DRDifficultyModesReward {
    int Id = 0;
    std::string DifficultyMode;
    int ItemId = 0;
    FIELDS(Id, DifficultyMode, ItemId)
};

struct DRSettingTreasure {
    int Id = 0, MaterialId = 0;
    double Count = 0;
    int RewardItemAssestId = 0;
    FIELDS(Id, MaterialId, Count, RewardItemAssestId)
};

}  // namespace kelvrax
