#include "battle/shots/EntityThrown.h"

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shots/Flight.h"

namespace kelvrax {

EntityDataThrown::EntityDataThrown(engine::Vec3 from, LevelControl& level, EntityEnemy& whom, float speed,
                                   std::function<void(EntityEnemy&)> onHit)
    : EntityData(from), Level(&level), Target(whom), Speed(speed), OnHit(std::move(onHit)) {}

void EntityThrown::OnUpdate(engine::FrameTime frame) {
    EntityLogicEx::OnUpdate(frame);
    const auto* data = GetUserData().Get<EntityDataThrown>();
    if (!data || data->Level->Paused()) return;
    EntityEnemy* target = data->Target.Get();
    if (!target || target->IsDead()) return Hide();
    if (!FlyTo(GetNode(), target->GetTowerBulletTargetPos(), data->Speed * data->Level->Now().dt)) return;
    data->OnHit(*target);
    Hide();
}

}  // namespace kelvrax
