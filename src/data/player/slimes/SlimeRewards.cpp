// Slimes and their skins as rewards.
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeRefund.h"
#include "data/player/slimes/SlimeStars.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

// Used for giving and for taking back alike; if the two differed, a refund would take another
// number of shards than the player got.
constexpr int ShardsForACopy = 50;

// Throws for an unknown id, so callers can use the result without a check.
const TowerData& TowerOf(const RewardsDto& reward) {
    const TowerData* tower = GetData<DataTower>().GetTowerData(reward.Id());
    if (!tower) throw std::invalid_argument("There is no slime " + reward.PropCode);
    return *tower;
}

// The player has each slime once. Further copies are shards of it.
std::vector<RewardsDto> AsGiven(const RewardsDto& reward) {
    std::vector<RewardsDto> given;
    std::int64_t copies = reward.GetCount();
    // Three copies become the slime and 100 shards for a player without it, and 150 shards for one
    // who has it. A count of 0 or less gives an empty list.
    if (copies > 0 && !MemberDataManager::HasSlime(reward.Id())) {
        given.push_back(reward);
        given.back().SetCount(1);
        --copies;
    }
    if (copies > 0)
        given.push_back(RewardUtil::GetMaterialReward(TowerOf(reward).ShardMaterialId, copies * ShardsForACopy));
    return given;
}

class SlimeRewards final : public RewardKind {
public:
    bool Takes(const RewardsDto& reward) const override { return reward.PropCategory == "Slime"; }
    // The picture comes from the slime's table entry, so an unknown slime already fails here.
    void Complete(RewardsDto& reward) const override { reward.Resources = TowerOf(reward).ItemId; }

    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        // The split is settled before anything is unlocked. Asked afterwards, HasSlime would be
        // true and the first copy would turn into shards as well.
        std::vector<RewardsDto> shown = AsGiven(reward);
        for (const RewardsDto& given : shown) {
            if (given.PropCategory == "Slime")
                MemberDataManager::SetTowerInfoById(given.Id(), [](TowerDataDto& obtained) { obtained.Unlock = true; });
            else
                scope.AddMaterial(given.Id(), given.GetCount(), ShardCode(reward));
        }
        // What is returned is the split list, so the player sees shards where shards were given.
        return shown;
    }

    // The player may have got all of it as shards, and spent them. Before there were stars, what came with it was one
    // slime, and shards for the other copies.
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        if (RestrictedModuleReleaseController::IsRelease("SlimeStarUp")) {
            // Here the first copy counts as shards too: a reward of three asks for 150 back,
            // whether or not the slime itself was among them.
            SlimeStarUpEntryService::DoRefund(TowerOf(reward).Id, reward.GetCount() * ShardsForACopy, metrica,
                                              ShardCode(reward));
            return 0;
        }
        // The first copy is the slime, which goes back through RefundtSlimeNew with its level
        // costs; a reward of three takes 100 shards besides.
        const std::int64_t copies = reward.GetCount() - 1;
        if (copies > 0)
            MaterialDataManager::SubtractMaterialCount(TowerOf(reward).ShardMaterialId, copies * ShardsForACopy,
                                                       metrica, ShardCode(reward));
        MemberDataManager::RefundtSlimeNew(reward.Id(), metrica);
        return 0;
    }

private:
    // The same shards may stand beside the slime, under its code.
    static std::string ShardCode(const RewardsDto& reward) {
        // Give and TakeBack must build the same code, so that a refund names the shards it gave:
        // "a1" becomes "a1.shard". An empty code stays empty, or unrelated rewards without a code
        // would share ".shard".
        return reward.UniqCode.empty() ? "" : reward.UniqCode + ".shard";
    }
};
REGISTER_INSTANCE(RewardKind, SlimeRewards);

// Materials that are a slime: "119&1&Slime" is in them.
class SlimeGiftRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        if (reward.PropCategory != "Material") return false;
        const DRMaterials* material = GetData<DataMaterials>().GetMaterial(reward.Id());
        // Other gifts of this type may hold something else, so the content is checked as well as
        // the type.
        return material && material->Type == "SlimeGift" && material->Child.find("&Slime") != std::string::npos;
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        // The gift is turned into a plain slime reward and passed to the kind that takes it, so
        // copies, shards and refunds follow the rules of SlimeRewards.
        const RewardsDto slime = SlimeOf(reward);
        return Of(slime).Give(slime, scope);
    }
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        const RewardsDto slime = SlimeOf(reward);
        return Of(slime).TakeBack(slime, metrica);
    }

private:
    static RewardsDto SlimeOf(RewardsDto gift) {
        // atoi stops at the first "&", so "119&1&Slime" gives 119. The count inside the text isn't
        // read: the gift's own count stays, and two gifts are two copies. The material must exist,
        // which Takes has made sure of.
        gift.PropCode = std::to_string(std::atoi(GetData<DataMaterials>().GetMaterial(gift.Id())->Child.c_str()));
        gift.PropCategory = "Slime";
        // Complete runs again because the picture copied from the gift belongs to the material,
        // not to the slime.
        Of(gift).Complete(gift);
        return gift;
    }
};
REGISTER_INSTANCE(RewardKind, SlimeGiftRewards);

// By the skin's own id, or as the material that stands for it.
class SkinRewards final : public RewardKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        // A skin's own id is accepted without a look at the table; an unknown one throws later, in
        // SkinOf.
        if (reward.PropCategory == "TowerSkin") return true;
        const MaterialsData* material =
            reward.PropCategory == "Material" ? GetData<DataMaterials>().GetMaterial(reward.Id()) : nullptr;
        return material && material->Type == "TowerSkin";
    }
    void Complete(RewardsDto& reward) const override {
        // Both forms of the reward lead to the skin first and from there to its material, which
        // has one picture for each form. Without a material, Resources stays as it was.
        const MaterialsData* material = GetData<DataMaterials>().GetMaterial(SkinOf(reward).MaterialId);
        if (material)
            reward.Resources =
                reward.PropCategory == "TowerSkin" ? material->TaskItemAssesId : material->RewardItemAssestId;
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope&) const override {
        // The skin is looked up before anything is saved, so an unknown one throws and leaves the
        // player's skins unchanged.
        const DRTowerSkin& skin = SkinOf(reward);
        TowerSkinApi::saveSkinInfo(skin.TowerId, skin.Id, false);
        return {reward};
    }

private:
    static const DRTowerSkin& SkinOf(const RewardsDto& reward) {
        const DRTowerSkin* skin = TowerSkinApi::SkinIn(reward);
        if (!skin) throw std::invalid_argument("There is no skin " + reward.PropCode);
        return *skin;
    }
};
REGISTER_INSTANCE(RewardKind, SkinRewards);

}  // namespace

// Shows what a reward text would give this player now, without giving it: slimes already owned
// appear as shards. It shares AsGiven with Give, so the preview and the real reward follow one
// rule.
std::vector<RewardsDto> RewardUtil::CoverRewardCheckSlime(std::string_view taskReward) {
    std::vector<RewardsDto> rewards;
    for (RewardsDto& reward : Read(taskReward, false)) {
        if (reward.PropCategory == "Slime")
            std::ranges::move(AsGiven(reward), std::back_inserter(rewards));
        else
            rewards.push_back(std::move(reward));
    }
    // Sorted at the end, since splitting a slime can put shards among the other rewards.
    Sort(rewards);
    return rewards;
}

}  // namespace kelvrax
