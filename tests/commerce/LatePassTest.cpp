// Battle passes whose payment arrives when the next one has begun.
#include <doctest/doctest.h>

#include "UnreliableWay.h"
#include "commerce/passes/LatePass.h"
#include "commerce/passes/PassUltimateController.h"
#include "data/player/GameInfo.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "store/GiftShop.h"
#include "ui/params/HomeParams.h"

using namespace kelvrax;

namespace {

constexpr const char *Premium = "130", *Ultimate = "131";

struct PassBuyer : GiftShop {
    PassBuyer() {
        ServerTimeComponent::SetServerTime((*this)->Now());
        Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
        MemberDataManager::AddMemberUnlockModelRecord("9");
        RewardUtil::ReviceReward("1015&6200", {});  // four layers
    }
    void EndPass() {
        const DateTime end = DateTimeUtility::FromUnixTimeSeconds(RemotePass.Get().EndTime / 1000 + 5);
        (*this)->SetTime(end);
        ServerTimeComponent::SetServerTime(end);
    }
    void BeginNext() {
        EndPass();
        Run(BattlePassController::CheckAndGetRemoteBattlePassInfo());
        CHECK(BattlePassController::HasActiveBattlePass());
    }
    // On its page, and the game never hears whether it was paid.
    static void BuyUnheard(const char* button) {
        const std::string server = Requests::BaseUrl();
        UnreliableWay way(server);
        Requests::SetBaseUrl(way.Url());
        OpenUIForm(EnumUIForm::HomeBattlePass2, UIPassUltimateParam{});
        GetUIForm(EnumUIForm::HomeBattlePass2)->Find<engine::Button>(button)->Click();
        way.mood = UnreliableWay::LosesAnswers;
        GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
        HttpPeer::Settle();
        engine::UIForms::CloseAll();
        Requests::SetBaseUrl(server);
    }
    static void TakeUnclaimed() {
        Run([]() -> engine::Task<> { co_await BoughtPass::GiveUnclaimed(); }());
    }
};

}  // namespace

TEST_CASE("A battle pass brings the same when its payment arrives late, and the next one stays on sale") {
    for (const char* button : {"btnPreActivate", "btnUltActivate"}) {
        CAPTURE(std::string(button));
        std::map<std::string, std::int64_t> inTime;
        for (const std::string arrives : {"in time", "between two passes", "during the next one", "after two more"}) {
            CAPTURE(arrives);
            PassBuyer buyer;
            const auto before = PassBuyer::Goods();
            PassBuyer::BuyUnheard(button);
            if (arrives == "in time") PassBuyer::Deliver();
            engine::UIForms::CloseAll();
            buyer.EndPass();
            if (arrives == "between two passes") PassBuyer::Deliver();
            buyer.BeginNext();
            if (arrives == "after two more") buyer.BeginNext();
            PassBuyer::Deliver();
            CHECK_FALSE(PassUltimateController::Owns(PremiumPass));
            CHECK_FALSE(PassUltimateController::Owns(UltimatePass));
            CHECK_FALSE(HasUIForm(EnumUIForm::CongratulateBattlePass));
            PassBuyer::TakeUnclaimed();
            if (inTime.empty()) inTime = PassBuyer::Goods();
            CHECK(PassBuyer::Goods() == inTime);
            CHECK(inTime != before);
        }
    }
}

TEST_CASE("The refund of a late battle pass takes what it has brought, or was to bring, and nothing of the next one") {
    for (const bool isGiven : {true, false}) {
        CAPTURE(isGiven);
        PassBuyer buyer;
        const std::string first = LatePass::OnSale();
        buyer.BeginNext();
        PassBuyer::Pay("new", Premium, LatePass::OnSale());
        PassBuyer::Deliver();
        const auto claim = [] {
            PassBuyer::Run([]() -> engine::Task<> { co_await PassUltimateController::ReviceAllRewards(); }());
        };
        PassBuyer::Pay("late", Premium, first);
        PassBuyer::Deliver();
        CHECK(BoughtPass::HasUnclaimed());
        claim();
        const auto before = PassBuyer::Goods();
        if (isGiven) PassBuyer::TakeUnclaimed();
        CHECK((PassBuyer::Goods() != before) == isGiven);
        PassBuyer::PayBack("late");
        PassBuyer::TakeUnclaimed();
        CHECK(PassBuyer::Goods() == before);
        CHECK(PassUltimateController::Owns(PremiumPass));
        PassBuyer::PayBack("new");
        CHECK(PassBuyer::Goods() != before);
        CHECK_FALSE(PassUltimateController::Owns(PremiumPass));
    }
}

TEST_CASE(
    "A late payment opens the next battle pass for who has paid twice, and where the order doesn't say for which") {
    for (const bool isSecond : {true, false}) {
        CAPTURE(isSecond);
        PassBuyer buyer;
        const std::string sold = isSecond ? LatePass::OnSale() : "";
        if (isSecond) PassBuyer::Pay("1", Ultimate, sold);
        PassBuyer::Deliver();
        buyer.BeginNext();
        PassBuyer::Pay("2", Ultimate, sold);
        PassBuyer::Deliver();
        CHECK(PassUltimateController::Owns(UltimatePass));
        PassBuyer::PayBack("2");
        CHECK_FALSE(PassUltimateController::Owns(UltimatePass));
    }
}

TEST_CASE("Nobody pays for a battle pass that has ended while the store asked") {
    PassBuyer buyer;
    OpenUIForm(EnumUIForm::HomeBattlePass2, UIPassUltimateParam{});
    GetUIForm(EnumUIForm::HomeBattlePass2)->Find<engine::Button>("btnPreActivate")->Click();
    buyer.BeginNext();
    GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
    HttpPeer::Settle();
    PassBuyer::Deliver();
    CHECK(Collection<OrderRecord>::All().empty());
}
