// Keeps the damage numbers of a battle readable: at most 20 at once, and but for the lair a few over each fighter.
//   tips.Show<EntityEnemyHurt>(*this, EnumEntity::Damage, EntityHurtData(12, EnumAttackEnemy::ATTACK, &enemy, bar));
#pragma once

#include "battle/shown/EntityHurtData.h"
#include "engine/app/Scope.h"

namespace kelvrax {

class DamageTips {
public:
    static constexpr int MaxActiveDamageTipCount = 20;
    static constexpr int MaxDamageTipNum = 5;  // plain and critical ones over one fighter

    // Empty: there are too many.
    template <class T>
    engine::Ref<T> Show(engine::Scope& scope, engine::RowId entity, EntityHurtData data, bool fewOverEach = true) {
        if (!Reserve(data, fewOverEach)) return {};
        return scope.ShowEntity<T>(entity, std::move(data));
    }
    void ResetForWaveEnd() { active_ = std::make_shared<int>(0); }  // those of the last wave count no more
    int Active() const { return *active_; }

private:
    bool Reserve(EntityHurtData& data, bool fewOverEach);
    std::shared_ptr<int> active_ = std::make_shared<int>(0);
};

}  // namespace kelvrax
