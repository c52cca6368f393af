// What heroes gather flies to them: from who has died, from where something ended.
//   EntityEnergy::Send(*this, EnumEntity::SoulEnergy, killed.GetNode().WorldPosition(), Tower(), EnumEntity::SoulGet,
//                      [this] { souls_.Add(1, 30); });
#pragma once

#include "battle/perks/EntityOnField.h"

namespace kelvrax {

class EntityEnergy final : public EntityOnField {
public:
    // `arrival` is seen where it lands.
    template <class Sender>
    static void Send(Sender& by, engine::RowId orb, engine::Vec3 from, EntityTower& to, engine::RowId arrival,
                     Call then = {}) {
        if (const auto flying = by.template See<EntityEnergy>(orb, from)) flying->Go(to, arrival, std::move(then));
    }

private:
    void Go(EntityTower& to, engine::RowId arrival, Call then);
};

}  // namespace kelvrax
