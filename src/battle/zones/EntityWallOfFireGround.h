// A wall of fire that sweeps over the road and scorches whom it touches.
#pragma once

#include "battle/perks/EntityOnField.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class EntityWallOfFireGround final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::EntityWallOfFireGround;
    struct Numbers {
        Harm harm;
        bool critical = false;
        float weaker = 0, slower = 0, seconds = 0;  // shares of 1, and for how long
        float push = 0;                             // units
    } numbers;

private:
    void OnStart() override;
    void Scorch(EntityEnemy& enemy);
};

}  // namespace kelvrax
