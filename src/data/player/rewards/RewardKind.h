// What a category of rewards is: how it is shown and how the player gets it. The feature that owns the goods says so
// once:
//     class ArtifactRewards final : public RewardKind { ... };
//     REGISTER_INSTANCE(RewardKind, ArtifactRewards);
// A kind can also take single materials that stand for something else, like a random stone or a boost.
#pragma once

#include <memory>
#include <set>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"
#include "framework/InstanceManager.h"

namespace kelvrax {

// Of the rewards that are given out together.
class GrantScope {
public:
    explicit GrantScope(AppMetricaDataDto metrica, bool shardsAreSettled = false);
    const AppMetricaDataDto Metrica;
    const bool ShardsAreSettled;

    // What a reward turns into. The server would take a second change of one material under one code for a repeat,
    // so a further one gets a number behind it, also in another grant of the same transaction.
    void AddMaterial(int material, std::int64_t count, const std::string& uniqCode) {
        AddMaterial(material, count, uniqCode, Metrica);
    }
    void AddMaterial(int material, std::int64_t count, const std::string& uniqCode, const AppMetricaDataDto& metrica);
    using Code = std::pair<int, std::string>;  // of a material
    const std::set<Code>& Codes() const { return codes_; }

private:
    std::set<Code> codes_;
    const std::shared_ptr<std::set<Code>> taken_;  // in the whole transaction
};

class RewardKind {
public:
    virtual ~RewardKind() = default;
    virtual bool Takes(const RewardsDto& reward) const = 0;

    virtual void Complete(RewardsDto& reward) const = 0;  // icon and place in lists; throws when there is no such thing
    // What one drawn by chance may turn into, each as likely as the others. None: it is just what it says.
    virtual std::vector<RewardsDto> Outcomes(const RewardsDto&) const { return {}; }
    // Inside the grant's transaction. What the player is shown in its place; `reward` itself when it is just that.
    virtual std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const = 0;

    // A refund, inside its transaction. Returns how much the player no longer has. What was drawn by chance stays:
    // nobody knows what it turned into.
    virtual std::int64_t TakeBack(const RewardsDto&, const AppMetricaDataDto&) const { return 0; }

    static const RewardKind* Find(const RewardsDto& reward);  // none: nobody takes it
    static const RewardKind& Of(const RewardsDto& reward);    // throws then
};

class MaterialKind : public RewardKind {  // of single materials
public:
    void Complete(RewardsDto& reward) const override;
};

}  // namespace kelvrax
