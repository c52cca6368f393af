// What the people of the marsh, the abyss and the orc camp do that others don't.
#include <doctest/doctest.h>

#include "EnemyField.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/Leaping.h"
#include "battle/enemies/OrcTribe.h"
#include "battle/enemies/TimedBoss.h"
#include "battle/shots/EntityEnemyShot.h"
#include "engine/app/Stage.h"

using namespace kelvrax;

namespace {

// Nobody else is there, and the hero doesn't shoot.
struct QuietField : EnemyField {
    // The field has no kinds of its own, so only what a test adds is there. Forbidding the hero to
    // attack and cast doesn't cover the arena's skills, which are silenced one by one. Hits made
    // by hand through Hit still land.
    QuietField() : EnemyField({}, 3) {
        Wave().doNextWave();
        Hero().Combat().AddActionControl("Test", ActionControlType::AttackForbid | ActionControlType::SkillForbid);
        for (const auto& skill : arena->Casts().Casts()) skill->SetSilence(true);
    }
    // The tests measure places from here: enemies come from larger x, so WallX() + 3 is three
    // units before the wall.
    float WallX() { return arena->Towers().entityPlayer()->GetWallPointX(); }
    // Somebody hits it so that this share of its hit points is left.
    void LeaveIt(EntityEnemy& enemy, float share) {
        // Setting the base alone goes past everything that watches for damage. The hit for 1
        // afterwards lets the enemy notice how little it has left.
        enemy.Combat().Attributes()->HealthPoint().SetBase(enemy.MaxHP() * share);
        Hero().Hit(enemy, 1);
    }
};

}  // namespace

TEST_CASE("Who is sent forward stands closer, but not closer than it strikes from, and only before it has struck") {
    LoadGameTables();
    QuietField field;
    // The cast to a reference throws if the enemy isn't a Leaping, which fails the test at once.
    auto& grunt = dynamic_cast<Leaping&>(field.Add(801, {field.WallX() + 3, 5}));
    auto& shooter = dynamic_cast<Leaping&>(field.Add(802, {field.WallX() + 3.2f, 4}));
    CHECK(!dynamic_cast<Leaping&>(field.Add(804, {5, 6})).CanChuanSong(6));  // a master
    CHECK(!grunt.CanChuanSong(16));
    REQUIRE(grunt.CanChuanSong(6));
    grunt.DoChuanSong(6);
    shooter.DoChuanSong(6);
    CHECK(!grunt.CanAttacked());
    field.Run(0.6f);
    // The grunt has gone from 3 to 1.8 units before the wall, that is 1.2. As long a way would
    // take the shooter from 3.2 to 2, but it has to stop where its range begins.
    CHECK(grunt.GetNode().WorldPosition().x == doctest::Approx(field.WallX() + 1.8f));
    CHECK(shooter.GetNode().WorldPosition().x ==
          doctest::Approx(field.WallX() + shooter.AttackRange / TowerControl::YardsMultiple));
    // After 0.6 seconds they have arrived, and by 1.2 they can be hit again.
    field.Run(0.6f);
    CHECK(grunt.CanAttacked());
    field.Run(4);
    CHECK(grunt.HasAttack);
    CHECK(!shooter.HasAttack);
}

TEST_CASE("The duke of the marsh lets six bats out, and what they bite heals it") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& duke = field.Add(806, {4.5f, 6});
    // Ids in a set, so that a bat seen in many steps counts once, and one that has gone by the end
    // still counts.
    std::set<int> bats;
    field.Run(2.3f, [&] {
        for (EntityEnemy* enemy : field.Enemies()) {
            if (!enemy->isSummon) continue;
            bats.insert(enemy->Id());
            CHECK(enemy->Combat().BloodOwner() == &duke.Combat());
        }
    });
    CHECK(bats.size() == 6);
    duke.DieNow();
    field.Run(0.1f);
    // The bats must not go on pointing at the fallen duke, whom they would heal.
    for (EntityEnemy* enemy : field.Enemies()) CHECK(enemy->Combat().BloodOwner() == nullptr);
}

