/*
 * Fires single shots from a hero at an enemy and reads afterwards what they did: death, lost hit
 * points, buffs or a new place. Range keeps the hero's own attacks and skill out of the way, so
 * that a BulletAttribute written in the test is the only cause of a change. A test brings an
 * enemy, prepares its attributes or buffs, shoots, and looks only once the battle has run on for a
 * while, because a hit needs battle time to take effect.
 */
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"

using namespace kelvrax;

namespace {

// Arp shoots only what the test gives him.
struct Range : EnemyField {
    explicit Range(int world = 0) : EnemyField({101}, world) {
        Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid);
        arena->Casts().GetSlimeSkillBtnItem(101)->SetSilence(true);
        Run(0.1f);
    }
    // The shot is taken by value and moved into shared ownership, so a test can write it as a
    // temporary. Half a second usually passes before returning; buffs shorter than that could
    // already be over when the caller looks.
    void Shoot(EntityEnemy& enemy, BulletAttribute shot, float seconds = 0.5f) {
        shot.isMainBullet = true;
        Hero().CreateProject(std::make_shared<BulletAttribute>(std::move(shot)), enemy, false, 0);
        Run(seconds);
    }
    // The starting x of -1 is what later checks compare with: a greater x means that the enemy was
    // thrown back.
    EntityEnemy& Bring(int kind = 101) { return Add(kind, {-1, 5.4f}); }
};
bool Has(EntityEnemy& enemy, const char* buff) {
    return enemy.Combat().HaveBuff(buff);
}

}  // namespace

TEST_CASE("Talents kill only lesser enemies at once") {
    constexpr int Guard = 101, Executioner = 105;
    Range field;
    struct Case {
        int kind;
        bool marked, dies;
    };
    for (const Case& now : {Case{Guard, false, true}, Case{Executioner, false, false}, Case{Executioner, true, true}}) {
        CAPTURE(now.kind);
        CAPTURE(now.marked);
        // Held by Ref because a killed enemy may be gone after the shot; the check asks for null
        // before it calls IsDead.
        const engine::Ref<EntityEnemy> enemy = field.Bring(now.kind);
        field.Shoot(*enemy, {.damage = 1, .deadHit = true, .deadHitExcutioner = now.marked});
        CHECK((!enemy || enemy->IsDead()) == now.dies);
    }
}

TEST_CASE("How hard a critical shot is turns out where it lands") {
    Range field;
    EntityEnemy& enemy = field.Bring();
    // Ten million hit points let the enemy survive, so that the loss can be measured.
    enemy.Combat().Attributes()->HealthPointMax().SetBase(1e7);
    enemy.Combat().Attributes()->HealthPoint().SetBase(1e7);
    field.Shoot(enemy, {.damage = 1, .critical = true, .criticalMultiplier = 1});
    CHECK(1e7f - enemy.HP() > 1.5f * field.Hero().Attack());
}

TEST_CASE("A shot splashes only where it hits, with a share of what it does there") {
    Range field;
    // Puts two enemies on one spot, shoots at the first and returns what the second lost. Both are
    // hidden at the end, so that the next call doesn't splash onto them.
    const auto suffers = [&](double drawn, float dodges) {
        EntityEnemy& enemy = field.Bring();
        EntityEnemy& beside = field.Bring();
        enemy.Combat().Attributes()->DodgeRate().SetBase(dodges);
        field.Shoot(enemy, {.damage = 1e9, .splashModels = {drawn}});
        const float lost = beside.MaxHP() - beside.HP();
        enemy.Hide();
        beside.Hide();
        return lost;
    };
    // The splash model says 1, yet more than ten million are lost, so the share is taken from the
    // hit of 1e9. With a dodge rate of 100 the shot misses, and even a model of 1e9 takes nothing.
    CHECK(suffers(1, 0) > 1e7f);
    CHECK(suffers(1e9, 100) == 0);
}

TEST_CASE("An enemy is stunned by an element once, and then like by any shot") {
    Range field;
    EntityEnemy& enemy = field.Bring();
    field.Shoot(enemy, {.knockBackNum = 1, .stunNum = 1, .elementsStunTime = 0.5});
    CHECK(Has(enemy, "CompulsionVertigo"));
    // The shot also carries a knock back, but the elemental stun leaves the enemy where it was.
    CHECK(enemy.GetNode().WorldPosition().x <= -1);
    field.Run(2);
    CHECK_FALSE(Has(enemy, "CompulsionVertigo"));
    // It must be the same enemy, since the elemental stun is used up for each enemy separately.
    field.Shoot(enemy, {.stunNum = 1, .elementsStunTime = 0.5});
    CHECK_FALSE(Has(enemy, "CompulsionVertigo"));
    CHECK(Has(enemy, "Vertigo"));
}

TEST_CASE("Shots only hurt an enemy for which time stands still") {
    Range field;
    EntityEnemy& enemy = field.Bring();
    field.arena->DoSkillTimeSpacePause();
    field.Shoot(enemy, {.damage = 1e6, .stunNum = 1, .slowNum = 0.5});
    CHECK(enemy.HP() < enemy.MaxHP());
    CHECK_FALSE(Has(enemy, "Vertigo"));
    CHECK_FALSE(Has(enemy, "Weak"));
}

TEST_CASE("Whom a world protects is thrown back only by shots that overcome its tenacity") {
    Range field;
    for (const double overcomes : {0, 1}) {
        CAPTURE(overcomes);
        EntityEnemy& enemy = field.Bring();
        enemy.Combat().AddActionControl("Test", ActionControlType::ImmuneWorld2);
        // A full second gives the throw time to move the enemy past -1.
        field.Shoot(enemy, {.knockBackNum = 2, .knockBackTenacityReductionRate = overcomes}, 1);
        CHECK((enemy.GetNode().WorldPosition().x > -1) == (overcomes == 1));
    }
}

TEST_CASE("In hard worlds shots don't stun an enemy that has just been stunned") {
    for (const int world : {1, 101}) {
        CAPTURE(world);
        Range field(world);
        EntityEnemy& enemy = field.Bring();
        enemy.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 0.5f});
        field.Run(0.7f);
        REQUIRE_FALSE(Has(enemy, "Vertigo"));
        // This shot leaves 0.7 seconds after the stun began and fails in world 101. The next
        // leaves at 0.7 + 0.5 + 1 = 2.2 seconds, when the enemy can be stunned again in both
        // worlds.
        field.Shoot(enemy, {.stunNum = 2});
        CHECK(Has(enemy, "Vertigo") == (world == 1));
        field.Run(1);
        field.Shoot(enemy, {.stunNum = 5});
        CHECK(Has(enemy, "Vertigo"));
    }
}
