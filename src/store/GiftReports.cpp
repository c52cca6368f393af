// Reports on packs of the day, and on the chain whose steps open each other.
#include "data/player/analytics/ReportText.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "store/GiftGrants.h"

namespace kelvrax {
namespace {

// To the end with an advert, else since the player takes part.
std::int64_t SecondsOf(const GiftActivityVo& activity, bool isAdvert) {
    // The timestamps are in milliseconds and the result in seconds: a start 90,000 before now
    // gives 90. A reset comes before the end of the activity where both are set, and a missing
    // time gives 0. With an advert, an end that has passed gives a negative number.
    const std::int64_t now = GiftBagDataManager::Now();
    if (!isAdvert) return activity.StartTs ? (now - *activity.StartTs) / 1000 : 0;
    const auto end = activity.ResetTs ? activity.ResetTs : activity.ActEndTs;
    return end ? (*end - now) / 1000 : 0;
}

// An advert decides before the type of the bag does. Its pointer leads into the caller's string,
// so use it while that string lives.
const char* WayOf(const DRSettingGiftBag& bag, const std::string& advert) {
    if (!advert.empty()) return advert.c_str();
    if (bag.BagType == static_cast<int>(GiftBagType::DiamondExchange)) return "hard";
    return bag.BagType == static_cast<int>(GiftBagType::CoinExchange) ? "soft" : "real";
}

}  // namespace

void GiftGrants::Report(const DRSettingGiftBag& bag, const Rewards& given, const std::string& advert) {
    constexpr int Relay = 7;
    const DRSettingGiftActivity* row = GetData<DataSettingGiftBagLoader>().GetActivityById(bag.ActivityId);
    // A bag whose activity has no row in the table goes unreported.
    if (!row) return;
    const GiftActivityVo activity = *GiftBagService::GetActivity(row->Id);
    const std::int64_t seconds = SecondsOf(activity, !advert.empty());
    const std::string rewards = MaterialDataManager::GetRewardStr(given);
    // This report and the one below don't exclude each other: an activity that is daily and also
    // the relay sends both.
    if (row->PeriodType == static_cast<int>(GiftActPeriodType::Daily))
        ReportEvent("daily_pack", {{"action", advert.empty() ? "buy" : advert},
                                   {"purch_items", rewards},
                                   {"refresh_time", seconds},
                                   {"pack_type", ReportText::Name(row->MetricaActName)}});
    if (row->Id != Relay) return;
    // Steps count from 1 in the order of the activity's bags, so the bag at index 2 is step 3.
    const auto step = std::ranges::find(activity.Bags, bag.Id, &GiftBagVo::Id) - activity.Bags.begin() + 1;
    ReportEvent("cascade_offer", {{"offer_id", "relay_pack"},
                                  {"offer_time", std::max<std::int64_t>(seconds, 0)},
                                  {"step_number", step},
                                  {"steps", activity.Bags.size()},
                                  {"purch_type", WayOf(bag, advert)},
                                  {"reward", rewards}});
}

}  // namespace kelvrax
