// Aquivar the Coiled spits from its pool. Furious, it turns the heroes to stone, whatever protected them.
#include "battle/bosses/EntityBossEnemy.h"
#include "data/EnumSound.h"

namespace kelvrax {
namespace {

class EntityBossAquivar final : public RoaringBoss {
    static constexpr int Pool = 33211, Gaze = 33212;  // what is seen
    static constexpr float Rears = 2, Stone = 4, HurtsMore = 0.5f;

    EnumSound StrikeSound() const override { return EnumSound::tf_bossclg2attack; }
    void OnStart() override {
        RoaringBoss::OnStart();
        See(Pool, GetNode().WorldPosition());
    }

    void showKuangvbao60() override {
        Fury(0, 30);
        Petrify();
    }
    void showKuangvbao30() override {
        Fury(30, 69);
        Give(*this, {.BuffName = "KuangbaioMingzhong", .Value1 = 500});
        SetSecondRedAni();
        Petrify();
    }
    void Petrify() {
        Perform("molangpaoxiao", Rears);
        EachSlime([this](EntityTower& tower) {
            tower.Combat().OnStatusRemove("GodDefend");
            Give(tower, {.BuffName = "ShihuaXuanyun", .Duration = Stone});
            Give(tower, {.BuffName = "ShihuaZengshang", .Value1 = -HurtsMore, .Duration = Stone});
            See(Gaze, tower.GetNode().WorldPosition());
        });
    }
};
REGISTER_FOES(EntityBossAquivar, "EntityBossAquivar");

}  // namespace
}  // namespace kelvrax
