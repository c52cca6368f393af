/*
 * Checks how boss attempts are paid, how the free tickets are filled up on a new day, and which
 * kill times are kept as records. The ticket cases share a Player that has tables, a fixed clock
 * and a server address where requests fail, so the counts come from local state. Free and Other
 * read the two kinds of ticket, whose order of use is what the first case is about.
 */
#include "data/player/boss/BossChallenge.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/tables/GameTables.h"
#include "engine/app/Session.h"
#include "framework/ServerTimeComponent.h"
#include "net/Requests.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

struct Player {
    Player() {
        LoadGameTables();
        Requests::SetBaseUrl("http://127.0.0.1:1");  // nobody answers
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 10:00:00"));
    }
    // Runs before the member file is destroyed, so the session ends while the player's file still
    // exists.
    ~Player() { engine::Session::End(); }
    PlayerFile file;
};

int Free() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::BossTicketDayRefresh);
}
int Other() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::BossTicket);
}

}  // namespace

TEST_CASE("attempts are paid with the day's tickets, then with others, then with ads") {
    const Player player;
    reSetBosschallengeTickets();
    addBosschallengeTicketsOther(1, {});
    for (const char* paid : {"free", "free", "pass", "ad", "ad", ""}) {
        // Asked before the payment, because the next line changes what is left to pay with.
        CHECK(getBosschallengeCanPlay() == (DailyEvent::Get().BossChallengeTimes > 0 && *paid != 0));
        CHECK(reduceBosschallengeTicketsAndTimesAdd() == paid);
    }
    addBosschallengeTicketsOther(5, {});
    reSetBosschallengeTickets();
    ReduceBosschallengeTicketsBySweep(1);
    CHECK(Free() == 1);
    // One free ticket is left for a sweep of three, so the other two come from the 5 other
    // tickets, and 3 of those remain.
    ReduceBosschallengeTicketsBySweep(3);
    CHECK(Free() == 0);
    CHECK(Other() == 3);
    CHECK(DailyEvent::Get().BossChallengeTimes == 10);
}

TEST_CASE("a new day fills up the free tickets but takes none, and the card's attempt comes once a day") {
    const Player player;
    MaterialDataManager::AddMaterialCount(EnumMaterial::BossTicketDayRefresh, 5);
    // Filling up raises the count to the daily two if it is lower; the 5 tickets held here are
    // more and stay.
    reSetBosschallengeTickets();
    CHECK(Free() == 5);
    ReduceBosschallengeTicketsBySweep(3);
    GrantSuperMonthlyCardBossChallengeAttempt();
    CHECK(Free() == 2);
    SetMonthlyCardEventOrder(61);
    // The first call adds the card's ticket, 2 + 1 = 3, and the second on the same day adds
    // nothing.
    GrantSuperMonthlyCardBossChallengeAttempt();
    GrantSuperMonthlyCardBossChallengeAttempt();
    CHECK(Free() == 3);

    const DateTime today = ServerTimeComponent::GetServerTime();
    ServerTimeComponent::SetServerTime(today - std::chrono::days(1));  // the clock was ahead
    ReduceBosschallengeTicketsBySweep(3);
    reSetBosschallengeTickets();
    GrantSuperMonthlyCardBossChallengeAttempt();
    CHECK(Free() == 0);
    ServerTimeComponent::SetServerTime(today);
    // The reset alone brings three tickets, two for the day and one for the card, since no grant
    // is called after it. On the earlier date neither call gave anything.
    reSetBosschallengeTickets();
    CHECK(Free() == 3);
}

TEST_CASE("only a faster kill becomes a boss's record") {
    const PlayerFile file;
    // 52'000 is slower than the stored 48'000 and is dropped, then 45'000 replaces it. A boss
    // without a record reads as 0, so that 0 must not count as a time to beat.
    for (const int time : {48'000, 52'000, 45'000}) setBossKillRecord(time, 1'000'002);
    setBossKillRecord(1, 1'000'005);
    CHECK(getBossKillRecord(1'000'002) == 45'000);
    CHECK(getBossKillRecord(1'000'004) == 0);
    CHECK(getChooseBossEnemyId() == 1'000'001);
}
