// Thunder God: shots call lightning, which jumps on to others. With four pieces all enemies are paralysed when a shield
// breaks.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/entities/EntityParticle.h"
#include "battle/gear/Gear.h"
#include "battle/shown/EntityChainLightning.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

constexpr float MarkTime = 2;

class ThunderGodSet final : public TeamPerk {
    struct Two {
        float probability = 0;  // shared by the team
        int number = 0;
        float atk = 0, time = 0;
        FIELDS(probability, number, atk, time)
    };
    struct Four {
        float time = 0, cd = 0;
        FIELDS(time, cd)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};
    Phase wait_{*this};       // for the whole team
    PerTower<bool> pending_;  // its shield broke while nobody was there

    void OnBullet(EntityTower& tower, EntityEnemy& enemy, BulletAttribute& bullet) override {
        if (!two_ || !bullet.isMainBullet || AgainstGiant()) return;
        if (Chance(two_->probability / static_cast<float>(TeamSize()))) ChainLightning(tower, enemy);
    }
    void ChainLightning(EntityTower& tower, EntityEnemy& first) {
        if (two_->number < 1 || two_->atk <= 0) return;
        const float damage = two_->atk * tower.Attack();
        const engine::Vec3 middle = first.HarmPoint().WorldPosition();
        std::vector<int> visited{first.Id()};
        int struck = 0;
        if (!first.IsDead()) {
            Strike(tower, first, damage);
            ++struck;
        }
        for (engine::Vec3 from = middle; struck < two_->number; ++struck) {
            EntityEnemy* next =
                Level().Waves().CurrentWaveEnemyControl().GetChainLightningAttackNextTarget(visited, middle);
            if (!next) return;
            visited.push_back(next->Id());
            const engine::Vec3 to = next->HarmPoint().WorldPosition();
            EntityChainLightning::Jump(Level(), std::exchange(from, to), to);
            Strike(tower, *next, damage);
        }
    }
    void Strike(EntityTower& tower, EntityEnemy& enemy, float damage) {
        DamageActionEx::Create(&tower.Combat(), &enemy.Combat(), damage).ApplyDamage();
        if (!enemy.IsDead()) Give(enemy, {.BuffName = "ThunderGodParalysis", .Duration = two_->time});
    }

    // A shield that breaks while the team waits is spent.
    void OnShield(EntityTower& tower, AttributeType which, bool stands) override {
        if (!four_ || which != AttributeType::ShieldValue || Mode() == GameMode::BossChallenge) return;
        pending_[tower] = !stands && !wait_.Running();
        ParalysisAllEnemy(tower);
    }
    void OnHurt(EntityTower& tower, DamageAction&) override {
        if (!!four_) ParalysisAllEnemy(tower);
    }
    void ParalysisAllEnemy(EntityTower& tower) {
        if (!pending_[tower] || Enemies().empty()) return;
        engine::Log::Debug("{}，护盾被打破,雷神触发给全体敌人添加持续X秒的麻痹以及重置冷却时间", tower.towerId);
        pending_.Clear();
        wait_.Begin(four_->cd);
        EachEnemy([this](EntityEnemy& enemy) {
            const auto mark = Level().ShowEntity<EntityParticle>(EnumEntity::EntityParalysisAllGround,
                                                                 EntityDataFollower(enemy.GetNode()));
            After(MarkTime, [mark] {
                if (mark) mark->Hide();
            });
            Renew(enemy, {.BuffName = "ThunderGodParalysis", .Duration = four_->time});  // a shot's would end sooner
        });
    }
};
REGISTER_PERK(ThunderGodSet, Set, 112);

}  // namespace
}  // namespace kelvrax
