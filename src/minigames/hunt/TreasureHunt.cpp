#include "minigames/hunt/TreasureHunt.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "minigames/hall/MiniGameController.h"

namespace kelvrax {
namespace {

using Session = TreasureHuntSessionData;
using HuntSession = Single<Session>;

std::string Code(const char* what) {
    const MiniGameDetailInfoResp* config = MiniGame::Get("dragon").Config();
    return fmt::format("{}.{}.{}.{}", what, TreasureHunt::Session().sessionId,
                       config ? config->baseInfo.cycleId.value_or(0) : 0, NumberUtil::getUUID());
}

template <class Answer>
void Keep(const Answer& answer) {
    HuntSession::Change([&](Session& session) {
        session.sessionId = answer.sessionId;
        session.rewardSlots = answer.rewardSlots;
        session.pendingCount = answer.pendingCount;
        session.isUntold = false;
    });
    DBComponent::AfterCommit([] { Fire(DotsChanged{}); });
}

void TakeBall(const TreasureHuntAsk&, const TreasureHuntLaunchResp&, Grant& grant) {
    grant.With([] { MaterialDataManager::Confirm(EnumMaterial::DragonBalls, -1, {}); });
}
const Trade launchTrade(MiniGameApi::TreasureHuntLaunch, TakeBall);

void TakePrizes(const TreasureHuntClaim&, const ClaimTreasureHuntPendingResp& claimed, Grant& grant) {
    for (const TreasureHuntClaimedRewardItemDto& prize : claimed.rewards)
        grant.Add(prize.materialId, prize.materialCount);
    grant.With([] {
        HuntSession::Change([](Session& session) { session.pendingCount = 0; });
        DBComponent::AfterCommit([] { Fire(DotsChanged{}); });
    });
}
const Trade claimTrade(MiniGameApi::ClaimTreasureHuntPending, TakePrizes,
                       {.Action = "get", .Screen = "dragon_nest_magic_orb_window", .Source = "treasure_hunt"});

std::vector<std::int32_t> GetOwnedSsTowerIds() {
    std::vector<std::int32_t> owned;
    const std::vector<int> excluded = RewardUtil::GetExcludeShardSlimeIds();
    for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo()) {
        const TowerData* tower = GetData<DataTower>().GetTowerData(slime->TowerId);
        if (slime->Unlock && tower && tower->RarityLevel == "SS" && std::ranges::count(excluded, slime->TowerId) == 0)
            owned.push_back(slime->TowerId);
    }
    return owned;
}

const Dot prizes("dragon.hunt",
                 [] { return MiniGame::Get("dragon").Run().IsOn() && TreasureHunt::Session().pendingCount > 0; });

}  // namespace

Task<int> TreasureHunt::GetState() {
    if (Session().isUntold) {
        const int code = co_await SyncProgress();
        if (code != 0) co_return code;
    }
    const auto state = co_await MiniGameApi::GetTreasureHuntState();
    if (state) Keep(*state);
    co_return state.Code();
}

Task<int> TreasureHunt::SyncProgress() {
    const kelvrax::TreasureHuntSessionData& session = Session();
    std::vector<TreasureHuntPendingRewardDto> broken;
    for (const TreasureHuntRewardSlotDto& slot : session.rewardSlots)
        if (slot.claimed) broken.push_back({slot.materialId, slot.materialCount, slot.slotId});
    const TreasureHuntProgress ask{session.sessionId, rec::ToJson(session.rewardSlots), rec::ToJson(broken),
                                   Code("TreasureHuntSync")};
    const auto synced = co_await MiniGameApi::SyncTreasureHuntProgress(ask);
    if (synced) Keep(*synced);
    co_return synced.Code();
}

TreasureHunt::Launched TreasureHunt::Launch() {
    return launchTrade({Session().sessionId, Code("TreasureHuntLaunch")});
}

bool TreasureHunt::Hit(int slotId) {
    const auto& slots = Session().rewardSlots;
    const auto slot = std::ranges::find(slots, slotId, &TreasureHuntRewardSlotDto::slotId);
    if (slot == slots.end() || slot->claimed) return false;
    const bool breaks = slot->remainingHits <= 1;
    StoreNowOrLater([slotId] {
        HuntSession::Change([slotId](kelvrax::TreasureHuntSessionData& session) {
            auto& hit = *std::ranges::find(session.rewardSlots, slotId, &TreasureHuntRewardSlotDto::slotId);
            hit.remainingHits = std::max(hit.remainingHits - 1, 0);
            hit.claimed = hit.remainingHits == 0;
            if (hit.claimed) ++session.pendingCount;
            session.isUntold = true;
        });
    });
    return breaks;
}

TreasureHunt::Claimed TreasureHunt::Claim() {
    return claimTrade({Session().sessionId, Code("TreasureHuntClaimPending"), rec::ToJson(GetOwnedSsTowerIds())});
}

}  // namespace kelvrax
