// The daily shop: nine offers of the day, which the player can have drawn anew a few times, free gems, and the goods of
// the week and of the month.
#include "commerce/shop/DailyShopController.h"
#include "commerce/shop/DailyShopPage.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/StoreService.h"
#include "engine/base/Log.h"
#include "engine/ui/PageTab.h"
#include "framework/AppMetricaUtility.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

using DailyShopPage::MonthlyShop;
using DailyShopPage::WeeklyShop;

// The three names return in the dot column of DailyTabs, where each tab's DotView follows its own.
// A name has to change in both places.
const Dot freeGems("dailyShop.day", StoreService::HasFreeGems);
const Dot freeOfWeek("dailyShop.week", [] { return GiftBagController::HasFreeReward(WeeklyShop); });
const Dot freeOfMonth("dailyShop.month", [] { return GiftBagController::HasFreeReward(MonthlyShop); });

class DailyShopUnlockHandler final : public SpecialUnlockHandler {
    std::string DotName() const override { return "dailyShop"; }
};
REGISTER_HOME_ICON(DailyShopUnlockHandler, "Common", 22);

// For others in place of today's offers: an advert the first time, then gems.
constexpr int RefreshCosts[] = {0, 50, 100, 200};

// Also guards the index into RefreshCosts: counts 0 to 3 have a price, and at 4 the draws of the
// day are used up.
bool MayRefresh() {
    return DailyShop::Get().RefreshDailyShopDateTimes < std::ssize(RefreshCosts);
}

// Gives an empty vector when it went through, since a draw brings no rewards of its own, and
// nullopt when the payment failed.
Task<std::optional<std::vector<RewardsDto>>> DrawOthers(int price) {
    const AppMetricaDataDto from{"refresh", "home_window", "daily_shop", "refresh_daily_shop", "material"};
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, price, from);
    if (!paid) {
        ShowNoAnswer("Network Anomaly");
        co_return std::nullopt;
    }
    // Read after the wait, not before it, because the day can change while the payment is under
    // way.
    const std::string today = ServerTimeComponent::GetServerDateStr();
    const DailyShopDto& shop = DailyShop::Get();
    // Midnight has just brought others, and the gems go back.
    if (shop.ResetDailyShopDate != today) co_return std::vector<RewardsDto>();
    // The payment counts as spent only through Use, which the early return above never reaches.
    // The counter goes up with the new list: after the first draw it is 1, and the next one costs
    // 50.
    paid.Use([&] { StoreService::ResetDailyShopItemList(today, shop.RefreshDailyShopDateTimes + 1, false); });
    // Comes after Use, because Report reads the stored list and should name the new offers.
    DailyShopPage::Report("refresh");
    co_return std::vector<RewardsDto>();
}

// An activity of 0 marks the tab of the day. The code tests for that instead of the name, and list
// is read only for tabs that have an activity.
struct DailyShopTab {
    ShopTabEnum name;
    const char *button, *tip, *dot, *words;
    int activity = 0;  // whose bags it sells
    const char* list = nullptr;
};
// The daily tab has to stay first: current_ starts there, and OnOpen selects and enters
// *DailyTabs. Tabs are told apart by their address in this array.
constexpr DailyShopTab DailyTabs[] = {
    {ShopTabEnum::Daily, "tabDaily", "tabDailyTip", "dailyShop.day", "Shop/The secret shop has new goodies every day"},
    {ShopTabEnum::Weekly, "tabWeek", "tabWeekTip", "dailyShop.week", "Shop/The secret shop has new goodies every week",
     WeeklyShop, "weekList"},
    {ShopTabEnum::Monthly, "tabMonthly", "tabMonthlyTip", "dailyShop.month",
     "Shop/The secret shop has new goodies every month", MonthlyShop, "monthList"},
};

// The page keeps just one thing of its own, the tab that is open (current_). Offers, counters and
// bags are read from the stores each time something is shown.
class DailyShopNew final : public Form<> {
    UI_NODE(MaterialCounter, textGold);
    UI_NODE(Node, goldQuelm);
    UI_NODE(MaterialCounter, textDiamond);
    UI_NODE(Node, diamondQuelm);
    UI_NODE(Button, btnGoldAdd);
    UI_NODE(Button, btnDiamondAdd);
    UI_NODE(Label, desc);
    UI_NODE(Button, GetDiamond);
    UI_NODE(Button, refreshDailyShopBtn);
    UI_NODE(Node, djsTmpObject);
    UI_NODE(TimerWrapper, timeLeftWrapper);
    UI_NODE(List<DailyShopItemDto>, dailyShopItemList);

