#include "data/player/pass/BattlePass.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/profile/MemberController.h"
#include "data/player/rewards/RewardKind.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

// With what the guild adds to it.
int Learned(std::int64_t exp) {
    const int percent = PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::GameExpPerWave);
    return static_cast<int>(exp * (100 + percent) / 100);
}

void AddExp(GameInfoDto& game, int exp) {
    game.PassExp += exp;
    if (game.PassExtraEnable) game.PassExtraExp += exp;
}

class PassExpRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        return reward.PropCategory == "Material" && reward.Id() == EnumMaterial::PassExp;
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope&) const override {
        RewardsDto learned = reward;
        learned.SetCount(Learned(reward.Num));
        GameInfo::Change([&](GameInfoDto& game) { AddExp(game, learned.Num); });
        return {learned};
    }
    // What was learned stays.
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto&) const override {
        return reward.GetCount();
    }
};
REGISTER_INSTANCE(RewardKind, PassExpRewards);

struct PassProgress {
    std::int32_t Exp = 0, TopLayer = 0, Boxes = 0, BoxExp = 0;
    bool HasBoxes = false, Premium = false, Ultimate = false;
    std::vector<PassUltimateRewardRecord> Claimed;
    FIELDS(Exp, TopLayer, Boxes, BoxExp, HasBoxes, Premium, Ultimate, Claimed)
};
constexpr Value<std::map<std::int32_t, PassProgress>> OtherPasses{"battle.pass.others"};  // by version

void SetOrder(int track, bool bought) {
    DBComponent::Together([&] {
        GameInfo::Change([&](GameInfoDto& game) {
            if (track == UltimatePass) game.OrderPassUltimate = bought;
            if (track == PremiumPass) game.OrderPassPremium = bought;
        });
        if (track == UltimatePass) MemberController::ResetNickColor(GameInfo::Get().PassRemoteFlag, bought);
    });
}

}  // namespace

namespace MemberDataManager {

int GetWaveExp() {
    return Learned(10);
}

void AddPassWave(int wave) {
    GameInfo::Change([&](GameInfoDto& game) { game.Wave += wave; });
    DBComponent::AfterCommit([] { Fire(DotsChanged{}); });
}

void AddPassExpAndExtraExp(int addExp) {
    GameInfo::Change([&](GameInfoDto& game) {
        AddExp(game, addExp);
        game.Wave = 0;
    });
}

void ReflashMemberpass() {
    DBComponent::Together([] {
        SeasonPassRewards::Clear();
        GameInfo::Change([](GameInfoDto& game) {
            game.PassExp = 0;
            game.OrderType = false;
            game.PassIsRefreshSlimSkin = true;
        });
    });
}

void SetPassUltimateOrder(int track) {
    SetOrder(track, true);
}
void CancelPassUltimateOrder(int track) {
    SetOrder(track, false);
}

void SetPassUltimateExtraRewardRecord(int boxes, int expForBox) {
    GameInfo::Change([&](GameInfoDto& game) {
        game.PassExtraExp = std::max(0, game.PassExtraExp - boxes * expForBox);
        game.PassExtraBoxNum += boxes;
    });
}

void ReSetPassUltimateData(int passGroupConfigId) {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    DBComponent::Together([&] {
        ChangeRun(OtherPasses, GameInfo::Get().PassGroupConfigId, passGroupConfigId, [](PassProgress& pass) {
            std::vector<PassUltimateRewardRecord> claimed;
            for (const auto& [id, claim] : Collection<PassUltimateRewardRecord>::All()) claimed.push_back(claim);
            Collection<PassUltimateRewardRecord>::Replace(std::exchange(pass.Claimed, claimed));
            GameInfo::Change([&](GameInfoDto& game) {
                std::swap(game.PassExp, pass.Exp);
                std::swap(game.PassCanClaimMaxLayerNum, pass.TopLayer);
                std::swap(game.PassExtraBoxNum, pass.Boxes);
                std::swap(game.PassExtraExp, pass.BoxExp);
                std::swap(game.PassExtraEnable, pass.HasBoxes);
                std::swap(game.OrderPassPremium, pass.Premium);
                std::swap(game.OrderPassUltimate, pass.Ultimate);
            });
        });
        GameInfo::Change([&](GameInfoDto& game) {
            game.PassGroupConfigId = passGroupConfigId;
            game.PassGroupConfigResetData = today;
            game.PassIsRefreshSlimSkin = true;
        });
        MemberController::ResetNickColor(GameInfo::Get().PassRemoteFlag, GameInfo::Get().OrderPassUltimate);
        using Started = Records<&BattlePassDto::ResetTime>;
        if (!Started::Has(today)) Collection<BattlePassDto>::Add({{}, passGroupConfigId, "Pass", today});
    });
}

void StartPasses() {
    SeasonPassRewards::Clear();
    if (const int version = RemotePass.Get().VersionId) ReSetPassUltimateData(version);
}

}  // namespace MemberDataManager

namespace PassDataManager {

std::set<int> GetPassUltimateRewardRecordByType(int track) {
    std::set<int> layers;
    for (const auto& [id, record] : Collection<PassUltimateRewardRecord>::All())
        if (record.Type == track) layers.insert(record.LayerNum);
    return layers;
}

void DoSavePassUltimateRewardRecord(int layer, int track) {
    Collection<PassUltimateRewardRecord>::Add({{}, layer, track});
}

}  // namespace PassDataManager
}  // namespace kelvrax
