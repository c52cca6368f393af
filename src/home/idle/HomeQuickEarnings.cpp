/*
 * Shows the hour of rewards and pays it for a free claim or a watched advert. Opening lists the
 * rewards and sets counts and buttons from GameInfo; a new day sets only the latter again. Both
 * ways of paying end in Take, which claims through the controller before it closes the form.
 */
#include "home/idle/HomeQuickEarnings.h"

#include "data/player/GameInfo.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/ShopEvents.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/AppLovinUtility.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

using QuickEarnings = LeaveBoxQuickEarningController;

REGISTER_FORM(HomeQuickEarnings);

void HomeQuickEarnings::OnInit() {
    Click(btnClaim, [this] { Take(QuickClaim::Free); });
    Click(btnClaimGray, [] { ShowTip("Not Enough Chance"); });
    Click(btnFreeAD, &HomeQuickEarnings::OnADBtnClick);
}

void HomeQuickEarnings::OnOpen() {
    rewardContent.Show(QuickEarnings::FindMemberLeaveBoxDto().RewardsDtos);
    OnInitUI();
    On<NewDayEventArgs>([this](const auto&) { OnInitUI(); });
}

void HomeQuickEarnings::OnInitUI() {
    // This must come before the counts are read, or yesterday's would be shown.
    QuickEarnings::RenewClaims();
    const GameInfoDto& game = GameInfo::Get();
    adCount.SetTerm("Remaining:", game.AdQuickCount);
    tiCount.SetTerm("Remaining:", game.TlQuickCount);
    const bool hasAd = QuickEarnings::CanClaim(QuickClaim::Ad), isFree = QuickEarnings::CanClaim(QuickClaim::Free);
    btnFreeAD.GetNode().SetActive(hasAd);
    adCount.GetNode().SetActive(hasAd);
    btnClaim.GetNode().SetActive(isFree);
    // The grey button takes the free one's place when no claims are left, and also when Dynamism
    // is too low.
    btnClaimGray.GetNode().SetActive(!isFree);
}

Task<> HomeQuickEarnings::OnADBtnClick() {
    const AppMetricaDataDto from{.Screen = "home_window", .Source = "idle", .ItemId = "idle_quick_ad"};
    const bool earned = co_await AppLovinUtility::PlayRewardAds("WelcomeBack", from);
    // An advert that earned nothing spends no claim, and the form stays open.
    if (!earned) co_return;
    Take(QuickClaim::Ad);
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
}

void HomeQuickEarnings::Take(QuickClaim how) {
    const std::vector<RewardsDto> rewards = QuickEarnings::ReviceLeaveBox(how);
    Close(how == QuickClaim::Free ? "get" : "ad");
    engine::Events::Fire(WelcomeBackQuickEarningEventArgs{});
    ShowRewards(rewards);
}

}  // namespace kelvrax
