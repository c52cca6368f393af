/*
 * Finds the drop row for a bar's box and rewrites lists of drops before they are drawn or shown.
 * The row depends on the furthest boss unlocked, not on the boss being fought, while the stone
 * depends on the boss being fought. UpdateSlimeStone and ShiftByLuck change the list they are
 * given, so pass a copy and not the table's own row.
 */
#include "battle/results/BossChallengeDropUtil.h"

#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr int FirstBoss = 1000001, FirstBox = 5001, BoxesOfBoss = 10, Bosses = 5;
constexpr int Stones[Bosses] = {4007, 4005, 4004, 4006, 4008}, AnyStone = 4005;
constexpr int FirstStone = 4004, LastStone = 4009;

bool IsGold(const DropItem& item) {
    using namespace EnumMaterial;
    return item.Id == gold || (item.Id >= HourCoin12m && item.Id <= HourCoin2h);
}
bool IsGem(const DropItem& item) {
    return item.Id == EnumMaterial::gem;
}

}  // namespace

// With a record index of 2 and a box level of 1 this gives 5001 + 20 + 1 = 5022. The clamp keeps a
// record beyond the five bosses within the last group of rows.
int BossChallengeDropUtil::GetRealDropItemId(int dropBoxLevel) {
    const int furthest = std::clamp(DailyEvent::Get().BossUnlockRecordMaxIndex, 0, Bosses - 1);
    return FirstBox + BoxesOfBoss * furthest + dropBoxLevel;
}

void BossChallengeDropUtil::SetBossDropBoxsData(std::vector<BossEnemyLevelData>& bars) {
    static const EnemyDataDropItem none;
    for (BossEnemyLevelData& bar : bars) {
        const int box = GetRealDropItemId(bar.Stage.DropItems);
        bar.Drops = GetData<DataEnemyDropItem>().GetEnemyDataDropItem(box);
        if (bar.Drops) continue;
        engine::Log::Warning("A boss has the box {}, which doesn't exist", box);
        bar.Drops = &none;
    }
}

int BossChallengeDropUtil::GetBossStoneId(int bossId) {
    const int boss = bossId - FirstBoss;
    return boss >= 0 && boss < Bosses ? Stones[boss] : AnyStone;
}
void BossChallengeDropUtil::UpdateSlimeStone(std::vector<DropItem>& drops, int stoneId) {
    for (DropItem& item : drops)
        if (item.Id >= FirstStone && item.Id <= LastStone) item.Id = stoneId;
}

// With a luck of 50, a gem entry of 1000 becomes 1050 and a gold entry of 3000 becomes 2950. Hour
// coins count as gold. A list without gold or without gems stays as it is.
void BossChallengeDropUtil::ShiftByLuck(std::vector<DropItem>& coins, int luck) {
    if (luck <= 0 || std::ranges::none_of(coins, IsGold) || std::ranges::none_of(coins, IsGem)) return;
    for (DropItem& item : coins) item.Probability += IsGem(item) ? luck : IsGold(item) ? -luck : 0;
}

}  // namespace kelvrax
