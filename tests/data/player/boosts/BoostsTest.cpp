/*
 * Checks the game speed, gold bonus and treasure offers that a player gets from cards, bought
 * goods and server time. Each case builds a Player, which loads the tables and sets the clock to
 * Start, then changes what the player has and reads the result back. Purchases, cards and the
 * clock stay in force until a later step changes them, so the order of steps matters.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/boosts/AdventurePrivilege.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

constexpr std::int64_t Start = 1'714'557'600;  // 2024-05-01 10:00:00

struct Player : PlayerFile {
    Player() {
        LoadGameTables();
        SetNow(0);
    }
    // Counts seconds from Start, not from the previous call: SetNow(1800) followed by SetNow(7199)
    // stands at Start + 7199.
    static void SetNow(std::int64_t later) {
        ServerTimeComponent::SetServerTime(DateTimeUtility::FromUnixTimeSeconds(Start + later));
    }
};

}  // namespace

TEST_CASE("the highest speed is what goods, time and cards allow") {
    const Player player;
    CHECK(GetNowSpeed() == 2);
    AdventurePrivilege.Set({.NomalExpiryDate = "2024-05-02"});
    CHECK(GetNowSpeed() == 2);  // only later areas know the card
    GetData<DataTower>().InitServerType(2);
    CHECK(GetNowSpeed() == 3);
    AdventurePrivilege.Set({.NomalExpiryDate = "2024-05-01"});  // its last day was yesterday
    CHECK(GetNowSpeed() == 2);
    AdventurePrivilege.Set({.MediumExpiryDate = "9999-12-31"});
    CHECK(GetNowSpeed() == 5);
    CHECK(GetAdventurePrivilegeCardRemoveAdsGoods());
    // The card and the server type are put back first, so that the speeds 3 and 5 below can come
    // from the goods alone.
    AdventurePrivilege.Remove();
    GetData<DataTower>().InitServerType(1);

    RewardUtil::ReviceReward("11008&1", {});
    CHECK(GetNowSpeed() == 3);
    CHECK(MemberInfo::Get().GameSpeed == 3);
    RewardUtil::ReviceReward("9002&1", {});
    CHECK(GetNowSpeed() == 5);
    CHECK(MemberInfo::Get().GameSpeed == 5);
}

TEST_CASE("bought hours of speed follow each other, and don't slow anybody down") {
    const Player player;
    AddSlimeTown5xSpeedTime(3600);
    Player::SetNow(1800);
    // Half of the first hour is left here, and the new hour is added to its end: 3600 + 3600 =
    // 7200, not 1800 + 3600 = 5400.
    AddSlimeTown5xSpeedTime(3600);
    SetHaveSlimeTown3xSpeedGoods(true);
    CHECK(MemberInfo::Get().GameSpeed == 5);
    Player::SetNow(7199);
    CHECK(GetNowSpeed() == 5);
    CHECK(GetMember5XSpeedOneDaySpeedStatus());
    Player::SetNow(7200);
    CHECK(GetNowSpeed() == 3);
    AddSlimeTown5xSpeedTime(60);
    CHECK(GameInfo::Get().SlimeTown5xSpeedOneDayTime == Start + 7260);
}

TEST_CASE("a day of more gold begins anew with each purchase") {
    const Player player;
    SetSlimeTownGoldBonus5Time();
    Player::SetNow(3600);
    // The second purchase replaces the end of the first, so the bonus stops at 3600 + 86400 and
    // not after two days.
    SetSlimeTownGoldBonus5Time();
    Player::SetNow(3600 + 86399);
    CHECK(HaveSlimeTownGoldBonus5Time());
    Player::SetNow(3600 + 86400);
    CHECK_FALSE(HaveSlimeTownGoldBonus5Time());
}

TEST_CASE("digging for treasure is offered now and then, from wave 30 of the second world on") {
    const Player player;
    const auto offers = [](int wave) {
        SetMaxMave(2, wave);
        int count = 0;
        for (int i = 0; i < 500; ++i) count += CheckPopDigForTreasure();
        return count;
    };
    UnLockWorld(2);
    CHECK(offers(29) == 0);
    const int offered = offers(30);
    // With 500 tries the bounds accept a chance between about 8 and 40 percent, wide enough for
    // random draws.
    CHECK(offered > 40);
    CHECK(offered < 200);
}
