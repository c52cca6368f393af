// Aquivar the Coiled spits from its pool. Who is hit often enough without a miss turns to stone for a while; furious,
// it does that to all heroes, whatever protected them.
#include "battle/bosses/EntityBossEnemy.h"
#include "battle/combat/DamageAction.h"
#include "data/EnumSound.h"

namespace kelvrax {
namespace {

class EntityBossAquivar final : public RoaringBoss {
    static constexpr int Pool = 33211, Gaze = 33212;  // what is seen
    static constexpr float Rears = 2, Stone = 4, HitStone = 3, HurtsMore = 0.5f;
    static constexpr int Often = 5;
    PerTower<int> hits_;  // in a row

    EnumSound StrikeSound() const override { return EnumSound::tf_bossclg2attack; }
    void OnStart() override {
        RoaringBoss::OnStart();
        hits_.Clear();
        See(Pool, GetNode().WorldPosition());
    }

    void OnBlow(EnemyHit& hit) override {
        RoaringBoss::OnBlow(hit);
        if (hit.rolled && hit.rolled->dodge) hits_.Clear();
    }
    void OnHit(EntityTower& tower, DamageAction& hit) override {
        int& hits = hits_[tower];
        hits = hit.DamageValue > 0 ? hits + 1 : 0;
        if (hits < Often) return;
        hits = 0;
        TurnToStone(tower, HitStone * ShareOf(&tower));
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
            for (const char* old : {"ShihuaXuanyun", "ShihuaZengshang"}) tower.Combat().RemoveBuff(old);  // less time
            TurnToStone(tower, Stone);
            See(Gaze, tower.GetNode().WorldPosition());
        });
    }
    void TurnToStone(EntityTower& tower, float seconds) {
        if (seconds <= 0) return;
        Give(tower, {.BuffName = "ShihuaXuanyun", .Duration = seconds});
        Give(tower, {.BuffName = "ShihuaZengshang", .Value1 = -HurtsMore, .Duration = seconds});
    }
};
REGISTER_FOES(EntityBossAquivar, "EntityBossAquivar");

}  // namespace
}  // namespace kelvrax
