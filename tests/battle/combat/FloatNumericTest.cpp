/*
 * Checks how a FloatNumeric works out its value from a base, modifiers and final shares, how it
 * takes hits away from the base, and how HealthPoint and AttributeComponent build on it. Modifiers
 * are shared pointers that the test can still change, while the numeric keeps the result it last
 * worked out.
 */
#include "battle/combat/FloatNumeric.h"

#include <doctest/doctest.h>

#include "battle/combat/CappedValue.h"

using namespace kelvrax;

TEST_CASE("A numeric's bonuses build on each other, and special shares stay apart from modifiers") {
    FloatNumeric attack;
    attack.SetBase(100);
    const auto shared = std::make_shared<FloatModifier>(FloatModifier{20});
    attack.AddModifier(ModifierType::Add, shared);
    attack.AddModifier(ModifierType::PctAdd, std::make_shared<FloatModifier>(FloatModifier{50}));
    attack.SetFinalAdd(10);
    attack.SetFinalPctAdd(10);
    CHECK(attack.Value == doctest::Approx(209));  // ((100 + 20) * 1.5 + 10) * 1.1

    shared->Value = 0;
    CHECK(attack.Value == doctest::Approx(209));  // until it is told
    // Only now is the changed modifier read again: ((100 + 0) * 1.5 + 10) * 1.1 = 176.
    attack.UpdateModifier(ModifierType::Add);
    CHECK(attack.Value == doctest::Approx(176));
    attack.RemoveModifier(ModifierType::Add, shared);

    FloatNumeric speed;
    speed.SetBase(100);
    speed.SetFinalSpecialAdd(30);
    // The second call replaces the first, so 15 is added and not 45.
    speed.SetFinalSpecialAdd(15);
    CHECK(speed.Value == doctest::Approx(115));
    speed.AddModifier(ModifierType::FinalPctAdd, std::make_shared<FloatModifier>(FloatModifier{10}));
    speed.AddModifier(ModifierType::FinalPctAdd, std::make_shared<FloatModifier>(FloatModifier{5}));
    // The two modifiers add up to 15 percent of 100, and the special 15 comes on top without being
    // raised: 115 + 15 = 130, not 115 * 1.15 = 132.25.
    CHECK(speed.Value == doctest::Approx(130));
}

TEST_CASE("Hits too small for huge hit points are gathered until they count, and nothing outlasts every hit") {
    FloatNumeric boss;
    boss.SetBase4Delta(1 << 30);
    // Floats near 2^30 lie 64 or more apart, so taking 20 away would round back to the same
    // number. Ten hits make 200: 128 have left the base and 72 wait in Delta.
    for (int hit = 1; hit <= 10; ++hit) boss.MinusBase(20);
    CHECK(boss.BaseValue() == (1 << 30) - 128);
    CHECK(boss.Delta() == 72);

    boss.SetBase4Delta(3e38);
    CHECK(boss.Value == 3e38f);
    boss.SetBase(1e300);
    boss.MinusBase(std::numeric_limits<float>::max());
    CHECK(boss.Value == 0);

    FloatNumeric weak;
    weak.SetBase(5);
    weak.MinusBase(7);
    CHECK(weak.Value == 0);
}

TEST_CASE("Hit points are full when cures can't add any more") {
    AttributeComponent attributes;
    HealthPoint health(attributes);
    health.SetMaxValue(1001);
    health.Reset();
    CHECK(health.PercentHealth(0.25f) == 250);
    CHECK(health.IsFull());
    // The limit is now 1001 * 1.2 = 1201.2, so 1001 is no longer full.
    attributes.HealthPointMaxHpRateByCure().SetBase(0.2f);
    CHECK_FALSE(health.IsFull());
    health.Add(500, 1202);
    CHECK(health.Value() == 1202);
    CHECK(health.IsFull());
    health.Add(5);  // without a cap of its own: not above the maximum
    CHECK(health.Value() == 1001);
}

TEST_CASE("Each attribute has a place of its own, and rates begin at one") {
    AttributeComponent attributes;
    CHECK(attributes.HitRate().Value == 1);
    CHECK(attributes.Attack().Value == 0);
    const auto each = [&](auto&& visit) {
        for (int number = 0; number <= 6000; ++number)
            if (const auto type = static_cast<AttributeType>(number); !engine::rec::NameOf(type).empty())
                visit(attributes.GetNumeric(type), static_cast<float>(number));
    };
    // All attributes are written before the first is read, so two types sharing one numeric would
    // show up as the earlier one holding the later number.
    each([](FloatNumeric& numeric, float number) { numeric.SetBase(number); });
    each([](FloatNumeric& numeric, float number) { CHECK(numeric.Value == number); });
    CHECK(attributes.HealthBossChallengePoint().Value == 6000);
}
