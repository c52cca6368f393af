// A passive of heroes whose shots sometimes hold whom they hit: frozen, paralysed. Tenacity shortens it, and who is
// held already isn't held again.
#pragma once

#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/Perk.h"

namespace kelvrax {

class HoldingShot : public Perk {
public:
    explicit HoldingShot(const char* buff) : buff_(buff) {}

private:
    struct Numbers {
        float param1 = 0, time = 0;  // its chance; seconds
        FIELDS(param1, time)
    };
    Params<Numbers> numbers_{*this};
    const char* const buff_;

    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        if (!hit.slimeBulletAttribute() || !hit.slimeBulletAttribute()->canPassiveSkill || enemy.IsDead()) return;
        if (!enemy.Combat().HaveBuff(buff_) && Chance(numbers_->param1))
            Give(enemy,
                 {.BuffName = buff_, .Duration = HeldByCaster(numbers_->time) * (1 - enemy.Combat().Tenacity())});
    }
};

}  // namespace kelvrax
