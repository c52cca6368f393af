#include "data/player/events/SummonEvent.h"

#include <doctest/doctest.h>

#include "data/player/Dots.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/MemberTasks.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

const SummonEvent& event = SummonEvent::Christmas;

struct Summoner : GiftShop {
    Summoner() {
        GoTo("2026-12-16 10:00:00");
        TaskComponent::Instance();
        MaterialDataManager::AddMaterialCount(event.ticket, 100);
        HttpPeer::Settle();
    }
    void GoTo(const char* time) {
        const DateTime moment = DateTimeUtility::Parse(time);
        (*this)->SetTime(moment);
        ServerTimeComponent::SetServerTime(moment);
        Run(EventBaseDataManager::RefreshEventConfigs());
        Run(Renew());
    }
    static engine::Task<> Renew() { co_await event.Renew(); }

    static int Tickets() { return MaterialDataManager::GetMaterialCount(event.ticket); }
    static void Draw(int count) {
        event.Draw(count);
        HttpPeer::Settle();
    }
    static int Claim(const Ladder& ladder) {
        int count = 0;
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
    for (int write = 1; write <= 8; ++write) {
        CAPTURE(write);
        const int hats = MaterialDataManager::GetMaterialCount(event.coin);
        Summoner::EndAtWrite(write);
        try {
            Summoner::Draw(10);
        } catch (const std::exception&) {  // the game has ended
        }
        Summoner::EndAtWrite(0);
        summoner.Restart();
        OpenTrades::SendAgain();
        HttpPeer::Settle();
        Summoner::Run(Summoner::Renew());
        CHECK(Summoner::Tickets() == 100 - event.Data().drawCount);
        CHECK(MaterialDataManager::GetMaterialCount(event.coin) >= hats);
        CHECK_FALSE(OpenTrades::HasOpen("/eventBase/christmasDraw"));
    }
    CHECK(event.Data().drawCount > 50);
}

TEST_CASE("Milestones give all that they promise, once in each run") {
    Summoner summoner;
    Summoner::Draw(10);
    CHECK(event.Milestones().Due().size() == 2);
    CHECK(Summoner::Claim(event.Milestones()) == 3);  // gems and a frame, and keys
    CHECK(Summoner::Claim(event.Milestones()) == 0);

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
    const auto before = Summoner::Goods();
    Summoner::Pay("1", "540");
    Summoner::Deliver();
    CHECK(event.HasPass());
    CHECK(Summoner::Claim(event.Pass()) == 3);
    CHECK(Summoner::Goods() != before);
    Summoner::PayBack("1");
    CHECK_FALSE(event.HasPass());
    CHECK(Summoner::Goods() == before);

    Summoner::Pay("2", "540");
    Summoner::Deliver();
    CHECK(event.Pass().HasReward());  // once more, for the new order
    summoner.GoTo("2027-12-20 10:00:00");
    CHECK_FALSE(event.HasPass());
    CHECK(Summoner::Claim(event.Pass()) == 1);
}

TEST_CASE("Quests of an event count while it is open, and begin anew with the next") {
    Summoner summoner;
    const auto chests = [] {
        Did(Deed::EpicChest, 100);
        engine::Events::Dispatch();
        return QuestController::HasReward(event.Quests());
    };
    CHECK(chests());
    QuestController::ClaimAll(event.Quests());
    summoner.GoTo("2027-12-20 10:00:00");
    CHECK_FALSE(QuestController::HasReward(event.Quests()));
    CHECK(chests());
}
