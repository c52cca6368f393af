// Developers' steps into battles whose homes ask the server first: raid 30004
#include "app/DeveloperSteps.h"
#include "battle/modes/RaidLevelControl.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/enemies/DataSettingGuildRaid.h"
#include "engine/app/Events.h"
#include "framework/ProcedureData.h"
#include "framework/events/NavigationEvents.h"
#include "net/guild/RaidRecords.h"
#include "ui/CATransition.h"

namespace kelvrax {
namespace {

const DeveloperStep raid("raid", "BOSS  as if the guild had called for it: raid 30004", [](const std::string& boss) {
    auto config = std::make_shared<RaidGameConfig>();
    config->EnemySetting = GetData<DataSettingGuildRaid>().GetEnemyByEnemyId(std::atoi(boss.c_str()));
    if (!config->EnemySetting) throw std::runtime_error("There is no raid boss " + boss);
    constexpr std::int64_t Health = 4'000'000;
    config->BossConfig = {.bossId = config->EnemySetting->EnemyId,
                          .bossIndex = 1,
                          .healthBarLayers = "100,66,33",
                          .hp = Health,
                          .attack = 5,
                          .attackSpeed = 0.5f,
                          .criticalRate = 0.1f,
                          .criticalMultiplier = 0.5f,
                          .hitRate = 1,
                          .skillLevel = 1};
    config->BossCurHp = Health;
    RaidHost::Current = nullptr;
    CATransition::Show([config] {
        const std::vector<int> team{MemberDataManager::GetEquipSlime()->TowerId};
        ChangeSceneEventArgs there{.SceneId = 801, .CurrentWorldId = 1, .FightTowerIdList = team};
        ProcedureData::Get().GuildRaidGameConfig = there.raidGameConfig = config;  // the guild's home hands it over
        engine::Fire(std::move(there));
    });
});

}  // namespace
}  // namespace kelvrax
