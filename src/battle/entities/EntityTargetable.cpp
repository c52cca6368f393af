/*
 * Links a figure on the field to a combat entity that holds its hit points and life state. OnShow
 * creates that entity from the spawn record and OnHide lets it go; without a record there is none,
 * and the figure counts as dead. Combat news arrives in the OnReceive and OnCause hooks, which
 * show numbers, move the bar and mark a fall. Life goes from Alive to Down when the hit points are
 * gone, and to Dead once Dead() has run. Beside this, PredictData forecasts what shots in flight
 * will leave, and effects_ keeps the marks of buffs by name.
 */
#include "battle/entities/EntityTargetable.h"

#include <cmath>

#include "battle/LevelControl.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/developer/GameTestData.h"
#include "battle/entities/EntityParticle.h"
#include "battle/records/SpawnData.h"
#include "battle/shown/EntityBossEnemyHurt.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "battle/shown/EntityHPBar.h"
#include "data/EnumEntity.h"
#include "data/tables/enemies/DataEnemyPassiveSkillLevel.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr int Behemoth = 1604;  // its extra shield takes hits, too

EnumEntity NumberOf(EnumAttackEnemy state) {
    switch (state) {
        case EnumAttackEnemy::CRITICAL:
            return EnumEntity::CriticalStrike;
        case EnumAttackEnemy::MISS:
            return EnumEntity::Miss;
        case EnumAttackEnemy::DEADHIT:
            return EnumEntity::DeadHit;
        default:
            return EnumEntity::Damage;
    }
}
// A dead hit shows the same number in raids as elsewhere; the other kinds have their own here.
EnumEntity NumberInRaid(EnumAttackEnemy state) {
    switch (state) {
        case EnumAttackEnemy::CRITICAL:
            return EnumEntity::RaidBossCriticalStrike;
        case EnumAttackEnemy::MISS:
            return EnumEntity::RaidBossMiss;
        case EnumAttackEnemy::DEADHIT:
            return EnumEntity::DeadHit;
        default:
            return EnumEntity::RaidBossjured;
    }
}

}  // namespace

const EntityDataEnemy* EntityTargetable::Spawned() const {
    return GetUserData().Get<EntityDataEnemy>();
}
LevelControl* EntityTargetable::Battle() const {
    return Spawned() ? Spawned()->LevelControl : nullptr;
}

void EntityTargetable::OnShow() {
    EntityLogicEx::OnShow();
    // Made before the early return below, because OnHide uses scales_ whether or not there is a
    // spawn record.
    scales_.emplace(GetNode());
    damageDeadTowerId_ = EnumTowerId::None;
    hpBar_ = Find<EntityHPBar>("HPBar");
    if (hpBar_) hpBar_->ResetHealth(false);
    const EntityDataEnemy* spawned = Spawned();
    if (!spawned) return;
    const std::string& area = Battle() ? Battle()->BattleAreaName() : std::string();
    combatEntity_ = spawned->EnemyData.EnemyId() == Behemoth
                        ? CombatContext::NewBehemothCombatEntity(area)
                        : CombatContext::NewCombatEntity(EntityType::Monster, area);
    CombatContext::AddObject2CombatEntity(GetNode(), Combat());
    Combat().SetBody(this);
    // Needs the combat entity from above, and must come before PredictData, which starts from the
    // hit points set here.
    SetCombatEntityAttribute();
    PredictData = EnemyPredictData(HP(), SHP());
    FollowBody();
}

void EntityTargetable::OnHide() {
    if (HasCombat()) {
        // The node is unlinked and the entity told to leave while the reference still holds. From
        // the reset on IsDead() is true, so hits that come late are dropped.
        CombatContext::RemoveObject2CombatEntity(GetNode());
        Combat().Leave();
        combatEntity_.Reset();
    }
    effects_.clear();
    // Virtual, and the combat side is gone by now: an override must not call Combat() without
    // asking HasCombat().
    HideHpBar();
    scales_->ResetToInitial();
    EntityLogicEx::OnHide();
}

// Needs a spawn record and a combat entity; neither is checked here. Maximum and current hit
// points get the same base, so it starts unhurt.
void EntityTargetable::SetCombatEntityAttribute() {
    const EnemyLevelData& level = Spawned()->EnemyData.Spawn.Level;
    const DREnemyLevel& row = level.DrEnemyLevel;
    AttributeComponent& attributes = *Combat().Attributes();
    attributes.HealthPointMax().SetBase(level.Hp());
    attributes.HealthPoint().SetBase(level.Hp());
    attributes.MoveSpeed().SetBase(row.MoveSpeed);
    attributes.Attack().SetBase(row.Attack);
    attributes.AttackSpeed().SetBase(row.AttackSpeed);
    attributes.Tenacity().SetBase(row.Tenacity);
    attributes.DeathResistance().SetBase(row.DeathResistance);
    attributes.HardenedSkin().SetBase(row.HardenedSkin);
    attributes.DodgeRate().SetBase(row.DodgeRate);
    attributes.HitRate().SetBase(row.HitRate);
    attributes.CriticalResistance().SetBase(row.CriticalResistance);
}

