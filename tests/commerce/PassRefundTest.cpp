// What comes later than its purchase goes back with it: claims of passes and funds.
#include <doctest/doctest.h>

#include "commerce/cards/AdventurePrivilegeController.h"
#include "commerce/passes/ChapterPassController.h"
#include "commerce/passes/DiamondFundController.h"
#include "commerce/passes/PassUltimateController.h"
#include "data/player/GameInfo.h"
#include "data/player/offers/NewbiePack.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/LifetimeSupplyCard.h"
#include "data/player/store/ShopPurchases.h"
#include "data/player/talents/Talents.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

struct PassShop : GiftShop {
    PassShop() { DiamondFundController::IsFundEnabled = true; }
    ~PassShop() { DiamondFundController::IsFundEnabled = false; }

    static int Gems() { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); }
    static void Claim(Ladder ladder) {
        Run([](Ladder all) -> engine::Task<> { co_await all.ClaimAll(); }(std::move(ladder)));
    }
    // What is free is taken before. Then it is bought, emptied and paid back, twice over.
    static void BuyAndReturn(const std::string& product, const std::function<void()>& claim) {
        claim();
        const auto before = Goods();
        for (const std::string order : {"1", "2"}) {
            Pay(order, product);
            Deliver();
            claim();
            CHECK(Goods() != before);
            PayBack(order);
            claim();
            CHECK(Goods() == before);
        }
        CheckPaidTwice(product, claim);
    }
    // The answer to the first payment was lost. Either can be paid back first; the other one still pays for all.
    static void CheckPaidTwice(const std::string& product, const std::function<void()>& claim) {
        const auto before = Goods();
        for (const auto& [first, second] : std::map<std::string, std::string>{{"a1", "a2"}, {"b2", "b1"}}) {
            CAPTURE(first);
            for (const std::string& order : {std::min(first, second), std::max(first, second)}) {
                Pay(order, product);
                Deliver();
            }
            claim();
            const auto bought = Goods();
            CHECK(bought != before);
            PayBack(first);
            claim();
            CHECK(Goods() == bought);
            PayBack(second);
            CHECK(Goods() == before);
        }
    }
};

}  // namespace

TEST_CASE("a fund that was emptied and paid back leaves nothing, and pays again to who buys it again") {
    PassShop shop;
    MemberDataManager::SetTalent(1001, 900);
    const DiamondFundController::Stage first{DiamondFundType::Talent, 1};
    PassShop::BuyAndReturn("710", [=] { PassShop::Claim(DiamondFundController::LadderOf(first)); });
    CHECK(PassShop::Gems() > 0);  // of the free track
}

TEST_CASE("a chapter pass goes back with what it brought") {
    PassShop shop;
    PassShop::Run(ChapterPassController::RefreshConfig());
    const auto* pass = ChapterPassController::GetProducts("Normal").at(0);
    PassShop::BuyAndReturn(std::to_string(pass->ProductId),
                           [id = pass->PassId] { PassShop::Claim(ChapterPassController::LadderOf(id)); });
}

TEST_CASE("the newcomers' pack goes back with the days that were taken") {
    PassShop shop;
    PassShop::BuyAndReturn("28", [] {
        MemberDataManager::ClaimNewbiePack();
        HttpPeer::Settle();
    });
}

TEST_CASE("what is owned for good stays with who paid for it twice and got one payment back") {
    PassShop shop;
    const struct {
        EnumStore sold;
        std::function<bool()> owns;
    } all[] = {
        {EnumStore::RemoveAds, [] { return GameInfo::Get().HaveRemoveAdsGoods; }},
        {EnumStore::LifetimeSupplyCard, LifetimeSupplyCardController::IsCardValid},
        {EnumStore::AdventurePrivilege_Super, AdventurePrivilegeController::ShouldShowAdventureCardEntryAsOwned}};
    for (const auto& [sold, owns] : all) {
        const std::string product = GetData<DataStore>().GetData(sold)->ProductId;
        CAPTURE(product);
        for (const char* order : {"1", "2"}) {
            PassShop::Pay(product + order, product);
            PassShop::Deliver();
        }
        PassShop::PayBack(product + "2");
        CHECK(owns());
        PassShop::PayBack(product + "1");
        CHECK_FALSE(owns());
        CHECK(PassShop::Gems() == 0);
    }
}

TEST_CASE("the refund of gems brings back the bonus of their first purchase") {
    PassShop shop;
    for (const char* order : {"1", "2"}) {
        PassShop::Pay(order, "5");
        PassShop::Deliver();
        CHECK(PassShop::Gems() == 60 + 60);
        CHECK_FALSE(MemberDataManager::HasExtraDiamonds("5"));
        PassShop::PayBack(order);
        CHECK(PassShop::Gems() == 0);
        CHECK(MemberDataManager::HasExtraDiamonds("5"));
    }
}

TEST_CASE("the battle pass goes back with its claims and boxes; a refund of the last one takes nothing of this one") {
    PassShop shop;
    ServerTimeComponent::SetServerTime(shop->Now());
    PassShop::Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
    MemberDataManager::AddMemberUnlockModelRecord("9");
    RewardUtil::ReviceReward("1015&70000", {});
    const auto claim = [] {
        PassShop::Run([]() -> engine::Task<> { co_await PassUltimateController::ReviceAllRewards(); }());
    };
    claim();
    const int free = PassShop::Gems();
    for (const std::string order : {"1", "2"}) {
        PassShop::Pay(order, "131");
        PassShop::Deliver();
        claim();
        RewardUtil::ReviceReward("1015&2000", {});
        CHECK(PassUltimateController::ReviceExtraRewards(1).size() > 0);
        CHECK(PassShop::Gems() > free);
        PassShop::PayBack(order);
        CHECK(PassShop::Gems() == free);
        CHECK_FALSE(PassUltimateController::Owns(UltimatePass));
    }
    PassShop::CheckPaidTwice("131", claim);
    PassShop::Pay("3", "131");
    PassShop::Deliver();
    RemotePass.Change([](auto& pass) { pass.StartTime = ServerTimeComponent::GetMillisecondTimestamp() + 60'000; });
    PassShop::PayBack("3");  // the next one has begun since
    CHECK(PassUltimateController::Owns(UltimatePass));
}
