/*
 * Keeps the player's battle pass up to date and tells which layers count. PassRemoteFlag chooses
 * the source: unset, the layers come from the game's own table by PassGroupConfigId; set, they
 * come from StoredLayers, with the dates in RemotePass. The sign-in, a new day and a check every
 * 30 seconds lead to AskForPass, and an answer goes on to TakeOver, which stores it, resets the
 * progress if a new pass begins, and fires BattlePassResetEventArgs. The flag is set here but
 * never cleared, so there is no way back to the table.
 */
#include "commerce/passes/BattlePassController.h"

#include "commerce/passes/LatePass.h"
#include "commerce/passes/PassUltimateController.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/events/EventRun.h"
#include "data/player/pass/PassTimeUtils.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/store/DataPasses.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/ShopEvents.h"
#include "net/store/BattlePassApi.h"

namespace kelvrax {
namespace {

using engine::Task;
using StoredLayers = Collection<SettingBattlePassDto>;

// Fits rows of the table and stored layers alike, as both use the same field names. The rewards
// must stay in the order of PassTrack, because they are read by that index.
template <class T>
SettingPassUltimateDto LayerOf(const T& layer) {
    return {layer.LayerNum, layer.Exp, layer.Diamond, {layer.FreeReward, layer.PremiumReward, layer.UltimateReward}};
}

// The cast comes first, so that the multiplication is done in 64 bits: the milliseconds of today
// don't fit into 32.
std::int64_t Now() {  // ms, to whole seconds
    return static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) * 1000;
}

void UseServersPasses() {
    if (GameInfo::Get().PassRemoteFlag) return;
    GameInfo::Change([](GameInfoDto& game) { game.PassRemoteFlag = true; });
}

// An empty reply means that the request failed, and the callers then leave everything as it is. A
// reply that holds no pass is an answer too: it makes Store remove the old one. Channel and world
// are sent only if they are known.
Task<Reply<std::optional<BattlePassInfoDto>>> AskForPass() {
    BattlePassApi::Player player;
    const std::string& channel = CurrentUserInfoManager::Instance().Channel;
    if (!channel.empty()) player.channel = channel;
    if (const GameWorldDto* world = MemberDataManager::GetUnlockMaxWorldByDifficultyMode("Normal")) {
        player.worldId = world->WorldId;
        player.wave = world->MaxWave;
    }
    const auto answer = co_await BattlePassApi::GetBattlePassInfo(player);
    if (!answer) engine::Log::Error("加载远程战斗通行证信息失败");
    co_return answer;
}

// Without a pass neither its layers nor its dates stay.
void Store(const std::optional<BattlePassInfoDto>& pass) {
    if (!pass) {
        StoredLayers::Replace({});
        return RemotePass.Remove();
    }
    std::vector<SettingBattlePassDto> layers;
    // The empty braces at the front of each layer are its StoredRecord base.
    for (const BattlePassDetailDto& layer : pass->battlePassDetails)
        layers.push_back({{},
                          layer.layerNum,
                          layer.exp,
                          layer.diamond,
                          layer.freeReward,
                          layer.premiumReward,
                          layer.ultimateReward});
    StoredLayers::Replace(layers);
    RemotePass.Set({.VersionId = pass->versionId,
                    .WorldId = pass->worldId,
                    .Wave = pass->wave,
                    .CycleExp = pass->cycleExp,
                    .StartTime = pass->startTime,
                    .EndTime = pass->endTime,
                    .TopBgId = pass->topBgId});
    // Comes after Replace, because it corrects the layers that are already stored.
    BattlePassController::CheckBattlePassRewards();
}

// With begins false the pass is stored for display, but the player's progress isn't touched.
void TakeOver(const std::optional<BattlePassInfoDto>& pass, bool begins) {
    DBComponent::Together([&] {
        // Only its layers may have been lost: then the player goes on where they were.
        const bool goesOn = pass && RemotePass.Get().VersionId == pass->versionId &&
                            GameInfo::Get().PassGroupConfigId == pass->versionId;
        // If the stored version and PassGroupConfigId are both 7 and the server sends 7, the
        // layers are merely written again. If it sends 8, the progress starts anew.
        const bool isNew = pass && begins && !goesOn;
        if (isNew) {
            // Both come before Store, while the layers and dates of the old pass are still there.
            PassUltimateController::LeaveExtraBoxes();
            LatePass::Keep();
        }
        Store(pass);
        if (isNew) MemberDataManager::ReSetPassUltimateData(pass->versionId);
    });
    // Fired for each answer, also when the pass goes on or there is none, since the layers may
    // differ all the same.
    engine::Fire(BattlePassResetEventArgs{});
}

EventRun PassRun() {
    if (!GameInfo::Get().PassRemoteFlag)
        return EventRun::Of("0", 0, PassTimeUtils::FindThisDay().time_since_epoch().count());
    const RemoteBattlePassVersionInfo pass = RemotePass.Get();
    // An end of 0 is what remains when no pass is stored, so there is no run.
    if (pass.EndTime == 0) return {};
    return EventRun::Of(std::to_string(pass.VersionId), pass.StartTime, pass.EndTime);
}
const RunSource passes("pass", PassRun);

Task<> CheckNewDay() {
    DateTime lastLogin = ServerTimeComponent::GetServerTime();
    DateTimeUtility::TryParse(MemberInfo::Get().NewMemberLoginCurrentTime, lastLogin);
    co_await BattlePassController::CheckAndResetNewBattlePass(ServerTimeComponent::GetServerTime(), lastLogin);
}

// Before the time of this sign-in takes the place of the last one's.
const StartStep leave(StartTurn::Member, "4 the pass of an old file that has ended", [] {
    DateTime lastLogin = ServerTimeComponent::GetServerTime();
    DateTimeUtility::TryParse(MemberInfo::Get().NewMemberLoginCurrentTime, lastLogin);
    // The end is reckoned from the last sign-in, not from now: if that was on the 3rd and the pass
    // ended on the 10th, a sign-in on the 12th sets the flag. Reckoned from now, the end would lie
    // ahead again. Only the flag changes here; the pass itself is fetched by the later step.
    if (ServerTimeComponent::GetServerTime() >= PassTimeUtils::FindThisDay(lastLogin)) UseServersPasses();
});

const StartStep renew(StartTurn::Loads, "the battle pass", []() -> Task<bool> {
    // For a game that is still running at the change of day; the sign-in itself is served by the
    // next line.
    CrossDayComponent::Instance().AddCrossDayAction("battle pass", [] { CheckNewDay().Start(); });
    co_await BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo();
    co_return BattlePassController::HasActiveBattlePass();
});

// The day on which the next one begins may have brought no answer.
const bool following = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 30;  // s, until it is asked again
    // The lambda keeps waited between frames, so the first question comes 30 seconds after the
    // start at the earliest.
    if ((waited += frame.real) < Pause) return;
    waited = 0;
    // Without a stored end there is nothing to follow, and the server isn't asked again from here.
    const bool isOver = GameInfo::Get().PassRemoteFlag && RemotePass.Get().EndTime != 0;
    if (isOver && !BattlePassController::HasActiveBattlePass())
        BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo().Start();
});

}  // namespace

