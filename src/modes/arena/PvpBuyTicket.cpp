// Sells tickets for the arena, so many a day, each for more gems than the one before.
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "framework/CrossDayComponent.h"
#include "framework/text/NumberUtil.h"
#include "modes/arena/ArenaTickets.h"
#include "ui/Form.h"
#include "ui/Stepper.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Lets the player pick a number of tickets, shows the price for that number and buys them through
// ArenaTickets::Buy. Prices start from what was bought today: after 4 tickets, 2 more cost 50 + 60
// = 110.
class PvpBuyTicket final : public Form<> {
    UI_NODE(Stepper, stepper);
    UI_NODE(Label, expendNum2);
    UI_NODE(Label, buyLimit);
    UI_NODE(Label, priceNum);
    UI_NODE(Button, btnBuy);

    static std::int64_t PriceOf(int count) {
        return ArenaTickets::GetTotalPriceForTickets(count, ArenaTickets::GetPurchasedCount());
    }
    static bool CanPay(int count) { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) >= PriceOf(count); }

    void OnInit() override {
        stepper.OnChange([this](int count) { ShowCount(count); });
        Click(btnBuy, &PvpBuyTicket::OnBuyClick);
    }
    void OnOpen() override {
        // A new day changes both the number left and the price of the next ticket, so a form that
        // is still open starts its offer again.
        On<NewDayEventArgs>([this](const auto&) { ShowOffer(); });
        ShowOffer();
    }
    void ShowOffer() {
        const int left = ArenaTickets::GetRemainingPurchaseCount();
        // The upper bound stays at 1 even when none are left. Buy checks the limit itself, so the
        // stepper doesn't have to prevent that purchase.
        stepper.Start(1, 1, std::max(left, 1));
        buyLimit.SetText(fmt::format("{} {}", Texts::Get("Home/Purchase chance today:"), left));
    }
    void ShowCount(int count) {
        const std::string price = NumberUtil::coverNegativeNumber(static_cast<double>(PriceOf(count)));
        expendNum2.SetText(std::to_string(count));
        priceNum.SetText(CanPay(count) ? price : "<color=#FF8859>" + price + "</color>");
    }
    Task<> OnBuyClick() {
        if (!CanPay(stepper.Value())) co_return ShowTip("Not Enough Gems");
        const auto tickets = co_await ArenaTickets::Buy(stepper.Value());
        // Nothing was bought, and Buy has already told the player why. The form stays open for
        // another try.
        if (tickets.empty()) co_return;
        Close("");
        ShowRewards(tickets);
    }
};
REGISTER_FORM(PvpBuyTicket);

}  // namespace
}  // namespace kelvrax
