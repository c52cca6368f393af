// Thorns grow on the road. They slow down whoever walks through them, and hurt all but bosses.
#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/RoadPlaces.h"
#include "battle/perks/EntityOnField.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

class EntityThornedSprite final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::ThornedBloomEffect;
    struct Numbers {
        float seconds = 0, slower = 0, maxHp = 0;
    } numbers;

private:
    static constexpr float Radius = 1.2f;
    void OnStart() override {
        Stay(numbers.seconds);
        if (Level().GetGameMode() == GameMode::GuildRaid) return;
        Lend({.buff = {.BuffName = "ThornedMoveSpeed"}, .where = Near(Radius), .make = [this](EntityEnemy& enemy) {
                  return Pricks(enemy);
              }});
    }
    StatusConfigDto Pricks(EntityEnemy& enemy) const {
        StatusConfigDto buff{
            .BuffName = "ThornedMoveSpeed", .Value1 = numbers.slower * -100, .Duration = numbers.seconds};
        const std::string& rank = enemy.Combat().monsterType;
        if (rank != "Elite" && rank != "Ordinary") return buff;
        buff.Value2 = ByCaster(enemy.PartOfHealth(numbers.maxHp));
        buff.Interval2 = 1;
        return buff;
    }
};

class ArtifactThorned final : public Perk {
    struct Numbers {
        float Cd = 0, Time = 0, Num = 0, SpeedRate = 0, MaxHpDamage = 0;
        FIELDS(Cd, Time, Num, SpeedRate, MaxHpDamage)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        if (numbers_->Cd > 0 && numbers_->Time > 0) Every(numbers_->Cd, [this] { Grow(); });
    }
    void Grow() {
        for (const engine::Vec3 place : RoadPlaces(Level(), static_cast<int>(numbers_->Num)))
            Summon<EntityThornedSprite>(place, {.seconds = HeldByCaster(numbers_->Time),
                                                .slower = numbers_->SpeedRate,
                                                .maxHp = numbers_->MaxHpDamage});
    }
};
REGISTER_PERK(ArtifactThorned, Artifact, 100007);

}  // namespace
}  // namespace kelvrax
