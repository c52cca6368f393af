/*
 * Drives a hero's shooting: when, at whom and with what. CheckEnemy runs the timer, KeepOrChoose
 * settles the target, and OnFire turns one attack into bullets, which Fire completes and sends
 * off. Announce tells an enemy of the damage before the bullet lands, so that the choice of
 * targets can reckon with shots in the air. Perks may change the volley before bullets are rolled,
 * and each bullet before distance is added, so these steps must keep their order. Splash damage
 * comes in separately and is applied without a flight.
 */
#include "battle/controls/TowerAttribute.h"

#include <algorithm>
#include <cstdint>
#include <limits>

#include "battle/BattleSoundManager.h"
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction4Splash.h"
#include "battle/controls/Aim.h"
#include "battle/controls/TowerControl.h"
#include "battle/developer/ForcedAttack.h"
#include "battle/developer/GameTestData.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "engine/base/Clock.h"

namespace kelvrax {
namespace {

constexpr float FastSpeed = 5;      // of the game; from here on what would be two shots is one
constexpr float SecondShot = 0.1f;  // seconds after the first
constexpr float SplashRange = 5;

bool CanShoot(const EntityTower& tower) {  // neither stunned nor disarmed
    const std::vector<int>& team = tower.Level().Team().TowerIdList();
    // Test data switches attacks by the hero's place in the team, not by his id.
    const auto place = std::ranges::find(team, tower.towerId) - team.begin();
    return GameTestData::Now().IsTowerAttack(static_cast<std::size_t>(place)) &&
           !Shares(tower.Combat().TotalActionControlType(),
                   ActionControlType::MoveForbid | ActionControlType::AttackForbid);
}

// In the hardest chapters two shots are one at the highest speed, which hits twice as hard.
float ShotsInOne(const EntityTower& tower) {
    // The pace is stretched by the same factor in CheckEnemy, so the damage over time stays the
    // same: with one attack a second, one double hit comes every two.
    return tower.Level().GetGameMode() == GameMode::Hell && engine::Clock::Speed() >= FastSpeed ? 2 : 1;
}

// Against a giant distance doesn't count, nobody shoots twice, and the shots of some don't set off their skills.
bool SetsOffSkills(const EntityTower& tower) {
    constexpr int Silent[] = {103, 104, 107, 108};
    // The list matters only against a giant; elsewhere the shots of these heroes set off skills as
    // well.
    return !tower.AgainstGiant() || std::ranges::find(Silent, tower.towerId) == std::end(Silent);
}

// Nobody stands idle for long: with no one else in reach, heroes shoot also at whom shots in the air should kill.
void ExpectNothing(EntityTower& tower) {
    tower.EachEnemy(tower.InRange(),
                    [](EntityEnemy& enemy) { enemy.PredictData.Cure(std::numeric_limits<float>::max(), enemy.HP()); });
}

}  // namespace

void TowerAttribute::CheckEnemy(const BattleTime& time) {
    EntityTower* tower = entityTower();
    if (!tower || tower->GetTimeSpacePause()) return;
    // The lower bound keeps a speed of 0 from being a divisor: the longest pace of a single shot
    // is 100 seconds.
    const float together = ShotsInOne(*tower),
                period = together / std::max(ForcedAttack::Speed(tower->AttackSpeed()), 0.01f);
    // Time that passes while he can't shoot would pile up below zero. Once more than a whole
    // period is overdue it is dropped, so he doesn't make up for it in a burst when he recovers.
    if (timer_ < -period)
        timer_ = 0;
    else
        timer_ -= tower->IsImmuneTimeSpacePause ? time.on : time.dt;
    if (!tower->Stands() || !CanShoot(*tower) || timer_ > 0 || !tower->Level().Waves().HasWave()) return;
    KeepOrChoose();
    if (!target_) {
        // The debt is cleared but nothing is charged, so the first enemy to appear is shot at
        // without waiting.
        timer_ = 0;
        return ExpectNothing(*tower);
    }
    // With a period of 0.5 and the timer at -1.1, two shots are due. They go as one attack of
    // double strength, and the timer moves to -0.1, so the rest isn't lost.
    const float shots = std::max(std::floor(-timer_ / period), 1.f);  // in a frame longer than its pace
    timer_ += period * shots;
    OnFire(*target_, together * shots);
}

bool TowerAttribute::Valid(const EntityEnemy& enemy) const {
    return CanBeAimedAt(enemy) && enemy.InReach();
}

namespace {

float X(const EntityEnemy* enemy) {
    return enemy->GetNode().WorldPosition().x;
}

bool EachHasItsOwn(GameMode mode) {
    return mode == GameMode::Hard || mode == GameMode::Hell || mode == GameMode::Dungeons;
}
bool IsAimedAt(const EntityEnemy& enemy, const TowerControl& team) {
    return std::ranges::any_of(team.Slots(), [&](const auto& slot) {
        const EntityTower* tower = slot->entityTower();
        return tower && tower->Stands() && slot->currentAttackendEnemy() == &enemy;
    });
}

}  // namespace

std::vector<EntityEnemy*> TowerAttribute::GetMultipleTargets(std::set<int>& searched, std::size_t maxCount) {
    // The set serves both ways: whoever is in it is passed over, and whoever is found is added.
    // Calls that share one set therefore never return the same enemy twice.
    const auto free = [&](EntityEnemy& enemy) { return enemy.InReach() && !searched.contains(enemy.Id()); };
    std::vector<EntityEnemy*> targets = AimAt(entityTower()->Level(), maxCount, free);
    for (const EntityEnemy* enemy : targets) searched.insert(enemy->Id());
    return targets;
}
EntityEnemy* TowerAttribute::GetNearTarget() {
    std::set<int> searched;
    const auto targets = GetMultipleTargets(searched, 1);
    return targets.empty() ? nullptr : targets.front();
}

// In harder chapters heroes share out their enemies: as long as there are several, no two shoot at the same one. Who
// taunts draws them all, and nobody else comes before the nearest.
void TowerAttribute::KeepOrChoose() {
    // A valid target is kept, even if another has come nearer meanwhile.
    if (target_ && Valid(*target_)) return;
    target_ = GetNearTarget();
    // The plain choice stands when there is nobody, when the enemy must be attacked first, or when
    // the mode doesn't share enemies out.
    if (!target_ || target_->IsFristAttack || !EachHasItsOwn(entityTower()->Level().GetGameMode())) return;
    std::set<int> searched;
    std::vector<EntityEnemy*> targets = GetMultipleTargets(searched, SIZE_MAX);
    // A lone enemy may be shot at by all.
    if (targets.size() < 2) return;
    // Dropped before the taken ones are removed: if none is left, the hero has no target, and
    // CheckEnemy treats him as idle. With two enemies and two other heroes on them, a third waits.
    target_.Reset();
    std::erase_if(targets, [this](const EntityEnemy* enemy) { return IsAimedAt(*enemy, control_); });
    if (!targets.empty()) target_ = *std::ranges::min_element(targets, {}, X);
}

void TowerAttribute::OnFire(EntityEnemy& enemy, float multiple) {
    EntityTower& tower = *entityTower();
    tower.ResetTowerAnimTimeScale(tower.AttackSpeed());
    Volley volley;
    ++tower.Level().Report().AttackCount;
    // Perks fill in the volley first, since the talents read it when they make the bullets.
    control_.Tell(&tower, [&](Perk& perk) { perk.OnAttack(tower, enemy, volley); });
    const BulletAttributeDto shots = tower.Level().Talents().FindBulletAttrite(tower, enemy, volley);
    std::size_t count = shots.BulletAttributes.size();
    // The limits only lower the count. A count of 0 ends the attack here, though it has already
    // been counted in the report.
    if (volley.most > 0) count = std::min(count, static_cast<std::size_t>(volley.most));
    if (tower.AgainstGiant()) count = std::min<std::size_t>(count, 1);
    if (count == 0) return;
    // The main target is entered beforehand, so the other shots can't be given to it again.
    std::set<int> searched{enemy.Id()};
    // References are held instead of pointers, because an earlier bullet of the same volley may
    // have ended a later target.
    std::vector<engine::Ref<EntityEnemy>> targets(volley.allAtMain ? count : 1, enemy);
    if (!volley.allAtMain)
        for (EntityEnemy* other : GetMultipleTargets(searched, count - 1)) targets.emplace_back(other);
    std::vector<int> standing;
    for (const EntityTower* other : control_.All())
        if (other->Stands()) standing.push_back(other->towerId);
    BattleSoundManager::PlayAttackSound(tower.ShootSound(), tower.towerId, standing);
    CreateShotEffect();
    // The first bullet goes to the main target. When shots are spread and there are fewer enemies
    // than bullets, the surplus isn't fired: four bullets and two enemies make two shots.
    for (std::size_t i = 0; i < std::min(count, targets.size()); ++i)
        if (targets[i]) Fire(shots.BulletAttributes[i], *targets[i], multiple);
}

void TowerAttribute::Fire(const std::shared_ptr<BulletAttribute>& bullet, EntityEnemy& target, float multiple) {
    EntityTower& tower = *entityTower();
    bullet->damageReturn = target.Thoms * bullet->damage;
    // Comes before the distance is reckoned, so what perks change in the damage or its multiplier
    // is still taken into account.
    control_.Tell(&tower, [&](Perk& perk) { perk.OnBullet(tower, target, *bullet); });
    const EntityPlayer* wall = control_.entityPlayer();
    // Measured from where the wall began, not from where it stands now, and never below 0.
    const double away = wall && !tower.AgainstGiant()
                            ? std::max(target.HarmPoint().WorldPosition().x - wall->GetInitialPosX(), 0.f)
                            : 0;
    // If distance adds 20 percent and the multiplier is 0.1, this is 1.2 * 1.1 = 1.32: damage of
    // 100 gains 32 as rangeDamage, and a second attack of 50 becomes 66 outside the league.
    const double further = (1 + away * TowerControl::YardsMultiple / 100) * (1 + bullet->rangeDamageMultiplier);
    if (bullet->rangeDamageMultiplier > 0) bullet->rangeDamage = bullet->damage * further - bullet->damage;
    bullet->canPassiveSkill = SetsOffSkills(tower);
    bullet->multiple = multiple;
    // Read out now, because the field is overwritten below. Only the main bullet of a volley can
    // bring a second attack.
    double second = bullet->isMainBullet ? std::max(bullet->doubleAttackDamage, 0.0) : 0;
    if (tower.Level().GetGameMode() != GameMode::Champion)
        second *= further;
    else if (second > 0)  // in the league distance counts for it only by what it adds to the first one
        second += bullet->rangeDamage * bullet->doubleAttackDamagePercent;
    const bool asOne = engine::Clock::Speed() >= FastSpeed;
    // At high speed the second attack rides in the first bullet. Otherwise the field is set to 0,
    // or the damage would be dealt twice, by this bullet and by the one that follows.
    bullet->doubleAttackDamage = asOne ? second : 0;
    // Told before the bullet leaves, so that the next hero to choose already knows of it.
    Announce(*bullet, target);
    tower.CreateProject(bullet, target, false, 0);
    if (asOne || second <= 0) return;
    // The follower gets a bullet of its own, as the first one is still in flight with its own
    // numbers. It takes over just what is listed here.
    auto again = std::make_shared<BulletAttribute>();
    again->doubleAttackDamage = second;
    again->attack = bullet->attack;
    again->isReturnDamage = true;
    again->needCriticalDamageByTime = bullet->needCriticalDamageByTime;  // relics may make it critical, too
    again->criticalDamageByTimeRate = bullet->criticalDamageByTimeRate;
    again->criticalDamageByTimeMaxRate = bullet->criticalDamageByTimeMaxRate;
    again->criticalDamageByEquipSet = bullet->criticalDamageByEquipSet;
    // The strength of several shots in one applies to the follower, too.
    again->multiple = multiple;
    Announce(*again, target);
    tower.CreateProject(again, target, true, SecondShot);
}

void TowerAttribute::Announce(const BulletAttribute& bullet, EntityEnemy& enemy) {
    // A dodged bullet will do no harm, so expecting any would make others spare the enemy for
    // nothing.
    if (enemy.IsDead() || bullet.isDodge) return;
    const double damage = bullet.damage + bullet.rangeDamage + bullet.doubleAttackDamage + bullet.passiveSkillDamage;
    // With damage 100, range 32, a second attack of 66 and a multiple of 2, the enemy is told of
    // 396. Of the two deadly flags, deadHit doesn't count against big enemies, the other counts
    // against anyone.
    enemy.DamageBefore(bullet.multiple * static_cast<float>(damage),
                       bullet.deadHitExcutioner || (bullet.deadHit && !enemy.IsBig()));
}

void TowerAttribute::SplashButtleAttackEnemy(const BulletAttribute& bullet, EntityEnemy& enemy) {
    EntityTower* tower = entityTower();
    if (!tower || !tower->Level().Waves().HasWave()) return;
    // One damage is prepared for each target, so their number is also the limit; more targets than
    // that would run past the end of the list.
    const int most = static_cast<int>(bullet.splashModels.size());
    std::size_t index = 0;
    for (EntityEnemy* target :
         tower->Level().Waves().CurrentWaveEnemyControl().GetSplashTargets(enemy, most, SplashRange)) {
        BulletAttribute splash;
        splash.attack = bullet.attack;
        splash.damage = bullet.splashModels[index++];
        // The bullet's multiple isn't handed to the splash, so it is worked into the passive
        // damage here.
        splash.passiveSkillDamage = bullet.multiple * bullet.passiveSkillDamage;
        splash.needSSWaterAOERangeDamage = bullet.needSSWaterAOERangeDamage;
        // Marked as both returned and splash damage, by which later steps can tell it from a
        // direct hit.
        splash.isReturnDamage = splash.isSplash = true;
        Announce(splash, *target);
        DamageAction4Splash(&tower->Combat(), &target->Combat(), splash).ApplyDamage();
    }
}

void TowerAttribute::CreateShotEffect() {
    EntityTower& tower = *entityTower();
    // The flash is made once and replayed for later shots. A hero whose row names no effect never
    // gets one.
    if (flash_) {
        flash_->GetNode().SetWorldPosition(tower.Muzzle());  // in the lair it walks
        return flash_->RePlay();
    }
    if (tower.Row().ShotEffect > 0)
        flash_ =
            tower.ShowEntity<EntityButtleShotEffect>(tower.Row().ShotEffect, EntityDataProjectileShot(tower.Muzzle()));
}

}  // namespace kelvrax
