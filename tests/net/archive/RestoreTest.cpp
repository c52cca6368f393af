/*
 * Plays a restore against a server that remembers more than the copy does. A copy is taken, the
 * player claims, buys or pays, and then the copy is restored, the shop restarted and MaterialSync
 * brought up to date, in that order. Both tests go through this twice, since a second restore from
 * the same copy must end like the first.
 */
#include <doctest/doctest.h>

#include <thread>

#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/Grant.h"
#include "data/player/store/OrderDataManager.h"
#include "net/MiningApi.h"
#include "net/archive/ArchiveRestore.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

// The quest's name is the grant's code, by which a repeated claim can be recognised. Settle lets
// the server hear of it before the test goes on.
void Claim(const std::string& quest, int gems) {
    Grant grant({}, quest);
    grant.Add(EnumMaterial::gem, gems);
    grant.Commit();
    HttpPeer::Settle();
}
int Gems() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
}
engine::Task<> BuyPotions() {
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, 900, "shop");
    REQUIRE(paid);
    paid.Use([] { MaterialDataManager::AddMaterialCount(4003, 1); });
}

}  // namespace

TEST_CASE("what the server gave since the copy can be taken again, what was taken before can't") {
    GiftShop shop;
    const auto open = [](int metres) { return GiftShop::Ask(ReceiveDeepReward, {metres})->result; };
    GiftShop::Ask(ReportDeep, {200});
    CHECK(open(100) == DeepRespDto::Accepted);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // the moment counts
    const OriginalGameData copy = AssembleDataUtil::Assemble();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    for (int times = 0; times < 2; ++times) {
        // Claimed after the copy was made, so it is accepted again in the second round, while the
        // reward at 100 stays claimed.
        CHECK(open(200) == DeepRespDto::Accepted);
        CHECK(open(200) == DeepRespDto::Claimed);
        REQUIRE(ArchiveRestore::PullGooglePlayGameDataCallback4Trans(copy, 1));
        shop.Restart();
        GiftShop::Run([]() -> engine::Task<> { co_await MaterialSync::Instance().CatchUp(); }());
        CHECK(open(100) == DeepRespDto::Claimed);
    }
}

TEST_CASE("who goes on from an older copy has the gems of that moment, and what was paid for since comes once more") {
    GiftShop shop;
    Claim("quest.1", 1000);
    const OriginalGameData copy = AssembleDataUtil::Assemble();
    GiftShop::Run(BuyPotions());
    Claim("quest.2", 50);
    GiftShop::Pay("1", "5");
    GiftShop::Deliver();
    // 1000 gems less the 900 for the potion leave 100, then come 50 from the quest and 120 from
    // the paid order.
    CHECK(Gems() == 100 + 50 + 120);

    for (int times = 0; times < 2; ++times) {
        REQUIRE(ArchiveRestore::PullGooglePlayGameDataCallback4Trans(copy, 1));
        shop.Restart();
        GiftShop::Run([]() -> engine::Task<> { co_await MaterialSync::Instance().CatchUp(); }());
        CHECK(Gems() == 1000);
        CHECK(MaterialDataManager::GetMaterialCount(4003) == 0);
        Claim("quest.1", 1000);  // was in it
        CHECK(Gems() == 1000);
        Claim("quest.2", 50);
        // The second delivery must add nothing: the order's 120 gems come once for each restore,
        // which makes 1170.
        for (int start = 0; start < 2; ++start) GiftShop::Deliver();
        CHECK(Gems() == 1000 + 50 + 120);
    }
}
