/*
 * Reports the start and the finish of a travel as analytics events that share one set of
 * parameters. The start first raises two stored counters, one for the day and one for good, and
 * then reads them back, so the very first travel is reported as travel_1. The finish only reads
 * them and so carries the id of the travel started last, which is why the start has to be reported
 * first.
 */
#include "modes/travel/TravelReports.h"

#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "store/AutoBattleCardController.h"

namespace kelvrax::TravelReports {
namespace {

struct TravelData {
    std::int32_t TravelTodayCount = 0, TravelCount = 0;
    std::optional<DateTime> ResetTime;  // the day of the first
    FIELDS(TravelTodayCount, TravelCount, ResetTime)
};
const Value<TravelData> Travels{"appMetrica.auto.tv"};

std::string GetCardType() {
    if (AutoBattleCardDataManager::CardInfo().empty()) return "free";
    std::string types;
    // The order here is the order in the text: with 9903 and 9901 in force it gives
    // supreme,regular. If there is card info but no status above 0, the text stays empty instead
    // of free.
    for (const auto& [card, name] : {std::pair{"9903", "supreme"}, {"9902", "honor"}, {"9901", "regular"}})
        if (AutoBattleCardController::GetCardStatus(card) > 0) types += (types.empty() ? "" : ",") + std::string(name);
    return types;
}

Parameters About(int multiplier, int chapterNumber, double travelTime) {
    const TravelData travels = Travels.Get();
    return {{"id", fmt::format("travel_{}", travels.TravelCount)},
            {"travel_count", travels.TravelTodayCount},
            {"travel_time", travelTime},
            {"cards_remaining", AutoBattleCardController::GetAutoBattleTicketCount()},
            {"travel_card_type", GetCardType()},
            {"multiplier", multiplier},
            {"chapter_number", chapterNumber}};
}

}  // namespace

void travel_start(int multiplier, int chapterNumber, double travelTime) {
    Travels.Change([today = ServerTimeComponent::GetServerDate()](TravelData& travels) {
        // An empty ResetTime differs from any date too, so the first travel ever also begins its
        // day at 0 and is counted as 1.
        if (travels.ResetTime != today) travels.TravelTodayCount = 0;
        travels.ResetTime = today;
        ++travels.TravelTodayCount;
        ++travels.TravelCount;
    });
    ReportEvent("travel_start", About(multiplier, chapterNumber, travelTime));
}

void travel_finish(int multiplier, int chapterNumber, double travelTime, const std::string& result,
                   const AutoBattleToClaimDto& toClaim) {
    std::vector<RewardsDto> rewards;
    if (!toClaim.Rewards.empty() && !toClaim.Extra.empty()) {  // so receivers know it
        rewards = RewardUtil::Read(toClaim.Rewards);
        std::ranges::move(RewardUtil::Read(toClaim.Extra), std::back_inserter(rewards));
    }
    ReportEvent("travel_finish",
                About(multiplier, chapterNumber, travelTime) +
                    Parameters{{"result", result}, {"rewards", MaterialDataManager::GetRewardStr(rewards)}});
}

}  // namespace kelvrax::TravelReports
