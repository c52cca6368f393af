// A mage some of whose shots stun:
//   REGISTER_FOES(StunningMage<>, "EntityPolarRegionMasterEnemy");
#pragma once

#include "battle/enemies/EntityEnemy.h"
#include "battle/enemies/Heard.h"

namespace kelvrax {

// The stun travels in the buff group of an attack: the dice are thrown anew whenever BuffGroup is
// called, and an empty list adds nothing. At the default rate of 0 there is no stun to expect.
template <class Family = EntityEnemy>
class StunningMage final : public Heard<EnumSound::tf_Master, Family> {
    struct Numbers {
        float rate = 0, time = 0;
        FIELDS(rate, time)
    };
    Params<Numbers> numbers_{*this};

    std::vector<BuffInfo> BuffGroup(EntityTower*) override {
        if (!this->Chance(numbers_->rate)) return {};
        return {{.BuffKind = "Vertigo", .BuffTime = numbers_->time}};
    }
};

}  // namespace kelvrax
