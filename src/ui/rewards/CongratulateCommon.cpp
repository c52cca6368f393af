/*
 * Chooses and fills the reward pop-up, and closes it in a way that other pop-ups with the same
 * parameters can share. CloseWithRewards first works out what can fly and from where, then closes
 * the form, fires the event, calls the waiting action and starts the flights last.
 */
#include "ui/rewards/CongratulateCommon.h"

#include "framework/events/ShopEvents.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/FlyReward.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

void FlyPrepared(const std::vector<FlyRewardParam>& flights, RewardRow row) {
    // The place moves on only after a flight has opened, so one that doesn't open leaves no gap in
    // the row.
    engine::Vec2 place = row.Next();
    for (FlyRewardParam flight : flights) {
        flight.BeginPos = place;
        if (OpenUIForm(EnumUIForm::FlyReward, std::move(flight))) place = row.Next();
    }
}

}  // namespace

void ShowRewards(std::vector<RewardsDto> rewards, std::function<void()> seen) {
    // With nothing to show, the callback runs at once, so whoever waits for it still goes on.
    if (rewards.empty()) return seen ? seen() : void();
    const bool hasSlime = std::ranges::find(rewards, "Slime", &RewardsDto::PropCategory) != rewards.end();
    OpenUIForm(hasSlime ? EnumUIForm::SpecialPackageCongratulate : EnumUIForm::CongratulateCommon,
               UICongratulateCommonParam{.RewardsDtos = std::move(rewards), .IsAni = true, .Action = std::move(seen)});
}

void CongratulateCommon::OnOpen() {
    objList.Clear();
    infoTmp.GetNode().SetActive(!Param().Info.empty());
    if (!Param().Info.empty()) infoTmp.SetTerm("Common/" + Param().Info);
    FitToRewards(showScroll, objList.GetNode(), std::ssize(Param().RewardsDtos));
    Reveal(*this, [this] { objList.Show(Param().RewardsDtos); });
    // Held only when closing will use FlyToCounters; prepared flights go without it.
    if (Param().IsAni && !Param().IsNewFlyReward) flying_ = Unseen(Param().RewardsDtos);
}

// The parameters come by value, because they are still needed once the popup is closed.
void CloseWithRewards(engine::UIForm& popup, UICongratulateCommonParam param) {
    const auto countable = Countable(param.RewardsDtos);
    // Made before Close, while the popup is still there. Merged rewards share one place.
    const RewardRow row(popup, param.HasMergeRewards ? 1 : std::ssize(countable));
    popup.Close();
    if (param.Sence == "LevelBox") engine::Events::Fire(LevelBoxChangeEventArgs{});
    // Called before the check of IsAni, so the waiting code hears of the closing without a flight
    // too.
    CallSafely(param.Action);
    if (!param.IsAni) return;
    if (param.IsNewFlyReward)
        FlyPrepared(param.FlyRewardParams, row);
    else
        FlyToCounters(countable, row, param.FlyEndCallback);
}

REGISTER_FORM(CongratulateCommon);

}  // namespace kelvrax
