// The bosses of guild raids: where and how large each of them stands, and what it can do.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GuildRows.h"

namespace kelvrax {

class DataSettingGuildRaid : public DataBase {
public:
    const DRSettingGuildRaidEnemy* GetEnemyByEnemyId(int enemy) const { return byEnemy_.Find(enemy); }
    const std::vector<const DRSettingGuildEnemySkillLibray*>& GetBossSkillLibraryList(int enemy) const {
        return skillsOf_[enemy];
    }

private:
    Table<DRSettingGuildRaidEnemy> enemies_{*this};
    Index<&DRSettingGuildRaidEnemy::EnemyId> byEnemy_{enemies_, Repeated::FirstCounts};
    Table<DRSettingGuildEnemySkillLibray> skills_{*this};
    Groups<&DRSettingGuildEnemySkillLibray::EnemyId> skillsOf_{skills_};
};
REGISTER_DATA(DataSettingGuildRaid);

}  // namespace kelvrax
