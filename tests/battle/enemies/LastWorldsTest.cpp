// The Twilight Altar, the Sky Islands and the Twilight Ancient Tree: each kind through a whole life, and their own
// ways.
#include <doctest/doctest.h>

#include "LiveThrough.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/enemies/TimedBoss.h"
#include "framework/events/BattleEvents.h"

using namespace kelvrax;

namespace {

constexpr int Apostles = 1806, Sage = 2006;

// Nobody else dies, and nobody shoots.
struct QuietField : EnemyField {
    explicit QuietField(int world = 0) : EnemyField({101}, world) {
        Wave().doNextWave();
        Hero().SetTowerSeal();
    }
    // Gives the first enemy of that kind, or null. The pointer is plain, so a test that lets time
    // pass until the enemy may be gone keeps it in a Ref.
    EntityEnemy* Find(int kind) {
        for (EntityEnemy* enemy : Enemies())
            if (enemy->EnemyId() == kind) return enemy;
        return nullptr;
    }
};
// Setting the base health alone is no hit. The hit for 1 that follows lets the enemy react to
// having dropped below a threshold: with left at 0.4 it stands at about 40% when it is struck.
void Wound(EnemyField& field, EntityEnemy& enemy, float left) {
    enemy.Combat().Attributes()->HealthPoint().SetBase(enemy.MaxHP() * left);
    field.Hero().Hit(enemy, 1);
}

}  // namespace

TEST_CASE("Whoever comes in the last worlds strikes and dies, and leaves nothing on the heroes") {
    LoadGameTables();
    for (const int kind : {1801, 1802, 1803, 1809, 1800, Apostles, 1901, 1902, 1903, 1904, 1905, 1906, 2004, 2005, Sage,
                           11801, 11802, 11901, 11902}) {
        CAPTURE(kind);
        LiveThrough(kind, kind != Apostles && kind != Sage);
    }
}

TEST_CASE("The altar's priest burns a common one, and calls another to its place, who leaves nothing when it falls") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& priest = field.Add(1809, {5, 6});
    const engine::Ref<EntityEnemy> victim(field.Add(1801, {4, 5}));
    const float attack = priest.Attack();
    // Just past the burning at about 8 seconds. The victim may be dying or already removed, and
    // both count. The priest's gain in attack is temporary: 3 seconds later it is back at the old
    // value.
    field.Run(8.1f);
    CHECK((!victim || victim->IsDead()));
    CHECK(priest.Attack() > attack);
    field.Run(3);
    CHECK(priest.Attack() == doctest::Approx(attack));
    // The one called may be of either kind.
    EntityEnemy* called = field.Find(1804) ? field.Find(1804) : field.Find(1805);
    REQUIRE(called);
    // Noted right before the death, so that the 3 seconds after it show any silver this one enemy
    // would bring.
    const int silver = field.arena->Purse().SilverNum;
    called->DieNow();
    field.Run(3);
    CHECK(field.arena->Purse().SilverNum == silver);
}

TEST_CASE("Whom the altar's priest burns falls there, also under a lich's shield") {
    LoadGameTables();
    QuietField field;
    field.Add(1809, {5, 6});
    const engine::Ref<EntityEnemy> victim(field.Add(1801, {4, 5}));
    // Standing still, the victim can't leave the spot before it burns. The shield lasts 20 seconds
    // and so is still up at 8.5, when its bearer must have fallen and not walked on to the wall.
    victim->Combat().Attributes()->MoveSpeed().SetBase(0);
    victim->Combat().AddBuff({.BuffName = "NecroLichFrostShiedAvo", .Value1 = 0.1f, .Duration = 20});
    field.Run(8.5f);
    CHECK((!victim || victim->IsDead()));
}

TEST_CASE("Close to death the altar's guardian draws the shots to itself, once") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& guardian = field.Add(1800, {5, 6});
    Wound(field, guardian, 0.5f);
    CHECK(!guardian.IsFristAttack);
    // Lowered without a hit from the hero, so the shared damage below is what makes the guardian
    // notice. Half health was not low enough, a quarter is.
    guardian.Combat().Attributes()->HealthPoint().SetBase(guardian.MaxHP() * 0.25f);
    guardian.ReceiveShare(1, false);  // of a hit on somebody beside it
    CHECK(guardian.IsFristAttack);
    field.Run(3.1f);
    CHECK(!guardian.IsFristAttack);
    // Even lower than the first time, yet nothing happens: the drawing of shots lasted about 3
    // seconds and is not repeated.
    Wound(field, guardian, 0.2f);
    CHECK(!guardian.IsFristAttack);
}

