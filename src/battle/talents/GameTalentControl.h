// The heroes' numbers in one battle: what they bring along, and what silver has bought since. Combat asks it for each
// shot, and for each blow of an enemy.
#pragma once

#include "battle/controls/Shots.h"
#include "battle/talents/CombatRolls.h"
#include "battle/talents/TalentShop.h"

namespace kelvrax {

class EntityEnemy;
class EntityTower;
class LevelControl;

class GameTalentControl {
public:
    explicit GameTalentControl(LevelControl& level) : level_(level) {}

    void SetTeam(std::vector<Loadout> team);  // once, before the heroes come
    TeamFortress& Team() { return team_; }    // who changes it tells the heroes: TowerControl::ChangeMemberFortress
    const TeamFortress& Team() const { return team_; }
    const MemberFortressDto& Fortress(int towerId) const;

    TalentShop& Shop() { return shop_; }
    const TalentShop& Shop() const { return shop_; }
    void RefreshTalent(int talentId, std::vector<Loadout> team);  // a buff of the town that raised it has run out
    // For silver, by the shop's step, at the price of that slime (0: the main one). False: too dear, or as high as it
    // goes.
    bool UpgradeTalent(int talentId, int towerId = 0);

    SlimAttribute FindSlimAttribute(int towerId) const { return kelvrax::FindSlimAttribute(Fortress(towerId)); }
    int GetSelectDragon() const;                      // that the player has chosen; 0: none may come
    AllianceAttribute FindAllianceAttribute() const;  // of the main slime, like the next
    kelvrax::IncomeAttribute FindIncomeAttribute() const;

    // One shot of a hero: a record for each bullet, the main one first
    BulletAttributeDto FindBulletAttrite(EntityTower& tower, const EntityEnemy& target, const Volley& volley) const;
    struct Blow {
        double damage = 0;
        bool ignoreDodge = false, mustCritical = false;
        bool plain = false;  // never critical, and armour counts in full
    };
    FortressAttribute FindFortressAttribute(const EntityTower& tower, const CombatEntity& enemy,
                                            const Blow& blow) const;

    // Of what skills of raid bosses do, which nobody dodges
    double CalculateDamageAfterReduction(const EntityTower& tower, double monsterDamage) const;

    bool useTenacity = false;  // in place of critical resistance: championships

private:
    HitHero HitOn(const EntityTower& tower) const;

    LevelControl& level_;
    TeamFortress team_;
    TalentShop shop_{team_};
};

}  // namespace kelvrax