    void OnInit() override {
        textGold.Count(EnumMaterial::gold, goldQuelm);
        textDiamond.Count(EnumMaterial::gem, diamondQuelm);
        Bind<DailyShopTime>("DailyShopTime");
        // The section names are easily mixed up: HomeShop scrolls "gems" down to the gold and
        // "diamonds" up to the gems.
        Click(btnGoldAdd, [] { DailyShopPage::LeaveFor("gems"); });
        Click(btnDiamondAdd, [] { DailyShopPage::LeaveFor("diamonds"); });
        Click(GetDiamond, [this] { TakeGems(); });
        Click(refreshDailyShopBtn, [this] { AskForOthers(); });
        for (const DailyShopTab& tab : DailyTabs) {
            Bind<DotView>(tab.tip).Follow(tab.dot);
            // Capturing tab by reference is fine here, as it refers to an element of the constant
            // array and not to a loop variable that ends.
            Bind<engine::PageTab>(tab.button).OnSelect([this, &tab] {
                if (&tab != current_) Enter(tab);
            });
        }
    }
    void OnOpen() override {
        ShowOffers();
        // Also for the tabs that aren't open, since ShowBags decides whether the buttons of week
        // and month are there at all.
        for (const DailyShopTab& tab : DailyTabs) ShowBags(tab);
        Bind<engine::PageTab>(DailyTabs->button).Select();
        // Called outright, because on a first opening current_ is the daily tab already and the
        // check in OnSelect would skip it.
        Enter(*DailyTabs);
        DailyShopPage::Report("open");
        On<NewDayEventArgs>([this](const auto&) {  // a week or a month may begin, too
            ShowOffers();
            for (const DailyShopTab& tab : DailyTabs) ShowBags(tab);
            // Each call of ShowBags clears the timer and only the one for the open tab sets it.
            // With the week open, the loop's last call, for the month, has just cleared the week's
            // time, so it is set once more.
            ShowBags(*current_);  // the time that is shown is its own
        });
        On<GiftBuySuccessEventArgs>([this](const auto&) { ShowBags(*current_); });
        On<RunEventArgs>([this](const RunEventArgs&) { ShowBags(*current_); });
    }

    // current_ has to change first: ShowBags compares with it to set the timer, and ShowButtons
    // reads it to tell whether the day's buttons belong on the page.
    void Enter(const DailyShopTab& tab) {
        current_ = &tab;
        desc.SetTerm(tab.words);
        djsTmpObject.SetActive(!tab.activity);
        ShowBags(tab);
        ShowButtons();
        ShopController::shop_action_open(ShopEnum::MysteryShop, tab.name);
    }

    // ---- offers of the day

