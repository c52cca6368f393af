// The traps that heroes lay, each with its picture and the time it takes to burst
#pragma once

#include "battle/zones/EntityTrap.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "data/EnumSound.h"

namespace kelvrax {

// Fields left out keep the defaults of Fuse: this one is gone after 2.5 seconds.
struct EntityFlameShroom final : EntityTrap {
    static constexpr EnumEntity Entity = EnumEntity::MonsterBzmg;
    EntityFlameShroom() : EntityTrap({.harm = 1, .harmed = EnumSound::eff_explosionshroom}) {}
};
// The harm comes 1.6 seconds after the touch and the trap leaves at the default 2.5, so 0.9 remain
// for the burst.
struct EntityJackMagicBoxc final : EntityTrap {
    static constexpr EnumEntity Entity = EnumEntity::EntityJackMagicBoxc;
    EntityJackMagicBoxc()
        : EntityTrap({.harm = 1.6f, .touched = EnumSound::tf_silasskill2, .harmed = EnumSound::eff_explosionshroom}) {}
};
// Here gone is shortened to 2, still well after the harm at 0.6: the stay must not run out first.
struct EntityMoniliaSporeBomb final : EntityTrap {
    static constexpr EnumEntity Entity = EnumEntity::EntityMoniliaSporeBomb;
    EntityMoniliaSporeBomb()
        : EntityTrap(
              {.harm = 0.6f, .gone = 2, .touched = EnumSound::tf_MoniliaSkill, .burst = EnumItem::ItemAoeEffect}) {}
};

}  // namespace kelvrax
