/*
 * Orders packs by name and checks what each hands over: the slime, the diamonds and the state
 * remembered in MemberInfo.
 */
#include "data/player/offers/PackOrders.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberCoins.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/slimes/Slimes.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("a slime's pack brings the gifts with it, unless it was ordered without them") {
    const Player player;
    // With JustTheSlime the result is a single reward and no diamonds. Since the balance is still
    // 0 after this, the 260 below come from the second pack alone.
    CHECK(SetSlimeSpecialPackageOrder("NeprusSlimeSpecialPackage", "order1", SlimePacks::JustTheSlime).size() == 1);
    CHECK(GetTowerInfoById(113)->Unlock);
    CHECK(GetMemberDiamond() == 0);
    CHECK(SetSlimeSpecialPackageOrder("IceSlimeSpecialPackage", "order2").size() > 1);
    CHECK(GetTowerInfoById(108)->Unlock);
    CHECK(MemberInfo::Get().IceSlimeState == 5);
    CHECK(GetMemberDiamond() == 260);
    // An unknown pack name throws, so an order can't pass as fulfilled without giving anything.
    CHECK_THROWS(SetSlimeSpecialPackageOrder("NoSuchPackage", "order3"));
}

TEST_CASE("a pack of the slime town is given and remembered") {
    const Player player;
    SetHomelandRevivalPackageOrder("order1");
    CHECK(GetMemberDiamond() == 520);
    CHECK(MemberInfo::Get().HomelandRevivalState == 5);
}