const std::string& EntityTargetable::PassiveSkillVariable() const {
    // Static, so that the reference returned for a missing record or row stays valid.
    static const std::string none;
    const EntityDataEnemy* spawned = Spawned();
    const auto* row = spawned ? GetData<DataEnemyPassiveSkillLevel>().GetData(
                                    spawned->EnemyData.Spawn.Level.DrEnemyLevel.PassiveSkillLevelId)
                              : nullptr;
    return row ? row->Variable : none;
}

void EntityTargetable::OnUpdate(engine::FrameTime) {
    if (HasCombat()) FollowBody();
}
void EntityTargetable::FollowBody() {
    // The combat side holds copies of these places, so they are refreshed on each update; a figure
    // without a harm point or buff bottom gives its own position instead.
    Combat().Position = GetNode().WorldPosition();
    Combat().HarmPosition = HarmPoint().WorldPosition();
    Combat().BuffBottomPosition = (buffBottom_ ? *buffBottom_ : GetNode()).WorldPosition();
}

engine::Vec3 EntityTargetable::GetFirePointPos(engine::Vec3 offset) const {
    if (firePoint_) return firePoint_->WorldPosition() + offset;
    engine::Log::Warning("Id为{}怪物的firePoint 未赋值，请检查！", Spawned() ? Spawned()->EnemyData.EnemyId() : 0);
    return HarmPoint().WorldPosition();
}
bool EntityTargetable::CanAttack() const {
    return GameTestData::Now().isEnemyAttack && !GetTimeSpacePause() &&
           !Shares(Combat().TotalActionControlType(), ActionControlType::AttackForbid);
}

void EntityTargetable::SetIsDead(bool isDead) {
    // Changes life only between alive and not alive: true on one that is already Dead leaves it
    // Dead and doesn't take it back to Down.
    if (isDead != IsDead()) Combat().life = isDead ? LifeState::Down : LifeState::Alive;
}

void EntityTargetable::DamageBefore(float value, bool isDeadHit) {
    // Who can't be hurt gets no forecast; otherwise it would pass for as good as dead and heroes
    // would stop aiming at it.
    if (!IsDead() && !Shares(Combat().TotalActionControlType(), ActionControlType::HurtForbid))
        PredictData.Damage(value, isDeadHit);
}
void EntityTargetable::CureBefore(float value) {
    if (!IsDead()) PredictData.Cure(value, MaxHP());
}
void EntityTargetable::ResetDamageBefore() {
    // Also sets the count of bullets to zero, not just the predicted health and shield.
    if (!IsDead()) PredictData.Reset(HP(), SHP());
}

void EntityTargetable::OnReceiveDamage(CombatAction& action) {
    auto& hit = static_cast<DamageAction&>(action);
    if (hit.HurtType == EnumAttackEnemy::MISS) {
        if (!hit.IsSplash) ShowNumber(EnumAttackEnemy::MISS, 0);
        return;
    }
    if (hit.DamageValue <= 0 || IsDead()) return;
    // A hit without a kind is shown as a plain attack.
    Damage(hit.HurtType == EnumAttackEnemy::NONE ? EnumAttackEnemy::ATTACK : hit.HurtType, hit.DamageValue, &hit);
}
void EntityTargetable::ReceiveShare(float amount, bool critical) {
    if (amount > 0 && !IsDead() && HP() > 0)  // who marches on in its ice has fallen already
        Combat().ReceiveRangeDamage(
            amount, [&] { Damage(critical ? EnumAttackEnemy::CRITICAL : EnumAttackEnemy::ATTACK, amount, nullptr); });
}
void EntityTargetable::OnCauseDamage(CombatAction& action) {
    const float returned = static_cast<DamageAction&>(action).DamageRetrunValue;
    // Returned damage below 1 shows no number and doesn't move the bar. No action is passed, so
    // nothing marks it as splash and its number shows.
    if (!IsDead() && returned >= 1) Damage(EnumAttackEnemy::ATTACK, returned, nullptr);
}

