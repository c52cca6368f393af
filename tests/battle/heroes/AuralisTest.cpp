/*
 * Checks Auralis, hero 124, whose cast stops time for all but her. Most cases silence the
 * automatic casts, let her cast at a chosen moment and compare the field during the pause with the
 * field after it: places, health, reach, running effects and crystals. The last two follow her
 * mark on an enemy to its burst, by running out or by being cleansed. Several checks depend on how
 * long the pause lasts, so the lengths of the runs between them matter.
 */
#include "HeroTrial.h"
#include "battle/abilities/SkillExecution.h"
#include "battle/controls/GameSkillCastControl.h"
#include "engine/motion/Playable.h"

using namespace kelvrax;

TEST_CASE("Only Auralis acts while time stands still") {
    HeroTrial field(124, 10, Casts::ByTest);
    EntityEnemy& enemy = field.Bring(0);
    field.Cast();
    REQUIRE(field.arena->GetTimeSpacePause());
    // Taken once time already stands still, so the place can be compared exactly afterwards.
    const float place = enemy.GetNode().WorldPosition().x, health = enemy.HP();
    // The reach with her wind blowing, which must be smaller again once it has ended.
    const float reach = field.arena->Towers().entityPlayer()->GetRangePointX();
    CHECK(Has(field.Hero(), "AuralisStagnantWindBarrier"));
    CHECK(Has(field.Arp(), "AuralisReduceAtk"));
    field.Run(3);
    CHECK(field.arena->GetTimeSpacePause());
    CHECK(enemy.GetNode().WorldPosition().x == place);
    CHECK(enemy.HP() < health);

    // With the 0.1 seconds inside Cast, 3.1 have passed at the checks above and 4.6 after this
    // run, so the pause must end in between.
    field.Run(1.5f);
    CHECK_FALSE(field.arena->GetTimeSpacePause());
    CHECK_FALSE(enemy.GetTimeSpacePause());
    CHECK(field.arena->Towers().entityPlayer()->GetRangePointX() < reach);
    CHECK_FALSE(Has(field.Hero(), "AuralisAtkAndAtkSpeed"));
    CHECK_FALSE(Has(field.Arp(), "AuralisReduceAtk"));

    // She falls just after this cast, while time still stands, and the pause must go with her for
    // the field as well as for Arp.
    field.Cast();
    field.FallAndRise();
    CHECK_FALSE(field.arena->GetTimeSpacePause());
    CHECK_FALSE(field.Arp().GetTimeSpacePause());
}

TEST_CASE("Alone, too, Auralis reaches further only while her wind blows") {
    EnemyField alone(Trial{.team = {124}, .foes = {101}, .stars = 10});
    // Silenced, so that the usual reach is measured without her wind and only the cast below
    // raises it.
    alone.arena->Casts().GetSlimeSkillBtnItem(124)->SetSilence(true);
    const auto reach = [&] { return alone.arena->Towers().entityPlayer()->GetRangePointX(); };
    const float usual = reach();
    alone.Hero().doSkill({0, 5});
    CHECK(reach() > usual);
    alone.arena->Towers().ChangeMemberFortress();  // silver buys something
    alone.Run(0.1f);
    CHECK(reach() > usual);
    alone.Run(5);
    // Compared exactly: a bonus that was added twice or taken off only in part would show here.
    CHECK(reach() == usual);
}

TEST_CASE("In a guild raid, whose time runs on, Auralis also strikes for those who stand still") {
    const LaterArea later;
    const auto damage = [](bool casts) {
        constexpr int RaidBoss = 30001;
        EnemyField raid(Trial{.team = {124, 101, 104}, .foes = {RaidBoss}, .rules = GameMode::GuildRaid});
        for (const auto& cast : raid.arena->Casts().Casts()) cast->SetSilence(true);
        while (raid.Enemies().empty()) raid.Run(0.1f);
        // Hardened before the fight is measured. The two raids differ in nothing but the cast, so
        // the difference in the boss's loss comes from it.
        EntityEnemy& boss = EnemyField::Harden(raid.First());
        if (casts) raid.Hero().doSkill({0, 5});
        raid.Run(8);
        return boss.MaxHP() - boss.HP();
    };
    CHECK(damage(true) > damage(false));
}

