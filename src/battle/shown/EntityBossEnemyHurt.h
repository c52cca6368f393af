// The number over the boss of a challenge: it flies up, grows and fades. The faster the hero hits, the shorter.
#pragma once

#include "battle/shown/DamageNumber.h"

namespace kelvrax {

class EntityBossEnemyHurt final : public DamageNumber {
    void OnShow() override;
};

}  // namespace kelvrax