TEST_CASE("The duke gets ready for its next bats though it is held, and an axeman for its next axe") {
    LoadGameTables();
    for (const bool duke : {true, false}) {
        CAPTURE(duke);
        QuietField field;
        EntityEnemy& enemy = field.Add(duke ? 806 : 1704, {field.WallX() + 3, 6});
        enemy.Combat().Attributes()->Attack().SetBase(1);  // the hero stands
        std::size_t bats = 0;
        // Tells whether something has just been done: a bat more than at the last call, or the
        // axe's mark on the hero. Counts of 0, 2, 2, 1, 2 give no, yes, no, no, yes. The count is
        // renewed before the mark is looked at, so each call keeps it up to date.
        const auto acts = [&] {
            const auto count = std::ranges::count_if(field.Enemies(), &EntityEnemy::isSummon);
            const bool more = static_cast<std::size_t>(count) > std::exchange(bats, count);
            return more || field.Hero().Combat().HaveBuff("DevilGunBreak");
        };
        for (int i = 0; i < 50 && !acts(); ++i) field.Run(0.1f);
        enemy.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 12});
        // The answers are thrown away here, but acts has to be called all the same, or bats that
        // came meanwhile would pass for new ones below.
        field.Run(12, acts);
        bool again = false;
        // acts() stands first because || would skip it once again is true. Three seconds are
        // enough only if the wait for the next spell went on during the twelve it was held.
        field.Run(3, [&] { again = acts() || again; });
        CHECK(again);
    }
}

TEST_CASE("An axeman throws its axe and the Dominator calls its hellfire though they are held") {
    LoadGameTables();
    for (const int kind : {1704, 607}) {
        CAPTURE(kind);
        QuietField field;
        EntityEnemy& enemy = field.Add(kind, {field.WallX() + 3, 6});
        enemy.Combat().Attributes()->Attack().SetBase(1);  // the hero stands
        // Held from before its first step and for longer than the test looks, so whatever it does
        // in these four seconds it does while held.
        enemy.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 5});
        bool acts = false;
        field.Run(4, [&] {
            // One check serves both kinds: the axe shows by its mark on the hero, the hellfire by
            // a summoned enemy.
            acts = acts || field.Hero().Combat().HaveBuff("DevilGunBreak") ||
                   std::ranges::any_of(field.Enemies(), &EntityEnemy::isSummon);
        });
        CHECK(acts);
    }
}

TEST_CASE("An axeman and the devils' chef strike again as soon as they have thrown something") {
    LoadGameTables();
    for (const int kind : {1704, 705}) {
        CAPTURE(kind);
        QuietField field;
        field.Add(kind, {field.WallX() + 0.3f, 6}).Combat().Attributes()->Attack().SetBase(1);
        // A dodge rate this far below zero makes sure that no blow misses, as a missed one would
        // look like a lost one.
        field.Hero().Combat().Attributes()->DodgeRate().SetBase(-1e6);
        int hits = 0;
        field.Hero().Combat().ListenActionPoint(ActionPointType::PostReceiveDamage,
                                                [&](ActionPointType, CombatAction*) { ++hits; });
        field.Run(60);
        CHECK(hits > 30);  // one in two seconds, and none is lost
    }
}

TEST_CASE("Who sends others forward, and who lets bats out, strikes as soon as that is done") {
    LoadGameTables();
    struct Caster {
        int kind, other;
        float struck;  // by then; its next spell isn't over yet
    };
    for (const Caster& one : {Caster{804, 801, 0.6f}, {1703, 1701, 0.6f}, {806, 801, 15}}) {
        CAPTURE(one.kind);
        QuietField field;
        auto& caster = dynamic_cast<Leaping&>(field.Add(one.kind, {field.WallX() + 0.5f, 6}));
        // So slow that a second strike within three seconds can't come from its usual pace, only
        // from the end of its spell.
        caster.Combat().Attributes()->AttackSpeed().SetBase(0.125f);
        // The cast gives both entries the same pointer type, without which the list can't be made.
        // The other enemy is added right here, so that there is somebody to send forward.
        for (EntityEnemy* enemy : {static_cast<EntityEnemy*>(&caster), &field.Add(one.other, {4, 6})})
            enemy->Combat().Attributes()->Attack().SetBase(1);  // the hero stands
        field.Run(one.struck);
        REQUIRE(caster.HasAttack);
        // Cleared by hand, as it would otherwise still tell of the first strike.
        caster.HasAttack = false;
        field.Run(3);
        CHECK(caster.HasAttack);
    }
}

