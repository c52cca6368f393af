/*
 * Builds the heroes of a battle with their wall, moves them on each frame, and settles what
 * enemies do to them. OnEnter comes first: it fills the slots that the lookups, Update and the
 * perks' calls go through. An enemy's blow enters by EnemyAttackTower or EnemyAttackTargetTower
 * and is decided in Land; from the former it may go on to Splash, which calls Land again for the
 * others. Land leaves its outcome on the attacker, and Splash takes its damage from there. Slots
 * and bullets hold weak handles, so an entity may vanish between two steps and is checked before
 * use.
 */
#include "battle/controls/TowerControl.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/shots/EntityProjectileHitscan.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "engine/base/Log.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// Perks may have raised the full hit points: nobody begins wounded by that.
void FillUp(const std::vector<EntityTower*>& team, float rate) {
    for (EntityTower* tower : team) {
        FloatNumeric& health = tower->Combat().Attributes()->HealthPoint();
        // Health is raised but not lowered: with 1000 full points and a rate of 0.5, a hero at 300
        // goes to 500, while one at 700 keeps 700.
        health.SetBase(std::max(health.BaseValue(), rate * tower->MaxHp()));
    }
}

}  // namespace

void TowerControl::OnEnter(const std::vector<int>& team) {
    if (team.empty()) {
        engine::Log::Error("没有参战的史莱姆,请检查");
        return;
    }
    // The first of the team lends the wall its attributes, so an empty team has to be turned away
    // before this.
    CreateWall(team.front());
    const std::vector<engine::Vec3> places = level_.Seats(team.size());
    for (std::size_t i = 0; i < team.size(); ++i) CreateTower(team[i], places[i]);
    StartTeam();
    ChangeTowerRangeLine();
}

engine::Vec3 TowerControl::GetWallPos() const {
    return level_.Area().GetPosInBattleAreaByName("wall").value_or(engine::Vec3());
}
void TowerControl::CreateWall(int mainTower) {
    EntityDataTower data;
    data.Position = GetWallPos();
    data.LevelControl = &level_;
    data.SlimAttribute = level_.Talents().FindSlimAttribute(mainTower);
    wall_ = ShowEntity<EntityPlayer>(level_.Wall(), std::move(data));
    for (const char* part : {"imgIcon", "farSide", "RangeLine"})
        if (wall_) wall_->Bind<engine::Node>(part).SetAlpha(level_.HasWall() ? 1 : 0);
}

void TowerControl::CreateTower(int towerId, engine::Vec3 place) {
    const TowerData* row = GetData<DataTower>().GetTowerData(towerId);
    // An id without a row gets no slot, so there may be fewer slots than team members, and the
    // first slot needn't be the first id.
    if (!row) return;
    EntityDataTower data;
    data.Position = place;
    data.LevelControl = &level_;
    data.Tower = row;
    data.SlimAttribute = level_.Talents().FindSlimAttribute(towerId);
    if (const Loadout* slime = level_.Talents().Team().GetLoadout(towerId))
        data.EntityTowerInfoDto = {towerId, slime->skinId, slime->level, slime->stars};
    if (const auto tower = ShowEntity<EntityTower>(row->EntityId, std::move(data)))
        slots_.push_back(std::make_unique<TowerAttribute>(*this, *tower));
}

// Perks look for each other, so all are there before the first begins; the world's rules come last.
void TowerControl::StartTeam() {
    for (EntityTower* tower : All()) {
        if (level_.Team().BooleFengYin(tower->towerId)) tower->SetTowerSeal();
        tower->InitSkills();
    }
    // Two rounds over the team: the whole team has had its call with false before anyone gets the
    // one with true.
    for (const bool atBreak : {false, true})
        for (EntityTower* tower : All()) tower->StartPerks(atBreak);
    FillUp(All(), 1);
    for (EntityTower* tower : All()) {
        level_.World().WorldAttributeToSlime(*tower);
        // Resetting the shield comes after perks and world rules, so nothing they put there during
        // setup is carried into the fight.
        tower->Combat().CurrentShield().Reset();
    }
}

