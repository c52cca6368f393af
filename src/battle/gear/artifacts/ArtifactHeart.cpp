// A volley of hearts; each bursts and throws back whoever stands near.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

constexpr float BurstRadius = 2;

class ArtifactHeart final : public Perk {
    struct Numbers {
        float AtkRate = 0, Time = 0, Num = 0, Distance = 0;
        FIELDS(AtkRate, Time, Num, Distance)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        if (numbers_->Time > 0 && numbers_->Num >= 1) WheneverReady(numbers_->Time, [this] { return Shoot(); });
    }
    bool Shoot() {
        TowerAttribute* aim = Level().Towers().GetTowerAttribute(Tower().towerId);
        if (!aim || !Tower().Combat().CanMove()) return false;
        std::set<int> chosen;
        const auto targets = aim->GetMultipleTargets(chosen, static_cast<std::size_t>(numbers_->Num));
        for (EntityEnemy* target : targets)
            ShootAt(*target, EnumEntity::HeartOfEmberEffect, [this](EntityEnemy& hit) { Burst(hit); });
        return !targets.empty();
    }
    void Burst(EntityEnemy& hit) {
        Level().ShowEntity<EntityButtleHitEffect>(EnumEntity::HeartOfEmberHitEffect,
                                                  EntityDataProjectileHit(hit.HarmPoint().WorldPosition()));
        EachEnemy(Within(hit, BurstRadius), [this](EntityEnemy& enemy) {
            Hit(enemy, ByCaster(numbers_->AtkRate * Attack()));
            if (!enemy.Immune(ActionControlType::ImmuneKnockBack))
                enemy.OnKnockBackByWaveGround(numbers_->Distance / TowerControl::YardsMultiple);
        });
    }
};
REGISTER_PERK(ArtifactHeart, Artifact, 100004);

}  // namespace
}  // namespace kelvrax
