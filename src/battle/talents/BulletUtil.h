// The dice of one shot: how many bullets fly, and what happens to whom they hit. Nothing is rolled for a talent that
// the hero doesn't have.
#pragma once

#include <optional>
#include <vector>

#include "data/player/talents/MemberFortressDto.h"

namespace kelvrax::BulletUtil {

int FindBulletNum(float multiAttackChance, int multiAttackTargetNumber, int minMultiAttackTargetNumber);
double FindDoubleAttack(const MemberFortressDto& hero, float towerAttack);  // extra damage; 0: none, like below
bool FindDeadHit(const MemberFortressDto& hero, double deathResistance);

struct Critical {
    double chance = 0, multiplier = 0;
    double resistance = 0;  // of the target
    double tenacity = 0;    // of the target, in battles that go by it in place of resistance
    bool useTenacity = false;
    double tenacityIgnored = 0;              // the chance that the target's resistance doesn't count
    std::optional<float> secondChance = {};  // when the first has missed
};
double FindCriticalAttack(const Critical& critical, float towerAttack);   // its damage
double ResetCriticalAttack(const Critical& critical, float towerAttack);  // of one that is critical already

bool FindRepel(const MemberFortressDto& hero);
double FindStunTime(const MemberFortressDto& hero);
double FindSlow(const MemberFortressDto& hero);
std::vector<double> FindSplash(const MemberFortressDto& hero, double splashChance, double attack);  // one for each
double FindLifeSteal(const MemberFortressDto& hero, double attack, double tenacity);

}  // namespace kelvrax::BulletUtil
