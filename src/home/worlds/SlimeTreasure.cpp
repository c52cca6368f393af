/*
 * Offers a chest for a watched advert and hides it for the rest of the day. The panel's button
 * opens the window or explains the lock; the window plays the advert, grants Content and stores
 * the time. IsOpenedToday reads that time back, and Refresh hides the panel by it when the game or
 * player data change.
 */
#include "home/worlds/SlimeTreasure.h"

#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/LoginEvents.h"
#include "store/AppLovinUtility.h"
#include "ui/AdButtonWrapper.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/home/TellLock.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

constexpr std::string_view Module = "SlimeTreasure";
// Both the preview and the grant read this one text, so what is shown is what is given.
constexpr const char* Content = "4009&2#1006&1";  // element stones and gold, as breakthroughs take them

// The last opening is compared with the server's date, not the device's clock: an earlier time
// than that date leaves the chest available.
bool IsOpenedToday() {
    return GameInfo::Get().LastSlimeTreasureTime >= ServerTimeComponent::GetServerDate();
}

class HomeSlimeTreasure final : public Form<> {
    UI_NODE(List<RewardsDto>, rewardContainer);
    UI_NODE(AdButtonWrapper, btnAd);

    void OnInit() override { Click(btnAd, &HomeSlimeTreasure::WatchAdvert); }
    void OnOpen() override {
        rewardContainer.Show(RewardUtil::Read(Content));
        btnAd.SetClaimed(false);
    }

    Task<> WatchAdvert() {
        const AppMetricaDataDto from{"get", "home_window", "slime_treasure", "slime_treasure", "material"};
        // Nothing is granted or stored before the advert has been earned; otherwise the window
        // stays open and the chest can be tried again.
        const bool earned = co_await AppLovinUtility::PlayRewardAds("HomeSlimeTreasure", from);
        if (!earned) co_return;
        Grant grant(from, RewardUtil::GetUniqCode("slime.treasure"));
        grant.Add(RewardUtil::Read(Content));
        grant.With([] {
            GameInfo::Change([](GameInfoDto& game) {
                ++game.SlimeTreasureNum;
                // This time is what makes IsOpenedToday true, so it goes into the same grant as
                // the rewards.
                game.LastSlimeTreasureTime = ServerTimeComponent::GetServerTime();
            });
        });
        ShowRewards(grant.Commit());
        Close("get");
    }
};
REGISTER_FORM(HomeSlimeTreasure);

}  // namespace

void SlimeTreasure::OnInit() {
    Click(*GetNode().Get<Button>(), [] {
        if (MemberDataManager::IsUnlocked(Module))
            OpenUIForm(EnumUIForm::HomeSlimeTreasure);
        else
            TellLock(Module);
    });
}

void SlimeTreasure::OnShow() {
    Refresh();
    On<SyncGameInfoUnlockModelEventArgs>([this](const auto&) { Refresh(); });
    On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
}

void SlimeTreasure::Refresh() {
    lockTreasure.SetActive(!MemberDataManager::IsUnlocked(Module));
    // Only an opened chest vanishes. A locked one stays in sight with its lock, so that a click
    // can tell how to open it.
    GetNode().SetActive(!IsOpenedToday());
}

}  // namespace kelvrax
