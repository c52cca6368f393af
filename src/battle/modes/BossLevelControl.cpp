#include "battle/modes/BossLevelControl.h"

#include "battle/results/BossChallengeDropUtil.h"
#include "battle/results/BossRecords.h"

namespace kelvrax {

std::vector<BossDrops::Box> BossLevelControl::BreakBars(int boss, int upTo, std::vector<BossEnemyLevelData> bars) {
    XuetiaoNum = upTo;
    if (!drops_) drops_.emplace(*this, boss);
    BossChallengeDropUtil::SetBossDropBoxsData(bars);
    return drops_->PayUpTo(upTo, bars);
}
void BossLevelControl::Remember(double damage) const {
    BossRecords::Remember(static_cast<std::int64_t>(damage), XuetiaoNum, allTime);
}
void BossLevelControl::CountGiantAttack() const {
    BossRecords::CountGiantAttack();
}

}  // namespace kelvrax
