// Where the player goes: to another scene, to the page where a task can be done; and the tips on the home screen.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/GameMode.h"

namespace kelvrax {

struct ChampionGameConfigDto;
struct GuildWarGameConfig;
struct PvpGameConfig;
struct RaidGameConfig;

// Asks the current scene to leave. Only SceneId is always set; name the others that the target needs.
struct ChangeSceneEventArgs {
    int SceneId = 0;
    std::string GoToPage;  // to open over there
    bool UnLockGameWorldFlag = false;
    int CurrentWorldId = 0;
    std::vector<int> FightTowerIdList;
    GameMode gameMode = GameMode::Normal;
    int DungeonId = 0, Difficulty = 0;
    // The league's battles
    bool IsChampion = false;
    std::shared_ptr<const ChampionGameConfigDto> ChampionGameConfig;
    int StartMode = 0, StartWave = 0, BestWave = 0;
    std::int64_t SilverCoins = 0;
    // Guild raid, arena and guild war
    std::shared_ptr<RaidGameConfig> raidGameConfig;
    std::shared_ptr<PvpGameConfig> pvpGameConfig;
    std::shared_ptr<GuildWarGameConfig> guildWarGameConfig;
};

enum class EnumSecondPageType { None, Dungeon };

struct QuestGoToPagesEventArgs {
    std::string PageType;  // "Home", "Shop", "Slime" …
    std::string Section;   // of the shop: "gems" for coins, "diamonds", "Artifacts", "Relic"; else equipment
    int TowerId = 0;       // for "Slime"
    EnumSecondPageType SecondPageType = EnumSecondPageType::None;
    std::function<void()> OnComplete;
};

struct PopHomeDailyEventArgs {
    std::string lastSceneName;
    float delayTime = 0;
};
struct UnLockGameModeArgs {
    bool unLock = false;
    std::string difficultyMode;
};
struct AnnouncementTipEventArgs {
    bool NeedTip = false;
};
struct CommunityTipEventArgs {
    bool needTip = false;
};
struct MailTipEventArgs {
    bool needTip = false;
};

}  // namespace kelvrax
