// The numbers over giants.
#pragma once

#include "battle/shown/DamageNumber.h"

namespace kelvrax {

// In a challenge: it flies up, grows and fades. The faster the hero hits, the shorter.
class EntityBossEnemyHurt final : public DamageNumber {
    void OnShow() override;
};

// In a raid: it hesitates on its way up, and is gone after half a second.
class EntityRaidBossEnemyHurt final : public DamageNumber {
    void OnShow() override;
};

}  // namespace kelvrax
