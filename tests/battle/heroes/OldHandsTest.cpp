/*
 * Trials of the heroes 101 to 108 and 111, mostly of what they do for others: bursts and ice of
 * the dead, walls, gold, stronger shots, quicker casts and shared strength. Many cases measure the
 * same thing before and after a hero falls, by a small lambda. Some of these send a made-up loot
 * or bullet through Towers().Tell and read what the perks have made of it, so no real shot or drop
 * is needed.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/combat/DamageAction.h"
#include "battle/perks/EntityOnField.h"
#include "battle/records/Loot.h"
#include "engine/app/Stage.h"

using namespace kelvrax;

TEST_CASE("Who dies burning bursts and hurts those around by its own full health, more with each star") {
    // Each call builds a field of its own and gives the health that near has lost. Near stands at
    // x, beside weak at 12 or strong at 7; the two are so far apart that only the one beside it
    // should count.
    const auto hurt = [](int stars, float x) {
        LaterArea later;
        EnemyField field(Trial{.team = {105, 101}, .stars = stars});
        EntityEnemy& near = field.Add(101, {x, 5.4f});
        EntityEnemy &weak = field.Add(101, {12, 5.6f}), &strong = field.Add(101, {7, 5.6f});
        strong.Combat().Attributes()->HealthPointMax().SetBase(3 * weak.MaxHP());
        field.Run(0.2f);
        // The bombs die after the hero, so the burst has to work without her, and still more
        // strongly than at three stars.
        if (stars == 10) field.Hero().OnDead(true);  // also without her
        for (EntityEnemy* bomb : {&weak, &strong}) {
            // Burning must come before the death, as the burst belongs to those who die burning.
            bomb->Combat().AddBuff({.BuffName = "BurnDamage", .Value1 = 1, .Duration = 3, .Interval1 = 1});
            bomb->DieNow();
        }
        field.Run(1.5f);
        return near.MaxHP() - near.HP();
    };
    const float atWeak = hurt(3, 12);
    CHECK(atWeak > 0);
    // Strong has three times the full health of weak, so its burst must hurt three times as much,
    // within a hundredth.
    CHECK(hurt(3, 7) == doctest::Approx(3 * atWeak).epsilon(0.01));
    CHECK(hurt(10, 12) > atWeak * 1.5f);
}

TEST_CASE("Yulissa's wall holds whom it meets until it is down, also without her") {
    HeroTrial field(102, 10, Casts::ByTest);
    EntityEnemy &early = field.Bring(9), &late = field.Bring(9);
    // Places an enemy by hand at the wall, so that the moment of meeting is known.
    const auto meets = [&](EntityEnemy& enemy) { enemy.GetNode().SetWorldPosition({1.2f, 5.4f}); };
    field.Hero().doSkill({1.5f, 5.4f});
    field.Run(1);
    meets(early);
    field.Run(0.5f);
    field.Fall();
    field.Run(2.5f);
    // The second one meets the wall when its hero has fallen already.
    meets(late);
    field.Run(0.5f);
    // The runs since the cast add up to 4.5 seconds here and to 5.5 at the last check: the wall
    // must end in between.
    CHECK_FALSE(early.Combat().CanMove());
    CHECK_FALSE(late.Combat().CanMove());
    field.Run(1);
    CHECK(late.Combat().CanMove());
}

TEST_CASE("Whom Yulissa's wall holds, her team can shoot") {
    HeroTrial field(102, 10, Casts::ByTest);
    EntityEnemy& enemy = field.Bring(2.5f);
    field.Hero().doSkill({1.5f, 5.4f});
    field.Run(4);
    CHECK(enemy.Combat().HasStatus("ImmortalWall"));
    // The wall holds enemies away from the team, which is of use only if they still count as
    // within reach.
    CHECK(enemy.InReach());
}

TEST_CASE("Who dies frozen leaves ice that strikes a moment later, unless it burns") {
    for (const bool burns : {false, true}) {
        CAPTURE(burns);
        EnemyField field(Trial{.team = {108}});
        EntityEnemy& near = field.Add(101, {12, 5.4f});
        EntityEnemy& frozen = field.Add(101, {12, 5.6f});
        field.Run(0.2f);
        // Known by its layout, and only while shown, since an entity may stay in the tree after it
        // was hidden.
        const auto iceLies = [] {
            const auto seen = engine::Stage::Entities().Root().GetAllInChildren<EntityOnField>();
            return std::ranges::any_of(
                seen, [](const auto* one) { return one->Shown() && one->Asset() == "entity/EffectIceDrop"; });
        };
        const float before = near.HP();
        frozen.Combat().AddBuff({.BuffName = "Frost", .Duration = 3});
        if (burns) frozen.Combat().AddBuff({.BuffName = "BurnDamage", .Value1 = 1, .Duration = 3, .Interval1 = 1});
        frozen.DieNow();
        // Checked without a run after the death: the ice lies there at once, or not at all if the
        // enemy burned.
        CHECK(iceLies() == !burns);
        field.Run(4);
        CHECK_FALSE(iceLies());
        CHECK((near.HP() < before) == !burns);
    }
}

TEST_CASE("While Willer's golden guard stands, nobody hurts the team, and enemies drop more coins") {
    EnemyField field(Trial{.team = {103, 101}});
    CombatEntity& arp = field.arena->Towers().GetEntityTower(101)->Combat();
    field.Run(0.7f);  // before he casts by himself
    // Each call strikes Arp anew with 10; a result of 0 means that the guard took it.
    const auto hurt = [&] { return DamageActionEx::Create(&field.First().Combat(), &arp, 10.f).ApplyDamage() > 0; };
    // The perks change the loot in place, so 10 coming back as 10 means that nobody added
    // anything.
    const auto gold = [&] {
        Loot loot{.gold = 10};
        field.arena->Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(&field.First(), loot); });
        return loot.gold;
    };
    CHECK(hurt());
    CHECK(gold() == 10);
    field.Hero().doSkill({});
    field.Run(0.5f);
    CHECK_FALSE(hurt());
    CHECK(gold() > 10);
    field.Hero().OnDead(true);
    // The guard goes with Willer at once, with no run in between.
    CHECK(hurt());
    CHECK(gold() == 10);
}

TEST_CASE("Willer's share of a battle's gold is paid as it was before the last one fell") {
    // The loot comes from no enemy here, unlike a drop, and only what is added to the 10000 is
    // returned.
    const auto gold = [](EnemyField& field) {
        Loot loot{.gold = 10000};
        field.arena->Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(nullptr, loot); });
        return loot.gold - 10000;
    };
    const int asPartner = [&] {  // he falls with the captain, who alone may fight
        EnemyField field(Trial{.team = {101, 103}, .world = 110});
        field.Hero().OnDead(true);
        return gold(field);
    }();
    EnemyField field(Trial{.team = {103, 101}});
    const int together = gold(field);
    CHECK(together > 0);
    // With Arp as captain and Willer out of the fight, the captain's fall ends it for both. The
    // share must still be that of a whole team.
    CHECK(asPartner == together);
    field.arena->Towers().GetEntityTower(101)->OnDead(true);
    const int alone = gold(field);
    CHECK(alone > 0);
    CHECK(alone <= together);
    field.Hero().OnDead(true);
    // Willer was the last to stand, so his own fall changes nothing: the share is reckoned from
    // the moment before, when he was alone.
    CHECK(gold(field) == alone);
}

TEST_CASE("Beside Yulissa all slow and stun more, where they do so at all") {
    EnemyField field(Trial{.team = {102, 101}});
    field.Run(0.7f);
    const auto shot = [&](double slow, double stun) {
        BulletAttribute bullet{.stunNum = stun, .slowNum = slow};
        EntityTower* arp = field.arena->Towers().GetEntityTower(101);
        // Sends the bullet as Arp's, so what changes is what Yulissa gives to a teammate's shot.
        field.arena->Towers().Tell(arp, [&](Perk& perk) { perk.OnBullet(*arp, field.First(), bullet); });
        return std::pair<double, double>(bullet.slowNum, bullet.stunNum);
    };
    // A shot that neither slows nor stuns must not begin to.
    CHECK(shot(0, 0) == std::pair(0., 0.));
    // Pairs compare by their first part first, so this asks for a slow above 0.25 where 0.2 was
    // given.
    CHECK(shot(0.2, 1) > std::pair(0.25, 1.));
    field.Hero().OnDead(true);
    CHECK(shot(0.2, 1) == std::pair(0.2, 1.));
}

TEST_CASE("Beside Yana, who is left can cast at once when somebody falls") {
    // 104 is Yana; 102 is there to show that without her a fall leaves the wait as it is.
    for (const int hero : {104, 102}) {
        HeroTrial field(hero, 10);
        const SkillCast& cast = *field.arena->Casts().GetSlimeSkillBtnItem(hero);
        // The cast must be waiting when Arp falls, or nothing left would prove nothing.
        REQUIRE(field.Until([&] { return cast.Left() > 0; }) > 0);
        field.Arp().OnDead(true);
        CHECK((cast.Left() == 0) == (hero == 104));
    }
}

TEST_CASE("Who dies frozen leaves ice, which bursts among the others") {
    EnemyField field(Trial{.team = {108}});
    field.Wave().doNextWave();
    // A Ref, since the burst may kill this one; the last check takes its absence as hurt enough.
    const engine::Ref<EntityEnemy> near(field.Add(101, {12, 5.4f}));
    near->Combat().Attributes()->HealthPoint().SetBase(1e7);
    EntityEnemy& frozen = field.Add(101, {12, 5.6f});
    field.Run(0.2f);
    const float before = near->HP();
    // Taken before the death, as the ice is known by lying exactly where the frozen one stood.
    const engine::Vec3 place = frozen.GetNode().WorldPosition();
    const auto ice = [&] {
        const auto shown = engine::Stage::Entities().Root().GetAllInChildren<EntityOnField>();
        return std::ranges::any_of(shown,
                                   [&](auto* one) { return one->Shown() && one->GetNode().WorldPosition() == place; });
    };
    frozen.Combat().AddBuff({.BuffName = "Frost", .Duration = 3});
    frozen.DieNow();
    CHECK(ice());
    // The ice lies there already but hasn't burst, so near must be unhurt yet.
    CHECK(near->HP() == before);
    field.Run(3);
    CHECK_FALSE(ice());
    CHECK((!near || near->HP() < before));
}

TEST_CASE("Chilbert's team grows stronger with the hundredth kill, not after it") {
    EnemyField field(Trial{.team = {108}});
    field.Wave().doNextWave();
    field.Add(101, {12, 5});  // the wave goes on
    // From 98 the first kill makes 99 and must give nothing, the second makes 100 and brings the
    // buff.
    field.arena->Purse().KillEnemyCount = 98;
    for (const bool hundredth : {false, true}) {
        field.Add(101, {12, 6}).DieNow();
        field.Run(2);
        CHECK(field.Hero().Combat().HaveBuff("BingAttackAdd") == hundredth);
    }
}

TEST_CASE("Arp and Yamilet help all who stand, also where only the first of them may fight; there Veinley doesn't") {
    for (const int world : {0, 110}) {
        CAPTURE(world);
        // The first in the team is the one who may fight in world 110, so Arp, Yamilet and Veinley
        // are all kept out of it there.
        EnemyField field(Trial{.team = {104, 101, 106, 111}, .world = world});
        EntityTower& hero = field.Hero();
        EntityTower& arp = *field.arena->Towers().GetEntityTower(101);
        EntityTower& yamilet = *field.arena->Towers().GetEntityTower(106);
        const auto share = [&] { return hero.Attribute(AttributeType::AvoRate); };
        // Runs a little first, so that the cure has time to come or to fade after a change in the
        // team.
        const auto cured = [&] {
            field.Run(0.1f);
            return hero.Combat().HaveBuff("SourceOfLife");
        };
        const float all = share();
        CHECK(arp.IsSeal == (world == 110));
        CHECK(cured());
        CHECK(hero.Combat().addOrdinaryDamageRate > 0);
        CHECK(hero.Combat().maxHpRate > 0);
        field.Add(101, {12, 5.4f}).DieNow();
        // Veinley's gift, tried by a kill: unlike the help of the other two, it needs a Veinley
        // who may fight.
        CHECK(hero.Combat().HaveBuff("MiningAmulet") == (world == 0));
        // One falls after the other, so the rate shows two parts: less without Yamilet, nothing
        // without Arp as well.
        yamilet.OnDead(true);
        CHECK_FALSE(cured());
        CHECK(share() < all);
        CHECK(share() > 0);
        CHECK(hero.GetSetDamageRatio(hero.Combat()) > 0);
        arp.OnDead(true);
        CHECK(share() == 0);
        CHECK(hero.GetSetDamageRatio(hero.Combat()) == 0);
        // Both calls are made for each before the rate is read again; it must come back in full.
        for (EntityTower* tower : {&yamilet, &arp}) {
            tower->ReviveTower(1);
            tower->ResetOnRevive();
        }
        CHECK(share() == doctest::Approx(all));
        CHECK(cured());
        // In world 110 Arp gives its help but gets no cure, as it isn't one of those who fight.
        CHECK(arp.Combat().HaveBuff("SourceOfLife") == (world == 0));
    }
}
