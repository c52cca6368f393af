/*
 * Plays one yearly event from its first draw to the next year's run. Each case builds a Summoner,
 * which sets the clock inside the event of 2026, begins it and hands out 100 tickets. From there a
 * case moves time either with GoTo, where the player takes notice of the event, or with HearAt,
 * where only the configuration is fetched. Orders are paid, delivered and paid back through the
 * GiftShop base, and claims of milestones and pass both run through Ladder. The cases read
 * balances only after their requests have settled.
 */
#include "data/player/events/SummonEvent.h"

#include <doctest/doctest.h>

#include "UnreliableWay.h"
#include "data/player/Dots.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/MemberTasks.h"
#include "framework/PlayerWork.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftShop.h"
#include "ui/home/SpecialUnlockHandler.h"

using namespace kelvrax;

namespace {

// Bound by reference, so the cases act on the very object behind SummonEvent::Christmas and not on
// a copy.
const SummonEvent& event = SummonEvent::Christmas;

// GoTo and HearAt need an instance because they set the clock of this shop's own server; the other
// helpers are static and work on the game's shared managers.
struct Summoner : GiftShop {
    // The date matters to the cases: the pass finds three days reached on it. The 100 tickets are
    // the sum from which the draw cases subtract.
    Summoner() {
        GoTo("2026-12-16 10:00:00");
        TaskComponent::Instance();
        MaterialDataManager::AddMaterialCount(event.ticket, 100);
        // Lets what the set-up has started come to rest, so that a case which changes the base URL
        // or ends the game doesn't catch it half way.
        HttpPeer::Settle();
    }
    // The time and the configuration must be in place before Begin looks at them, and the renewal
    // is awaited last, so the event is settled when this returns.
    void GoTo(const char* time) {
        HearAt(time);
        event.Begin();
        Run(Renew());
    }
    // The shop's server and the game get the same moment; with only one of them moved, they would
    // disagree about which run is open. The configuration is fetched after both, so that it is the
    // one for the new time.
    void HearAt(const char* time) {
        const DateTime moment = DateTimeUtility::Parse(time);
        (*this)->SetTime(moment);
        ServerTimeComponent::SetServerTime(moment);
        Run(EventBaseDataManager::RefreshEventConfigs());
    }
    static engine::Task<> Renew() { co_await event.Renew(); }

    static int Tickets() { return MaterialDataManager::GetMaterialCount(event.ticket); }
    static void Draw(int count) {
        event.Draw(count);
        // Callers read the tickets and drawCount right after this, so nothing may be under way
        // when it returns.
        HttpPeer::Settle();
    }
    // Counts rewards, not steps or amounts: at ten draws two milestones are due, yet the claim
    // returns 3.
    static int Claim(const Ladder& ladder) {
        int count = 0;
        // The lambda captures nothing, because captures would live in the lambda object while
        // parameters are kept in the coroutine's frame. The count is written through a pointer, so
        // it has to live until Run is done.
        const auto claim = [](const Ladder& from, int* given) -> engine::Task<> {
            const auto rewards = co_await from.ClaimAll();
            *given = static_cast<int>(rewards.size());
        };
        Run(claim(ladder, &count));
        return count;
    }
};

}  // namespace

TEST_CASE("Wherever a summon breaks off, its tickets and prizes belong together") {
    Summoner summoner;
    Summoner::Draw(1);
    // Breaks a draw of ten off at the first write, then at the second, and so on to the eighth.
    // Should a draw need fewer writes than that, it just goes through and nothing is caught.
    for (int write = 1; write <= 8; ++write) {
        CAPTURE(write);
        const int hats = MaterialDataManager::GetMaterialCount(event.coin);
        Summoner::EndAtWrite(write);
        try {
            Summoner::Draw(10);
        } catch (const std::exception&) {  // the game has ended
        }
        // The break is lifted before the restart, since starting and sending again may write as
        // well.
        Summoner::EndAtWrite(0);
        summoner.Restart();
        OpenTrades::SendAgain();
        HttpPeer::Settle();
        Summoner::Run(Summoner::Renew());
        // Compares tickets with the counted draws, so either outcome of a broken draw is fine as
        // long as both sides agree: with the first draw and three tens counted, drawCount is 31
        // and 69 tickets must be left.
        CHECK(Summoner::Tickets() == 100 - event.Data().drawCount);
        CHECK(MaterialDataManager::GetMaterialCount(event.coin) >= hats);
        CHECK_FALSE(OpenTrades::HasOpen("/eventBase/christmasDraw"));
    }
    // Keeps the loop from passing with draws that are simply dropped each time. With tens that
    // count whole, more than 50 takes at least five of the eight.
    CHECK(event.Data().drawCount > 50);
}

