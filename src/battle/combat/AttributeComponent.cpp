#include "battle/combat/AttributeComponent.h"

namespace kelvrax {

AttributeComponent::AttributeComponent() {
    for (const AttributeType rate : {AttributeType::HitRate, AttributeType::PoisonDamageRate, AttributeType::CureRate,
                                     AttributeType::FinalCureRate, AttributeType::FinalBloodRate,
                                     AttributeType::SlimeLevel, AttributeType::CriticalDamageFinalRate,
                                     AttributeType::NoCriticalDamageFinalRate, AttributeType::BulletMoveSpeedRate})
        GetNumeric(rate).SetBase(1);
}

}  // namespace kelvrax
