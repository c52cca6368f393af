// Hollis's: whoever dies counts for a prank. He grows, hits harder and disarms each enemy once.
#pragma once

#include "battle/controls/SkillCast.h"
#include "battle/perks/SkillCounter.h"

namespace kelvrax {

class ArtifactPhantom final : public Perk, public MayRefuse {
public:
    int KillEnemyGetCandy() const;  // more than the usual one; drawn

private:
    static constexpr int TrickOrTreat = 5033;
    struct Numbers {
        int MaxNum = 0, MinNum = 0, Num = 0;
        float AtkRate = 0, Time = 0, Duration = 0, Scale = 0, Probability = 0;
        FIELDS(MaxNum, MinNum, Num, AtkRate, Time, Duration, Scale, Probability)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter tricks_{*this, SkillCounter::EndsWithHero, TrickOrTreat};
    Phase prank_{*this};
    PerEnemy<bool> disarmed_;

    bool OnActive(engine::Vec3 place) override;
    std::string_view WhyNot() override;
    void OnEnemyDying(EntityEnemy&) override { tricks_.Add(1, numbers_->MaxNum); }
    void OnHit(EntityTower& tower, EntityEnemy& enemy, DamageAction& hit) override;
};

}  // namespace kelvrax
