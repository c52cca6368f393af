// The league's shop: goods for its points, each so often a day.
#include "data/player/analytics/ShopController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/TownStores.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/CountEvents.h"
#include "framework/text/NumberUtil.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/UITip.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

using Goods = std::vector<RewardsDto>;

int LeftToday(const DRSlimeTownStore& row) {
    return std::max(row.MaxPurchNum - CrystalStore::Find(row.Id).ExchangeNum, 0);
}

Task<std::optional<Goods>> ExchangePoints(const DRSlimeTownStore* row, int count) {
    const auto price = static_cast<std::int64_t>(row->CurrentPrice) * count;
    auto paid = co_await Wallet::Pay(EnumMaterial::LeaguePoint, price, "pointsStore");
    if (!paid) {
        ShowTip(paid.Missing() ? "Not Enough Points" : "Network Anomaly");
        co_return std::nullopt;
    }
    Grant grant(std::move(paid));
    grant.Add(row->MaterialId, std::int64_t{row->Num} * count);
    grant.With([=] { CrystalStore::Change(row->Id, [=](CrystalStoreData& sold) { sold.ExchangeNum += count; }); });
    Goods given = grant.Commit();
    const MaterialsData* goods = GetData<DataMaterials>().GetMaterial(row->MaterialId);
    ShopController::shop_action_buy(ShopEnum::LeagueShop, {}, goods ? goods->Name : "",
                                    fmt::format("league_point:{}", price));
    co_return std::move(given);
}

class PointsStore final : public Form<> {
    UI_NODE(DailyShopTime, time);
    UI_NODE(Label, pointNum);
    UI_NODE(List<ExchangeOffer>, materialParent);

    void OnOpen() override {
        ShowGoods();
        RefreshPoint();
        On<ChangePointOrTicketEventArgs>([this](const auto&) { RefreshPoint(); });
        On<NewDayEventArgs>([this](const auto&) { ShowGoods(); });
        ShopController::shop_action_open(ShopEnum::LeagueShop);
    }
    void RefreshPoint() {
        pointNum.SetText(NumberUtil::cover(MaterialDataManager::GetMaterialCount(EnumMaterial::LeaguePoint)));
    }
    void ShowGoods() {
        std::vector<ExchangeOffer> offers;
        for (const DRSlimeTownStore* row : GetData<DataSlimeTownStore>().OfStore("PointsStore"))
            offers.push_back({.Goods = RewardUtil::GetMaterialReward(row->MaterialId, row->Num),
                              .Voucher = EnumMaterial::LeaguePoint,
                              .Price = static_cast<std::int64_t>(row->CurrentPrice),
                              .Most = row->MaxPurchNum > 0 ? std::optional(LeftToday(*row)) : std::nullopt,
                              .Limit = row->MaxPurchNum,
                              .Exchange = [row](int count) { return ExchangePoints(row, count); },
                              .Exchanged = [this] { ShowGoods(); },
                              .Confirm = EnumUIForm::MaterialsDetailInfo});
        materialParent.Show(offers);
    }
};
REGISTER_FORM(PointsStore);

}  // namespace
}  // namespace kelvrax
