#include "battle/shown/DamageTips.h"

#include "battle/developer/DamageNumbers.h"

namespace kelvrax {

bool DamageTips::Reserve(EntityHurtData& data, bool fewOverEach) {
    EntityLogicEx* const target = data.EntityLogic.Get();
    const bool counted = target && (data.State == EnumAttackEnemy::ATTACK || data.State == EnumAttackEnemy::CRITICAL);
    const int most = DamageNumbers::most > 0 ? DamageNumbers::most : MaxDamageTipNum;
    if (*active_ >= MaxActiveDamageTipCount) return false;
    if (fewOverEach && counted && target->DamageTipNum >= most) return false;
    ++*active_;
    if (counted) ++target->DamageTipNum;
    struct Slot {
        std::shared_ptr<int> active;
        engine::Ref<EntityLogicEx> target;
        ~Slot() {
            --*active;
            if (target) --target->DamageTipNum;
        }
    };
    data.Slot = std::shared_ptr<Slot>(new Slot{active_, counted ? target : nullptr});
    return true;
}

}  // namespace kelvrax