TEST_CASE("When both Apostles have fallen they rise as one, with half of the boss's health") {
    LoadGameTables();
    QuietField field;
    const engine::Ref<EntityEnemy> light(field.Add(Apostles, {5, 6}));
    EntityEnemy& soldier = field.Add(101, {5, 5});
    // The second Apostle comes by itself within this time; only the first was added.
    field.Run(2.5f);
    const engine::Ref<EntityEnemy> shadow(field.Find(1807));
    REQUIRE(shadow);
    // Taken before Harden touches the body. Each Apostle holds a quarter of the whole health and
    // the risen one a half, so twice the shadow's maximum is what 1808 must have.
    const float half = shadow->MaxHP() * 2;
    EnemyField::Harden(*shadow);  // as the other one is
    // The share of the boss's whole health over all its bodies, or -1 if the body reports none,
    // which no check here would accept.
    const auto left = [](EntityEnemy& body) {
        const auto whole = dynamic_cast<TimedBoss&>(body).WholeHealth();
        return whole ? whole->left / whole->full : -1;
    };
    CHECK(left(*light) == doctest::Approx(1));
    CHECK(soldier.Combat().HaveBuff("AltarBossEffect"));

    light->DieNow();
    // One quarter is gone, which leaves 0.75. The fallen body stays on the field while its twin
    // lives, and the twin takes over as the wave's boss, with a countdown and limit of its own.
    field.Run(3);
    CHECK(light);
    CHECK(!field.Find(1808));
    CHECK(field.Wave().GetBoss() == shadow.Get());
    CHECK(left(*shadow) == doctest::Approx(0.75));
    CHECK(dynamic_cast<TimedBoss&>(*shadow).CountdownTimer() > 0);
    CHECK(dynamic_cast<TimedBoss&>(*shadow).HasLimit());
    shadow->DieNow();
    // The effect on the soldier ends with the second fall, well before the joined Apostle appears.
    field.Run(0.1f);
    CHECK(!soldier.Combat().HaveBuff("AltarBossEffect"));
    field.Run(2);
    CHECK(!light);
    CHECK(!shadow);
    REQUIRE(field.Find(1808));
    CHECK(field.Find(1808)->MaxHP() == doctest::Approx(half));
    CHECK(field.Find(1808)->CanAttacked());
    CHECK(left(*field.Find(1808)) == doctest::Approx(0.5));
}

TEST_CASE("Players read about the Apostles once they see them") {
    LoadGameTables();
    std::vector<std::string> introduced;
    QuietField field;
    engine::Scope screen;
    Hear<GameNewEnemyEventArgs>(screen, *field.arena,
                                [&](const auto& seen) { introduced.push_back(seen.newEnemyTip.EnemyName); });
    field.Add(Apostles, {5, 6});
    // Nothing is announced up to 1.9 seconds; by 2.4 both Apostles have been, although only one
    // was added.
    field.Run(1.9f);
    CHECK(introduced.empty());
    field.Run(0.5f);
    CHECK(introduced.size() == 2);
}

TEST_CASE("Whom a sky lancer strikes again and again bleeds more and more") {
    LoadGameTables();
    EnemyField field({101});
    field.Wave().doNextWave();
    CombatEntity& hero = field.Hero().Combat();
    hero.AddActionControl("Test", ActionControlType::AttackForbid);
    // With an attack of 1 the lancer can strike for 12 seconds without killing the hero, who is
    // forbidden to shoot back.
    field.Add(1904, {-1, 6}).Combat().Attributes()->Attack().SetBase(1);
    int wounds = 0;
    // The highest stack is kept while time runs, because the stacks may have expired by the end.
    field.Run(12, [&] { wounds = std::max(wounds, hero.GetBuffStackCount("FirmamentKnightPenetrate")); });
    CHECK(wounds > 2);
}

