// Yulissa drops bricks, and from level 200 on a wall with them.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"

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
    static constexpr int Wall = 4002;
    static constexpr const char* Held = "ImmortalWall";
    static constexpr float Before = 1.5f;  // so far from its middle it holds them
    Phase stands_{*this};

    Hears Whom() const override { return Hears::Always; }  // it stands on without her
    void OnCast(EntityTower&, engine::Vec3 place) override {
        place.x = std::min(place.x, Level().Towers().entityPlayer()->GetShownRangeX() - Before);  // within reach
        CastOwn(place);
        stands_.Begin();
        stands_.AtEnd([this] {  // who came last is free with all others
            EachEnemy([](EntityEnemy& enemy) { enemy.Combat().OnStatusRemove(Held); });
        });
        stands_.Every(0, [this] {
            const SkillConfig* wall = GetData<DataSkillConfig>().GetData(Wall);
            if (!wall || !Tower().Combat().AttachSkill(*wall).Spelling) stands_.End();
        });
    }
};
REGISTER_PERK(ImmortalWallSkillHandler, Skill, 10203);

}  // namespace
}  // namespace kelvrax
