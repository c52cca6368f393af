/*
 * Tests the hero with id 123: the shelter she gives and what it costs her, the mist and the
 * glowgrass, the healing of hurt heroes, and the seeds her artifact turns enemies into. The seed
 * cases share a pattern: keep other enemies away, prepare one enemy, silence every cast but 5035
 * and release it, then look at the seed. Some go on for 8.5 seconds, by when the enemy has its own
 * kind again. What it was before must hold in both forms.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/shown/EntityHPBar.h"
#include "framework/events/BattleEvents.h"

using namespace kelvrax;

TEST_CASE("Sylvia shelters the others at her own expense, and herself when she is alone") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        const char* shelter = stars > 0 ? "SylviaIncreaseATK" : "SylviaIncreaseFinalDamge";
        HeroTrial field(123, stars);
        CombatEntity &sylvia = field.Hero().Combat(), &arp = field.Arp().Combat();
        // Taken before the cast, as the yardstick for Arp's gain, her own loss and, later, her
        // gain when alone.
        const float before = field.Arp().Attack(), own = field.Hero().Attack();
        field.Hero().doSkill({});
        CHECK(arp.HaveBuff(shelter));
        CHECK(field.Arp().Attack() > before);
        CHECK(field.Hero().Attack() < own);
        CHECK(sylvia.HaveBuff("SylviaImmuneDamage"));
        field.Fall();
        // The shelter stays on Arp after her fall, although what she brought to the field is gone.
        CHECK(arp.HaveBuff(shelter));
        CHECK(field.Brought() == 0);
        field.Rise();
        CHECK_FALSE(sylvia.HaveBuff("SylviaReduceATK"));
        field.Arp().OnDead(true);
        field.Hero().doSkill({});
        // With Arp dead there is nobody to shelter, so the same cast must now raise her own attack
        // above the first value.
        CHECK(field.Hero().Attack() > own);
        CHECK_FALSE(sylvia.HaveBuff("SylviaImmuneDamage"));
        CHECK(field.log == "");
    }
}

TEST_CASE("Sylvia's mist weakens whom it clings to, and glowgrass pays for her shelter") {
    HeroTrial field(123, 10);
    int glowgrass = 0;
    engine::Scope scope;
    Hear<SkillCounterEventArgs>(scope, *field.arena, [&](const SkillCounterEventArgs& now) {
        // The event carries the id of a setting, which the table translates into the skill whose
        // icon shows the count.
        if (GetData<DataTower>().getSettingSkillData(now.SkillId)->SkillId == 4031) glowgrass = now.Count;
    });
    EntityEnemy& enemy = field.Add(101, {-1, 5.4f});
    const float health = enemy.MaxHP(), attack = enemy.Attack();
    CHECK(field.Until([&] { return enemy.Combat().HaveBuff("MistyReduceATK"); }) > 0);
    CHECK(enemy.Attack() < attack);
    CHECK(enemy.MaxHP() < health);
    CHECK(enemy.HP() <= enemy.MaxHP());
    CHECK(field.Hero().Combat().HaveBuff("MistyIncreaseFinalDamgeNew"));
    CHECK(field.Until([&] { return glowgrass >= 10; }, true, 120) > 0);
    // Takes away the price of earlier casts, so that the check below tells whether this one was
    // paid in glowgrass instead.
    field.Hero().Combat().RemoveBuff("SylviaReduceATK");
    const int gathered = glowgrass;
    field.Hero().doSkill({});
    field.Run(0.1f);
    // One more may be gathered in the tenth of a second that runs: of 12, at most 3 may be left.
    CHECK(glowgrass <= gathered - 10 + 1);
    CHECK_FALSE(field.Hero().Combat().HaveBuff("SylviaReduceATK"));
    field.Fall();
    CHECK(glowgrass == 0);
}

TEST_CASE("From level 150 on who is hurt beside Sylvia may be healed, and then shoots faster") {
    HeroTrial field(123, 0);
    // Each call sends a new enemy and deals Arp a hundredth of its hit points. As the healing is a
    // matter of luck, Until repeats this until the buff shows.
    const auto hurt = [&] {
        field.arena->Towers().EnemyAttackTower(field.Add(101, {-1, 5.4f}), &field.Arp(),
                                               {.value = field.Arp().MaxHp() / 100, .ignoreDodge = true});
        return field.Arp().Combat().HaveBuff("SylviaAddAttackSpeed");
    };
    CHECK(field.Until(hurt) > 0);
    field.Fall();
    CHECK(field.Arp().Combat().HaveBuff("SylviaAddAttackSpeed"));
    field.Run(10);
    CHECK_FALSE(field.Arp().Combat().HaveBuff("SylviaAddAttackSpeed"));
}

TEST_CASE("With her artifact Sylvia turns what glowgrass is left into strength") {
    // Stands before the field so that the tables are set for it from the start, and is undone only
    // after the field has gone.
    const LaterArea area;
    EnemyField field(Trial{.team = {123, 101}, .stars = 10, .artifacts = {{100023, 181}}});
    // These deaths gather the glowgrass that the cast then turns into strength.
    for (int i = 0; i < 120; ++i) field.Hero().Hit(field.Add(101, {0, 5.4f}), 1e15f);
    field.Hero().doSkill({});
    CHECK(field.Hero().Combat().HaveBuff("ForestBlessingAttackAdd"));
}

TEST_CASE("Whom Sylvia turns into a seed is as hurt then, and after it, also where all come healed") {
    const LaterArea area;
    EnemyField field(Trial{.team = {123, 101}, .world = 20, .stars = 10, .artifacts = {{100023, 181}}});
    field.Wave().doNextWave();  // nobody else comes
    // Heroes who can't attack leave the enemies' hit points as the test sets them.
    for (EntityTower* hero : field.arena->Towers().All())
        hero->Combat().AddActionControl("Test", ActionControlType::AttackForbid);
    EnemySpawnTimeData spawn(*GetData<DataEnemyLevel>().GetEnemyLevelData(2001001));
    spawn.Level.ScaleValue = 1.5f;  // as the lair's guards
    const auto come = [&]() -> EntityEnemy& {
        return *field.Wave().CreateEnemy(EnemyElement::Create(spawn, GetData<DataEnemy>().GetEnemyData(2001)),
                                         {-1, 5.4f});
    };
    // One enemy stays whole and the other drops to 80 percent, so the bars can be checked for
    // both.
    come();  // and stays unhurt
    EntityEnemy& enemy = come();
    const float left = enemy.MaxHP() * 0.8f;
    enemy.Combat().Attributes()->HealthPoint().SetBase(left);
    for (const auto& cast : field.arena->Casts().Casts()) {
        cast->SetSilence(cast->SkillId != 5035);
        cast->Release();
    }
    CHECK(field.First().EnemyId() == 110021);
    CHECK(field.First().HP() == doctest::Approx(left));
    CHECK(field.First().GetNode().Scale().x == 1.5f);
    // A bar must show on a seed that is hurt and stay hidden on one that is whole.
    for (EntityEnemy* seed : field.Enemies())
        CHECK(seed->Find<EntityHPBar>("HPBar")->GetNode().Active() == (seed->HP() < seed->MaxHP()));
    field.Run(8.5f);
    CHECK(field.First().EnemyId() == 2001);
    // Turning back must not heal: an enemy of 1000 that became a seed with 800 may not have more
    // than that now.
    CHECK(field.First().HP() <= left);
    CHECK(field.First().GetNode().Scale().x == 1.5f);
}

TEST_CASE("Whom Sylvia turns into a seed leaves nothing behind if it was back from the dead, then and after it") {
    const LaterArea area;
    constexpr int Seed = 110021, Ward = 1101, Skull = 2101;
    for (const int risen : {Ward, Skull}) {
        CAPTURE(risen);
        EnemyField field(Trial{.team = {123, 101}, .stars = 10, .artifacts = {{100023, 181}}});
        field.Wave().doNextWave();  // nobody else comes
        for (EntityTower* hero : field.arena->Towers().All())
            hero->Combat().AddActionControl("Test", ActionControlType::AttackForbid);
        for (const auto& cast : field.arena->Casts().Casts()) cast->SetSilence(true);
        EntityEnemy& fallen = field.Add(risen, {-1, 5.4f});
        EntityEnemy& other = field.Add(risen, {-1, 5.4f});  // calls the first one back, where they do so
        // Makes certain that it comes back, where that is left to chance.
        fallen.SetMMResurrectionProbability(100);
        CHECK(fallen.LeavesCoins());
        fallen.DieNow();
        field.Run(2);
        // Leaves the risen enemy as the only one, as the size check below requires.
        other.Hide();
        for (const auto& cast : field.arena->Casts().Casts()) {
            cast->SetSilence(cast->SkillId != 5035);
            cast->Release();
        }
        // The first round looks at the seed, and the second, 8.5 seconds later, at the enemy in
        // its own kind.
        for (const int kind : {Seed, risen}) {
            REQUIRE(field.Enemies().size() == 1);
            CHECK(field.First().EnemyId() == kind);
            CHECK_FALSE(field.First().LeavesCoins());
            CHECK(field.First().IsOfWave() == (risen == Skull));  // whose death counts only when it is for good
            field.Run(8.5f);
        }
    }
}

TEST_CASE("Half dead, whom Sylvia has turned into a seed gets no second bar, and knows no warcry") {
    const LaterArea area;
    for (const auto& [world, kind] : {std::pair(14, 1401), {17, 1701}}) {
        CAPTURE(world);
        EnemyField field(Trial{.team = {123, 101}, .world = world, .stars = 10, .artifacts = {{100023, 181}}});
        field.Wave().doNextWave();  // nobody else comes
        // Sets the enemy to 40 percent and adds a hit of 1, so that the game notices it is below
        // half. It looks the enemy up anew, since the seed takes its place between the two calls.
        const auto wound = [&field] {
            EntityEnemy& enemy = field.First();
            enemy.Combat().Attributes()->HealthPoint().SetBase(enemy.MaxHP() * 0.4f);
            field.Hero().Hit(enemy, 1);
            return enemy.Combat().CurrentExtraHp().Value() > 0 || enemy.Combat().HaveBuff("WorldEffectWarcry");
        };
        field.Add(kind, {-1, 5.4f});
        // Shows that this kind does respond to the wound, without which the seed's silence below
        // would mean nothing.
        CHECK(wound());
        for (const auto& cast : field.arena->Casts().Casts()) {
            cast->SetSilence(cast->SkillId != 5035);
            cast->Release();
        }
        REQUIRE(field.First().EnemyId() == 110021);
        CHECK_FALSE(wound());
    }
}
