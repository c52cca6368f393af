// Base of the rewards that players have once: further copies turn into fragments of it. Some materials stand for any
// one of a quality, others for fragments of any.
#pragma once

#include <map>
#include <optional>

#include "data/player/rewards/RewardKind.h"

namespace kelvrax {

class CollectibleRewards : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const final;
    void Complete(RewardsDto& reward) const final;
    std::vector<RewardsDto> Outcomes(const RewardsDto& reward) const final;
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const final;
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const final;

protected:
    struct Collectible {
        int Id = 0, Fragment = 0;
        int FragmentsForACopy = 0;
    };
    struct Draw {
        int Quality = 0;
        bool OfFragments = false;
    };
    // The player's place in each row of draws is stored under the scene's name.
    CollectibleRewards(std::string category, std::string scene, std::map<int, Draw> draws)
        : category_(std::move(category)), scene_(std::move(scene)), draws_(std::move(draws)) {}

    virtual std::optional<Collectible> Find(int id) const = 0;
    virtual std::vector<Collectible> Drawable(int quality) const = 0;
    virtual bool Obtain(int id) const = 0;  // false: the player has it already
    virtual std::int64_t Refund(const RewardsDto& reward, const AppMetricaDataDto& metrica) const = 0;

private:
    const Draw* DrawOf(const RewardsDto& reward) const;
    Collectible CollectibleOf(const RewardsDto& reward) const;
    std::vector<Collectible> Take(const Draw& draw, int count, bool isFixed) const;
    using Fragments = std::vector<std::pair<int, std::int64_t>>;  // as they were drawn, each once
    static std::int64_t& CountOf(Fragments& fragments, int id);
    void GiveOne(const Collectible& collectible, const RewardsDto& reward, std::vector<RewardsDto>& shown,
                 Fragments& fragments) const;

    const std::string category_, scene_;
    const std::map<int, Draw> draws_;  // by material
};

}  // namespace kelvrax
