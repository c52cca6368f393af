// A player of gift activities who plays alone, on a Friday: how far they have come, and what day it is.
#pragma once

#include "Player.h"
#include "data/player/Worlds.h"
#include "data/player/gifts/GiftBagService.h"
#include "framework/ServerTimeComponent.h"
#include "net/RemoteConfiguration.h"
#include "ui/home/SpecialUnlockHandler.h"

// The helpers are static because clock and progress belong to the whole game. The object itself
// marks how long they hold for one test.
class GiftPlayer : public Player {
public:
    GiftPlayer() { SetTime("2026-05-08 10:00:00"); }
    // Keeps the date of one test from reaching the next.
    ~GiftPlayer() { kelvrax::ServerTimeComponent::Reset(); }

    static void SetTime(const char* time) { SetTime(kelvrax::DateTimeUtility::Parse(time)); }
    static void SetTime(kelvrax::DateTime time) { kelvrax::ServerTimeComponent::SetServerTime(time); }
    // Counts from the present server time, so calls add up.
    static void Pass(std::chrono::milliseconds time) { SetTime(kelvrax::ServerTimeComponent::GetServerTime() + time); }
    // The server sends a run of two weeks, and a day to take what was earned.
    static void Begin(int activity, const std::string& run) {
        using namespace kelvrax;
        const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp(), day = 86'400'000;
        const auto one = [&](std::int64_t start, const std::string& key) {
            return GiftActivityResetConfig{.ActivityId = activity,
                                           .ResetTime = start,
                                           .EndTime = start + 14 * day,
                                           .DelayCloseTime = day,
                                           .ResetKey = key};
        };
        // The first run closes after 14 days and one more, well before the second starts on day
        // 60, so the two don't overlap.
        const std::vector runs{one(now, run), one(now + 60 * day, run + " next")};
        // Replaces the whole composite configuration with a fresh one, so anything a test has put
        // there before is gone.
        RemoteConfiguration::Instance().composite.emplace().giftRests = runs;
        GiftBagService::SetResetConfigs(runs);
        GiftBagService::ResetActs();
        // Comes last, since ResetActs can remove the record of an activity whose run is new, and
        // the start with it.
        GiftBagService::SetActivityStarted(activity);
    }
    static bool SeesIcon(const char* type, int id) {  // at home
        kelvrax::SpecialUnlockHandler& icon = *kelvrax::SpecialUnlockHandler::Of(type, id);
        // Whether the icon is shown is read after renewing it, so the answer fits the present time
        // and progress.
        icon.Renew();
        return icon.IsShown();
    }
    static void Reach(int world, int wave) {
        using namespace kelvrax::MemberDataManager;
        for (int id = 1; id <= world; ++id) {
            UnLockWorld(id);
            // Worlds before the last are set to wave 40: Reach(6, 20) leaves worlds 1 to 5 at 40
            // and world 6 at 20.
            SetMaxMave(id, id < world ? 40 : wave);
        }
    }
};
