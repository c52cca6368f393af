#include "battle/allies/EntityAllianceBase.h"

#include "battle/LevelControl.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/Aim.h"
#include "battle/controls/AllianceControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "battle/shown/EntityHPBar.h"
#include "data/EnumEntity.h"
#include "engine/motion/Puppet.h"

namespace kelvrax {

void EntityAllianceBase::Begin(Acts& summoner) {
    isDead_ = false;
    LookLeft(false);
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

engine::Vec3 EntityAllianceBase::ShotsFrom() const {
    const engine::Vec3 place = GetNode().WorldPosition();
    const auto* hand = Find<engine::Node>("firePoint");
    if (!hand) return place;
    const engine::Vec3 way = hand->WorldPosition() - place;
    return place + engine::Vec3{looksLeft_ ? -way.x : way.x, way.y};
}
std::vector<EntityEnemy*> EntityAllianceBase::Aim(int n, const Where& where) {
    std::vector<EntityEnemy*> targets = AimAt(Level(), static_cast<std::size_t>(std::max(n, 0)), where);
    if (!targets.empty()) LookLeft(targets.front()->GetNode().WorldPosition().x < GetNode().WorldPosition().x);
    return targets;
}
void EntityAllianceBase::LookLeft(bool left) {
    looksLeft_ = left;
    if (auto* figure = Find<engine::Puppet>("imgIcon")) figure->SetFlipped(left);
}

float EntityAllianceBase::HitAsShot(EntityEnemy& enemy, float damage, bool critical) {
    if (!Actor()) return 0;
    const auto shot = std::make_shared<BulletAttribute>();
    shot->attack = true;
    shot->critical = critical;
    shot->damage = damage;
    const ShotId id{Id(), 0};
    Actor()->BulletAttributeCompoent.AddBulletAttribute(id, shot);
    return DamageActionEx::Create(Actor(), &enemy.Combat(), id).ApplyDamage();
}
void EntityAllianceBase::Play(const char* clip, bool loop, Call done) {
    if (auto* figure = Find<engine::Puppet>("imgIcon")) figure->Play(clip, loop, std::move(done));
}

void EntityAllianceBase::OnReceiveDamage(CombatAction& action) {
    ShowDamage(static_cast<DamageAction&>(action).DamageValue);
}
void EntityAllianceBase::OnCauseDamage(CombatAction& action) {
    ShowDamage(static_cast<DamageAction&>(action).DamageRetrunValue);
}
void EntityAllianceBase::ShowDamage(float damage) {
    if (damage <= 0 || isDead_) return;
    if (auto* body = Find<engine::Node>("Harm"))
        Level().ShowDamageEntity<EntityEnemyHurt>(EnumEntity::Damage,
                                                  EntityHurtData(damage, EnumAttackEnemy::ATTACK, this, *body));
    if (auto* bar = Find<EntityHPBar>("HPBar")) bar->UpdateHealth(combat_->CurrentHealth().Percent());
}
void EntityAllianceBase::OnReceiveDead(const EntityDeadEvent&) {
    if (std::exchange(isDead_, true)) return;
    if (auto* bar = Find<EntityHPBar>("HPBar")) bar->ResetHealth(false);
    OnFall();
}
void EntityAllianceBase::OnHide() {
    EntityOnField::OnHide();
    if (combat_) combat_->Leave();
    combat_.Reset();
}

}  // namespace kelvrax
