// The chest of a few days: gems open it, one or ten at once. What is drawn, and what is certain, says its wheel.
#include "commerce/chests/ChestOpening.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/wheels/WheelController.h"
#include "framework/events/ShopEvents.h"
#include "ui/ItemView.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowOdds.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

constexpr int Event = 5;
constexpr int EpicS = 53, LegendS = 56;  // prizes that are certain after a while

class LimitedChest final : public ItemView<> {
    UI_NODE(Button, _btnOpen1);
    UI_NODE(Button, _btnOpen10);
    UI_NODE(Button, _btnRule);
    UI_NODE(Label, opennum1);
    UI_NODE(Label, opennum10);
    UI_NODE(Label, smallGuaranteeTime);
    UI_NODE(Label, bigGuaranteeTime);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(List<RewardsDto>, EquipListRoot);

    void OnInit() override {
        Click(_btnOpen1, [this] { return Lottery(1); });
        Click(_btnOpen10, [this] { return Lottery(10); });
        Click(_btnRule, [] { ShowOdds(WheelController::GetProbabilityPageData(Event)); });
    }
    void OnShow() override { InitUI(); }

    void InitUI() {
        const WheelFullInfoDto wheel = WheelController::Info(Event);
        if (!wheel.Enabled) return;
        opennum1.SetText(std::to_string(wheel.Gem4One));
        opennum10.SetText(std::to_string(wheel.Gem4Ten));
        timerWrapper.SetEndAt(wheel.EndSec * 1000);
        ShowCertain(smallGuaranteeTime, "Shop/Get Epic in #number# opens", wheel, EpicS);
        ShowCertain(bigGuaranteeTime, "Shop/Get S Legend in #number# opens", wheel, LegendS);
        const auto best = std::ranges::find_if(
            wheel.WheelItems, [](const WheelProbabilityDto& item) { return !item.Row->RandomRewards.empty(); });
        if (best != wheel.WheelItems.end()) EquipListRoot.Show(RewardUtil::coverReward(best->Row->RandomRewards));
    }
    static void ShowCertain(Label& label, const char* term, const WheelFullInfoDto& wheel, int prize) {
        const auto left = wheel.ObtainsAfter.find(prize);
        label.GetNode().Parent()->SetActive(left != wheel.ObtainsAfter.end());
        if (left != wheel.ObtainsAfter.end()) label.SetTerm(term, left->second);
    }

    Task<> Lottery(int count) {
        if (TellIfBarred()) co_return;
        const WheelSpins spins{.WheelId = WheelController::Info(Event).WheelId,
                               .EventId = Event,
                               .Count = count,
                               .Method = ExtractionMethod::Diamond};
        if (spins.WheelId == 0) co_return ShowTip("Open Chest Failed");  // its days have just ended
        const LotteryReturnDto drawn = co_await WheelController::LuckDraw(spins);
        if (!drawn) co_return ShowTip(drawn.Missing ? "Not Enough Gems" : "Open Chest Failed");
        InitUI();
        ShowOpening({.ChestType = "LimitedChest", .RewardsDtos = drawn.RewardsDtos});
    }
};
REGISTER_ITEM(LimitedChest);

}  // namespace
}  // namespace kelvrax
