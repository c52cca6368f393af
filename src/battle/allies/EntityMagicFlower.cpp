#include "battle/allies/EntityMagicFlower.h"

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "data/EnumItem.h"

namespace kelvrax {
namespace {

constexpr float ShotsASecond = 2, SplashRadius = 1.8f;

}  // namespace

void EntityMagicFlower::OnStart() {
    ready_ = 0;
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
    EntityEnemy* enemy = ready_ < 1 ? nullptr : Target();
    if (!enemy) return;
    ready_ = 0;
    Play("attack");
    ShootAt(*enemy, EnumEntity::MagicFlowerProjectile, [this](EntityEnemy& hit) { Hit(hit); });
}
EntityEnemy* EntityMagicFlower::Target() const {
    const auto* hero = Actor() ? dynamic_cast<EntityTower*>(Actor()->Body()) : nullptr;
    TowerAttribute* aim = hero ? Level().Towers().GetTowerAttribute(hero->towerId) : nullptr;
    return aim ? aim->GetNearTarget() : nullptr;
}
void EntityMagicFlower::Hit(EntityEnemy& enemy) {
    const float critical = numbers.mustCritical && Actor() ? Actor()->SkillCriticalMultiplier() : 0;
    const float damage = numbers.damage * (1 + critical);
    See(EnumEntity::MagicFlowerHitEffect, enemy.HarmPoint().WorldPosition());
    if (numbers.splashes)
        Splash(enemy, damage, Within(enemy, SplashRadius), EnumItem::MagicFlowerAOEEffect, critical > 0);
    HitAsShot(enemy, damage, critical > 0);
    if (numbers.hit && !enemy.IsDead()) numbers.hit(enemy);
}
void EntityMagicFlower::OnEnd() {
    if (numbers.wither) numbers.wither(GetNode().WorldPosition());
}

}  // namespace kelvrax
