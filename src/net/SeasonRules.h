// What a season of the league changes about its battles. Each rule holds only where it is sent and switched on. Shares
// are fractions: 0.2 is 20 %. The weather of arena and guild war changes damage with the same records.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/Record.h"

namespace kelvrax {

struct WorldEffectBaseDto {
    bool IsEnabled = false;
    FIELDS(IsEnabled)
};

// Slimes by their id or by their element's material, such as StoneFire
struct ChosenSlimesDto : WorldEffectBaseDto {
    std::vector<std::int32_t> TowerIds, ElementIds;
    FIELDS_AFTER(WorldEffectBaseDto, TowerIds, ElementIds)
    bool Has(int tower, int element) const;
};
struct FinalDamageBoostDto : ChosenSlimesDto {
    float BoostValue = 0;
    FIELDS_AFTER(ChosenSlimesDto, BoostValue)
};
struct FinalDamageReduceDto : ChosenSlimesDto {
    float ReduceValue = 0;
    FIELDS_AFTER(ChosenSlimesDto, ReduceValue)
};

// Who may fight at all
struct ElementRestrictionDto : WorldEffectBaseDto {
    std::vector<std::int32_t> ElementIds;
    FIELDS_AFTER(WorldEffectBaseDto, ElementIds)
};
struct TowerRestrictionDto : WorldEffectBaseDto {
    std::vector<std::int32_t> TowerIds;
    FIELDS_AFTER(WorldEffectBaseDto, TowerIds)
};

struct EnemyCurseDto : WorldEffectBaseDto {
    std::int32_t TriggerCount = 0;  // enemies that die for one stack
    float Duration = 0;             // seconds
    float AttackReduction = 0, HealthReduction = 0;
    std::int32_t MaxStacks = 0;
    FIELDS_AFTER(WorldEffectBaseDto, TriggerCount, Duration, AttackReduction, HealthReduction, MaxStacks)
};
struct DragonEvolutionDto : WorldEffectBaseDto {
    float Chance = 0, SizeIncrease = 0, AttackBonus = 0, HealthBonus = 0;
    FIELDS_AFTER(WorldEffectBaseDto, Chance, SizeIncrease, AttackBonus, HealthBonus)
};
struct WorldEffectAddMoveSpeedDto : WorldEffectBaseDto {
    float DeltaSec = 0, SpeedRate = 0;
    FIELDS_AFTER(WorldEffectBaseDto, DeltaSec, SpeedRate)
};
struct WorldEffectPoisonDamageDto : WorldEffectBaseDto {
    float DamageDeltaSec = 0, DamageMaxHpRate = 0, CueMaxHpRate = 0;
    std::int32_t MaxBuffCount = 0;
    FIELDS_AFTER(WorldEffectBaseDto, DamageDeltaSec, DamageMaxHpRate, CueMaxHpRate, MaxBuffCount)
};
struct ForcedDodgeDto : WorldEffectBaseDto {
    float InitialChance = 0, IncreasePerFail = 0;
    FIELDS_AFTER(WorldEffectBaseDto, InitialChance, IncreasePerFail)
};
struct EnemyHpBelowThresholdDto : WorldEffectBaseDto {
    float HpThreshold = 0, ShieldIncrease = 0;
    FIELDS_AFTER(WorldEffectBaseDto, HpThreshold, ShieldIncrease)
};
struct WorldEffectOnEnemyShieldFirstBrokenDto : WorldEffectBaseDto {
    float ShieldHpRate = 0, ShieldBrokenAttackBoost = 0;
    FIELDS_AFTER(WorldEffectBaseDto, ShieldHpRate, ShieldBrokenAttackBoost)
};

// Null where the rule doesn't hold
template <class Rule>
const Rule* Enabled(const std::optional<Rule>& rule) {
    return rule && rule->IsEnabled ? &*rule : nullptr;
}

struct ChampionWorldEffectConfig {
    std::optional<FinalDamageBoostDto> DamageBoost;
    std::optional<FinalDamageReduceDto> DamageReduce;
    std::optional<ElementRestrictionDto> ElementRestriction;
    std::optional<TowerRestrictionDto> TowerRestriction;
    std::optional<EnemyCurseDto> EnemyCurse;
    std::optional<DragonEvolutionDto> DragonEvolution;
    std::optional<WorldEffectBaseDto> DeadHitForbid;
    std::optional<WorldEffectAddMoveSpeedDto> MoveSpeed;
    std::optional<WorldEffectPoisonDamageDto> PoisonDamage;
    std::optional<WorldEffectBaseDto> ShieldForbid;
    std::optional<ForcedDodgeDto> ForcedDodge;
    std::optional<WorldEffectBaseDto> ImmuneAllControl;
    std::optional<WorldEffectOnEnemyShieldFirstBrokenDto> ShieldFirstBrokenAttackBoost;
    std::optional<EnemyHpBelowThresholdDto> HpFirstBelowThreshold;
    std::map<std::string, std::string> StatusData;  // how far the rules of an interrupted run had come
    FIELDS(DamageBoost, DamageReduce, ElementRestriction, TowerRestriction, EnemyCurse, DragonEvolution, DeadHitForbid,
           MoveSpeed, PoisonDamage, ShieldForbid, ForcedDodge, ImmuneAllControl, ShieldFirstBrokenAttackBoost,
           HpFirstBelowThreshold, StatusData)
    bool HasEnabledEffect() const;
};

}  // namespace kelvrax
