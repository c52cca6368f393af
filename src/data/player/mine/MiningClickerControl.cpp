#include "data/player/mine/MiningClickerControl.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/mine/MineRecords.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/LoginEvents.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

constexpr const char* FirstTools = "50139&60#50140&1#50141&3";

const StartStep watch(StartTurn::Member, "the mine", [] { MiningClickerControl::Instance(); });

const Dot pickaxes("mine.pickaxes", [] {
    return MemberDataManager::IsUnlocked("MiningEvent") &&
           MaterialDataManager::GetMaterialCount(EnumMaterial::OreIronPickaxe) >=
               MiningClickerControl::AutoAddIronPickaxeMaxUp;
});
const Dot chest("mine.chest", MiningClickerControl::CheckCanClaimDeepBox);

AppMetricaDataDto From(std::string source, std::string item) {
    return {"get", "slime_miningClicker_window", "slime_miningClicker_" + source, std::move(item), "material"};
}

std::int64_t Seconds(DateTime time) {
    return std::chrono::floor<std::chrono::seconds>(time.time_since_epoch()).count();
}

}  // namespace

void MiningClickerControl::InitData() {
    unlocked_ = engine::Events::Subscribe<SyncGameInfoUnlockModelEventArgs>([](const auto&) { CheckUnlockRewards(); });
    CrossDayComponent::Instance().AddCrossDayAction("mine", [] { CheckAndResetOreInfoDto(true); });
    CheckAndResetOreInfoDto(false);
    CheckUnlockRewards();
}

void MiningClickerControl::CheckUnlockRewards() {
    if (!MemberDataManager::IsUnlocked("MiningEvent") || OreInfo.Get().HasClaimUnlockRewards != 0) return;
    Grant grant(From("unlock", "slime_miningClicker_unlock"), "slimeMiningClicker.FirstUnlock");
    grant.Add(RewardUtil::Read(FirstTools));
    grant.With([] { OreInfo.Change([](OreInfoDto& info) { info.HasClaimUnlockRewards = 1; }); });
    grant.Commit();
}

void MiningClickerControl::CheckAndResetOreInfoDto(bool needNotify) {
    if (!MineDepth()) return;
    const std::int64_t today = Seconds(ServerTimeComponent::GetServerDate());
    if (OreInfo.Get().FreeRefreshResetDate != today) {
        StoreToShow([today] {
            OreInfo.Change([today](OreInfoDto& info) {
                info.FreeRefreshResetDate = today;
                info.FreeRefreshTiegaoUsedCount = info.FreeRefreshTuitujiUsedCount = info.FreeRefreshZhayaoUsedCount =
                    0;
            });
        });
        if (needNotify) engine::Fire(DotsChanged{});
    }
    if (!needNotify) StoreNowOrLater([] { CheckGuideRewards(); });
}

void MiningClickerControl::CheckGuideRewards() {
    const OreInfoDto info = OreInfo.Get();
    if (info.GuideState != 1 || (info.HasClaimGuide8 == 1 && info.HasClaimGuide11 == 1)) return;
    Grant grant(From("ore", "slime_miningClicker_guideReward"), "slimeMiningClicker.GuideRewardAll");
    if (info.HasClaimGuide8 != 1) grant.Add(RewardUtil::Read(GuideRewardGold));
    if (info.HasClaimGuide11 != 1) grant.Add(RewardUtil::Read(GuideRewardGem));
    grant.With([] { OreInfo.Change([](OreInfoDto& now) { now.HasClaimGuide8 = now.HasClaimGuide11 = 1; }); });
    grant.Commit();
}

// What doesn't fit in any more stays to be made later.
int MiningClickerControl::GrantElapsedIronPickaxeRecovery() {
    if (!MineDepth()) return 0;
    const std::int64_t since = OreInfo.Get().LastTimeRefreshTiegaoDate;
    if (since <= 0) return 0;
    const std::int64_t made = (Seconds(ServerTimeComponent::GetServerTime()) - since) / PickaxeSeconds;
    const std::int64_t room =
        AutoAddIronPickaxeMaxUp - MaterialDataManager::GetMaterialCount(EnumMaterial::OreIronPickaxe);
    const std::int64_t count = std::min(made, room);
    if (count <= 0) return 0;
    const std::string now = std::to_string(since + count * PickaxeSeconds);
    Grant grant(From("autoAddPickaxes", "Add_" + now), "MiningClickerAutoAddPickaxes." + now);
    grant.Add(EnumMaterial::OreIronPickaxe, count);
    grant.With([count] {
        OreInfo.Change([count](OreInfoDto& info) { info.LastTimeRefreshTiegaoDate += count * PickaxeSeconds; });
    });
    grant.Commit();
    return static_cast<int>(count);
}

bool MiningClickerControl::CheckCanClaimDeepBox() {
    const OreDeepDto* depth = MineDepth();
    return depth && depth->CurrentLineDeep >= depth->CurrentBoxDeep + DeepBoxAddLayer;
}

}  // namespace kelvrax
