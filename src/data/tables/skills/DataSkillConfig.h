// The skills, and their parameters at each level. Areas that opened later have growth tables of their own.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SkillRows.h"

namespace kelvrax {

using SkillConfig = DRSkillConfig;
using SkillLevelGrowthData = DRSkillLevelGrowth;  // parameters from a level on

// A skill's parameters at one level.
struct SkillLevelConfig {
    int SkillLevel = 0;
    std::string SkillParams;  // JSON, name to number
    std::string SkillDesc;    // what the star level adds
    std::string Type;
    int SkillId = 0;
};

class DataSkillConfig : public DataBase {
public:
    using Growth = std::vector<const SkillLevelGrowthData*>;  // by ascending level

    const SkillConfig* GetData(int skillId) const { return skills_.GetDataRow(skillId); }
    const std::vector<SkillConfig>& All() const { return skills_.GetAllDataRows(); }
    bool IsBossSlimeSkillValid(int skillIconId) const { return !forbidden_.Find(skillIconId); }

    // None: the skill has no parameters at this level yet.
    std::optional<SkillLevelConfig> GetSkillLevelByLevel(int skillId, int level, bool isNewServer) const;
    // The first prefers what a level gives without stars, the second the highest star level reached.
    std::optional<SkillLevelConfig> GetSkillLevel(int growethSkillId, int skillLevel, bool isNewServer) const;
    std::optional<SkillLevelConfig> GetSkillLevel4ElementReaction(int skillId, int level, int starLevel,
                                                                  bool isNewServer) const;
    // Of each skill that a cell names: "Damage#7" or "Damage#7,Time#9".
    std::vector<SkillLevelConfig> GetSkillLevelConfigs(std::string_view condition, int slimeLevel,
                                                       bool isNewServer) const;

    Growth GetSkillLevelGrowthWithStar(int skillId, bool isNewServer) const;  // what stars add
    const std::map<int, Growth>& GetSkillGrowthData(bool isNewServer) const {
        return isNewServer ? newGrowth_.All() : growth_.All();
    }
    const DRSkillLevelEvolution4NewServer* GetSkillLevelEvolution4NewServer(int skillId) const;

    // To try parameters, until the tables are read again.
    void UpdateSkillGrowth(int skillLevelGrowthId, std::string_view skillParams, bool isNewServer);

private:
    const Growth& GrowthOf(int skillId, bool isNewServer) const {
        return isNewServer ? newGrowth_[skillId] : growth_[skillId];
    }

    Table<DRSkillConfig> skills_{*this};
    Table<DRSkillLevelGrowth> growthRows_{*this};
    Table<DRBossSkillForbid> forbiddenRows_{*this};
    Table<DRSkillLevelGrowth> newGrowthRows_{*this, "SkillLevelGrowth4NewServer"};
    Table<DRSkillLevelEvolution4NewServer> evolutionRows_{*this};
    Groups<&DRSkillLevelGrowth::SkillId, &DRSkillLevelGrowth::SkillLevel> growth_{growthRows_};
    Groups<&DRSkillLevelGrowth::SkillId, &DRSkillLevelGrowth::SkillLevel> newGrowth_{newGrowthRows_};
    Index<&DRBossSkillForbid::SkillId> forbidden_{forbiddenRows_, Repeated::FirstCounts};
    Index<&DRSkillLevelEvolution4NewServer::SkillId> evolutions_{evolutionRows_};
};
REGISTER_DATA(DataSkillConfig);

}  // namespace kelvrax