// The map sorts by layer number, and of two layers with one number the first stays. It is empty if
// the table has no group for the player.
BattlePassController::Layers BattlePassController::GetSettingPassAdaptOld() {
    Layers layers;
    if (GameInfo::Get().PassRemoteFlag) {
        for (const auto& [id, layer] : StoredLayers::All()) layers.emplace(layer.LayerNum, LayerOf(layer));
        return layers;
    }
    const auto* group =
        GetData<DataSettingPassUltimate>().FindPassUltimatePassGroupId(GameInfo::Get().PassGroupConfigId);
    if (!group) return layers;
    for (const auto& [number, row] : *group) layers.emplace(number, LayerOf(*row));
    return layers;
}

// The start belongs to the pass, the end doesn't: one from 1000 to 5000 is over at 5000. With
// nothing stored both are 0 and the answer is false. A pass of the table counts as active until
// the flag is set.
bool BattlePassController::HasActiveBattlePass() {
    if (!GameInfo::Get().PassRemoteFlag) return true;
    const RemoteBattlePassVersionInfo pass = RemotePass.Get();
    return pass.StartTime <= Now() && Now() < pass.EndTime;
}

// Who has unlocked passes is asked for only if on the server's passes; one from the table is left
// to run. Who hasn't is moved to the server's passes at once and gets the current one at each
// call.
Task<> BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo() {
    if (MemberDataManager::IsUnlocked("Battle Pass")) {
        if (GameInfo::Get().PassRemoteFlag) co_await CheckAndGetRemoteBattlePassInfo();
        co_return;
    }
    UseServersPasses();
    co_await GetNewRemoteBattlePassInfo();
}

Task<> BattlePassController::GetNewRemoteBattlePassInfo() {
    const auto answer = co_await AskForPass();
    // Whoever has unlocked passes while the server thought about it begins this one.
    if (answer) PlayerWork::GoOn([&] { TakeOver(*answer, MemberDataManager::IsUnlocked("Battle Pass")); });
}

Task<> BattlePassController::CheckAndGetRemoteBattlePassInfo() {
    // Layers that were lost are fetched again even if the dates are still good.
    if (HasActiveBattlePass() && !StoredLayers::All().empty()) co_return;
    const auto answer = co_await AskForPass();
    if (answer) PlayerWork::GoOn([&] { TakeOver(*answer, true); });
}

// The dates matter only for a pass of the table. True says that the server's passes apply, not
// that a new one has arrived: the request may have failed.
Task<bool> BattlePassController::CheckAndResetNewBattlePass(DateTime now, DateTime lastLogin) {
    if (!GameInfo::Get().PassRemoteFlag) {
        if (now < PassTimeUtils::FindThisDay(lastLogin)) co_return false;
        UseServersPasses();
    }
    co_await CheckAndGetRemoteBattlePassInfo();
    co_return true;
}

// Can be run again at will: the new texts aren't keys of the map, so a corrected layer is skipped
// the next time.
void BattlePassController::CheckBattlePassRewards() {
    static const std::map<std::string, std::string> pieces{{"6050&1", "1151104&1&Equip"},
                                                           {"6051&1", "1151204&1&Equip"},
                                                           {"6052&1", "1151304&1&Equip"},
                                                           {"6053&1", "1151404&1&Equip"}};
    const auto meant = [](const std::string& reward) {
        // The category may be there or not: "6050&1&Material" and "6050&1" both become
        // "1151104&1&Equip". Another amount, such as "6050&2", isn't in the map and comes back
        // unchanged, with its category.
        const std::string_view category = "&Material";
        const auto piece =
            pieces.find(reward.ends_with(category) ? reward.substr(0, reward.size() - category.size()) : reward);
        return piece == pieces.end() ? reward : piece->second;
    };
    DBComponent::Together([&] {
        for (const auto& [id, layer] : StoredLayers::All()) {
            const std::array now{meant(layer.FreeReward), meant(layer.PremiumReward), meant(layer.UltimateReward)};
            if (now == LayerOf(layer).Rewards) continue;
            StoredLayers::Change(id, [&](SettingBattlePassDto& changed) {
                changed.FreeReward = now[FreePass];
                changed.PremiumReward = now[PremiumPass];
                changed.UltimateReward = now[UltimatePass];
            });
        }
    });
}

}  // namespace kelvrax