TEST_CASE("With the priest's wind, soldiers strike the wall from anywhere") {
    LoadGameTables();
    QuietField field;
    field.Add(1905, {4, 6});
    EntityEnemy& soldier = field.Add(1901, {1, 5});
    // A soldier who can't walk never reaches the wall, so only the wind can make AtTarget true.
    soldier.Combat().Attributes()->MoveSpeed().SetBase(0);
    // The wind is not there at 7.9 seconds, is at 8.2, and has gone again at 11.3, so it blows for
    // about 3 seconds.
    field.Run(7.9f);
    CHECK(!soldier.AtTarget());
    field.Run(0.3f);
    CHECK(soldier.AtTarget());
    field.Run(3.1f);
    CHECK(!soldier.AtTarget());
}

TEST_CASE("Furious, the Sky Overlord burns the heroes as long as it lives") {
    LoadGameTables();
    EnemyField field({101});
    EntityEnemy& overlord = field.Add(1906, {5, 6});
    field.Run(1.5f);
    // Dropping to 40% starts the fury at once: the overlord can't be attacked for about a second
    // and a half, while the burning stays on the hero until the overlord dies.
    Wound(field, overlord, 0.4f);
    CHECK(!overlord.CanAttacked());
    CHECK(field.Hero().Combat().HaveBuff("FirmamentSkyOverlordDamage"));
    field.Run(1.6f);
    CHECK(overlord.CanAttacked());
    overlord.DieNow();
    field.Run(0.1f);
    CHECK(!field.Hero().Combat().HaveBuff("FirmamentSkyOverlordDamage"));
}

TEST_CASE("Nobody dodges the Sky Overlord's lightning") {
    LoadGameTables();
    EnemyField field({101});
    EntityEnemy& overlord = field.Add(1906, {1, 6});
    // So high a dodge rate avoids whatever can be dodged, so any loss of health comes from a
    // strike that ignores it.
    field.Hero().Combat().Attributes()->DodgeRate().SetBase(1000);
    field.Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid | ActionControlType::SkillForbid);
    float least = 1;
    // Waits up to 60 seconds for the lightning, but stops at the first second in which the hero
    // was hurt.
    for (int second = 0; second < 60 && least == 1; ++second)
        field.Run(1, [&] {
            for (EntityEnemy* enemy : field.Enemies())
                if (enemy != &overlord) enemy->DieNow();
            least = std::min(least, field.Hero().HP() / field.Hero().MaxHp());
        });
    CHECK(least < 1);
}

TEST_CASE("The tree's guard grows again out of its seed, once") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& guard = field.Add(2004, {5, 6});
    const float health = guard.MaxHP();
    guard.Combat().AddBuff({.BuffName = "NecroLichFrostShiedAvo", .Value1 = 0.1f, .Duration = 5});
    REQUIRE(guard.Combat().HaveBuff("NecroLichFrostShiedAvo"));  // whose bearers walk to the wall when they fall
    guard.DieNow();
    // The guard is now a seed: alive, with a smaller maximum health and without its aura.
    field.Run(0.1f);
    CHECK(!guard.IsDead());
    CHECK(guard.IsFristAttack);
    CHECK(guard.MaxHP() < health);
    CHECK(!guard.Combat().HaveBuff("AncientTreeGuardAura"));
    // After about 5 seconds it has its old maximum again and the aura is back, but it returns with
    // less than half of its health.
    field.Run(5.2f);
    CHECK(!guard.IsFristAttack);
    CHECK(guard.MaxHP() == doctest::Approx(health));
    CHECK(guard.HP() < health / 2);
    CHECK(guard.Combat().HaveBuff("AncientTreeGuardAura"));
    guard.DieNow();
    // Checked without letting time pass: the second death is final at once.
    CHECK(guard.IsDead());
}

TEST_CASE("What the tree's priest sows hatches, unless it is destroyed") {
    LoadGameTables();
    for (const bool destroyed : {false, true}) {
        CAPTURE(destroyed);
        QuietField field;
        field.Add(2005, {5, 6});
        // The seed is in the ground at 12.5 seconds but can't be attacked until 13, so it can't be
        // destroyed any earlier than this test does it.
        field.Run(12.5f);
        EntityEnemy* seed = field.Find(2007);
        REQUIRE(seed);
        CHECK(!seed->CanAttacked());
        field.Run(0.5f);
        CHECK(seed->CanAttacked());
        if (destroyed) seed->DieNow();
        field.Run(6.5f);
        CHECK(!field.Find(2007));
        // The priest alone remains if the seed was destroyed, otherwise the priest and the one who
        // hatched.
        CHECK(field.Enemies().size() == (destroyed ? 1 : 2));
        for (EntityEnemy* enemy : field.Enemies()) CHECK(!enemy->isSummon);  // who hatches counts like any other
    }
}

