// A boss of the boss challenge. It stands where it has come, and its health is a row of bars: each that breaks makes it
// stronger, and pays. When 70, 60 and 30 seconds are left it grows furious. A boss says what it does then, and how it
// strikes; battle/bosses/Terraxus.cpp is a short one.
#pragma once

#include <deque>
#include <set>

#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/shown/EntityHurtData.h"
#include "data/tables/enemies/BossDataEnemyLevel.h"

namespace kelvrax {

class BossLevelControl;

struct BossHpEventArgs {  // of its current bar
    float Fill = 0;       // a share of 1: how far it is emptied
    std::string Text;     // "120/ 500"
    int Broken = 0;       // bars before it, each with its box
};

class EntityBossEnemy : public EntityEnemy {
public:
    // The battle's clock shows so many seconds.
    virtual void showKuangvbao70() {}
    virtual void showKuangvbao60() {}
    virtual void showKuangvbao30() {}

    int XuetiaoNow() const { return bar_; }  // bars that are broken

    bool CanAttacked() const override { return !changing_.Running() && EntityEnemy::CanAttacked(); }
    bool CanConnectAlliance() const override { return false; }
    bool CanDropItem() const override { return false; }  // its bars have paid
    bool CanMove() const override { return false; }
    void OnKnockBackByWaveGround(float) override {}

protected:
    void OnStart() override;
    void Strike() final;
    void AttackTower() override;
    void OnBlow(EnemyHit& hit) override { hit.rolled = rolled_; }

    virtual void OnBar() {}                                         // a new one: its Params are read
    virtual void BeginAttack(bool /*critical*/) { StrikeWith(0); }  // it is decided whether this one is critical
    void StrikeWith(int clip);                                      // one of its row's attacks
    EntityTower* Prey() const { return prey_ && prey_->Stands() ? prey_.Get() : nullptr; }
    float RollAttack();  // draws anew between the bar's two values
    void HitDirectly(EntityTower& tower, float damage);
    void CountAttack() const;  // that isn't a blow

    // For so long it does nothing but this. What it was about to deal is lost, and what begins in act_ ends with it.
    void Perform(std::string_view clip, float seconds, bool loop = false);
    void Change(std::string_view clip, float seconds);  // likewise, and nobody can hurt it meanwhile
    Phase act_{*this};

    void Fury(float attack, float attackSpeed);  // percent, in place of what it had
    void Look(std::string_view sprite);

private:
    void SetCombatEntityAttribute() override;
    std::string ParamsRow(int) const override;
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override;
    void ShowNumber(EnumAttackEnemy state, float value);
    bool ShowNextNumber();
    void OnReceiveDamage(CombatAction& action) override;
    virtual EnumSound BarSound(int broken) const;

    BossLevelControl* Challenge() const;  // none: it is only tried out
    double Lost() const;                  // of its health; what lowers that for a while doesn't count
    void Remember();
    const DRBossEnemyLevel& Bar() const;
    void TakeBar(int index);
    void LookAtBars();
    void ShowBoxes(int before);
    void KeepTime();
    void StandBeforeWall();

    std::vector<BossEnemyLevelData> bars_;
    int bar_ = 0;
    std::set<int> taken_;  // places where boxes lie
    std::deque<EntityHurtData> waiting_;
    engine::Ref<EntityTower> prey_;
    FortressAttribute rolled_;
    Phase changing_{*this}, clock_{*this, Phase::GoesOn}, numbers_{*this, Phase::GoesOn};
};

// The roar of the large ones when a bar breaks
class RoaringBoss : public EntityBossEnemy {
    EnumSound BarSound(int broken) const override;
};

}  // namespace kelvrax
