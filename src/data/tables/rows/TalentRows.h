// Talents with their levels, tiers and limits, and the dragon guide's steps.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct DRTalents {
    int Id = 0;
    std::string TalentName, TalentCategory;
    int MaxLv_ = 0, ChampionMaxLv_ = 0;
    std::string AttributeCategory;
    int Sequence = 0, UnitCombatPower = 0;
    std::string Effect, Detail;
    int ShowType = 0;
    FIELDS(Id, TalentName, TalentCategory, MaxLv_, ChampionMaxLv_, AttributeCategory, Sequence, UnitCombatPower, Effect,
           Detail, ShowType)

    // The columns, or the lower limits of old while the raised ones aren't released.
    int MaxLv() const;
    int ChampionMaxLv() const;
};

struct DRSettingTalent {
    int Id = 0, TalnetLevel = 0, TalentId = 0;
    double Attribute = 0;
    int Coins = 0, Silvers = 0;
    FIELDS(Id, TalnetLevel, TalentId, Attribute, Coins, Silvers)
};

struct DRSettingTalentUnlock {
    int Id = 0;
    std::string Name, Desr;
    int Sequence = 0;
    std::string TalentCategory;
    int UnlockId = 0;
    std::string Category, TalentId;
    int UnlockCoin = 0;
    std::string UnLockTitle;
    FIELDS(Id, Name, Desr, Sequence, TalentCategory, UnlockId, Category, TalentId, UnlockCoin, UnLockTitle)
};

struct DRTalentLimit {
    int Id = 0, WorldId = 0;
    std::string DisabledTalent, DisabledTalentCateGory, FixedTalent;
    FIELDS(Id, WorldId, DisabledTalent, DisabledTalentCateGory, FixedTalent)
};

struct DRSettingResetTalents {
    int Id = 0;
    std::string Rewards;
    FIELDS(Id, Rewards)
};

struct DRSettingDragonGuide {
    int Id = 0;
    std::string GuideKey;
    int Sequeue = 0;
    std::string Category;
    int GuideStep = 0, Expression = 0;
    std::string TaskCondition;
    FIELDS(Id, GuideKey, Sequeue, Category, GuideStep, Expression, TaskCondition)
};

}  // namespace kelvrax
