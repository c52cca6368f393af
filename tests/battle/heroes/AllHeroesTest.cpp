// Whatever a hero does, it does without an error, and when it has fallen nothing of it is left on the field.
#include <doctest/doctest.h>

#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Every hero casts, falls and rises, whatever its stars, and leaves nothing behind") {
    LoadGameTables();
    std::vector<int> heroes;
    for (const auto& [id, tower] : GetData<DataTower>().GetAllTowerDatas())
        if (id != 101) heroes.push_back(id);  // it is beside all others
    REQUIRE(heroes.size() > 20);
    for (const int hero : heroes) {
        for (const int stars : {0, 4, 10}) {
            CAPTURE(hero);
            CAPTURE(stars);
            HeroTrial field(hero, stars);
            field.Run(12);
            CHECK(field.Hero().Stands());
            field.Fall();
            CHECK(field.Until([&] { return field.Brought() == 0; }, false, 12) > 0);
            field.Rise();
            field.Run(4);
            CHECK(field.Hero().Stands());
            CHECK(field.log == "");
        }
    }
}
