/*
 * Takes five heroes without any stars through the same twenty seconds of fighting before and after
 * a death. A cast every fifth second and a deadly hit each second keep skills and kills coming,
 * and the log must stay empty.
 */
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"

using namespace kelvrax;

TEST_CASE("In the first areas, where levels alone open skills, heroes cast, fall and rise just the same") {
    for (const int hero : {111, 112, 114, 116, 123}) {
        CAPTURE(hero);
        EnemyField field(Trial{.team = {hero, 101}, .foes = std::vector<int>(6, 101)});
        const auto fight = [&] {
            for (int i = 0; i < 20; ++i) {
                if (i % 5 == 0) field.Hero().doSkill({0, 5});
                field.Run(1);
                if (!field.Enemies().empty()) field.Hero().Hit(field.First(), 1e15f);
            }
        };
        fight();
        field.Hero().OnDead(true);
        field.Run(1);
        field.Hero().ReviveTower(1);
        // Rising clears the allies already, before ResetOnRevive is called.
        CHECK(field.arena->Allies().Allies().empty());
        field.Hero().ResetOnRevive();
        fight();
        CHECK(field.log == "");
    }
}
