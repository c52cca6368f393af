// The team and its talents in words, for the statistics of battles.
#pragma once

#include "battle/talents/TeamFortress.h"
#include "framework/AppMetricaUtility.h"

namespace kelvrax {

AppMetricaUtility::Parameters GetSlimeInfo(const TeamFortress& team);       // slime_id, hp, shield_hp
AppMetricaUtility::Parameters GetGameTalentInfo(const TeamFortress& team);  // battle_t, slime_t, gold_t …

}  // namespace kelvrax