// The list is a fresh copy without the heroes that are gone, so callers may filter it, or change
// the slots while they walk through it.
std::vector<EntityTower*> TowerControl::All() const {
    std::vector<EntityTower*> towers;
    towers.reserve(slots_.size());
    for (const auto& slot : slots_)
        if (EntityTower* tower = slot->entityTower()) towers.push_back(tower);
    return towers;
}
EntityTower* TowerControl::GetEntityTower(int towerId) const {
    TowerAttribute* slot = GetTowerAttribute(towerId);
    return slot ? slot->entityTower() : nullptr;
}
TowerAttribute* TowerControl::GetTowerAttribute(int towerId) const {
    for (const auto& slot : slots_)
        if (slot->entityTower() && slot->entityTower()->towerId == towerId) return slot.get();
    return nullptr;
}
int TowerControl::GetActiveTowerCount() const {
    return static_cast<int>(std::ranges::count_if(slots_, [](const auto& slot) {
        const EntityTower* tower = slot->entityTower();
        return tower && !tower->IsDead();
    }));
}
int TowerControl::GetAvailableTowerCount() const {
    return static_cast<int>(std::ranges::count_if(slots_, [](const auto& slot) {
        const EntityTower* tower = slot->entityTower();
        return tower && tower->Stands();
    }));
}

void TowerControl::Update(const BattleTime& time) {
    // Targets are checked for the whole team before any hero acts.
    for (const auto& slot : slots_) slot->CheckEnemy(time);
    for (const auto& slot : slots_)
        if (EntityTower* tower = slot->entityTower()) tower->DoUpdate(time);
    // Counting by index and asking for the size again keeps this loop valid when a moving bullet
    // adds another one; iterators could dangle then. Bullets of other types stay in the list but
    // aren't moved here.
    for (std::size_t i = 0; i < bullets_.size(); ++i)
        if (auto* bullet = dynamic_cast<EntityProjectileHitscan*>(bullets_[i].Get())) bullet->OnMove(time.on);
    // Gone bullets are dropped after the loop, so that no index shifts under it.
    std::erase_if(bullets_, [](const auto& bullet) { return !bullet; });
}

int TowerControl::GetBulletCount() const {
    return static_cast<int>(std::ranges::count_if(bullets_, [](const auto& bullet) { return bool(bullet); }));
}
void TowerControl::ClearProjectile() {
    // The member is emptied first, so hiding a bullet can't disturb the list being walked, and
    // whatever is added meanwhile stays in the new one.
    for (const auto& bullet : std::exchange(bullets_, {}))
        if (bullet) bullet->Hide();
}

void TowerControl::ReviveTower(float rate) {
    // Order matters here: targets are dropped and perks silenced before anyone is revived, old
    // bullets go before the heroes are reset, and health is filled last, on top of whatever the
    // reset left.
    for (const auto& slot : slots_) slot->ClearAttackEnemy();
    for (const EntityTower* tower : All())
        for (const auto& perk : tower->Perks()) perk->Silence();  // now also what goes on without its hero
    for (EntityTower* tower : All()) tower->ReviveTower(rate);
    ClearProjectile();
    for (EntityTower* tower : All()) tower->ResetOnRevive();
    FillUp(All(), rate);
}
void TowerControl::ChangeMemberFortress() {
    for (EntityTower* tower : All()) {
        tower->ApplyNumbers(level_.Talents().FindSlimAttribute(tower->towerId));
        // A hero has its new numbers before perks hear of it. Perks that listen to others as well
        // are called once for each hero, at a time when later heroes still have their old numbers.
        Tell(tower, [tower](Perk& perk) { perk.OnTalent(*tower); });
    }
    level_.World().OnTalent();
    ChangeTowerRangeLine();
}
void TowerControl::ChangeTowerRangeLine() {
    if (!wall_) return;
    float range = FurthestRange;
    // The shortest reach wins: heroes with 30 and 22 give a line at 22, unless FurthestRange is
    // lower still. Fallen and sealed heroes count too, and without heroes FurthestRange itself is
    // used.
    for (const EntityTower* tower : All()) range = std::min(range, tower->Attribute(AttributeType::AttackRange));
    wall_->ResetRangeLine(range);
}

// ---- what enemies do to heroes

EntityTower* TowerControl::getTargetTower() const {
    std::vector<EntityTower*> standing = All();
    std::erase_if(standing, [](const EntityTower* tower) { return !tower->Stands(); });
    // The draw is skipped when nobody stands, as there would be no index to pick; callers get null
    // and EnemyAttackTower accepts that.
    return standing.empty() ? nullptr : standing[RandomUtils::Next(static_cast<int>(standing.size()))];
}

