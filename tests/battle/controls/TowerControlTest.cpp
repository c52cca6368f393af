/*
 * Checks whom an enemy's blow hurts: its target, the heroes who get a splash, or nobody when the
 * enemy is blinded or the team is being revived. Blows builds a field where nothing else costs or
 * restores hit points, and Suffer gives every hero the same hit points, sends one blow through
 * EnemyAttackTower and returns what each has lost, in the team's order.
 */
#include "battle/controls/TowerControl.h"

#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/shots/EntityEnemyShot.h"
#include "engine/app/Stage.h"

using namespace kelvrax;

namespace {

// Three heroes who don't shoot, dodge or heal, and an enemy that does nothing by itself
struct Blows : EnemyField {
    // Far more than a blow of these tests takes, so nobody falls by accident and the losses are
    // not cut short at 0.
    static constexpr float Plenty = 1e6f;
    Blows() : EnemyField(Trial{.team = {101, 104, 108}, .foes = {101}}) {
        for (const auto& skill : arena->Casts().Casts()) skill->SetSilence(true);
        for (EntityTower* hero : Team()) {
            hero->Combat().AddActionControl("Test", ActionControlType::AttackForbid);
            hero->Combat().Attributes()->DodgeRate().SetBase(0);
            hero->Combat().Attributes()->ShieldValueMax().SetBase(0);
            hero->Combat().Attributes()->ShieldValue().SetBase(0);
        }
        // Splashes surely happen and carry half of the blow.
        enemy.Combat().EnemyAttackTowerDto = EnemyAttackTowerDto{.SplashRate = 1, .SplashMultiplier = 0.5};
    }
    std::vector<EntityTower*> Team() { return arena->Towers().All(); }
    std::vector<float> Suffer(EntityTower* target, EnemyHit hit) {  // what each hero loses
        for (EntityTower* hero : Team()) {
            hero->Combat().Attributes()->HealthPointMax().SetBase(Plenty);
            hero->Combat().Attributes()->HealthPoint().SetBase(Plenty);
        }
        arena->Towers().EnemyAttackTower(enemy, target, std::move(hit));
        std::vector<float> lost;
        for (const EntityTower* hero : Team()) lost.push_back(Plenty - hero->HP());
        return lost;
    }
    // Set up before the constructor's body runs, which already uses it, and after the EnemyField
    // that Add needs.
    EntityEnemy& enemy = Add(101, {5, 5});
};

std::vector<EntityEnemyShot*> ShotsOfEnemies() {
    std::vector<EntityEnemyShot*> shots = engine::Stage::Entities().Root().GetAllInChildren<EntityEnemyShot>();
    // Shots that are not shown can still hang in the tree, so only the visible ones count.
    std::erase_if(shots, [](const auto* shot) { return !shot->Shown(); });
    return shots;
}

}  // namespace

TEST_CASE("A blow that splashes hits everybody else for a share, never critically") {
    Blows field;
    field.enemy.Combat().EnemyAttackTowerDto->BaseCriticalRate = 5;
    field.enemy.Combat().EnemyAttackTowerDto->BaseCriticalMultiplier = 3;
    EntityTower* target = field.Team()[1];
    std::vector<float> lost = field.Suffer(target, {.value = 20000, .mustCritical = true});
    const float blow = lost[1];
    CHECK(blow > 0);
    for (const int other : {0, 2}) {
        CHECK(lost[other] > 0);
        // The share is 0.5, and 0.6 leaves some room above it.
        CHECK(lost[other] < blow * 0.6f);
    }
    // doctest runs the whole case again for each subcase, so what one does to the heroes is gone
    // in the other.
    SUBCASE("what brings buffs along splashes only when it must") {
        const std::vector<BuffInfo> buffs{{.BuffKind = "Silence", .BuffTime = 1}};
        // Even with a splash rate of 1, a blow with buffs stays with its target unless mustSplash
        // is set.
        CHECK(field.Suffer(target, {.value = 20000, .buffs = buffs})[0] == 0);
        CHECK(field.Suffer(target, {.value = 20000, .buffs = buffs, .mustSplash = true})[0] > 0);
    }
    SUBCASE("also where its target dodges or has fallen, but only those who stand") {
        // A rate this high makes the target dodge. It loses nothing, but the splash still starts
        // from it.
        target->Combat().Attributes()->DodgeRate().SetBase(1e6);
        lost = field.Suffer(target, {.value = 20000});
        CHECK(lost[1] == 0);
        CHECK(lost[0] > 0);
        target->OnDead(true);
        // Sealed, this hero doesn't stand any more, so of the three only the first can be hit.
        field.Team()[2]->SetTowerSeal();
        lost = field.Suffer(target, {.value = 20000});
        CHECK(lost[0] > 0);
        CHECK(lost[2] == 0);
    }
    CHECK(field.log == "");
}

TEST_CASE("Whoever is blinded misses, whatever its blow would do") {
    Blows field;
    field.enemy.Combat().AddBuff({.BuffName = "BeaconZhiMang", .Duration = 5});
    // Neither ignoreDodge nor mustSplash gets round the blindness: nobody loses anything, and the
    // buff isn't handed over either.
    const std::vector<float> lost = field.Suffer(
        field.Team()[0],
        {.value = 20000, .buffs = {{.BuffKind = "Vertigo", .BuffTime = 2}}, .ignoreDodge = true, .mustSplash = true});
    CHECK(lost == std::vector<float>{0, 0, 0});
    CHECK_FALSE(field.Team()[0]->Combat().HaveBuff("Vertigo"));
}

TEST_CASE("What was shot at the fallen team doesn't hit the one that has risen") {
    Blows field;
    EntityEnemyShot::Shoot(field.enemy, *field.Team()[0], {.value = 20000}, {.entity = 34001});
    // Without a shot in the air first, the empty list at the end would prove nothing.
    REQUIRE(ShotsOfEnemies().size() == 1);
    field.arena->Waves().StopForRevive();
    CHECK(ShotsOfEnemies().empty());
}
