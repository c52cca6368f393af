// The tree of talents that a guild lights for its wars.
#pragma once

#include <algorithm>

#include "battle/duel/GuildTalentNodes.h"
#include "engine/motion/Task.h"

namespace kelvrax {

// The tree as far as it is charged, layer by layer, the first one at its foot. A layer shows one node or two.
class GuildWarTalentLayers {
public:
    struct Node {
        GuildConfigTalentInfo info;
        std::int64_t energy = 0, cost = 0;
        bool IsUnlocked() const { return energy >= cost; }
        std::int64_t Missing() const { return std::max<std::int64_t>(cost - energy, 0); }
    };
    using Layer = std::vector<Node>;

    GuildWarTalentLayers() = default;
    GuildWarTalentLayers(const GetGuildTalentTreeResp& tree, const std::vector<GuildConfigTalentInfo>& season);

    const std::vector<Layer>& All() const { return layers_; }
    const Node* Find(std::int64_t talentId) const;
    const Node* After(std::int64_t talentId) const;  // null: it is the last one
    bool CanChargeNode(const Node& node) const;      // what lies below it is lit
    int Lit() const;                                 // the highest layer that is lit whole; 0: none
    static bool IsAnyUnlocked(const Layer& layer) { return std::ranges::any_of(layer, &Node::IsUnlocked); }

private:
    std::vector<Layer> layers_;
};

// What a talent does for the guild's slimes: "Attack+5%"
std::string GuildWarTalentDetail(const GuildConfigTalentInfo& talent);

// What members do with the tree, which GuildWarDataManage has as it stands after it. False: it has failed, and the
// player knows why.
namespace GuildWarTalentController {

engine::Task<bool> ReqGetGuildTalentTree();
engine::Task<bool> ReqDonateChargeEnergy(std::int64_t energy);
engine::Task<bool> ReqChargeTalentTreeFromWarehouse(int talentId, std::int64_t energy);

}  // namespace GuildWarTalentController

}  // namespace kelvrax
