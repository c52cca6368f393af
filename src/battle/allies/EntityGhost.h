// A spirit that rises where somebody has died, and haunts who comes near. What its touch does, says who has called it:
//   Summon<EntityGhost>(place, {.seconds = 8, .touch = [this](EntityEnemy& enemy) { CastOwn(…); }});
#pragma once

#include "battle/allies/EntityAllianceBase.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class EntityGhost final : public EntityAllianceBase {
public:
    static constexpr EnumEntity Entity = EnumEntity::Level200An;
    struct Numbers {
        float seconds = 0;
        std::function<void(EntityEnemy&)> touch;
        float hurries = 0;  // by so much each ghost lets all of them strike faster
    } numbers;

    float AttackSpeed() const;  // blows a second

private:
    void OnStart() override;
    void OnFrame(float seconds) override;

    float ready_ = 0;  // 1: it strikes
};

}  // namespace kelvrax
