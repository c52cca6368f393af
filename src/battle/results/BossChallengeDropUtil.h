// What the boxes of the boss challenge may hold. The further the player has come with the bosses, the better; each boss
// has a stone of its own, and a lucky player draws more gems in place of gold.
#pragma once

#include "data/tables/enemies/BossDataEnemyLevel.h"

namespace kelvrax {

class BossChallengeDropUtil {
public:
    static void SetBossDropBoxsData(std::vector<BossEnemyLevelData>& bars);
    static int GetRealDropItemId(int dropBoxLevel);  // its row among the drops

    static int GetBossStoneId(int bossId);
    static void UpdateSlimeStone(std::vector<DropItem>& drops, int stoneId);  // any stone stands for that of the boss
    static void ShiftByLuck(std::vector<DropItem>& coins, int luck);          // their probabilities
};

}  // namespace kelvrax
