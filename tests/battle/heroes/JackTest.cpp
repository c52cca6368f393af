/*
 * Three trials of hero 122 at ten stars, in which the test itself decides when to cast. They let
 * the field run and look for boxes among the allies' zones, for buffs on enemies and on Arp, and
 * for who is dead.
 */
#include "HeroTrial.h"
#include "battle/controls/AllianceControl.h"

using namespace kelvrax;

TEST_CASE("Jack's boxes wait on the road and scare who touches them") {
    HeroTrial field(122, 10, Casts::ByTest);
    const auto boxes = [&] { return field.arena->Allies().Zones<EntityJackMagicBoxc>(); };
    field.Run(13);
    REQUIRE_FALSE(boxes().empty());
    EntityEnemy& enemy = field.Bring();
    enemy.GetNode().SetWorldPosition(boxes().front()->GetNode().WorldPosition());
    bool scared = false;
    // Latched, since the scare may be over before the run is; buff and standstill must meet in one
    // moment.
    field.Run(2, [&] { scared = scared || (Has(enemy, "JackZengshangDodge") && !enemy.Combat().CanMove()); });
    CHECK(scared);
    field.Run(60);
    CHECK(boxes().size() <= 4);
    field.FallAndRise();
    field.Run(5);
    CHECK(boxes().empty());
}

TEST_CASE("After Jack's finale the weak are gone, and a box stands where they were") {
    HeroTrial field(122, 10, Casts::ByTest);
    EntityEnemy& weak = field.Bring(4);
    EntityEnemy& strong = field.Bring(4.5f);
    // One enemy at 5% health and one at 50%: the bound below which the finale kills must lie
    // between.
    weak.Combat().Attributes()->HealthPoint().SetBase(weak.MaxHP() * 0.05f);
    strong.Combat().Attributes()->HealthPoint().SetBase(strong.MaxHP() * 0.5f);
    field.Cast(0.5f);
    CHECK(weak.IsDead());
    CHECK_FALSE(strong.IsDead());
    CHECK(strong.HP() < strong.MaxHP() * 0.48f);
    // One death, one box.
    CHECK(field.arena->Allies().Zones<EntityJackMagicBoxc>().size() == 1);
}

TEST_CASE("Jack's die strengthens the whole team until he falls") {
    HeroTrial field(122, 10, Casts::ByTest);
    field.Run(16);
    CHECK(Has(field.Arp(), "JackFinalDamageAdd"));
    field.FallAndRise();
}
