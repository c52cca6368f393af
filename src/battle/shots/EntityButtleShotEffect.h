// The flash where a shot leaves. Its owner keeps it and plays it with each shot.
#pragma once

#include "battle/shots/EntityButtleHitEffect.h"

namespace kelvrax {

struct EntityDataProjectileShot : EntityData {
    explicit EntityDataProjectileShot(engine::Vec3 place, float delayShow = 0)
        : EntityData(place), DelayShow(delayShow) {}
    float DelayShow;  // above 0: it waits for the first RePlay
};

class EntityButtleShotEffect final : public EntityLogicEx {
public:
    void RePlay();

protected:
    void OnShow() override;
};

}  // namespace kelvrax
