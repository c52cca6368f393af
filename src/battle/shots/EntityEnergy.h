// What heroes gather flies to them: from who has died, from where something ended.
//   EntityEnergy::Send(*this, EnumEntity::SoulEnergy, killed.GetNode().WorldPosition(), Tower(), EnumEntity::SoulGet,
//                      [this] { souls_.Add(1, 30); });
#pragma once

#include "battle/perks/EntityOnField.h"

namespace kelvrax {

class EntityEnergy final : public EntityOnField {
public:
    // `arrival` is seen where it lands. It may wait for a moment before it flies.
    template <class Sender>
    static void Send(Sender& by, engine::RowId orb, engine::Vec3 from, EntityTower& to, engine::RowId arrival,
                     Call then = {}, float waits = 0) {
        if (const auto flying = by.template See<EntityEnergy>(orb, from))
            flying->Go(
                to,
                [&by, arrival, then = std::move(then)](engine::Vec3 place) {
                    by.See(arrival, place);
                    if (then) then();
                },
                waits);
    }

private:
    void Go(EntityTower& to, std::function<void(engine::Vec3 place)> arrive, float waits);
};

}  // namespace kelvrax