TEST_CASE("An axeman throws nothing on its last way, in a lich's ice") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& axeman = field.Add(1704, {field.WallX() + 3, 6});
    axeman.Combat().Attributes()->Attack().SetBase(1);  // the hero stands
    // The shield is put on without a lich. It turns DieNow into a last walk, which the REQUIRE
    // makes sure of before the axe is waited for.
    axeman.Combat().AddBuff({.BuffName = "NecroLichFrostShiedAvo", .Duration = 5});
    axeman.DieNow();
    REQUIRE(!axeman.IsDead());
    field.Run(2.5f, [&] { CHECK(!field.Hero().Combat().HaveBuff("DevilGunBreak")); });
}

TEST_CASE("Each shot of the marsh's doctor prolongs the poison") {
    LoadGameTables();
    QuietField field;
    // The doses are three seconds apart and last five. At the end six have passed, so the first
    // alone would be over; the second has to carry the poison on to the eighth.
    for (int dose = 0; dose < 2; ++dose) {
        field.Hero().Combat().AddBuff({.BuffName = "PoisonDoctorDamage", .Value1 = 1, .Duration = 5, .Interval1 = 1});
        field.Run(3);
    }
    CHECK(field.Hero().Combat().HaveBuff("PoisonDoctorDamage"));
}

TEST_CASE("Who was poisoned goes on suffering though the doctor has gone") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& doctor = field.Add(803, {2, 5});
    EntityTower& hero = field.Hero();
    // A tenth of the hero's health each second. In 4.5 seconds more than two doses must arrive,
    // though the doctor, who is named as the giver, has gone right after the first moment.
    const float dose = hero.MaxHp() / 10;
    hero.Combat().AddBuff({.BuffName = "PoisonDoctorDamage", .Value1 = dose, .Duration = 5, .Interval1 = 1},
                          &doctor.Combat());
    doctor.Hide();
    field.Run(4.5f);
    CHECK(hero.HP() < hero.MaxHp() - 2 * dose);
}

TEST_CASE("In their king's fever orcs shrug off what should hold them") {
    LoadGameTables();
    QuietField field;
    field.Add(1706, {5, 6});
    auto& orc = dynamic_cast<EntityOrcTribeBase&>(field.Add(1701, {5, 5}));
    field.Run(0.2f);
    CHECK(orc.Combat().HaveBuff("WarFever"));
    REQUIRE(orc.immuneRate > 0);
    orc.Combat().RemoveActionControl(EntityOrcTribeBase::Charge);  // with it nothing would hold it anyway
    // At 1 the chance becomes a certainty, so that the test doesn't depend on luck.
    orc.immuneRate = 1;
    orc.Combat().AddBuff({.BuffName = "Vertigo", .Duration = 5});
    // The buff is taken on at first and thrown off within the next step, so both checks are
    // needed: without this one a buff that never came would pass, too.
    CHECK(orc.Combat().HaveBuff("Vertigo"));
    field.Run(0.1f);
    CHECK(!orc.Combat().HaveBuff("Vertigo"));
    CHECK(orc.Combat().CanMove());
}

TEST_CASE("The orc king gathers strength once it has charged and is badly hurt") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& king = field.Add(1706, {3, 6});
    field.Run(0.1f);
    field.LeaveIt(king, 0.4f);
    CHECK(!king.StandsStill());  // not while it charges
    field.Run(8);
    REQUIRE(!king.Combat().HaveBuff(EntityOrcTribeBase::Charge));
    // He has to be hurt again: the first wound came during the charge and was passed over, and
    // nothing makes up for it later.
    field.LeaveIt(king, 0.4f);
    CHECK(king.StandsStill());
    CHECK(king.Combat().CurrentExtraHp().Value() > 0);
    field.Run(6);
    CHECK(!king.StandsStill());
    CHECK(king.Combat().CurrentExtraHp().Value() == 0);
    CHECK(field.Wave().GetNearTarget({-3, 6}, 20) == &king);  // allies fight it, though it passes them by
}

