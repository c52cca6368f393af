// The tree of talents that a guild lights for its wars: what the season says of a node, and what the tables add to it.
#pragma once

#include <algorithm>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GuildRows.h"
#include "engine/motion/Task.h"
#include "net/guild/GuildWarApi.h"

namespace kelvrax {

namespace GuildConfigTalentInfoHelper {

struct Cost {
    int materialId = 0;
    std::int64_t count = 0;
    bool IsValid() const { return materialId > 0 && count > 0; }
};
Cost TryParseConsumeMaterial(const std::string& text);  // "50303&500"
std::optional<int> GetFirstIntOrNull(const std::string& text);
std::optional<double> GetVariableAsDoubleOrNull(const std::string& text);

}  // namespace GuildConfigTalentInfoHelper

struct GuildWarTalentTreeAdditionalConfig {  // how a node looks, and what it is worth unless the season says so
    enum : int { Attribute, Mechanic };

    int AdditionalAttributeId = 0, AdditionalType = Attribute;
    std::string Name, Describe, IconName;
    int TalentId = 0;  // these three of an attribute
    std::string TalentAddType;
    double DefaultAttribute = 0;
    std::string DefaultVariable;  // of a mechanic
};

class DataSettingGuildWarTalentTree : public DataBase {
public:
    const DRSettingGuildWarTalentTree4Talent* GetTalent(int id) const { return talents_.GetDataRow(id); }
    const DRSettingGuildWarTalentTree4Mechanics* GetMechanics(int id) const { return mechanics_.GetDataRow(id); }
    std::optional<GuildWarTalentTreeAdditionalConfig> TryGetAdditionalConfig(int type, int id) const;
    std::optional<GuildWarTalentTreeAdditionalConfig> ConfigOf(const GuildConfigTalentInfo& node) const;

private:
    Table<DRSettingGuildWarTalentTree4Talent> talents_{*this};
    Table<DRSettingGuildWarTalentTree4Mechanics> mechanics_{*this};
};
REGISTER_DATA(DataSettingGuildWarTalentTree);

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

// What members do with the tree. Each tells the player why it fails; none: it has.
namespace GuildWarTalentController {

using Tree = std::optional<GetGuildTalentTreeResp>;
engine::Task<Tree> ReqGetGuildTalentTree();
engine::Task<Tree> ReqDonateChargeEnergy(std::int64_t energy);
engine::Task<Tree> ReqChargeTalentTreeFromWarehouse(int talentId, std::int64_t energy);

}  // namespace GuildWarTalentController

namespace GuildWarPointUtil {

std::string Format(double points);  // "12.5", "1.2k"; whole numbers without a fraction
inline std::string Format(const std::optional<double>& points) {
    return Format(points.value_or(0));
}
std::string Energy(std::int64_t energy);  // of the tree
inline bool IsPositive(double points) {
    return points > 0.000001;
}

}  // namespace GuildWarPointUtil

}  // namespace kelvrax