TEST_CASE("The Sage grows in the middle of the road, however broad that is") {
    LoadGameTables();
    for (const int world : {20, 220}) {
        CAPTURE(world);
        QuietField field(world);
        const auto [down, up] = field.arena->Area().GetEnemyAreaY();
        // Whatever place Add is given, the Sage must stand halfway between the two bounds of the
        // enemy area.
        CHECK(field.Add(Sage, {5, 6}).GetNode().WorldPosition().y == doctest::Approx((down + up) / 2));
    }
}

TEST_CASE("Whom the Sage's axe has bound is hurt more and hits softer") {
    LoadGameTables();
    EnemyField field({101});
    field.Wave().doNextWave();
    EntityEnemy& sage = field.Add(Sage, {5, 6});
    CombatEntity& hero = field.Hero().Combat();
    sage.Combat().Attributes()->Attack().SetBase(1);
    // The same plain 100 damage from the Sage to the hero, made directly, so that the amounts
    // before and after the binding can be compared.
    const auto hurt = [&] { return DamageActionEx::Create(&sage.Combat(), &hero, 100.f).ApplyDamage(); };
    const float usual = hurt(), attack = hero.AttributeValue(AttributeType::Attack);
    field.Run(1.5f);
    Wound(field, sage, 0.4f);
    // Up to 60 seconds in steps of 0.1. The hero's health is refilled at each step, since a fallen
    // hero could not be bound.
    for (int i = 0; i < 600 && !hero.HaveBuff("AncientTreeVineBind"); ++i) {
        hero.Attributes()->HealthPoint().SetBase(field.Hero().MaxHp());
        field.Run(0.1f);
    }
    REQUIRE(hero.HaveBuff("AncientTreeVineBind"));
    // The margin of 5% keeps a tiny difference from passing: if the usual hit does 100, this one
    // must do more than 105.
    CHECK(hurt() > usual * 1.05f);
    CHECK(hero.AttributeValue(AttributeType::Attack) < attack);
}

TEST_CASE("The Sage shelters the others, but nobody twice") {
    LoadGameTables();
    QuietField field;
    field.Add(Sage, {5, 6});
    EntityEnemy& soldier = field.Add(101, {5, 5});
    field.Run(0.2f);
    REQUIRE(soldier.Combat().HaveBuff("AncientTreeShelter"));
    CHECK(soldier.Combat().CurrentExtraHp().Value() > 0);
    // Taking away the extra health uses up the shelter. The Sage is still there, but half a second
    // later it has not given a new one.
    soldier.GiveExtraHp(0);
    field.Run(0.5f);
    CHECK(!soldier.Combat().HaveBuff("AncientTreeShelter"));
}

TEST_CASE("For a while after its judgement the awakened Apostle strikes all heroes, and critically") {
    EnemyField field(Trial{.team = {101, 103}});
    field.Wave().doNextWave();
    int criticals = 0, splashes = 0;
    for (EntityTower* hero : field.arena->Towers().All()) {
        // The heroes may not attack, so the Apostles fall when the test says so.
        hero->Combat().AddActionControl("Test", ActionControlType::AttackForbid);
        hero->Combat().ListenActionPoint(ActionPointType::PostReceiveDamage,
                                         [&, hero](ActionPointType, CombatAction* action) {
                                             // The cast is unchecked and relies on this action
                                             // point being raised by damage actions.
                                             const auto& hit = static_cast<DamageAction&>(*action);
                                             criticals += hit.IsCritical;
                                             splashes += hit.AttackTargetType == AttackTargetType::SplashTarget;
                                             // Health is restored after each hit, so the heroes
                                             // last through the 60 seconds of strikes below.
                                             hero->Combat().CurrentHealth().Reset();
                                         });
    }
    field.Add(Apostles, {5, 6});
    // Gives the second Apostle time to arrive; both have to fall before 1808 rises.
    field.Run(2.5f);
    for (int fallen = 0; fallen < 2; ++fallen) {
        field.First().DieNow();
        field.Run(3);
    }
    REQUIRE(field.First().EnemyId() == 1808);
    // Long enough for a judgement and the time after it, in which at least one critical hit and
    // one splash hit must land.
    field.Run(60);
    CHECK(criticals > 0);
    CHECK(splashes > 0);
}
