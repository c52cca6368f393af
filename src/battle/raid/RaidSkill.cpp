/*
 * Times a boss's repeated casts. Begin resets the counters and has the boss call Look again and
 * again; Look waits for the health threshold and the pause, then opens the phase and hands it to
 * the caller's function.
 */
#include "battle/raid/RaidSkill.h"

#include "battle/LevelControl.h"
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

constexpr float LastBlow = 0.05f;  // what falls due with the end of a cast still happens

}  // namespace

RaidSkill::RaidSkill(EntityRaidBossBase& boss) : boss_(boss), cast_(boss) {}

void RaidSkill::Begin(const Course& course, Cast cast) {
    before_ = casts_ = 0;
    reached_ = false;
    left_ = course.first;
    boss_.Every(0, [this, course, cast = std::move(cast)] { Look(course, cast); });
}

void RaidSkill::Look(const Course& course, const Cast& cast) {
    // The pause doesn't count down while a timed cast runs.
    if (course.lasts > 0 && Running()) return;
    // Once reached, it stays so, even if the boss is healed.
    reached_ = reached_ || boss_.HP() <= boss_.MaxHP() * course.below;
    if (reached_ || course.early) left_ -= boss_.Level().Now().dt;
    if (!reached_) return;
    const bool alone = *course.clip != 0;
    if (left_ > 0 || (alone && boss_.Busy())) return;
    left_ = course.pause;
    // 0 at the first cast, so Grown begins at 1.
    before_ = casts_++;
    cast_.Begin();
    if (alone) boss_.TakeOver(course.clip, course.lasts, course.thenStrikes);
    cast(cast_);
    if (course.lasts > 0) cast_.After(course.lasts + LastBlow, [this] { cast_.End(); });
}

}  // namespace kelvrax
