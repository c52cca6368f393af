// Relics, their sets, affixes and stars.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// Id and RelicId are two columns, and nothing here makes them equal. The affix rows carry a
// RelicId as well, so don't pass an Id where a RelicId is wanted.
struct DRRelicBaseConfig {
    int Id = 0, RelicId = 0, SetId = 0, IconItemId = 0, RewardItemId = 0;
    std::string RelicEnum, RelicName, RelicDesc;
    int Quality = 0, FragmentMaterialId = 0, Sequence = 0, ExtractState = 0;
    FIELDS(Id, RelicId, SetId, IconItemId, RewardItemId, RelicEnum, RelicName, RelicDesc, Quality, FragmentMaterialId,
           Sequence, ExtractState)
};

struct DRRelicSetConfig {
    int Id = 0, SetId = 0;
    std::string RelicSetEnum, RelicSetName;
    int Sequence = 0;
    std::string GameMode;
    FIELDS(Id, SetId, RelicSetEnum, RelicSetName, Sequence, GameMode)
};

// EffectParamJson stays as raw text in the row; reading a single parameter means parsing it first.
struct DRRelicSetEffectConfig {
    int Id = 0, SetId = 0, RequiredAllStar = 0;
    std::string EffectParamJson, EffectDesc;
    FIELDS(Id, SetId, RequiredAllStar, EffectParamJson, EffectDesc)
};

struct DRRelicAffixConfig {
    int Id = 0, RelicId = 0, UnlockStar = 0, EndStar = 0;
    std::string StarParams, StarGrowth, AffixDesc;
    FIELDS(Id, RelicId, UnlockStar, EndStar, StarParams, StarGrowth, AffixDesc)
};

// Three columns each for Epic, Legend and Myth. Their names end in words, not numbers, so NUMBERED
// can't index them and the caller has to name the column for the quality it wants.
struct DRRelicStarProgressConfig {
    int Id = 0, Star = 0, EpicAtk = 0, EpicHp = 0, EpicCost = 0, LegendAtk = 0, LegendHp = 0, LegendCost = 0,
        MythAtk = 0, MythHp = 0, MythCost = 0;
    FIELDS(Id, Star, EpicAtk, EpicHp, EpicCost, LegendAtk, LegendHp, LegendCost, MythAtk, MythHp, MythCost)
};

}  // namespace kelvrax
