/*
 * Checks what share a hit gains or loses when one element meets another, and what share of it
 * heroes resist. Both answers come from one ElementRelationHandler, which is filled per battle
 * area first and then asked by the area's name; an area that was given no relations answers 0.
 */
#include "battle/combat/ElementRelation.h"

#include <doctest/doctest.h>

#include "data/tables/enemies/EnemyData.h"

using namespace kelvrax;

TEST_CASE("elements beat each other in a circle, which a battle area may turn round") {
    using enum EnumElement;
    ElementRelationHandler elements;
    elements.SetElementRelationConfig("left", {.AdvantageMultiplier = 0.3f, .DisadvantageMultiplier = 0.2f});
    const auto more = [&](EnumElement attacker, EnumElement defender, bool isTower = true) {
        return elements.GetElementRelationMultiplier("left", attacker, defender, isTower);
    };
    CHECK(more(Water, Fire) == 0.3f);
    CHECK(more(Fire, Water) == -0.2f);
    CHECK(more(Fire, Fire) == 0);
    CHECK(more(Special, Fire) == 0);
    CHECK(more(None, Fire) == 0);
    CHECK(elements.GetElementRelationMultiplier("right", Water, Fire, true) == 0);

    // This is the stored config itself, not a copy, so changes made through the reference count
    // from the next question on. The flag true picks the towers' config.
    ElementRelationConfig& ofTowers = *elements.GetElementRelationConfig("left", true);
    ofTowers.ReverseElementRelation = true;
    ofTowers.SpecialElementMultiplier = 0.5f;
    // Turned round, Water against Fire is the weak side: the 0.2 is taken off instead of the 0.3
    // being added.
    CHECK(more(Water, Fire) == -0.2f);
    CHECK(more(Special, Fire) == 0.5f);
    CHECK(more(Water, Fire, false) == 0.3f);  // the other side keeps its own
}

TEST_CASE("heroes resist elements by at most the whole damage") {
    using enum EnumElement;
    ElementRelationHandler elements;
    // Rates go in as positive shares and come out negative, but not below -1: 1.5 gives -1, and
    // 0.2 gives -0.2.
    elements.SetSlimeElementDamageReductionRates("left", {{Fire, 1.5f}, {Water, 0.f}, {Wind, 0.2f}});
    CHECK(elements.GetSlimeElementDamageReductionRate("left", Fire) == -1);
    CHECK(elements.GetSlimeElementDamageReductionRate("left", Water) == 0);
    CHECK(elements.GetSlimeElementDamageReductionRate("left", Wind) == -0.2f);
}