TEST_CASE("What others have cast stands still with them") {
    HeroTrial field(124, 10, Casts::ByTest);
    field.Arp().doSkill({0, 5});
    field.Run(0.2f);
    const auto& casts = field.Arp().Combat().SpellingExecution;
    // The effects are read from the first of these casts below, so there must be one.
    REQUIRE_FALSE(casts.empty());
    const auto moves = [&] {
        int count = 0;
        // Counts the moving parts of the cast that are not paused. It must be above zero first, or
        // finding none during the pause would prove nothing.
        for (const auto& effect : casts.front()->effectObjs)
            for (const auto* part : effect->GetAllInChildren<engine::Playable>()) count += !part->Paused();
        return count;
    };
    CHECK(moves() > 0);
    field.Cast();
    CHECK(moves() == 0);
    field.Run(5);
    CHECK_FALSE(field.arena->GetTimeSpacePause());
}

TEST_CASE("Who dies while time stands still leaves a crystal, which waits until it goes on") {
    for (const int stars : {1, 10}) {
        CAPTURE(stars);
        HeroTrial field(124, stars, Casts::ByTest);
        const auto crystals = [&] { return field.Hero().Combat().GetBuffStackCount("AuralisStormCrystal"); };
        field.Cast();
        // Two kills take 0.2 seconds, well within the pause, so no crystal may have been counted
        // yet.
        field.Slay(2);
        CHECK(crystals() == 0);
        field.Run(5);
        CHECK(crystals() == (stars == 10 ? 4 : 2));  // evolved, two come with the cast
        CHECK(Has(field.Arp(), "AuralisStormCrystal"));
    }
}

TEST_CASE("The marks of Auralis' hunt burst at their end, and stars let that reach those around") {
    for (const int stars : {4, 10}) {
        CAPTURE(stars);
        HeroTrial field(124, stars, Casts::ByTest);
        EntityEnemy& prey = field.Bring(-1);
        for (int i = 0; i < 100 && !Has(prey, "AuralisHuntingInstinct"); ++i) field.Run(0.1f);
        CHECK(Has(prey, "AuralisHuntingInstinct"));
        // The neighbour is put half a unit from the prey. With four stars it must keep full
        // health, so at this place nothing but the burst may touch it.
        prey.GetNode().SetWorldPosition({6, 5});
        EntityEnemy& near = field.Bring(6.5f, 5);
        field.Run(3.5f);
        CHECK_FALSE(Has(prey, "AuralisHuntingInstinct"));
        CHECK((near.HP() < near.MaxHP()) == (stars == 10));
        prey.GetNode().SetWorldPosition({-1, 5});
        // Read after the burst, so the loss found at the end comes from the two seconds back at x
        // = -1, in which she strikes the prey without marking it again.
        const float health = prey.HP();
        for (int i = 0; i < 20; ++i) {
            field.Run(0.1f);
            CHECK_FALSE(Has(prey, "AuralisHuntingInstinct"));  // once only, or it would never end
        }
        CHECK(prey.HP() < health);
    }
}

TEST_CASE("Who is cleansed of Auralis' mark sees it burst at once") {
    HeroTrial field(124, 10, Casts::ByTest);
    EntityEnemy& prey = field.Bring(-1);
    REQUIRE(field.Until([&] { return Has(prey, "AuralisHuntingInstinct"); }) > 0);
    EntityEnemy& near = field.Bring(6.5f, 5);
    prey.GetNode().SetWorldPosition({6, 5});
    field.Run(0.1f);
    // While the mark lasts, the neighbour is unhurt, so the loss below can only come with the
    // cleansing.
    CHECK(near.HP() == near.MaxHP());
    // Takes the mark off before its time, which must set off the same burst as when it runs out.
    prey.Combat().RemoveAllDeBuffs();
    field.Run(0.1f);
    CHECK(near.HP() < near.MaxHP());
}