TEST_CASE("The orc king's blows hurt himself, but never kill him, however many hit points he has") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& king = field.Add(1706, {3, 6});
    king.Combat().EnemyAttackTowerDto->BaseCriticalRate = 0;  // none heals him
    // The hero has to outlast 24 seconds of the king's blows, so he gets a huge maximum and is
    // filled up to it at every step.
    field.Hero().Combat().Attributes()->HealthPointMax().SetBase(1e12);
    const auto heal = [&] { field.Hero().Combat().CurrentHealth().Reset(); };
    field.Run(8, heal);  // he charges
    field.LeaveIt(king, 0.4f);
    field.Run(6, heal);
    field.LeaveIt(king, 0.03f);
    // Only after LeaveIt, whose own hit has to land. From here on nothing but his own blows can
    // wear him down from 3% to below 0.1%, where he must stop short of dying.
    king.Combat().AddActionControl("Test", ActionControlType::HurtForbid);  // for others
    field.Run(10, heal);
    REQUIRE(!king.IsDead());
    CHECK(king.HP() < king.MaxHP() * 0.001f);
}

TEST_CASE("The orc king's clock is seen, and whoever bleeds and is weak takes its full strength") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& king = field.Add(1706, {3, 6});
    const auto* clock = dynamic_cast<TimedBoss*>(&king);
    REQUIRE(clock);
    CHECK(clock->CountdownTimer() == 30);
    CombatEntity& hero = field.Hero().Combat();
    hero.Attributes()->HealthPointMax().SetBase(1e12);
    king.Combat().EnemyAttackTowerDto->BaseCriticalRate = 0;  // none by chance
    int blows = 0, critical = 0;
    // Runs at each step. It puts back whichever harm has ended, so that the hero always bleeds and
    // is weak, and takes a blow's result away once read, so that no blow counts twice.
    const auto count = [&] {
        for (const char* harm : {"WolfReduceSlimeLiuxue", "AbyssFeudalLordExhaust"})
            if (!hero.HaveBuff(harm)) hero.AddBuff({.BuffName = harm, .Duration = 60, .Interval1 = 1});
        if (!king.Combat().FortressAttribute) return;
        ++blows;
        critical += king.Combat().FortressAttribute->critical;
        king.Combat().FortressAttribute.reset();
    };
    field.Run(8);  // it charges
    // Drops what a blow during the charge left behind. The short run after it puts both harms on
    // the hero, and only then do the counts start from zero.
    king.Combat().FortressAttribute.reset();
    field.Run(0.1f, count);
    blows = critical = 0;
    field.Run(10, count);
    CHECK(blows > 1);
    CHECK(critical >= blows - 1);  // one had begun before
    // By now 18.1 seconds have passed of 30. The 11.9 that remain are shown rounded up.
    CHECK(clock->CountdownTimer() == 12);
    field.Run(13);
    CHECK(clock->CountdownTimer() == 0);
    CHECK(king.Combat().HaveBuff("OrcKingBSYZ"));
}

TEST_CASE("Nothing holds who is in a bubble of the abyss, whatever its family, and no longer than the bubble lasts") {
    LoadGameTables();
    QuietField field;
    // The guard is of another family and stands half a unit away.
    EntityEnemy& master = field.Add(904, {4, 5});
    EntityEnemy& guard = field.Add(101, {4, 5.5f});
    field.Run(0.2f);
    REQUIRE(guard.Combat().HaveBuff("AbyssMasterBubble"));
    CHECK(guard.Immune(ActionControlType::ImmuneControl));
    master.DieNow();
    // The bubble ends with its master, and the immunity must not outlast it.
    field.Run(0.1f);
    CHECK_FALSE(guard.Immune(ActionControlType::ImmuneControl));
}

