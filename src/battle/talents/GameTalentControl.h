// The heroes' numbers in one battle: what they bring along, and what silver has bought since. Combat asks it for each
// shot, and for each blow of an enemy.
#pragma once

#include <map>
#include <memory>

#include "battle/combat/CombatEntity.h"
#include "battle/controls/Shots.h"
#include "battle/records/BulletAttribute.h"
#include "battle/records/FortressAttribute.h"
#include "data/player/talents/MemberFortressDto.h"

namespace kelvrax {

class EntityEnemy;
class EntityTower;
class LevelControl;

class GameTalentControl {
public:
    explicit GameTalentControl(LevelControl& level) : level_(level) {}

    void InitTeam();  // from the player's records
    void SetFortress(int towerId, const MemberFortressDto& fortress) { fortresses_[towerId] = fortress; }
    const MemberFortressDto& Fortress(int towerId) const;

    SlimAttribute FindSlimAttribute(int towerId) const;
    AllianceAttribute FindAllianceAttribute() const;  // of the main slime, like the next
    kelvrax::IncomeAttribute FindIncomeAttribute() const;

    // One shot of a hero: a record for each bullet, the main one first
    BulletAttributeDto FindBulletAttrite(EntityTower& tower, const EntityEnemy& target, const Volley& volley) const;
    struct Blow {
        double damage = 0;
        bool ignoreDodge = false, mustCritical = false;
    };
    FortressAttribute FindFortressAttribute(const EntityTower& tower, const CombatEntity& enemy, const Blow& blow) const;

private:
    LevelControl& level_;
    std::map<int, MemberFortressDto> fortresses_;
};

}  // namespace kelvrax