TEST_CASE("An answer that comes late takes nothing from what was reached since") {
    Summoner summoner;
    UnreliableWay way(summoner->Url());
    Requests::SetBaseUrl(way.Url());
    // Only the answer gets lost: the shop still carries out the ten, which is why one more draw
    // leads to 11 and not to 1.
    way.mood = UnreliableWay::LosesAnswers;
    Summoner::Draw(10);
    way.mood = UnreliableWay::Passes;
    Summoner::Draw(1);
    REQUIRE(event.Data().drawCount == 11);
    // Asks again for the ten, whose answer knows nothing of the single draw after it. Taking that
    // older state over would set the count back, and carrying the ten out twice would cost ten
    // more tickets.
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    CHECK(event.Data().drawCount == 11);
    CHECK(Summoner::Tickets() == 100 - 11);
}

TEST_CASE("Milestones give all that they promise, once in each run") {
    Summoner summoner;
    Summoner::Draw(10);
    CHECK(event.Milestones().Due().size() == 2);
    CHECK(Summoner::Claim(event.Milestones()) == 3);  // gems and a frame, and keys
    CHECK(Summoner::Claim(event.Milestones()) == 0);

    // The same run is Late on 28 December and Unknown by June. In the next December the draws
    // start from zero, so the same ten draws make the same three rewards due once more.
    summoner.GoTo("2026-12-28 10:00:00");
    CHECK(event.Run().Now() == EventRun::Late);
    summoner.GoTo("2027-06-01 10:00:00");
    CHECK(event.Run().Now() == EventRun::Unknown);
    summoner.GoTo("2027-12-21 10:00:00");
    CHECK(event.Data().drawCount == 0);
    CHECK(event.Milestones().Due().empty());
    Summoner::Draw(10);
    CHECK(Summoner::Claim(event.Milestones()) == 3);
}

TEST_CASE("The pass pays for the days so far, goes back with its order, and ends with its run") {
    Summoner summoner;
    CHECK(Summoner::Claim(event.Pass()) == 3);  // the free ones of three days
    // Noted after the free claims, so the comparison after the refund concerns only what the paid
    // track brought; the free rewards stay.
    const auto before = Summoner::Goods();
    Summoner::Pay("1", "540");
    Summoner::Deliver();
    CHECK(event.HasPass());
    CHECK(Summoner::Claim(event.Pass()) == 3);
    CHECK(Summoner::Goods() != before);
    Summoner::PayBack("1");
    CHECK_FALSE(event.HasPass());
    CHECK(Summoner::Goods() == before);

    const auto buy = [](const char* order) {
        Summoner::Pay(order, "540");
        Summoner::Deliver();
        CHECK(event.HasPass());
    };
    for (const char* order : {"2", "3"}) buy(order);
    Summoner::PayBack("3");
    CHECK(event.HasPass());           // the other one still pays for it
    CHECK(event.Pass().HasReward());  // once more, for the new order
    // A new run: the order from last year no longer counts, and as only one day is reached, the
    // free track gives one reward.
    summoner.GoTo("2027-12-20 10:00:00");
    CHECK_FALSE(event.HasPass());
    CHECK(Summoner::Claim(event.Pass()) == 1);
    buy("4");
    Summoner::PayBack("2");  // last year's
    CHECK(event.HasPass());
}

