// The player's heroes in one battle, with the wall that they stand on. Enemies, skills and screens find them here, and
// what happens is told to their perks from here.
#pragma once

#include <optional>

#include "battle/controls/TowerAttribute.h"
#include "battle/entities/EntityPlayer.h"
#include "battle/perks/Perk.h"
#include "battle/records/EnemyProjectileData.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {

// What an enemy's blow or shot does to a hero
struct EnemyHit {
    double value = 0;
    std::vector<BuffInfo> buffs = {};
    bool ignoreDodge = false, mustSplash = false, mustCritical = false;
    std::optional<DamageToHealthData> damageToHealth = {};
    std::optional<FortressAttribute> rolled = {};  // it was decided before; none: when it lands
};

class TowerControl : public engine::Scope {
public:
    explicit TowerControl(LevelControl& level) : level_(level) {}
    virtual ~TowerControl() = default;

    virtual void OnEnter(const std::vector<int>& team);
    virtual void Update(const BattleTime& time);

    static constexpr float YardsMultiple = 5;  // units of the tables in one of the world
    EntityPlayer* entityPlayer() const { return wall_.Get(); }
    EntityTower* MainEntityTower() const { return slots_.empty() ? nullptr : slots_.front()->entityTower(); }
    const std::vector<std::unique_ptr<TowerAttribute>>& Slots() const {
        return slots_;
    }  // in the order of their places
    std::vector<EntityTower*> All() const;
    EntityTower* GetEntityTower(int towerId) const;  // none: it isn't in the team
    TowerAttribute* GetTowerAttribute(int towerId) const;
    int GetActiveTowerCount() const;     // not fallen
    int GetAvailableTowerCount() const;  // neither fallen nor sealed
    bool HaveActiveTower() const { return GetAvailableTowerCount() > 0; }

    EntityTower* getTargetTower() const;                                            // drawn among those who stand
    void EnemyAttackTower(CombatEntity& enemy, EntityTower* target, EnemyHit hit);  // its body may have gone
    void EnemyAttackTower(EntityEnemy& enemy, EntityTower* target, EnemyHit hit);
    void EnemyAttackTargetTower(EntityEnemy& enemy, EntityTower* target, EnemyHit hit);  // it can't splash

    void AddBullet(EntityLogicEx& bullet) { bullets_.push_back(bullet); }
    int GetBulletCount() const;
    void ClearProjectile();
    void ReviveTower(float rate);
    void ChangeMemberFortress();  // talents were bought: new numbers for all
    void ChangeTowerRangeLine();  // the line on the ground is where all of the team can strike

    // To the perks of `about`, and to those who hear of all: first what each slime has itself, then sets and relics.
    // Perks may come and go meanwhile.
    template <class Call>
    void Tell(EntityTower* about, Call call) {
        for (const bool ofTeam : {false, true})
            for (std::size_t i = 0; i < slots_.size(); ++i) {
                EntityTower* tower = slots_[i]->entityTower();
                if (!tower) continue;
                for (std::size_t k = 0; k < tower->Perks().size(); ++k) {
                    Perk& perk = *tower->Perks()[k];
                    if ((perk.Row().kind >= PerkKind::Set) == ofTeam && Hears(perk, about, *tower)) call(perk);
                }
            }
    }

private:
    static bool Hears(const Perk& perk, const EntityTower* about, const EntityTower& own) {
        return !perk.Silent() && (!about || about == &own || perk.Whom() != Perk::Hears::Own);
    }
    virtual engine::Vec3 GetWallPos() const;
    void CreateWall(int mainTower);
    void CreateTower(int towerId, engine::Vec3 place);
    void StartTeam();
    void Land(CombatEntity& attacker, EntityTower& target, const EnemyHit& hit, AttackTargetType type);
    void Splash(CombatEntity& attacker, const EntityTower& main, const EnemyHit& hit);

protected:
    LevelControl& level_;

private:
    engine::Ref<EntityPlayer> wall_;
    std::vector<std::unique_ptr<TowerAttribute>> slots_;
    std::vector<engine::Ref<EntityLogicEx>> bullets_;
};

}  // namespace kelvrax
