// The bosses of guild raids: where and how large each of them stands.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GuildRows.h"

namespace kelvrax {

class DataSettingGuildRaid : public DataBase {
public:
    const DRSettingGuildRaidEnemy* GetEnemyByEnemyId(int enemy) const { return byEnemy_.Find(enemy); }

private:
    Table<DRSettingGuildRaidEnemy> enemies_{*this};
    Index<&DRSettingGuildRaidEnemy::EnemyId> byEnemy_{enemies_, Repeated::FirstCounts};
};
REGISTER_DATA(DataSettingGuildRaid);

}  // namespace kelvrax
