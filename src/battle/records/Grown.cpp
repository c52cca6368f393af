/*
 * Works out the numbers of one enemy from its base attributes and, where given, a growth group.
 * Raised multiplies the two, Steps turns the time into a number of steps, and the two Calculate
 * methods apply those steps, one by compounding and one by adding, up to the cap. Grown picks one
 * of them for each column of the row.
 */
#include "battle/records/Grown.h"

#include <algorithm>
#include <cmath>

#include "data/tables/catalogue/DataRestrictedModule.h"

namespace kelvrax {
namespace {

using Values = MonsterAttirbute::Values;

// Without a growth group the base stands as it is. Otherwise all four values are multiplied, so
// the cap and the waves for a step shift too.
Values Raised(const Growth& from, AttributeGroup group, bool evenByNothing) {
    Values values = from.base.GetAttributeGroupValues(group);
    if (!from.growth) return values;
    constexpr float Nothing = 0.00001f;
    const Values& by = from.growth->GetAttributeGroupValues(group);
    // A flat attribute whose growth is about zero keeps its base. With evenByNothing the zero is
    // multiplied in, so health with such a growth becomes 0.
    if (!evenByNothing && std::abs(by.initial) <= Nothing && std::abs(by.increase) <= Nothing) return values;
    return {values.initial * by.initial, values.waves * by.waves, values.increase * by.increase, values.cap * by.cap};
}
// Only full steps count: at time 7 with 3 waves for a step there are 2. Below one wave for a step
// nothing grows, which also avoids dividing by zero.
int Steps(const Growth& from, const Values& values) {
    if (from.always) return from.time;
    return values.waves >= 1 ? from.time / values.waves : 0;
}

}  // namespace

// Compounds: 100 with an increase of 0.1 is 121 after 2 steps, unless the cap is lower.
double Growth::CalculateAttributeByPercentage(AttributeGroup group) const {
    const Values values = Raised(*this, group, true);
    const float more = 1 + values.increase;
    return std::min<double>(std::pow(double(more), Steps(*this, values)) * values.initial, values.cap);
}
// Adds: 5 with an increase of 0.5 is 7 after 4 steps. The cap holds here too, so a cap of 0 leaves
// nothing of a positive value.
double Growth::CalculateAttributeByFlat(AttributeGroup group) const {
    const Values values = Raised(*this, group, false);
    return std::min(values.initial + values.increase * static_cast<float>(Steps(*this, values)), values.cap);
}
// The level loses its fraction, so 0.9 still means no skill. Level 3 of enemy 101 gives 101003;
// levels have to stay below 1000 to keep out of the next enemy's ids.
int Growth::GetPassiveSkillLevelId(int enemyId) const {
    const int level = static_cast<int>(CalculateAttributeByFlat(AttributeGroup::SkillLevel));
    return level < 1 ? 0 : enemyId * 1000 + level;
}

DREnemyLevel Grown(int enemyId, const Growth& growth) {
    using enum AttributeGroup;
    const auto flat = [&growth](AttributeGroup group) { return growth.CalculateAttributeByFlat(group); };
    DREnemyLevel row{.EnemyId = enemyId, .Level = growth.time};
    row.Hp = growth.CalculateAttributeByPercentage(Hp);
    row.Attack = growth.CalculateAttributeByPercentage(Attack);
    row.AttackSpeed = flat(AttackSpeed);
    row.MoveSpeed = flat(MoveSpeed);
    row.AttackRange = flat(AttackRange);
    row.PassiveSkillLevelId = growth.GetPassiveSkillLevelId(enemyId);
    row.Tenacity = flat(Tenacity);
    row.DeathResistance = flat(DeathResistance);
    row.HardenedSkin = flat(HardenedSkin);
    row.DodgeRate = flat(DodgeRate);
    row.HitRate = flat(HitRate);
    row.CriticalRate = flat(CriticalRate);
    row.CriticalMultiplier = flat(CriticalMultiplier);
    row.CriticalResistance = static_cast<int>(growth.CalculateAttributeByPercentage(CriticalResistance));
    row.SplashRate = flat(SplashRate);
    row.SplashMultiplier = flat(SplashMultiplier);
    row.ArmorPenetration = flat(ArmorPenetration);
    return row;
}

bool KnowsToughSkin() {
    return GetData<DataRestrictedModule>().IsRelease("TournamentAndRaidEnemyToughSkin");
}

}  // namespace kelvrax
