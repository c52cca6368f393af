#include "battle/shots/Flight.h"

#include <cmath>

namespace kelvrax {

bool FlyTo(engine::Node& shot, engine::Vec3 target, float distance) {
    const engine::Vec3 from = shot.WorldPosition();
    const float x = target.x - from.x, y = target.y - from.y, rest = std::hypot(x, y);
    if (rest <= distance) {
        shot.SetWorldPosition({target.x, target.y, from.z});
        return true;
    }
    shot.SetWorldPosition({from.x + x / rest * distance, from.y + y / rest * distance, from.z});
    shot.SetWorldAngle(std::atan2(y, x) * 57.29578f);
    return false;
}

}  // namespace kelvrax
