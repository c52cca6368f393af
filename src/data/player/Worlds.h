// How far the player has come in the worlds of each difficulty, and how often they were played.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct GameWorldDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_GameWorldDto";
    std::int32_t WorldId = 0;
    bool UnLocket = false;
    std::int32_t MaxWave = 0, GameCount = 0;
    std::int32_t RealWorldId = 0;  // its chapter within the difficulty
    std::string DifficultyMode = "Normal";
    FIELDS_AFTER(StoredRecord, WorldId, UnLocket, MaxWave, GameCount, RealWorldId, DifficultyMode)
};

// Difficulties go by their names: "Normal", "Hard", "Hell".
namespace MemberDataManager {

const GameWorldDto& GetGameWorldDto(int worldId);  // locked when nothing is stored of it
const GameWorldDto* GetUnlockMaxWorld();           // the furthest one of the player's difficulty; none yet: null
const GameWorldDto* GetUnlockMaxWorldByDifficultyMode(const std::string& difficultyMode);
int GetPassWorldCount();

void UnLockWorld(int worldId);
bool UnLockNextWorld(const std::string& difficultyMode);        // true: the furthest one was won, and the next is new
void UnLockWorldByGameMode(const std::string& difficultyMode);  // its first world
void SetMaxMave(int worldId, int maxWave);
int AddGameCount(int worldId);
void NumberOldWorlds();  // those of old files don't know their chapter and difficulty
// The quests for worlds count what is unlocked, however it came about.
void CountUnlockedWorlds(const std::string& difficultyMode);

// Whether a world may be played at all; the later ones open with the restricted modules.
bool BoolWorldOpen(const std::string& mode, int worldId);
bool BoolRealWorldOpen(const std::string& mode, int realWorldId);

int GetWorldRepeatsById(int worldId);  // how often it was won
void AddWorldRepeatsById(int worldId);
void CheckWorldGameEnemyEquipsDropCountReSet();  // a new day's drops

}  // namespace MemberDataManager

class WorldWaveUtil {
public:
    enum Progress { NotYet, InThatWorld, Beyond };
    static Progress IsAfterWorldWave(int worldId, int wave, const std::string& difficultyMode);
    static Progress IsAfterWorldWave(std::string_view condition);  // "Normal#4#10"; with less than three parts: not yet
};

}  // namespace kelvrax
