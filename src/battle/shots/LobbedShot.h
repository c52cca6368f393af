// A shot that is thrown in an arc: it rises, falls, and lands after so many seconds, however far that is.
#pragma once

#include "battle/shots/EntityEnemyShot.h"

namespace kelvrax {

class LobbedShot : public EntityEnemyShot {
protected:
    virtual float Seconds() const { return 1; }
    void OnShow() override;
    bool Fly(const EntityDataEnemyShot& data, float seconds) override;

private:
    engine::Vec3 from_;
    float flown_ = 0;
};

}  // namespace kelvrax
