/*
 * Ties talent ids to fields of the fortress, so that others can raise and read attributes by id
 * without knowing the fields. Values and scales are gathered apart: AddValue() and AddScale() only
 * sum up, and CombineAttribute() or CombineAttributeInGame() applies the summed scale once at the
 * end. That is why the order in which sources add doesn't matter, apart from rounding. An id
 * without a row in the table is logged, changes nothing and reads as 0.
 */
#include "data/player/talents/MemberFortressDto.h"

#include <unordered_map>

#include "engine/base/Log.h"

namespace kelvrax {
namespace {

using Fortress = MemberFortressDto;

constexpr int Health = 1020, Regeneration = 1021, LifeSteal = 1028;

// Always: AddScale() takes the scale and both Combine methods apply it. OnlyInBattles: it is
// gathered in the same way, but CombineAttribute() leaves it out. OnlyBySets: AddScale() refuses
// it, yet both Combine methods apply what was written to the field directly.
enum class Scales { Always, OnlyInBattles, OnlyBySets };  // sets of equipment write these scales themselves

// Pointers to members, so one row serves any fortress. The methods below use value without a test,
// so each row has to name one; a null scale means that there is no field for shares.
struct Attribute {
    double Fortress::*value = nullptr;
    double Fortress::*scale = nullptr;
    Scales scales = Scales::Always;
};

// A new talent needs a row here before anything can raise it. 1019, 1072 and 1073 have none:
// CompleteTalents() moves the player's levels in them to 1071, 1044 and 1023, which do.
const std::unordered_map<int, Attribute> ByTalent = {
    {1001, {&Fortress::attack, &Fortress::attackAddScale}},
    {1002, {&Fortress::attackSpeed, &Fortress::attackSpeedAddScale}},
    {1003, {&Fortress::attackRange, &Fortress::attackRangeAddScale}},
    {1004, {&Fortress::criticalChance}},
    {1005, {&Fortress::criticalMultiplier}},
    {1006, {&Fortress::slowChance}},
    {1007, {&Fortress::slowPower}},
    {1008, {&Fortress::rangeDamageMultiplier}},
    {1009, {&Fortress::doubleAttackChance}},
    {1010, {&Fortress::doubleAttackDamagePercent}},
    {1011, {&Fortress::multiAttackChance}},
    {1012, {&Fortress::multiAttackTargetNumber}},
    {1013, {&Fortress::splashChance}},
    {1014, {&Fortress::splashDamageMultiplier}},
    {1015, {&Fortress::splashTargetNumber}},
    {1016, {&Fortress::stunChance}},
    {1017, {&Fortress::stunTime}},
    {1018, {&Fortress::knockBackChance}},
    {1020, {&Fortress::health, &Fortress::healthAddScale}},
    {1021, {&Fortress::regeneration, &Fortress::regenerationAddScale}},
    {1022, {&Fortress::damageResistance}},
    {1023, {&Fortress::dodgeChance}},
    {1024, {&Fortress::damageReturnChance}},
    {1025, {&Fortress::damageReturnMultiplier}},
    {1026, {&Fortress::shieldHP, &Fortress::shieldHPAddScale}},
    {1027, {&Fortress::shieldSpawnTime, &Fortress::shieldSpawnTimeAddScale}},
    {1028, {&Fortress::lifeSteal}},
    {1029, {&Fortress::coinBonuseachWave}},
    {1030, {&Fortress::coinBonuseach50kills}},
    {1031, {&Fortress::goldBonuseachWave}},
    {1032, {&Fortress::goldBonuseach100kills}},
    {1033, {&Fortress::goldBonusafterBossKilled}},
    {1034, {&Fortress::discountofCoinPrice}},
    {1035, {&Fortress::flameShroomNumber}},
    {1036, {&Fortress::flameShroomDamage, &Fortress::flameShroomDamageAddScale, Scales::OnlyBySets}},
    {1037, {&Fortress::flameShroomTime}},
    {1038, {&Fortress::dryadHP, &Fortress::dryadHPAddScale, Scales::OnlyBySets}},
    {1039, {&Fortress::dryadAttack, &Fortress::dryadAttackAddScale, Scales::OnlyBySets}},
    {1040, {&Fortress::dryadTime}},
    {1041, {&Fortress::littleSlimeNumber}},
    {1042, {&Fortress::littleSlimeAttack}},
    {1043, {&Fortress::littleSlimeAttackSpeed}},
    {1044, {&Fortress::hitRate}},
    {1045, {&Fortress::tenacity}},
    {1048, {&Fortress::dryadDamageResistance}},
    {1050, {&Fortress::flameShroomStunTime}},
    {1051, {&Fortress::ignazsFlameDamage, &Fortress::ignazsFlameDamageAddScale}},
    {1052, {&Fortress::ignazsFlameBurningDamage, &Fortress::ignazsFlameBurningDamageAddScale}},
    {1053, {&Fortress::burningTime, &Fortress::burningTimeAddScale, Scales::OnlyInBattles}},
    {1054, {&Fortress::summonIgnazCD}},
    {1055, {&Fortress::balagossFlameDamage, &Fortress::balagossFlameDamageAddScale}},
    {1056, {&Fortress::balagossCursePower, &Fortress::balagossCursePowerAddScale, Scales::OnlyInBattles}},
    {1057, {&Fortress::balagossPoisonDamage, &Fortress::balagossPoisonDamageAddScale}},
    {1058, {&Fortress::curseTime, &Fortress::curseTimeAddScale, Scales::OnlyInBattles}},
    {1059, {&Fortress::summonBalagossCD}},
    {1060, {&Fortress::elvissFlameDamage, &Fortress::elvissFlameDamageAddScale}},
    {1061, {&Fortress::freezingTime, &Fortress::freezingTimeAddScale, Scales::OnlyInBattles}},
    {1062, {&Fortress::summonElvisCD}},
    {1063, {&Fortress::skillCriticalChance}},
    {1064, {&Fortress::skillCriticalMultiplier}},
    {1065, {&Fortress::extraDamageResistance}},
    {1066, {&Fortress::shieldDamageResistance}},
    {1067, {&Fortress::criticalResistance, &Fortress::criticalResistanceAddScale}},
    {1068, {&Fortress::targetCriticalResistance, &Fortress::targetCriticalResistanceAddScale}},
    {1069, {&Fortress::dryadBindingTime}},
    {1070, {&Fortress::SeriousInjury, &Fortress::SeriousInjuryAddScale}},
    {1071, {&Fortress::deadHit, &Fortress::deadHitAddScale}},
    {10212, {&Fortress::regenerationInterval, &Fortress::regenerationIntervalAddScale}},
};

const Attribute* Find(int talentId) {
    const auto found = ByTalent.find(talentId);
    return found == ByTalent.end() ? nullptr : &found->second;
}

}  // namespace

// The value may be negative. SetValue() relies on that and adds the difference: to get from 30 to
// 20 it adds -10.
void MemberFortressDto::AddValue(int talentId, double value) {
    const Attribute* attribute = Find(talentId);
    if (!attribute) return engine::Log::Error("未实现的天赋属性增加talentId:{}", talentId);
    this->*attribute->value += value;
}

void MemberFortressDto::AddScale(int talentId, double scale) {
    // There is no scale field for it, so a share of 0.05 goes into the value as 0.05.
    if (talentId == LifeSteal) return AddValue(talentId, scale);  // a share by itself
    const Attribute* attribute = Find(talentId);
    // Dryad health (1038), for instance, has a scale field, but a share for it still ends here.
    if (!attribute || !attribute->scale || attribute->scales == Scales::OnlyBySets)
        return engine::Log::Error("未实现的天赋属性加成talentId:{}", talentId);
    // Shares add up and don't multiply: 0.2 and 0.3 make 0.5, which turns 100 into 150, not 156.
    this->*attribute->scale += scale;
}

double MemberFortressDto::GetAttrByTalentId(int talentId) const {
    if (const Attribute* attribute = Find(talentId)) return this->*attribute->value;
    engine::Log::Error("未知talentId:{}", talentId);
    return 0;
}

// With 100 of the talent's own, a gathered value of 20 and a scale of 0.5, the result is (100 +
// 20) * 1.5 = 180, so the scale also raises what the other sources added. For burning time (1053)
// the same numbers give 120 here and 180 in battle.
double MemberFortressDto::CombineAttribute(int talentId, double attribute) const {
    const Attribute* known = Find(talentId);
    const bool scaled = known && known->scale && known->scales != Scales::OnlyInBattles;
    // An unknown id gives the attribute back unchanged, after GetAttrByTalentId() has logged it.
    return (attribute + GetAttrByTalentId(talentId)) * (scaled ? 1 + this->*known->scale : 1);
}

double MemberFortressDto::CombineAttributeInGame(int talentId, double attribute, const TowerTalent* own) const {
    const Attribute* known = Find(talentId);
    const double value =
        (attribute + GetAttrByTalentId(talentId)) * (known && known->scale ? 1 + this->*known->scale : 1);
    // A slime's own skill counts for health and regeneration alone; with other talents it is
    // ignored.
    if (!own || (talentId != Health && talentId != Regeneration)) return value;
    // It works on the finished value, after the scale: with 180 and an addCount of 10, type 1
    // gives 198 and any other type 190.
    return own->addType == 1 ? value * (1 + own->addCount / 100) : value + own->addCount;
}

}  // namespace kelvrax
