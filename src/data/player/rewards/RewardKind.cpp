/*
 * Finds who can give a reward and holds the kind that gives plain materials. A grant makes a
 * GrantScope, picks a kind with Find or Of, and the kind adds what the player gets through that
 * scope. The scopes of one transaction share a set of used codes, so that no two changes of a
 * material carry the same one. Events and questions to the server wait until the transaction is
 * stored.
 */
#include "data/player/rewards/RewardKind.h"

#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Events.h"
#include "framework/storage/DBComponent.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

engine::Task<> AskForBalance(int material) {
    std::vector<int> materials(1, material);
    co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(materials));
}

// Everything that is simply counted.
class MaterialRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override { return reward.PropCategory == "Material"; }

    // Returns the reward unconverted, so an hour of income is shown as such although gold was
    // added for it.
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        using namespace EnumMaterial;
        // The server has already given these: they are only shown, and some of them told to the analytics.
        static const std::set<int> shownOnly = {GuildCoin, GuildExperience, GuildContribution};
        const RewardsDto given = Given(reward);
        const int material = given.Id();
        if (!shownOnly.contains(material))
            scope.AddMaterial(material, given.GetCount(), reward.UniqCode);
        else if (material == GuildCoin)
            DBComponent::AfterCommit([flow = MaterialFlowEventArgs{material, given.GetCount(),
                                                                   MaterialDataManager::GetMaterialCount(material),
                                                                   scope.Metrica}] { Fire(flow); });
        // The server's balance already includes these, so the local one is fetched anew instead of
        // being raised here.
        if (shownOnly.contains(material) && MaterialDataManager::IsRemote(material))
            DBComponent::AfterCommit([material] { AskForBalance(material).Start(); });
        return {reward};
    }

    // Hours of income that are still noted as such are priced by the income at the time of the
    // refund, not by that of the gift. For gold, nothing is reported as missing.
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        const RewardsDto given = Given(reward);
        if (given.Id() != EnumMaterial::gold)
            return MaterialDataManager::SubtractMaterialCount(given.Id(), given.GetCount(), metrica, reward.UniqCode);
        MemberDataManager::SubtractMemberCoin(given.GetCount(), metrica);
        return 0;
    }

private:
    static RewardsDto Given(const RewardsDto& reward) {
        return HourCoinController::IsPaidOut(reward) ? HourCoinController::GetHourCoin(reward) : reward;
    }
};

// Shared by all grants of the running transaction.
std::shared_ptr<std::set<GrantScope::Code>> TakenCodes() {
    // A weak pointer finds the set only while somebody holds it, so the next transaction starts
    // with an empty one.
    static std::weak_ptr<std::set<GrantScope::Code>> current;
    auto codes = current.lock();
    if (!codes) {
        current = codes = std::make_shared<std::set<GrantScope::Code>>();
        DBComponent::AfterCommit([codes] {});  // holds them until the end, whichever it is
    }
    return codes;
}

}  // namespace

// Looks the material up before it writes, so a reward that makes it throw stays as it was.
void MaterialKind::Complete(RewardsDto& reward) const {
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(reward.Id());
    if (!material) throw std::invalid_argument("There is no material " + reward.PropCode);
    reward.Resources = material->RewardItemAssestId;
    reward.SequenceNumber = material->SequenceNumber;
}

GrantScope::GrantScope(AppMetricaDataDto metrica, bool shardsAreSettled)
    : Metrica(std::move(metrica)), ShardsAreSettled(shardsAreSettled), taken_(TakenCodes()) {}

void GrantScope::AddMaterial(int material, std::int64_t count, const std::string& uniqCode,
                             const AppMetricaDataDto& metrica) {
    // Coins go another way and take no code, so gold doesn't turn up in Codes().
    if (material == EnumMaterial::gold) return MemberDataManager::AddMemberCoin(count, metrica);
    // Lists without a number mean one of what the server keeps.
    if (material != EnumMaterial::gem && MaterialDataManager::IsRemote(material))
        count = std::max<std::int64_t>(count, 1);
    // Without a code from the caller a new one is made up, so such changes are never taken for
    // repeats of each other.
    const std::string first = uniqCode.empty() ? NumberUtil::getUUID() : uniqCode;
    std::string code = first;
    // The number goes up until the pair is free: three changes of one material under "q7" get
    // "q7", "q7.2" and "q7.3", while another material can still have plain "q7".
    for (int i = 2; !taken_->emplace(material, code).second; ++i) code = fmt::format("{}.{}", first, i);
    codes_.emplace(material, code);
    MaterialDataManager::AddMaterialCount(material, count, metrica, code);
}

// The first registered kind that takes the reward wins, so two of them should not claim the same
// one. Plain materials are the last resort, which lets a feature claim single ids.
const RewardKind* RewardKind::Find(const RewardsDto& reward) {
    for (const auto& kind : InstanceManager::GetAll<RewardKind>())
        if (kind->Takes(reward)) return kind.get();
    static const MaterialRewards materials;
    return materials.Takes(reward) ? &materials : nullptr;
}

const RewardKind& RewardKind::Of(const RewardsDto& reward) {
    if (const RewardKind* kind = Find(reward)) return *kind;
    throw std::invalid_argument(fmt::format("Nobody can give '{}' {}", reward.PropCategory, reward.PropCode));
}

}  // namespace kelvrax
