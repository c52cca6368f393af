// The league's shop: goods for its points, each so often a day.
#include "data/player/analytics/ShopController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/CountEvents.h"
#include "framework/text/NumberUtil.h"
#include "store/TownGoods.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

// Goods and points are both shown on opening and then follow their own events: a changed amount
// renews only the number, a new day rebuilds the offers.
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
        pointNum.SetText(NumberUtil::Short(MaterialDataManager::GetMaterialCount(EnumMaterial::LeaguePoint)));
    }
    // Builds the whole list anew from the table's rows. Each offer gets this same method as its
    // callback, so the list can be renewed from within an offer. The callback holds the page by
    // pointer and must not be called once the page is gone.
    void ShowGoods() {
        std::vector<ExchangeOffer> offers;
        for (const DRSlimeTownStore* row : GetData<DataSlimeTownStore>().OfStore("PointsStore"))
            offers.push_back(TownGoods::Offer(*row, [this] { ShowGoods(); }));
        materialParent.Show(offers);
    }
};
REGISTER_FORM(PointsStore);

}  // namespace
}  // namespace kelvrax
