#include "battle/shots/EntityEnergy.h"

#include "battle/LevelControl.h"
#include "battle/shots/Flight.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

constexpr float Speed = 10;  // units a second

}  // namespace

void EntityEnergy::Go(EntityTower& to, engine::RowId arrival, Call then, float waits) {
    Every(0, [=, this, then = std::move(then), to = engine::Ref<EntityTower>(to)]() mutable {
        if (!to || !to->Stands()) return End();
        if ((waits -= Level().Now().dt) > 0) return;
        if (!FlyTo(GetNode(), to->Muzzle(), Speed * Level().Now().dt)) return;
        to->See(arrival, GetNode().WorldPosition());
        if (then) then();
        End();
    });
}

}  // namespace kelvrax
