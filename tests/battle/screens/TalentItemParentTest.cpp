#include "battle/screens/TalentItemParent.h"

#include <doctest/doctest.h>

#include "battle/combat/AttributeComponent.h"

using namespace kelvrax;
using doctest::Approx;

TEST_CASE("What passes shows on a talent as its amount, as percent, or as both") {
    AttributeComponent hero;
    for (FloatNumeric* numeric : {&hero.Attack(), &hero.AttackSpeed(), &hero.CriticalChance()}) {
        numeric->SetFinalAdd(3);
        numeric->SetFinalPctAdd(40);
    }
    hero.CureRate().SetBase(1);
    hero.CureRate().SetFinalAdd(0.5);
    hero.SuckBlood().SetFinalAdd(0.25);
    hero.FinalBloodRate().SetBase(0.5);
    const struct {
        int talentId;
        double add, percent;
    } cases[] = {
        {1001, 3, 40},      // attack
        {1002, 0, 40},      // its speed
        {1004, 3, 0},       // critical chance
        {1021, 0, 50},      // regeneration: all cures are half as strong again
        {1028, 0.25, -25},  // life steal: of these, half arrives
        {1034, 0, 0},       // the discount, which nothing changes for a while
    };
    for (const auto& [talentId, add, percent] : cases) {
        CAPTURE(talentId);
        const auto passing = TalentItemParent::PassingOf(talentId, hero);
        CHECK(passing.add == Approx(add));
        CHECK(passing.percent == Approx(percent));
    }
    hero.FinalBloodRate().SetBase(0);
    CHECK(TalentItemParent::PassingOf(1028, hero).percent == Approx(50));
}
