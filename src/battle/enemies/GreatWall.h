// The people of the Great Snow Wall. Who falls under a lich's frost shield walks on to the wall and explodes there.
#pragma once

#include "battle/enemies/EntityEnemy.h"

namespace kelvrax {

class GreatWall : public EntityEnemy {
public:
    static constexpr const char* FrostShield = "NecroLichFrostShiedAvo";
    void SetDeathMartyrdomExplosionJuli(float distance,
                                        float damage);  // fifths of a unit; a share of each hero's health

    bool CanAttacked() const override { return !martyr_ && EntityEnemy::CanAttacked(); }
    bool StandsStill() const override { return martyr_; }

protected:
    void OnShow() override;
    bool Rescue() override;
    void OnExecute(float seconds) override;
    void OnRemoveBuff(const BuffData& buff) override {
        if (!martyr_ || buff.BuffName != FrostShield) EntityEnemy::OnRemoveBuff(buff);  // the ice goes with it
    }

private:
    void Explode();

    float distance_ = 6, damage_ = 0.1f;
    bool martyr_ = false, exploded_ = false;
};

}  // namespace kelvrax
