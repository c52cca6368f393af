// What the bars of a challenge boss pay when they break: one thing each in any case, and what may come on top.
// All of it is the player's at once: the game may be closed before the battle's end. The draws are fixed in advance, so
// a battle that is fought again drops the same.
#pragma once

#include <optional>

#include "battle/level/BattleRewardItem.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/enemies/BossDataEnemyLevel.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {

class FixedRandom;

class BossDrops {
public:
    explicit BossDrops(int bossId);

    struct Box {
        int kind = 0;       // 2: of the last bar
        RewardsDto reward;  // without an id: it is empty
        int gold = 0, gems = 0;
        BattleRewardItem won;  // all else
    };
    // The boxes of all bars before this one that haven't been paid yet. What fails is paid the next time.
    std::vector<Box> PayUpTo(int bar, const std::vector<BossEnemyLevelData>& bars);
    // All of them or none, with the transaction around it: what no next time will pay.
    void PayRest(int bar, const std::vector<BossEnemyLevelData>& bars) const;
    const std::string& UniqCode() const { return uniqCode_; }  // of the last materials; empty: there were none

    static std::vector<BossChallengeBoxDetial> Odds(int bossId, int box);  // 0 to 2: what each may hold today
    static std::vector<RewardsDto> Sweep(int bossId, int times);           // without a fight; takes an attempt for each

private:
    Box PayNext(const std::vector<BossEnemyLevelData>& bars);
    std::vector<DropItem> Candidates(EnemyDataDropItem drops) const;
    std::optional<RewardsDto> Draw(const EnemyDataDropItem& drops, FixedRandom& chance) const;
    std::vector<RewardsDto> Draw(const std::vector<BossEnemyLevelData>& bars, int times) const;
    static std::vector<RewardsDto> DrawExtra(const std::vector<DropItem>& items, FixedRandom& chance);
    static RewardsDto RewardOf(const DropItem& item);
    void Give(const RewardsDto& box, Box& paid);
    std::vector<RewardsDto> Claim(std::vector<RewardsDto> materials, Box& paid);

    const int bossId_, luck_;
    int paid_ = 0;  // bars
    std::string uniqCode_;
};

}  // namespace kelvrax
