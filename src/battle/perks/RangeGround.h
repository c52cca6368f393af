// A ground that covers the road as far as the heroes shoot. Its far edge lies on their range line and moves with it.
//   SeeInRange(*this, EnumEntity::PhantomDomain, 3.1f);     half of its width; in a phase it goes with that
#pragma once

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/EntityOnField.h"

namespace kelvrax {

template <class Who>
void SeeInRange(Who& who, engine::RowId ground, float half) {
    const auto line = [&level = who.Level()] { return level.Towers().entityPlayer()->GetShownRangeX(); };
    const auto seen = who.See(ground, {line() - half, who.Road().y});
    if (!seen) return;
    who.Every(0, [=, before = seen->GetNode().WorldPosition().x - line()] {
        if (!seen) return;
        const engine::Vec3 place = seen->GetNode().WorldPosition();
        seen->GetNode().SetWorldPosition({line() + before, place.y, place.z});
    });
}

}  // namespace kelvrax
