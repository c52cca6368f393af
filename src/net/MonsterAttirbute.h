// How strong an enemy is that no table knows, and how it grows: the server's seasons and the lair's rows name it so.
// Each of its numbers has four values, which all are members of their own where it is sent: InitialHP,
// WavesToIncreaseHP, HPIncrease, MaxHP …
#pragma once

#include <array>

#include "engine/record/Record.h"

namespace kelvrax {

enum class AttributeGroup {
    Hp,
    Attack,
    CoinDrop,  // the silver it leaves
    AttackSpeed,
    AttackRange,
    MoveSpeed,
    CriticalRate,
    CriticalMultiplier,
    CriticalResistance,
    DodgeRate,
    HitRate,
    Tenacity,
    DeathResistance,
    HardenedSkin,
    ArmorPenetration,
    SkillLevel,
    SplashRate,
    SplashMultiplier
};

struct MonsterAttirbute {
    struct Values {
        float initial = 0;
        std::int32_t waves = 0;  // for one step of growth; 0: it never grows
        float increase = 0, cap = 0;
        bool operator==(const Values&) const = default;
    };
    std::array<Values, 18> groups{};  // by AttributeGroup

    const Values& GetAttributeGroupValues(AttributeGroup group) const;
    void ListFields(rec::Fields& fields) const;
};

}  // namespace kelvrax
