#include "battle/arena/Arena.h"

#include "battle/combat/DamageAction.h"
#include "battle/records/EnemyDrops.h"
#include "battle/records/SpawnData.h"
#include "battle/shown/EntityDrop.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/app/Scene.h"
#include "engine/motion/Tween.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr int Wave = 10;
constexpr float Ground = -2.9f, Size = 1.5f;
constexpr float AttackSpeed = 0.75f, UntilShotLeaves = 0.26f, FlightTime = 0.3f, BackAfter = 1.5f;

// A fire slime, and a mage whose shots burst like those of the lightning slime
const ArenaSide Sides[] = {
    {101, 1105, 1305, 1505, 1705, -2.3f, 1},
    {104, 30104, 34010, 1504, 1704, 2.3f, 1.65f},
};

}  // namespace

void ArenaFighter::OnShow() {
    EntityTargetable::OnShow();
    Combat().CurrentHealth().SetMaxValue(MaxHP() * 4);
    Combat().CurrentHealth().Reset();
    Combat().Attributes()->AttackSpeed().SetBase(AttackSpeed);
    Combat().Attributes()->DodgeRate().SetBase(0.15);
    const ArenaSide& side = Side();
    untilShot_ = side.begins;
    figure_.SetFlipped(side.x > 0);
    figure_.SetStart("idle");
    Play("chuchang");
}
const ArenaSide& ArenaFighter::Side() const {
    return Sides[GetNode().WorldPosition().x > 0];
}
void ArenaFighter::Play(const char* animation) {
    figure_.Play(animation, false, [this] { figure_.Play("", true); });
}

void ArenaFighter::OnUpdate(engine::FrameTime frame) {
    EntityTargetable::OnUpdate(frame);
    if (IsDead() || !other_ || other_->IsDead() || !CanAttack()) return;
    untilShot_ -= frame.dt;
    if (untilShot_ > 0) return;
    untilShot_ += 1 / Combat().Attributes()->AttackSpeed().Value;
    Play("attack");
    DoDelay(UntilShotLeaves, [this] { Shoot(); });
}

void ArenaFighter::Shoot() {
    if (IsDead() || !other_ || other_->IsDead()) return;
    const engine::Vec3 from = GetFirePointPos();
    if (flash_)
        flash_->RePlay();
    else
        flash_ = ShowEntity<EntityButtleShotEffect>(Side().flash, EntityDataProjectileShot(from));
    const auto shot = Battle()->ShowEntity<EntityLogicEx>(Side().shot, EntityData(from, {Size, Size, 1}));
    engine::Tween::Move(shot->GetNode(), other_->HarmPoint().WorldPosition(), FlightTime)
        .SetEase(engine::Ease::Linear)
        .OnDone([shot, me = engine::Ref<ArenaFighter>(*this)] {
            if (me) me->Hit();
            shot->Hide();
        });
}

void ArenaFighter::Hit() {
    if (!other_ || other_->IsDead()) return;
    const bool critical = RandomUtils::NextFloat() < 0.25f;
    const double damage = Combat().Attributes()->Attack().Value * (critical ? 2 : 1);
    Combat().FortressAttribute = {.critical = critical, .damage = damage};
    DamageActionEx::Create(&Combat(), &other_->Combat(), AttackTargetType::PrimaryTarget).ApplyDamage();
    if (!other_ || other_->IsDead())
        Play("shengli");
    else if (++hits_ % 4 == 0)
        other_->Combat().AddBuff({.BuffName = "Vertigo", .Value1 = 1, .Duration = 1.5f}, &Combat());
}

void ArenaFighter::Damage(EnumAttackEnemy state, float value, const DamageAction* hit) {
    if (other_)
        Battle()->ShowEntity<EntityButtleHitEffect>(other_->Side().hit,
                                                   EntityDataProjectileHit(HarmPoint().WorldPosition()));
    EntityTargetable::Damage(state, value, hit);
}

void ArenaFighter::UnAttack() {
    Play("hurt");
}
void ArenaFighter::OnReceiveDead(const EntityDeadEvent& event) {
    EntityTargetable::OnReceiveDead(event);
    Die();
}
void ArenaFighter::Dead() {
    EntityTargetable::Dead();
    figure_.Play("dead", false, [this] { Hide(); });
    static_cast<Arena*>(Battle())->Drop(GetNode().WorldPosition());
}

// Its mark stands beside the bar, where no number hides it.
void ArenaFighter::OnApplyBuff(const BuffData& buff) {
    figure_.SetStart("stun");
    Play("hurt");
    ShowBuffEffectItemEx(buff.BuffName, EnumItem::jiyun, *Find<engine::Node>("HealthBar"),
                         {engine::Vec3{-0.8f, -0.12f}, engine::Vec3{0.5f, 0.5f, 1}});
}
void ArenaFighter::OnRemoveBuff(const BuffData& buff) {
    if (!IsDead()) figure_.SetStart("idle");
    HideBuffEffectItemEx(buff.BuffName);
}

void Arena::OnEnter() {
    engine::Scene::Load("scene/Battle bg.arena");
    for (std::size_t side : {0, 1}) Bring(side);
}

void Arena::Bring(std::size_t side) {
    const EnemyData* kind = GetData<DataEnemy>().GetEnemyData(Sides[side].kind);
    EntityDataEnemy data;
    data.Position = {Sides[side].x, Ground};
    data.Scale = {Size, Size, 1};
    data.LevelControl = this;
    data.EnemyData = EnemyElement::Create(
        EnemySpawnTimeData(*GetData<DataEnemyLevel>().GetEnemyLevelData(kind->Id * 1000 + Wave)), kind);
    fighters_[side] = ShowEntity<ArenaFighter>(Sides[side].body, std::move(data));
    if (!fighters_[0] || !fighters_[1]) return;
    fighters_[0]->Fight(*fighters_[1]);
    fighters_[1]->Fight(*fighters_[0]);
}

void Arena::Update(engine::FrameTime frame) {
    for (std::size_t side : {0, 1}) {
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
    ShowEntity<EntityDrop>(EnumEntity::DropGold, EntityDataCoin(place + engine::Vec3{0.8f, 0}, 1, 0.43f));
}

}  // namespace kelvrax
