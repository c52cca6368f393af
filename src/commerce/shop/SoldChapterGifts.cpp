// The packs of the chapters, once they are paid.
#include "data/player/gifts/ChapterGiftController.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/DBComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// The event carries the id and model of the settings row, not the store id that the goods came
// with.
void TellOfChapterGift(const PaidGoods& goods) {
    const DRSettingChapterGift& gift = *GetData<DataSettingChapterGift>().FindByStoreId(goods.row.Id);
    engine::Fire(PurchaseChapterEventArgs{.ChapterIndex = gift.Id, .Mode = gift.Model});
}

void GiveChapterGift(const PaidGoods& goods) {
    const auto given = ChapterGiftController::ReviceRewards(goods.row.Id, goods.orderId);
    // The goods and rewards are captured by copy, as the callback can run after this function has
    // returned. Waiting for the commit keeps a failed transaction from announcing anything.
    DBComponent::AfterCommit([=] {
        TellOfChapterGift(goods);
        ShowRewards(given);
    });
}
// Fires the same event as a purchase, so an open page lists its packs again, but shows no rewards.
void TakeChapterGift(const PaidGoods& goods) {
    ChapterGiftController::DeleteChapterRecord(goods.row.Id);
    DBComponent::AfterCommit([=] { TellOfChapterGift(goods); });
}
REGISTER_GOODS(Gift, GiveChapterGift, TakeChapterGift);
REGISTER_GOODS(HardGift, GiveChapterGift, TakeChapterGift);
REGISTER_GOODS(HellGift, GiveChapterGift, TakeChapterGift);

}  // namespace
}  // namespace kelvrax
