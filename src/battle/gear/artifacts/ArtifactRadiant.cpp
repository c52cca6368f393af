// A stone full of light jumps from enemy to enemy.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/shots/Flight.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

class EntityRadiantProjectile final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::RadiantHaloEffect;
    struct Numbers {
        engine::Ref<EntityEnemy> target;
        int jumps = 0;
        float attack = 0;  // a factor to that of its hero, when it hits
    } numbers;

private:
    static constexpr float Speed = 12;  // units a second
    void OnStart() override {
        Every(0, [this] { Fly(); });
    }
    void Fly() {
        EntityEnemy* target = numbers.target.Get();
        if (!target || target->IsDead()) return Jump(target);
        if (!FlyTo(GetNode(), target->GetTowerBulletTargetPos(), Speed * Level().Now().dt)) return;
        See(EnumEntity::RadiantHaloHitEffect, GetNode().WorldPosition());
        if (Actor()) Hit(*target, ByCaster(numbers.attack * Actor()->AttributeValue(AttributeType::Attack)));
        Jump(target);
    }
    void Jump(const EntityEnemy* from) {
        const auto others = Some(1, [from](EntityEnemy& enemy) { return &enemy != from; });
        if (others.empty() || numbers.jumps-- <= 0) return End();
        numbers.target = others.front();
    }
};

class ArtifactRadiant final : public Perk {
    struct Numbers {
        float Cd = 0, AtkRate = 0, Num = 0, MaxNum = 0;
        FIELDS(Cd, AtkRate, Num, MaxNum)
    };
    Params<Numbers> numbers_{*this};
    std::vector<engine::Ref<EntityRadiantProjectile>> flying_;

    void OnStart() override {
        if (numbers_->Cd > 0) WheneverReady(numbers_->Cd, [this] { return Throw(); });
    }
    bool Throw() {
        std::erase_if(flying_, [](const auto& stone) { return !stone; });
        TowerAttribute* aim = Level().Towers().GetTowerAttribute(Tower().towerId);
        if (static_cast<float>(flying_.size()) >= numbers_->MaxNum || !aim || !Tower().Combat().CanMove()) return false;
        EntityEnemy* target = aim->GetNearTarget();
        if (!target) return false;
        flying_.push_back(Summon<EntityRadiantProjectile>(
            ShotsFrom(), {.target = *target, .jumps = static_cast<int>(numbers_->Num), .attack = numbers_->AtkRate}));
        return true;
    }
};
REGISTER_PERK(ArtifactRadiant, Artifact, 100010);

}  // namespace
}  // namespace kelvrax
