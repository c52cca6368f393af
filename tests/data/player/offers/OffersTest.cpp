/*
 * Checks when time-limited offers open, run out and get extended, and that purchases and claims
 * are not lost or carried over wrongly. Each test opens a player file of its own and moves the
 * server time with SetNow, then calls the offer functions and reads the result from them or from
 * the stored GameInfo and MemberInfo. The order of the SetNow calls matters, because orders and
 * cancellations count from the time that is set when they are made.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/offers/NewbiePack.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/offers/SevenDayEvent.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

void SetNow(const char* time) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
}

}  // namespace

TEST_CASE("the newbie pack opens a day after each midnight, and what was claimed stays claimed") {
    const PlayerFile file;
    using enum NewbieDay;
    SetNow("2024-05-01 23:59:59");
    SetNewbiePackOrder();
    // Midnight itself still belongs to the day before, and the next day opens one second later.
    // Bought one second before midnight, the pack reaches day 2 just two seconds after the order.
    // The count stops at 3, as the date in June shows.
    const std::pair<const char*, int> days[] = {{"2024-05-01 23:59:59", 1}, {"2024-05-02 00:00:00", 1},
                                                {"2024-05-02 00:00:01", 2}, {"2024-05-03 00:00:00", 2},
                                                {"2024-05-03 00:00:01", 3}, {"2024-06-01 00:00:00", 3}};
    for (const auto& [now, day] : days) {
        CAPTURE(std::string(now));
        SetNow(now);
        CHECK(getNewbiePackClimeDayCount() == day);
    }
    SetNow("2024-05-02 12:00:00");
    // On the second day with the first one claimed, the three days read Claimed, Claimable and
    // Ahead.
    MemberInfo::Change([](MemberInfoDto& member) { member.NewbiePackClaimState = 1; });
    CHECK(getNewbiePackClimeInfo() == std::array{Claimed, Claimable, Ahead});
    CHECK(getNewbiePackCanClime());
}

TEST_CASE("a monthly card is good for thirty days") {
    const PlayerFile file;
    SetNow("2024-05-01 10:00:00");
    SetMonthlyCardEventOrder(61);
    // The card counts by dates and not by hours: bought at 10:00 on May 1, it covers the thirty
    // dates up to May 30 and is over at midnight.
    SetNow("2024-05-30 23:59:59");
    CHECK(HasSuperMonthlyCard());
    SetNow("2024-05-31 00:00:00");
    CHECK_FALSE(HasSuperMonthlyCard());
}

TEST_CASE("a monthly card bought while one runs adds to it, and a refund takes 30 days back") {
    const PlayerFile file;
    const auto ends = [] { return GameInfo::Get().MonthlyCardExpiryDate; };
    SetNow("2024-05-01 10:00:00");
    SetMonthlyCardEventOrder(60);
    CHECK(ends() == "2024-05-31");
    SetNow("2024-05-31 10:00:00");
    SetMonthlyCardEventOrder(60);
    CHECK(ends() == "2024-06-30");
    CancelMonthlyCardEventOrder(60);
    CHECK(ends() == "2024-05-31");
    // On June 1 the card has run out, so cancelling changes nothing. A new one then counts from
    // today, June 1 + 30 days = July 1, and not from the old end, which would give June 30.
    SetNow("2024-06-01 10:00:00");
    CancelMonthlyCardEventOrder(60);  // over
    CHECK(ends() == "2024-05-31");
    SetMonthlyCardEventOrder(60);
    CHECK(ends() == "2024-07-01");
    CHECK(GameInfo::Get().SuperMonthlyCardExpiryDate == "");
}

TEST_CASE("a new seven-day event starts without the claims of the last one") {
    PlayerFile file;
    ReflashMemberSevenDayEvent("2024-05-01", 4);
    SevenDayEventRewards::Add(true, {{"1", "0"}});
    SevenDayEventRewards::Update(true, "1", "1");
    SetSevenDayEventOrder();
    file.Reopen();
    CHECK(SevenDayEventRewards::Get(true) == SevenDayEventRewards::Values{{"1", "1"}});
    ReflashMemberSevenDayEvent("2024-05-08", 5);
    CHECK(SevenDayEventRewards::Get(true).empty());
    // Adding the same key again must start at "0"; the "1" claimed in the last event may not come
    // back.
    SevenDayEventRewards::Add(true, {{"1", "0"}});
    CHECK(SevenDayEventRewards::Get(true) == SevenDayEventRewards::Values{{"1", "0"}});
    CHECK_FALSE(GameInfo::Get().SevenDayEventBuyType);
}

TEST_CASE("the town's unlocking doesn't take back an offer that came meanwhile") {
    const PlayerFile file;
    UnLockHomelandPack(TownUnlocked);
    CHECK(MemberInfo::Get().HomelandRevivalState == TownUnlocked);
    UnLockHomelandPack(TownPackOffered);
    // The state may move from TownUnlocked to TownPackOffered, but a late call for the unlocking
    // must not move it back.
    UnLockHomelandPack(TownUnlocked);
    CHECK(MemberInfo::Get().HomelandRevivalState == TownPackOffered);
}

TEST_CASE("chapter gifts are bought for one difficulty") {
    const PlayerFile file;
    AddMemberOrderChapterGift("Hard", "3");
    CHECK(HasMemberOrderChapterGift("Hard", "3"));
    CHECK_FALSE(HasMemberOrderChapterGift("Normal", "3"));
    CHECK_FALSE(HasMemberOrderChapterGift("Hell", "3"));
}
