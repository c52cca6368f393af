/*
 * Follows gift activities from opening to end by asking GiftBagService at chosen moments.
 * GiftPlayer supplies the date and the wave reached, Get looks an activity up and can start it on
 * the way, and Buy writes a purchase into the records. Each lookup returns a fresh value, so the
 * cases ask again after every change. Runs planned by the server need SetResetConfigs and then
 * ResetActs before a lookup can show them.
 */
#include "data/player/gifts/GiftBagService.h"

#include <doctest/doctest.h>

#include "data/player/gifts/GiftPlayer.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"

using namespace kelvrax;
using namespace std::chrono_literals;

namespace {

using std::chrono::days;

constexpr int DailyPacks = 2, WeeklyPacks = 40, Runes = 1, Relay = 39, NewcomerPack = 9, Growth = 15, Puzzle = 53;

// Dereferences the result, so it is only for activities that exist; the case for an unknown id
// asks the service itself. Without autoStart a lookup starts nothing: at the right wave StartTs is
// still empty.
GiftActivityVo Get(int id, bool autoStart = false, bool loopStart = false) {
    return *GiftBagService::GetActivity(id, autoStart, loopStart);
}
// Records the purchase directly, without price or a look at what is left. The time key is worked
// out at the moment of buying, so set the clock first. The activity must be in the table, as its
// row is dereferenced.
void Buy(int activity, int bag) {
    const auto* row = GetData<DataSettingGiftBagLoader>().GetActivityById(activity);
    GiftBagDataManager::RecordPurchase(activity, bag, GiftBagService::GetTimeKey(*row), 1);
}
// Gives the raw tick count, which matches the activities' timestamps only as long as DateTime
// counts in milliseconds.
std::int64_t Ms(const char* time) {
    return DateTimeUtility::Parse(time).time_since_epoch().count();
}

}  // namespace

TEST_CASE("an activity opens with its wave, runs for its days from when the player sees it, and is over") {
    const GiftPlayer player;
    // One wave short of the opening, so even autoStart must not begin it.
    GiftPlayer::Reach(6, 19);
    CHECK_FALSE(Get(Runes, true).Enabled);
    GiftPlayer::Reach(6, 20);
    CHECK_FALSE(Get(Runes).StartTs);
    const GiftActivityVo begun = Get(Runes, true);
    CHECK(begun.IsInProgress());
    CHECK(*begun.ActEndTs == *begun.StartTs + 7 * DayMs);
    CHECK(begun.ResetTs == begun.ActEndTs);
    REQUIRE(begun.Bags.size() == 2);
    CHECK(begun.Bags[0].Rewards.size() == 3);
    CHECK(begun.Bags[0].ProductId == "50101");
    GiftPlayer::Pass(days(7) - 1s);
    CHECK(Get(Runes).IsInProgress());
    // The end itself is already outside: one second earlier the activity ran, at exactly seven
    // days it is over, and neither way of starting brings it back.
    GiftPlayer::Pass(1s);
    CHECK_FALSE(Get(Runes, true, true).Enabled);
    CHECK_FALSE(GiftBagService::GetActivity(777));
}

TEST_CASE("counts begin anew with the day, or with the next run of an activity that comes again and again") {
    const GiftPlayer player;
    GiftPlayer::Reach(5, 1);
    Get(DailyPacks, true);
    Buy(DailyPacks, 202);
    CHECK(Get(DailyPacks).Find(202)->Left() == 1);
    CHECK(*Get(DailyPacks).ResetTs == Ms("2026-05-09 00:00:00"));
    GiftPlayer::SetTime("2026-05-09 00:00:00");
    CHECK(Get(DailyPacks).Find(202)->Left() == 2);

    Get(WeeklyPacks, true);
    Buy(WeeklyPacks, 312);
    CHECK(*Get(WeeklyPacks).ActEndTs == Ms("2026-05-15 00:00:00"));  // the week ends with a day
    GiftPlayer::SetTime("2026-05-24 15:00:00");
    // Nothing begins the next run by itself, so the purchase of the old one still counts until a
    // lookup with loopStart.
    CHECK(Get(WeeklyPacks).Find(312)->Left() == 1);
    const GiftActivityVo next = Get(WeeklyPacks, false, true);
    // Weeks follow from 15 May, so 24 May lies in the one that began on 22 May, and the run is
    // dated back to that day. The week in between went by unseen and doesn't add to LoopCount.
    CHECK(next.Find(312)->Left() == 2);
    CHECK(next.LoopCount == 1);
    CHECK(*next.StartTs == Ms("2026-05-22 00:00:00"));  // on the grid of the first one
}

TEST_CASE("of a chain only the first bag that wasn't taken is next, and it ends with the last") {
    const GiftPlayer player;
    GiftPlayer::Reach(4, 1);
    GiftBagDataManager::StartActivity(Relay, GiftBagDataManager::Now(), false);
    CHECK(Get(Relay).Next()->Id == 3901);
    CHECK(Get(Relay).HasFree());  // for an advert
    Buy(Relay, 3901);
    CHECK(Get(Relay).Next()->Id == 3902);
    CHECK_FALSE(Get(Relay).HasFree());
    // Takes the rest in order, from 3902 to 3912. With 3901 these are the twelve bags of the
    // chain.
    for (int bag = 3902; bag <= 3912; ++bag) Buy(Relay, bag);
    CHECK_FALSE(Get(Relay).Next());
    CHECK_FALSE(Get(Relay).CanBuyMore());
}

