// Hollis's: whoever dies and leaves no candy counts for a prank. Then he grows, hits harder and disarms each enemy
// once.
#pragma once

#include "battle/controls/SkillCast.h"
#include "battle/perks/SkillCounter.h"

namespace kelvrax {

class ArtifactPhantom final : public Perk, public MayRefuse {
public:
    int KillEnemyGetCandy();  // somebody who has died leaves candy: how much more than the usual one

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
    int left_ = 0;  // who have died in this frame, but for those who have left candy

    bool OnActive(engine::Vec3 place) override;
    std::string_view WhyNot() override;
    void OnStart() override { left_ = 0; }
    void OnEnemyDying(EntityEnemy& enemy) override;
    void OnFrame(float) override { tricks_.Add(std::exchange(left_, 0), numbers_->MaxNum); }
    void OnArrive(EntityTower& tower, EntityEnemy& enemy, DamageAction& hit) override;
};

}  // namespace kelvrax
