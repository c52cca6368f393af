#include "battle/results/BossRecords.h"

#include "data/player/analytics/BattleReports.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax::BossRecords {

void Remember(std::int64_t damage, int bars, int secondsLeft) {
    if (damage <= GigasBattle::Get().Damage) return;
    GigasBattle::Change([&](GigasBattleDto& battle) {
        battle.Damage = damage;
        battle.EventChests = bars;
        battle.BattleRemainTime = secondsLeft;
        battle.RemainTime = static_cast<int>(ServerTimeComponent::GetTimeLeft());
    });
}
void CountGiantAttack() {
    GigasBattle::Change([](GigasBattleDto& battle) { ++battle.GigAttacks; });
}

}  // namespace kelvrax::BossRecords
