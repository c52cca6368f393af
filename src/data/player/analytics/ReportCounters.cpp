#include "data/player/analytics/ReportCounters.h"

#include "framework/ServerTimeComponent.h"

namespace kelvrax {

std::int64_t ChampionshipMetricaInfoDto::GetChampionCountDown() const {
    const std::int64_t left = EndAtSec - DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime());
    return EndAtSec == 0 || left <= 0 ? 0 : (left + 59) / 60;
}

}  // namespace kelvrax
