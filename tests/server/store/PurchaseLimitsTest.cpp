/*
 * Checks how often a player may buy a limited gift bag, as the client counts it and as the server
 * does. The fixture sends requests through an UnreliableWay, which can pass them, lose their
 * answers or be cut. Buying happens inside a database transaction and leaves an open trade until
 * the server has been told, so the tests wait for the trades to vanish before they ask the server
 * for its count.
 */
#include "data/player/gifts/PurchaseLimits.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "UnreliableWay.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/GameTables.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

const GiftBagEnum Gift = GiftBagEnum::GiftActivity;

struct Buyer : TestServer, PlayerFile {
    Buyer() {
        LoadGameTables();
        SignIn("ann");
        way.mood = UnreliableWay::Passes;
        Requests::SetBaseUrl(way.Url());
        PurchaseLimits::ApplyRemoteLimitList(*Ask(GiftBagApi::GetLimitList));
    }
    static void Buy(const LimitedItem& item, std::optional<std::string> order = {}) {
        DBComponent::Transaction([&] { PurchaseLimits::Purchase(item, 1, order); });
    }
    static bool IsReported() {
        return HttpPeer::WaitFor([] { return Collection<OpenTradeDto>::All().empty(); });
    }
    // Runs the coroutine from ordinary code: the task stores its result through the pointer, and
    // WaitFor goes on until there is one. The item is passed by value, so the task has its own
    // copy across the co_await.
    static PurchaseLimits::Answer Check(const LimitedItem& item) {
        std::optional<PurchaseLimits::Answer> answer;
        const auto ask = [](LimitedItem of, std::optional<PurchaseLimits::Answer>* to) -> engine::Task<> {
            *to = co_await PurchaseLimits::CheckPurchase(of);
        };
        ask(item, &answer).Start();
        REQUIRE(HttpPeer::WaitFor([&] { return answer.has_value(); }));
        return *answer;
    }
    static int OnTheServer(const LimitedItem& item) {
        return Ask(GiftBagApi::GetPurchaseCountList, {false, {item}})->giftBagMemberDtoList.at(0).count;
    }

    // Built after the bases and before the constructor's body, so the server's address is known
    // here and the body can set the mood.
    UnreliableWay way{(*this)->Url()};
};

}  // namespace

TEST_CASE("each player may buy a limited bag so often, and a purchase whose answer is lost counts once") {
    Buyer buyer;
    const LimitedItem bag(Gift, 5401);
    CHECK(PurchaseLimits::Left(bag) == 1);
    CHECK(Buyer::Check(bag) == PurchaseLimits::Allowed);
    buyer.way.mood = UnreliableWay::LosesAnswers;
    Buyer::Buy(bag);
    CHECK(PurchaseLimits::Left(bag) == 0);
    CHECK(HttpPeer::WaitFor([&] { return buyer.way.requests >= 3; }));
    // Lets requests under way end while answers still get lost. SendAgain then repeats a purchase
    // that the server may have counted already, and its count must stay 1.
    HttpPeer::Settle();
    buyer.way.mood = UnreliableWay::Passes;
    OpenTrades::SendAgain();
    CHECK(Buyer::IsReported());
    CHECK(Buyer::OnTheServer(bag) == 1);
    CHECK(Buyer::Check(bag) == PurchaseLimits::Reached);

    TestServer::SignIn("ben");
    PurchaseLimits::ApplyRemoteLimitList({{"GiftActivity", "5401", 1}, {"GiftActivity", "5401", 9}});
    CHECK(PurchaseLimits::Left(bag) == 1);  // the first limit counts
    CHECK(Buyer::Check(bag) == PurchaseLimits::Allowed);
    CHECK(Buyer::Check(LimitedItem(Gift, 101)) == PurchaseLimits::Allowed);  // nobody counts these
    buyer.way.mood = UnreliableWay::IsCut;
    CHECK(Buyer::Check(bag) == PurchaseLimits::NoAnswer);
}

TEST_CASE("counts belong to their span of time, and a refund takes back that of its order") {
    Buyer buyer;
    buyer->SetTime(DateTimeUtility::Parse("2026-05-08 10:00:00"));
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-08 10:00:00"));
    const LimitedItem today = LimitedItem::Today(Gift, 5406);
    Buyer::Buy(today, "order 1");
    Buyer::Buy(today, "order 1");  // told twice
    // Without an order there is nothing to recognise a repetition by, so this counts: 1 for "order
    // 1" and 1 here make 2.
    Buyer::Buy(today);
    CHECK(Buyer::IsReported());
    CHECK(Buyer::OnTheServer(today) == 2);
    // Moves the client's clock alone, which is enough for Today to name another span.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-09 10:00:00"));
    const LimitedItem tomorrow = LimitedItem::Today(Gift, 5406);
    CHECK(PurchaseLimits::Left(tomorrow) == 2);
    CHECK(Buyer::OnTheServer(tomorrow) == 0);
    // An item without a day counts across days: 2 + 0.
    CHECK(Buyer::OnTheServer(LimitedItem(Gift, 5406)) == 2);

    DBComponent::Transaction([] { PurchaseLimits::Refund("order 1"); });
    CHECK(Buyer::IsReported());
    CHECK(Buyer::OnTheServer(today) == 1);
    ServerTimeComponent::Reset();
}
