// Enemies whose attacks are heard: Heard<EnumSound::tf_Master, Night>
#pragma once

#include "battle/enemies/EntityEnemy.h"
#include "data/EnumSound.h"

namespace kelvrax {

template <EnumSound Sound, class Family = EntityEnemy>
class Heard : public Family {
    EnumSound StrikeSound() const override { return Sound; }
};
using HeardArcher = Heard<EnumSound::tf_archer>;
using HeardMaster = Heard<EnumSound::tf_Master>;

}  // namespace kelvrax
