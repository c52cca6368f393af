#include "battle/shots/EntityButtleShotEffect.h"

#include "engine/motion/Particles.h"

namespace kelvrax {

REGISTER_ENTITY(EntityButtleShotEffect);

void EntityButtleShotEffect::OnShow() {
    EntityLogicEx::OnShow();
    const auto* data = GetUserData().Get<EntityDataProjectileShot>();
    GetNode().SetActive(!data || data->DelayShow <= 0);
    if (GetNode().Active()) RePlay();
}
void EntityButtleShotEffect::RePlay() {
    GetNode().SetActive(true);
    engine::Particles::ReplayIn(GetNode());
}

}  // namespace kelvrax
