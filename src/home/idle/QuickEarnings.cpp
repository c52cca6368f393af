/*
 * Works out the hour of rewards that can be had at once, and keeps count of the day's claims. The
 * hour is gold by the waves won plus rewards drawn from the quick earning table. Drawn stores the
 * latter, so the form and the claim see the same ones until a claim resets them. ReviceLeaveBox
 * renews the claims, checks CanClaim, and spends one in the same grant that pays.
 */
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/LeaveRewards.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "home/idle/DataIdleRewards.h"
#include "home/idle/LeaveBoxController.h"

namespace kelvrax {
namespace {

// The free claim needs this much Dynamism; it is only checked here, not spent. The advert doesn't
// ask for it.
constexpr int LeastDynamism = 15;

MemberDataManager::QuickRewards Drawn() {
    MemberDataManager::QuickRewards drawn = MemberDataManager::GetMemberLeaveRewardQuickEarning();
    const std::size_t before = drawn.size();
    for (const DRSettingQuickEarning& row : GetData<DataIdleRewards>().QuickEarnings()) {
        const std::string id = std::to_string(row.Id);
        // Only rows without a stored draw are read, so a row new to the table joins in and the
        // others stay as they were.
        if (!drawn.contains(id)) drawn[id] = RewardUtil::Read(row.Rewards);
    }
    if (drawn.size() != before) StoreToShow([&] { MemberDataManager::SetMemberLeaveRewardQuickEarning(drawn); });
    return drawn;
}

// Rounds the amount per minute before it is multiplied: 10 waves give 180 with a divisor of 3 and
// 120 with 6. Under the default rounding mode halves go to the even number, so 15 waves with 6
// make 2.5 and give 120.
int PerHour(int waves, int divisor) {
    return static_cast<int>(std::nearbyint(static_cast<double>(waves) / divisor)) * 60;
}

}  // namespace

LeaveBoxQuickEarningDto LeaveBoxQuickEarningController::FindMemberLeaveBoxDto() {
    int waves = 0;
    // All worlds of all modes count alike here, without the weights that the box uses.
    for (const auto& [id, world] : Collection<GameWorldDto>::All()) waves += world.MaxWave;
    LeaveBoxQuickEarningDto hour{PerHour(waves, 3), PerHour(waves, 6), {}};
    std::vector<RewardsDto> pieces;
    // With a single wave the amount rounds to 0, and no gold entry is made.
    if (hour.reviceCoinOneHour > 0)
        hour.RewardsDtos.push_back(RewardUtil::GetMaterialReward(EnumMaterial::gold, hour.reviceCoinOneHour));
    for (const auto& [row, rewards] : Drawn()) {
        // Materials are merged into one entry for each kind, while the other rewards are kept
        // apart and added unmerged.
        for (const RewardsDto& reward : rewards)
            (reward.PropCategory == "Material" ? hour.RewardsDtos : pieces).push_back(reward);
    }
    hour.RewardsDtos = RewardUtil::MergeRewards(hour.RewardsDtos);
    hour.RewardsDtos.insert(hour.RewardsDtos.end(), pieces.begin(), pieces.end());
    RewardUtil::Sort(hour.RewardsDtos);
    return hour;
}

void LeaveBoxQuickEarningController::RenewClaims() {
    const DateTime today = ServerTimeComponent::GetServerDate(), last = GameInfo::Get().TimerQuick;
    // A last time on a later day renews the claims too, not just one from before today.
    if (last >= today && last < today + std::chrono::days(1)) return;
    StoreToShow([] {
        GameInfo::Change([](GameInfoDto& game) {
            // The counts are set, not added to, so claims left from the day before are lost.
            game.AdQuickCount = 1;
            game.TlQuickCount = 3;
            game.TimerQuick = ServerTimeComponent::GetServerTime();
        });
    });
}

bool LeaveBoxQuickEarningController::CanClaim(QuickClaim how) {
    if (how == QuickClaim::Ad) return GameInfo::Get().AdQuickCount > 0;
    return GameInfo::Get().TlQuickCount > 0 && MemberInfo::Get().Dynamism >= LeastDynamism;
}

std::vector<RewardsDto> LeaveBoxQuickEarningController::ReviceLeaveBox(QuickClaim how) {
    RenewClaims();  // midnight may just have passed
    if (!CanClaim(how)) return {};
    const bool byAd = how == QuickClaim::Ad;
    std::vector<RewardsDto> given;
    DBComponent::Together([&] {
        // The stored draw has to be read before the grant below resets it.
        std::vector<RewardsDto> rewards = FindMemberLeaveBoxDto().RewardsDtos;
        MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(rewards, MaterialDailyLimitSource::LeaveBox);
        // A claim by advert is booked as "get" for a player with HaveRemoveAdsGoods.
        const char* action = !byAd ? "claim" : GameInfo::Get().HaveRemoveAdsGoods ? "get" : "ad";
        Grant grant({action, "home_window", "idle", byAd ? "idle_quick_ad" : "idle_quick", "material"});
        grant.Add(std::move(rewards));
        grant.With([byAd] {
            MemberDataManager::ResetMemberLeaveQuickEarningReward();
            GameInfo::Change([byAd](GameInfoDto& game) {
                // CanClaim has found this counter above 0, so it can't fall below.
                --(byAd ? game.AdQuickCount : game.TlQuickCount);
                game.TimerQuick = ServerTimeComponent::GetServerTime();
            });
        });
        given = grant.Commit();
    });
    return given;
}

}  // namespace kelvrax
