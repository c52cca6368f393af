/*
 * Four trials of hero 121, whose marks weaken enemies and strengthen the team. The first walks
 * through marks, full moon, twin moons and a rise at 1 and at 10 stars; the others take a single
 * moon each at ten. Distances given to Bring and the moments between runs decide whom a moon has
 * reached.
 */
#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Lunax marks who strikes, the team glows with the marks, and twin moons strike them all") {
    for (const int stars : {1, 10}) {
        CAPTURE(stars);
        const bool evolved = stars == 10;
        HeroTrial field(121, stars, Casts::ByTest);
        for (int i = 0; i < 30; ++i) field.Strike(field.Hero());
        field.Run(0.5f);
        const auto marked = [&](const char* mark) {
            return std::ranges::any_of(field.Enemies(), [=](EntityEnemy* enemy) { return Has(*enemy, mark); });
        };
        CHECK(marked("LunaxAttackReduce") == !evolved);
        CHECK(marked("LunaxAttackSuperReduce") == evolved);
        CHECK(Has(field.Hero(), "LunaxAttackAdd") == evolved);
        // An enemy with both marks counts once.
        const auto marks = std::ranges::count_if(field.Enemies(), [](EntityEnemy* enemy) {
            return Has(*enemy, "LunaxAttackReduce") || Has(*enemy, "LunaxAttackSuperReduce");
        });
        // The team's stacks follow the marked enemies up to ten: 3 marked give 3, 14 give 10.
        CHECK(field.Arp().Combat().GetBuffStackCount("LunaxAttackAdd") == std::min<int>(marks, 10));  // on its icon
        CHECK(Has(field.Hero(), "LunaxFMNDodgeAdd") == evolved);
        EntityEnemy& seen = field.Bring();  // by the full moon
        field.Run(0.5f);
        CHECK((seen.Attribute(AttributeType::CriticalChance) < 0) == evolved);

        EntityEnemy& far = field.Bring(4);
        // This weak mark lasts 8 seconds and may still be there at the end, so its name alone
        // wouldn't show that the moons had marked anybody. The lower attack does.
        far.Combat().AddBuff({.BuffName = "LunaxAttackSuperReduce", .Value1 = -1, .Duration = 8});
        const float weakened = far.Attribute(AttributeType::Attack);
        field.Cast(1.8f);
        // Still whole after the cast, hurt within the next 1.2 seconds: the moons take their time
        // to fall.
        CHECK(far.HP() == far.MaxHP());
        field.Run(1.2f);
        CHECK(far.HP() < far.MaxHP());
        CHECK(Has(far, "LunaxAttackSuperReduce"));
        CHECK(far.Attribute(AttributeType::Attack) < weakened * 0.9f);  // in place of the weaker mark

        field.FallAndRise();
        field.Run(0.5f);
        CHECK(Has(field.Arp(), "LunaxAttackAdd"));
    }
}

TEST_CASE("Where a marked enemy falls, a new moon bursts and marks those around") {
    HeroTrial field(121, 10, Casts::ByTest);
    EntityEnemy& near = field.Bring(0);
    EntityEnemy& far = field.Bring(3);
    // The victim gets the lesser mark, so the super one found on near can only come from the
    // burst. Near at 0 and far at 3 have the edge of the burst between them.
    field.Slay(1, [](EntityEnemy& enemy) { enemy.Combat().AddBuff({.BuffName = "LunaxAttackReduce", .Value1 = -1}); });
    CHECK(Has(near, "LunaxAttackSuperReduce"));
    CHECK_FALSE(Has(far, "LunaxAttackSuperReduce"));
}

TEST_CASE("The twin moons fall also when Lunax has fallen meanwhile") {
    HeroTrial field(121, 10, Casts::ByTest);
    EntityEnemy& far = field.Bring(4);
    field.Cast(1);
    field.Fall();
    // The fall comes while far is still unhurt, so the damage seen later was dealt with Lunax
    // gone.
    CHECK(far.HP() == far.MaxHP());
    field.Run(2);
    CHECK(far.HP() < far.MaxHP());
    CHECK(Has(far, "LunaxAttackSuperReduce"));
    CHECK(field.log == "");
}

TEST_CASE("The full moon's ground moves with the range of the heroes' shots") {
    HeroTrial field(121, 10, Casts::ByTest);
    EntityPlayer& wall = *field.arena->Towers().entityPlayer();
    // Takes the first skill entity shown, which will do as nothing is cast in this case.
    const auto moon = [] {
        for (const auto* entity : engine::Stage::Entities().Root().GetAllInChildren<EntitySkillBase>())
            if (entity->Shown()) return entity->GetNode().WorldPosition().x;
        return 0.f;
    };
    const float from = moon(), line = wall.GetRangePointX();
    wall.ResetRangeLine(30);
    field.Run(0.1f);
    CHECK(wall.GetRangePointX() > line);
    // Compares the two shifts and not the places, so the moon may lie at any distance from the
    // line.
    CHECK(moon() - from == doctest::Approx(wall.GetRangePointX() - line));
}
