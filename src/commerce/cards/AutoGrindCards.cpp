// Where the auto-battle cards are subscribed to.
#include "commerce/AutoBattleCardController.h"
#include "commerce/cards/BoosterStoreItem.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/AutoBattleCards.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

class AutoGrindCardItem final : public ItemView<AutoBattleCard> {
    UI_NODE(Button, btnMain);
    UI_NODE(Label, txtButton);
    UI_NODE(TimerWrapper, timer);
    UI_NODE(Label, txtBoost);
    UI_NODE(Label, txtDropRate);
    UI_NODE(List<CommonItemData>, ticketNode);
    UI_NODE(List<CommonItemData>, gemNode);

    void OnInit() override {
        Click(btnMain, [this] {
            if (!Data().Subscribable)
                OpenUIForm(EnumUIForm::UITip, UITipPro{.Content = "常规卡/荣耀卡已停止新订阅", .Time = 5});
            else if (AutoBattleCardController::GetCardStatus(Product()) == 0)
                MyIAPManager::Purchase(Product());
        });
    }
    void OnShow() override {
        txtBoost.SetTerm("Shop/Unlock Travel Mode #number# Boost",
                         fmt::format("<color=#71ff99><size=48>x{}</size></color>", Data().MaxBoost));
        if (Data().DropRate > 0)
            txtDropRate.SetTerm("Shop/Add XXX Drop Rate",
                                fmt::format("<color=#71ff99><size=48>{:.0f}%</size></color>", Data().DropRate * 100));
        ticketNode.Show(
            GoodsOf({RewardUtil::GetMaterialReward(EnumMaterial::DailyAutoGrindTicket, Data().DailyCount)}));
        gemNode.Show(GoodsOf({RewardUtil::GetMaterialReward(EnumMaterial::gem, Data().Gems)}));
        ShowStatus();
    }
    void ShowStatus() {
        const bool runs = AutoBattleCardController::GetCardStatus(Product()) > 0;
        const IAPSkuItem* product = MyIAPManager::GetProduct(Product());
        timer.GetNode().SetActive(runs);
        if (!runs) return txtButton.SetText(product ? product->formatPrice : "");
        txtButton.SetTerm("Travel/Subscribed");
        timer.SetEndAt(MillisecondsOf(AutoBattleCardController::GetEndTime(Product())), [this] {
            ShowStatus();
            return true;
        });
    }
    std::string Product() const { return std::string(Data().ProductId); }
};
REGISTER_ITEM(AutoGrindCardItem, "AutoGrindCardItem", "AutoGrindCardItemHonor", "AutoGrindCardItemSupreme");

// Cards that nobody can subscribe to any more are there for those who have them.
class AutoGrindCardSubscribe final : public Form<> {
    UI_NODE(List<AutoBattleCard>, regularCard);
    UI_NODE(List<AutoBattleCard>, honorCard);
    UI_NODE(List<AutoBattleCard>, supremeCard);

    void OnOpen() override {
        ShowCards();
        On<PurchaseAutoBattleCardEventArgs>([this](const auto&) { ShowCards(); });
    }
    void ShowCards() {
        List<AutoBattleCard>* const lists[] = {&regularCard, &honorCard, &supremeCard};
        for (std::size_t i = 0; i < AutoBattleCardDataManager::Cards.size(); ++i) {
            const AutoBattleCard& card = AutoBattleCardDataManager::Cards[i];
            const bool shows =
                card.Subscribable || AutoBattleCardController::GetCardStatus(std::string(card.ProductId)) > 0;
            lists[i]->Show(std::vector(shows ? 1 : 0, card));
        }
    }
};
REGISTER_FORM(AutoGrindCardSubscribe);

}  // namespace
}  // namespace kelvrax
