// Panda's: a gourd opens for a moment. Whoever comes into its mist is struck, thrown back and stunned.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "data/EnumEntity.h"
#include "engine/motion/Puppet.h"

namespace kelvrax {
namespace {

class EntityXiangyaofumo final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::EntityXiangyaofumo;
    struct Numbers {
        EnemyCall subdue;
    } numbers;

private:
    static constexpr float Opens = 1.8f, Closes = 2.8f, Gone = 3.2f, Radius = 2.4f;
    engine::Node& mist_ = Bind<engine::Node>("wuObj");
    Phase open_{*this};

    void OnStart() override {
        mist_.SetActive(false);
        Stay(Gone);
        After(Opens, [this] {
            mist_.SetActive(true);
            open_.Begin(Closes - Opens);
            open_.AtEnd([this] { mist_.SetActive(false); });
            open_.Lend({.buff = {.BuffName = "Xiangyaofumo"},
                        .where = [this](EntityEnemy& enemy) { return enemy.CanAttacked() && Near(Radius).Fits(enemy); },
                        .give = numbers.subdue,
                        .take = [](EntityEnemy&) {}});
        });
    }
};

class ArtifactJadeSpiritGourd final : public Perk {
    struct Numbers {
        float AtkRate = 0, MaxHpDamage = 0, BossDamagePer = 0, Range = 0, Time = 0;
        FIELDS(AtkRate, MaxHpDamage, BossDamagePer, Range, Time)
    };
    Params<Numbers> numbers_{*this};
    engine::Ref<EntityXiangyaofumo> gourd_;
    static constexpr float Thrown = 0.8f, BeforeWall = 3;

    bool OnActive(engine::Vec3 place) override {
        const engine::Vec3 wall = Level().Towers().entityPlayer()->GetNode().WorldPosition();
        if (gourd_) gourd_->End();
        // A giant doesn't come to it.
        gourd_ = Summon<EntityXiangyaofumo>(AgainstGiant() ? place : wall + engine::Vec3{BeforeWall, 0},
                                            {.subdue = [this](EntityEnemy& enemy) { Subdue(enemy); }});
        return true;
    }
    void Subdue(EntityEnemy& enemy) {
        if (!enemy.Immune(ActionControlType::ImmuneKnockBack))
            enemy.OnKnockBackByWaveGround(numbers_->Range / TowerControl::YardsMultiple);
        const float health =
            enemy.PartOfHealth(numbers_->MaxHpDamage) * (enemy.IsBoss() ? 1 - numbers_->BossDamagePer : 1);
        Hit(enemy, Attack() * numbers_->AtkRate + health);
        After(Thrown, [this, enemy = engine::Ref<EntityEnemy>(enemy)] {
            if (enemy && enemy->CanAttacked()) Give(*enemy, {.BuffName = "Vertigo", .Duration = numbers_->Time});
        });
    }
};
REGISTER_PERK(ArtifactJadeSpiritGourd, Artifact, 100026);

}  // namespace
}  // namespace kelvrax
