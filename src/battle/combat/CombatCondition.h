// A clock beside a fighter that calls back again and again, or when the fighter has been left alone for a while.
#pragma once

#include <functional>

#include "battle/combat/CombatEnums.h"
#include "battle/combat/Entity.h"
#include "battle/combat/GameTimer.h"

namespace kelvrax {

class CombatCondition final : public Entity {
public:
    CombatCondition(Entity* fighter, ConditionEventType type, float seconds, std::function<void()> callback);

private:
    void Update(float dt) override;
    void OnDestroy() override;

    const ConditionEventType type_;
    GameTimer timer_;
    const std::function<void()> callback_;
    int listening_ = 0;
};

}  // namespace kelvrax
