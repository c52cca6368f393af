// A mage whose lightning goes on hurting whom it has struck. It shoots from further away than others; a kind says how
// much that is:
//   void OnStart() override { AttackRange += numbers_->atkrange; }
#pragma once

#include "battle/enemies/EntityEnemy.h"
#include "battle/enemies/Heard.h"
#include "battle/perks/EntityOnField.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class LightningMage : public HeardMaster {
protected:
    struct Numbers {
        float atkrange = 0, damage = 0, time = 0;  // damage: a share of the hero's health, every so many seconds
        FIELDS(atkrange, damage, time)
    };
    Params<Numbers> numbers_{*this};

private:
    static constexpr float Lasts = 6;
    void AttackTower() override {
        See(EnumEntity::Leve200LeiShotEffect, ShotsFrom());
        HeardMaster::AttackTower();
    }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        return {{.BuffKind = "ElectrocutionDamage",
                 .BuffTime = Lasts,
                 .BuffValue = tower ? tower->MaxHp() * numbers_->damage : 0,
                 .Interval1 = numbers_->time}};
    }
};

}  // namespace kelvrax
