/*
 * Builds one description of a slime pack from either of two sources, the store's tables or a gift
 * activity, so that both can be shown and reported alike. OfStore() and OfActivity() first settle
 * whether the gifts still come, since WhatComes() filters the rewards by HasGifts. Both give none
 * when their source has no such pack. Report() needs a named offer with an end, and ReportBought()
 * adds a report of the slime itself.
 */
#include "commerce/packs/SlimePack.h"

#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimeOffer.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/store/DataPacks.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/StringUtility.h"
#include "heroes/slimes/SlimeReport.h"
#include "store/GiftGrants.h"

namespace kelvrax {
namespace {

bool IsStillOn(std::optional<std::int64_t> end) {
    // No end counts as over, and so does the very millisecond of the end.
    return end && ServerTimeComponent::GetMillisecondTimestamp() < *end;
}

std::vector<RewardsDto> WhatComes(const SlimePack& pack, const std::vector<RewardsDto>& all) {
    return SlimePacks::FilterSlimeReward(all, pack.HasGifts ? "" : SlimePacks::JustTheSlime);
}

}  // namespace

std::optional<SlimePack> SlimePack::OfStore(const std::string& type) {
    constexpr std::string_view End = "SpecialPackage";
    const DRSettingIceSlimeSpecialPackage* row = GetData<IceSlimeSpecialPackageData>().FindByName(type);
    const auto& goods = GetData<DataStore>().GetAllData();
    const auto sold = std::ranges::find(goods, type, &StoreData::Type);
    if (!row || sold == goods.end()) return std::nullopt;
    SlimePack pack{.Slime = row->SlimeId, .ProductId = sold->ProductId};
    const SlimeOffer& offer = *SlimeOffer::Of(pack.Slime);
    pack.GiftsUntil = offer.GiftsUntil();
    const bool isMiner = !offer.unlockDate;  // on sale as long as there is something to mine
    pack.HasGifts = !SlimePacks::HasOrBought(pack.Slime) &&
                    (isMiner ? MemberDataManager::IsUnlocked("MiningEvent") : IsStillOn(pack.GiftsUntil));
    pack.Rewards = WhatComes(pack, RewardUtil::Read(row->Rewards, false));
    // The type has to end in SpecialPackage, as it is cut by length alone: IceSlimeSpecialPackage
    // gives IceSlime. A miner gets no offer name here, and Report() sends nothing while that is
    // empty.
    if (!isMiner) pack.Offer = type.substr(0, type.size() - End.size());
    return pack;
}

std::optional<SlimePack> SlimePack::OfActivity(const GiftActivityVo& activity) {
    // The first bag alone decides; without a slime in it this is no slime pack.
    const RewardsDto* slime = activity.Bags.empty() ? nullptr : GiftGrants::SelectSlime(activity.Bags.front().Rewards);
    if (!slime) return std::nullopt;
    const GiftBagVo& bag = activity.Bags.front();
    SlimePack pack{.Slime = slime->Id(),
                   .GiftsUntil = activity.ActEndTs,
                   .ProductId = bag.ProductId,
                   .Bag = bag,
                   .IsOpen = activity.Enabled};
    // For Hollis, neither having him already nor the end of the time takes the gifts away.
    const bool comesWhole = pack.Slime == SlimeIdEnum::Hollis;  // he is only there while his event lasts
    pack.HasGifts = comesWhole || (!SlimePacks::HasOrBought(pack.Slime) && IsStillOn(pack.GiftsUntil));
    pack.Rewards = WhatComes(pack, bag.Rewards);
    pack.Offer = GetData<DataTower>().GetTowerData(pack.Slime)->NameId + "Slime";
    return pack;
}

int SlimePack::Gems() const {
    // 0 means that it is not paid in gems, which is how ReportBought() tells gems from money.
    return Bag && Bag->BagType == static_cast<int>(GiftBagType::DiamondExchange) ? Bag->Price : 0;
}

void SlimePack::Report(const char* action) const {
    if (Offer.empty() || !GiftsUntil) return;
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    // Milliseconds become whole seconds: 90500 left are sent as 90.
    ReportEvent("offer_action", {{"action", action},
                                 {"offer_id", StringUtility::CamelCaseToUnderlineSnakeCase(Offer)},
                                 {"offer_time", (*GiftsUntil - now) / 1000}});
}

void SlimePack::ReportBought() const {
    // The slime has to be with the player by now, or its own report is left out; Report() is
    // called either way.
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(Slime);
    const StoreData* goods = GetData<DataStore>().GetDataByProductId(ProductId);
    // Gems come first, then the store's price, and 0 if the store does not know the product.
    const double price = Gems() ? Gems() : goods ? goods->CurrentPrice() : 0;
    const ReportValue quality = Bag ? ReportValue(1) : GetData<DataTower>().GetTowerData(Slime)->RarityLevel;
    if (slime) ReportSlime(*slime, {"get", quality, Gems() ? "hard" : "real", price});
    Report("buy");
}

}  // namespace kelvrax