TEST_CASE("A refund between two events takes what the last pass brought, also from who has paid for an earlier one") {
    Summoner summoner;
    Summoner::Pay("1", "540");
    Summoner::Deliver();
    summoner.GoTo("2027-12-20 10:00:00");
    Summoner::Claim(event.Pass());
    // Still holds what order 1 brought a year earlier, so the equality at the end also shows that
    // the refund of order 2 leaves those goods alone.
    const auto before = Summoner::Goods();
    Summoner::Pay("2", "540");
    Summoner::Deliver();
    Summoner::Claim(event.Pass());
    CHECK(Summoner::Goods() != before);
    // No run is open at this time and Begin isn't called, so the refund has to find the pass it
    // belongs to without a current event.
    summoner.HearAt("2028-06-01 10:00:00");
    Summoner::PayBack("2");
    CHECK(Summoner::Goods() == before);
}

TEST_CASE("A clock that was ahead until the next event takes nothing of a pass") {
    Summoner summoner;
    const std::string now = ServerTimeComponent::GetServerTimeStr();
    Summoner::Pay("1", "540");
    Summoner::Deliver();
    CHECK(Summoner::Claim(event.Pass()) > 0);
    const auto before = Summoner::Goods();
    summoner.GoTo("2027-12-20 10:00:00");
    CHECK_FALSE(event.HasPass());
    CHECK(event.Pass().HasReward());
    summoner.GoTo(now.c_str());
    CHECK(event.HasPass());
    // The visit to the next run made rewards due, but back in the first one its claims must still
    // be noted, or the same days could be taken twice.
    CHECK_FALSE(event.Pass().HasReward());
    CHECK(Summoner::Goods() == before);
    Summoner::PayBack("1");
    CHECK_FALSE(event.HasPass());
}

TEST_CASE("A pass whose payment arrives after its event brings all of its days at once") {
    Summoner summoner;
    event.KeepPass();
    // The payment falls into no run. HasPass therefore stays false, and the rewards wait as
    // unclaimed until GiveUnclaimed hands them out.
    summoner.GoTo("2027-06-01 10:00:00");
    const int gems = MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
    Summoner::Pay("1", "540");
    Summoner::Deliver();
    CHECK_FALSE(event.HasPass());
    CHECK(BoughtPass::HasUnclaimed());
    Summoner::Run([]() -> engine::Task<> { co_await BoughtPass::GiveUnclaimed(); }());
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) > gems);
    CHECK_FALSE(BoughtPass::HasUnclaimed());
}

TEST_CASE("Who had the pass of an event and pays for it once more, which arrives after its end, has the next one") {
    Summoner summoner;
    // Only the first order is paid during the event. The clock then stands in June, so the second
    // arrives between two runs and has to count for the coming one.
    for (const char* order : {"1", "2"}) {
        Summoner::Pay(order, "540");
        Summoner::Deliver();
        summoner.HearAt("2027-06-01 10:00:00");
    }
    summoner.GoTo("2027-12-21 10:00:00");
    CHECK(event.HasPass());
}

TEST_CASE("A pass that a letter brings between two events is that of the next one") {
    Summoner summoner;
    event.KeepPass();
    summoner.HearAt("2027-06-01 10:00:00");
    const StoreData pass = *DeliverGoodsUtility::FindGoods("540");
    event.passCard.Set({.ChristmasDate = "2025-12-24", .ChristmasResetDate = "2026-12-21"});  // as old files have it
    // Given directly, without a payment. Unlike an order paid after its event, it must leave
    // nothing unclaimed and wait for December instead.
    DeliverGoodsUtility::Give({.row = pass, .orderId = "letter", .gift = AppMetricaDataDto()});
    CHECK_FALSE(BoughtPass::HasUnclaimed());
    summoner.GoTo("2027-12-21 10:00:00");
    CHECK(event.HasPass());
}

