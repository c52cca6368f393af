// What a shot that splashes does to an enemy beside its target. It never misses and never strikes critically.
#pragma once

#include "battle/combat/DamageAction.h"

namespace kelvrax {

class DamageAction4Splash final : public DamageAction {
public:
    DamageAction4Splash(CombatEntity* creator, CombatEntity* target, const BulletAttribute& shot)
        : DamageAction(creator, target), splash_(shot) {
        DamageSource = kelvrax::DamageSource::Splash;
    }
    float ApplyDamage() override;

private:
    void PreProcess() override;

    const BulletAttribute& splash_;
};

}  // namespace kelvrax
