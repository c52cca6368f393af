/*
 * Checks what wearing several pieces of one set adds. The loadouts are built in memory from set,
 * part and quality, without a player file, and go straight to the attribute sum, the fortress
 * sources or the attack conversion.
 */
#include "data/player/equipment/EquipSets.h"

#include <doctest/doctest.h>

#include "data/player/equipment/EquipService.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/GameTables.h"
#include "data/tables/equipment/DataSettingEquipLv.h"

using namespace kelvrax;
using doctest::Approx;

namespace {

constexpr int Epic = 4, Rare = 3;

// Puts together the quality id: set 101, part 11 and quality 4 give (101 * 100 + 11) * 100 + 4 =
// 1011104. Parts count up from 11, and each piece has level 7.
Loadout Wearing(int set, int pieces, int quality = Epic) {
    Loadout loadout;
    for (int part = 11; part < 11 + pieces; ++part)
        loadout.worn.push_back({part, (set * 100 + part) * 100 + quality, 7});
    return loadout;
}

MemberFortressDto Team(const Loadout& loadout) {
    MemberFortressDto fortress;
    AddFortressSources(fortress, loadout, {FortressLayer::Team});
    return fortress;
}

}  // namespace

TEST_CASE("a set counts pieces from epic quality on") {
    LoadGameTables();
    Loadout loadout = Wearing(101, 3);
    // Neither a rare piece of the same set nor an id without a row may raise the count.
    loadout.worn.push_back({14, 1011400 + Rare});
    loadout.worn.push_back({14, 99});
    CHECK(loadout.PiecesOf(101) == 3);
    CHECK(loadout.PiecesOf(102) == 0);
}

TEST_CASE("two hunter pieces give more of what levels are worth, in whole numbers; four strengthen allies") {
    LoadGameTables();
    const auto attack = [](const Loadout& worn) { return EquipService::FindMemberWearEquipAttributeDto(worn).atk; };
    const Loadout one = Wearing(101, 1), two = Wearing(101, 2), four = Wearing(101, 4);
    double expected = 0;
    // Each piece is rounded before adding. With attacks of 12 and 13 that gives 13 + 14 = 27,
    // while rounding the sum of 27.5 would give 28.
    for (const Loadout::Piece& piece : two.worn)
        expected +=
            std::nearbyint(GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(7, piece.qualityId)->Attack * 1.1);
    CHECK(attack(two) == expected);
    CHECK(attack(one) == GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(7, one.worn[0].qualityId)->Attack);
    CHECK(Team(Wearing(101, 3)).dryadAttackAddScale == 0);
    CHECK(Team(four).dryadAttackAddScale == Approx(0.3));
    CHECK(Team(four).dryadHPAddScale == Approx(0.3));
}

TEST_CASE("two poseidon pieces turn health into attack, up to a share of the attack") {
    LoadGameTables();
    // Two pieces turn 1000 health into 20 attack. With 10000 health the extra is 100, a tenth of
    // the attack. Negative health gives 0 and never takes attack away.
    const struct {
        int pieces;
        double health, attack, extra;
    } cases[] = {{1, 1000, 1000, 0}, {2, 1000, 1000, 20}, {4, 10000, 1000, 100}, {2, -5, 1000, 0}};
    for (const auto& [pieces, health, attack, extra] : cases) {
        CAPTURE(health);
        CHECK(EquipSets::GetExtraAttackRatio(Wearing(111, pieces), health, attack) == Approx(extra));
    }
}
