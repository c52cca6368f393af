#include "battle/shots/EntityButtleHitEffect.h"

#include "engine/motion/Particles.h"

namespace kelvrax {
namespace {

constexpr float Lifetime = 2.5f;

}  // namespace

REGISTER_ENTITY(EntityButtleHitEffect);
REGISTER_ENTITY(EntityButtleHitEffectFeyria);

void EntityButtleHitEffect::OnShow() {
    EntityLogicEx::OnShow();
    RePlay();
    const auto* data = GetUserData().Get<EntityDataProjectileHit>();
    if (!data || !data->CanReuse) DoDelay(Lifetime, [this] { Hide(); });
}
void EntityButtleHitEffect::RePlay() {
    engine::Particles::ReplayIn(GetNode());
}

void EntityButtleHitEffectFeyria::OnShow() {
    EntityButtleHitEffect::OnShow();
    SetScale(0.45f);
}

}  // namespace kelvrax
