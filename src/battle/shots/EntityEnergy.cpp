#include "battle/shots/EntityEnergy.h"

#include "battle/LevelControl.h"
#include "battle/shots/Flight.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

constexpr float Speed = 10;  // units a second

}  // namespace

void EntityEnergy::Go(EntityTower& to, engine::RowId arrival, Call then) {
    Every(0, [=, this, then = std::move(then), to = engine::Ref<EntityTower>(to)] {
        if (!to || !to->Stands()) return End();
        if (!FlyTo(GetNode(), to->Muzzle(), Speed * Level().Now().dt)) return;
        to->See(arrival, GetNode().WorldPosition());
        if (then) then();
        End();
    });
}

}  // namespace kelvrax
