// Dungeons: what a difficulty gives, to winners and to those who sweep it, and where the player goes on after a battle.
#pragma once

#include <optional>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/rows/DungeonRows.h"
#include "engine/app/Session.h"

namespace kelvrax {

struct LastJoinDungeonInfo {
    int DungeonId = 0, DifficultyId = 0;
};

class DungeonsController : public engine::Singleton<DungeonsController> {
public:
    // All that a win may give, each with its count and its chance; some things come only with the first win.
    static std::vector<RewardsDto> GetDungeonDifficultyRewards(int dungeonId, int difficulty);
    static std::vector<RewardsDto> ParseRewards(const DRSettingFbmBonus& row, int difficulty);
    static bool NearToOne(float chance) { return chance > 0.999999f; }

    // Won, or won again without a fight: attempts, rewards and the difficulty are stored together or not at all.
    // Returns what was given.
    static std::vector<RewardsDto> Win(int dungeonId, int difficulty);
    static std::vector<RewardsDto> Sweep(int dungeonId, int difficulty, int sweepCount);

    // What the player sees first after a battle; none: none was begun since the game was started.
    void SetLastJoinDungeonInfo(int dungeonId, int difficulty) { last_ = {dungeonId, difficulty}; }
    void RefreshJoinDungeonInfo(int dungeonId, int difficulty);  // the next one after this, if there is one
    const std::optional<LastJoinDungeonInfo>& GetLastJoinDungeonInfo() const { return last_; }

    enum HomeNode { Dungeons = 0, Talents = 1, Equip = 3 };
    void SetGameToHomeNode(int node) { toHomeNode_ = node; }
    void HandleToHomeNode() const;  // opens it, then uncovers the screen

private:
    std::optional<LastJoinDungeonInfo> last_;
    int toHomeNode_ = Dungeons;
};

}  // namespace kelvrax
