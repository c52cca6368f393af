// What the scenes of the game hand to each other when one leaves for the next. A value stays until it is written again.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "framework/GameMode.h"

namespace kelvrax {

struct ChampionGameConfigDto;
struct GuildWarGameConfig;
struct PvpGameConfig;
struct RaidGameConfig;

struct ProcedureData {
    int NextSceneId = 0;
    std::string LastSceneName;  // the procedure that was left
    std::string GoToPage;       // to open over there, once: the next visit is another one
    std::string TakePage() { return std::exchange(GoToPage, {}); }
    std::vector<int> FightTowerIdList;
    bool MayFindTreasure = false;  // the chapter's battle was long enough

    // The world that a home shows on entry and then forgets; of the modes Normal, Hard and Hell.
    struct ReachedWorld {
        int CurrentWorldId = 0;
        bool UnLockGameWorldFlag = false;  // it has just been unlocked
    };
    std::array<std::optional<ReachedWorld>, 3> reachedWorlds;
    std::optional<ReachedWorld>& Reached(GameMode mode) { return reachedWorlds.at(static_cast<std::size_t>(mode)); }
    // The same with the mode's name, as tables and records have it; an unknown one is the normal mode.
    void RecordCurWord(int worldId, bool unlock, const std::string& mode) {
        Reached(mode == "Hard"   ? GameMode::Hard
                : mode == "Hell" ? GameMode::Hell
                                 : GameMode::Normal) = {worldId, unlock};
    }

    int DungeonsId = 0, Difficulty = 0;
    std::shared_ptr<const ChampionGameConfigDto> ChampionGameConfig;
    int StartMode = 0, StartWave = 0, BestWave = 0;
    std::int64_t SilverCoins = 0;
    std::shared_ptr<RaidGameConfig> GuildRaidGameConfig;
    std::shared_ptr<PvpGameConfig> pvpGameConfig;
    std::shared_ptr<GuildWarGameConfig> guildWarGameConfig;

    static ProcedureData& Get() {
        static ProcedureData data;
        return data;
    }
};

}  // namespace kelvrax
