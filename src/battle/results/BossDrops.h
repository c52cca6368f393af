// What the bars of a challenge boss pay when they break: one thing each in any case, and what may come on top.
// Materials and equipment are the player's at once, gold and gems with the end of the battle. The draws are fixed in
// advance, so a battle that is fought again drops the same.
#pragma once

#include "battle/level/BattleRewardItem.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/enemies/BossDataEnemyLevel.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {

class LevelControl;

class BossDrops {
public:
    BossDrops(LevelControl& level, int bossId);

    struct Box {
        int kind = 0;       // 2: of the last bar
        RewardsDto reward;  // without an id: it is empty
    };
    // The boxes of all bars before this one that haven't been paid yet. What fails is paid the next time.
    std::vector<Box> PayUpTo(int bar, const std::vector<BossEnemyLevelData>& bars);
    static std::vector<BossChallengeBoxDetial> Odds(int bossId, int box);  // 0 to 2: what each may hold today
    const std::string& UniqCode() const { return uniqCode_; }  // of the last materials; empty: there were none

private:
    struct Paid {
        RewardsDto shown;
        int gold = 0, gems = 0;
        BattleRewardItem won;
    };
    Paid Pay(const EnemyDataDropItem* drops);
    const DropItem* Draw(const std::vector<DropItem>& items) const;
    std::vector<DropItem> Candidates(EnemyDataDropItem drops) const;
    void Give(const DropItem& item, Paid& paid);
    void GiveEquip(int randomEquip, Paid& paid);
    void GiveExtra(const std::vector<DropItem>& items, Paid& paid);
    std::vector<RewardsDto> Claim(std::vector<RewardsDto> materials, Paid& paid);
    void Count(const Paid& paid);

    LevelControl& level_;
    const int bossId_, luck_;
    int paid_ = 0;  // bars
    std::string uniqCode_;
};

}  // namespace kelvrax
