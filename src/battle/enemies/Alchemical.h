// The people of Alchemy Town. A golem guardian near one of them takes hits in its place.
#pragma once

#include "battle/enemies/EntityEnemy.h"

namespace kelvrax {

class Alchemical : public EntityEnemy {
protected:
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override;

    virtual bool Guards() const { return false; }
    virtual bool StepsIn() const { return false; }               // this time
    virtual void ShowHitGolemGuardianEffect(float /*taken*/) {}  // the hit has come over

private:
    Alchemical* Guardian();
    bool GuardianTakes(float value, const DamageAction& hit);
};

}  // namespace kelvrax
