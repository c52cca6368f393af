// What an enemy shoots at a hero, or at an ally in its way. It carries what the shooter's blow would do, and does it
// where it lands, also when its shooter has gone meanwhile:
//   EntityEnemyShot::Shoot(*this, tower, {.value = Attack()});
// The shooter's row names its class. Classes differ in how they fly; most only in how fast.
#pragma once

#include "battle/controls/TowerControl.h"

namespace kelvrax {

struct ShotLook {  // where it differs from what the shooter's row says
    engine::RowId entity = 0;
    std::string_view type = {};
    engine::RowId hitEffect = 0;
    float scale = 1;
    engine::Vec3 offset = {};  // from where shots leave
    float speed = 0;           // fifths of a unit a second; 0: that of its class
};

struct EntityDataEnemyShot : EntityData {
    using EntityData::EntityData;
    kelvrax::LevelControl* LevelControl = nullptr;
    engine::Ref<CombatEntity> Shooter;
    std::shared_ptr<void> Hold;  // on its shooter's combat side
    engine::Ref<EntityTower> Target;
    engine::Ref<EntityLogicEx> Ally;  // in place of the hero
    EnemyHit Hit;
    float Again = 0;  // a second hit follows with this share of the damage; 0: none
    int HitEffectId = 0;
    float Speed = 0;
};

class EntityEnemyShot : public EntityLogicEx {
public:
    static void Shoot(EntityEnemy& shooter, EntityTower& target, EnemyHit hit, const ShotLook& look = {});
    static void Shoot(EntityEnemy& shooter, EntityLogicEx& ally, float damage);
    void OnUpdate(engine::FrameTime frame) override;

protected:
    virtual float ArrowSpeed() const { return 12; }     // fifths of a unit a second
    virtual bool StrikesTwice() const { return true; }  // if its shooter's attacks are strong
    virtual bool Explodes() const { return false; }     // each for itself; others share their shooter's spark
    void OnShow() override;
    virtual bool Fly(const EntityDataEnemyShot& data, float seconds);  // whether it has arrived
    virtual void Strike(const EntityDataEnemyShot& data, bool again);
    engine::Vec3 Destination(const EntityDataEnemyShot& data) const;
    // Poison, current and fire go on hurting also where the hit itself is dodged.
    static void Burn(const EntityDataEnemyShot& data, const BuffInfo& buff);

private:
    static void StrikeTower(const EntityDataEnemyShot& data, EnemyHit hit);
    static void Launch(EntityEnemy& shooter, EntityDataEnemyShot data, const ShotLook& look);
    void Land(const EntityDataEnemyShot& data);

    float left_ = 0, untilAgain_ = 0;
    bool landed_ = false;
};

template <int Speed>
class ShotOfSpeed final : public EntityEnemyShot {
    float ArrowSpeed() const override { return Speed; }
};

}  // namespace kelvrax