TEST_CASE("What was taken of a pass stays taken, also where an earlier version has noted it") {
    Summoner summoner;
    // Without Begin or Renew, so that the older note of a claim is already there when the event is
    // renewed below.
    summoner.HearAt("2027-12-21 10:00:00");
    // Imitates the older note: a ladder of one step that keeps its claims under a key derived from
    // the pass card, in the event's own run.
    const Ladder before{.key = std::string(event.passCard.Key()) + ".claims",
                        .run = event.run,
                        .steps =
                            [] {
                                return std::vector<LadderStep>{{1, 1, {"1001&5"}}};
                            },
                        .reached = [] { return 1; }};
    CHECK(Summoner::Claim(before) == 1);
    Summoner::Run(Summoner::Renew());
    // Two days are reached on 21 December. The first was taken through the other ladder, so only
    // step 2 is due, and after that claim a restart must find none.
    CHECK(event.Pass().Due() == std::vector<Ladder::Claim>{{2}});
    CHECK(Summoner::Claim(event.Pass()) == 1);
    summoner.Restart();
    CHECK(event.Pass().Due().empty());
}

TEST_CASE("Statistics know by which way an event has given something") {
    Summoner summoner;
    std::set<std::string> ways;
    const auto heard = engine::Events::Subscribe<MaterialFlowEventArgs>([&](const MaterialFlowEventArgs& flow) {
        const AppMetricaDataDto& from = flow.Metrica;
        if (flow.ChangedCount > 0) ways.insert(from.Action + " " + from.Screen + " " + from.Source);
    });
    // Delivers what the set-up has queued, the gift of 100 tickets among it, so that clearing
    // leaves only the ways of this case.
    engine::Events::Dispatch();
    ways.clear();
    Summoner::Draw(10);
    Did(Deed::EpicChest, 100);
    engine::Events::Dispatch();
    Summoner::Claim(event.Milestones());
    Summoner::Claim(event.Pass());
    QuestController::ClaimAll(event.Quests());
    engine::Events::Dispatch();
    CHECK(ways == std::set<std::string>{"get home_window event_reward", "claim home_window christmas2025_window",
                                        "get christmas2025_window event_christmas2025_pass",
                                        "get home_window quest_Christmas"});
}

TEST_CASE("Quests of an event count while it is open, and begin anew with the next") {
    Summoner summoner;
    // Deeds reach the quests with the dispatch, so the answer is asked for only after it.
    const auto chests = [] {
        Did(Deed::EpicChest, 100);
        engine::Events::Dispatch();
        return QuestController::HasReward(event.Quests());
    };
    CHECK(chests());
    QuestController::ClaimAll(event.Quests());
    summoner.HearAt("2027-12-20 10:00:00");
    CHECK_FALSE(chests());  // the player doesn't know of it yet
    summoner.GoTo("2027-12-20 11:00:00");
    // The hundred chests opened before the event was begun aren't counted afterwards either: the
    // new run starts with empty quests.
    CHECK_FALSE(QuestController::HasReward(event.Quests()));
    CHECK(chests());
}

TEST_CASE("Who closes the game while an event is presented takes part in it after the next start") {
    Summoner summoner;
    summoner.HearAt("2027-12-20 10:00:00");
    // Neither Begin nor Renew of the event is called here, so renewing the icon alone has to make
    // the player's deeds count.
    SpecialUnlockHandler::Of("Event", 126)->Renew();  // its icon stands at home
    Did(Deed::EpicChest, 100);
    engine::Events::Dispatch();
    CHECK(QuestController::HasReward(event.Quests()));
}

TEST_CASE("An event whose beginning got lost on the way is known some minutes later") {
    Summoner summoner;
    UnreliableWay way(summoner->Url());
    Requests::SetBaseUrl(way.Url());
    const auto pass = [](float seconds) {
        PlayerWork::Start();
        PlayerWork::Run({seconds, seconds});
        PlayerWork::Stop();
        HttpPeer::Settle();
        return event.Run().Now();
    };
    summoner.HearAt("2027-06-01 10:00:00");
    CHECK(pass(1) == EventRun::Unknown);
    way.mood = UnreliableWay::LosesAnswers;
    // The clock reaches December, but the answer to the refresh is lost, so the game still knows
    // of no run. One second of work isn't enough for another try; 300 seconds are.
    summoner.HearAt("2027-12-20 10:00:00");
    way.mood = UnreliableWay::Passes;
    CHECK(pass(1) == EventRun::Unknown);
    CHECK(pass(300) == EventRun::Open);
}
