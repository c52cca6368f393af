// A flower that shoots at whom its hero would, and withers after a while, or when it is killed:
//   Summon<EntityMagicFlower>(Level().Allies().GetMagicFlowerPos(), {.seconds = 10, .attack = 0.5f, .wither = …});
//   Summon<EntityMagicFlowerDead>(whereSomebodyDied, {…});
#pragma once

#include "battle/allies/EntityAllianceBase.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class EntityMagicFlower : public EntityAllianceBase {
public:
    static constexpr EnumEntity Entity = EnumEntity::MagicFlower;
    struct Numbers {
        float seconds = 0, attack = 0;  // a share of its hero's, as strong as that one is when it shoots
        bool mustCritical = false, splashes = false;
        std::function<void(EntityEnemy&, float damage)> hit;  // besides the damage: venom
        std::function<void(engine::Vec3 at)> wither;          // when it ends
        float range = 0, moreDamage = 0;                      // enemies near it suffer more
        float faster = 0, fasterFor = 0;                      // all flowers shoot faster when one comes: by this share
        int fasterStacks = 0;
        float health = 99999;
    } numbers;

private:
    void OnStart() override;
    void OnFrame(float seconds) override;
    void OnEnd() override;
    void HurryAll();
    void Hurry();
    void Hit(EntityEnemy& enemy);

    float ready_ = 0;  // 1: it shoots
};

// One that grows where an enemy has died
class EntityMagicFlowerDead final : public EntityMagicFlower {
public:
    static constexpr EnumEntity Entity = EnumEntity::MagicFlowerDead;
};

}  // namespace kelvrax
