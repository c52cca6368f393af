/*
 * Draws one free good each for the weekly and the monthly shop and keeps it until the shop's loop
 * count changes. The check compares the stored loop with the current one and starts a draw if they
 * differ or no good is stored. The draw stores the loop and the good's PropCode in DailyShop, and
 * FreeRewards later looks that code up among the bag's choices.
 */
#include "commerce/shop/DailyShopController.h"

#include "commerce/shop/DailyShopPage.h"
#include "data/player/store/Goods.h"
#include "engine/base/Random.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/GiftBagController.h"

namespace kelvrax {
namespace {

// Pointers to the members of one shop, so that the same code reads and writes either pair.
struct FreeGood {
    std::int32_t DailyShopDto::*loop;
    std::string DailyShopDto::*material;
};
constexpr FreeGood OfWeek{&DailyShopDto::WeekLoopCount, &DailyShopDto::WeekFreeMaterialId},
    OfMonth{&DailyShopDto::MonthlyLoopCount, &DailyShopDto::MonthlyFreeMaterialId};

const FreeGood& FreeOf(int activity) {
    // Any id but MonthlyShop counts as the week's.
    return activity == DailyShopPage::MonthlyShop ? OfMonth : OfWeek;
}
const FreeGood& OtherThan(int activity) {
    return activity == DailyShopPage::MonthlyShop ? OfWeek : OfMonth;
}

const GiftBagVo* OpenBag(const GiftActivityVo& shop) {
    // The bag to draw for is known by its shape: no fixed rewards, but some to choose from. The
    // first such bag counts.
    const auto bag = std::ranges::find_if(
        shop.Bags, [](const GiftBagVo& each) { return each.Rewards.empty() && !each.SelectableRewards.empty(); });
    return bag == shop.Bags.end() ? nullptr : &*bag;
}

}  // namespace

void DailyShopController::checkDailyShopCycleRefresh(const std::vector<int>& actIds) {
    for (const int id : actIds) {
        const auto shop = GiftBagController::GetAndLoopStart(id);
        const auto& [loop, material] = FreeOf(id);
        const DailyShopDto& known = DailyShop::Get();
        if (shop && (known.*loop != shop->LoopCount || (known.*material).empty())) refreshNewRewardsDtos(id);
    }
}

void DailyShopController::refreshNewRewardsDtos(int actId) {
    const auto shop = GiftBagController::GetActivity(actId);
    const GiftBagVo* bag = shop ? OpenBag(*shop) : nullptr;
    // Nothing is stored, so the next check tries again.
    if (!bag) return;
    std::vector<RewardsDto> goods = bag->SelectableRewards;
    const std::string other = DailyShop::Get().*OtherThan(actId).material;
    // The two shops shouldn't offer the same good: if the other one has A, a choice of A and B
    // leaves B. If A is the only choice, it is drawn all the same.
    std::erase_if(goods, [&](const RewardsDto& good) { return good.PropCode == other; });
    if (goods.empty()) goods = bag->SelectableRewards;  // there is nothing else
    const auto drawn = static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(goods.size())));
    StoreToShow([&] {
        DailyShop::Change([&](DailyShopDto& stored) {
            const auto& [loop, material] = FreeOf(actId);
            // Both are stored in one change: a new loop with the old good would pass the check and
            // keep that good for the whole cycle.
            stored.*loop = shop->LoopCount;
            stored.*material = goods[drawn].PropCode;
        });
    });
}

std::vector<RewardsDto> DailyShopController::FreeRewards(const GiftBagVo& bag) {
    const std::string& material = DailyShop::Get().*FreeOf(bag.ActivityId).material;
    const auto good = std::ranges::find(bag.SelectableRewards, material, &RewardsDto::PropCode);
    // Empty if nothing has been drawn yet, or if the bag no longer offers the good that was.
    if (good == bag.SelectableRewards.end()) return {};
    return {*good};
}

}  // namespace kelvrax
