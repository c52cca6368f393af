// Haku's: a large shuriken flies out, whirls over the road for a while and comes back. Meanwhile all enemies are
// slower, miss more often, and are cut.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/EntityOnField.h"
#include "battle/shots/Flight.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int HurricaneShuriken = 5023, SecretScroll = 5024;
constexpr float Speed = 10;  // units a second

class EntityHurricaneShuriken final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::MoonlightFuhmaShurikenEffect;
    struct Numbers {
        engine::Vec3 goal;
        float stays = 0;                                    // there, in seconds
        std::function<StatusConfigDto(EntityEnemy&)> cuts;  // meanwhile
    } numbers;

private:
    static constexpr float Grown = 4.888f;
    void OnStart() override {
        home_ = GetNode().WorldPosition();
        way_ = (numbers.goal - home_).Flat().Length();
        sound_ = PlaySound(EnumSound::tf_MythNinjaskill);
        back_ = false;
        Every(0, [this] { Fly(); });
    }
    void Fly() {
        if (whirl_.Running()) return;
        const bool there = FlyTo(GetNode(), back_ ? home_ : numbers.goal, Speed * Level().Now().dt);
        const float gone = (GetNode().WorldPosition() - home_).Flat().Length();
        GetNode().SetScale(1 + (Grown - 1) * (way_ > 0 ? std::min(gone / way_, 1.f) : 1));
        if (!there) return;
        if (back_) return End();
        back_ = true;
        whirl_.Begin(numbers.stays);
        whirl_.Lend({.buff = {.BuffName = "HurricaneShurikenMoveSpeed"}, .make = numbers.cuts});
    }
    void OnHide() override {
        SoundExtension::StopSound(sound_);
        EntityOnField::OnHide();
    }

    engine::Vec3 home_;
    float way_ = 0;
    bool back_ = false;
    std::optional<int> sound_;
    Phase whirl_{*this};
};

class ArtifactSecret final : public Perk {
    struct Numbers {
        float Interval = 0, Duration = 0, Time = 0;
        float AtkRate = 0, HpRate = 0, SpeedRate = 0, HitRate = 0, CdReduce = 0;
        FIELDS(Interval, Duration, Time, AtkRate, HpRate, SpeedRate, HitRate, CdReduce)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        if (numbers_->Interval > 0 && numbers_->Duration > 0 && GetArtifactSkillIsEffective(*this, HurricaneShuriken))
            After(numbers_->Interval, [this] { Throw(); });
    }
    void Throw() {  // the next one waits until this one has turned round
        const engine::Vec3 from = Tower().GetNode().WorldPosition(), goal = Road();
        Summon<EntityHurricaneShuriken>(
            from,
            {.goal = goal, .stays = numbers_->Duration, .cuts = [this](EntityEnemy& enemy) { return Cuts(enemy); }});
        After((goal - from).Flat().Length() / Speed + numbers_->Duration + numbers_->Interval, [this] { Throw(); });
    }
    StatusConfigDto Cuts(const EntityEnemy& enemy) const {
        return {.BuffName = "HurricaneShurikenMoveSpeed",
                .Value1 = numbers_->SpeedRate * -100,
                .Duration = numbers_->Duration,
                .Value2 = -numbers_->HitRate,
                .Value3 = numbers_->AtkRate * Attack() + enemy.PartOfHealth(numbers_->HpRate),
                .Interval3 = numbers_->Time};
    }
    float Cooldown(EntityTower&, float seconds) override {
        return GetArtifactSkillIsEffective(*this, SecretScroll) ? std::max(seconds - numbers_->CdReduce, 0.f) : seconds;
    }
};
REGISTER_PERK(ArtifactSecret, Artifact, 100017);

}  // namespace
}  // namespace kelvrax
