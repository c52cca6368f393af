// Whatever a hero does, it does without an error, and when it has fallen nothing of it is left on the field.
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/StatusAbility.h"

using namespace kelvrax;

namespace {

// For how long a hero's skills keep enemies from acting, by the buffs that do, and Chilbert's ice rain
std::map<std::string, float> HoldsOf(int hero, Loadout gear) {
    const LaterArea area;
    EnemyField field(Trial{.team = {hero}, .foes = std::vector<int>(6, 101), .stars = 10, .gear = std::move(gear)});
    std::map<std::string, float> longest;
    field.Run(30, [&] {
        for (EntityEnemy* enemy : field.Enemies()) {
            EnemyField::Harden(*enemy);
            for (const std::string& name : enemy->Combat().Buffs()->GetOwnBuffNames())
                for (const Buff* buff : enemy->Combat().GetBuffsByName(name))
                    if (buff->Controls() != ActionControlType::None && buff->GetDuration() > 0)
                        longest[name] = std::max(longest[name], buff->GetDuration());
            if (const StatusAbility* ice = enemy->Combat().GetStatus("Frost"))
                longest["ice rain"] = std::max(longest["ice rain"], static_cast<float>(ice->Duration) / 1000);
        }
    });
    longest.erase("Vertigo");  // of shots
    return longest;
}

}  // namespace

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
            field.Run(2);
            field.Hero().ReviveTower(1);
            CHECK(field.Until([&] { return field.Brought() == 0; }, false, 12) > 0);
            field.Hero().ResetOnRevive();
            field.Run(4);
            CHECK(field.Hero().Stands());
            CHECK(field.log == "");
        }
    }
}

TEST_CASE("With the Caster set whatever hero's skills hold enemies for longer") {
    LoadGameTables();
    std::set<std::string> seen;
    for (const auto& [hero, tower] : GetData<DataTower>().GetAllTowerDatas()) {
        const auto usual = HoldsOf(hero, {}), longer = HoldsOf(hero, Trial::Gear({{106, 4}}, {}));
        for (const auto& [name, seconds] : usual) {
            CAPTURE(hero);
            CAPTURE(name);
            if (!longer.contains(name)) continue;  // it may not have come to that
            CHECK(longer.at(name) / seconds == doctest::Approx(1.15));
            seen.insert(name);
        }
    }
    CHECK(seen.size() >= 8);
}
