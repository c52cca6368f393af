// The guild raid's bosses and the guild war's talent tree.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// Places two things, the enemy by Scale and Position and an item by ItemScale and ItemPosition.
// Both scales start at 0, not 1.
struct DRSettingGuildRaidEnemy {
    int Id = 0;
    std::string Description, GameMode;
    int EnemyId = 0;
    // GameDuration and HealthBarLayers are text although they sound like numbers, so they need
    // parsing.
    std::string EnemyType, GameDuration, HealthBarLayers;
    float Scale = 0;
    std::string Position;
    int ItemId = 0;
    std::string ItemPosition;
    float ItemScale = 0;
    FIELDS(Id, Description, GameMode, EnemyId, EnemyType, GameDuration, HealthBarLayers, Scale, Position, ItemId,
           ItemPosition, ItemScale)
};

// GameMode and EnemyId are the same pair that the raid's enemy rows carry. Stage sets apart the
// skills of one boss, so an enemy can have several rows.
struct DRSettingGuildEnemySkillLibray {
    int Id = 0;
    std::string Description, GameMode;
    int EnemyId = 0, Stage = 0;
    double HpRate = 0;
    int SkillItem = 0;
    std::string SkillTitle, Describe;
    FIELDS(Id, Description, GameMode, EnemyId, Stage, HpRate, SkillItem, SkillTitle, Describe)
};

// Chosen by world alone, so a limit here cannot vary by difficulty as the dungeons' limits can.
struct DRSettingGuildRaidTalentLimit {
    int Id = 0, WorldId = 0;
    std::string DisabledTalent, FixedTalent;
    FIELDS(Id, WorldId, DisabledTalent, FixedTalent)
};

// Its default is a number, while the default of the mechanics below is text. Code that handles
// both kinds has to treat their values differently.
struct DRSettingGuildWarTalentTree4Talent {
    int Id = 0, TalentId = 0;
    std::string TalentAddType, Describe, IconName;
    double DefaultAttribute = 0;
    FIELDS(Id, TalentId, TalentAddType, Describe, IconName, DefaultAttribute)
};

// Unlike the talents above, these have no TalentId, so Id is the only number to know them by.
struct DRSettingGuildWarTalentTree4Mechanics {
    int Id = 0;
    std::string Name, Describe, IconName, DefaultVariable;
    FIELDS(Id, Name, Describe, IconName, DefaultVariable)
};

}  // namespace kelvrax
