/*
 * Lists the chapter packs that a player can buy in one mode, hands out a bought one and forgets a
 * purchase again. The order records tie the three together: ReviceRewards adds one, which hides
 * the pack from the list, and DeleteChapterRecord removes it, which brings the pack back.
 */
#include "data/player/gifts/ChapterGiftController.h"

#include "data/player/Worlds.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/store/DataStore.h"

namespace kelvrax {

using namespace MemberDataManager;

std::vector<ChapterGiftDto> ChapterGiftController::FindMemberChapterGiftDtos(const std::string& modelType) {
    std::vector<ChapterGiftDto> gifts;
    // Without an unlocked world in this mode there is nothing to offer.
    const GameWorldDto* furthest = GetUnlockMaxWorldByDifficultyMode(modelType);
    if (!furthest) return gifts;
    for (const DRSettingChapterGift& row : GetData<DataSettingChapterGift>().FindAll()) {
        // With world 5 as the furthest, packs of worlds up to 5 are listed and that of world 6
        // isn't.
        if (row.Model != modelType || row.WorldId > furthest->RealWorldId) continue;
        if (HasMemberOrderChapterGift(modelType, std::to_string(row.Id))) continue;
        const StoreData& goods = *GetData<DataStore>().GetData(row.ProductId);
        gifts.push_back({.chapterId = row.Id,
                         .chapterName = row.ChapterName,
                         .model = row.Model,
                         .rewardsDtos = RewardUtil::Read(row.Rewards),
                         .discount = static_cast<int>(goods.DiscountRate),
                         .productId = goods.ProductId});
    }
    return gifts;
}

// Whoever has paid gets it, whether or not it is still on offer.
std::vector<RewardsDto> ChapterGiftController::ReviceRewards(int storeId, const std::string& orderId) {
    const DRSettingChapterGift& row = *GetData<DataSettingChapterGift>().FindByStoreId(storeId);
    const std::string id = std::to_string(row.Id);
    // The code holds the order's id, so a pack that is bought again after its record was deleted
    // has a code of its own.
    Grant grant({.Action = "buy", .Screen = "shop_window", .Source = "chapter_gift", .ItemId = row.ChapterName},
                "chapter.gift." + id + "." + orderId);
    grant.Add(RewardUtil::Read(row.Rewards));
    // Handed to the grant rather than called here, so that the purchase is noted along with the
    // rewards.
    grant.With([&] { AddMemberOrderChapterGift(row.Model, id); });
    return grant.Commit();
}

bool ChapterGiftController::DeleteChapterRecord(int storeId) {
    const DRSettingChapterGift& row = *GetData<DataSettingChapterGift>().FindByStoreId(storeId);
    return DeleteMemberOrderChapterGift(row.Model, std::to_string(row.Id));
}

}  // namespace kelvrax
