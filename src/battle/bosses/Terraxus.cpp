// Terraxus the Heavy just hits: left, right, and now and then with both fists.
#include "battle/bosses/EntityBossEnemy.h"
#include "data/EnumSound.h"

namespace kelvrax {
namespace {

class EntityBossTerraxus final : public EntityBossEnemy {
    static constexpr int Tremor = 33217;  // what is seen
    static constexpr float Stamps = 1.2f;
    enum Clip { Left, Right, Both };
    int attacks_ = 0;

    EnumSound StrikeSound() const override { return EnumSound::boss_attack; }
    void OnStart() override {
        attacks_ = 0;
        EntityBossEnemy::OnStart();
    }
    void BeginAttack(bool critical) override {
        // The count goes up before the test, and on critical attacks too, so the hands follow its
        // parity: attack 1 is Right, 2 is Left. If 2 is critical it is Both, and 3 is Right again.
        const Clip next = ++attacks_ % 2 == 1 ? Right : Left;
        StrikeWith(critical ? Both : next);
    }

    void showKuangvbao60() override { Rage(30, 0); }
    void showKuangvbao30() override {
        Rage(69, 30);
        SetSecondRedAni();
    }
    // Both thresholds end here, each with its own numbers for Fury; the tremor appears where the
    // boss stands at that moment.
    void Rage(float attack, float attackSpeed) {
        Fury(attack, attackSpeed);
        Perform("attack2", Stamps);
        See(Tremor, GetNode().WorldPosition());
    }
};
REGISTER_FOES(EntityBossTerraxus, "EntityBossTerraxus");

}  // namespace
}  // namespace kelvrax
