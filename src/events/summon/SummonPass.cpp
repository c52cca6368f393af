// The pass of an event that sells draws: a free and a paid reward for each of its days.
#include "data/player/Dots.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "events/summon/SummonForm.h"
#include "framework/text/DateTimeUtility.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// The store and the form use this code separately. The store calls the functions registered for
// each pass product, which find the event by the product's row id, so each product registered here
// must belong to an event. GivePass skips a purchase that LeavePass takes, but never a gift, and
// shows the reward only after the commit, so players see no pass that wasn't saved. The form
// merely starts the purchase, and draws its rows and buttons from the event's ladder, HasPass and
// the run.
void GivePass(const PaidGoods& goods) {
    const SummonEvent* event = SummonEvent::OfPass(goods.row.Id);
    if (!goods.gift && event->LeavePass(goods.orderId)) return;
    event->BuyPass();
    DBComponent::AfterCommit([pass = event->passMaterial] {
        Fire(DotsChanged{});
        ShowRewards({RewardUtil::GetMaterialReward(pass, 1)});
    });
}
void TakePass(const PaidGoods& goods) {
    SummonEvent::OfPass(goods.row.Id)->TakeBackPass();
}
// Between two events nobody knows when the last one began, but on which day the player got its pass.
std::int64_t PaidSince(const StoreData& row) {
    const SummonEvent& event = *SummonEvent::OfPass(row.Id);
    DateTime bought;
    // The noted date is read only when the run is not on. If it can't be parsed, the start of the
    // run has to serve.
    if (event.Run().IsOn() || !DateTimeUtility::TryParse(event.passCard.Get().ChristmasDate, bought))
        return event.Run().start;
    // Seconds become milliseconds: 1700000000 turns into 1700000000000.
    return DateTimeUtility::TotalSecondsLong(bought) * 1000;
}
bool IsPassOnSale(const StoreData& row) {
    return SummonEvent::OfPass(row.Id)->Run().Now() == EventRun::Open;
}
REGISTER_GOODS(ChristmasPass, GivePass, TakePass, PaidSince, IsPassOnSale);
REGISTER_GOODS(RelicSummonPass, GivePass, TakePass, PaidSince, IsPassOnSale);
// Functions are handed over rather than ladders, so each question gets the pass as it is then. The
// second is added only if the first call returned true.
const bool passesKnown = BoughtPass::Add([] { return SummonEvent::Christmas.Pass(); }) &&
                         BoughtPass::Add([] { return SummonEvent::Relics.Pass(); });

class SummonPass final : public SummonForm {
    UI_NODE(LadderList, contentTF);
    UI_NODE(engine::ScrollView, showScroll);
    UI_NODE(Button, freeBtn);
    UI_NODE(Node, freeGreyBtn);
    UI_NODE(Button, ultimatetn);
    UI_NODE(Button, ultimateGreyBtn);
    UI_NODE(Label, ultimatePriceTmp);
    UI_NODE(Label, ultimatePriceGreyTmp);

    void OnInit() override {
        Click(freeBtn, [this] { contentTF.Claim(); });
        Click(ultimatetn, [this] { MyIAPManager::Purchase(Summon().passInStore); });
        Click(ultimateGreyBtn, [this] { Forms().TellClosed("Pass is closed."); });
    }
    void OnOpen() override {
        EventForm::OnOpen();
        // The rows need their places before the scroll view can bring one into sight. If no day
        // has been reached yet, there is no row to go to and the scroll stays put.
        engine::Layout::RebuildNow(GetNode());
        if (const View* today = contentTF.LastReached()) showScroll.Show(today->GetNode());
    }

    void OnRefresh() override {
        ShowOpenTime();
        const Ladder pass = Summon().Pass();
        contentTF.Show(pass);
        freeBtn.GetNode().SetActive(pass.HasReward());
        freeGreyBtn.SetActive(!pass.HasReward());
        ShowPrice();
    }
    // Before the purchase exactly one of the two buttons shows, the live one while the run is Open
    // and the grey one afterwards; once bought, neither does.
    void ShowPrice() {
        const bool isBought = Summon().HasPass();
        ultimatetn.GetNode().SetActive(!isBought && IsOpen());
        ultimateGreyBtn.GetNode().SetActive(!isBought && !IsOpen());
        const IAPSkuItem* product = MyIAPManager::GetProduct(Summon().passInStore);
        // Without a product from the store there is no price, and the labels keep the text they
        // have.
        if (!product) return;
        for (Label* price : {&ultimatePriceTmp, &ultimatePriceGreyTmp}) price->SetText(product->formatPrice);
    }
};
REGISTER_FORM(SummonPass);

}  // namespace
}  // namespace kelvrax
