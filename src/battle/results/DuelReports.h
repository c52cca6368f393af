// What reports tell of a duel, whichever mode it belongs to.
#pragma once

#include "data/player/analytics/ReportText.h"
#include "net/PresetRecords.h"

namespace kelvrax {
class Duel;
enum class DuelResult;
}  // namespace kelvrax

namespace kelvrax::DuelReports {

std::string Named(DuelResult result);                                         // "win"
std::string Team(const PresetDataDto& team);                                  // rare_arp_30_4/…
std::string Account(const std::string& googleUserId, std::int64_t memberId);  // without the one the other; "": none
// How long it took, who won, how the points changed, and what each side dealt, took and defeated.
Parameters Outcome(const Duel& duel, DuelResult result, std::int64_t ratingChange);

}  // namespace kelvrax::DuelReports
