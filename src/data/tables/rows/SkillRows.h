// Skills, the statuses they leave on a fighter, and how both grow with their level.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "data/tables/rows/Numbered.h"
#include "engine/record/Record.h"

namespace kelvrax {

// EffectCount() is 3 even when some effects are empty, because it counts columns and not filled
// ones. GetEffect(2) and GetEffectAt(1) both return Effect2; GetEffect(0) throws, while
// GetEffectAt(0) returns Effect1. The getters return references into this row, so the row must
// outlive them.
struct DRSkillConfig {
    int Id = 0;
    std::string Name, Type, TargetSelect;
    float Cooldown = 0;
    std::string Description, DamageTarget, Probability, DamageType, ValueFormula, ValueFormulaId, Effect1, Effect2,
        Effect3;
    FIELDS(Id, Name, Type, TargetSelect, Cooldown, Description, DamageTarget, Probability, DamageType, ValueFormula,
           ValueFormulaId, Effect1, Effect2, Effect3)
    NUMBERED(Effect, Effect1, Effect2, Effect3)
};

// Also serves as DRStatusEffectsConfig, so a changed column affects skills and statuses alike.
// There are three KV columns but two Param columns: a loop over both needs KVCount() and
// ParamCount() separately, as GetParam(3) throws.
struct DRSkillEffectsConfig {
    int Id = 0;
    std::string EffectType, OwnerAbility, Target, TriggerType, TriggerParam, Probability, KV1, KV2, KV3, Param1, Param2;
    FIELDS(Id, EffectType, OwnerAbility, Target, TriggerType, TriggerParam, Probability, KV1, KV2, KV3, Param1, Param2)
    NUMBERED(KV, KV1, KV2, KV3)
    NUMBERED(Param, Param1, Param2)
};

// Id is a number and ID a string; they differ only in case, so a slip of the shift key picks the
// other column.
struct DRStatusConfig {
    int Id = 0;
    std::string ID, Name, Type, StatusSlot, CanStack, CanReset, Description, ActionControl, AttributeType,
        AttributeParams, Benefit, Effect1, Effect2, Effect3, DisplayName, DisplayDes;
    FIELDS(Id, ID, Name, Type, StatusSlot, CanStack, CanReset, Description, ActionControl, AttributeType,
           AttributeParams, Benefit, Effect1, Effect2, Effect3, DisplayName, DisplayDes)
    NUMBERED(Effect, Effect1, Effect2, Effect3)
};

using DRStatusEffectsConfig = DRSkillEffectsConfig;

struct DRStatusEffectsPath {
    int Id = 0;
    std::string Name, Des, Path;
    FIELDS(Id, Name, Des, Path)
};

// Each child status has its own pair of KV columns. The child's number is part of the getter's
// name, so GetStatus2KV(1) reads Status2KV1, and code that loops over GetChildStatus must branch
// to reach the matching pair.
struct DRChildStatusConfig {
    int Id = 0;
    std::string ID, ChildStatus1, Status1KV1, Status1KV2, ChildStatus2, Status2KV1, Status2KV2;
    FIELDS(Id, ID, ChildStatus1, Status1KV1, Status1KV2, ChildStatus2, Status2KV1, Status2KV2)
    NUMBERED(ChildStatus, ChildStatus1, ChildStatus2)
    NUMBERED(Status1KV, Status1KV1, Status1KV2)
    NUMBERED(Status2KV, Status2KV1, Status2KV2)
};

// DRSkillLevelGrowth4NewServer is the same type, so the type alone doesn't show which of the two
// tables a row came from.
struct DRSkillLevelGrowth {
    int Id = 0;
    std::string Type;
    int SkillId = 0, SkillLevel = 0, SkillStarLevel = 0;
    std::string SkillParams, SkillGrowth, GrowthInterval, SkillStarLevelDesc;
    FIELDS(Id, Type, SkillId, SkillLevel, SkillStarLevel, SkillParams, SkillGrowth, GrowthInterval, SkillStarLevelDesc)
};

using DRSkillLevelGrowth4NewServer = DRSkillLevelGrowth;

// GetEvolutionLevel(1) is the first column and GetEvolutionLevelAt(1) the second.
struct DRSkillLevelEvolution4NewServer {
    int Id = 0, SkillId = 0, EvolutionLevel1 = 0, EvolutionLevel2 = 0;
    FIELDS(Id, SkillId, EvolutionLevel1, EvolutionLevel2)
    NUMBERED(EvolutionLevel, EvolutionLevel1, EvolutionLevel2)
};

struct DRBossSkillForbid {
    int Id = 0;
    std::string Desc;
    int SkillType = 0, SkillId = 0;
    FIELDS(Id, Desc, SkillType, SkillId)
};

}  // namespace kelvrax
