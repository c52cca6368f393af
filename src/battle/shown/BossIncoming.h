// Announces a boss: a banner, a roar, and it is gone before the boss is there.
#pragma once

#include "battle/entities/EntityLogicEx.h"

namespace kelvrax {

class BossIncoming final : public EntityLogicEx {
    void OnShow() override;
};

}  // namespace kelvrax
