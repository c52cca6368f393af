// A ground that covers the road as far as the heroes shoot. Its far edge lies on their range line and moves with it.
//   SeeInRange(*this, EnumEntity::PhantomDomain, 3.1f);     half of its width; in a phase it goes with that
#pragma once

#include <utility>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/EntityOnField.h"

namespace kelvrax {

template <class Who>
void SeeInRange(Who& who, engine::RowId ground, float half) {
    const auto line = [&level = who.Level()] { return level.Towers().entityPlayer()->GetRangePointX(); };
    const auto seen = who.See(ground, {line() - half, who.Road().y});
    who.Every(0, [=, before = line()]() mutable {
        const float now = line(), way = now - std::exchange(before, now);
        if (!seen || way == 0) return;
        engine::Node& node = seen->GetNode();
        node.SetWorldPosition(node.WorldPosition() + engine::Vec3{way, 0});
    });
}

}  // namespace kelvrax
