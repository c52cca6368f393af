#include "battle/gear/artifacts/ArtifactPhoenixCrest.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"

namespace kelvrax {
namespace {

constexpr int PhoenixBlood = 5044;
const std::string ImmortalBuff = "PhoenixCrestImmortal", CritEmpowerBuff = "PhoenixCrestCritEmpower";

bool IsFire(const EntityTower& tower) {
    return tower.Combat().ElementType == EnumElement::Fire || tower.Element() == EnumElement::Fire;
}

}  // namespace

REGISTER_PERK(ArtifactPhoenixCrest, Artifact, 100027);

void ArtifactPhoenixCrest::OnStart() {
    if (GetArtifactSkillIsEffective(*this, PhoenixBlood)) Every(1, [this] { Stun(); });
}

bool ArtifactPhoenixCrest::OnActive(engine::Vec3) {
    flame_.Begin(numbers_->Duration);
    EachSlime([this](EntityTower& tower) {
        if (!IsFire(tower)) return;
        Renew(tower,
              {.BuffName = "PhoenixCrestFireGuard", .Value1 = numbers_->DamageReduce, .Duration = numbers_->Duration});
        Renew(tower, {.BuffName = ImmortalBuff, .Duration = numbers_->Duration});
    });
    return true;
}
bool ArtifactPhoenixCrest::Rescue(EntityTower& tower) {
    if (tower.IsSeal || !tower.Combat().HaveBuff(ImmortalBuff)) return false;
    tower.RemoveBuff(ImmortalBuff);
    tower.Combat().Attributes()->HealthPoint().SetBase(tower.MaxHp() * numbers_->HpRate);
    Empower();
    return true;
}
void ArtifactPhoenixCrest::OnFall(EntityTower& tower) {
    if (!IsFire(tower)) return;
    Empower();
    if (&tower != &Tower() && Tower().Stands() && GetArtifactSkillIsEffective(*this, PhoenixBlood))
        Give(Tower(), {.BuffName = "PhoenixCrestAtkSpeed", .Value1 = numbers_->AtkSpeed * 100});
}
void ArtifactPhoenixCrest::Empower() {
    if (!flame_.Running()) return;
    EachSlime([this](EntityTower& tower) {
        if (IsFire(tower) && tower.Combat().GetBuffStackCount(CritEmpowerBuff) < numbers_->CritStack)
            Give(tower, {.BuffName = CritEmpowerBuff,
                         .Value1 = numbers_->CritDamage * 100,
                         .Duration = numbers_->CritTime,
                         .CustomStackCount = numbers_->CritStack});
    });
}

void ArtifactPhoenixCrest::Stun() {
    if (!Tower().Stands()) return;
    EachEnemy(
        [this](EntityEnemy& enemy) {
            return enemy.CanAttacked() && enemy.Combat().HaveBuff("FenicisHeavenlyFlame") && CanApplyStun(enemy);
        },
        [this](EntityEnemy& enemy) {
            if (!Chance(numbers_->StunProbability)) return;
            Give(enemy, {.BuffName = "PhoenixCrestStun", .Duration = numbers_->StunTime});
            MarkStunApplied(enemy);
        });
}
void ArtifactPhoenixCrest::MarkStunApplied(const EntityEnemy& enemy) {
    if (GetArtifactSkillIsEffective(*this, PhoenixBlood)) spared_.Begin(enemy, numbers_->StunInnerCd);
}

}  // namespace kelvrax
