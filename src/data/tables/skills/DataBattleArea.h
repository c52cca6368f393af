// How large the area of a skill is and where it lies, by the kind of battle and its world.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WorldRows.h"
#include "engine/base/Geometry.h"
#include "framework/GameMode.h"

namespace kelvrax {

struct BattleAreaDto {
    int worldId = 0;  // 0: every world without an entry of its own
    engine::Vec3 scale{1, 1, 1};
    engine::Vec3 offSetPos;
    bool isMask = true;
};

class DataBattleArea : public DataBase {
public:
    const BattleAreaDto* GetSkillConfig(GameMode mode, int skillId,
                                        int worldId) const;  // null: as the skill itself says

private:
    void OnLoad() override;

    Table<DRBattleAreaConfig> rows_{*this};
    std::unordered_map<int, std::map<GameMode, std::vector<BattleAreaDto>>> areas_;  // by skill
};
REGISTER_DATA(DataBattleArea);

}  // namespace kelvrax
