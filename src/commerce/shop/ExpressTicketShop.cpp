// Tickets that skip the first waves of the league, for money.
#include "data/player/rewards/Grant.h"
#include "data/tables/store/DataStore.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Called for paid goods through the registration below. The code holds the order's id, so order 42
// gives "ExpressTicket.42" each time it is delivered, unlike a code made anew.
void GiveExpressTickets(const PaidGoods& goods) {
    Grant grant({.Action = "buy", .Screen = "league_window", .Source = "express_ticket", .Type = "material"},
                "ExpressTicket." + goods.orderId);
    grant.Add(goods.row.ItemId(), goods.row.Num());
    // The grant is committed at once, while the capture is being set up. Only showing the rewards
    // waits for the database.
    DBComponent::AfterCommit([given = grant.Commit()] { ShowRewards(given); });
}
REGISTER_GOODS(ExpressTicket, GiveExpressTickets);

class PurchaseChampionItem final : public ItemView<const StoreData*> {
    UI_NODE(Label, tmp_num);
    UI_NODE(Label, tmp_price);
    UI_NODE(Node, materialParent);
    UI_NODE(Button, btnBuy);

    void OnInit() override {
        Click(btnBuy, [this] { MyIAPManager::Purchase(Data()->ProductId); });
    }
    void OnShow() override {
        Markup::Set(materialParent, "src", fmt::format("item.{}", Data()->ItemId()));
        tmp_num.SetText(fmt::format("x{}", Data()->Num()));
        const IAPSkuItem* product = MyIAPManager::GetProduct(Data()->ProductId);
        // Without a product the label is emptied, so no price of another ticket stays there.
        tmp_price.SetText(product ? product->formatPrice : "");
        // Exactly one background is active. Clamping gives every Sort one of the three: 0 gets
        // bg1, 5 gets bg3.
        for (const auto& [id, sort] : {std::pair("bg1", 1), {"bg2", 2}, {"bg3", 3}})
            Bind<Node>(id).SetActive(std::clamp(Data()->Sort, 1, 3) == sort);
    }
};
REGISTER_ITEM(PurchaseChampionItem);

class ExpressTicketShop final : public Form<> {
    UI_NODE(List<const StoreData*>, content);
    UI_NODE(Button, btnBgClose);

    void OnInit() override {
        Click(btnBgClose, [this] { OnCloseClick(); });
    }
    void OnOpen() override {
        // A list of its own, so sorting it leaves the table's order alone. Tickets with the same
        // Sort stay in table order.
        DataStore::List tickets = GetData<DataStore>().FindAllChampionPopStore();
        std::ranges::stable_sort(tickets, {}, &StoreData::Sort);
        content.Show(tickets);
    }
};
REGISTER_FORM(ExpressTicketShop);

}  // namespace
}  // namespace kelvrax
