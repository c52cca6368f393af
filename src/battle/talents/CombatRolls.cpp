#include "battle/talents/CombatRolls.h"

#include "battle/combat/CombatEntity.h"
#include "battle/developer/ForcedAttack.h"
#include "battle/talents/FortressAttributeUtil.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr double ForChance = 1000, ForMultiplier = 2000;  // critical resistance that halves them
constexpr double LeastThroughShield = 0.01;

struct Control {  // a shot does one of them
    double knockBack = 0, stun = 0, slow = 0;
};
Control RollControl(const MemberFortressDto& hero) {
    if (BulletUtil::FindRepel(hero)) return {.knockBack = 1};
    const double stun = BulletUtil::FindStunTime(hero);
    return {.stun = stun, .slow = stun == 0 ? BulletUtil::FindSlow(hero) : 0};
}

class Shot {
public:
    Shot(const MemberFortressDto& hero, CombatEntity& entity, const ShotTarget& target, const ShotExtras& extras,
         ShotRules rules)
        : hero_(hero),
          entity_(entity),
          target_(target),
          extras_(extras),
          rules_(rules),
          attack_(entity.AttributeValue(AttributeType::Attack)) {
        if (rules_ == ShotRules::Chapter) RollEffects();
    }

    std::shared_ptr<BulletAttribute> Bullet(bool main) {
        if (rules_ == ShotRules::Champion) RollEffects();
        auto bullet = std::make_shared<BulletAttribute>();
        Describe(*bullet);
        bullet->isMainBullet = main;
        const bool carries = main || rules_ != ShotRules::Chapter;
        bullet->doubleAttackDamage = BulletUtil::FindDoubleAttack(hero_, attack_);
        bullet->deadHit = deadHit_ && carries;
        bullet->damage = attack_;
        if (!bullet->deadHit) RollDamage(*bullet);
        bullet->knockBackNum = control_.knockBack;
        bullet->stunNum = control_.stun;
        bullet->slowNum = control_.slow;
        if (!carries) return bullet;
        if (rules_ != ShotRules::Boss)
            bullet->splashModels = BulletUtil::FindSplash(hero_, entity_.SplashChance(), bullet->damage);
        bullet->suckBlood = BulletUtil::FindLifeSteal(hero_, bullet->damage, target_.tenacity);
        return bullet;
    }

private:
    void RollEffects() {
        control_ = RollControl(hero_);
        deadHit_ = !target_.deadHitForbid && BulletUtil::FindDeadHit(hero_, target_.deathResistance);
    }

    void Describe(BulletAttribute& bullet) const {
        bullet.generalAttackDamage = attack_;
        bullet.damageResistance = hero_.damageResistance;
        bullet.doubleAttackDamagePercent = hero_.doubleAttackDamagePercent;
        bullet.criticalResistance = target_.criticalResistance;
        bullet.useTenacity = target_.useTenacity;
        bullet.criticalTenacityReductionRate = hero_.criticalTenacityReductionRate;
        bullet.needSSJackAOERangeDamage = extras_.areaDamage > 0;
        bullet.aoeSSJackRangeDamage = extras_.areaDamage;
        bullet.hitRate = extras_.hitRate;
        if (rules_ == ShotRules::Boss) return;
        bullet.slowTenacityReductionRate = hero_.slowTenacityReductionRate;
        bullet.knockBackTenacityReductionRate = hero_.knockBackTenacityReductionRate;
        bullet.stunTenacityReductionRate = hero_.stunTenacityReductionRate;
        bullet.knockBackNumAddate = hero_.knockBackNumAddate;
        bullet.elementsStunTime = hero_.elementsStunTime;
        bullet.rangeDamageMultiplier = std::max(entity_.AttributeValue(AttributeType::RangeDamageMultiplier), 0.f);
    }

    void RollDamage(BulletAttribute& bullet) const {
        const double critical =
            BulletUtil::FindCriticalAttack({.chance = entity_.CriticalChance() + extras_.criticalChance,
                                            .multiplier = entity_.CriticalMultiplier(),
                                            .resistance = target_.criticalResistance,
                                            .tenacity = target_.tenacity,
                                            .useTenacity = target_.useTenacity,
                                            .tenacityIgnored = hero_.criticalTenacityReductionRate,
                                            .secondChance = extras_.secondCriticalChance},
                                           attack_);
        bullet.critical = critical > 0;
        bullet.attack = !bullet.critical;
        if (!bullet.critical) return;
        bullet.criticalMultiplier = entity_.CriticalMultiplier();
        bullet.damage = critical;
    }

    const MemberFortressDto& hero_;
    CombatEntity& entity_;
    const ShotTarget& target_;
    const ShotExtras& extras_;
    const ShotRules rules_;
    const float attack_;
    Control control_;
    bool deadHit_ = false;
};

// How much an enemy's critical hit adds; 0: it isn't one.
double RollCritical(const EnemyBlow& blow, const HitHero& hit) {
    const double multiplier = blow.dto.CriticalMultiplier, resistance = hit.criticalResistance;
    if (!blow.mustCritical || multiplier <= 0) {
        if (blow.dto.CriticalRate <= 0) return 0;
        const double against = hit.useTenacity ? 1 : 1 - resistance / (resistance + ForChance);
        if (!RandomUtils::Chance(against * blow.dto.CriticalRate) || multiplier <= 0) return 0;
    }
    return (hit.useTenacity ? 1 - hit.tenacity : 1 - resistance / (resistance + ForMultiplier)) * multiplier;
}

}  // namespace

