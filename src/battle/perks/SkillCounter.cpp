/*
 * Keeps a skill's count and tells the level of each change; Add and Spend both go through Set,
 * which also arranges the loss at the hero's fall.
 */
#include "battle/perks/SkillCounter.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/towers/EntityTower.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {

void SkillCounter::Add(int count, int most) {
    // With 18 gathered, 5 more and a most of 20, it stops at 20.
    if (count > 0 && most > 0) Set(std::min(count_ + count, most));
}
bool SkillCounter::Spend(int count) {
    if (count < 1 || count_ < count) return false;
    Set(count_ - count);
    return true;
}
void SkillCounter::Set(int count) {
    if (count == count_) return;
    count_ = count;
    skill_.Level().Tell(
        SkillCounterEventArgs{skill_.Tower().towerId, skillId_ > 0 ? skillId_ : skill_.Row().id, count_});
    if (life_ == Lasts || !undone_) return;
    undone_ = false;
    skill_.AtEnd([this] {
        // undone_ is still false here, so this Set doesn't ask for another ending.
        Set(0);
        undone_ = true;
    });
}

}  // namespace kelvrax
