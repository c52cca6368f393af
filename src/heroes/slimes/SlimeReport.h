// What players do with their slimes, for the statistics: "choose", "star_up".
#pragma once

#include "data/player/slimes/Slimes.h"
#include "framework/AppMetricaUtility.h"

namespace kelvrax {

struct SlimeReport {
    const char* action;
    ReportValue quality;
    const char* paidWith;  // "free", "slime_shard"
    ReportValue paid = 0;
};

void ReportSlime(const TowerDataDto& slime, const SlimeReport& report);

}  // namespace kelvrax
