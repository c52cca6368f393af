#include "data/player/talents/MemberFortressDto.h"

#include <unordered_map>

namespace kelvrax {
namespace {

using Fortress = MemberFortressDto;

struct Attribute {
    double Fortress::*value = nullptr;
    double Fortress::*scale = nullptr;
};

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
    {1028, {&Fortress::lifeSteal, &Fortress::lifeSteal}},
    {1029, {&Fortress::coinBonuseachWave}},
    {1030, {&Fortress::coinBonuseach50kills}},
    {1031, {&Fortress::goldBonuseachWave}},
    {1032, {&Fortress::goldBonuseach100kills}},
    {1033, {&Fortress::goldBonusafterBossKilled}},
    {1034, {&Fortress::discountofCoinPrice}},
    {1035, {&Fortress::flameShroomNumber}},
    {1036, {&Fortress::flameShroomDamage}},
    {1037, {&Fortress::flameShroomTime}},
    {1038, {&Fortress::dryadHP}},
    {1039, {&Fortress::dryadAttack}},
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
    {1053, {&Fortress::burningTime, &Fortress::burningTimeAddScale}},
    {1054, {&Fortress::summonIgnazCD}},
    {1055, {&Fortress::balagossFlameDamage, &Fortress::balagossFlameDamageAddScale}},
    {1056, {&Fortress::balagossCursePower, &Fortress::balagossCursePowerAddScale}},
    {1057, {&Fortress::balagossPoisonDamage, &Fortress::balagossPoisonDamageAddScale}},
    {1058, {&Fortress::curseTime, &Fortress::curseTimeAddScale}},
    {1059, {&Fortress::summonBalagossCD}},
    {1060, {&Fortress::elvissFlameDamage, &Fortress::elvissFlameDamageAddScale}},
    {1061, {&Fortress::freezingTime, &Fortress::freezingTimeAddScale}},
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

void Add(Fortress& fortress, int talentId, double Fortress::*Attribute::*kind, double amount) {
    const auto found = ByTalent.find(talentId);
    if (found != ByTalent.end() && found->second.*kind) fortress.*(found->second.*kind) += amount;
}

}  // namespace

void MemberFortressDto::AddValue(int talentId, double value) {
    Add(*this, talentId, &Attribute::value, value);
}
void MemberFortressDto::AddScale(int talentId, double scale) {
    Add(*this, talentId, &Attribute::scale, scale);
}

}  // namespace kelvrax
