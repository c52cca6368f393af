/*
 * Checks that a formula matches operand names whole, takes names that are given no value as zero,
 * and throws on an operator without its operand.
 */
#include "battle/abilities/EffectFormula.h"

#include <doctest/doctest.h>

using kelvrax::EffectFormula;

TEST_CASE("Formulas of effects take values by name, in any script") {
    const EffectFormula damage("自身攻击力*1.5 + bonus");
    CHECK(damage.Uses("自身攻击力"));
    CHECK_FALSE(damage.Uses("攻击力"));
    CHECK(damage.Value({{"自身攻击力", 100}, {"other", 7}}) == 150);
    CHECK(EffectFormula("自身攻击力/0").Value() == 0);
    CHECK(EffectFormula("").Value() == 0);
    CHECK_THROWS_AS(EffectFormula("自身攻击力*"), kelvrax::engine::Mistake);
}
