// A pack of tools for each day, and a larger one for each week.
#include "commerce/packs/BagButton.h"
#include "data/player/Dots.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Shows a daily and a weekly pack, each in a list that holds one item or none. Any change of the
// player fills both lists again, so a purchase turns the buy button into a grey one with a clock.
constexpr int DailyPack = 46, WeeklyPack = 47;  // gift activities

class MiningPackageItem final : public ItemView<GiftActivityVo> {
    UI_NODE(Label, packNameText);
    UI_NODE(Label, buyCountText);
    UI_NODE(Label, multipleText);
    UI_NODE(Node, multipleNode);
    UI_NODE(List<RewardsDto>, rewardContainer);
    UI_NODE(BagButton, buyButton);
    UI_NODE(Node, greyButton);
    UI_NODE(TimerWrapper, greyButtonText);

    void OnShow() override {
        // Only the first bag is shown. There must be one, which MiningPackage::Show makes sure of
        // before adding the item.
        const GiftBagVo& bag = Data().Bags.front();
        const bool isDaily = Data().Id == DailyPack;
        packNameText.SetTerm(isDaily ? "Home/Daily Pack" : "Home/Weekly Pack");
        buyCountText.SetText(fmt::format("({}/{})", bag.Left(), bag.CanPurchaseCount));
        multipleNode.SetActive(bag.Multiple > 0);
        // Multiple is kept in hundredths: 500 reads "5x".
        multipleText.SetText(fmt::format("{}x", bag.Multiple / 100));
        rewardContainer.Show(bag.Rewards | std::views::take(4));
        buyButton.Show(bag);
        buyButton.GetNode().SetActive(bag.Left() > 0);
        greyButton.SetActive(bag.Left() == 0);
        // The clock is needed only when sold out: the daily pack counts to the new day, the weekly
        // one to the end of its activity.
        if (bag.Left() > 0) return;
        if (isDaily) return greyButtonText.SetEndAtNewDay(TimerWrapper::ClockFormat);
        greyButtonText.SetEndAt(
            Data().ActEndTs, [] { return false; }, TimerWrapper::ClockFormat);
    }
};
REGISTER_ITEM(MiningPackageItem);

class MiningPackage final : public Form<> {
    UI_NODE(List<GiftActivityVo>, dailyList);
    UI_NODE(List<GiftActivityVo>, weeklyList);

    void OnOpen() override {
        Refresh();
        On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
    }
    void Refresh() {
        Show(dailyList, GiftBagController::GetActivity(DailyPack, true));
        Show(weeklyList, GiftBagController::GetAndLoopStart(WeeklyPack));
    }
    static void Show(List<GiftActivityVo>& list, const GiftBagController::Activity& pack) {
        // Clearing first keeps refreshes from piling up items, and leaves the list empty when the
        // pack is missing, disabled or without bags.
        list.Clear();
        if (pack && pack->Enabled && !pack->Bags.empty()) list.Add(*pack);
    }
};
REGISTER_FORM(MiningPackage);

}  // namespace
}  // namespace kelvrax
