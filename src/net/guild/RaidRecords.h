// What a battle against a guild's raid boss is begun with.
#pragma once

#include "net/guild/GuildRaidApi.h"

namespace kelvrax {

struct DRSettingGuildRaidEnemy;

struct RaidGameConfig {
    const DRSettingGuildRaidEnemy* EnemySetting = nullptr;
    GuildRaidBossDto BossConfig;
    std::int64_t BossCurHp = 0;  // others have fought it before
    bool IgnoreTmpBuff = false;  // the fountain's passing blessings rest
};

}  // namespace kelvrax