    void ShowOffers() {
        dailyShopItemList.Show(StoreService::GetDailyShopRewardsDtoData());
        ShowButtons();
    }
    // Asks for the open tab itself, so ShowOffers can call it at midnight while the week is open
    // without bringing up the buttons of the day.
    void ShowButtons() {
        const bool isDaily = !current_->activity;
        GetDiamond.GetNode().SetActive(isDaily && StoreService::HasFreeGems());
        refreshDailyShopBtn.GetNode().SetActive(isDaily && MayRefresh());
    }
    void TakeGems() {
        constexpr int Gems = 20;
        StoreService::GetDailyShopRewardsDtoData();  // midnight may just have passed
        // The flag is looked at again on the click, as the button may have been drawn before it
        // changed.
        if (!DailyShop::Get().CanGetCurrentDayFreeGem) return ShowTip("Reward has been claimed!");
        Grant grant(
            {.Action = "get", .Screen = "home_window", .Source = "library", .ItemId = "Gem", .Type = "material"},
            RewardUtil::GetUniqCode("DailyShop.ClickDiamond"));
        grant.Add(EnumMaterial::gem, Gems);
        // Cleared as part of the grant, so the gems and the mark that they were taken belong
        // together.
        grant.With([] { DailyShop::Change([](DailyShopDto& shop) { shop.CanGetCurrentDayFreeGem = false; }); });
        ShowRewards(grant.Commit());
        ShowButtons();
    }
    void AskForOthers() {
        StoreService::GetDailyShopRewardsDtoData();
        // The button may be out of date. With no draw left it is only redrawn, and the table below
        // isn't read past its end.
        if (!MayRefresh()) return ShowButtons();
        // The price is fixed here for both the dialog and the payment: with two draws made it is
        // RefreshCosts[2], 100 gems.
        const int price = RefreshCosts[DailyShop::Get().RefreshDailyShopDateTimes];
        OpenUIForm(EnumUIForm::RefreshDailyShop, ExchangeOffer{.Voucher = EnumMaterial::gem,
                                                               .Price = price,
                                                               .Short = [] { DailyShopPage::LeaveFor("diamonds"); },
                                                               .Exchange = [price](int) { return DrawOthers(price); },
                                                               .Exchanged =
                                                                   [shop = Ref<DailyShopNew>(this)] {
                                                                       // LeaveFor can close the page while the dialog is
                                                                       // still there, hence the test. ShowOffers redraws
                                                                       // the list and, through ShowButtons, the refresh
                                                                       // button.
                                                                       if (shop) shop->ShowOffers();
                                                                   }});
    }

    // ---- goods of the week and the month

    void ShowBags(const DailyShopTab& tab) {
        // Cleared before the early returns, so neither the daily tab nor a shop that isn't open
        // keeps the time of another.
        timeLeftWrapper.SetEndAt(std::nullopt);
        timeLeftWrapper.GetNode().SetActive(false);
        if (!tab.activity) return;
        const auto shop = GiftBagController::GetAndLoopStart(tab.activity);
        const bool open = shop && shop->Enabled;
        Bind<Node>(tab.button).SetActive(open);
        if (!open) return;
        // Has to come before FreeRewards is asked below, or a new week would still show what was
        // drawn for the last one.
        DailyShopController::checkDailyShopCycleRefresh({tab.activity});
        // A copy: the rewards filled in and the new order are for this list only and don't reach
        // the shop's own bags.
        std::vector<GiftBagVo> bags = shop->Bags;
        for (GiftBagVo& bag : bags)
            if (bag.Rewards.empty()) bag.Rewards = DailyShopController::FreeRewards(bag);
        // Bags that can still be had come first, and both groups keep their order: A, B and C with
        // 0, 2 and 1 left become B, C, A.
        std::ranges::stable_partition(bags, [](const GiftBagVo& bag) { return bag.Left() > 0; });
        Bind<List<GiftBagVo>>(tab.list).Show(bags);
        // ShowBags also runs for tabs in the background, whose end must not appear on the page.
        if (&tab == current_) timeLeftWrapper.SetEndAt(shop->ActEndTs);
    }

    const DailyShopTab* current_ = DailyTabs;
};
REGISTER_FORM(DailyShopNew);

}  // namespace

// Also works from the rows and dialogs, as it looks the page up itself, and closes it only if it
// is open.
void DailyShopPage::LeaveFor(const std::string& section) {
    HomeBottomTab::ToShop(section);
    HomeBottomTab::ClearPendingPop();
    if (auto* shop = GetUIForm(EnumUIForm::DailyShopNew)) shop->Close("");
}

void DailyShopPage::Report(const char* action, const std::string& itemId, const std::string& paidWith) {
    constexpr std::int64_t Day = 86'400;
    std::vector<RewardsDto> goods;
    std::ranges::transform(DailyShop::Get().DailyShopItemDtoList, std::back_inserter(goods), StoreService::ToReward);
    // The rest of the server's day in seconds: 82,800 seconds into it, 3,600 are left. Exactly at
    // its start the result is the full 86,400, never 0.
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    ReportEvent("daily_shop", {{"action", action},
                               {"items", MaterialDataManager::GetRewardStr(goods)},
                               {"item_id", itemId},
                               {"purch_type", paidWith},
                               {"refresh_time", Day - now % Day}});
}

}  // namespace kelvrax
