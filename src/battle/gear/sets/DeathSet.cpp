// Death: heroes take attack from the enemy that they hit, anew with each bar of a giant. Who has four pieces keeps it
// for a while when that one dies.
#include "battle/LevelControl.h"
#include "battle/bosses/EntityBossEnemy.h"
#include "battle/buffs/Buff.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {
namespace {

const std::string Taken = "DeathPlunder", Lost = "DeathPlunderReduce", Kept = "DeathHarvest";

class DeathSet final : public TeamPerk {
    struct Two {
        float atk = 0;
        FIELDS(atk)
    };
    struct Four {
        float time = 0, max = 0;  // seconds; the share of its attack that a hero may keep
        FIELDS(time, max)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};

    struct Plunder {
        engine::Ref<EntityEnemy> from;
        float attack = 0;  // 0: it has none
    };
    PerTower<Plunder> plunders_;
    int bar_ = 0;  // of a giant, when they took from it

    void OnStart() override {
        AtEnd([this] { EndAllPlunder(); });
    }
    void EndAllPlunder() {
        for (EntityTower* tower : Level().Towers().All()) End(*tower);
    }
    // Before it lands, so that there is something to keep of who falls to a single shot
    float BeforeHit(EntityTower& tower, CombatEntity& whom, DamageAction& hit) override {
        auto* enemy = dynamic_cast<EntityEnemy*>(whom.Body());
        if (!enemy || enemy->IsDead() || two_->atk <= 0 || !hit.IsMainEnemy || hit.DamageValue <= 0) return 0;
        const auto* giant = dynamic_cast<const EntityBossEnemy*>(enemy);
        if (const int bar = giant ? giant->XuetiaoNow() : 0; std::exchange(bar_, bar) != bar) EndAllPlunder();
        if (plunders_[tower].attack > 0 && plunders_[tower].from.Get() == enemy) return 0;
        End(tower);
        Begin(tower, *enemy);
        return 0;
    }
    void Begin(EntityTower& tower, EntityEnemy& enemy) {
        const float share = two_->atk / static_cast<float>(std::max(TeamSize(), 1));
        const float known = TakenFrom(enemy), attack = known > 0 ? known : share * enemy.Attack();
        if (attack <= 0) return;
        plunders_[tower] = {enemy, attack};
        tower.Combat().AddBuff({.BuffName = Taken, .Value1 = attack}, &tower.Combat());
        if (enemy.Borrow(Lost)) enemy.Combat().AddBuff({.BuffName = Lost, .Value1 = -attack}, &tower.Combat());
    }
    float TakenFrom(const EntityEnemy& enemy) {
        for (EntityTower* tower : Level().Towers().All())
            if (const Plunder& other = plunders_[*tower]; other.attack > 0 && other.from.Get() == &enemy)
                return other.attack;
        return 0;
    }
    float End(EntityTower& tower) {  // what it had taken
        const Plunder plunder = std::exchange(plunders_[tower], {});
        if (plunder.attack <= 0) return 0;
        tower.Combat().RemoveBuff(Taken);
        EntityEnemy* enemy = plunder.from.Get();
        if (enemy && enemy->Return(Lost) && enemy->HasCombat()) enemy->Combat().RemoveBuff(Lost);
        return plunder.attack;
    }

    void OnFall(EntityTower& tower) override { End(tower); }
    void OnEnemyDying(EntityEnemy& enemy) override {
        if (TakenFrom(enemy) <= 0) return;
        EachSlime([this](EntityTower& tower) {
            const float attack = End(tower);
            if (attack > 0 && !!four_) Harvest(tower, attack);
        });
    }
    void Harvest(EntityTower& tower, float attack) {
        float kept = 0;
        for (const Buff* harvest : tower.Combat().GetBuffsByName(Kept))
            if (!harvest->IsExpired()) kept += harvest->GetValue();
        const float most = static_cast<float>(Level().Talents().Fortress(tower.towerId).attack) * four_->max;
        if (const float more = std::min(attack, most - kept); more > 0)
            Give(tower, {.BuffName = Kept, .Value1 = more, .Duration = four_->time});
        else
            tower.Combat().ResetDurationTimer(Kept);
    }
};
REGISTER_PERK(DeathSet, Set, 108);

}  // namespace
}  // namespace kelvrax
