/*
 * Checks how attempts in the dragon lair are counted over several days, paid for and extended by
 * adverts, tickets and the monthly card, and how far its difficulties go. Day sets the clock to
 * ten in the morning, and what happens next depends on whether the lair's stored attempts have
 * been refreshed since then. The cases therefore place their reads with care between a change of
 * day and a payment.
 */
#include "data/player/dungeons/DungeonsManager.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

void Day(const char* date) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(std::string(date) + " 10:00:00"));
}
// Reading also refreshes: on a new day this call stores the new attempts, so it can change what a
// later PayBattle takes from.
int Left() {
    return DungeonsManager::GetAndRefreshFreeChallengeNum(DragonLairId);
}

}  // namespace

TEST_CASE("Each day brings two attempts in the lair and one for an advert; tickets go last") {
    const Player file;
    Day("2024-05-01");
    MaterialDataManager::AddMaterialCount(EnumMaterial::DungeonBattleTicket, 3);
    // Two free attempts and three tickets.
    CHECK(DungeonsManager::Today(DragonLairId).left == 5);
    CHECK(DungeonsManager::NextDifficulty(DragonLairId) == 1);
    CHECK_FALSE(MemberDungeons::Has(DragonLairId));  // to look at it stores nothing
    CHECK(DungeonsManager::GetAdChallengeNum(DragonLairId));
    CHECK_FALSE(DungeonsManager::GetAdChallengeNum(DragonLairId));
    // Takes the two free attempts and the one from the advert first, then one ticket, which leaves
    // 2 of 3.
    DungeonsManager::ReduceChallengeNum(DragonLairId, 4);
    CHECK(Left() == 0);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::DungeonBattleTicket) == 2);
    CHECK(DungeonsManager::RecordWin(DragonLairId, 7));
    CHECK_FALSE(DungeonsManager::RecordWin(DragonLairId, 5));
    Day("2024-05-02");
    CHECK(Left() == 2);
    CHECK(DungeonsManager::NextDifficulty(DragonLairId) == 8);
    Day("2024-05-03");
    // No read comes between Day and this call, so the battle is charged to the attempts stored for
    // the day before. The refresh in the next line then gives the new day its full two.
    DungeonsManager::PayBattle(DragonLairId);  // it began the day before
    CHECK(Left() == 2);
    DungeonsManager::PayBattle(DragonLairId);
    CHECK(Left() == 1);
    DungeonsManager::PayBattle(DragonLairId);
    Day("2024-05-04");
    DungeonsManager::PayBattle(DragonLairId);  // it began with a ticket
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::DungeonBattleTicket) == 1);
    CHECK(Left() == 2);
}

TEST_CASE("A super monthly card gives one more attempt a day, once, also on the day on which it is bought") {
    const Player file;
    Day("2024-05-01");
    CHECK(Left() == 2);
    DungeonsManager::ReduceChallengeNum(DragonLairId, 2);
    MemberDataManager::SetMonthlyCardEventOrder(static_cast<int>(EnumStore::SuperMonthlyCard));
    // The day's two attempts are already used up, so the card's one shows as 1, and the second
    // call adds nothing.
    for (int again = 0; again < 2; ++again) DungeonsManager::GrantSuperMonthlyCardChallengeAttempt(DragonLairId);
    CHECK(Left() == 1);
    Day("2024-05-02");
    CHECK(Left() == 3);
    // The refresh for the new day has already counted the card's attempt, 2 + 1 = 3, so this must
    // not make it 4.
    DungeonsManager::GrantSuperMonthlyCardChallengeAttempt(DragonLairId);
    CHECK(Left() == 3);
}

TEST_CASE("No more difficulties count as passed than there are") {
    const Player file;
    Day("2024-05-01");
    // 300 is cut down to 280, while 250 is below the limit and stays. The pair with 250 comes last
    // because the next difficulty, 251, is checked after the loop.
    for (const auto& [passed, stays] : {std::pair{300, 280}, {250, 250}}) {
        MemberDungeons::Change(DragonLairId, [=](MemberDungeonInfo& lair) { lair.MaxPassDifficulty = passed; });
        DungeonsManager::RefreshDungeonInfo(DragonLairId);
        CHECK(MemberDungeons::Find(DragonLairId).MaxPassDifficulty == stays);
    }
    CHECK(DungeonsManager::NextDifficulty(DragonLairId) == 251);
}