void TowerControl::EnemyAttackTower(EntityEnemy& enemy, EntityTower* target, EnemyHit hit) {
    if (enemy.HasCombat()) EnemyAttackTower(enemy.Combat(), target, std::move(hit));
}
void TowerControl::EnemyAttackTower(CombatEntity& enemy, EntityTower* target, EnemyHit hit) {
    if (!target) return;
    // Landing the blow may do away with the attacker, so it is watched from before the blow and
    // asked for again before splashing.
    const engine::Ref<CombatEntity> attacker(enemy);
    if (target->Stands()) Land(enemy, *target, hit, AttackTargetType::PrimaryTarget);
    // A target that no longer stands takes nothing, yet the others can still be splashed. A hit
    // with buffs splashes only if it must.
    if ((hit.buffs.empty() || hit.mustSplash) && attacker) Splash(enemy, *target, hit);
}
void TowerControl::EnemyAttackTargetTower(EntityEnemy& enemy, EntityTower* target, EnemyHit hit) {
    if (target && target->Stands() && enemy.HasCombat()) Land(enemy.Combat(), *target, hit, AttackTargetType::Other);
}

void TowerControl::Land(CombatEntity& attacker, EntityTower& target, const EnemyHit& hit, AttackTargetType type) {
    const bool blind = attacker.QuickHaveBuff("BeaconZhiMang") || attacker.QuickHaveBuff("ZhiMang");
    const GameTalentControl::Blow blow{hit.value, hit.ignoreDodge, hit.mustCritical,
                                       type == AttackTargetType::SplashTarget};
    // An outcome rolled beforehand is taken as it is; otherwise the dice fall now, against the
    // target's present state.
    const FortressAttribute outcome =
        hit.rolled ? *hit.rolled : level_.Talents().FindFortressAttribute(target, attacker, blow);
    // Blindness misses whatever the roll said, even for a hit that ignores dodging. A miss leaves
    // before the attacker's stored outcome is replaced and before buffs are given.
    if (blind || outcome.dodge) {
        DamageActionEx missed = DamageActionEx::Create(&attacker, &target.Combat(), type);
        missed.HurtType = EnumAttackEnemy::MISS;
        return static_cast<CombatBody&>(target).OnReceiveDamage(missed);
    }
    attacker.FortressAttribute = outcome;
    // Written even when the hit has none, so that nothing from an outcome rolled earlier remains.
    attacker.FortressAttribute->damageToHealthData = hit.damageToHealth;
    for (const BuffInfo& buff : hit.buffs) {
        // Tenacity shortens Vertigo alone: at 0.25, two seconds become 1.5, and at 1 or more the
        // buff is left out.
        const float held = buff.BuffKind == "Vertigo" ? 1 - target.Combat().Tenacity() : 1;
        if (held <= 0) continue;  // no time would mean for good
        target.Combat().AddBuff({.BuffName = buff.BuffKind,
                                 .Value1 = buff.BuffValue,
                                 .Duration = buff.BuffTime * held,
                                 .CustomStackCount = buff.CustomStackCount,
                                 .Value2 = buff.BuffValue2,
                                 .Value3 = buff.BuffValue3,
                                 .Interval1 = buff.Interval1,
                                 .Interval2 = buff.Interval2,
                                 .Interval3 = buff.Interval3},
                                &attacker);
    }
    DamageActionEx action = DamageActionEx::Create(&attacker, &target.Combat(), type);
    const engine::Ref<CombatEntity> alive(attacker);
    action.ApplyDamage();
    // The attacker may not outlive its own blow, and its body may be gone or be no enemy; in these
    // cases nobody is told of the hit.
    if (auto* enemy = alive ? dynamic_cast<EntityEnemy*>(attacker.Body()) : nullptr) enemy->OnHit(target, action);
}

// All others suffer a share of the last hit that landed, whether or not this one did.
void TowerControl::Splash(CombatEntity& attacker, const EntityTower& main, const EnemyHit& hit) {
    const auto& numbers = attacker.EnemyAttackTowerDto;
    if (!numbers || numbers->SplashMultiplier <= 0) return;
    // A forced splash skips the chance, but still needs a multiplier above zero.
    if (!hit.mustSplash && !Acts::Chance(static_cast<float>(numbers->SplashRate))) return;
    if (!attacker.FortressAttribute) return;
    // Worked out once, because Land overwrites the stored outcome with each target. A hit of 200
    // at 0.3 gives 60 to everyone; read inside the loop, the second hero would get a share of the
    // first one's share.
    const double damage = attacker.FortressAttribute->damage * numbers->SplashMultiplier;
    const engine::Ref<CombatEntity> alive(attacker);
    for (EntityTower* tower : All())
        if (tower != &main && tower->Stands() && alive)
            Land(attacker, *tower, {.value = damage, .ignoreDodge = hit.ignoreDodge}, AttackTargetType::SplashTarget);
}

}  // namespace kelvrax
