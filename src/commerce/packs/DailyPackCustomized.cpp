// Packs of the day, the week and the month. Those that the player hasn't reached yet are locked.
#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/equipment/InscriptionController.h"
#include "engine/ui/PageTab.h"
#include "engine/ui/ScrollView.h"
#include "framework/AppMetricaUtility.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/GiftBagController.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Shows gift packs in three tabs, one for each of these activity ids, and ties a home icon and a
// dot to the free rewards of the daily one. Selecting a tab leads to Enter, which keeps it in
// current_, swaps the captions, fills its list and sets the clock. A purchase refills the list of
// the activity it belongs to, while a new day or the end of a period refills the current one.
constexpr int DailyPacks = 2, WeeklyPacks = 40, MonthlyPacks = 48;

const Dot freeDailyPack("dailyPack", [] { return GiftBagController::HasFreeReward(DailyPacks); });

class DailyPackIcon final : public SpecialUnlockHandler {
    std::string DotName() const override { return "dailyPack"; }
};
REGISTER_HOME_ICON(DailyPackIcon, "Common", 20);

// Ties an activity to the names of its nodes in the layout. A null lock means that the tab has
// none, and ShowPacks tests for that before ShowLock binds the node.
struct DailyPackTab {
    int activity;
    const char *button, *list, *caption;
    const char* lock = nullptr;
};
// Callbacks hold references to these entries and current_ points at one, which works because the
// array lasts as long as the program. The first entry is the tab that the form opens on.
constexpr DailyPackTab PackTabs[] = {{DailyPacks, "btnPrimary", "primaryList", "dailyText"},
                                     {WeeklyPacks, "btnPremium", "premiumList", "weeklyText", "premiumLock"},
                                     {MonthlyPacks, "btnUltimate", "ultimateList", "monthlyText", "ultimateLock"}};

// What can still be had comes first.
std::vector<GiftBagVo> BagsOf(const GiftActivityVo& packs) {
    constexpr int WeeklyRunes = 315;
    if (!packs.Enabled) return {};
    // A copy, since the bags are thinned out and reordered below.
    std::vector<GiftBagVo> bags = packs.Bags;
    if (!InscriptionController::Enabled()) std::erase_if(bags, [](const auto& bag) { return bag.Id == WeeklyRunes; });
    // False sorts before true, so bags with something left lead and used-up ones follow, each
    // group by StoreSort. With (left 0, sort 1), (left 2, sort 5) and (left 1, sort 3) the order
    // becomes sort 3, 5, 1.
    std::ranges::stable_sort(bags, {}, [](const auto& bag) { return std::pair(bag.Left() == 0, bag.StoreSort); });
    return bags;
}

class DailyPackCustomized final : public Form<> {
    UI_NODE(DotView, primaryTips);
    UI_NODE(TimerWrapper, time);

    void OnInit() override {
        primaryTips.Follow("dailyPack");
        for (const DailyPackTab& tab : PackTabs)
            Bind<engine::PageTab>(tab.button).OnSelect([this, &tab] {
                // A tab that isn't open is entered all the same, and the player is then told what
                // opens it.
                Enter(tab);
                if (!GiftBagController::IsEnabled(tab.activity)) TellWhatOpens(tab);
            });
    }
    void OnOpen() override {
        for (const DailyPackTab& tab : PackTabs) ShowPacks(tab);
        Bind<engine::PageTab>(PackTabs->button).Select();
        Enter(*PackTabs);
        On<GiftBuySuccessEventArgs>([this](const GiftBuySuccessEventArgs& bought) {
            for (const DailyPackTab& tab : PackTabs)
                if (tab.activity == bought.GiftActId) ShowPacks(tab);
        });
        // The other tabs can wait, as Enter fills a list whenever its tab is selected.
        On<NewDayEventArgs>([this](const auto&) { ShowPacks(*current_); });
        ReportOpening();
    }
    void OnClose() override { HomeBottomTab::CheckNextPop("DailyPack"); }

    void Enter(const DailyPackTab& tab) {
        current_ = &tab;
        // Comparing addresses is enough, because tab is an entry of PackTabs itself and not a
        // copy.
        for (const DailyPackTab& each : PackTabs) Bind<Node>(each.caption).SetActive(&each == &tab);
        ShowPacks(tab);
        Bind<Node>(tab.list).GetInParents<engine::ScrollView>()->SetPosition({0, 1});  // all tabs share it
        ShowTime();
    }
    void ShowPacks(const DailyPackTab& tab) {
        const auto packs = GiftBagController::GetAndLoopStart(tab.activity);
        Bind<List<GiftBagVo>>(tab.list).Show(BagsOf(*packs));
        if (tab.lock) ShowLock(tab, packs->Enabled);
    }
    void ShowTime() {
        if (current_->activity == DailyPacks) return time.SetEndAtNewDay();
        const auto isRenewed = [this] {
            // The list goes first, since it fetches the activity through GetAndLoopStart; ShowTime
            // then reads the end time anew and sets the next clock.
            ShowPacks(*current_);
            ShowTime();
            return false;
        };
        time.SetEndAt(GiftBagController::GetActivity(current_->activity)->ActEndTs, isRenewed);
    }

    // It springs open before the player's eyes, once.
    void ShowLock(const DailyPackTab& tab, bool isOpen) {
        static const Value<bool> SeenOpen{"dailyPack.open."};
        Node& lock = Bind<Node>(tab.lock);
        // Open and seen before, the lock is just off. Not open, it stands at full size. Open but
        // not seen yet, it goes on to the tween below.
        if (isOpen && SeenOpen.Get(tab.activity)) return lock.SetActive(false);
        lock.SetActive(true);
        // An earlier tween may have shrunk it to 0.
        lock.SetScale(1);
        if (!isOpen) return;
        // Not left to OnDone, so the mark doesn't depend on the tween reaching its end.
        StoreToShow([&tab] { SeenOpen.Set(tab.activity, true); });
        Tweens().Register(engine::Tween::Scale(lock, 0, 0.6f).SetEase(engine::Ease::InBack).OnDone([&lock] {
            lock.SetActive(false);
        }));
    }
    static void TellWhatOpens(const DailyPackTab& tab) {
        const std::string what = GiftBagController::WhatOpens(tab.activity);
        if (!what.empty()) ShowTipText(what);
    }

    static void ReportOpening() {
        constexpr std::int64_t Day = 86'400;
        const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
        // Seconds left of the current day: 80,000 seconds into it, that is 6,400. Exactly on the
        // boundary it is the full 86,400, not 0.
        ReportEvent("daily_pack", {{"action", "open"}, {"purch_items", ""}, {"refresh_time", Day - now % Day}});
    }

    // Never null: it starts at the first entry and Enter only moves it to another.
    const DailyPackTab* current_ = PackTabs;
};
REGISTER_FORM(DailyPackCustomized);

}  // namespace
}  // namespace kelvrax
