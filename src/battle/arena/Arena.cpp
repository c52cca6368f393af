#include "battle/arena/Arena.h"

#include "battle/combat/DamageAction.h"
#include "battle/records/EnemyDrops.h"
#include "battle/records/SpawnData.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "battle/shown/EntityDrop.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/app/Scene.h"
#include "engine/motion/Puppet.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr int Guard = 101, Executioner = 105, Wave = 10;
constexpr int HitEffect = 34101;
constexpr float Distance = 1.1f, BackAfter = 1.5f;

}  // namespace

void ArenaFighter::OnShow() {
    EntityTargetable::OnShow();
    Combat().CurrentHealth().SetMaxValue(MaxHP() * 4);
    Combat().CurrentHealth().Reset();
    Combat().Attributes()->DodgeRate().SetBase(0.15);
    untilHit_ = 0.6f;
    Find<engine::Puppet>("imgIcon")->SetFlipped(GetNode().WorldPosition().x > 0);
    Find<engine::Puppet>("imgIcon")->Play("daiji", true);
}

void ArenaFighter::OnUpdate(engine::FrameTime frame) {
    EntityTargetable::OnUpdate(frame);
    if (IsDead() || !other_ || other_->IsDead() || !CanAttack()) return;
    untilHit_ -= frame.dt;
    if (untilHit_ > 0) return;
    untilHit_ += 1 / Combat().Attributes()->AttackSpeed().Value;
    Find<engine::Puppet>("imgIcon")->Play("attack", false,
                                          [this] { Find<engine::Puppet>("imgIcon")->Play("daiji", true); });
    DoDelay(0.25f, [this] { Hit(); });
}

void ArenaFighter::Hit() {
    if (!other_ || other_->IsDead()) return;
    const bool critical = RandomUtils::NextFloat() < 0.25f;
    const double damage = Combat().Attributes()->Attack().Value * (critical ? 2 : 1);
    Combat().FortressAttribute = {.critical = critical, .damage = damage};
    EntityTargetable::Level()->ShowEntity<EntityButtleHitEffect>(
        HitEffect, EntityDataProjectileHit(other_->HarmPoint().WorldPosition()));
    DamageActionEx::Create(&Combat(), &other_->Combat(), AttackTargetType::PrimaryTarget).ApplyDamage();
    if (other_ && !other_->IsDead() && ++hits_ % 3 == 0)
        other_->Combat().AddBuff({.BuffName = "Vertigo", .Value1 = 1, .Duration = 1.5f}, &Combat());
}

void ArenaFighter::UnAttack() {
    Find<engine::Puppet>("imgIcon")->Play("hurt", false,
                                          [this] { Find<engine::Puppet>("imgIcon")->Play("daiji", true); });
}
void ArenaFighter::OnReceiveDead(const EntityDeadEvent& event) {
    EntityTargetable::OnReceiveDead(event);
    Die();
}
void ArenaFighter::Dead() {
    EntityTargetable::Dead();
    Find<engine::Puppet>("imgIcon")->Play("dead", false, [this] { Hide(); });
    static_cast<Arena*>(EntityTargetable::Level())->Drop(GetNode().WorldPosition());
}

void ArenaFighter::OnApplyBuff(const BuffData& buff) {
    ShowBuffEffectItemEx(buff.BuffName, EnumItem::jiyun, *Find<engine::Node>("HealthBar"),
                         {engine::Vec3{0, 0.35f}, engine::Vec3{0.6f, 0.6f, 1}});
}
void ArenaFighter::OnRemoveBuff(const BuffData& buff) {
    HideBuffEffectItemEx(buff.BuffName);
}

void Arena::OnEnter() {
    engine::Scene::Load("scene/Battle bg.arena");
    for (int side : {0, 1}) Bring(side);
}

void Arena::Bring(int side) {
    const EnemyData* kind = GetData<DataEnemy>().GetEnemyData(side == 0 ? Guard : Executioner);
    EntityDataEnemy data;
    data.Position = {side == 0 ? -Distance : Distance, -1};
    data.LevelControl = this;
    data.EnemyData = EnemyElement::Create(
        EnemySpawnTimeData(*GetData<DataEnemyLevel>().GetEnemyLevelData(kind->Id * 1000 + Wave)), kind);
    fighters_[side] = ShowEntity<ArenaFighter>(30000 + kind->Id, std::move(data));
    if (!fighters_[0] || !fighters_[1]) return;
    fighters_[0]->Fight(*fighters_[1]);
    fighters_[1]->Fight(*fighters_[0]);
}

void Arena::Update(engine::FrameTime frame) {
    for (int side : {0, 1}) {
        if (fighters_[side]) continue;
        untilReturn_[side] += frame.dt;
        if (untilReturn_[side] < BackAfter) continue;
        untilReturn_[side] = 0;
        Bring(side);
    }
}
void Arena::Pause() {
    engine::Clock::SetSpeed(0);
}
void Arena::Resume() {
    engine::Clock::SetSpeed(1);
}

void Arena::Drop(engine::Vec3 place) {
    const int silver = RandomUtils::Range(5, 20);
    ShowEntity<EntityDrop>(EnumEntity::DropSilver,
                           EntityDataCoin(place, silver, 0.3f, [this, silver] { silver_ += silver; }));
}

}  // namespace kelvrax
