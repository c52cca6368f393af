/*
 * Buys talents for silver during a battle and compares prices, levels and slime numbers with the
 * game tables. Each case builds its own team and shop. The shop works on that team, so a purchase
 * made through it shows up in the team's attributes, and the offers are read back from the shop
 * afterwards.
 */
#include "battle/talents/TalentShop.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTalents.h"

using namespace kelvrax;
using doctest::Approx;

namespace {

const auto& Levels() {
    return GetData<DataSettingTalent>();
}
// Price of the levels after above, up to and including upTo: (1001, 1, 2) is the second step
// alone.
int Silver(int talent, int above, int upTo) {
    return static_cast<int>(Levels().GetTotalSilverByTalent(talent, above, upTo));
}

// The shop is built while the team is still empty, because the constructor's body runs after the
// members are set up. Tables must be loaded before the team is filled, and the offers initialised
// after that.
struct Battle {
    explicit Battle(std::map<int, int> talents) {
        LoadGameTables();
        team = TeamFortress({{.slimeId = 101, .level = 8, .talents = talents},
                             {.slimeId = 106, .level = 150, .stars = 5, .talents = talents}},
                            TeamFortress::LayersIn(GameMode::Normal));
        shop.InitUnLockTalentsCommon(false);
    }
    const GameTalentDto& Of(int talent, int tower = 101) const { return *shop.GetGameTalentDto(tower, talent); }

    TeamFortress team;
    TalentShop shop{team};
};

}  // namespace

TEST_CASE("silver raises a talent of the whole team, and its price counts what this battle has bought") {
    Battle battle({{1001, 40}, {1020, 7}});
    CHECK(battle.Of(1030).talentLv == 1);  // everybody has it
    CHECK(battle.shop.GetGameTalentDto(101, 1002) == nullptr);
    // The talent stands at level 40, yet the price is that of step 1: prices follow the purchases
    // of this battle, not the level.
    CHECK(battle.Of(1001).unlockSliver == Silver(1001, 0, 1));

    const double before = battle.team.GetMemberFortressDtoByTowerId(106)->attack;
    const double promised = battle.Of(1001, 106).nextAttribute;
    CHECK(battle.shop.UpgradeTalentCommon(1001, 1));
    CHECK(battle.team.GetMemberFortressDtoByTowerId(106)->attack == Approx(promised));
    CHECK(promised > before);
    CHECK(battle.Of(1001).talentLv == 41);
    CHECK(battle.Of(1001).unlockSliver == Silver(1001, 1, 2));

    battle.shop.RefreshUnLockTalentsCommon(TalentsIncreaseEnum::Ten);
    // One step is already bought, so a bundle of ten covers steps 2 to 11.
    CHECK(battle.Of(1001).unlockSliver == Silver(1001, 1, 11));
    CHECK(battle.Of(1001).nextAttribute > battle.Of(1001).attribute);

    // Starting the shop anew drops what was bought: level and attack return to what the team
    // brought along.
    battle.shop.InitUnLockTalentsCommon(false);
    CHECK(battle.Of(1001).talentLv == 40);
    CHECK(battle.team.GetMemberFortressDtoByTowerId(106)->attack == Approx(before));
}

TEST_CASE("nobody pays for levels beyond the last one") {
    // 10'000 is beyond the table, so the level is cut to the last one.
    Battle battle({{1001, 1}, {1002, 10'000}});
    const int last = battle.Of(1002).talentLv;
    CHECK(last == battle.shop.MaxLevel(battle.Of(1002)));
    CHECK(battle.Of(1002).unlockSliver == 0);
    CHECK_FALSE(battle.shop.UpgradeTalentCommon(1002, 1));
    CHECK_FALSE(battle.shop.UpgradeTalentCommon(4711, 1));

    // A bundle that is too large still succeeds, but only the steps that exist are counted.
    CHECK(battle.shop.UpgradeTalentCommon(1001, 99'999));
    CHECK(battle.Of(1001).talentLv == battle.shop.MaxLevel(battle.Of(1001)));
    CHECK(battle.Of(1001).upgradeCount == battle.Of(1001).talentLv - 1);
}

TEST_CASE("a discount bought in the battle counts for all talents from then on") {
    Battle battle({{1001, 1}, {1034, 1}});
    const int full = Silver(1001, 0, 50);
    battle.shop.RefreshUnLockTalentsCommon(TalentsIncreaseEnum::Fifty);
    battle.shop.UpgradeTalentCommon(1034, 20);
    const double discount = battle.team.GetMemberFortressDtoByTowerId(101)->discountofCoinPrice;
    REQUIRE(discount > 0);
    // Rounded up once, over the sum of fifty steps.
    const int all = static_cast<int>(std::ceil((1 - discount) * full));
    CHECK(battle.Of(1001).unlockSliver == all);
    battle.shop.RefreshUnLockTalentsCommon(TalentsIncreaseEnum::One);
    int oneByOne = 0;
    // Bought singly, the fifty steps must cost exactly as much as the bundle, so rounding may not
    // add silver at each step.
    for (int level = 0; level < 50; ++level) {
        oneByOne += battle.Of(1001).unlockSliver;
        battle.shop.UpgradeTalentCommon(1001, 1);
    }
    CHECK(oneByOne == all);
}

TEST_CASE("what a hero's skills add to its talents is its own") {
    Battle battle({{1001, 1}, {1020, 7}});
    // Health in battle divided by what talent 1020 alone yields for this slime. 1 means that
    // nothing else has been added.
    const auto raised = [&](int tower) {
        const double health = Levels().GetSettingTalentDtoFromMap(1020, 7)->Attribute;
        return battle.team.GetMemberFortressDtoByTowerId(tower)->health /
               battle.team.CombineAttribute(tower, 1020, health);
    };
    CHECK(raised(101) == Approx(1));
    CHECK(raised(106) > 1.05);
}
