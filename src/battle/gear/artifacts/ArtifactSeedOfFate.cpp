// Sylvia's: enemies near the wall turn into seeds for a while. Those stay where they are, and their shots heal.
#include <ranges>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/enemies/Heard.h"
#include "battle/waves/WaveEnemyControl.h"
#include "battle/zones/ItemHollisPumpkinBomb.h"
#include "data/tables/enemies/DataEnemy.h"

namespace kelvrax {
namespace {

constexpr int SeedOfNature = 110021;

// The same enemy in another shape: who was called back from the dead still leaves nothing behind.
EnemyElement As(int kind, const EntityEnemy& who) {
    EnemyElement element = EnemyElement::Create(who.Element().Spawn, GetData<DataEnemy>().GetEnemyData(kind));
    element.IsHideDropCoin = who.Element().IsHideDropCoin;
    element.IsSacrificeRevive = who.Element().IsSacrificeRevive;
    element.HasPaid = !who.LeavesCoins();
    return element;
}
// As large as who stood there, and with what was left of it, though some worlds heal all who come.
void Come(EnemyElement element, const EntityEnemy& who) {
    const float size = element.Spawn.Level.ScaleValue, health = who.HP();
    EntityEnemy* enemy =
        who.Wave()->CreateEnemy(std::move(element), who.GetNode().WorldPosition(), nullptr, {size, size, 1});
    if (!enemy || health >= enemy->MaxHP()) return;  // who isn't hurt shows no bar
    enemy->Combat().Attributes()->HealthPoint().SetBase(health);
    enemy->ResetDamageBefore();
    enemy->UpdateHealth();
}

class EntitySeedOfNatureEnemy final : public HeardMaster {
    static constexpr float Everywhere = 50;
    static constexpr int AfterOthers = 50;

    void OnStart() override {
        AttackRange = Everywhere;
        AttackPriority = AfterOthers;
        if (Element().Duration > 0) After(Element().Duration, [this] { TurnBack(); });
    }
    float MoveSpeed() const override { return 0; }
    bool CanMove() const override { return false; }
    bool CanAttack() const override {  // nothing else disarms or holds it
        return !GetTimeSpacePause() && !ItemHollisPumpkinBomb::On(*this);
    }
    bool StrikesWhileHeld() const override {  // but not while Wynne's field draws it
        return Combat().GetActionControlCount(ActionControlType::AttackForbid) == 0;
    }
    void OnKnockBackByWaveGround(float) override {}
    void AttackTower() override {  // whoever stands before it
        if (EntityTower* tower = AttackedTower()) Blow(*tower, Attack());
    }
    void OnBlow(EnemyHit& hit) override {
        if (Element().ConversionRatio > 0)
            hit.damageToHealth = DamageToHealthData{.ConversionRatio = Element().ConversionRatio};
    }
    EnemyElement AsBefore() const { return As(Element().WorldGameEnemyId, *this); }
    EnemyElement GetEnemyElementClone4Pvp() const override { return EnemyElement::Clone4Pvp(AsBefore()); }
    void TurnBack() {
        EnemyElement element = AsBefore();
        if (!element.Enemy || !Wave() || IsDead()) return;
        Come(std::move(element), *this);
        Hide();
    }
};
REGISTER_FOES(EntitySeedOfNatureEnemy, "EntitySeedOfNatureEnemy");

class ArtifactSeedOfFate final : public Perk {
    struct Numbers {
        float Probability = 0, Duration = 0, DamageRate = 0;
        int MaxNum = 0;
        FIELDS(Probability, Duration, DamageRate, MaxNum)
    };
    Params<Numbers> numbers_{*this};
    static constexpr int Surely = 3;
    static constexpr float BeforeRange = 0.2f;

    bool OnActive(engine::Vec3) override {
        const float line = Level().Towers().entityPlayer()->GetRangePointX() - BeforeRange;
        const auto close = Enemies(
            [line](EntityEnemy& enemy) { return CanTurn(enemy) && enemy.HarmPoint().WorldPosition().x <= line; });
        int turned = 0;
        for (EntityEnemy* enemy : std::views::reverse(close)) {  // who came last turns first
            if (turned >= numbers_->MaxNum) break;
            if (turned >= Surely && !Chance(numbers_->Probability)) continue;
            ++turned;
            Turn(*enemy);
        }
        return true;
    }
    static bool CanTurn(const EntityEnemy& enemy) {
        return !enemy.IsBoss() && !enemy.isSummon && !enemy.IsEaten && !enemy.Combat().IsSpecialMonster &&
               enemy.CanAttacked() && enemy.EnemyId() != SeedOfNature && enemy.Wave() &&
               !ItemHollisPumpkinBomb::On(enemy);
    }
    void Turn(EntityEnemy& enemy) {
        EnemyElement seed = As(SeedOfNature, enemy);
        seed.IsClone = true;
        seed.IsCloneAffectedByAbility = false;
        seed.Duration = numbers_->Duration;
        seed.ConversionRatio = numbers_->DamageRate;
        seed.WorldGameEnemyId = enemy.EnemyId();
        Come(std::move(seed), enemy);
        enemy.Hide();
    }
};
REGISTER_PERK(ArtifactSeedOfFate, Artifact, 100023);

}  // namespace
}  // namespace kelvrax
