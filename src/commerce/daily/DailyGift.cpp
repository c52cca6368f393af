// Takes the gift of a day or a box, or watches an advert for more of it.
#include "data/player/daily/DailyClaim.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "framework/AppMetricaUtility.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/AppLovinUtility.h"
#include "store/GiftBagController.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Both buttons run the same way: CheckShards has to agree, then Take asks the function in the
// parameter for the gift. The form itself doesn't know whether a day or a box is behind it, and
// learns only from that function's answer whether the gift was still there.
class DailyGift final : public Form<DailyClaim> {
    UI_NODE(List<RewardsDto>, rewardContainer);
    UI_NODE(Button, btnClaim);
    UI_NODE(Button, btnAd);
    UI_NODE(Node, adTicket);
    UI_NODE(Node, adToken);

    void OnInit() override {
        Click(btnClaim, &DailyGift::TakeAsItIs);
        Click(btnAd, &DailyGift::TakeMore);
    }
    void OnOpen() override {
        rewardContainer.Show(Param().Rewards);
        adTicket.SetActive(MaterialDataManager::HasAdTicketMaterial());
        adToken.SetActive(MemebrWatchAdService::CanReviceAdToken());
        Report("ready", Param().Rewards);
    }

    // If CheckShards says no, nothing is taken and the form stays open.
    Task<> TakeAsItIs() {
        const bool canDraw = co_await GiftBagController::CheckShards(Param().Rewards);
        if (canDraw) Take(false);
    }

    Task<> TakeMore() {
        // Asked before the advert, so that nobody watches one for a gift that is then held back.
        const bool canDraw = co_await GiftBagController::CheckShards(Param().Rewards);
        if (!canDraw) co_return;
        const AppMetricaDataDto metrica{
            .Screen = "home_window", .Source = "daily_sign", .ItemId = fmt::format("day_{}", Param().Number)};
        const bool earned = co_await AppLovinUtility::PlayRewardAds("DailyGift", metrica);
        // An advert that wasn't earned leaves the gift untaken, and both buttons can still be
        // used.
        if (!earned) co_return;
        Take(true);
        // Has to follow Take, so that what the advert brought is part of what is saved.
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    }

    void Take(bool forAdvert) {
        // The function does the giving, and what it returns is what is reported and shown. That
        // may differ from Param().Rewards, which is only what was on offer when the form opened.
        // An empty answer gives a tip, sends no claim event and leaves the form open.
        const std::vector<RewardsDto> given = Param().Take(forAdvert);
        if (given.empty()) return ShowTip("Reward has been claimed!");
        Report(forAdvert ? "claim_x2" : "claim", given);
        ShowRewards(given);
        Close("get");
    }

    void Report(const char* action, const std::vector<RewardsDto>& rewards) const {
        ReportEvent("daily_action", {{"action", action},
                                     {"day_number", Param().Number},
                                     {"rewards", MaterialDataManager::GetRewardStr(rewards)},
                                     {"x2_type", "none"}});
    }
};
REGISTER_FORM(DailyGift);

}  // namespace
}  // namespace kelvrax
