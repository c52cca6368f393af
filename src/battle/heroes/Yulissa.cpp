// Yulissa drops bricks, and from level 200 on a wall with them.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"

namespace kelvrax {
namespace {

class YulissaBreak final : public Perk {  // her teammates slow and stun more
    struct Numbers {
        float SlowPower = 0, StunTime = 0;
        FIELDS(SlowPower, StunTime)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::All; }
    void OnStart() override {
        for (EntityTower* tower : Level().Towers().All()) Help(*tower);
    }
    void OnRise(EntityTower& tower) override { Help(tower); }
    void OnBullet(EntityTower& tower, EntityEnemy&, BulletAttribute& bullet) override {
        if (&tower == &Tower()) return;
        if (bullet.slowNum > 0) bullet.slowNum += numbers_->SlowPower;
        if (bullet.stunNum > 0) bullet.stunNum += numbers_->StunTime;
    }
    void Help(EntityTower& tower) {
        if (&tower != &Tower() && (numbers_->SlowPower > 0 || numbers_->StunTime > 0))
            Give(tower,
                 {.BuffName = "YulissaSlowPowerRate", .Value1 = numbers_->SlowPower, .Value2 = numbers_->StunTime});
    }
};
REGISTER_PERK(YulissaBreak, Level150, 102);

class ImmortalWallSkillHandler final : public Perk {
    void OnCast(EntityTower&, engine::Vec3 place) override { CastOwn(place); }
};
REGISTER_PERK(ImmortalWallSkillHandler, Skill, 10203);

}  // namespace
}  // namespace kelvrax
