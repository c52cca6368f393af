#include "battle/allies/EntityAllianceBase.h"

#include "battle/LevelControl.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/AllianceControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "battle/shown/EntityHPBar.h"
#include "data/EnumEntity.h"
#include "engine/motion/Puppet.h"

namespace kelvrax {

void EntityAllianceBase::Begin(Acts& summoner) {
    isDead_ = false;
    combat_ = CombatContext::NewCombatEntity(EntityType::Alliance, summoner.Level().BattleAreaName());
    combat_->SetBody(this);
    combat_->Position = combat_->HarmPosition = combat_->BuffBottomPosition = GetNode().WorldPosition();
    summoner.Level().Allies().Join(*this);
    EntityOnField::Begin(summoner);
}
void EntityAllianceBase::SetHealth(float most) {
    combat_->Attributes()->HealthPointMax().SetBase(most);
    combat_->CurrentHealth().Reset();
    if (auto* bar = Find<EntityHPBar>("HPBar")) bar->ResetHealth(false);
}

void EntityAllianceBase::DoUpdate(const BattleTime& time) {
    combat_->Position = combat_->HarmPosition = combat_->BuffBottomPosition = GetNode().WorldPosition();
    if (!isDead_) OnFrame(time.dt);
}

void EntityAllianceBase::HitAsShot(EntityEnemy& enemy, float damage, bool critical) {
    if (!Actor()) return;
    const auto shot = std::make_shared<BulletAttribute>();
    shot->attack = true;
    shot->critical = critical;
    shot->damage = damage;
    const ShotId id{Id(), 0};
    Actor()->BulletAttributeCompoent.AddBulletAttribute(id, shot);
    DamageActionEx::Create(Actor(), &enemy.Combat(), id).ApplyDamage();
}
void EntityAllianceBase::Play(const char* clip, bool loop, Call done) {
    if (auto* figure = Find<engine::Puppet>("imgIcon")) figure->Play(clip, loop, std::move(done));
}

void EntityAllianceBase::OnReceiveDamage(CombatAction& action) {
    auto& hit = static_cast<DamageAction&>(action);
    if (hit.DamageValue <= 0 || isDead_) return;
    if (auto* bar = Find<engine::Node>("HealthBar"))
        Level().ShowDamageEntity<EntityEnemyHurt>(EnumEntity::Damage,
                                                  EntityHurtData(hit.DamageValue, EnumAttackEnemy::ATTACK, this, *bar));
    if (auto* bar = Find<EntityHPBar>("HPBar")) bar->UpdateHealth(combat_->CurrentHealth().Percent());
    OnHurt(hit);
}
void EntityAllianceBase::OnReceiveDead(const EntityDeadEvent&) {
    if (!std::exchange(isDead_, true)) OnFall();
}
void EntityAllianceBase::OnHide() {
    EntityOnField::OnHide();
    if (combat_) combat_->Leave();
    combat_.Reset();
}

}  // namespace kelvrax