// The combat side has taken the hit already; this shows it.
void EntityTargetable::Damage(EnumAttackEnemy state, float value, const DamageAction* hit) {
    if (IsDead()) return;
    // By default this sets life to Down, and the check above then stops later hits. The number and
    // the bar still follow, so the last blow is seen, too.
    if (HP() <= 0) ISResurrection();
    if (value > 0 && !(hit && hit->IsSplash)) ShowNumber(state, value);
    UpdateHealth();
}
void EntityTargetable::ShowNumber(EnumAttackEnemy state, float value) {
    if (!Battle() || !hpBarRoot_) return;
    EntityHurtData number(value, state, this, *hpBarRoot_);
    if (Battle()->GetGameMode() == GameMode::GuildRaid)
        Battle()->ShowDamageEntity<EntityRaidBossEnemyHurt>(NumberInRaid(state), std::move(number));
    else
        Battle()->ShowDamageEntity<EntityEnemyHurt>(NumberOf(state), std::move(number));
}
void EntityTargetable::UpdateHealth() {
    if (!hpBar_) return;
    const CappedValue extra = Combat().CurrentExtraHp();
    hpBar_->UpdateHealth(Combat().CurrentHealth().Percent());
    // An extra bar that is used up is drawn as 0 without asking for its percentage.
    hpBar_->OnlyUpdateExtraHealth(extra.Value() > 0 ? extra.Percent() : 0);
}

void EntityTargetable::OnReceiveCure(CombatAction* action) {
    if (IsDead()) return;
    // Either a cure or a hit that gives blood back; for anything else, null included, the amount
    // is 0 and just the bar is refreshed.
    const auto* cure = dynamic_cast<CureAction*>(action);
    const auto* hit = dynamic_cast<DamageAction*>(action);
    const float amount = cure ? cure->CureValue : hit ? hit->BloodValue : 0;
    if (amount > 0) CureBefore(amount);
    UpdateHealth();
}

void EntityTargetable::OnReceiveDead(const EntityDeadEvent& event) {
    damageDeadTowerId_ = event.DamageSourceTowerId;
    // May be the second call for one fall, after the one in Damage, so overrides have to bear
    // that. Here it doesn't die yet: life stays Down until Die() is called.
    ISResurrection();
    HideHpBar();
}
void EntityTargetable::Die() {
    // Asks the combat side and not IsDead() of this class, which is already true while life is
    // Down and would keep it from dying.
    if (!Combat().IsDead()) Dead();
}
void EntityTargetable::Dead() {
    if (deadEffect_ && Battle()) {
        // The battle shows the effect as an entity of its own. Follow stays empty, so it remains
        // where the figure fell, and the sound is played as it appears.
        EntityDataFollower effect;
        effect.Position = deadEffect_->GetNode().WorldPosition();
        if (randomSound_) effect.ShowSound = randomSound_->GetRandomSound();
        Battle()->ShowEntity<EntityParticleAutoHide>(deadEffect_->deadEffectEntity, std::move(effect));
    }
    Combat().life = LifeState::Dead;
}
void EntityTargetable::HideHpBar() {
    if (hpBar_) hpBar_->ResetHealth(false);
}

engine::View* EntityTargetable::ShowBuffEffectItemEx(const std::string& type, engine::RowId item, engine::Node& parent,
                                                     const EffectPlace& place) {
    // Adds an empty entry for a new name. If ShowItem then gives nothing, the entry stays empty
    // and the next call tries again.
    engine::Ref<engine::View>& effect = effects_[type];
    if (effect && effect->GetNode().Active()) return nullptr;
    // A hidden mark is used again as it is: item and parent count only when it is created, and
    // without a new place it keeps its last one.
    if (!effect) effect = ShowItem(item, parent);
    if (!effect) return nullptr;
    if (place.position) effect->GetNode().SetPosition(*place.position);
    if (place.scale) effect->GetNode().SetScale(*place.scale);
    effect->GetNode().SetActive(true);
    return effect.Get();
}
void EntityTargetable::HideBuffEffectItemEx(const std::string& type) {
    if (engine::View* effect = GetBuffEffectItem(type)) effect->GetNode().SetActive(false);
}
void EntityTargetable::HideAllBuffEffectItemEx() {
    // Unlike hiding one mark, this gives the views up, so the next show creates them anew. Entries
    // can be empty where a show has failed.
    for (auto& [type, effect] : effects_)
        if (effect) effect->Hide();
    effects_.clear();
}
void EntityTargetable::RemoveAllStatus() {
    Combat().RemoveAllBuffs();
    HideAllBuffEffectItemEx();
}
engine::View* EntityTargetable::GetBuffEffectItem(const std::string& type) const {
    // Looks up without adding an entry. A hidden mark is returned as well, so a result doesn't
    // mean that it can be seen.
    const auto found = effects_.find(type);
    return found == effects_.end() ? nullptr : found->second.Get();
}

}  // namespace kelvrax