TEST_CASE("a pack that was bought ahead opens day by day, however late the player comes") {
    const GiftPlayer player;
    GiftPlayer::Reach(3, 1);
    GiftBagService::SetAsPreBought(NewcomerPack);
    // Draws one sign for each bag, x where it can be claimed, so a single comparison covers all
    // three.
    const auto canOpen = [] {
        std::string days;
        for (const GiftBagVo& bag : Get(NewcomerPack).Bags) days += bag.CanClaim ? "x" : ".";
        return days;
    };
    CHECK(canOpen() == "x..");
    // Days of the calendar count, not spans of 24 hours: only 14 hours have passed since the start
    // at 10:00.
    GiftPlayer::SetTime("2026-05-09 00:00:00");
    CHECK(canOpen() == "xx.");
    GiftPlayer::Pass(days(30));
    CHECK(canOpen() == "xxx");
    // Takes the right to all three bags back, although by now each of them could be opened.
    GiftBagService::CancelAsPreBought(NewcomerPack);
    CHECK(canOpen() == "...");
}

TEST_CASE("the server's events are open while it says so, and each run begins with nothing bought") {
    const GiftPlayer player;
    GiftPlayer::Reach(5, 1);
    // No plan has come from the server yet, so autoStart has nothing to begin.
    CHECK_FALSE(Get(Growth, true).Enabled);
    const std::int64_t first = Ms("2026-05-11 00:00:00"), later = Ms("2026-06-22 00:00:00");
    // The run is open for seven days and then has one more for its prizes. From 11 May it ends on
    // 18 May, which puts 08:00 of that day into the extra day.
    const auto plan = [](int activity, std::int64_t start, const char* key) {
        return GiftActivityResetConfig{.ActivityId = activity,
                                       .ResetTime = start,
                                       .EndTime = start + 7 * DayMs,
                                       .DelayCloseTime = DayMs,
                                       .ResetKey = key};
    };
    for (const int activity : {Growth, Puzzle}) {
        CAPTURE(activity);
        const auto run = [&](std::int64_t start, const char* key) {
            GiftBagService::SetResetConfigs({plan(activity, start, key)});
            GiftBagService::ResetActs();
        };
        GiftPlayer::SetTime("2026-05-18 08:00:00");  // it only gives out prizes by now
        run(first, "0");
        CHECK_FALSE(Get(activity, true).Enabled);
        CHECK_FALSE(GiftBagService::IsActActive(activity));
        GiftPlayer::SetTime("2026-05-10 23:59:59");
        run(first, "1");
        CHECK_FALSE(Get(activity, true).Enabled);
        CHECK_FALSE(GiftBagService::IsActActive(activity));
        GiftPlayer::Pass(1s);
        run(first, "1");
        CHECK(Get(activity, true).IsInProgress());
        CHECK(*Get(activity).ActStartTs == first);
        Buy(activity, 1502);
        // The same key means the same run, so hearing of it again must keep the purchase; a new
        // key below removes the whole record.
        run(first, "1");
        CHECK(GiftBagDataManager::GetByActId(activity)->Purchase.size() == 1);
        // Leads to 19 May, where the extra day is over as well.
        GiftPlayer::Pass(days(8));
        CHECK_FALSE(Get(activity).Enabled);

        GiftPlayer::SetTime("2026-06-22 08:00:00");
        run(later, "2");
        CHECK_FALSE(GiftBagDataManager::GetByActId(activity));
        CHECK(Get(activity, true).IsInProgress());
        CHECK(*Get(activity).ActEndTs == later + 7 * DayMs);  // however late it was begun
    }
}

TEST_CASE("a run of the server's that a clock ahead has seen too early begins with nothing bought all the same") {
    const GiftPlayer player;
    GiftPlayer::Reach(5, 1);
    // Sets the clock first, because the run's start is read from it.
    const auto begins = [](const char* day, const char* key) {
        GiftPlayer::SetTime(day);
        const std::int64_t start = GiftBagDataManager::Now();
        GiftBagService::SetResetConfigs(
            {{.ActivityId = Puzzle, .ResetTime = start, .EndTime = start + 7 * DayMs, .ResetKey = key}});
        GiftBagService::ResetActs();
    };
    // The clock is ahead and sees run 2, then falls back to run 1, where something is bought. When
    // run 2 comes again its key has been seen before, and still the purchase must go.
    begins("2026-06-22", "2");
    begins("2026-05-11", "1");
    REQUIRE(Get(Puzzle, true).IsInProgress());
    Buy(Puzzle, 1502);
    begins("2026-06-22", "2");
    CHECK_FALSE(GiftBagDataManager::GetByActId(Puzzle));
}
