// What comes later than its purchase goes back with it: claims of passes and funds.
#include <doctest/doctest.h>

#include "commerce/passes/ChapterPassController.h"
#include "commerce/passes/DiamondFundController.h"
#include "commerce/passes/PassUltimateController.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/rewards/RewardUtil.h"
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
    // Its free track is taken before. Then it is bought, emptied and paid back, twice over.
    template <class Find>
    static void BuyAndReturn(const std::string& product, Find ladder) {
        Claim(ladder());
        const auto before = Goods();
        for (const std::string order : {"1", "2"}) {
            Pay(order, product);
            Deliver();
            Claim(ladder());
            CHECK(Goods() != before);
            CHECK_FALSE(ladder().HasReward());
            PayBack(order);
            CHECK(Goods() == before);
            CHECK_FALSE(ladder().HasReward());
        }
    }
};

}  // namespace

TEST_CASE("a fund that was emptied and paid back leaves nothing, and pays again to who buys it again") {
    PassShop shop;
    MemberDataManager::SetTalent(1001, 900);
    const DiamondFundController::Stage first{DiamondFundType::Talent, 1};
    PassShop::BuyAndReturn("710", [=] { return DiamondFundController::LadderOf(first); });
    CHECK(PassShop::Gems() > 0);  // of the free track
}

TEST_CASE("a chapter pass goes back with what it brought") {
    PassShop shop;
    PassShop::Run(ChapterPassController::RefreshConfig());
    const auto* pass = ChapterPassController::GetProducts("Normal").at(0);
    PassShop::BuyAndReturn(std::to_string(pass->ProductId),
                           [id = pass->PassId] { return ChapterPassController::LadderOf(id); });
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
        PassShop::Run([]() -> engine::Task<> {
            const PassUltimateController::Settings usual;
            co_await PassUltimateController::ReviceAllRewards(usual);
        }());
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
    PassShop::Pay("3", "131");
    PassShop::Deliver();
    RemotePass.Change([](auto& pass) { pass.StartTime = ServerTimeComponent::GetMillisecondTimestamp() + 60'000; });
    PassShop::PayBack("3");  // the next one has begun since
    CHECK(PassUltimateController::Owns(UltimatePass));
}