BulletAttributeDto FindBulletAttrite(const MemberFortressDto& hero, CombatEntity& combatEntity,
                                     const ShotTarget& target, const ShotExtras& extras, ShotRules rules) {
    const int bullets =
        extras.bullets + BulletUtil::FindBulletNum(
                             combatEntity.MultiAttackChance(), static_cast<int>(combatEntity.MultiAttackTargetNumber()),
                             ForcedAttack::Targets(static_cast<int>(combatEntity.MinMultiAttackTargetNumber())));
    Shot shot(hero, combatEntity, target, extras, rules);
    BulletAttributeDto volley;
    for (int i = 0; i < bullets; ++i) volley.BulletAttributes.push_back(shot.Bullet(i == 0));
    return volley;
}

double CalculateDamageAfterReduction(const MemberFortressDto& hero, double monsterDamage, double armorPenetration,
                                     const HitHero& hit) {
    double damage = FortressAttributeUtil::FindDamageResistanceNum(hero, monsterDamage, armorPenetration);
    const bool shielded = !hit.goldShield && hero.shieldHP > 0 && hit.mainShield > 0;
    if (shielded && hero.shieldDamageResistance > 0)
        damage *= hero.shieldDamageResistance < 1 ? 1 - hero.shieldDamageResistance : LeastThroughShield;
    const bool great =
        hero.elementsHPLos > 0 && hit.mainMaxHealth > 0 && damage > hero.elementsHPLos * hit.mainMaxHealth;
    if (great && RandomUtils::Chance(hero.elementsTriggerRate)) damage *= hero.elementsReductionRate;
    return damage;
}

FortressAttribute FindFortressAttribute(const MemberFortressDto& hero, const EnemyBlow& blow, const HitHero& hit) {
    if (!blow.ignoreDodge && FortressAttributeUtil::FindDodge(hit.dodge, blow.hitRate)) return {.dodge = true};
    const double critical = RollCritical(blow, hit);
    return {.critical = critical > 0,
            .damageResistance = hero.damageResistance > 0,
            .damage = CalculateDamageAfterReduction(hero, blow.damage * (1 + critical), blow.dto.ArmorPenetration, hit),
            .damageReturn = FortressAttributeUtil::FindAttackDamageReturn(hero, blow.attack),
            .elementsLockHPRate = hero.elementsLockHPRate};
}

SlimAttribute FindSlimAttribute(const MemberFortressDto& hero) {
    return {.attack = hero.attack,
            .attackSpeed = hero.attackSpeed,
            .attackRange = std::min<double>(hero.attackRange, FurthestRange),
            .hitRate = hero.hitRate == 0 ? 1 : hero.hitRate,
            .health = hero.health,
            .regeneration = hero.regeneration,
            .shieldHP = hero.shieldHP,
            .shieldSpawnTime = hero.shieldSpawnTime,
            .tenacity = hero.tenacity,
            .suckBlood = hero.lifeSteal,
            .dodgeRate = hero.dodgeChance,
            .cureRate = hero.regeneration,
            .damageResistance = hero.damageResistance,
            .extraDamageResistance = hero.extraDamageResistance,
            .criticalResistance = hero.criticalResistance,
            .targetCriticalResistanceRate = hero.targetCriticalResistance,
            .criticalDamageFinalRate = hero.criticalDamageFinalRate,
            .noCriticalDamageFinalRate = hero.noCriticalDamageFinalRate,
            .MultiAttackChance = hero.multiAttackChance,
            .MultiAttackTargetNumber = hero.multiAttackTargetNumber,
            .CriticalChance = hero.criticalChance,
            .CriticalMultiplier = hero.criticalMultiplier,
            .RangeDamageMultiplier = hero.rangeDamageMultiplier,
            .SplashChance = hero.splashChance,
            .SeriousInjury = hero.SeriousInjury,
            .SkillCriticalChance = hero.skillCriticalChance,
            .SkillCriticalMultiplier = hero.skillCriticalMultiplier};
}

AllianceAttribute FindAllianceAttribute(const MemberFortressDto& main) {
    return {.flameShroomNumber = main.flameShroomNumber,
            .flameShroomDamage = main.attack * main.flameShroomDamage,
            .flameShroomTime = main.flameShroomTime,
            .flameShroomStunTime = main.flameShroomStunTime,
            .dryadHP = main.health * main.dryadHP,
            .dryadTime = main.dryadTime,
            .dryadAttack = main.attack * main.dryadAttack,
            .dryadDamageResistance = main.dryadDamageResistance,
            .dryadBindingTime = main.dryadBindingTime,
            .ignazsFlameDamage = main.attack * main.ignazsFlameDamage,
            .ignazsFlameBurningDamage = main.ignazsFlameBurningDamage,
            .burningTime = main.burningTime,
            .summonIgnazCD = main.summonIgnazCD,
            .balagossFlameDamage = main.attack * main.balagossFlameDamage,
            .balagossCursePower = main.balagossCursePower,
            .balagossPoisonDamage = main.balagossPoisonDamage,
            .curseTime = main.curseTime,
            .summonBalagossCD = main.summonBalagossCD,
            .elvissFlameDamage = main.attack * main.elvissFlameDamage,
            .freezingTime = main.freezingTime,
            .summonElvisCD = main.summonElvisCD};
}

IncomeAttribute FindIncomeAttribute(const MemberFortressDto& main, bool gold) {
    return {.coinBonuseachWave = main.coinBonuseachWave,
            .coinBonuseach50kills = main.coinBonuseach50kills,
            .goldBonuseachWave = gold ? main.goldBonuseachWave : 0,
            .goldBonuseach100kills = gold ? main.goldBonuseach100kills : 0,
            .goldBonusafterBossKilled = gold ? main.goldBonusafterBossKilled : 0,
            .discountofCoinPrice = main.discountofCoinPrice};
}

}  // namespace kelvrax