TEST_CASE("The lord of the abyss takes hits of others, and leaves its shark at half its health") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& lord = field.Add(906, {5, 6});
    EntityEnemy& soldier = field.Add(901, {5, 4});
    const float before = lord.HP();
    int taken = 0;
    for (int i = 0; i < 100; ++i) {
        DamageActionEx hit(nullptr, &soldier.Combat());
        hit.HurtType = EnumAttackEnemy::ATTACK;
        // Small enough that a hundred of them don't matter, and the health is set anew for each.
        hit.DamageValue = soldier.MaxHP() / 1000;
        soldier.Combat().Attributes()->HealthPoint().SetBase(soldier.MaxHP() / 2);  // it has been counted
        static_cast<CombatBody&>(soldier).OnReceiveDamage(hit);
        // The health was set to exactly half, so anything above that is what the lord has taken
        // over. Whether he does is left to chance, hence the wide bounds of 5 and 50 in a hundred.
        taken += soldier.HP() > soldier.MaxHP() / 2;
    }
    CHECK(taken > 5);
    CHECK(taken < 50);
    soldier.DieNow();  // what it has sent arrives nevertheless
    field.Run(2.5f);
    CHECK(lord.HP() < before);

    // The hit itself has to bring the shark; no time runs before it is looked for.
    field.LeaveIt(lord, 0.4f);
    CHECK(!lord.CanAttacked());
    REQUIRE(field.Wave().Specials().size() == 1);
    // A Ref, because the shark is asked about again only after the lord has fallen.
    const engine::Ref<EntityEnemy> shark(*field.Wave().Specials().front());
    field.Run(2);
    CHECK(lord.CanAttacked());
    CHECK(!lord.Shoots());
    lord.DieNow();
    CHECK(shark->IsDead());
}

TEST_CASE("A master of the abyss gets ready for its next bubble though it is held") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& master = field.Add(904, {field.WallX() + 3, 6});
    EntityEnemy& other = field.Add(101, {field.WallX() + 3, 5});
    // It stands still, so that it doesn't walk away from the master while the test waits.
    other.Combat().Attributes()->MoveSpeed().SetBase(0);
    // Whether a bubble was there at any step, not only at the last one.
    const auto shelters = [&](float seconds) {
        bool any = false;
        field.Run(seconds, [&] { any = any || other.Combat().HaveBuff("AbyssMasterBubble"); });
        return any;
    };
    CHECK(shelters(1));
    // The times add up as follows: the hold lasts from 1 to 9.5, the next look from 6 to 9.3 finds
    // nothing, and the last one, to 10.3, must find a bubble. That is too soon for a master who
    // began to get ready only when free.
    master.Combat().AddBuff({.BuffName = "CompulsionVertigo", .Duration = 8.5f});
    field.Run(5);
    CHECK_FALSE(shelters(3.3f));
    CHECK(shelters(1));
}

TEST_CASE("A butcher of the abyss drags itself to the wall, and nothing stops it") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& butcher = field.Add(905, {5, 6});
    field.Run(4.2f);  // at 0.8 a second it has come 3 units closer
    CHECK(butcher.StandsStill());
    CHECK(butcher.Immune(ActionControlType::ImmuneControl));
    // The chain is known by its asset and searched for from the stage's root.
    const auto isChainSeen = [] {
        return std::ranges::any_of(engine::Stage::Entities().Root().GetAllInChildren<EntityLogicEx>(),
                                   [](const auto* one) { return one->Asset() == "entity/SpearChain"; });
    };
    // Seen, hidden while the butcher is swallowed, and seen again: a chain that was taken away for
    // good would fail the third round.
    for (const bool swallowed : {false, true, false}) {
        butcher.IsEaten = swallowed;
        field.Run(0.4f);
        CHECK(isChainSeen() != swallowed);
    }
    // This would hold it for five seconds, yet after three it must be at the wall.
    butcher.Combat().AddBuff({.BuffName = "CompulsionVertigo", .Duration = 5});
    field.Run(3);
    CHECK(!butcher.StandsStill());
    CHECK(!butcher.Immune(ActionControlType::ImmuneControl));
    CHECK(butcher.GetNode().WorldPosition().x < field.WallX() + 0.5f);
}

TEST_CASE("A shot lands though its shooter has gone, and a strong one strikes twice") {
    LoadGameTables();
    QuietField field;
    EntityEnemy& archer = field.Add(902, {1, 5});
    archer.OpenStrongAttackAbility(101, 1);
    EntityTower& hero = field.Hero();
    field.Unshield();
    // The shot can't be dodged, so both strikes count. The archer is hidden straight after, with
    // the shot still on its way.
    EntityEnemyShot::Shoot(archer, hero, {.value = hero.MaxHp() / 10, .ignoreDodge = true});
    archer.Hide();
    int hits = 0;
    float last = hero.HP();
    field.Run(3, [&] {
        // Counts the steps in which health was lost; two strikes within one step would count as
        // one.
        hits += hero.HP() < last;
        last = hero.HP();
    });
    CHECK(hits == 2);
}
