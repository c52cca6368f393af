// Bags of gift activities for real money, and activities that are bought as a whole.
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/GiftBags.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftGrants.h"

namespace kelvrax {
namespace {

// Where a chain has begun anew meanwhile, its first steps come before this one. The first week of login gifts would
// begin anew for who pays after its end, and hide the second.
bool IsItsTurn(const StoreData& row) {
    constexpr int FirstLoginWeek = 22, ItsPaidDays = 23;  // who owns these has them for good
    const DRSettingGiftBag* bag = GiftBags::OfStore(row.Id);
    if (!bag && GetData<DataSettingGiftBagLoader>().GetActivityById(ItsPaidDays)->StoreId == row.Id)
        return GiftBagService::GetActivity(FirstLoginWeek)->Enabled;
    const auto activity = bag ? GiftBagService::GetActivity(bag->ActivityId) : std::nullopt;
    if (!activity || activity->PeriodType != static_cast<int>(GiftActPeriodType::RelayLoop)) return true;
    const GiftBagVo* next = activity->Next();
    return next && next->Id == bag->Id;
}

// Each purchase brings a bag; an activity as a whole is owned, however often it was paid.
std::int64_t PaidSince(const StoreData& row) {
    return GiftBags::OfStore(row.Id) ? -1 : 0;
}

REGISTER_GOODS(GiftBag, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack, PaidSince, IsItsTurn);
REGISTER_GOODS(ArtifactChestGrowth, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack);
REGISTER_GOODS(Celebration300WPack, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack);
REGISTER_GOODS(Celebration500WPack, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack);

}  // namespace
}  // namespace kelvrax
