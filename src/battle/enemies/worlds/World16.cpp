// Great Snow Wall
#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/StunningMage.h"
#include "battle/entities/EntityParticle.h"
#include "battle/shots/Flight.h"

namespace kelvrax {
namespace {

REGISTER_FOES(EntityEnemy, "EntityGreatWallInfantryEnemy", "EntityGreatWallShooterEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityGreatWallInfantryEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityGreatWallShooterEnemy");
REGISTER_FOES(StunningMage<>, "EntityGreatWallSageEnemy");

// Rolls a snowball before it, which takes the hits. Near the wall it lets go, and the ball hits a hero. Those that
// their king has called have none.
class EntityGreatWallBehemothEnemy final : public EntityEnemy {
    static constexpr int SnowBall = 34201, Burst = 34202;
    static constexpr float Before = 0.75f, Speed = 10, Edge = 1.39f;
    struct Numbers {
        float healRate = 0.1f, distance = 15, damage = 0.2f;
        FIELDS(healRate, distance, damage)
    };
    Params<Numbers> numbers_{*this};
    const engine::Vec3 harm_ = HarmPoint().Position();
    engine::Ref<EntityLogicEx> ball_;
    bool pushes_ = false;

    bool CanConnectAlliance() const override { return !pushes_; }
    void OnStart() override {
        pushes_ = !ParentEntityEnemy;
        HarmPoint().SetPosition(pushes_ ? harm_ - engine::Vec3{Before, 0} : harm_);  // shots hit the ball
        if (!pushes_) return;
        SetShield(MaxHP() * numbers_->healRate);
        SetWalkClip("xueqiao");
        ball_ = ShowEntity<EntityLogicEx>(SnowBall, EntityData(BallPlace()));
        AtEnd([this] { HideBall(); });
        Every(0, [this] { Roll(Level().Now().dt); });
    }
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override {
        EntityEnemy::Damage(state, value, hit);
        if (!pushes_ || Combat().CurrenExtraShield().Value() > 0) return;
        LetGo();
        SnowBallBao();
    }

    engine::Vec3 BallPlace() const { return GetNode().WorldPosition() - engine::Vec3{Before, 0}; }
    void SetShield(float amount) {
        Combat().CurrenExtraShield().SetMaxValue(amount);
        Combat().CurrenExtraShield().Reset();
    }
    void LetGo() {
        pushes_ = false;
        HarmPoint().SetPosition(harm_);
        SetShield(0);
        SetWalkClip("walk");
    }
    void HideBall() {
        if (ball_) ball_->Hide();
        ball_.Reset();
    }
    void SnowBallBao() {
        if (ball_) Level().ShowEntity<EntityParticleAutoHide>(Burst, EntityData(ball_->GetNode().WorldPosition()));
        HideBall();
    }
    void Roll(float seconds) {
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        if (!ball_ || !wall) return;
        engine::Node& ball = ball_->GetNode();
        const float end = wall->GetNode().WorldPosition().x;
        if (pushes_) {
            ball.SetWorldPosition(BallPlace());
            if (ball.WorldPosition().x - end <= numbers_->distance / TowerControl::YardsMultiple) LetGo();
        } else if (FlyTo(ball, {end + Edge, ball.WorldPosition().y}, Speed * seconds)) {
            SnowBallBao();
            if (EntityTower* tower = AttackedTower()) Hit(*tower, tower->MaxHp() * numbers_->damage);
        }
    }
};
REGISTER_FOES(EntityGreatWallBehemothEnemy, "EntityGreatWallBehemothEnemy");

class EntityGreatWallNecroLichEnemy final : public EntityEnemy {  // shields others, who march on when they fall
    struct Numbers {
        float cd = 10, time = 5, avoRate = 0.1f, shielScale = 0.1f, damage = 0.1f, atkrange = 6;
        int number = 1;
        FIELDS(cd, time, avoRate, shielScale, damage, atkrange, number)
    };
    Params<Numbers> numbers_{*this};
    float untilShield_ = 0;

    void OnStart() override { untilShield_ = 0; }
    void OnExecute(float seconds) override {
        untilShield_ -= seconds;
        if (untilShield_ > 0) return;
        untilShield_ = numbers_->cd;
        FrostShied();
    }
    void FrostShied() {
        std::vector<EntityEnemy*> others = Enemies([this](EntityEnemy& other) {
            return &other != this && !other.IsBoss() && !other.Combat().HaveBuff(FrostMarch::Shield);
        });
        std::ranges::reverse(others);  // the newest first
        if (others.size() > static_cast<std::size_t>(std::max(numbers_->number, 1)))
            others.resize(std::max(numbers_->number, 1));
        for (EntityEnemy* other : others) {
            Give(*other, {.BuffName = FrostMarch::Shield, .Value1 = numbers_->avoRate, .Duration = numbers_->time});
            if (numbers_->shielScale > 0) other->GiveExtraHp(other->MaxHP() * numbers_->shielScale);
            other->Frost().SetDeathMartyrdomExplosionJuli(numbers_->atkrange, numbers_->damage);
        }
    }
};
REGISTER_FOES(EntityGreatWallNecroLichEnemy, "EntityGreatWallNecroLichEnemy");

}  // namespace
}  // namespace kelvrax
