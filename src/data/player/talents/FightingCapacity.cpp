/*
 * Adds up, over the rows of the talent table, what a fortress's value for that talent is worth,
 * and never returns less than zero.
 */
#include "data/player/talents/FightingCapacity.h"

#include <algorithm>
#include <cmath>

#include "data/tables/heroes/DataTalents.h"

namespace kelvrax {
namespace {

// Times and the like, which don't begin at zero: only what has changed makes stronger.
constexpr int CountedByChange[] = {1002, 1003, 1027, 1037, 1040, 1044, 1053, 1054, 1058, 1059, 1061, 1062};

double Worth(const DRTalents& talent, double value) {
    const auto& levels = GetData<DataSettingTalent>();
    constexpr int Regeneration = 1021, CapLevel = 480, WorthAboveCap = 10;
    if (std::ranges::find(CountedByChange, talent.Id) != std::end(CountedByChange)) {
        // The distance from level 1 counts in both directions: with 2.0 there, 1.5 and 2.5 are
        // each worth half a unit. A value of 0 is worth nothing and must not pass for a change of
        // 2.0.
        const DRSettingTalent* first = levels.GetSettingTalentDtoFromMap(talent.Id, 1);
        return value == 0 || !first ? 0 : std::abs(value - first->Attribute) * talent.UnitCombatPower;
    }
    if (talent.Id != Regeneration) return value * talent.UnitCombatPower;
    const DRSettingTalent* cap = levels.GetSettingTalentDtoFromMap(talent.Id, CapLevel);
    if (!cap) return 0;
    // With a cap of 100 and a unit of 3, a value of 120 gives 300 + 200 = 500.
    return std::min(value, cap->Attribute) * talent.UnitCombatPower +
           std::max(0.0, value - cap->Attribute) * WorthAboveCap;
}

}  // namespace

double CalculateFightingCapacity(const MemberFortressDto& fortress) {
    double sum = 0;
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents())
        sum += Worth(talent, fortress.GetAttrByTalentId(talent.Id));
    return std::max(0.0, sum);
}

}  // namespace kelvrax
