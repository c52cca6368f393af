// The gifts in the shops of the mini-games: those of the day, and bags for money.
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/store/DataStore.h"
#include "minigames/hall/MiniGameShop.h"
#include "store/MyIAPManager.h"
#include "ui/ItemView.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

std::vector<RewardsDto> GoodsOf(MiniGameShop::Gift gift) {
    return RewardUtil::Read(gift->GoodsInfo, false);
}

class IslandDailyGiftItem final : public ItemView<MiniGameShop::Gift> {
    UI_NODE(List<RewardsDto>, rewardsNode);
    UI_NODE(Button, freeBtn);
    UI_NODE(Node, Icon);
    UI_NODE(Node, AdTicketUI);
    UI_NODE(Node, adTokenNode);
    UI_NODE(Node, finishNode);
    UI_NODE(DailySpecialPackagesRefreshTimer, timeText);

    void OnInit() override {
        // Data() is read at the tap and not here, so a view that is shown again with another gift
        // claims that one.
        Click(freeBtn, [this] { return MiniGameShop::GetDailyGift(Data()); });
    }
    void OnShow() override {
        // canGet alone decides between the button and the finished mark, so exactly one of the two
        // shows.
        const bool canGet = MiniGameShop::CanGetDailyGifts(Data()), isForAdvert = Data()->CurrencyType == "AD";
        rewardsNode.Show(GoodsOf(Data()));
        freeBtn.GetNode().SetActive(canGet);
        finishNode.SetActive(!canGet);
        Icon.SetActive(isForAdvert);
        // Ticket and token are asked for apart: a gift for an advert can show both marks, one or
        // none, any other gift neither.
        AdTicketUI.SetActive(isForAdvert && MaterialDataManager::HasAdTicketMaterial());
        adTokenNode.SetActive(isForAdvert && MemebrWatchAdService::CanReviceAdToken());
    }
};
REGISTER_ITEM(IslandDailyGiftItem);

class IslandSpecialGiftItem final : public ItemView<MiniGameShop::Gift> {
    UI_NODE(List<RewardsDto>, rewardsNode);
    UI_NODE(Label, limitNumText);
    UI_NODE(Label, priceText);
    UI_NODE(Label, beiText);
    UI_NODE(Button, buyBtn);
    UI_NODE(Node, soldOutNode);

    void OnInit() override {
        Click(buyBtn, [this] { MyIAPManager::Purchase(Data()->StoreId); });
    }
    void OnShow() override {
        // More bought than allowed counts as nothing left: limit 3 with 5 bought gives 0, not -2.
        const int limit = Data()->MaxPurchNum, left = std::max(limit - MiniGameShop::Bought(Data()), 0);
        // A limit of 0 means no limit, except for the weekly special: there it counts, so left is
        // 0 and the gift shows as sold out.
        const bool isLimited = limit > 0 || Data()->Type == MiniGameShop::WeeklySpecial;
        rewardsNode.Show(GoodsOf(Data()));
        limitNumText.GetNode().SetActive(isLimited);
        limitNumText.SetText(fmt::format("{}/{}", left, limit));
        // Without a limit left is 0 too, so left alone can't decide, or such gifts would lose
        // their button.
        buyBtn.GetNode().SetActive(!isLimited || left > 0);
        soldOutNode.SetActive(isLimited && left == 0);
        const StoreData* row = GetData<DataStore>().GetData(Data()->StoreId);
        beiText.SetText(fmt::format("x{}", row ? row->DiscountRate : 1));
        const IAPSkuItem* product = MyIAPManager::GetProduct(Data()->StoreId);
        // Without a product the label keeps the text it has.
        if (product) priceText.SetText(product->formatPrice);
    }
};
REGISTER_ITEM(IslandSpecialGiftItem);

}  // namespace
}  // namespace kelvrax
