/*
 * Drops stored game counts of worlds 701 to 703 in the Repairs turn of the start, and answers the
 * season's time questions by the server's clock.
 */
#include "data/player/analytics/ReportCounters.h"

#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

const StartStep gone(StartTurn::Repairs, "the games in worlds that are no more", [] {
    Collection<GameWorldWaveDto>::RemoveIf(
        [](const auto& games) { return games.WorldId >= 701 && games.WorldId <= 703; });
});

}  // namespace

std::int64_t ChampionshipMetricaInfoDto::GetChampionCountDown() const {
    const std::int64_t left = EndAtSec - DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime());
    // Adding 59 rounds up: 61 s left give 2 minutes, 60 s give 1.
    return EndAtSec == 0 || left <= 0 ? 0 : (left + 59) / 60;
}

std::string ChampionshipMetricaInfoDto::GetTournamentId() {
    return ServerTimeComponent::GetServerDateStr();
}

}  // namespace kelvrax
