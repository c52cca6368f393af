#include "battle/talents/BulletUtil.h"

#include <algorithm>

#include "framework/RandomUtils.h"

namespace kelvrax::BulletUtil {
namespace {

// The more somebody has of a resistance, the less each point of it does.
constexpr double ForChance = 1000, ForMultiplier = 2000, ForDeath = 800;
constexpr float SlowestShare = 0.9F;

double Against(double resistance, double half) {
    return 1 - resistance / (resistance + half);
}

double Damage(const Critical& critical, bool ignored, float towerAttack) {
    const double share = critical.useTenacity ? 1 - (ignored ? 0 : critical.tenacity)
                                              : Against(ignored ? 0 : critical.resistance, ForMultiplier);
    return (share * critical.multiplier + 1) * towerAttack;
}

bool Ignored(const Critical& critical) {
    return critical.tenacityIgnored > 0 && RandomUtils::Chance(critical.tenacityIgnored);
}

}  // namespace

int FindBulletNum(float multiAttackChance, int multiAttackTargetNumber, int minMultiAttackTargetNumber) {
    const bool several = multiAttackTargetNumber >= 1 && RandomUtils::Chance(multiAttackChance);
    return std::max(several ? multiAttackTargetNumber + 1 : 1, minMultiAttackTargetNumber);
}

double FindDoubleAttack(const MemberFortressDto& hero, float towerAttack) {
    const bool again = hero.doubleAttackChance > 0 && RandomUtils::Chance(hero.doubleAttackChance);
    return again ? std::max(hero.doubleAttackDamagePercent, 0.0) * towerAttack : 0;
}

bool FindDeadHit(const MemberFortressDto& hero, double deathResistance) {
    return hero.deadHit > 0 && RandomUtils::Chance((1 - deathResistance) * hero.deadHit / (hero.deadHit + ForDeath));
}

double FindCriticalAttack(const Critical& critical, float towerAttack) {
    if (critical.chance <= 0) return 0;
    if (critical.useTenacity) {
        const bool hits = RandomUtils::Chance(critical.chance) && critical.multiplier > 0;
        return hits ? Damage(critical, Ignored(critical), towerAttack) : 0;
    }
    const bool ignored = Ignored(critical);
    const bool hits = RandomUtils::Chance(Against(ignored ? 0 : critical.resistance, ForChance) * critical.chance) ||
                      (critical.secondChance && RandomUtils::Chance(*critical.secondChance));
    return hits && critical.multiplier > 0 ? Damage(critical, ignored, towerAttack) : 0;
}

double ResetCriticalAttack(const Critical& critical, float towerAttack) {
    return Damage(critical, Ignored(critical), towerAttack);
}

bool FindRepel(const MemberFortressDto& hero) {
    return hero.knockBackChance > 0 && RandomUtils::Chance(hero.knockBackChance);
}
double FindStunTime(const MemberFortressDto& hero) {
    return hero.stunChance > 0 && RandomUtils::Chance(hero.stunChance) ? std::max(hero.stunTime, 0.0) : 0;
}
double FindSlow(const MemberFortressDto& hero) {
    const bool slows = hero.slowChance > 0 && RandomUtils::Chance(hero.slowChance);
    return slows ? std::clamp<double>(hero.slowPower, 0, SlowestShare) : 0;
}

std::vector<double> FindSplash(const MemberFortressDto& hero, double splashChance, double attack) {
    if (splashChance <= 0 || !RandomUtils::Chance(splashChance) || hero.splashTargetNumber <= 0) return {};
    return std::vector<double>(static_cast<std::size_t>(hero.splashTargetNumber),
                               std::max(hero.splashDamageMultiplier, 0.0) * attack);
}

double FindLifeSteal(const MemberFortressDto& hero, double attack, double tenacity) {
    return hero.lifeSteal <= 0 ? 0 : (1 - tenacity) * attack * hero.lifeSteal;
}

}  // namespace kelvrax::BulletUtil
