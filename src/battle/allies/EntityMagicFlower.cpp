#include "battle/allies/EntityMagicFlower.h"

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "data/EnumItem.h"

namespace kelvrax {
namespace {

constexpr float ShotsASecond = 2, SplashRadius = 1.8f;

}  // namespace

void EntityMagicFlower::OnStart() {
    ready_ = 1;
    SetHealth(numbers.health);
    Combat().Attributes()->AttackSpeed().SetBase(ShotsASecond);
    Play("chuxian");
    Stay(numbers.seconds);
    if (numbers.moreDamage > 0)
        Lend({.buff = {.BuffName = "MagicFlowerFinalDamage", .Value1 = -numbers.moreDamage},
              .where = Near(numbers.range)});
    if (numbers.faster > 0) HurryAll();
}

// Each that is there gets one stack, and the new one as many as there are flowers.
void EntityMagicFlower::HurryAll() {
    for (EntityMagicFlower* flower : Level().Allies().Allies<EntityMagicFlower>()) {
        if (flower != this) flower->Hurry();
        Hurry();
    }
}
void EntityMagicFlower::Hurry() {
    Give(*this, {.BuffName = "MagicFlowerAddAtkSpeed",
                 .Value1 = numbers.faster * 100,
                 .Duration = numbers.fasterFor,
                 .CustomStackCount = numbers.fasterStacks});
}

void EntityMagicFlower::OnFrame(float seconds) {
    ready_ += seconds * Combat().AttributeValue(AttributeType::AttackSpeed);
    if (ready_ < 1) return;
    for (EntityEnemy* enemy : Aim(1, InRange())) {
        ready_ = 0;
        Play("attack");
        ShootAt(*enemy, EnumEntity::MagicFlowerProjectile, [this](EntityEnemy& hit) { Hit(hit); });
    }
}
void EntityMagicFlower::Hit(EntityEnemy& enemy) {
    if (!Actor()) return;
    const float damage = Actor()->AttributeValue(AttributeType::Attack) * numbers.attack;
    const float critical = numbers.mustCritical ? Actor()->SkillCriticalMultiplier() : 0;
    See(EnumEntity::MagicFlowerHitEffect, enemy.HarmPoint().WorldPosition());
    const float suffered = HitAsShot(enemy, damage * (1 + critical), critical > 0);
    if (numbers.splashes && suffered > 0)
        Splash(enemy, suffered, Within(enemy, SplashRadius), EnumItem::MagicFlowerAOEEffect, critical > 0);
    if (numbers.hit && !enemy.IsDead()) numbers.hit(enemy, damage);
}
void EntityMagicFlower::OnEnd() {
    if (numbers.wither) numbers.wither(GetNode().WorldPosition());
}

}  // namespace kelvrax
