/*
 * Checks that the counts of the two kinds of exchange don't mix, and that a count stored for one
 * day reads as 0 on the next.
 */
#include "data/player/store/ArtifactChestController.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

TEST_CASE("exchanges of keys and scrolls are counted apart, and anew each day") {
    PlayerFile file;
    const DateTime day = DateTimeUtility::Parse("2026-05-04 12:00:00");
    ServerTimeComponent::SetServerTime(day);
    ArtifactChestController::ResetDailyArtifactChest("2026-05-04", 3);
    CHECK(ArtifactChestController::GetDailyArtifactChestInfo().ExchangeTimes == 3);
    CHECK(ArtifactChestController::GetDailyRelicChestInfo().ExchangeTimes == 0);
    ServerTimeComponent::SetServerTime(day + std::chrono::days(1));
    CHECK(ArtifactChestController::GetDailyArtifactChestInfo().ExchangeTimes == 0);
    // Gives up the time set above, so that it doesn't reach cases that run later in the same
    // process.
    ServerTimeComponent::Reset();
}
