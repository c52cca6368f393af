/*
 * Plays the top-up event through from a player's side: move to a moment of the event, pay orders,
 * refresh, claim tiers, and compare the tiers as a short string of states. Customer wraps the
 * static controller calls, so the tests share the game's own state and the order of steps matters:
 * a payment shows in a tier only after the refresh that States() makes. The later tests repeat
 * this with a full disk and with a server that has forgotten the claims.
 */
#include "data/player/offers/RechargeActivityController.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "LostServerEnd.h"
#include "data/player/events/EventRun.h"
#include "data/player/offers/MemberRechargeApi.h"
#include "data/player/offers/MemberRechargeController.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/events/FileEvents.h"
#include "net/MailApi.h"
#include "server/Calendar.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

using Activity = RechargeActivityController;

struct Customer : GiftShop {
    // NextMoment searches from the present time, so "topUp+1h" asked for after the end of one
    // event leads into the next event and not back to the first.
    void GoTo(const char* moment) {
        const DateTime time = server::Calendar::Get().NextMoment(moment, (*this)->Now());
        (*this)->SetTime(time);
        // The game's server time is kept apart from the time set above. Both must get the same
        // moment, or the two sides would disagree on whether the event is on.
        ServerTimeComponent::SetServerTime(time);
    }
    // Refreshes first, then gives one sign for each tier in list order: '+' claimed, 'o' ready to
    // claim, '.' anything else. "oo...." means that the first two of six can be claimed; an empty
    // text means that the panel has no tiers.
    static std::string States() {
        Run(Activity::Refresh());
        std::string states;
        for (const RechargeActivityItemDto& tier : Activity::Panel().itemList)
            states += tier.status == TopUpStatusClaimed ? '+' : tier.status == TopUpStatusCanClaim ? 'o' : '.';
        return states;
    }
    static std::size_t Claim(int tier, std::vector<RewardsDto> goods = {}) {
        std::size_t given = 0;
        // The lambda captures nothing: a coroutine keeps its parameters in its own frame, but
        // captures would stay in the lambda object. Only the count goes by pointer, and it is read
        // right after Run, so the task has to be finished by then.
        const auto claim = [](int id, std::vector<RewardsDto> goods, std::size_t* count) -> engine::Task<> {
            const auto claimed = co_await Activity::Claim(id, goods);
            *count = claimed.Rewards.size();
        };
        Run(claim(tier, std::move(goods), &given));
        return given;
    }
    static bool HasIcon() { return MemberDataManager::IsUnlocked("RechargeActivity"); }
};

}  // namespace

TEST_CASE("what is paid while the top-up event is on opens its gifts, each once, and the next one begins anew") {
    Customer customer;
    customer.GoTo("topUp-1h");
    CHECK(Customer::States().empty());
    customer.GoTo("topUp+1h");
    // Five orders under different ids make 30 yuan in all, which opens the first two tiers.
    for (const char* order : {"1", "2", "3", "4", "5"}) Customer::Pay(order, "60");  // 6 yuan each
    CHECK(Customer::States() == "oo....");
    CHECK(Activity::HasReward());
    // Tier 3 is still '.', so claiming it gives no rewards.
    CHECK(Customer::Claim(3) == 0);
    CHECK(Customer::Claim(2) == 2);
    CHECK(Customer::Claim(1, {RewardUtil::GetMaterialReward(4002, 7)}) == 1);  // the player's choice in it
    // At least 7, so that a stock held before the claim doesn't matter.
    CHECK(MaterialDataManager::GetMaterialCount(4002) >= 7);
    CHECK_FALSE(Activity::HasReward());
    CHECK(Customer::States() == "++....");

    MemberDataManager::AddMemberUnlockModelRecord("2004");
    // Called only for its refresh; the icon is looked for after it.
    Customer::States();
    CHECK(Customer::HasIcon());
    customer.GoTo("topUp.end+1h");
    CHECK_FALSE(Runs::Find(Activity::Event).IsOn());
    customer.GoTo("topUp+1h");
    // Neither the payments nor the claims of the last event count here: "++...." has become six
    // closed tiers.
    CHECK(Customer::States() == "......");
    CHECK_FALSE(Customer::HasIcon());  // it is to be presented once more
}

TEST_CASE("while the disk is full nobody is asked about it each time that the game looks at a new top-up event") {
    FaultyDisk disk;
    Customer customer;
    customer.GoTo("topUp+1h");
    int questions = 0;  // that come at once
    const auto asked = engine::Events::Subscribe<FileTroubleEventArgs>(
        [&](const FileTroubleEventArgs& trouble) { questions += !trouble.isTriedAgain; });
    // The same customer looks twice, first with the fault and then without it, so a failed look
    // must not spoil the next one.
    for (const auto fault : {FaultyDisk::Full, FaultyDisk::None}) {
        disk.Set(fault);
        const std::string states = Customer::States();
        // Hands out the waiting events, so that a trouble raised by States() is counted before the
        // check at the end.
        engine::Events::Dispatch();
        // Proves that the fault was really met, and that the empty states come from it.
        CHECK(disk.Happened() == (fault == FaultyDisk::Full));
        CHECK(states.empty() == (fault == FaultyDisk::Full));
    }
    CHECK(questions == 0);
}

TEST_CASE("a top-up gift comes from its page or by letter, also when the server has lost the file that says so") {
    Customer customer;
    // Moves both times by a span, counted from the server time, where GoTo looks for a named
    // moment.
    const auto goOn = [&](std::chrono::days later) {
        const DateTime time = ServerTimeComponent::GetServerTime() + later;
        customer->SetTime(time);
        ServerTimeComponent::SetServerTime(time);
    };
    customer.GoTo("topUp+1h");
    MemberInfo::Change(
        [](MemberInfoDto& member) { member.NewBieUnlockDate = ServerTimeComponent::GetServerTimeStr(); });
    for (const char* order : {"1", "2", "3", "4", "5"}) Customer::Pay(order, "60");
    // Taken after the payments and before the claims, so that the claims made below are what gets
    // lost.
    const auto loseEnd = Remember(customer);
    goOn(std::chrono::days(0));
    REQUIRE(Customer::States() == "oo....");
    Customer::Run(MemberRechargeController::RefreshPanelData());
    for (const int tier : {1, 2}) {
        CHECK(Customer::Claim(tier) > 0);
        Customer::Run([](int id) -> engine::Task<> { co_await MemberRechargeController::ClaimTopUpReward(id); }(tier));
    }
    loseEnd();
    // Long after the claims, what the server believes to be unclaimed comes by letter.
    goOn(std::chrono::days(60));

    // Noted before a letter is opened: all four gifts were already taken on their pages, so the
    // letters must add nothing to this.
    const auto goods = Customer::Goods();
    const std::vector<MailItemDto> letters = TestServer::Ask(MailApi::GetMails)->value().list;
    const auto isGift = [](const MailItemDto& letter) { return letter.mailId.starts_with("topUp."); };
    // Tiers 1 and 2, each claimed above from two controllers, make four gifts.
    CHECK(std::ranges::count_if(letters, isGift) == 4);
    for (const MailItemDto& letter : letters)
        if (isGift(letter)) OpenTrades::Open(MailApi::ReceiveMail.path, rec::ToJson(MailApi::One{letter.mailId}));
    Customer::SignIn("ann");
    OpenTrades::SendAgain();
    // The goods may be compared only when no letter's trade is open any more; earlier, a late
    // answer could still change them.
    REQUIRE(HttpPeer::WaitFor([] { return !OpenTrades::HasOpen(MailApi::ReceiveMail.path); }));
    CHECK(Customer::Goods() == goods);
}
