#include "battle/records/Grown.h"

#include <doctest/doctest.h>

using namespace kelvrax;
using enum AttributeGroup;

namespace {

MonsterAttirbute With(AttributeGroup group, MonsterAttirbute::Values values) {
    MonsterAttirbute made;
    made.groups[static_cast<std::size_t>(group)] = values;
    return made;
}

}  // namespace

TEST_CASE("Enemies grow by steps of some waves, up to their limit") {
    const MonsterAttirbute base = With(Hp, {100, 5, 0.1f, 1000});
    struct {
        int wave;
        double hp;
    } const cases[] = {{4, 100}, {5, 110}, {10, 121}, {125, 1000}};
    for (const auto& [wave, hp] : cases)
        CHECK(Growth{.base = base, .time = wave}.CalculateAttributeByPercentage(Hp) == doctest::Approx(hp));
    CHECK(Growth{.base = base, .time = 2, .always = true}.CalculateAttributeByPercentage(Hp) == doctest::Approx(121));
    const MonsterAttirbute speed = With(AttackSpeed, {1, 0, 0.5f, 9});
    CHECK(Growth{.base = speed, .time = 7}.CalculateAttributeByFlat(AttackSpeed) == 1);  // it never grows
}

TEST_CASE("A group raises the base; what it leaves out stays as it is, except for shares") {
    const MonsterAttirbute nothing, half = With(AttackSpeed, {0.5f, 2, 1, 1}), base = With(AttackSpeed, {2, 1, 1, 50});
    CHECK(Growth{.base = base, .growth = &nothing, .time = 4}.CalculateAttributeByFlat(AttackSpeed) == 6);
    CHECK(Growth{.base = base, .growth = &half, .time = 4}.CalculateAttributeByFlat(AttackSpeed) == 3);
    const MonsterAttirbute health = With(Hp, {100, 1, 0.1f, 1000});
    CHECK(Grown(1, {.base = health, .growth = &nothing}).Hp == 0);
}

TEST_CASE("Skills of enemies have a row for each whole level") {
    const auto row = [](float level) { return Grown(3005, {.base = With(SkillLevel, {level, 0, 0, 9})}); };
    CHECK(row(0.9f).PassiveSkillLevelId == 0);
    CHECK(row(2.5f).PassiveSkillLevelId == 3005002);
}
