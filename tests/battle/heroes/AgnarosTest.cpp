/*
 * Plays Agnaros, hero 125, through casting, falling and rising, and checks which effects his stars
 * bring and which of them survive his fall. The first case listens to the counters on skill icons
 * and keeps both the highest and the latest value, since some must return to zero when he falls
 * and others must not. The other two watch the mark that his exploding shots leave, once against
 * enemies that dodge and once against one that is kept walking.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "framework/events/BattleEvents.h"

using namespace kelvrax;

TEST_CASE("Agnaros' altar burns enemies, deaths feed the wrath, and only the spirits' energy outlasts him") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(125, stars);
        std::map<int, int> most, last;  // by the skill whose icon counts
        engine::Scope scope;
        Hear<SkillCounterEventArgs>(scope, *field.arena, [&](const SkillCounterEventArgs& now) {
            // Counts are kept under the id in the skill's table row, which may differ from the one
            // that the event carries.
            const int skill = GetData<DataTower>().getSettingSkillData(now.SkillId)->SkillId;
            most[skill] = std::max(most[skill], now.Count);
            last[skill] = now.Count;
        });
        REQUIRE(field.Until([&] { return field.EnemyHas("AgnarosFireSpiritAltar"); }) > 0);
        // Enemies are slain meanwhile, as the wrath feeds on deaths. Until gives 0 if it never
        // comes, so without stars the whole two minutes pass.
        const float weakened = field.Until([&] { return field.EnemyHas("AgnarosFireSpiritWrath"); }, true, 120);
        CHECK((weakened > 0) == (stars > 0));
        CHECK((most[1031] > 0) == (stars > 0));
        CHECK((most[3043] >= 10) == (stars > 0));
        CHECK(field.Arp().Combat().HaveBuff("AgnarosOverload") == (stars > 0));
        field.Hero().doSkill({});
        field.Run(0.1f);
        field.Fall();
        CHECK(field.Until([&] { return field.Brought() == 0; }, false, 2) > 0);  // the last spirits arrive
        CHECK(last[1031] == 0);
        CHECK((last[3043] > 0) == (stars > 0));
        CHECK_FALSE(field.EnemyHas("AgnarosFireSpiritAltar"));
        CHECK(field.Arp().Combat().HaveBuff("AgnarosOverload") == (stars > 0));
        field.Rise();
        CHECK_FALSE(field.Hero().Combat().HaveBuff("AgnarosExplosiveMagic"));
        if (stars > 0) CHECK(field.Until([&] { return field.Hero().Combat().HaveBuff("AgnarosExplosiveMagic"); }) > 0);
        CHECK(field.log == "");
    }
}

TEST_CASE("Agnaros' shots explode also where they miss") {
    HeroTrial field(125, 10, Casts::ByTest);
    const auto exploded = [&] {
        // Set again at each look, because enemies that have come since the last one would not
        // dodge yet.
        for (EntityEnemy* enemy : field.Enemies()) enemy->Combat().Attributes()->DodgeRate().SetBase(100);
        return Has(field.Hero(), "AgnarosExplosiveMagic");
    };
    field.Bring();
    // This first look also makes the enemy just brought dodge before a single frame has run.
    REQUIRE_FALSE(exploded());
    CHECK(field.Until(exploded) > 0);
}

TEST_CASE("In lairs Agnaros' shots explode on whom they hit, also while it walks") {
    const LaterArea area;
    EnemyField field(Trial{.team = {125}, .foes = {101}, .rules = GameMode::Dungeons, .stars = 10});
    for (const auto& cast : field.arena->Casts().Casts()) cast->SetSilence(true);
    EntityEnemy& walker = field.Add(101, {4, 5.4f});
    field.Run(10, [&] {
        // Sent back to its start whenever it passes x = 0, so it is still walking when shots hit
        // it throughout the ten seconds.
        if (walker.GetNode().WorldPosition().x < 0) walker.GetNode().SetWorldPosition({4, 5.4f});
    });
    CHECK(walker.GetBuffEffectItem("ExplosiveMagic"));
}
