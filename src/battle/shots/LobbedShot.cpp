#include "battle/shots/LobbedShot.h"

#include <algorithm>

namespace kelvrax {

void LobbedShot::OnShow() {
    EntityEnemyShot::OnShow();
    from_ = GetNode().WorldPosition();
    flown_ = 0;
}

bool LobbedShot::Fly(const EntityDataEnemyShot& data, float seconds) {
    constexpr float Height = 1;  // above the straight line, in the middle of its way
    flown_ += seconds;
    const float way = std::min(flown_ / Seconds(), 1.f);
    engine::Vec3 to = Destination(data);
    if (!data.Ally) to.y = from_.y;
    const engine::Vec3 straight = from_ + (to - from_) * way;
    GetNode().SetWorldPosition({straight.x, straight.y + 4 * Height * way * (1 - way), from_.z});
    return way >= 1;
}

}  // namespace kelvrax
