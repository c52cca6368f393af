// Aims and fires for one hero: keeps its target, counts its pace, rolls its shots and lets them fly.
#pragma once

#include <set>

#include "battle/controls/Shots.h"
#include "battle/perks/FieldClock.h"
#include "battle/records/BulletAttribute.h"
#include "battle/shots/EntityButtleShotEffect.h"
#include "engine/base/Ref.h"

namespace kelvrax {

class EntityEnemy;
class EntityTower;
class TowerControl;

class TowerAttribute {
public:
    TowerAttribute(TowerControl& control, EntityTower& tower) : control_(control), tower_(tower) {}

    EntityTower* entityTower() const { return tower_.Get(); }
    EntityEnemy* currentAttackendEnemy() const { return target_.Get(); }
    void ClearAttackEnemy() { target_.Reset(); }

    void CheckEnemy(const BattleTime& time);
    void OnFire(EntityEnemy& enemy, float multiple);
    EntityEnemy* GetNearTarget();
    std::vector<EntityEnemy*> GetMultipleTargets(std::set<int>& searched, std::size_t maxCount);
    void SplashButtleAttackEnemy(const BulletAttribute& bullet, EntityEnemy& enemy);  // around whom it has hit
    void CreateShotEffect();

private:
    bool Valid(const EntityEnemy& enemy) const;
    void KeepOrChoose();
    void Fire(const std::shared_ptr<BulletAttribute>& bullet, EntityEnemy& target, float multiple);
    static void Announce(const BulletAttribute& bullet, EntityEnemy& enemy);  // the damage is on its way

    TowerControl& control_;
    const engine::Ref<EntityTower> tower_;
    engine::Ref<EntityEnemy> target_;
    engine::Ref<EntityButtleShotEffect> flash_;
    float timer_ = 0;
};

}  // namespace kelvrax
