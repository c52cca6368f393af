// Chapter passes have no row in the store's table: the server says what they cost. Who has paid owns the pass; its
// rewards are claimed one chapter after the other.
#include "commerce/passes/ChapterPassController.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "store/DeliverGoodsUtility.h"

namespace kelvrax {
namespace {

using Controller = ChapterPassController;
using Pending = Records<&ChapterPassPendingPurchaseRecord::ProductId>;
using Bought = Records<&ChapterPassPurchaseRecord::ProductId>;

// Also of a pass that the server has stopped selling since its payment began. 0: it is no chapter pass.
std::int64_t ChapterPassOf(const std::string& productId) {
    if (const ChapterPassConfigRecord* pass = Controller::FindByProductId(productId)) return pass->PassId;
    const std::int64_t pending = Pending::Find(productId).PassId;
    return pending ? pending : Bought::Find(productId).PassId;
}

std::optional<StoreData> FindChapterPass(const std::string& productId) {
    if (!DBComponent::IsOpen() || ChapterPassOf(productId) == 0) return {};  // prices are also asked before the sign-in
    DRStore row;
    row.Type = "ChapterPass";
    row.AFContentType = "pass";
    row.CurrencyType = "CNY";
    row.ProductId = productId;
    if (const ChapterPassConfigRecord* pass = Controller::FindByProductId(productId)) {
        const char* title = pass->Mode == "Hard"   ? "shops.chapterpass.hard"
                            : pass->Mode == "Hell" ? "shops.chapterpass.hell"
                                                   : "shops.chapterpass.normal";
        row.Name = fmt::format("{} {}-{}", Texts::Get(title), pass->StartChapter, pass->EndChapter);
        row.CNSName = pass->ProductNameCns;
        row.CurrentPriceCNS = pass->ProductPriceCns;
    }
    return StoreData(row);
}
REGISTER_PRODUCTS(FindChapterPass);

void TellOf(std::int64_t passId) {
    DBComponent::AfterCommit([passId] { Fire(ChapterPassChangedEventArgs{ChapterPassChangeType::Purchase, passId}); });
}

void RecordPurchase(const PaidGoods& goods) {
    const std::string& productId = goods.row.ProductId;
    const std::int64_t passId = ChapterPassOf(productId);
    if (!Controller::IsOwned(passId)) Collection<ChapterPassPurchaseRecord>::Add({{}, passId, productId});
    Pending::Remove(productId);
    engine::Log::Info("[ChapterPass] 发货成功 productId={}", productId);
    TellOf(passId);
}
void TakeChapterPass(const PaidGoods& goods) {
    const std::int64_t passId = ChapterPassOf(goods.row.ProductId);
    Records<&ChapterPassPurchaseRecord::PassId>::Remove(passId);
    Collection<ChapterPassRewardRecord>::RemoveIf([passId](const ChapterPassRewardRecord& taken) {
        return taken.PassId == passId && taken.RewardType == static_cast<int>(ChapterPassRewardType::Premium);
    });
    TellOf(passId);
}
REGISTER_GOODS(ChapterPass, RecordPurchase, TakeChapterPass, ForGood);

}  // namespace
}  // namespace kelvrax
