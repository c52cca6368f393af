/*
 * Builds teams from loadouts and checks the numbers they fight with against the talent and tower
 * tables. A team combines talent values, the slime's own level, bonuses and gifts; layers and a
 * filter chosen by the battle decide which of these count. Single talents can be overwritten
 * afterwards, unless the filter forbids it.
 */
#include "battle/talents/TeamFortress.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"

using namespace kelvrax;
using doctest::Approx;

namespace {

double Value(int talent, int level) {
    return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talent, level)->Attribute;
}

}  // namespace

TEST_CASE("heroes fight with their talents, raised by what each of them brings along") {
    LoadGameTables();
    const std::map<int, int> talents = {{1001, 3}, {1053, 2}, {1020, 1}};
    Loadout arp{.slimeId = 101, .level = 8, .talents = talents, .slimeBonus = 0.5};
    Loadout chilbert{.slimeId = 108, .level = 20, .talents = talents, .slimeBonus = 0.5};
    // The first gift raises a talent the slime has, the second one it lacks, which must stay
    // without effect.
    arp.gifts = {{1053, 0.5, true}, {1063, 1}};
    TeamFortress team({arp, chilbert}, TeamFortress::LayersIn(GameMode::Normal));

    const auto of = [&](int tower) { return *team.GetMemberFortressDtoByTowerId(tower); };
    const auto& towers = GetData<DataTower>();
    // Talent value and level attack are added first, then raised together by the slime bonus of
    // 0.5.
    CHECK(of(101).attack == Approx((Value(1001, 3) + towers.GetTowerLevelData(101, 8).ATK) * 1.5));
    CHECK(of(108).attack == Approx((Value(1001, 3) + towers.GetTowerLevelData(108, 20).ATK) * 1.5));
    CHECK(of(101).burningTime == Approx(Value(1053, 2) * 1.5));
    CHECK(of(101).skillCriticalChance == 0);  // it has no such talent
    CHECK(team.GetMemberFortressDtoByTowerId(102) == nullptr);

    // An addCount of 20 means 20 percent more: 100 would become 120 before other bonuses.
    const TowerTalent more{.addType = 1, .addCount = 20};
    CHECK(team.CombineAttribute(101, 1020, 100, &more) == Approx(team.CombineAttribute(101, 1020, 100) * 1.2));
    // The value is set as it is, without level attack or bonus, and for this slime alone.
    team.SetTalent(101, 1001, 7);
    CHECK(of(101).attack == 7);
    CHECK(of(108).attack != 7);
}

TEST_CASE("a battle may switch talents off, or fix what they are worth") {
    LoadGameTables();
    const Loadout arp{.slimeId = 101, .talents = {{1001, 3}, {1018, 1}}};
    // 1018 is switched off and 1001 is fixed at 12, so the two attempts to set 99 must change
    // nothing.
    TeamFortress team({arp}, TeamFortress::LayersIn(GameMode::GuildRaid), TalentFilter({1018}, {{1001, 12}}));
    team.SetTalent(101, 1001, 99);
    team.SetTalent(101, 1018, 99);
    CHECK(team.GetMemberFortressDtoByTowerId(101)->attack == 12);
    CHECK(team.GetMemberFortressDtoByTowerId(101)->knockBackChance == 0);

    CHECK(TalentFilter::Create(901).IsDisabled(1031));
    CHECK(TalentFilter::Create4GuildRaid(0).IsDisabled(1071));
    CHECK(TalentFilter::Create(101).CanChangeTalent(1031));
    CHECK(TalentFilter::Create4Fbm(0, 1, 1).CanChangeTalent(1031));
}
