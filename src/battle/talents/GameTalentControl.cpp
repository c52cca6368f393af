#include "battle/talents/GameTalentControl.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/towers/EntityTower.h"
#include "framework/RandomUtils.h"
#include "heroes/talents/TalentController.h"

namespace kelvrax {
namespace {

constexpr double FurthestRange = 34.5;

bool Rolled(double share) {
    return share > 0 && share * 100 > RandomUtils::Next(100);
}
int BulletNumber(const CombatEntity& hero) {
    const int least = std::max(static_cast<int>(hero.MinMultiAttackTargetNumber()), 1);
    return Rolled(hero.MultiAttackChance()) ? std::max(static_cast<int>(hero.MultiAttackTargetNumber()), least) : least;
}

}  // namespace

void GameTalentControl::InitTeam() {
    const MemberFortressDto fortress = TalentController::GetMemberFortressDto();
    for (const int tower : level_.Team().TowerIdList()) fortresses_[tower] = fortress;
}

const MemberFortressDto& GameTalentControl::Fortress(int towerId) const {
    static const MemberFortressDto none;
    const auto found = fortresses_.find(towerId);
    return found == fortresses_.end() ? none : found->second;
}

SlimAttribute GameTalentControl::FindSlimAttribute(int towerId) const {
    const MemberFortressDto& from = Fortress(towerId);
    SlimAttribute to;
    to.attack = from.attack;
    to.attackSpeed = from.attackSpeed;
    to.attackRange = std::min(from.attackRange, FurthestRange);
    to.hitRate = from.hitRate == 0 ? 1 : from.hitRate;
    to.health = from.health;
    to.regeneration = to.cureRate = from.regeneration;
    to.shieldHP = from.shieldHP;
    to.shieldSpawnTime = from.shieldSpawnTime;
    to.tenacity = from.tenacity;
    to.suckBlood = from.lifeSteal;
    to.dodgeRate = from.dodgeChance;
    to.damageResistance = from.damageResistance;
    to.extraDamageResistance = from.extraDamageResistance;
    to.criticalResistance = from.criticalResistance;
    to.targetCriticalResistanceRate = from.targetCriticalResistance;
    to.criticalDamageFinalRate = from.criticalDamageFinalRate;
    to.noCriticalDamageFinalRate = from.noCriticalDamageFinalRate;
    to.MultiAttackChance = from.multiAttackChance;
    to.MultiAttackTargetNumber = from.multiAttackTargetNumber;
    to.CriticalChance = from.criticalChance;
    to.CriticalMultiplier = from.criticalMultiplier;
    to.RangeDamageMultiplier = from.rangeDamageMultiplier;
    to.SplashChance = from.splashChance;
    to.SeriousInjury = from.SeriousInjury;
    to.SkillCriticalChance = from.skillCriticalChance;
    to.SkillCriticalMultiplier = from.skillCriticalMultiplier;
    return to;
}

AllianceAttribute GameTalentControl::FindAllianceAttribute() const {
    const MemberFortressDto& from = Fortress(level_.Team().MainTowerId());
    AllianceAttribute to;
    to.flameShroomNumber = from.flameShroomNumber;
    to.flameShroomDamage = from.attack * from.flameShroomDamage;
    to.flameShroomTime = from.flameShroomTime;
    to.flameShroomStunTime = from.flameShroomStunTime;
    to.dryadHP = from.health * from.dryadHP;
    to.dryadTime = from.dryadTime;
    to.dryadAttack = from.attack * from.dryadAttack;
    to.dryadDamageResistance = from.dryadDamageResistance;
    to.dryadBindingTime = from.dryadBindingTime;
    to.ignazsFlameDamage = from.attack * from.ignazsFlameDamage;
    to.ignazsFlameBurningDamage = from.ignazsFlameBurningDamage;
    to.burningTime = from.burningTime * (1 + from.burningTimeAddScale);
    to.summonIgnazCD = from.summonIgnazCD;
    to.balagossFlameDamage = from.attack * from.balagossFlameDamage;
    to.balagossCursePower = from.balagossCursePower * (1 + from.balagossCursePowerAddScale);
    to.balagossPoisonDamage = from.balagossPoisonDamage;
    to.curseTime = from.curseTime * (1 + from.curseTimeAddScale);
    to.summonBalagossCD = from.summonBalagossCD;
    to.elvissFlameDamage = from.attack * from.elvissFlameDamage;
    to.freezingTime = from.freezingTime * (1 + from.freezingTimeAddScale);
    to.summonElvisCD = from.summonElvisCD;
    return to;
}

IncomeAttribute GameTalentControl::FindIncomeAttribute() const {
    const MemberFortressDto& from = Fortress(level_.Team().MainTowerId());
    IncomeAttribute to;
    to.coinBonuseachWave = from.coinBonuseachWave;
    to.coinBonuseach50kills = from.coinBonuseach50kills;
    to.discountofCoinPrice = from.discountofCoinPrice;
    if (level_.GetGameMode() == GameMode::Champion) return to;
    to.goldBonuseachWave = from.goldBonuseachWave;
    to.goldBonuseach100kills = from.goldBonuseach100kills;
    to.goldBonusafterBossKilled = from.goldBonusafterBossKilled;
    return to;
}

BulletAttributeDto GameTalentControl::FindBulletAttrite(EntityTower& tower, const EntityEnemy&,
                                                        const Volley& volley) const {
    const CombatEntity& hero = tower.Combat();
    const double attack = tower.Attack();
    BulletAttributeDto shot;
    for (int i = BulletNumber(hero) + volley.extraShots; i > 0; --i) {
        auto bullet = std::make_shared<BulletAttribute>();
        bullet->isMainBullet = shot.BulletAttributes.empty();
        bullet->generalAttackDamage = attack;
        bullet->criticalMultiplier = hero.CriticalMultiplier();
        bullet->critical = Rolled(hero.CriticalChance() + volley.criticalChance);
        bullet->attack = !bullet->critical;
        bullet->damage = bullet->critical ? attack * (1 + bullet->criticalMultiplier) : attack;
        bullet->hitRate = volley.hitRate;
        shot.BulletAttributes.push_back(std::move(bullet));
    }
    return shot;
}

FortressAttribute GameTalentControl::FindFortressAttribute(const EntityTower& tower, const CombatEntity& enemy,
                                                           const Blow& blow) const {
    FortressAttribute hit;
    const float dodge = tower.Attribute(AttributeType::DodgeRate) + 1 - enemy.AttributeValue(AttributeType::HitRate);
    hit.dodge = !blow.ignoreDodge && Rolled(dodge);
    if (!hit.dodge) hit.damage = blow.damage;
    return hit;
}

}  // namespace kelvrax
