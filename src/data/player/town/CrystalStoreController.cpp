#include "data/player/town/CrystalStoreController.h"

#include <algorithm>

#include "data/player/Dots.h"
#include "data/player/gifts/PurchaseLimits.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/TownStores.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "data/tables/store/DataStore.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

LimitedItem ItemOf(const DRSlimeTownStore& row) {
    return LimitedItem::Today(GiftBagEnum::SlimeTownStore, row.Id);
}
std::optional<int> LimitOfServer(const DRSlimeTownStore& row) {
    return row.LimitService ? PurchaseLimits::GetGiftBagLimitCount(ItemOf(row)) : std::nullopt;
}

void RememberFreeHearts() {
    SlimeTownAdInfo::Change(
        [](SlimeTownAdInfoDto& info) { info.PurchaseCrystalFreeGetTime = ServerTimeComponent::GetServerTimeStr(); });
}

const StartStep repair(StartTurn::Repairs, "the free hearts", CrystalStoreController::RepairFreeHearts);

bool HasStore() {
    return SlimeTownService::IsBuilt(SlimeTownId::CrystalVein);
}
const Dot hearts("town.store.hearts", [] { return HasStore() && CrystalStoreController::HasFreeHearts(); });
const Dot advert("town.store.advert", [] {
    const auto isFree = [](const DRSlimeTownStore* row) {
        return row->CurrencyType == "AD" && CrystalStoreController::GetLeft(*row) != 0;
    };
    return HasStore() && std::ranges::any_of(GetData<DataSlimeTownStore>().OfStore("CrystalStore"), isFree);
});

}  // namespace

int CrystalStoreController::GetCrystalStoreExchangeNum(const DRSlimeTownStore& row) {
    const int own = CrystalStore::Find(row.Id).ExchangeNum;
    return LimitOfServer(row) ? std::max(own, PurchaseLimits::GetExchangeNum(ItemOf(row)).value_or(0)) : own;
}

int CrystalStoreController::GetMaxPurchNum(const DRSlimeTownStore& row) {
    return LimitOfServer(row).value_or(row.MaxPurchNum);
}

std::optional<int> CrystalStoreController::GetLeft(const DRSlimeTownStore& row) {
    const int most = GetMaxPurchNum(row);
    return most > 0 ? std::optional(std::max(most - GetCrystalStoreExchangeNum(row), 0)) : std::nullopt;
}

void CrystalStoreController::UpdateCrystalStoreExchange(const DRSlimeTownStore& row, int count) {
    CrystalStore::Change(row.Id, [count](CrystalStoreData& taken) { taken.ExchangeNum += count; });
    if (row.LimitService) PurchaseLimits::Purchase(ItemOf(row), count);
}

bool CrystalStoreController::HasFreeHearts() {
    const std::string& last = SlimeTownAdInfo::Get().PurchaseCrystalFreeGetTime;
    DateTime taken;
    return last.empty() || (DateTimeUtility::TryParse(last, taken) && taken < ServerTimeComponent::GetServerDate());
}
void CrystalStoreController::RepairFreeHearts() {
    const std::string& last = SlimeTownAdInfo::Get().PurchaseCrystalFreeGetTime;
    DateTime taken;
    if (!last.empty() && !DateTimeUtility::TryParse(last, taken)) RememberFreeHearts();
}

std::vector<RewardsDto> CrystalStoreController::TakeFreeHearts(const StoreData& row) {
    if (!HasFreeHearts()) return {};
    Grant grant({"get", "purchase_crystal", "slime_town", "crystal_heart", "material"},
                RewardUtil::GetUniqCode("crystal.daily.free"));
    grant.Add(row.ItemId(), row.Num());
    grant.With(RememberFreeHearts);
    return grant.Commit();
}

}  // namespace kelvrax
