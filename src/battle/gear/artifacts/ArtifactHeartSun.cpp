#include "battle/gear/artifacts/ArtifactHeartSun.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/gear/Gear.h"

namespace kelvrax {
namespace {

constexpr int HolyFlameEvolution = 5028;
const std::string CoronaLight = "SolaxNoCriticalDamageAdd";

}  // namespace

REGISTER_PERK(ArtifactHeartSun, Artifact, 100019);

bool ArtifactHeartSun::OnActive(engine::Vec3) {
    suffered_ = stronger_ = 0;
    disc_.Begin(numbers_->Duration);
    disc_.Give(Tower(), {.BuffName = "SolarDiscEffect", .Duration = numbers_->Duration});
    return true;
}
bool ArtifactHeartSun::Rescue(EntityTower& tower) {
    if (!disc_.Running() || tower.IsSeal) return false;
    tower.Combat().Attributes()->HealthPoint().SetBase(1);
    return true;
}
void ArtifactHeartSun::OnHurt(EntityTower& tower, DamageAction& hit) {
    const float step = std::min(numbers_->DamageRate, numbers_->MaxDamageRate - stronger_);
    if (!disc_.Running() || step <= 0) return;
    suffered_ += hit.DamageValue;
    if (suffered_ < numbers_->MaxHpDamage * tower.MaxHp()) return;
    suffered_ = 0;
    stronger_ += step;
    disc_.Give(tower, {.BuffName = "SolarDiscDamageRate", .Value1 = step, .Duration = disc_.Left()});
}
void ArtifactHeartSun::OnCure(EntityTower&, float amount) {
    EntityTower* lunax = Level().Towers().GetEntityTower(static_cast<int>(EnumTowerId::Lunax));
    if (amount > 0 && lunax && lunax->Stands() && GetArtifactSkillIsEffective(*this, HolyFlameEvolution))
        lunax->Combat().AddHP(amount * numbers_->CureRate);
}
void ArtifactHeartSun::OnSolarFlare() {
    const float seconds = std::min(numbers_->Time, numbers_->MaxTime - prolonged_);
    if (seconds <= 0 || !Tower().Stands() || !Tower().Combat().HaveBuff(CoronaLight)) return;
    prolonged_ += seconds;
    EachSlime([=](EntityTower& tower) { tower.Combat().AddBuffDuration(CoronaLight, seconds); });
}

}  // namespace kelvrax
