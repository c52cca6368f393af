// What is seen where a shot lands. It goes by itself after a while; one that may be used again stays until its owner
// hides it, and plays anew with each hit.
#pragma once

#include <functional>

#include "battle/entities/EntityLogicEx.h"

namespace kelvrax {

struct EntityDataProjectileHit : EntityData {
    explicit EntityDataProjectileHit(engine::Vec3 place, bool canReuse = false)
        : EntityData(place), CanReuse(canReuse) {}
    bool CanReuse;
};

class EntityButtleHitEffect : public EntityLogicEx {
public:
    void RePlay();
    void SetScale(float scale) { GetNode().SetScale(scale); }

protected:
    void OnShow() override;
};

// Smaller than others
class EntityButtleHitEffectFeyria final : public EntityButtleHitEffect {
    void OnShow() override;
};

}  // namespace kelvrax
